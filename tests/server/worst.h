// Accounts whose name begins with "worst" see every window at its fullest: the longest names that players can give, sums of nine digits,
// and lists that scroll. They are old companies in all else.
#pragma once

#include <string>
#include <string_view>

#include "server/player.h"

namespace worst {
bool is(const Player* player);
void fill(Player& me);                                                   // a new role's bag, staff and letters
std::string said(const Player& to, int command, std::string_view body);  // what his client hears instead
}  // namespace worst
