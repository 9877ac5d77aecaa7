// The first lists, the game's clock, a lost link and the next account.
#include <set>

#include "app/global/commerce.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/hears.h"
#include "app/global/item.h"
#include "app/global/sale.h"
#include "app/net/command_table.h"
#include "app/net/commands/ceo.h"
#include "app/net/commands/studio.h"
#include "global/in_game.h"
#include "proto/game_cmd.pb.h"

namespace {

// Checks what the client asks for between a login and the game, and what the model keeps or drops
// over a lost link and a change of account. sinceLogin() empties its list at each LOGIN in
// server.heard, so it returns just the commands after the last one, in their order. Tests compare
// that order with an earlier login or with a written list, and then read the model that the
// answers filled.
std::vector<int> sinceLogin(const Server& server) {
  std::vector<int> order;
  for (const auto& request : server.heard) {
    if (request.cmd == LOGIN)
      order.clear();
    else
      order.push_back(request.cmd);
  }
  return order;
}

}  // namespace

TEST_F(InGame, TheListsAreAskedForOneByOneAndFillTheModel) {
  login("old ann");
  const auto asked = sinceLogin(server);
  EXPECT_EQ(std::set(asked.begin(), asked.end()).size(), asked.size());  // none twice
  EXPECT_EQ(asked.back(), CLIENT_LOGIN_OK);
  EXPECT_EQ(entered, 1);
  EXPECT_GE(global->employee.getEmployeeList().size(), 15u);
  EXPECT_EQ(global->company.getCompanyList().size(), 4u);
  EXPECT_EQ(global->sale.getSaleNum(), 3);
  EXPECT_TRUE(global->sale.hasNotGetMoney());
  EXPECT_EQ(global->company.studioEmployee(2).size(), 4u);
}

TEST_F(InGame, WhatIsKeptFromTheLoginOnIsAskedFor) {
  login("old ann");
  const auto asked = sinceLogin(server);
  // A command marked as push is exempt; the others that are stored at login must stand among those
  // asked for.
  for (const auto& [cmd, store] : hears::atLogin())
    EXPECT_TRUE(commandRow(cmd)->push || std::ranges::count(asked, cmd)) << "init_request.cpp doesn't ask for " << commandRow(cmd)->name;
}

// Two lists are refused, one of them aloud, and one comes unasked in between: all are asked for once, and none is lost.
TEST_F(InGame, NothingDisturbsTheFirstLists) {
  login("old ann");
  const auto undisturbed = sinceLogin(server);
  leave();
  entered = 0;
  server.tell("refuse SALE_LIST 7 closed");
  server.tell("refuse LEAGUE_GET_INFO 7 no guilds today");
  server.tell("delay 100");
  login("old ann");
  for (int i = 0; i < 200 && !entered; ++i) {
    // Twenty steps of 0.05, after the 0.3 that login() plays, bring the unasked COMPANY_OP_LIST in
    // while the login still runs. The loop gives up after 200 steps, which are 10 seconds.
    if (i == 20) server.send(*server.player("old ann").caller(), COMPANY_OP_LIST, "");
    server.play(0.05);
  }
  EXPECT_EQ(entered, 1);
  EXPECT_EQ(sinceLogin(server), undisturbed);
  EXPECT_EQ(global->sale.getListNum(), 0);
  EXPECT_EQ(global->company.getCompanyList().size(), 4u);
  // The comparison is exact, so the refusal of SALE_LIST with "closed" must not show a toast.
  EXPECT_EQ(toasts, "<R>no guilds today\n");
}

TEST_F(InGame, AListThatCantBeStoredIsAnswered) {
  auto& store = hears::atLogin()[CEO_INFO];
  const auto before = std::exchange(store, [](int, std::string_view, int) { throw std::runtime_error("no such hero"); });
  login();
  EXPECT_EQ(entered, 1);
  // The table isn't part of the fixture, so the throwing handler would stay for later tests in the
  // same run.
  store = before;
}

TEST_F(InGame, AServerThatFallsSilentEndsTheLogin) {
  login();
  leave();
  entered = 0;
  server.tell("delay 400");
  login();
  server.play(1);
  server.tell("silence 60");
  // After 14 seconds of silence the login must still be waiting, and 3 more must end it, so the
  // limit lies between 14 and 17.
  server.play(14);
  EXPECT_EQ(failed, 0);
  server.play(3);
  EXPECT_EQ(failed, 1);
  EXPECT_EQ(entered, 0);
}

TEST_F(InGame, TheClockFollowsTheServerAndAsksEverySixSeconds) {
  login();
  server.heard.clear();
  const int64_t start = global->comm.server_time;
  server.play(30);
  EXPECT_NEAR(double(global->comm.server_time - start), 30, 1);
  // One request each 6 seconds makes 5 in 30; heard was cleared above so that the login's own
  // request doesn't count.
  EXPECT_EQ(asked(GET_SERVER_TIME), 5);

  global->comm.updateServerTime(5000, true);  // back is no jump
  global->comm.updateServerTime(5200, true);
  EXPECT_TRUE(app.net.is_running);
  // From 5000 to 5200 the clock went 200 ahead and the game ran on; from 5200 to 5401 it goes 201
  // ahead, which stops the game and leads to the login scene.
  global->comm.updateServerTime(5401, true);
  EXPECT_FALSE(app.net.is_running);
  EXPECT_EQ(app.getCurSceneName(), "LoginScene");
}

TEST_F(InGame, AnotherLoginAfterALostLinkBringsTheModelUpToDate) {
  login();
  const auto* record = &global->player.getPlayerInfo();
  LogicMsg_pb::LeagueMemberList members;
  members.add_list();
  global->commerce.setLeagueMemberList(members);  // they expel him while the link is lost
  server.heard.clear();
  server.tell("cut");
  // Given while the link is down, so the client can learn of the 7 pieces only from the lists of
  // the next login.
  server.player("ann").give(22201, 7);
  server.play(3);
  using enum GameCmd_pb::GameCmd;
  const std::vector<int> refresh = {
      STALL_LIST,       COMPANY_LIST,    EMPLOYEE_LIST,         SALE_LIST,         ITEM_GET_LIST,      BUILDING_LIST, CLIENT_LOGIN_OK,   MISSION_GET_LIST,
      ACHIEVEMENT_LIST, SCOPE_INFO_LIST, SCORE_RECORD_LIST_GET, GET_SERVER_TIME,   PASS_MAP_INFO_LIST, GUIDE_LIST,    HACK_INFO_LIST,    FRIEND_LIST,
      CEO_INFO,         MAKE_LIST,       DEV_MATCH_INFO_LIST,   DEVELOP_TIPS_LIST, LEAGUE_GET_INFO,    DEVELOP_LIST,  PAPA_MISSION_LIST, PLAYER_FLAG_GET};
  EXPECT_EQ(sinceLogin(server), refresh);
  EXPECT_EQ(global->item.getItemNum(22201), 7);
  EXPECT_TRUE(global->commerce.getLeagueMemberList().empty());
  // The address must be the same: the new login fills the old record, and a reference taken before
  // stays good.
  EXPECT_EQ(&global->player.getPlayerInfo(), record);

  server.player("ann").info().set_league_id(1);
  server.tell("cut");
  server.play(3);
  // heard still holds the first cut too, so 1 means that the login without a league didn't ask.
  EXPECT_EQ(std::ranges::count(server.heard, LEAGUE_GET_MEMBER_LIST, &Server::Request::cmd), 1) << "only a league has members";

  LogicMsg_pb::LoginResp refusal;  // a refusal takes nothing away
  refusal.set_result(6);
  server.send(*server.player("ann").caller(), LOGIN_RESP, refusal.SerializeAsString());
  server.play(0.1);
  EXPECT_EQ(global->player.account(), "ann");
  EXPECT_TRUE(app.net.is_running);
  // Result 6 left the game running; result 2 stops it, yet the account stays in the model.
  refusal.set_result(2);
  server.send(*server.player("ann").caller(), LOGIN_RESP, refusal.SerializeAsString());
  server.play(0.1);
  EXPECT_EQ(global->player.account(), "ann");
  EXPECT_FALSE(app.net.is_running);
}

TEST_F(InGame, NothingOfAnAccountIsLeftForTheNext) {
  login("old ann");
  // Without sales here, the 0 for bob below would prove nothing.
  ASSERT_GT(global->sale.getListNum(), 0);
  global->toggleAccount();
  server.play(0.5);
  login("bob");
  EXPECT_EQ(global->player.account(), "bob");
  EXPECT_EQ(global->sale.getListNum(), 0);
  EXPECT_EQ(global->company.getCompanyList().size(), 1u);
  EXPECT_EQ(global->item.getBagItems(ItemManager::GAME).size(), 0u);
}
