// The first lists, the game's clock, a lost link and the next account.
#include "global/in_game.h"

TEST_F(InGame, TheListsAreAskedForOneByOne) {
  login();
  EXPECT_EQ(entered, 1);
  std::vector<int> order;
  for (const auto& request : server.heard)
    if (request.cmd != LOGIN && request.cmd != CREATE_PLAYER) order.push_back(request.cmd);
  EXPECT_EQ(order, (std::vector<int>{ITEM_GET_LIST, PLAYER_FLAG_GET, EMPLOYEE_LIST, DEVELOP_LIST, SALE_LIST, COMPANY_LIST, MISSION_GET_LIST, GUIDE_LIST, CEO_INFO,
                                     BUILDING_LIST, MAKE_LIST, ACHIEVEMENT_LIST, SCOPE_INFO_LIST, STALL_LIST, PASS_MAP_INFO_LIST, DEV_MATCH_INFO_LIST, FRIEND_LIST,
                                     HACK_INFO_LIST, NOTICE_INFO_LIST, PAPA_MISSION_LIST, DEVELOP_TIPS_LIST, LEAGUE_GET_INFO, LEAGUE_GET_MEMBER_LIST, GET_SERVER_TIME,
                                     CLIENT_LOGIN_OK}));
  EXPECT_EQ(global->player.account(), "ann");
}
