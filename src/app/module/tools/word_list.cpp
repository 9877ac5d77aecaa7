/*
 * Gathers names from the configuration, the texts, the tables, the scenes, the popups and the
 * messages into one flat list. wordList then turns that list into lines for an editor and drops
 * the private names, so words itself hands out everything it finds. The tables, texts and
 * registries are read as they stand at the time of the call.
 */
#include "app/module/tools/word_list.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/config/translation.h"
#include "app/csv/csv.h"
#include "app/net/message.h"
#include "app/system/popup_layer.h"

namespace {

// "_" begins what is private; makers have no name of their own.
bool isShared(const std::string& name) {
  // Without a dot rfind gives npos, and npos + 1 is 0, so the whole name is its last part.
  const std::string last = name.substr(name.rfind('.') + 1);
  // An underscore counts only at the start of a part: "a._b" is dropped, "a.b_c" stays.
  return !name.starts_with('_') && name.find("._") == name.npos && last != "ctor" && last != "new";
}

}  // namespace

std::vector<std::string> tools::words() {
  std::vector<std::string> all;
  const auto group = [&](const std::string& owner, const auto& names) {
    for (const auto& [name, what] : names) all.push_back(owner + "." + std::string(name));
  };
  group("app.config.channel", app.config.channel);
  group("app.config.module", app.config.module);
  // Marks where the texts begin, so that the sort below orders them alone and leaves the groups
  // before them in place.
  const size_t texts = all.size();
  lang::each([&](const std::string& key, const std::string&) { all.push_back("LANG." + key); });
  std::sort(all.begin() + ptrdiff_t(texts), all.end());
  for (const csv::Base* table : csv::tables())
    for (const auto& column : table->columns) all.push_back("csv." + std::string(table->name) + "." + std::string(column.name));
  group("scene", Registry<GameScene>::all());
  for (const auto& [path, make] : Registry<PopupLayer>::all()) all.push_back(path);
  for (const std::string module : {"Base_pb", "GameCmd_pb", "LogicMsg_pb", "GameError_pb", "ConfigMsg_pb", "ClientMsg_pb"})
    for (const auto& name : message::names(module)) all.push_back(module + "." + name);
  return all;
}

std::string tools::wordList(const std::vector<std::string>& names) {
  std::string file;
  for (const auto& name : names)
    if (isShared(name)) file += "\t\t<word>" + name + "</word>\n";
  return file;
}
