// The tags of the game's inline markup, as they are written. app/component/rich_text.h shows what they do.
#pragma once

#include <string>
#include <string_view>

struct Tag {
  std::string_view key;
  float sign = 1;
  int number = 0;
  size_t length = 0;  // 0: this is no tag
};
Tag tagAt(std::string_view text);  // at its begin

// What other players have written. With tags it could pose as a word of the game's own.
std::string withoutTags(std::string_view text);
