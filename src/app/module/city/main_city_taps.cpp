// What a tap on the company's map is for. People come first, then plots, then landmarks.
#include <algorithm>
#include <cmath>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/studio_open.h"
#include "app/global/announce.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/second_zone.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/module/announcement/doors.h"
#include "app/module/booth/doors.h"
#include "app/module/city/doors.h"
#include "app/module/city/main_city.h"
#include "app/module/city/overhead.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/making.h"
#include "app/module/worldmission/doors.h"
#include "app/net/commands/event.h"
#include "app/system/popup_layer.h"

using namespace stage;

namespace {

constexpr float wall = 455;  // of a plot

// The shape of things that are seen aslant: corners don't count.
bool inRhombus(Rect box, Point at) { return std::abs(at.x - box.x - box.w / 2) * box.h + std::abs(at.y - box.y - box.h / 2) * box.w < box.w * box.h / 2; }

}  // namespace

// What the first games ask for hears the tap, whoever sits beside it or walks past.
bool MainCityNew::onAsked() {
  // A null node fails the cast and also stops the loop below, so without a request the tap goes on
  // to the usual order. A walker is served before plots are looked at.
  Node* asked = global->guide.asked();
  if (auto* who = dynamic_cast<Walker*>(asked)) {
    walkers->tap(*who);
    return true;
  }
  // A studio is recognised by its parent: the node asked for has to be a direct child of that
  // plot's node, and its number then stands for the whole studio.
  for (int no = 1; asked && no <= Town::plots; ++no)
    if (asked->parent() == &scroll_child->plot(no)) {
      onStudio(no);
      return true;
    }
  return false;
}

bool MainCityNew::hasSign(int no, Point world) const { return projects->hasBar(no, world) || plots->hasSign(no, world); }

// Tells whether the thing seen at this point belongs to the given node. For something on a plot
// that is the plot's bar or sign; for the rest the map's children are searched for a hanging mark
// that covers the point and whose owner is this very node.
bool MainCityNew::hangsOver(const Node& whose, Point world) const {
  for (int no = 1; no <= Town::plots; ++no)
    if (whose.parent() == &scroll_child->plot(no)) return hasSign(no, world);
  const Point on_map = scroll_child->toLocal(world);
  return std::ranges::any_of(scroll_child->children(), [&](const auto& node) { return overhead::below(*node, on_map) == &whose; });
}

// The order decides who gets a tap where things overlap: the guide's request, the protest,
// walkers, studio signs, studio walls, landmarks. True means that the tap was used up.
bool MainCityNew::onTouchLocation(Point on_map) {
  if (onAsked()) return true;
  if (protest->onTouchLocation(on_map)) return true;
  if (walkers->onTouchLocation(on_map)) return true;
  // Until the second zone opens, plots above 4 take no taps, neither on their signs nor on their
  // walls.
  const int open = secondZoneIsOpen() ? Town::plots : 4;
  const Point world = scroll_child->toWorld(on_map);
  // Signs of all open plots are tried before the walls of any. If the sign of plot 3 hangs in
  // front of the wall of plot 1, the tap goes to plot 3; a single loop would have given it to plot
  // 1. Signs are tested in world coordinates, walls in those of the map.
  for (const bool sign : {true, false})  // what hangs over a studio does what the studio does
    for (int no = 1; no <= open; ++no)
      if (sign ? hasSign(no, world) : Town::within(on_map, scroll_child->plot(no).position(), wall, wall)) {
        onStudio(no);
        return true;
      }
  return onLandmark(on_map);
}

// ---- Studios ----

void MainCityNew::onStudio(int no) {
  // Comes before every early return, so the plot is handed over even when the tap ends in a
  // message. An empty plot has no studio, hence the null checks that follow.
  global->company.curCompany(no);
  const auto& studio = global->company.getCompany(no);
  if (studio && studio->is_close()) return helper::pop::message(LANG("INTEREST_STUDIO_CLOSE_5"));
  if (studio && studio->is_employee_out()) return helper::pop::message(LANG("INTEREST_OUT"));
  const auto state = plots->state(no);
  if (state == Plots::State::free) return onBtnBuild(no);
  if (state == Plots::State::works) return onBtnWork(no);
  // Somebody who is still to move in holds up the window only while the studio grows. A building
  // site skips this question and goes straight to its own window.
  if (state == Plots::State::grows && walkers->cheakMoveIn(no)) return;
  scrollToCenter(no);
  state == Plots::State::site ? doors::studioBuildSure(no) : doors::studioBuildLevel(no);
}

void MainCityNew::onBtnBuild(int no) {
  // Plot numbers are compared with the number of studios a level allows. For plot 5, a row with
  // studio_count 4 refuses, and the message names the level of the first row that has 5 or more,
  // or 0 if the table has none. Fame is asked after the level, and having exactly the amount
  // needed is enough.
  if (const auto level = csv::company_exp(global->player.level()); !level || level->studio_count < no) {
    const auto enough = std::ranges::find_if(csv::company_exp, [no](const auto& row) { return row.studio_count >= no; });
    return helper::pop::message(LANG("STUDIO_WORK_LEVEL", {{"num", enough == csv::company_exp.end() ? 0 : enough->lv}}));
  }
  if (const auto fame = csv::studio_open(no)->prestige; fame > global->player.fame()) return helper::pop::message(LANG("STUDIO_WORK_FAME", {{"num", fame}}));
  if (walkers->cheakMoveIn(no)) return;
  scrollToCenter(no);
  doors::studioBuildNew(no);
}

void MainCityNew::onBtnWork(int no) {
  // A project that takes the tap for itself ends it here, and the studio's window stays shut.
  if (projects->onStudio(no)) return;
  walkers->cheakMoveIn(no);  // tells who is busy; the studio opens all the same
  doors::studioWork(no);
  scrollToCenter(no);
}

// ---- Landmarks ----

bool MainCityNew::onLandmark(Point on_map) {
  // A thing that is missing or hidden can't be hit. With a box of 200 by 100 at the origin, the
  // point (150, 50) counts, as 50 * 100 is below 10000; (190, 90) doesn't, as 9000 + 8000 is above
  // it.
  const auto on = [&](std::string_view thing) {
    const auto found = scroll_child->find(thing);
    return found && found->visible() && inRhombus(found->box(), on_map);
  };
  // The first match wins. The tower answers only while the second zone is closed and the level
  // suffices; otherwise the tap falls through to the booths, where 0 means that none was hit.
  if (on("truck*"))
    onBtnShopCar();
  else if (on("board"))
    onBtnTaskCar();
  else if (on("globe_sign"))
    onBtnWorldMission();
  else if (Town::within(on_map, Town::at(2985, 34), 690, 590))
    onBtnCeoBg();
  else if (on("fountain"))
    onBtnFountain();
  else if (!secondZoneIsOpen() && global->player.level() >= prices::second_zone_level && on("tower"))
    doors::mainBuildLayer();
  else if (const int booth = scroll_child->boothAt(on_map))
    doors::boothRecord(booth);
  else
    return false;
  return true;
}

void MainCityNew::onBtnShopCar() { helper::links::toPayMent(0); }
void MainCityNew::onBtnCeoBg() { doors::awards(); }
void MainCityNew::onBtnFountain() { wish_.send<FOUNTAIN_GET>(); }

void MainCityNew::onBtnTaskCar() {
  // The member is emptied as the mark is removed, so a later tap finds nothing to remove. The
  // notices count as read even if the list turns out to be empty.
  if (news_) std::exchange(news_, {})->remove();
  notices_read_ = true;
  LogicMsg_pb::NoticeInfoList notices;
  for (const auto& notice : global->announce.getNoticeList()) *notices.add_list() = *notice;
  if (notices.list().empty()) return helper::pop::message(LANG("SET_NO_ANNOUNCEMENT"));
  doors::notices(notices);
}

void MainCityNew::onBtnWorldMission() {
  // Below the level the function leaves before the mark is removed, so the mark stays and the
  // missions remain unread.
  if (!helper::logic::levelOpens(feature::world_missions)) return;
  if (missions_) std::exchange(missions_, {})->remove();
  world_tasks_read_ = true;
  doors::worldMission();
}
