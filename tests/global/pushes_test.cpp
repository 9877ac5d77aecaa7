// Each command that changes the company: what a screen reads before it comes, and after.
#include <fmt/format.h>

#include "app/config/config.h"
#include "app/global/company.h"
#include "app/global/companyop.h"
#include "app/global/dev_match.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/sale.h"
#include "app/global/scope.h"
#include "app/global/scorerecord.h"
#include "global/in_game.h"

using Read = std::function<int64_t()>;

TEST_F(InGame, EveryCommandChangesWhatScreensRead) {
  login();
  const auto& g = global;
  const auto staff = [&](int64_t key) { return g->employee.getEmployee(key) ? g->employee.getEmployee(key)->level() : -1; };
  const struct {
    const char* push;
    Read read;
    int64_t before, after;
  } rows[] = {
      // The player. What isn't named stays, and a 0 is a 0.
      {"PLAYER_INFO_CHANGE_NOTIFY fame: 70", [&] { return g->player.fame(); }, 0, 70},
      {"PLAYER_INFO_CHANGE_NOTIFY exp: 5", [&] { return g->player.fame(); }, 70, 70},
      {"PLAYER_INFO_CHANGE_NOTIFY fame: 0", [&] { return g->player.fame(); }, 70, 0},
      {"PLAYER_FLAG_CHANGE_NOTIFY event_id: 4 energy: 9", [&] { return g->player.flag_event_id() * 100 + g->player.flag_energy(); }, 0, 409},
      {"PLAYER_FLAG_CHANGE_NOTIFY event_id: 0", [&] { return g->player.flag_event_id() * 100 + g->player.flag_energy(); }, 409, 9},
      {"ENERGY_CHANGE_NOTIFY current: 55", [&] { return g->player.flag_energy(); }, 9, 55},
      {"MONEY_CHANGE_NOTIFY money: 5000000000", [&] { return g->item.getItemNum(1); }, 50000, 5000000000},
      {"POINT_CHANGE_NOTIFY point: 3", [&] { return g->item.getItemNum(2); }, 0, 3},
      {"FANS_CHANGE_NOTIFY fans: 300 change1: 300", [&] { return g->player.fans(); }, 0, 300},
      {"VIP_CHANGE_NOTIFY vip: 2 vip_temp: 7", [&] { return g->player.vip() * 10 + g->player.vip_temp(); }, 0, 20},
      {"ACTIVE_BTN_NOTIFY array: 5 array: 6", [&] { return int(g->comm.active_buttons.size()); }, 0, 2},
      {"ACTIVE_BTN_NOTIFY_SINGLE id: 20 value: 3", [&] { return g->comm.active_buttons[20]; }, 0, 3},
      // The bag: a push tells a row's new count.
      {"ITEM_ADD_NOTIFY list { id: 1 item_id: 22201 item_num: 3 } list { id: 2 item_id: 22201 item_num: 4 }", [&] { return g->item.getItemNum(22201); }, 0, 7},
      {"ITEM_ADD_NOTIFY list { id: 1 item_id: 22201 item_num: 9 }", [&] { return g->item.getItemNum(22201); }, 7, 13},
      {"ITEM_ADD_NOTIFY list { item_id: 22201 item_num: 9 }", [&] { return g->item.getItemNum(22201); }, 13, 13},
      {"ITEM_REMOVE_NOTIFY array { id: 1 value: -1 } array { id: 2 value: 0 }", [&] { return g->item.getItemNum(22201); }, 13, 9},
      {"ITEM_ADD_NOTIFY list { id: 1 item_id: 1001 item_num: 1 }", [&] { return int(g->item.getGameOrItemList().size()); }, 0, 1},
      // Staff, by id and by kind. A kind that counts its stars moves.
      {"EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 121 level: 3 salary: 10", [&] { return staff(121); }, -1, 3},
      {"EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 122 level: 4", [&] { return staff(121); }, 3, -1},
      {"EMPLOYEE_CHANGE_NOTIFY id: 90001 employee_id: 123 level: 5", [&] { return g->employee.getEmployeeBy32ID(121)->level() * 100 + staff(90001); }, 404, 505},
      {"EMPLOYEE_STATUS_NOTIFY list { id: 90001 status: 2 company_no: 1 } list { id: 5 }", [&] { return g->employee.getEmployee(123)->status(); }, 0, 2},
      {"EMPLOYEE_EVENT_NOTIFY list { id: 90001 event_id: 6 event_time: 9 }", [&] { return g->employee.getEmployee(123)->event_id(); }, 0, 6},
      {"EMPLOYEE_DISMISS id: 90001 employee_id: 123", [&] { return staff(90001) + staff(123); }, 10, -2},
      // Studios: without a decoration only the status is told.
      {"COMPANY_STATUS_NOTIFY no: 1 status: 1", [&] { return g->company.getCompany(1)->status() * 10 + g->company.getCompany(1)->lv(); }, 1, 11},
      {"COMPANY_CHANGE_NOTIFY no: 2 decorate: 31 lv: 4", [&] { return g->company.curCompany() ? g->company.curCompany()->lv() : 0; }, 0, 4},
      {"COMPANY_OP_START id: 70 pos: 3 company_no: 2", [&] { return g->companyop.getCompanyOp(1, 3) ? 1 : 0; }, 0, 1},
      {"COMPANY_OP_FINISH_NOTIFY array: 70", [&] { return g->companyop.getCompanyOp(1, 3) ? 1 : 0; }, 1, 0},
      // Games.
      {"DEVELOP_LIST list { id: 800 company_no: 2 score: 7 }", [&] { return g->develop.getDevelop(2) ? g->develop.getDevelop(800)->score() : 0; }, 0, 7},
      {"DEV_MATCH_INFO_CHANGE_NOTIFY type: 1 subject: 2 subject_hint: 4", [&] { return g->devMatch.getMatch(2, 1); }, 0, 4},
      {"DEV_MATCH_INFO_CHANGE_NOTIFY type: 1 subject: 2 piece: 6", [&] { return g->devMatch.getPieceNum(2, 1).second * 10 + g->devMatch.getMatch(2, 1); }, 4, 60},
      {"SALE_START list { id: 600 } list { id: 601 }", [&] { return g->sale.getSaleNum(); }, 0, 2},
      {"SALE_CHANGE_NOTIFY id: 600 is_collected: 1", [&] { return g->sale.getSaleNum() * 10 + g->sale.getListNum(); }, 22, 12},
      {"SALE_REMOVE_NOTIFY array: 600 array: 9", [&] { return g->sale.getListNum(); }, 2, 1},
      {"SCOPE_INFO_CHANGE_NOTIFY list { scope_id: 2 expire_time: 0 nodes_flag: 5 }", [&] { return g->scope.getNowScope() * 10 + g->scope.getScopeNode(2, 3); }, 20, 34},
      {"SCORE_RECORD_LIST_GET list { type: 1 subject: 2 score: 101 } list { type: 1 subject: 2 score: 70 }", [&] { return g->scorerecord.getScore(2, 1); }, 0, 3},
  };
  for (const auto& row : rows) {
    EXPECT_EQ(row.read(), row.before) << "before " << row.push;
    server.tell(std::string("push ") + row.push);
    server.play(0.05);
    EXPECT_EQ(row.read(), row.after) << "after " << row.push;
  }
}

TEST_F(InGame, GainsAreToldUnlessAWindowDoesIt) {
  login();
  std::string gains;
  upward::showGain = [&](int item, int64_t count) { gains += fmt::format("{}:{} ", item, count); };
  const auto push = [&](const char* notice) { server.tell(std::string("push ") + notice), server.play(0.05); };
  push("MONEY_CHANGE_NOTIFY money: 50500 type: 120");
  push("MONEY_CHANGE_NOTIFY money: 50700");
  push("MONEY_CHANGE_NOTIFY money: 100");
  push("POINT_CHANGE_NOTIFY point: 600 type: 120");
  push("POINT_CHANGE_NOTIFY point: 700 type: 110");
  app.config.game.IS_OPEN_MONEY_PRICE = false;
  push("POINT_CHANGE_NOTIFY point: 900");
  app.config.game.IS_OPEN_MONEY_PRICE = true;
  EXPECT_EQ(gains, "1:200 2:600 ");
  upward::showGain = [](int, int64_t) {};
}
