// Tables that translate what lang.h has no column for. The translation workbench writes them; whoever wants them copies text_lang,
// ui_lang and csv_lang into res/lang, and they are laid over the texts whenever the game speaks another language than its own.
// They are read as data, line by line:
//
//   ui_lang['900150983cd24fb0d6963f7d28e17f72'] = 'A text; \n is a new line, \' a quote'
//   LANG.OK = 'OK'
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace translation {

using Table = std::map<std::string, std::string>;  // by the digest of the text, or by its own key

bool isTranslatable(std::string_view text);  // some of its letters are outside ASCII
std::string keyOf(std::string_view text);

// What a file holds. A line of another form is passed over, and `damaged` hears its number.
Table read(std::string_view file, std::string_view table, const std::function<void(int line)>& damaged = {});

void load(bool on);  // with the texts of a language
const Table& texts();
std::string_view ofLayout(std::string_view text);  // the texts of layouts and tables; as lang::translated() where these have none
std::string_view ofTable(std::string_view text);
bool changesTables();  // false: the game speaks its own language

}  // namespace translation

namespace lang {
void each(const std::function<void(const std::string& key, const std::string& text)>& call);  // of all texts with a key
bool translates();                                                                            // false: the texts without one stay as they are
}  // namespace lang
