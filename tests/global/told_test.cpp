// What the player is told of missions, the contest and others, and what of it is kept.
#include "app/config/config.h"
#include "app/global/chat.h"
#include "app/global/mission.h"
#include "app/global/pass.h"
#include "app/global/tips.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/match.h"
#include "global/in_game.h"
#include "proto/logic.pb.h"
#include "proto/mail.pb.h"
#include "proto/sale.pb.h"

// Pushes notices from the server, or hands messages to the model, and checks what is kept of them
// and what the player gets to see. Short texts for the player gather in toasts, and what the
// client sends gathers in server.heard; both are emptied before the part that counts, since
// logging in may fill them. After an order to the server some time is played, because the model
// hears of the change only then.
TEST_F(InGame, TheNewestLinesOfAChannelAreKept) {
  login();
  LogicMsg_pb::ChatReceiveMsg line;
  line.set_channel(LogicMsg_pb::CHAT_CHANNEL_WORLD);
  for (int i = 1; i <= 41; ++i) {
    line.set_msg_id(i);
    global->chat.addMessage(line);
  }
  EXPECT_EQ(global->chat.getChannelMsgs(LogicMsg_pb::CHAT_CHANNEL_WORLD).size(), 40u);
  EXPECT_EQ(global->chat.getChannelMsgs(LogicMsg_pb::CHAT_CHANNEL_WORLD).front().msg_id(), 2);

  line.set_channel(LogicMsg_pb::CHAT_CHANNEL_PRIVATE);
  line.set_from_id(global->player.account_id());  // what he says himself stands with the one he speaks to
  line.set_target_name("Bo");
  global->chat.addMessage(line);
  line.set_from_id(5);
  line.set_from_name("Bo");
  global->chat.addMessage(line);
  // Cy spoke last and so stands first among the partners, while Bo keeps two lines: the one said
  // to him and the one he said.
  line.set_from_name("Cy");
  global->chat.addMessage(line);
  EXPECT_EQ(global->chat.getPrivateMsgs("Bo").size(), 2u);
  EXPECT_EQ(global->chat.getPrivateTargets(), (std::vector<std::string>{"Cy", "Bo"}));
}

TEST_F(InGame, MissionsAndOrdersTellWhenTheyAreDone) {
  login();
  toasts.clear();
  const auto change = [&](const char* mission) {
    server.tell("push MISSION_LIST_CHANGE_NOTIFY list { " + std::string(mission) + " }");
    server.play(0.02);
    // Takes the texts and leaves toasts empty, so each call returns only what its own change
    // brought about.
    return std::exchange(toasts, "");
  };
  EXPECT_EQ(change("mission_id: 1 mission_type: 1 status: 1 complete_list { list { type_id: 22016 num: 2 } }"), "");
  server.tell("give 22001 1");
  server.play(0.02);
  EXPECT_EQ(change("mission_id: 1 mission_type: 1 status: 2 complete_list { list { type_id: 22016 num: 2 } }"), "") << "what came last isn't what he wants";
  // Puts the mission back to unfinished, because only the step from 1 to 2 is told; the wanted
  // item then has to be the last one received.
  change("mission_id: 1 mission_type: 1 status: 1 complete_list { list { type_id: 22016 num: 2 } }");
  server.tell("give 22016 2");
  server.play(0.02);
  EXPECT_NE(change("mission_id: 1 mission_type: 1 status: 2 complete_list { list { type_id: 22016 num: 2 } }"), "");
  EXPECT_EQ(change("mission_id: 1 mission_type: 1 status: 2 complete_list { list { type_id: 22016 num: 2 } }"), "") << "told once";
  // A mission of type 2 is told without any item being handed over.
  change("mission_id: 2 mission_type: 2 status: 1");
  EXPECT_NE(change("mission_id: 2 mission_type: 2 status: 2"), "");
}

TEST_F(InGame, ANewLevelOpensItsMissionsAtOnce) {
  constexpr int open_a_box = 20004;  // from level 5 on
  login();
  EXPECT_FALSE(global->mission.getMissionInfoById(open_a_box));
  server.tell("give 6 200");
  server.play(0.1);
  EXPECT_TRUE(global->mission.getMissionInfoById(open_a_box));
}

TEST_F(InGame, TwoTipsSeenAtOnceAreBothKept) {
  login();
  server.heard.clear();
  global->tips.tipsEnd(4, 0);
  global->tips.tipsEnd(0, 7);
  server.play(0.1);
  // Each call must lead to a request of its own, so the second may not swallow the first.
  EXPECT_EQ(asked(DEVELOP_TIPS_SET), 2);
}

TEST_F(InGame, TheContestGoesOnAtTheFirstUnwonCityAndInvitesOnce) {
  // This player has won map 3 but not map 4, so the contest stands at 4. A map that doesn't exist,
  // such as 99, counts as not won.
  login("old");
  EXPECT_EQ(global->pass.getIndex(), 4);
  EXPECT_EQ(global->pass.getCityIndex(3), 0);
  EXPECT_EQ(global->pass.getCityIndex(4), 1);
  EXPECT_TRUE(global->pass.passMapIsPass(3));
  EXPECT_FALSE(global->pass.passMapIsPass(4));
  EXPECT_FALSE(global->pass.passMapIsPass(99));
  EXPECT_EQ(global->pass.letter.map, 4);
  EXPECT_TRUE(global->pass.letter.waits);
  // News of map 4 ends the invitation even with no star won there.
  server.tell("push PASS_MAP_CHANGE_NOTIFY list { map_id: 4 star: 0 }");
  server.play(0.02);
  EXPECT_FALSE(global->pass.letter.waits);
}

TEST_F(InGame, TheFirstCountryInvitesUntilItHasBeenVisited) {
  login();
  server.tell("set level: 5");
  server.play(0.1);
  server.tell("cut");
  // The invitation to map 1 must still stand after the cut, and only the win below ends it.
  server.play(3);
  EXPECT_EQ(global->pass.letter.map, 1);
  server.tell("win 1 1");
  server.play(0.1);
  EXPECT_FALSE(global->pass.letter.waits);
}

TEST_F(InGame, MessagesGoWhereTheyBelong) {
  login();
  std::string heard;
  const auto note = [&](const char* where) { return [&heard, where](std::string_view text) { heard += where + std::string(text); }; };
  const auto before = std::tuple(upward::broadcast, upward::rollcommmsg, upward::rollmsg);
  upward::broadcast = note("banner ");
  upward::rollcommmsg = note("strip ");
  upward::rollmsg = note("top ");
  const std::pair<const char*, std::string> rows[] = {
      {"BROADCAST_NOTIFY name: 'Bo' msg: 'hi'", "banner <j>Bo:<w>hi"}, {"SYSTEM_ROLL_MSG msg: 'a'", "strip a"}, {"SYSTEM_TOP_MSG msg: 'b'", "top b"}};
  for (const auto& [notice, expected] : rows) {
    server.tell("push " + std::string(notice));
    server.play(0.02);
    EXPECT_EQ(std::exchange(heard, ""), expected);
  }
  toasts.clear();
  server.tell("push SYSTEM_NOTIFY msg: 'c'");
  server.play(0.02);
  EXPECT_EQ(toasts, "c\n");
  std::tie(upward::broadcast, upward::rollcommmsg, upward::rollmsg) = before;
}

TEST_F(InGame, WhatWasSoldBeforeTheStoryAskedForItCounts) {
  login();
  constexpr int sell_one = 10216, before_it = 10214;
  // The four sales are counted before the mission exists; once its forerunner is marked as done
  // and it appears, it must be claimable at once.
  server.tell("count sale_num 4");
  server.player("ann").notes("missions")["done"].push_back(before_it);
  server.tell("give 6 400");
  server.play(1);
  const auto& missions = server.player("ann").see<LogicMsg_pb::MissionInfoList>().list();
  const auto asked = std::ranges::find(missions, sell_one, &LogicMsg_pb::MissionInfo::mission_id);
  ASSERT_NE(asked, missions.end());
  EXPECT_EQ(asked->status(), MissionManager::claimable);
}

TEST_F(InGame, TheJurySendsWhatItsWindowPromises) {
  login("oldann");
  auto& me = server.player("oldann");
  for (auto& sale : *me.of<LogicMsg_pb::SaleInfoList>().mutable_list()) sale.set_score(102);  // nobody has a better one
  ConfigMsg_pb::MissionRewardList promised;
  // Only its address matters: it is the key under which the listener is added and removed.
  const int listener = 0;
  app.net.addListen(GAME_MATCH_LIST, &listener, [&](int, std::string_view body, int error) {
    LogicMsg_pb::GameMatchInfoList titles;
    // The rewards are noted only if she leads the first title, since they are later looked for in
    // her own mail.
    if (readAnswer(titles, body, error) && titles.list(0).account_id() == me.id()) promised = titles.list(0).rewards();
  });
  app.net.send<GAME_MATCH_LIST>();
  server.play(1);
  // The listener writes into locals of this test, so it is taken off before an ASSERT can leave
  // the function.
  app.net.removeListenByObj(&listener);
  // An empty promise would match a mail that brings nothing.
  ASSERT_GT(promised.list_size(), 0);
  server.tell("season");
  const auto& mails = me.see<LogicMsg_pb::RewardQueryList>().list();
  const auto same = [&](const auto& mail) {
    // Length, order, kinds and amounts must all agree.
    return std::ranges::equal(mail.list(), promised.list(), [](const auto& a, const auto& b) { return a.type_id() == b.type_id() && a.num() == b.num(); });
  };
  EXPECT_TRUE(std::ranges::any_of(mails, same));
}
