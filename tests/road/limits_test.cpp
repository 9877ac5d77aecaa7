// What the server gives, and how often: no more than the game means to, whoever asks.
#include "app/csv/csv.h"
#include "app/csv/tables/achievements.h"
#include "app/csv/tables/mission.h"
#include "app/net/commands/event.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/task.h"
#include "proto/achieve.pb.h"
#include "proto/develop.pb.h"
#include "road/hub.h"
#include "server/achieve.h"
#include "server/economy.h"
#include "server/tasks.h"

namespace {

// Asks the server for more than it should give, mostly through the client's own requests, and then
// reads the server's records to see what was granted. The tests enter the hub as one company, send
// requests or change its records, and let time play so that an answer can arrive. Counts, money,
// missions and honours are compared with those before or with the game's tables.
class Limits : public Hub {
 protected:
  Player& me() { return server.player("oldann"); }
};

}  // namespace

TEST_F(Limits, FriendsHelpOnlyWithWhatAVisitorWants) {
  enterHub("oldann");
  // Sends the order, the item and the number 1, in that order, as the request is a bare array.
  const auto wish = [](int order, int item) {
    app.net.send<FRIEND_ASSIST_ASK>([=](auto& request) {
      for (const int value : {order, item, 1}) request.add_array(value);
    });
  };
  // A copy, so the iterator into it stays good while the server changes its own list.
  const auto orders = me().see<LogicMsg_pb::MissionInfoList>().list();
  const auto visitor = std::ranges::find(orders, 1, &LogicMsg_pb::MissionInfo::mission_type);
  ASSERT_NE(visitor, orders.end());
  // Both wishes must fail: the item is wrong in each, and the first doesn't even name the
  // visitor's order. The counter may move only for the last wish, which takes the item from the
  // order itself.
  for (const int order : {0, visitor->mission_id()}) {
    wish(order, POINT);
    play(0.2);
  }
  EXPECT_EQ(me().flags().friend_assist_ask_times(), 0);
  wish(visitor->mission_id(), visitor->complete_list().list(0).type_id());
  play(0.2);
  EXPECT_EQ(me().flags().friend_assist_ask_times(), 1);
}

TEST_F(Limits, PigeonsHaveSoManyCoinsADay) {
  enterHub("oldann");
  const int64_t money = me().has(MONEY);
  // Five more than a day allows. If that were 10 pigeons of 50 coins, 15 requests would have to
  // bring 500.
  for (int i = 0; i < economy::pigeons_a_day + 5; ++i) {
    app.net.send<TAP_REWARD_GET>();
    play(0.1);
  }
  EXPECT_EQ(me().has(MONEY), money + economy::pigeons_a_day * economy::pigeon_money);
}

TEST_F(Limits, EveryDayAsksAnew) {
  enterHub("oldann");
  const auto daily = [this] {
    int progress = 0, missions = 0;
    for (const auto& one : me().see<LogicMsg_pb::MissionInfoList>().list())
      if (one.mission_type() == 2) {
        ++missions;
        progress += one.complete_list().list(0).current();
      }
    return std::pair(missions, progress);
  };
  // High enough that a count which isn't reset shows: after the night the sum must be below 3.
  server.tell("count develop_num 50");
  // A daily mission of this kind that is open at the company's level, since only such a one can be
  // in its list to be completed.
  const auto row = std::ranges::find_if(csv::mission, [&](const auto& one) {
    return one.mission_type == 2 && one.co_type_1 == "develop_num" && one.accept_level <= me().info().level() && me().info().level() <= one.accept_level_max;
  });
  ASSERT_NE(row, csv::mission.end());
  const int missions = daily().first;
  app.net.send<MISSION_COMPLETE>([&](auto& request) { request.set_id(int32_t(row->mission_id)); });
  play(0.2);
  EXPECT_EQ(daily().first, missions - 1);
  // Moves the server's clock on by a day, 24 * 3600 seconds. The completed mission must be back,
  // and the progress gone.
  server.jumped += 86'400;
  play(2);
  EXPECT_EQ(daily().first, missions);
  EXPECT_LT(daily().second, 3) << "a night may have sold something, no more";
}

TEST_F(Limits, WhoeverHasStudiedNeedNotStudyForATaskThatComesLater) {
  enterHub("oldann");
  constexpr int one_study = 10231, complete = 2;
  server.tell("count study_num");
  auto& done = me().notes("missions")["done"];
  // The id must be in the list, as the result of find() is erased unchecked. recount() then has to
  // offer the mission again, complete from the first.
  done.erase(std::find(done.begin(), done.end(), one_study));
  recount(me());
  const auto missions = me().see<LogicMsg_pb::MissionInfoList>().list();
  const auto mission = std::ranges::find(missions, one_study, &LogicMsg_pb::MissionInfo::mission_id);
  ASSERT_NE(mission, missions.end());
  EXPECT_EQ(mission->status(), complete);
}

TEST_F(Limits, TheRightGameIsHonouredOnce) {
  enterHub("oldann");
  // Row 8 of the table and entry 8 of the company's list belong together, so both numbers have to
  // change as one.
  const auto& row = csv::achievements[8];
  LogicMsg_pb::DevelopInfo game;
  game.set_company_no(2);
  game.set_subject(int32_t(csv::numbers(row.game_subject).at(0)));
  game.set_type(int32_t(csv::numbers(row.game_type).at(0)));
  const auto status = [&] { return me().see<LogicMsg_pb::AchievementInfoList>().list(8).status(); };
  me().of<LogicMsg_pb::AchievementInfoList>().mutable_list(8)->set_status(0);
  // The status isn't set back between the rounds, so the one that succeeds comes last. For a row
  // that asks 30, a game of 29 on platform 3 fails, 30 on platform 1 fails, and 30 on platform 3
  // is honoured.
  for (const auto& [score, platform, expected] : {std::tuple(int(row.score) - 1, 3, 0), {int(row.score), 1, 0}, {int(row.score), 3, 1}}) {
    game.set_score(score);
    server.act([&, on = platform] { honour(me(), game, on); });
    EXPECT_EQ(status(), expected) << score << " on " << platform;
  }
}
