// What a game on sale brings. Its income is told week by week, and a week of the game lasts 150 seconds.
#pragma once

#include <cstdint>

#include "proto/sale.pb.h"

namespace helper::sale {

inline constexpr int64_t week_seconds = 150;
inline constexpr int64_t most_weeks = 100;  // that anybody could look at, whatever the server says

int weeks(int company_level);                      // larger companies sell for longer
int64_t weeks(const LogicMsg_pb::SaleInfo& sale);  // of the whole sale
int64_t weeksDone(const LogicMsg_pb::SaleInfo& sale, int64_t now);
int64_t weekEarned(const LogicMsg_pb::SaleInfo& sale, int64_t now);   // in the week that runs
int64_t earned(const LogicMsg_pb::SaleInfo& sale, int64_t now);       // so far, with what was taken
int64_t exposure(const LogicMsg_pb::SaleInfo& sale, int64_t earned);  // the exposure that goes with it

// What it costs to tell the world of a game: 1 is a stand, for coins, and 2 the whole town, for diamonds. 0: a free trial.
int64_t promotion(int64_t item, int kind);

// Its place among the ten best sales; 0 outside, and while none is known.
int place(const LogicMsg_pb::SaleInfo& sale, const LogicMsg_pb::SaleRecordList& best);

}  // namespace helper::sale
