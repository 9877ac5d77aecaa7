// Every text of the game, in the player's language. res/text/README.md tells how they are written.
//
//   LANG("OK")                                        the text as it is written
//   LANG("BAR_ACHIEVE_PROGRESS", {{"now", 3}, {"max", 10}})   "$now/$max" with its values: 3/10
//   LANG("HACK_NEED_", 3, {{"num", 5}})               HACK_NEED_3, for a key that goes on in a number
#pragma once

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>

namespace lang {

struct Value {
  Value(std::string_view name, std::string_view text) : name(name), text(text) {}
  Value(std::string_view name, std::integral auto number) : name(name), text(std::to_string(number)) {}
  Value(std::string_view name, double number);  // 2.5, and never more than 14 digits
  std::string_view name;
  std::string text;
};
using Values = std::initializer_list<Value>;

void load(std::string_view language = "");  // "en": a column of the text files; "": the texts as they were written
void add(std::string_view file, std::string_view content, std::string_view language = "");  // one text file more
bool has(std::string_view key);
std::string_view translated(std::string_view text);  // a text of a layout or a table; itself when there is no other

}  // namespace lang

// An unknown key gives an empty text, and is logged.
std::string LANG(std::string_view key, lang::Values values = {});
std::string LANG(std::string_view stem, int number, lang::Values values = {});
