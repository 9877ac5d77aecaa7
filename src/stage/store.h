// Settings that outlive the run: text, numbers and flags by key. Whole after a kill at any moment.
//
// The file is a journal: each change adds a line with a checksum, and now and then it is written anew. What can't be read
// is set aside in <file>.damaged, and the rest is used. One Store for a file.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace stage {

class Store {
 public:
  explicit Store(std::string file, bool secret = false);  // secret: for the user alone
  std::string text(std::string_view key, std::string_view otherwise = "") const;
  int64_t number(std::string_view key, int64_t otherwise = 0) const;
  double real(std::string_view key, double otherwise = 0) const;
  bool flag(std::string_view key, bool otherwise = false) const;
  bool has(std::string_view key) const;
  void set(std::string_view key, std::string_view value);  // written before it returns
  void set(std::string_view key, const char* value) { set(key, std::string_view(value)); }
  void set(std::string_view key, int64_t value);
  void set(std::string_view key, int value) { set(key, int64_t(value)); }
  void set(std::string_view key, double value);
  void set(std::string_view key, bool value);
  void remove(std::string_view key);
  bool flush();  // to the disk itself; false if it can't

 private:
  void read();
  void put(std::string_view line);
  bool rewrite();
  std::string file_;
  unsigned mode_;
  size_t length_ = 0, live_ = 0;  // bytes of the file now, and of what it would hold written anew
  std::map<std::string, std::string, std::less<>> values_;
};

}  // namespace stage
