// Missions, friends, the district and all else that isn't the company itself: each command changes what screens read.
#include "app/config/config.h"
#include "app/global/achieve.h"
#include "app/global/announce.h"
#include "app/global/ceo.h"
#include "app/global/chat.h"
#include "app/global/commerce.h"
#include "app/global/friend.h"
#include "app/global/hack.h"
#include "app/global/mission.h"
#include "app/global/papa.h"
#include "app/global/pass.h"
#include "app/global/red.h"
#include "app/global/stall.h"
#include "app/global/worldmis.h"
#include "app/global/zonebuild.h"
#include "global/in_game.h"
#include "proto/logic.pb.h"

namespace {

// Calls one getter on a row and widens the result, so that readers of quite different rows share
// one plain signature in the table below. The -1 keeps a missing row apart from one whose value is
// 0.
template <class Row, class Value>
int64_t of(const Record<Row>& row, Value value) { return row ? int64_t(((*row).*value)()) : -1; }  // -1: there is no such row

int64_t mission() { return of(global->mission.getMissionInfoById(10202), &LogicMsg_pb::MissionInfo::status); }
int64_t story() { return of(global->papa.getPapaMission(), &LogicMsg_pb::PapaMissionInfo::id); }
int64_t building() { return of(global->zonebuild.getZone(3), &LogicMsg_pb::BuildingInfo::lv); }
// The table checks the order of this list too: a newly started one goes to the back, 71 behind 70
// although it began earlier, while in a whole list id 1, which began first, stands in front
// although it was sent second.
int64_t makes() { return int64_t(global->zonebuild.getMakeList(3).size()); }
// 7 is the employee, not the position: the stall is still found after the list has moved it from
// position 3 to 4.
int64_t stall() { return of(global->stall.getStallinfo(7), &LogicMsg_pb::StallInfo::money); }
// Blacklisted people count as well: friends 5 and 6 and the blacklisted stranger 8 make three,
// before 5 is deleted.
int64_t friends() { return int64_t(global->friend_.getFriendList().size()); }
// A line from somebody on the blacklist must not be added, so the second one from 5 leaves the
// count at 1.
int64_t lines() { return int64_t(global->chat.getChannelMsgs(1).size()); }
int64_t members() { return int64_t(global->commerce.getLeagueMemberList().size()); }

}  // namespace

TEST_F(InGame, EachNoticeChangesWhatScreensRead) {
  login();
  // All rows run in this order within one login, and each starts from what the earlier ones left.
  // Mission 10202, for example, goes from -1 to 1, to 2 and back to 1 before it is completed, so a
  // row put in or moved can change the values expected further down.
  const struct {
    const char* notice;
    // A plain function pointer, so the lambdas in the table can't capture anything and read
    // through global.
    int64_t (*read)();
    // Equal values mean that the notice must change nothing, such as finishing 70 a second time.
    int64_t before, after;
  } rows[] = {
      {"MISSION_LIST_CHANGE_NOTIFY list { mission_id: 10202 mission_type: 3 status: 1 }", mission, -1, 1},
      {"MISSION_CHANGE_NOTIFY mission_id: 10202 mission_type: 3 status: 2", mission, 1, 2},
      {"MISSION_LIST_CHANGE_NOTIFY list { mission_id: 10202 mission_type: 3 status: 1 }", [] { return int64_t(global->mission.hasCompleteByParams(3)); }, 1, 0},
      {"MISSION_COMPLETE mission_id: 10202", [] { return int64_t(global->mission.finished_id_map.count(10202)); }, 0, 1},
      {"MISSION_GET_LIST list { mission_id: 10202 status: 1 }", mission, -1, 1},
      {"MISSION_NPC_COMPLETE mission_id: 10202", mission, 1, -1},
      {"MISSION_NPC_COMPLETE mission_id: 10203", [] { return int64_t(global->mission.finished_id_map.size()); }, 1, 1},
      {"MISSION_GET_LIST list { mission_id: 10202 status: 1 }", mission, -1, 1},
      {"MISSION_REMOVE_NOTIFY list { mission_id: 10202 }", mission, 1, -1},
      {"PAPA_MISSION_REMOVE_NOTIFY id: 40001", story, 40001, -1},
      {"PAPA_MISSION_CHANGE_NOTIFY list { id: 40002 status: 1 }", story, -1, 40002},
      {"WORLD_TASK_LIST list { task_id: 1 }", [] { return int64_t(global->worldmis.getWorldTaskList().size()); }, 0, 1},
      {"ACHIEVEMENT_CHANGE_NOTIFY id: 3 status: 1", [] { return int64_t(global->achieve.hasAchieveComplete()); }, 0, 1},
      {"ACHIEVEMENT_REWARD_GET id: 3", [] { return int64_t(global->achieve.list().size()); }, 40, 39},
      {"ACHIEVEMENT_LIST list { id: 1 }", [] { return int64_t(global->achieve.list().size()); }, 39, 1},
      {"PASS_MAP_CHANGE_NOTIFY list { map_id: 1 star: 5 reward_status: 0 }", [] { return int64_t(global->pass.passNodeIsRed(1)); }, 0, 1},
      {"PASS_MAP_INFO_LIST list { map_id: 1 star: 5 reward_status: 7 }", [] { return int64_t(global->pass.passIsRed()); }, 1, 0},
      {"FRIEND_LIST_CHANGE_NOTIFY list { target_id: 5 type: 1 } list { target_id: 6 type: 1 }", friends, 0, 2},
      {"CHAT_RECEIVE_MSG channel: 1 from_id: 5 msg: 'hi'", lines, 0, 1},
      {"FRIEND_BLACKLIST_SET target_id: 5 type: 2", [] { return int64_t(global->friend_.isBlack(5)); }, 0, 1},
      {"CHAT_RECEIVE_MSG channel: 1 from_id: 5 msg: 'hi'", lines, 1, 1},
      {"FRIEND_BLACKLIST_SET target_id: 8 type: 2", [] { return int64_t(global->friend_.isBlack(8)); }, 0, 1},
      {"FRIEND_DELETE id: 5", friends, 3, 2},
      {"LEAGUE_GET_INFO name: 'x' create_time: 9", [] { return int64_t(global->commerce.getCreateTime()); }, 0, 9},
      {"LEAGUE_GET_MEMBER_LIST list { info { account_id: 5 } }", members, 0, 1},
      {"LEAGUE_MEMBER_LIST_NOTIFY list { info { account_id: 5 } } list { info { account_id: 6 } }", members, 1, 2},
      {"LEAGUE_INFO_NOTIFY create_time: 10", members, 2, 0},       // asks for the members anew
      {"LEAGUE_CREATE create_time: 11", [] { return int64_t(global->commerce.getCreateTime()); }, 10, 11},
      {"LEAGUE_POS_LIST_NOTIFY list { pos_id: 1 }", [] { return int64_t(global->commerce.getLeaguePositionList().size()); }, 0, 1},
      {"CEO_CHANGE_NOTIFY ceo_id: 3", [] { return int64_t(global->ceo.getCeoInfor().ceo_id()); }, 2, 3},
      {"CEO_INFO ceo_id: 1", [] { return int64_t(global->ceo.getCeoInfor().ceo_id()); }, 3, 1},
      {"BUILDING_CHANGE_NOTIFY build_id: 3 lv: 1", building, -1, 1},
      {"BUILDING_CHANGE_NOTIFY build_id: 3 lv: 2", building, 1, 2},
      {"MAKE_START id: 70 build_id: 3 begin_time: 20", makes, 0, 1},
      {"MAKE_START id: 71 build_id: 3 begin_time: 10", [] { return global->zonebuild.getMakeList(3).back()->id(); }, 70, 71},
      {"MAKE_CHANGE_NOTIFY id: 70 build_id: 3 is_finish: 1", [] { return int64_t(global->zonebuild.isOneFinish()); }, 0, 1},
      {"MAKE_FINISH id: 70 build_id: 3", [] { return int64_t(global->zonebuild.isOneFinish()); }, 1, 0},
      {"MAKE_FINISH id: 70 build_id: 3", makes, 1, 1},
      {"MAKE_SPEED_UP id: 71 build_id: 3 is_finish: 1", [] { return int64_t(global->zonebuild.isOneFinish()); }, 0, 1},
      {"MAKE_CANCEL id: 71 build_id: 3", makes, 1, 0},
      {"MAKE_LIST list { id: 2 build_id: 3 begin_time: 20 } list { id: 1 build_id: 3 begin_time: 10 }", makes, 0, 2},
      {"MAKE_REMOVE_NOTIFY id: 1 build_id: 3", [] { return global->zonebuild.getMakeList(3).front()->id(); }, 1, 2},
      {"BUILDING_LIST", building, 2, -1},
      {"STALL_ADD_NOTIFY pos: 3 id_employee: 7 money: 0", stall, -1, 0},
      {"STALL_CHANGE_NOTIFY pos: 3 id_employee: 7 money: 50", stall, 0, 50},
      {"STALL_LIST list { pos: 4 id_employee: 7 money: 60 }", [] { return int64_t(global->stall.getInfoByPos(2).at(0)->pos()); }, 3, 4},
      {"STALL_FINISH pos: 4", stall, 60, -1},
      {"HACK_INFO_CHANGE_NOTIFY type: 2 expire_time: 2000000000", [] { return int64_t(global->hack.isAttacked(2)); }, 0, 1},
      {"HACK_INFO_LIST list { account_id: 1 type: 1 }", [] { return int64_t(global->hack.getHackList().size()); }, 3, 3},
  };
  for (const auto& [notice, read, before, after] : rows) {
    // Without this check, a notice that does nothing would pass whenever the expected value was
    // already there.
    EXPECT_EQ(read(), before) << "before " << notice;
    // Shows a line that the server can't carry out as such, and not just as a wrong value after
    // it.
    EXPECT_EQ(server.tell("push " + std::string(notice)), "done") << notice;
    // The notice needs a moment to reach the client; read at once, the model could still be the
    // old one.
    server.play(0.02);
    EXPECT_EQ(read(), after) << "after " << notice;
  }
}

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
  line.set_from_id(global->player.account_id());                 // what he says himself stands with the one he speaks to
  line.set_target_name("Bo");
  global->chat.addMessage(line);
  // The same message is used again and still names Bo as its target. For lines from others the
  // sender's name decides, so the one from Cy below must not end up with Bo.
  line.set_from_id(5);
  line.set_from_name("Bo");
  global->chat.addMessage(line);
  line.set_from_name("Cy");
  global->chat.addMessage(line);
  EXPECT_EQ(global->chat.getPrivateMsgs("Bo").size(), 2u);
  // Whoever was part of the latest line comes first.
  EXPECT_EQ(global->chat.getPrivateTargets(), (std::vector<std::string>{"Cy", "Bo"}));
}

TEST_F(InGame, MissionsAndOrdersTellWhenTheyAreDone) {
  login();
  toasts.clear();
  // Pushes one mission and returns what was toasted since the last call, emptying it, so that each
  // check sees only its own toasts.
  const auto change = [&](const char* mission) {
    server.tell("push MISSION_LIST_CHANGE_NOTIFY list { " + std::string(mission) + " }");
    server.play(0.02);
    return std::exchange(toasts, "");
  };
  EXPECT_EQ(change("mission_id: 1 mission_type: 1 status: 1 complete_list { list { type_id: 22016 num: 2 } }"), "");
  server.tell("give 22001 1");
  server.play(0.02);
  EXPECT_EQ(change("mission_id: 1 mission_type: 1 status: 2 complete_list { list { type_id: 22016 num: 2 } }"), "") << "what came last isn't what he wants";
  // Back to under way, so that status 2 is a change again; its toasts are thrown away.
  change("mission_id: 1 mission_type: 1 status: 1 complete_list { list { type_id: 22016 num: 2 } }");
  server.tell("give 22016 2");
  server.play(0.02);
  // Now the item that came last is the one the mission lists, so its completion is told.
  EXPECT_NE(change("mission_id: 1 mission_type: 1 status: 2 complete_list { list { type_id: 22016 num: 2 } }"), "");
  EXPECT_EQ(change("mission_id: 1 mission_type: 1 status: 2 complete_list { list { type_id: 22016 num: 2 } }"), "") << "told once";
  // A mission of type 2 is told without any item having come for it.
  change("mission_id: 2 mission_type: 2 status: 1");
  EXPECT_NE(change("mission_id: 2 mission_type: 2 status: 2"), "");
}

TEST_F(InGame, TheContestGoesOnAtTheFirstUnwonCityAndInvitesOnce) {
  login("old");
  EXPECT_EQ(global->pass.getIndex(), 4);
  // City 3 is won and has no next place, while in city 4 he stands at the first.
  EXPECT_EQ(global->pass.getCityIndex(3), 0);
  EXPECT_EQ(global->pass.getCityIndex(4), 1);
  EXPECT_TRUE(global->pass.passMapIsPass(3));
  EXPECT_FALSE(global->pass.passMapIsPass(4));
  // A city that doesn't exist counts as not won.
  EXPECT_FALSE(global->pass.passMapIsPass(99));
  EXPECT_EQ(app.config.game.EMAIL_GAME_SHOW_PASS_ID, 4);
  EXPECT_TRUE(app.config.game.EMAIL_FROM.GameShow);
  // The invitation was already for city 4. A change that brings no star there must not invite
  // again, so the flag goes down.
  server.tell("push PASS_MAP_CHANGE_NOTIFY list { map_id: 4 star: 0 }");
  server.play(0.02);
  EXPECT_FALSE(app.config.game.EMAIL_FROM.GameShow);
}

TEST_F(InGame, MessagesGoWhereTheyBelong) {
  login();
  std::string heard;
  // Makes a hook that notes its place before the text. where is copied, because the parameter is
  // gone when the hook is called; heard is shared by all three.
  const auto note = [&](const char* where) { return [&heard, where](std::string_view text) { heard += where + std::string(text); }; };
  // The hooks are global and the new ones refer to a local string, so the old ones must be back
  // before this test ends. The checks in between are EXPECTs, which don't leave the function
  // early.
  const auto before = std::tuple(upward::broadcast, upward::rollcommmsg, upward::rollmsg);
  upward::broadcast = note("banner ");
  upward::rollcommmsg = note("strip ");
  upward::rollmsg = note("top ");
  const std::pair<const char*, std::string> rows[] = {{"BROADCAST_NOTIFY name: 'Bo' msg: 'hi'", "banner <j>Bo:<w>hi"},
                                                      {"SYSTEM_ROLL_MSG msg: 'a'", "strip a"},
                                                      {"SYSTEM_TOP_MSG msg: 'b'", "top b"}};
  for (const auto& [notice, expected] : rows) {
    server.tell("push " + std::string(notice));
    server.play(0.02);
    // Emptied for the next row. A text that went to two places, or twice to one, would fail here
    // as well.
    EXPECT_EQ(std::exchange(heard, ""), expected);
  }
  toasts.clear();
  // This kind goes to none of the three hooks checked above but is shown as a toast.
  server.tell("push SYSTEM_NOTIFY msg: 'c'");
  server.play(0.02);
  EXPECT_EQ(toasts, "c\n");
  std::tie(upward::broadcast, upward::rollcommmsg, upward::rollmsg) = before;
}
