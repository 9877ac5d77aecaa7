// What the test server does by itself, whether or not a client is there.
#include "server/server.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "proto/guide.pb.h"
#include "proto/sale.pb.h"
#include "proto/task.pb.h"

using namespace LogicMsg_pb;

// Runs without any client. It finds the sale that ends next and jumps to ten seconds before that:
// the flag must still be down. Ten seconds more, and it must be up. The flag is cleared after the
// first second, so what the start may have raised doesn't count.
TEST(Server, SaysThatAGameHasSoldOutWhenItHasHoweverFastItIs) {
  Server server({.speed = 10});
  Player& me = server.player("oldann");
  me.create(2);
  int64_t next = INT64_MAX;
  for (const auto& sale : me.of<SaleInfoList>().list())
    if (sale.end_time() > server.now()) next = std::min<int64_t>(next, sale.end_time());
  ASSERT_LT(next, INT64_MAX);
  server.play(1);
  me.flags().set_sale_red(0);
  server.tell("jump " + std::to_string(next - server.now() - 10));
  server.play(1);
  EXPECT_FALSE(me.flags().sale_red());
  server.tell("jump 10");
  server.play(1);
  EXPECT_TRUE(me.flags().sale_red());
}

// With the tutorial switched on, the three accounts with a past have a first studio as soon as
// they are created. An ordinary account gets there through "live", which works only once.
TEST(Server, TeachesNobodyWhoseCompanyHasAPast) {
  Server server({.tutorial = true});
  for (const char* old : {"oldann", "worstann", "topann"}) {
    server.player(old).create(2);
    EXPECT_GT(server.player(old).studio(1).lv(), 0) << old;
  }
  server.player("ann").create(2);
  // Chooses the player that the following commands are about.
  server.tell("as ann");
  EXPECT_EQ(server.tell("live"), "done");
  EXPECT_NE(server.tell("live"), "done") << "what it has by now would be lost";
  EXPECT_GT(server.player("ann").studio(1).lv(), 0);
  EXPECT_GT(server.player("ann").see<GuideStatusList>().list_size(), 0);
}

TEST(Server, SendsVisitorsToACompanyWithoutStaff) {
  Server server;
  Player& me = server.player("oldann");
  me.create(2);
  me.employees().clear_list();
  server.tell("as oldann");
  for (int visit = 0; visit < 20; ++visit) {
    me.of<MissionInfoList>().clear_list();
    server.tell("visitor");
    // An ASSERT, because list(0) below needs an entry. Each of the twenty rounds starts from an
    // empty list, so every visit has to bring a mission of its own.
    ASSERT_EQ(me.of<MissionInfoList>().list_size(), 1) << visit;
    EXPECT_TRUE(me.of<MissionInfoList>().list(0).complete_list().list_size()) << visit;
  }
}
