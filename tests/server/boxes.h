// Treasure boxes, for whoever gives them away.
#pragma once

class Player;

void winBox(Player& me, int kind);  // 1 to 4
void maybeWinBox(Player& me);       // one comes now and then: after a sale
