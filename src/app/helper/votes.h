// How far an impeachment has come, in percent of those who may vote: all members but the chairman.
#pragma once

#include <algorithm>

#include "proto/commerce.pb.h"

namespace helper {

struct Votes {
  int yes = 0, no = 0, open = 100;
};

inline Votes votes(const LogicMsg_pb::LeagueInfo& league) {
  const int64_t voters = int64_t(league.member_count()) - 1;
  if (voters <= 0) return {};  // a league of one has nobody to ask
  const auto share = [&](int64_t votes) { return int(std::clamp<int64_t>((votes * 200 + voters) / (2 * voters), 0, 100)); };
  const int yes = share(league.impeach_vote_yes()), no = std::min(share(league.impeach_vote_no()), 100 - yes);
  return {yes, no, 100 - yes - no};
}

}  // namespace helper
