#include "app/module/city/main_city.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/street_life.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/layout.h"

using namespace stage;
using LogicMsg_pb::CompanyInfo;

namespace {

constexpr int closed = 1, second_zone = 20;  // of the player's flag; the company level that may open it

std::string_view styleOf(int decorate) {
  switch (decorate) {
    case 1: return "gamer";
    case 2: return "pirate";
    case 3: return "japan";
    case 4: return "space";
    default: return "basic";
  }
}

std::string figureOf(std::string_view action) { return std::string(csv::armature(action)->figure); }

std::vector<std::string> staffOf(const CompanyInfo& studio) {
  std::vector<std::string> figures;
  for (const int64_t id : studio.id_employees().array())
    if (const auto& employee = id > 0 ? global->employee.getEmployee(id) : EmployeeManager::Employee())
      figures.push_back(figureOf(csv::employee(employee->employee_id())->action));
  return figures;
}

bool couldMakeAGame(const CompanyInfo& studio) { return studio.decorate() > 0 && !studio.is_lv_up() && studio.status() < 1 && !staffOf(studio).empty(); }

// What other screens call by a name, and where it stands: a thing of the town, or a spot on the ground.
struct Landmark {
  std::string_view name, thing;
  Point spot = {};
};
const Landmark landmarks[] = {{"panel_npc", "", Town::at(3170, 1300)},
                              {"panel_decorate_buttom/decorate_shop", "truck*"},
                              {"panel_decorate_buttom/decorate_peng_1_panel", "fountain"},
                              {"panel_decorate_buttom/decorate_zhaopai_panel", "globe_sign"},
                              {"panel_studio/studio_0/img_jing2", "board"},
                              {"panel_studio/studio_1000", "", Town::at(3330, 330)},
                              {"panel_studio/main_build", "tower"}};

// In the slanting ground plan, from the back corner.
bool within(Point on_map, Point corner, float a, float b) {
  const Point from = on_map - corner;
  const float to_right = from.x / 2 - from.y, to_left = -from.x / 2 - from.y;
  return to_right >= 0 && to_right <= a && to_left >= 0 && to_left <= b;
}

// On the screen a label shrinks and grows half as much as the map: as large as it was drawn where the map opens.
float readable(float zoom) { return (0.5f * zoom + 0.5f) / zoom / 0.75f; }

}  // namespace

MainCityNew::MainCityNew() {
  setAnchor({0, 0});
  setSize(view().size);
  scroll_child = make<Town>(Town::Options{.upper_lobby = global->player.flag_company_zone_open() != closed, .furnished = false});
  scroll_parent = make<MapView>(scroll_child, view().size);
  add(scroll_parent);
  scroll_parent->onTouchLocation = [this](Point on_map) { return onTouchLocation(on_map); };
  scroll_parent->onScale.add([this](float zoom) {
    if (bubble_) bubble_->setScale(readable(zoom));
  });
  walkers = std::make_unique<Walkers>(*this);
  initCompanyInfor();
  walkers->initDecorate();
  enliven(*scroll_child);
  scroll_parent->setLimits({.least = 0, .most = 3});
  scroll_parent->scaleByPoint({}, 0.5f);
  scroll_parent->scrollToCenter({view().lying() ? 1980.f : 2240.f, 1100}, 0);  // the first studio, clear of the buttons
}

void MainCityNew::revise() {
  setSize(view().size);
  scroll_parent->revise(view().size);
}

// ---- Studios ----

void MainCityNew::initCompanyInfor() {
  std::vector<std::string> everybody;
  for (const auto& [no, studio] : global->company.getCompanyList()) std::ranges::copy(staffOf(*studio), std::back_inserter(everybody));
  openFigures(everybody);
  for (int no = 1; no <= Town::plots; ++no) {
    CompanyInfo none;
    none.set_no(no);
    const auto& studio = global->company.getCompany(no);
    drawStudio(studio ? *studio : none);
  }
  nextStep();
}

void MainCityNew::refalshStudio(const CompanyInfo& studio) {
  drawStudio(studio);
  nextStep();
}

void MainCityNew::drawStudio(const CompanyInfo& studio) {
  if (studio.no() < 1 || studio.no() > Town::plots) return;
  const bool site = studio.is_lv_up() && !studio.lv(), office = !site && studio.decorate() > 0;
  walkers->removeStaffInforCompany(studio);
  scroll_child->furnish(studio.no(), site ? "site" : office ? styleOf(studio.decorate()) : "free");
  if (office) walkers->showStuioEmployee(studio, false);
}

void MainCityNew::nextStep() {
  if (bubble_) std::exchange(bubble_, {})->remove();
  for (const auto& [no, studio] : global->company.getCompanyList()) {
    if (no > Town::plots || !couldMakeAGame(*studio)) continue;
    bubble_ = app.loadJson(nullptr, "NextStep");
    scroll_child->add(bubble_, INT_MAX);
    bubble_->setPosition(scroll_child->plot(no).position() + Point{0, 40});
    bubble_->setScale(readable(scroll_parent->zoom()));
    bubble_->run(moveBy({0, 14}, 0.7f).ease(sineInOut).then(moveBy({0, -14}, 0.7f).ease(sineInOut)).forever());
    bubble_->child("img_bubble")->onTouch(app.commClickHandler([this, no = no] { onStudio(no); }));
    return;
  }
}

// ---- Taps ----

bool MainCityNew::onTouchLocation(Point on_map) {
  if (greet(*scroll_child, on_map)) return true;
  const bool zone_closed = global->player.flag_company_zone_open() == closed;
  for (int no = 1; no <= (zone_closed ? 4 : Town::plots); ++no)
    if (within(on_map, scroll_child->plot(no).position(), 456, 456)) return onStudio(no), true;
  const auto on = [&](std::string_view thing) {
    const auto found = scroll_child->find(thing);
    return found && found->box().holds(on_map);
  };
  if (on("truck*")) return helper::links::toPayMent(0), true;
  if (on("board")) return openModule("app.module.main.AnnouncementNew"), true;
  if (on("globe_sign")) return helper::logic::levelOpens(12) && openModule("app.module.worldmission.WorldMission"), true;
  if (within(on_map, Town::at(2985, 34), 690, 590)) return openModule("app.module.achieve.AchieveWall"), true;
  if (on("fountain")) return openModule("app.module.city.GetLuckyCoin"), true;
  if (zone_closed && global->player.level() >= second_zone && on("tower")) return openModule("app.module.city.MainBuildLayer"), true;
  return nudge(*scroll_child, on_map);
}

void MainCityNew::onStudio(int no) {
  const auto& studio = global->company.getCompany(no);
  if (studio && studio->is_close()) return upward::toast(LANG("INTEREST_STUDIO_CLOSE_5"));
  if (studio && studio->is_employee_out()) return upward::toast(LANG("INTEREST_OUT"));
  if (!studio || (studio->decorate() <= 0 && !studio->is_lv_up())) {
    const auto level = std::ranges::find_if(csv::company_exp, [no](const auto& row) { return row.studio_count >= no; });
    if (level != csv::company_exp.end() && level->lv > global->player.level()) return upward::toast(LANG("STUDIO_WORK_LEVEL", {{"num", level->lv}}));
    const auto fame = csv::studio_open(no)->prestige;
    if (fame > global->player.fame()) return upward::toast(LANG("STUDIO_WORK_FAME", {{"num", fame}}));
  }
  scroll_parent->scrollToCenter(scroll_child->plot(no).position() + Point{0, -130});
  global->company.curCompany(no), global->company.curCompany_1(no);
  if (!studio || studio->decorate() <= 0)
    openModule(studio && studio->is_lv_up() ? "app.module.studio.StudioBuildSure" : "app.module.studio.StudioBuildNew", {no});
  else
    openModule(studio->is_lv_up() ? "app.module.studio.StudioBuildLevel" : "app.module.studio.StudioWork", {no});
}

bool MainCityNew::scrollToBuild(std::string_view name) {
  Point spot;
  if (const auto known = std::ranges::find(landmarks, name, &Landmark::name); known != std::end(landmarks)) {
    const auto thing = known->thing.empty() ? Ref<Node>() : scroll_child->find(known->thing);
    const Rect box = thing ? thing->box() : Rect{known->spot.x, known->spot.y, 0, 0};
    spot = {box.x + box.w / 2, box.y + box.h / 2};
  } else if (const auto node = scroll_child->find(name)) {
    spot = node->position();
  } else {
    return false;
  }
  scroll_parent->scrollToCenter(spot);
  const auto ring = make<Sprite>("#light/guangquan_0");
  ring->setPosition(spot);
  ring->setScale(2);
  ring->run(frames("light/guangquan", 12, 1).forever());
  ring->run(wait(2).then(removeSelf()));
  scroll_child->add(ring, INT_MAX);
  return true;
}
