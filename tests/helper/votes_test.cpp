/*
 * Checks that votes turn into whole percentages which always add up to 100 in these cases, with
 * the undecided as the rest.
 */
#include "app/helper/votes.h"

#include <gtest/gtest.h>

TEST(Votes, AreSharesOfThoseWhoMayVote) {
  // One member has no vote: of 9, 8 count, so 3 make 37.5, rounded to 38. With 13 for yes, 7 votes
  // against get 87, not 88.
  struct {
    int members, for_it, against, yes, no, open;
  } const cases[] = {{9, 3, 1, 38, 13, 49}, {9, 1, 7, 13, 87, 0}, {1, 1, 0, 0, 0, 100}, {0, 0, 0, 0, 0, 100}};
  for (const auto& [members, for_it, against, yes, no, open] : cases) {
    LogicMsg_pb::LeagueInfo league;
    league.set_member_count(members);
    league.set_impeach_vote_yes(for_it);
    league.set_impeach_vote_no(against);
    const auto votes = helper::votes(league);
    EXPECT_EQ(votes.yes, yes) << members;
    EXPECT_EQ(votes.no, no) << members;
    EXPECT_EQ(votes.open, open) << members;
  }
}
