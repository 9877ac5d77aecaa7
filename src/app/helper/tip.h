// What a tooltip says about a thing, as markup: its name, a line, and what it is good for.
#pragma once

#include <string>
#include <string_view>

#include "tables.h"

namespace helper::tip {

struct Game {  // what only the one game knows that is shown, in the bag or on the market
  std::string_view custom_name = {};
  int64_t score = 0;
};
std::string item(const csv::Item& item, const Game& game = {});
std::string subject(int64_t subject);
std::string type(int64_t type);
std::string engine(int64_t type, int64_t level);

}  // namespace helper::tip
