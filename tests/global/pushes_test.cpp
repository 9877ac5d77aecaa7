// Each command that changes the model: what a screen reads before it comes, and after.
#include <set>

#include "app/config/config.h"
#include "app/global/achieve.h"
#include "app/global/ceo.h"
#include "app/global/chat.h"
#include "app/global/commerce.h"
#include "app/global/company.h"
#include "app/global/companyop.h"
#include "app/global/dev_match.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/friend.h"
#include "app/global/hack.h"
#include "app/global/hears.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/papa.h"
#include "app/global/pass.h"
#include "app/global/pop.h"
#include "app/global/sale.h"
#include "app/global/scope.h"
#include "app/global/scorerecord.h"
#include "app/global/stall.h"
#include "app/global/tips.h"
#include "app/global/worldmis.h"
#include "app/global/zonebuild.h"
#include "app/net/command_table.h"
#include "global/in_game.h"
#include "server/economy.h"

namespace {

// Pushes one message after another into a running game and compares what a screen reads before and
// after each. of() and the short readers after it turn a record into one number, with -1 for a row
// that isn't there, so coming and going can be told like any change. The rows of the big table run
// in order on one model, and each starts from what those above it left. A command in
// hears::inGame() must have a row or be listed in change_nothing. The last three tests look at a
// record held over a push, at gains, and at a game that came during a lost link.
template <class Row, class Value>
int64_t of(const Record<Row>& row, Value value) {
  return row ? int64_t(((*row).*value)()) : -1;
}  // -1: there is no such row

// Follows mission 10202 through the table: -1 at first, status 1 when it is added, 2 by a change,
// and back to 1. MISSION_COMPLETE takes it away, which shows in a later row: MISSION_GET_LIST
// finds -1 before it brings the mission again.
int64_t mission() { return of(global->mission.getMissionInfoById(10202), &LogicMsg_pb::MissionInfo::status); }
// Reads the id and not the status, since the model gives one such mission at a time and the rows
// replace it: 40001 from the login, -1 once removed, 40002 by a change, and 40001 again by the
// list.
int64_t story() { return of(global->papa.getPapaMission(), &LogicMsg_pb::PapaMissionInfo::id); }
// Each push for building 3 carries a level one higher, from 1 to 7. A command that didn't reach
// the model would leave the level of the row before. BUILDING_LIST without rows then takes the
// building away, so a list replaces what was there.
int64_t building() { return of(global->zonebuild.getZone(3), &LogicMsg_pb::BuildingInfo::lv); }
// Counts what building 3 is making. With 70 and 71 started, the first MAKE_FINISH for 70 leaves
// one, and the same message again still leaves one: a repeated answer takes nothing more. The
// order matters too: MAKE_LIST names id 2 before id 1, yet id 1, which began earlier, is at the
// front.
int64_t makes() { return int64_t(global->zonebuild.getMakeList(3).size()); }
// Looks the stall up by employee 7, not by place, so it is still found when STALL_LIST moves it
// from place 3 to 4. A new stall has money 0, which is why a missing one must read as -1.
int64_t stall() { return of(global->stall.getStallinfo(7), &LogicMsg_pb::StallInfo::money); }
// Counts blocked players as well: blocking 5, who is in the list, adds no row, while blocking 8,
// who isn't, makes 2 into 3. FRIEND_DELETE for 5 brings it back to 2.
int64_t friends() { return int64_t(global->friend_.getFriendList().size()); }
// The same line from player 5 is pushed twice: it counts the first time, and after he is blocked
// the number stays 1.
int64_t lines() { return int64_t(global->chat.getChannelMsgs(1).size()); }
// Studio 2 gets a level one higher with each of eight commands, from 4 to 11, so each has to store
// its own answer. COMPANY_SET_POS_MULTI brings the studio inside a list, the others as the message
// itself.
int64_t studio() { return of(global->company.getCompany(2), &LogicMsg_pb::CompanyInfo::lv); }
// Packs two fields into one number: position 3 without a vote is 30, and with one vote 31. The
// second push names only the vote, so the 3 shows that the position was kept.
int64_t vote() {
  // The own row is found by account id, so the push that adds it must carry the player's real id;
  // until then this reads -1, even with another member in the list.
  const auto& mine = global->commerce.getMyMemberInfo();
  return mine ? mine->member().pos() * 10 + mine->member().impeach_vote() : -1;
}
// A list that was asked for replaces the members, so 2 become 1. The notice with 5 and 6 makes 1
// into 2: member 5, already there, isn't counted twice.
int64_t members() { return int64_t(global->commerce.getLeagueMemberList().size()); }
// The key may be an employee's id, such as 90001, or the kind, such as 123; both lead to the same
// row. When the kind changes from 121 to 122, the old key must find nothing. After the dismissal
// both keys miss, so their sum goes from 5 + 5 to -1 - 1.
int64_t staff(int64_t key) { return of(global->employee.getEmployee(key), &LogicMsg_pb::EmployeeInfo::level); }

// These show something, or are told of in login_test.cpp.
const std::set<std::string> change_nothing = {"SYSTEM_NOTIFY",    "SYSTEM_ROLL_MSG",   "SYSTEM_TOP_MSG",   "BROADCAST_NOTIFY",
                                              "NOTICE_INFO_LIST", "SALARY_PAY_NOTIFY", "RANK_ZONE_NOTIFY", "INTEREST_EVENT_NOTIFY",
                                              "LOGIN_RESP",       "GET_SERVER_TIME",   "GUIDE_LIST",       "COMPANY_ZONE_OPEN"};

}  // namespace

TEST_F(InGame, EachCommandChangesWhatScreensRead) {
  // The numbers in the first rows belong to a fresh account: start_money, no fame, no fans and
  // points at 0.
  login();
  // Some rows read two values as one number. Event 4 and energy 9 make 409, and event 0 then
  // leaves 9, so the energy wasn't lost. For the sales, 22 becomes 12: the collected one no longer
  // counts as a sale but is still in the list. Moving or removing a row changes the start of those
  // below it.
  const struct {
    // The command's name, a space and the message's fields as protobuf text. The name must come
    // first, as the loop cuts it off there to tick the command.
    std::string push;
    // A function, because the value is read twice, before and after the push. Take the bag: rows 1
    // and 2 with 3 and 4 pieces give 7; row 1 pushed with 9 gives 9 + 4 = 13; a push without a row
    // id changes nothing. In the removal, 0 for row 2 takes its 4 away while -1 for row 1 leaves
    // its 9.
    std::function<int64_t()> read;
    // Where both numbers are equal, the row shows that a push must leave the value alone:
    // experience doesn't touch the fame of 70. Other messages replace the whole row: the contest's
    // hint 4 is gone after a push that names only 6 pieces, so 0 * 10 + 4 becomes 6 * 10 + 0.
    int64_t before, after;
  } rows[] = {
      // The player. What isn't named stays, and a 0 is a 0.
      {"PLAYER_INFO_CHANGE_NOTIFY fame: 70", [] { return global->player.fame(); }, 0, 70},
      {"PLAYER_INFO_CHANGE_NOTIFY exp: 5", [] { return global->player.fame(); }, 70, 70},
      {"PLAYER_INFO_CHANGE_NOTIFY fame: 0", [] { return global->player.fame(); }, 70, 0},
      {"PLAYER_FLAG_CHANGE_NOTIFY event_id: 4 energy: 9", [] { return global->player.flag_event_id() * 100 + global->player.flag_energy(); }, 0, 409},
      {"PLAYER_FLAG_CHANGE_NOTIFY event_id: 0", [] { return global->player.flag_event_id() * 100 + global->player.flag_energy(); }, 409, 9},
      {"ENERGY_CHANGE_NOTIFY current: 55", [] { return global->player.flag_energy(); }, 9, 55},
      {"PLAYER_FLAG_GET energy: 11", [] { return global->player.flag_energy(); }, 55, 11},
      {"MONEY_CHANGE_NOTIFY money: 5000000000", [] { return global->item.getItemNum(1); }, economy::start_money, 5000000000},
      {"POINT_CHANGE_NOTIFY point: 3", [] { return global->item.getItemNum(2); }, 0, 3},
      {"FANS_CHANGE_NOTIFY fans: 300 change1: 300", [] { return global->player.fans(); }, 0, 300},
      {"VIP_CHANGE_NOTIFY vip: 2 vip_temp: 7", [] { return global->player.vip() * 10 + global->player.vip_temp(); }, 0, 20},
      {"ACTIVE_BTN_NOTIFY array: 5 array: 6", [] { return global->comm.active_buttons.size(); }, 0, 2},
      {"ACTIVE_BTN_NOTIFY_SINGLE id: 20 value: 3", [] { return global->comm.active_buttons[20]; }, 0, 3},
      // The bag: a push tells a row's new count.
      {"ITEM_ADD_NOTIFY list { id: 1 item_id: 22201 item_num: 3 } list { id: 2 item_id: 22201 item_num: 4 }", [] { return global->item.getItemNum(22201); }, 0,
       7},
      {"ITEM_ADD_NOTIFY list { id: 1 item_id: 22201 item_num: 9 }", [] { return global->item.getItemNum(22201); }, 7, 13},
      {"ITEM_ADD_NOTIFY list { item_id: 22201 item_num: 9 }", [] { return global->item.getItemNum(22201); }, 13, 13},
      {"ITEM_REMOVE_NOTIFY array { id: 1 value: -1 } array { id: 2 value: 0 }", [] { return global->item.getItemNum(22201); }, 13, 9},
      {"ITEM_ADD_NOTIFY list { id: 1 item_id: 1001 item_num: 1 }", [] { return global->item.getGameOrItemList().size(); }, 0, 1},
      {"ITEM_GET_LIST list { id: 3 item_id: 22201 item_num: 2 }", [] { return global->item.getItemNum(22201); }, 9, 2},
      // Staff, by id and by kind. A kind that counts its stars moves.
      {"EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 121 level: 3 salary: 10", [] { return staff(121); }, -1, 3},
      {"EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 122 level: 4", [] { return staff(121); }, 3, -1},
      {"EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 123 level: 5", [] { return global->employee.getEmployeeBy32ID(121)->level() * 100 + staff(90001); }, 404,
       505},
      {"EMPLOYEE_STATUS_NOTIFY list { id: 90001 status: 2 company_no: 1 } list { id: 5 }", [] { return global->employee.getEmployee(123)->status(); }, 0, 2},
      {"EMPLOYEE_EVENT_NOTIFY list { id: 90001 event_id: 6 event_time: 9 }", [] { return global->employee.getEmployee(123)->event_id(); }, 0, 6},
      {"EMPLOYEE_LV_UP id: 90001 employee_id: 123 level: 6", [] { return staff(123); }, 5, 6},
      {"EMPLOYEE_STAR_UP id: 90001 employee_id: 123 level: 6 star: 2", [] { return global->employee.getEmployee(123)->star(); }, 0, 2},
      {"EMPLOYEE_ENERGY_RECOVER id: 90001 employee_id: 123 level: 5 energy: 40", [] { return global->employee.getEmployee(123)->energy(); }, 0, 40},
      {"EMPLOYEE_CULTURE id: 90001 employee_id: 123 level: 5 cul_times: 1", [] { return global->employee.getEmployee(123)->cul_times(); }, 0, 1},
      {"EMPLOYEE_CULTURE_SAVE id: 90001 employee_id: 123 level: 5 cul_times: 2", [] { return global->employee.getEmployee(90001)->cul_times(); }, 1, 2},
      {"CRIMINAL_ADD_NOTIFY list { id: 90001 } list { id: 5 }", [] { return global->employee.getEmployee(123)->is_arrested(); }, 0, 1},
      {"CRIMINAL_REMOVE_NOTIFY id: 90001", [] { return global->employee.getEmployee(123)->is_arrested(); }, 1, 0},
      {"EMPLOYEE_DISMISS id: 90001 employee_id: 123", [] { return staff(90001) + staff(123); }, 10, -2},
      {"EMPLOYEE_LIST list { id: 90002 employee_id: 131 level: 8 }", [] { return global->employee.getEmployeeList().size(); }, 2, 1},
      // Studios: without a decoration only the status is told.
      {"COMPANY_STATUS_NOTIFY no: 1 status: 1", [] { return global->company.getCompany(1)->status() * 10 + global->company.getCompany(1)->lv(); }, 1, 11},
      {"COMPANY_CHANGE_NOTIFY no: 2 decorate: 31 lv: 4", studio, -1, 4},
      {"COMPANY_CREATE no: 2 decorate: 31 lv: 5", studio, 4, 5},
      {"COMPANY_SPEED_UP no: 2 decorate: 31 lv: 6", studio, 5, 6},
      {"COMPANY_DECORATE_BUY no: 2 decorate: 31 lv: 7", studio, 6, 7},
      {"COMPANY_LV_UNLOCK no: 2 decorate: 31 lv: 8", studio, 7, 8},
      {"COMPANY_SET_DECORATE no: 2 decorate: 31 lv: 9", studio, 8, 9},
      {"COMPANY_LV_UP no: 2 decorate: 31 lv: 10", studio, 9, 10},
      {"COMPANY_SET_POS_MULTI list { no: 2 decorate: 31 lv: 11 }", studio, 10, 11},
      {"COMPANY_OP_START id: 70 pos: 3 company_no: 2", [] { return bool(global->companyop.getCompanyOp(1, 3)); }, 0, 1},
      {"COMPANY_OP_FINISH_NOTIFY array: 70", [] { return bool(global->companyop.getCompanyOp(1, 3)); }, 1, 0},
      {"COMPANY_OP_LIST list { id: 71 pos: 3 company_no: 2 }", [] { return bool(global->companyop.getCompanyOp(2, 3)); }, 0, 1},
      {"COMPANY_LIST list { no: 5 lv: 3 }", [] { return global->company.getCompanyList().size(); }, 2, 1},
      // Games.
      {"DEVELOP_LIST list { id: 800 company_no: 2 score: 7 }", [] { return global->develop.getDevelop(2) ? global->develop.getDevelop(800)->score() : 0; }, 0,
       7},
      {"DEVELOP_START id: 801 company_no: 3", [] { return global->develop.getDevelopList().size(); }, 1, 2},
      {"DEV_MATCH_INFO_CHANGE_NOTIFY type: 1 subject: 2 subject_hint: 4", [] { return global->devMatch.getMatch(2, 1); }, 0, 4},
      {"DEV_MATCH_INFO_CHANGE_NOTIFY type: 1 subject: 2 piece: 6",
       [] { return global->devMatch.getPieceNum(2, 1).second * 10 + global->devMatch.getMatch(2, 1); }, 4, 60},
      {"SALE_START list { id: 600 } list { id: 601 }", [] { return global->sale.getSaleNum(); }, 0, 2},
      {"SALE_CHANGE_NOTIFY id: 600 is_collected: 1", [] { return global->sale.getSaleNum() * 10 + global->sale.getListNum(); }, 22, 12},
      {"SALE_COLLECT info { id: 601 collect_amount: 70 }", [] { return global->sale.getSaleList().back()->collect_amount(); }, 0, 70},
      {"SALE_COLLECT_ALL infos { list { id: 601 collect_amount: 90 } }", [] { return global->sale.getSaleList().back()->collect_amount(); }, 70, 90},
      {"SALE_REMOVE_NOTIFY array: 600 array: 9", [] { return global->sale.getListNum(); }, 2, 1},
      {"SALE_LIST list { id: 602 company_no: 3 }", [] { return bool(global->sale.getSale(3)); }, 0, 1},
      {"SCOPE_INFO_CHANGE_NOTIFY list { scope_id: 2 expire_time: 0 nodes_flag: 5 }",
       [] { return global->scope.getNowScope() * 10 + global->scope.getScopeNode(2, 3); }, 20, 34},
      {"SCOPE_INFO_LIST list { scope_id: 1 expire_time: 9 }", [] { return global->scope.getNowScope(); }, 3, 1},
      {"SCORE_RECORD_LIST_GET list { type: 1 subject: 2 score: 101 } list { type: 1 subject: 2 score: 70 }", [] { return global->scorerecord.getScore(2, 1); },
       0, 3},
      // Missions and the contest.
      {"MISSION_LIST_CHANGE_NOTIFY list { mission_id: 10202 mission_type: 3 status: 1 }", mission, -1, 1},
      {"MISSION_CHANGE_NOTIFY mission_id: 10202 mission_type: 3 status: 2", mission, 1, 2},
      {"MISSION_LIST_CHANGE_NOTIFY list { mission_id: 10202 mission_type: 3 status: 1 }", [] { return global->mission.hasCompleteByParams(3); }, 1, 0},
      {"MISSION_COMPLETE mission_id: 10202", [] { return global->mission.finished_id_map.count(10202); }, 0, 1},
      {"MISSION_GET_LIST list { mission_id: 10202 status: 1 }", mission, -1, 1},
      {"MISSION_NPC_COMPLETE mission_id: 10202", mission, 1, -1},
      {"MISSION_NPC_COMPLETE mission_id: 10203", [] { return global->mission.finished_id_map.size(); }, 1, 1},
      {"MISSION_GET_LIST list { mission_id: 10202 status: 1 }", mission, -1, 1},
      {"MISSION_REMOVE_NOTIFY list { mission_id: 10202 }", mission, 1, -1},
      {"PAPA_MISSION_REMOVE_NOTIFY id: 40001", story, 40001, -1},
      {"PAPA_MISSION_CHANGE_NOTIFY list { id: 40002 status: 1 }", story, -1, 40002},
      {"PAPA_MISSION_LIST list { id: 40001 status: 1 }", story, 40002, 40001},
      {"WORLD_TASK_LIST list { task_id: 1 }", [] { return global->worldmis.getWorldTaskList().size(); }, 0, 1},
      {"ACHIEVEMENT_CHANGE_NOTIFY id: 3 status: 1", [] { return global->achieve.hasAchieveComplete(); }, 0, 1},
      {"ACHIEVEMENT_REWARD_GET id: 3", [] { return global->achieve.list().size(); }, 40, 39},
      {"ACHIEVEMENT_LIST list { id: 1 }", [] { return global->achieve.list().size(); }, 39, 1},
      {"PASS_MAP_CHANGE_NOTIFY list { map_id: 1 star: 5 reward_status: 0 }", [] { return global->pass.passNodeIsRed(1); }, 0, 1},
      {"PASS_MAP_INFO_LIST list { map_id: 1 star: 5 reward_status: 7 }", [] { return global->pass.passIsRed(); }, 1, 0},
      // Other players.
      {"FRIEND_LIST_CHANGE_NOTIFY list { target_id: 5 type: 1 } list { target_id: 6 type: 1 }", friends, 0, 2},
      {"CHAT_RECEIVE_MSG channel: 1 from_id: 5 msg: 'hi'", lines, 0, 1},
      {"FRIEND_BLACKLIST_SET target_id: 5 type: 2", [] { return global->friend_.isBlack(5); }, 0, 1},
      {"CHAT_RECEIVE_MSG channel: 1 from_id: 5 msg: 'hi'", lines, 1, 1},
      {"FRIEND_BLACKLIST_SET target_id: 8 type: 2", [] { return global->friend_.isBlack(8); }, 0, 1},
      {"FRIEND_DELETE id: 5", friends, 3, 2},
      {"LEAGUE_GET_INFO name: 'x' create_time: 9", [] { return global->commerce.getCreateTime(); }, 0, 9},
      {"LEAGUE_GET_MEMBER_LIST list { info { account_id: 5 } }", members, 0, 1},
      {"LEAGUE_MEMBER_LIST_NOTIFY list { info { account_id: 5 } } list { info { account_id: 6 } }", members, 1, 2},
      {fmt::format("LEAGUE_GET_MEMBER_LIST list {{ info {{ account_id: {} }} member {{ pos: 3 }} }}", global->player.account_id()), vote, -1, 30},
      {"LEAGUE_MEMBER_INFO_NOTIFY impeach_vote: 1", vote, 30, 31},
      {"LEAGUE_INFO_NOTIFY create_time: 10", members, 1, 0},  // asks for the members anew
      {"LEAGUE_CREATE create_time: 11", [] { return global->commerce.getCreateTime(); }, 10, 11},
      {"LEAGUE_POS_LIST_NOTIFY list { pos_id: 1 }", [] { return global->commerce.getLeaguePositionList().size(); }, 0, 1},
      // Asked for again after a lost link.
      {"DEV_MATCH_INFO_LIST list { type: 1 subject: 2 subject_hint: 3 }", [] { return global->devMatch.getMatch(2, 1); }, 0, 3},
      {"DEVELOP_TIPS_LIST list { type: 4 }", [] { return global->tips.haveTips(4, 0); }, 0, 1},
      {"FRIEND_LIST list { target_id: 5 type: 1 }", friends, 2, 1},
      {"CEO_CHANGE_NOTIFY ceo_id: 3", [] { return global->ceo.getCeoInfor().ceo_id(); }, 2, 3},
      {"CEO_INFO ceo_id: 1", [] { return global->ceo.getCeoInfor().ceo_id(); }, 3, 1},
      // The district.
      {"BUILDING_CHANGE_NOTIFY build_id: 3 lv: 1", building, -1, 1},
      {"BUILDING_CHANGE_NOTIFY build_id: 3 lv: 2", building, 1, 2},
      {"BUILDING_CREATE build_id: 3 lv: 3", building, 2, 3},
      {"BUILDING_LV_UP build_id: 3 lv: 4", building, 3, 4},
      {"BUILDING_LV_UNLOCK build_id: 3 lv: 5", building, 4, 5},
      {"BUILDING_SPEED_UP build_id: 3 lv: 6", building, 5, 6},
      {"BUILDING_POS_UNLOCK build_id: 3 lv: 7", building, 6, 7},
      {"MAKE_START id: 70 build_id: 3 begin_time: 20", makes, 0, 1},
      {"MAKE_START id: 71 build_id: 3 begin_time: 10", [] { return global->zonebuild.getMakeList(3).back()->id(); }, 70, 71},
      {"MAKE_CHANGE_NOTIFY id: 70 build_id: 3 is_finish: 1", [] { return global->zonebuild.isOneFinish(); }, 0, 1},
      {"MAKE_FINISH id: 70 build_id: 3", [] { return global->zonebuild.isOneFinish(); }, 1, 0},
      {"MAKE_FINISH id: 70 build_id: 3", makes, 1, 1},
      {"MAKE_SPEED_UP id: 71 build_id: 3 is_finish: 1", [] { return global->zonebuild.isOneFinish(); }, 0, 1},
      {"MAKE_CANCEL id: 71 build_id: 3", makes, 1, 0},
      {"MAKE_LIST list { id: 2 build_id: 3 begin_time: 20 } list { id: 1 build_id: 3 begin_time: 10 }", makes, 0, 2},
      {"MAKE_REMOVE_NOTIFY id: 1 build_id: 3", [] { return global->zonebuild.getMakeList(3).front()->id(); }, 1, 2},
      {"BUILDING_LIST", building, 7, -1},
      {"STALL_ADD_NOTIFY pos: 3 id_employee: 7 money: 0", stall, -1, 0},
      {"STALL_CHANGE_NOTIFY pos: 3 id_employee: 7 money: 50", stall, 0, 50},
      {"STALL_LIST list { pos: 4 id_employee: 7 money: 60 }", [] { return global->stall.getInfoByPos(2).at(0)->pos(); }, 3, 4},
      {"STALL_FINISH pos: 4", stall, 60, -1},
      {"HACK_INFO_CHANGE_NOTIFY type: 2 expire_time: 2000000000", [] { return global->hack.isAttacked(2); }, 0, 1},
      {"HACK_INFO_LIST list { account_id: 1 type: 1 }", [] { return global->hack.getHackList().size(); }, 3, 3},
  };
  std::set<std::string> untested;
  // Starts from the commands that the game really handles, so a handler added later without a row
  // here fails the test by its name.
  for (const auto& [cmd, heard] : hears::inGame())
    if (const std::string name(commandRow(cmd)->name); !change_nothing.contains(name)) untested.insert(name);
  for (const auto& [push, read, before, after] : rows) {
    // Checks the state left by the rows above. A failure here points to an earlier row, and since
    // it doesn't stop the loop, the rows after it still run.
    EXPECT_EQ(read(), before) << "before " << push;
    // Rows with equal numbers would pass even if nothing had been sent, so the server's own answer
    // is checked as well.
    EXPECT_EQ(server.tell("push " + push), "done") << push;
    // The push travels over the real link; without this step the model would be read before the
    // message is in.
    server.play(0.02);
    EXPECT_EQ(read(), after) << "after " << push;
    // Cuts the name at the first space. BUILDING_LIST has no fields and no space: find() gives
    // npos, and substr() then takes the whole text.
    untested.erase(push.substr(0, push.find(' ')));
  }
  // Compared with an empty set, so that a failure prints the names that are left.
  EXPECT_EQ(untested, std::set<std::string>()) << "have no row here";
}

TEST_F(InGame, WhoeverHoldsAStudioSeesItAsItIs) {
  login("oldann");
  // Taken before the push and not fetched again, as a window does that stays open over a change.
  const auto held = global->company.getCompany(1);
  server.tell("push COMPANY_CHANGE_NOTIFY no: 1 decorate: 31 lv: 9");
  server.play(0.05);
  // Passes only if the push writes into the record already there; a new record in its place would
  // leave this one at the old level.
  EXPECT_EQ(held->lv(), 9);
}

TEST_F(InGame, GainsAreToldUnlessAWindowDoesIt) {
  login();
  std::string gains;
  // The hook refers to the local string, so it has to be replaced before the test ends; the
  // fixture's destructor doesn't reset this one.
  upward::showGain = [&](int item, int64_t count) { gains += fmt::format("{}:{} ", item, count); };
  const auto push = [&](const char* notice) {
    server.tell(std::string("push ") + notice);
    server.play(0.05);
  };
  // With type 120 no money gain is told, but the amount is stored: the next push, 50700, is
  // counted from 50500 and tells 200.
  push("MONEY_CHANGE_NOTIFY money: 50500 type: 120");
  push("MONEY_CHANGE_NOTIFY money: 50700");
  // A fall from 50700 to 100 is a loss, and nothing is told.
  push("MONEY_CHANGE_NOTIFY money: 100");
  // The same type that was silent for money is told for points: from 0 to 600 gives "2:600".
  push("POINT_CHANGE_NOTIFY point: 600 type: 120");
  // Type 110 is silent for points, so the 100 more aren't told.
  push("POINT_CHANGE_NOTIFY point: 700 type: 110");
  const Held claim;
  global->pop.take(claim);
  // No type is given, and yet the step from 700 to 900 isn't told, because a claim is taken at
  // that moment.
  push("POINT_CHANGE_NOTIFY point: 900");
  global->pop.letGo(claim);
  // Only two of the six pushes leave a trace, in the order in which they came.
  EXPECT_EQ(gains, "1:200 2:600 ");
  upward::showGain = [](int, int64_t) {};
}

TEST_F(InGame, WhatCameWhileTheLinkWasLostIsThereOnce) {
  login("oldann");
  ASSERT_EQ(entered, 1);
  // Reads through global at each call, so the number after the new login comes from the model as
  // it is then.
  const auto games = [] { return global->item.getGameOrItemList().size(); };
  server.play(1);
  // Counted after one more second of play, so that late answers of the login don't pass for the
  // new game.
  const auto before = games();
  server.tell("close 3");
  server.tell("cut");
  server.play(1);
  // The game is added one second after the cut, while the link is still lost, so the client has to
  // get it when it is back.
  server.tell("game 60 1");
  server.play(20);
  // heard isn't cleared in this test, so the number includes the first login and limits how often
  // the client tries again.
  EXPECT_EQ(asked(LOGIN), 3);
  // Exactly one more: the game is neither missed nor entered twice, whether a list or a push
  // brings it.
  EXPECT_EQ(games(), before + 1);
}
