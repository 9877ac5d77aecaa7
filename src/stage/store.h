// Settings that outlive the run: text, numbers and flags by key. Whole after a kill at any moment.
#pragma once

#include <map>
#include <string>
#include <string_view>

namespace stage {

class Store {
 public:
  explicit Store(std::string file, bool secret = false);           // secret: for the user alone
  std::string text(std::string_view key, std::string_view otherwise = "") const;
  int64_t number(std::string_view key, int64_t otherwise = 0) const;
  double real(std::string_view key, double otherwise = 0) const;
  bool flag(std::string_view key, bool otherwise = false) const;
  bool has(std::string_view key) const;
  void set(std::string_view key, std::string_view value);          // written before it returns
  void set(std::string_view key, const char* value) { set(key, std::string_view(value)); }
  void set(std::string_view key, int64_t value);
  void set(std::string_view key, int value) { set(key, int64_t(value)); }
  void set(std::string_view key, double value);
  void set(std::string_view key, bool value);
  void remove(std::string_view key);
  bool flush();

 private:
  std::string file_;
  unsigned mode_;
  std::map<std::string, std::string, std::less<>> values_;
};

}  // namespace stage
