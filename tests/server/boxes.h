// Treasure boxes, which take time to open, for whoever gives them away.
#pragma once

class Player;

void luckier(Player& me, double percent);  // the next one, which comes with a game that is sold out
void winBox(Player& me, int kind);         // 1 green to 4 gold
