// Whether the client shows what the server holds: the player's record, and every list that the client asks for as it logs in.
#pragma once

#include <string>
#include <vector>

#include "server/player.h"

struct Comparison {
  int lists = 0, rows = 0;
  std::vector<std::string> differences = {};
};
Comparison compareWithServer(Player& me);  // whoever is logged in
