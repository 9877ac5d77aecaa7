/*
 * Assembles the map: a town inside a view that scrolls and zooms, with helpers for people,
 * studios, booths and projects that all work through this object. Replies to studio requests go
 * into the company model first, and then the studio is redrawn by its number; notices only cause
 * the redraw. Entering and leaving the screen switches the listening of this object and of the
 * booths. Other screens reach a place by its name through scrollToBuild().
 */
#include "app/module/city/main_city.h"

#include <algorithm>
#include <climits>

#include "app/app.h"
#include "app/component/street_life.h"
#include "app/config/lang.h"
#include "app/csv/tables/armature.h"
#include "app/csv/tables/employee.h"
#include "app/global/announce.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/second_zone.h"
#include "app/global/worldmis.h"
#include "app/helper/animation.h"
#include "app/helper/pop.h"
#include "app/module/city/doors.h"
#include "app/module/city/overhead.h"
#include "app/net/commands/event.h"
#include "app/net/commands/studio.h"
#include "app/system/upward.h"

using namespace stage;
using LogicMsg_pb::CompanyInfo;

namespace {

// What other screens call by a name, and where it stands: a thing of the town, or a spot on the ground.
struct Landmark {
  // A landmark with a thing is aimed at by that thing's box; one with an empty thing by its spot,
  // as a point without size.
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

// One entry per employee, so a figure that two share appears twice. Those whose action has no
// armature row are left out.
std::vector<std::string> everybody() {
  std::vector<std::string> figures;
  for (const auto& employee : global->employee.getEmployeeList())
    if (const auto row = csv::armature(csv::employee(employee->employee_id())->action)) figures.emplace_back(row->figure);
  return figures;
}

}  // namespace

MainCityNew::MainCityNew() {
  setAnchor({0, 0});
  setSize(view().size);
  // Town and view have to exist before the helpers below are made: the constructor of Booths, for
  // one, may already hang coins on both.
  scroll_child = make<Town>(Town::Options{.upper_lobby = secondZoneIsOpen(), .furnished = false});
  scroll_parent = make<MapView>(scroll_child, view().size);
  add(scroll_parent);
  scroll_parent->onTouchLocation = [this](Point on_map) { return onTouchLocation(on_map); };
  scroll_parent->hangsOver = [this](const Node& whose, Point world) { return hangsOver(whose, world); };
  for (int k = 1; k <= 10; ++k) scroll_child->showBooth(k, false);  // until somebody stands there
  walkers = std::make_unique<Walkers>(*this);
  plots = std::make_unique<Plots>(*this);
  booths = std::make_unique<Booths>(*this);
  protest = make<Protest>(*scroll_child);
  scroll_child->addWalker(protest);
  openFigures(everybody());
  for (int no = 1; no <= Town::plots; ++no) plots->refalshStudio(no);
  projects = std::make_unique<Projects>(*this);
  enliven(*scroll_child);
  scroll_parent->setLimits({.least = 0, .most = 3});
  scroll_parent->scaleByPoint({}, 0.5f);
  scroll_parent->scrollToCenter({view().lying() ? 1980.f : 2240.f, 1100}, 0);  // the first studio, clear of the buttons
  listenToStudios();
  // The id chooses what the fountain says and the value is the item. An id of 0 opens nothing.
  listen<FOUNTAIN_GET>([](const auto& won) {
    if (won.id()) doors::getLuckyCoin(won.id(), won.value());
  });
  after(0, [this] { initDecorate(); });
}
MainCityNew::~MainCityNew() = default;

void MainCityNew::initDecorate() {
  walkers->initDecorate();
  // Gives back an empty reference if the town has no such thing, so news_ and missions_ may both
  // stay empty.
  const auto mark = [&](std::string_view thing, Point at) -> Ref<Node> {
    const auto sign = scroll_child->find(thing);
    if (!sign) return {};
    const auto made = helper::animation::createByName("gonggao");
    made->setPosition(at);
    sign->add(made);
    return made;
  };
  // A mark needs a list with something in it and a flag that is still unset. The flags are static,
  // so building the map anew doesn't bring back a mark that was read.
  if (!notices_read_ && !global->announce.getNoticeList().empty()) news_ = mark("board", {95, 140});
  if (!world_tasks_read_ && global->player.level() >= 10 && !global->worldmis.getWorldTaskList().empty()) missions_ = mark("globe_sign", {20, 120});
}

void MainCityNew::onEnter() {
  // Booths has a Listens of its own, which this object's hear() doesn't reach; the same goes for
  // hush() in onExit().
  hear();
  booths->hear();
}

void MainCityNew::onExit() {
  hush();
  booths->hush();
  global->employee.EmployeeNodeALL();
}

void MainCityNew::layoutRevise() {
  setSize(view().size);
  scroll_parent->revise(view().size);
}

// ---- Studios ----

void MainCityNew::initCompanyInfor() {
  hideStudio(!secondZoneIsOpen());
  for (int no = 1; no <= Town::plots; ++no) plots->refalshStudio(no);
}

// A notice may tell no more than whether one works there: then nothing is drawn anew.
void MainCityNew::refalshStudio(const CompanyInfo& studio) { studio.decorate() != 0 ? plots->refalshStudio(studio.no()) : plots->sleepLater(studio.no()); }

void MainCityNew::hideStudio(bool hide) { scroll_child->openUpperLobby(!hide); }

void MainCityNew::listenToStudios() {
  // Makes a handler for one reason, which is captured by value because the handler outlives this
  // call. The model must change first, since the redraw is given only the number and the reason.
  const auto redraw = [this](Plots::Why why) {
    return [this, why](const CompanyInfo& studio) {
      global->company.changeInfo(studio);
      plots->refalshStudio(studio.no(), why);
    };
  };
  listen<COMPANY_CREATE>(redraw(Plots::created));
  listen<COMPANY_DECORATE_BUY>(redraw(Plots::restyled));
  listen<COMPANY_SET_DECORATE>(redraw(Plots::restyled));
  listen<COMPANY_LV_UP>(redraw(Plots::levelled));
  listen<COMPANY_SPEED_UP>(redraw(Plots::told));
  listen<COMPANY_LIST>([this](const auto&) { initCompanyInfor(); });
  listen<COMPANY_CHANGE_NOTIFY>([this](const auto& studio) { refalshStudio(studio); });
  listen<COMPANY_STATUS_NOTIFY>([this](const auto& studio) { refalshStudio(studio); });
  listen<COMPANY_ZONE_OPEN>([this](const auto&) { hideStudio(false); }, quietly);
  // The whole list enters the model before the first studio is drawn, so none is drawn from a
  // half-changed set of positions.
  listen<COMPANY_SET_POS_MULTI>([this](const auto& studios) {
    global->company.changeInfo(studios);
    for (const auto& studio : studios.list()) plots->refalshStudio(studio.no());
  });
}

// ---- The view ----

void MainCityNew::keepReadable(Node& label) { scroll_parent->keepReadable(label, overhead::readable); }

// Lying, the window covers the lower half. Standing, it covers the middle: the lower studios are seen below it, the others above.
void MainCityNew::scrollToCenter(int no) {
  const Point spot = scroll_child->plot(no).position();
  const float at = spot.y < scroll_child->centre().y ? 120 : 650;  // above the lower edge of the view
  // Standing, the point 230 below the plot's position should land at the chosen height above the
  // lower edge. Screen distances are divided by the zoom to become map distances: with a view 1280
  // high, a height of 120 and zoom 0.5, the centre moves up by (640 - 120) / 0.5 - 230 = 810.
  scroll_parent->scrollToCenter(spot + Point{0, view().lying() ? -130 : (view().size.h / 2 - at) / scroll_parent->zoom() - 230});
}

void MainCityNew::ring(Walker& who) {
  const auto light = scroll_parent->ring(who);
  // The walker is held weakly because he may be gone before the ring is tapped; then lock() yields
  // nothing and the tap does nothing.
  if (upward::isForceOver())
    light->onTouch(app.commClickHandler([this, who = Weak<Walker>(&who)] {
      if (const auto there = who.lock()) walkers->tap(*there);
    }));
}

// Tries a waiting visitor first, then the landmarks, then any node of the town with that name. If
// nobody waits, "panel_npc" falls through to its landmark, so the view still moves, a message
// explains, and the result is true.
bool MainCityNew::scrollToBuild(std::string_view name, bool ring) {
  Rect box;
  const auto found = name == "panel_npc" ? waitingVisitor() : Ref<Node>();
  auto* visitor = dynamic_cast<Customer*>(found.get());
  if (visitor) {  // he may still be on his way
    box = {visitor->seat().x, visitor->seat().y, 0, 0};
  } else if (const auto known = std::ranges::find(landmarks, name, &Landmark::name); known != std::end(landmarks)) {
    const auto thing = known->thing.empty() ? Ref<Node>() : scroll_child->find(known->thing);
    box = thing ? thing->box() : Rect{known->spot.x, known->spot.y, 0, 0};
  } else if (const auto node = scroll_child->find(name)) {
    // An office counts as a point 228 below its node. For a node at height 1000 the ring lies at
    // 772, and the view centres 110 higher, at 882.
    box = name.starts_with("studio_") ? Rect{node->position().x, node->position().y - 228, 0, 0} : node->box();
  } else {
    return false;
  }
  const Point spot{box.x + box.w / 2, box.y + box.h / 2};
  scroll_parent->scrollToCenter(name.starts_with("studio_") ? spot + Point{0, 110} : spot);  // what there is to do hangs over an office
  // The parameter hides the method of the same name, hence this->. The cast makes both branches
  // void, as the conditional needs.
  if (ring) visitor ? this->ring(*visitor) : void(scroll_parent->ring(spot, std::max(box.w, box.h)));
  if (name == "panel_npc" && !visitor) helper::pop::message(LANG("NPC_RES_TIME_DES"));
  return true;
}
