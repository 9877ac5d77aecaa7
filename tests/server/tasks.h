// What missions count. res/csv/README.md lists the words; whoever serves something that is counted says so here:
//
//   count(me, "sale_num");
//   count(me, "develop_match", 1, subject, type);
#pragma once

#include <string_view>

#include "server/player.h"

void count(Player& me, std::string_view what, int times = 1, int64_t id_1 = 0, int64_t id_2 = 0);
void visitorComes(Player& me);     // with an order, right now
void recountHoldings(Player& me);  // what the company has now; money and fans by themselves
void recount(Player& me);          // that, and the missions that its level opens
void newDay(Player& me);           // what is asked for each day begins anew
