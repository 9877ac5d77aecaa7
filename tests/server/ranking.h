// The league: twenty companies of a tier, players and others, that compete for fans and sell their games on one market.
#pragma once

#include <string>
#include <vector>

#include "proto/rank.pb.h"
#include "server/player.h"
#include "server/rewards.h"

namespace ranking {

// All that is ranked is settled at the same time.
int64_t begun();
int64_t ends();
void begin(int64_t end);  // a new season: other games, and new companies for those that went up or down

bool takesPart(Player& me);                      // whoever has looked at the league
void join(Player& me);                           // where its fans have their place
void made(Player& me, int platform, int score);  // a game: some tiers ask for good ones
void climb(Player& me);                          // at once, if it has done all that its tier asks for
std::vector<LogicMsg_pb::RankDirectInfo> goals(Player& me);

std::vector<LogicMsg_pb::RankInfo> group(int tier);                             // in order of place
int placeOf(const std::vector<LogicMsg_pb::RankInfo>& group, int64_t company);  // from 1; -1: it isn't there
int zone(int tier, int place, int count);                                       // 1: goes up, -1: down, 0: stays
Rewards prizes(int tier, int step);
void move(Player& me, int step, LogicMsg_pb::RankChangNotify news);  // up, down, or neither; tells of it, and pays

// Companies that no player runs.
struct Rival {
  int tier;
  LogicMsg_pb::RankInfo* row;  // as the season began
};
Rival rival(int64_t id);  // without a row: a player, or nobody

struct Sold {
  LogicMsg_pb::RankGameRecord game;
  std::string company;
  int platform;
  int64_t money, from, until;  // what its sale brings, and when
  int sales = 1;               // so far, this season: whoever is no player goes on selling the same
};
std::vector<Sold> games(int tier);  // of this season
void awardTitles(Player& me);       // of the game match, by mail

}  // namespace ranking
