// How a game that goes on sale by itself is made known: for nothing, for coins or for diamonds.
#pragma once

#include <array>
#include <cstdint>
#include <string>

using PriceList = std::array<int64_t, 3>;  // of the promotions, from 0

namespace promotion {

inline constexpr std::array figures{"fan2_half", "dancer_half", "singer_half"};  // who stands for each

PriceList prices(int64_t game);  // of one in the bag
std::string name(int kind);      // as markup, like its price
std::string price(int kind, int64_t price);
std::string sellsFor();                         // how long, in words
void sell(int studio, int64_t game, int kind);  // asks the server to

}  // namespace promotion
