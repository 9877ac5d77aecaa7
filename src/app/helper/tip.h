// What a tooltip says about a thing, as markup: its name, a line, and what it is good for.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "app/csv/tables/item.h"

namespace helper::tip {

struct Game {  // what only the one game knows that is shown, in the bag or on the market
  std::string_view custom_name = {};
  std::optional<int64_t> score = 0;  // {}: it has yet to come to him
};
std::string item(const csv::Item& item, const Game& game = {});
std::string subject(int64_t subject);
std::string type(int64_t type);
std::string engine(int64_t type, int64_t level);

}  // namespace helper::tip
