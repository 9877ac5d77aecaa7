// Treasure boxes, which take time to open, for whoever gives them away.
#pragma once

class Player;

void winBox(Player& me, int kind);  // 1 green to 4 gold
