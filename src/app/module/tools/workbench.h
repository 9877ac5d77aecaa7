// The translators' workbench: every text of the game into files for a spreadsheet, and what comes back into translation tables.
// Each language has a folder: export for the translators, translate for what they send back, tables for the client, external for
// texts of the native layer, and pic for pictures with words in them.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class Workbench {
 public:
  // `pictures`: where redrawn ones go, in front of those that were drawn.
  Workbench(std::filesystem::path folder, std::filesystem::path pictures, std::function<void(const std::string& rich)> log);

  static const std::vector<std::string>& types();
  std::vector<std::string> languages() const;
  bool add(std::string_view language);  // letters, digits, "-" and "_"; it becomes a folder
  void exportTexts(const std::string& language, std::string_view type, bool with_places);
  void importTexts(const std::string& language, std::string_view type);

 private:
  struct Type;
  struct Entry {
    std::string text;
    std::vector<std::string> places;
  };
  struct InOrder {
    bool numbered = false;  // 2 before 10
    bool operator()(const std::string& a, const std::string& b) const;
  };
  using Entries = std::map<std::string, Entry, InOrder>;
  static const Type* typeOf(std::string_view name);
  bool collect(const Type& type, const std::filesystem::path& home, Entries& into);
  void exportPictures(const std::filesystem::path& home);
  void importPictures(const std::filesystem::path& home);

  std::filesystem::path folder_, pictures_;
  std::function<void(const std::string&)> log_;
};
