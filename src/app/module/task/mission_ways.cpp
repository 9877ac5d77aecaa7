/*
 * Turns a mission's position number into a move: the market and the staff list have rules of their
 * own, some numbers open a window, and others lead to a node on one of two screens. The tables are
 * searched in that order, and the asking window is closed on the way.
 */
#include "app/module/task/mission_ways.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/module/box/doors.h"
#include "app/module/develop/doors.h"
#include "app/module/rank/doors.h"
#include "app/module/staff/doors.h"
#include "app/module/welfare/doors.h"
#include "app/net/commands/rank.h"

namespace {

// company selects the parent that node is looked up under: main_city if true, panel_studio if
// false. Position 2 thus leads to panel_npc in main_city.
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
};

constexpr int suggestions = 999;  // the tab of the friends' window
const std::pair<int, Back> windows[] = {
    {1, doors::boxes.back()}, {8, doors::friends.back(suggestions)}, {16, doors::rankings.back()}, {18, doors::welfare.back()}, {20, doors::workshop.back()}};

// The window that asked still slides away: it has given its group free.
void leaveFor(const Back& window, const std::function<void()>& close) {
  close();
  window.open();
}

}  // namespace

void goToMission(int position, const std::function<void()>& close) {
  constexpr int market = 17, staff = 22;
  if (position == market) {
    // Returns before close(), so the asking window stays open while the market is shut.
    if (!helper::logic::marketOpens()) return;
    close();
    return void(app.net.send<RANK_COMPANY_NOTIFYS>());
  }
  if (position == staff) {
    // With nobody employed there is no list to open, so the window closes and a message says so.
    if (!global->employee.getEmployeeList().empty()) return leaveFor(doors::staffList.back(0), close);
    close();
    return helper::pop::message(LANG("STAFF_EMPLOYEE_NIL"));
  }
  if (const auto* window = std::ranges::find(windows, position, &std::pair<int, Back>::first); window != std::end(windows))
    return leaveFor(window->second, close);
  // A number found in neither table still closes the window and then goes nowhere.
  close();
  if (const auto* place = std::ranges::find(places, position, &Place::position); place != std::end(places))
    helper::links::toLoading({.company = place->company, .parent = place->company ? "main_city" : "panel_studio", .child = place->node});
}
