#include "app/module/task/mission_ways.h"

#include <algorithm>
#include <climits>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/studio.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/module/box/doors.h"
#include "app/module/develop/doors.h"
#include "app/module/investors/doors.h"
#include "app/module/match/doors.h"
#include "app/module/policestation/doors.h"
#include "app/module/rank/doors.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_doors.h"
#include "app/module/welfare/doors.h"
#include "app/net/commands/rank.h"

namespace {

struct Place {
  int position;
  bool company;
  const char* node;
};
constexpr Place places[] = {
    {2, true, "panel_npc"},
    {3, false, "panel_restaurant"},
    {4, false, "panel_technical"},
    {5, true, "panel_decorate_buttom/decorate_shop"},
    {6, false, "panel_library"},
    {7, false, "panel_hospital"},
    {9, false, "panel_laboratory"},
    {10, false, "panel_newsstand"},
    {11, false, "panel_travel"},
    {12, false, "panel_trading"},
    {13, false, "panel_game"},
    {14, false, "panel_bar"},
    {15, false, "panel_travel"},
    {19, true, "panel_studio/studio_1000"},
    {21, true, "panel_decorate_buttom/decorate_peng_1_panel"},
    {23, false, "panel_bar"},
    {24, false, "panel_altar"},
    {30, false, "panel_recover"},
};

constexpr int suggestions = 999;  // the tab of the friends' window
const std::pair<int, Back> windows[] = {
    {1, doors::boxes.back()},         {8, doors::friends.back(suggestions)}, {16, doors::rankings.back()},      {18, doors::welfare.back()},
    {20, doors::workshop.back()},     {27, doors::saleLayer.back()},         {28, doors::investorMatch.back()}, {29, doors::gameMatch.back()},
    {31, doors::worldMission.back()}, {32, doors::policeStation.back()},     {33, doors::awards.back()}};

// It waits for work, and its window says what there is to do.
bool rests(const LogicMsg_pb::CompanyInfo& studio) {
  return studio.lv() > 0 && !studio.is_lv_up() && !studio.is_close() && !studio.is_employee_out() && !global->develop.getDevelop(studio.no());
}

// How many levels such a studio is short of games of that type.
int levelsShort(const LogicMsg_pb::CompanyInfo& studio, int game_type) {
  for (const auto& row : csv::studio)
    if (row.id == studio.decorate() && std::ranges::count(csv::numbers(row.game_type), game_type)) return std::max(0, int(row.lv) - studio.lv());
  return INT_MAX;
}

// One that can make such a game, if possible at once; else the one that is nearest to it, and what it needs is told.
void toStudio(int game_type) {
  const auto& studios = global->company.getCompanyList();
  const auto lacks = [=](const auto& one) { return game_type ? std::pair(levelsShort(*one.second, game_type), !rests(*one.second)) : std::pair(0, false); };
  const auto best = std::ranges::min_element(studios, {}, lacks);
  if (best == studios.end()) return;
  const auto& [no, studio] = *best;
  helper::links::toLoading({.parent = "main_city", .child = fmt::format("studio_{}", no)});
  if (const int levels = lacks(*best).first)
    helper::pop::message(
        LANG("MISSION_STUDIO_LEVEL",
             {{"name", csv::studio(studio->decorate(), studio->lv())->name}, {"level", studio->lv() + levels}, {"type", csv::game_type(game_type)->name}}));
  if (app.getCurSceneName() == "MainScene" && rests(*studio)) doors::studioWork(no);
}

// The window that asked still slides away: it has given its group free.
void leaveFor(const Back& window, const std::function<void()>& close) {
  close();
  window.open();
}

}  // namespace

void goToMission(int position, int game_type, const std::function<void()>& close) {
  constexpr int market = 17, staff = 22, studio = 26;
  if (position == market) {
    if (!helper::logic::marketOpens()) return;
    close();
    return void(app.net.send<RANK_COMPANY_NOTIFYS>());
  }
  if (position == staff) {
    if (!global->employee.getEmployeeList().empty()) return leaveFor(doors::staffList.back(0), close);
    close();
    return helper::pop::message(LANG("STAFF_EMPLOYEE_NIL"));
  }
  if (const auto* window = std::ranges::find(windows, position, &std::pair<int, Back>::first); window != std::end(windows))
    return leaveFor(window->second, close);
  close();
  if (position == studio) return toStudio(game_type);
  if (const auto* place = std::ranges::find(places, position, &Place::position); place != std::end(places))
    helper::links::toLoading({.company = place->company, .parent = place->company ? "main_city" : "panel_studio", .child = place->node});
}
