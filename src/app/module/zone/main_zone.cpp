/*
 * Draws a district of houses on a map that can be moved and zoomed, either the player's own or,
 * with a friend_id_ above 0, a friend's. Messages about buildings lead to drawHouse, directly or
 * through changed, which first celebrates finished work; reset and drawAll do the whole district.
 * Each house gets a plate, a progress sign or a closing notice, which keepReadable sizes against
 * the zoom and makeWay hands over to placePlates. That one runs as a poll while the district is
 * attached and shifts or fades whatever lies under buttons.
 */
#include "app/module/zone/main_zone.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/interest_event.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/commerce.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/zonebuild.h"
#include "app/helper/armature.h"
#include "app/helper/links.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/commerce/doors.h"
#include "app/net/commands/commerce.h"
#include "app/net/commands/event.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/player.h"
#include "app/net/commands/restaurant.h"
#include "app/net/commands/zone.h"
#include "app/system/upward.h"
#include "stage/bars.h"

using namespace stage;

namespace {

// The closest zoom of the map, and also where keepReadable reaches a sign's largest size, so both
// change together.
constexpr float nearest = 0.5f;
constexpr int drawing = 1;  // tag of the houses that are still to be drawn

}  // namespace

MainZone::MainZone(int64_t friend_id) : friend_id_(friend_id), last_lv_(global->player.level()) {
  setName("MainZone");
  setAnchor({0, 0});
  setSize(view().size);
  scroll_child = make<District>();
  scroll_parent = make<MapView>(scroll_child, view().size);
  add(scroll_parent);
  scroll_parent->onTouchLocation = [this](Point on_map) { return onTouchLocation(on_map); };
  scroll_parent->hangsOver = [this](const Node& whose, Point world) { return hangsOver(whose, world); };
  scroll_parent->setLimits({.least = 0, .most = nearest});
  scroll_parent->scaleByPoint({}, 0);                                        // all of it, at first
  scroll_parent->scrollToCenter(scroll_child->centre() + Point{0, 400}, 0);  // the houses; there is more green below them
  for (const auto& house : scroll_child->houses())
    if (const auto sign = scroll_child->signs(house)->find("sign")) {
      keepReadable(*sign, 0.4f, 0.5f);
      makeWay(*sign, plot);
    }
  reset();
  drawAll();
  listenToHouses();
}

void MainZone::listenToHouses() {
  listen<BUILDING_CREATE>([this](const Building& building) { drawHouse(building); });
  listen<BUILDING_LV_UP>([this](const Building& building) { drawHouse(building); });
  // The flag tells changed whether the work was sped up, which decides about sound, balloons and
  // the length of the unveiling.
  listen<BUILDING_SPEED_UP>([this](const Building& building) { changed(building, true); });
  listen<BUILDING_CHANGE_NOTIFY>([this](const Building& building) { changed(building, false); });
  listen<BUILDING_LIST>(
      [this](auto&) {
        if (friend_id_ <= 0) drawAll();
      },
      quietly);
  // The notice itself draws nothing; the list it asks for does, through the listener above.
  listen<INTEREST_EVENT_NOTIFY>([](auto&) { app.net.send<BUILDING_LIST>(); }, quietly);
  listen<PLAYER_INFO_CHANGE_NOTIFY>(
      [this](auto&) {
        // The old level is replaced even while a friend's district is shown, so the next change is
        // compared with the right one.
        const int before = std::exchange(last_lv_, global->player.level());
        if (friend_id_ > 0 || last_lv_ <= before) return;
        showPlots();
        // Houses that opened above the old level carry a lock, so they are redrawn: going from 11
        // to 12, one that opens at 12 loses it.
        for (const auto& building : global->zonebuild.getZoneList())
          if (const auto house = panelOf(building->build_id()); house && opensAt(building->build_id()) > before) drawHouse(*building);
      },
      quietly);
  listen<FRIEND_GARDEN_INFO>([](const auto& garden) {
    global->zonebuild.setFriendInfor(garden);
    helper::links::toLoading({.company = false, .friend_id = garden.simple_info().account_id()});  // the whole hub, whoever has asked
  });
  listen<SALON_ITEM_LIST>([this](const auto& candidates) { onCandidates(candidates); });
  listen<LEAGUE_IMPEACH_RESULT>(
      [this](const auto& result) {
        const auto& me = global->commerce.getMyMemberInfo();
        // The exchange uses up the request, so a result opens the door only if this district had
        // asked for it, and only once.
        if (std::exchange(asked_impeachment_, false) && me) doors::impeachmentResult(result, *me);
      },
      [this] { asked_impeachment_ = false; });
}

void MainZone::attached() {
  hear();
  makes_.hear();
  // The poll runs only between attached and detached; the exchange with 0 there forgets the
  // cancelled one.
  poller_ = poll([this] { placePlates(); });
}
void MainZone::detached() {
  cancel(std::exchange(poller_, 0));
  hush();
  makes_.hush();
}

// ---- The view ----

void MainZone::layoutRevise() {
  setSize(view().size);
  scroll_parent->revise(view().size);
}

// All that hangs over the houses makes way for the buttons and the upper edge, as far as it still hangs over its house or stands in
// front of it. It fades where that isn't enough; what can be collected stays as long as one sees something of the house.
void MainZone::placePlates() {
  constexpr float rim = 15, step = 25, bubble = 100, roof = 36;
  const float zoom = scroll_child->scale().x;
  const Size screen = view().size;
  // Must come first, as the loops below use each node without asking whether it still exists.
  std::erase_if(plates_, [](const auto& plate) { return !plate.node || !plate.node.get()->parent(); });  // a running action may still hold it
  auto buttons = scroll_parent->taken();
  // A box as large as the screen, right above it, makes the upper edge count as one more button.
  buttons.push_back({0, screen.h, screen.w, screen.h});
  auto above = buttons;  // names leave in sight how far builders are, what is closed, and what can be collected
  for (const auto& [known, home, sign] : plates_) {
    const Node& plate = *known.get();
    // The kinds are compared by their order: title and plot come before state, and only what
    // doesn't is added as an obstacle for them.
    if (sign < state || !plate.visible()) continue;
    above.push_back(plate.worldBox());
    if (sign == goods) above.back().h = bubble * plate.scale().x * zoom;
  }
  for (const auto& [known, home, sign] : plates_) {
    Node& plate = *known.get();
    const auto& taken = sign < state ? above : buttons;
    const float scale = plate.scale().x * zoom, wide = plate.size().w * scale, half = plate.size().h * scale / 2;
    const float low = sign == goods ? 0 : half, top = sign == goods ? bubble * scale : sign == plot ? 3.6f * half : half;  // a plot's name stands on its sign
    // Measured from home, not from where the plate is now, so its own shift doesn't feed back into
    // the next round.
    const Point at = plate.parent()->toWorld(home);
    // Goods rise from their point, the others lie around it. With a half of 10, a plot's box
    // reaches from 10 below to 36 above.
    const Rect box{at.x - wide / 2, at.y - low, wide, low + top};
    const bool sinks = sign != goods;
    const float most = wide * (sign >= state ? 0.75f : sign == plot ? 0.5f : 0.4f);
    Rect there = box;
    // Lowers the box under each button it meets, as long as the drop stays within lowest, then
    // looks for a way aside of at most most. A box from 500 to 540 that meets a button starting at
    // 520 goes down to 476, a drop of 24. Each step ends 4 below the button, so the loop only
    // moves down and comes to an end. The second call goes on from where the first has left the
    // box.
    const auto sideways = [&](float lowest) {
      const auto over = [&](const Rect& button) { return sinks && button.meets(there) && box.top() + 4 - button.y <= lowest; };
      for (auto button = std::ranges::find_if(taken, over); button != taken.end(); button = std::ranges::find_if(taken, over)) there.y = button->y - 4 - box.h;
      return wayAside(there, most, taken);
    };
    auto aside = sideways(roof);
    if (!aside && (sign == title || sign == state)) aside = sideways(home.y * zoom);  // in front of the house
    const float down = box.y - there.y;
    if (sign == title && aside && (down > 0 || *aside != 0)) {  // away from its place, it leaves the other names theirs
      auto others = taken;
      for (const auto& other : plates_)
        if (other.sign == title && other.node.get() != &plate && other.node.get()->visible()) others.push_back(other.node.get()->worldBox());
      // If the other names leave no way, the earlier one still counts as long as the name is no
      // more than roof below its place; further down it fades instead.
      if (const auto way = wayAside(there, most, others); way || down > roof) aside = way;
    }
    const Point left = Point{aside.value_or(0), -down} - (plate.position() - home) * zoom;
    // Goes a fifth of the remaining way per round: 10 on the screen becomes 8. Dividing by the
    // zoom turns screen lengths into the map's.
    if (distance(left, {}) > 0.5f) plate.setPosition(plate.position() + left * (0.2f / zoom));  // calmly; all signs are drawn anew when one moves
    const float within = std::min(at.x, screen.w - at.x);
    const bool shown = sign == goods ? within > -rim : aside.has_value();  // never half: it may stay there for long
    // Changes by at most step per round, so fading in from 0 to 255 takes 11 rounds.
    plate.setOpacity(std::clamp(shown ? 255.f : 0.f, plate.opacity() - step, plate.opacity() + step));
    if (sign != plot) plate.setVisible(plate.opacity() > 0);  // the district itself shows which plots are free
  }
}

void MainZone::keepReadable(Node& label, float least, float most) {
  const auto scale = [this, least, most](float zoom) {
    const float whole = scroll_parent->limits().least, part = std::clamp((zoom - whole) / std::max(0.01f, nearest - whole), 0.f, 1.f);
    // Dividing by the zoom cancels the map's own scaling, so the size on the screen runs from
    // least at the widest view to most at nearest. With 0.4 and 0.5, a zoom of 0.5 gives a scale
    // of 1, seen as 0.5. The lower bound of 0.01 avoids dividing by zero when both limits meet.
    return (least + (most - least) * part) / zoom;
  };
  scroll_parent->keepReadable(label, scale, false);
}

// Centres and rings the house, on its floor if it has one. An unknown name returns false and moves
// nothing; a level above 0 adds the hint about that level.
bool MainZone::scrollToBuild(std::string_view house, int level) {
  const auto node = scroll_child->find("panel_studio/" + std::string(house));
  if (!node) return false;
  const auto floor = node->find("panel_0/img_floor");
  const Node& aim = floor ? *floor : *node;
  const Point middle = scroll_child->toLocal(aim.worldCentre());
  const float wide = std::max(aim.size().w, aim.size().h);
  scroll_parent->scrollToCenter(middle);
  scroll_parent->ring(middle, wide);
  if (level > 0) helper::pop::message(LANG("SHOP_ENTER_POP", {{"level", level}}));
  return true;
}

// ---- Houses ----

Ref<Node> MainZone::panelOf(int building) const {
  const auto& houses = scroll_child->houses();
  const auto house = std::ranges::find(houses, building, [this](const auto& name) { return scroll_child->idOf(name); });
  if (house == houses.end() || !scroll_child->hasDoor(*house)) return {};
  return scroll_child->house(*house);
}

void MainZone::reflashZoneInfor(int64_t friend_id) {
  friend_id_ = friend_id;
  reset();
  drawAll();
}

void MainZone::reset() {
  // Houses still waiting to be drawn belong to the previous state and would otherwise appear in
  // the emptied district.
  stop(drawing);
  for (const auto& house : scroll_child->houses()) {
    scroll_child->show(house, {.level = scroll_child->hasDoor(house) ? 0 : 1});
    if (const auto bubbles = scroll_child->signs(house)->find("paos")) bubbles->remove();
  }
  showPlots();
}

void MainZone::showPlots() {
  // In a friend's district the plots open by the friend's level, not by the player's.
  const int level = friend_id_ > 0 ? global->zonebuild.getFriend().simple_info().level() : global->player.level();
  for (const auto& house : scroll_child->houses()) {
    const auto sign = scroll_child->signs(house)->find("sign");
    if (!sign) continue;
    const auto row = csv::garden_building(scroll_child->idOf(house), 1);
    const bool open = row->need_lv <= level;
    sign->child<Label>("name")->setText(row->name);
    const auto board = sign->child<Sprite>("des_bg");
    board->setPicture(open ? "#zone/open_bg" : "#zone/not_open_bg");
    board->onTouch(app.commClickHandler([this, house, board = board.get()] {
      if (upward::isForceOver()) visit(house, board->worldCentre());
    }));
    board->setTouchable(friend_id_ <= 0);
    sign->child<Label>("txt_des")->setText(open ? LANG("ZONE_BUILD_CAN_BUILD") : LANG("ZONE_BUILD_NEED_LV", {{"num", row->need_lv}}));
  }
}

void MainZone::drawAll() {
  // Holds copies, since the houses are drawn later, when the source may have changed.
  std::vector<Building> list;
  if (friend_id_ > 0)
    list = {global->zonebuild.getFriend().building_list().list().begin(), global->zonebuild.getFriend().building_list().list().end()};
  else
    for (const auto& building : global->zonebuild.getZoneList()) list.push_back(*building);
  stop(drawing);
  float later = 0;
  // The exchange returns the old value, so the houses start at 0, 0.01, 0.02 and so on. The tag
  // lets reset or another drawAll stop those still waiting.
  for (const Building& building : list) run(wait(std::exchange(later, later + 0.01f)).then(call([this, building] { drawHouse(building); })).tagged(drawing));
}

// A friend's sites and closed doors are nobody else's business.
void MainZone::drawHouse(const Building& building) {
  const auto house = panelOf(building.build_id());
  if (!house) return;
  const bool own = friend_id_ <= 0, at_work = own && building.is_lv_up() > 0, closed = own && building.is_close() == 1;
  const auto shown = scroll_child->show(house->name(), {.level = building.lv(), .at_work = at_work, .closed = closed});
  if (at_work) {
    // Remembers that the work was seen here; changed takes the entry out again when it is
    // finished.
    is_tip_.insert(building.build_id());
    showProgress(building, *house, *shown);
  } else if (building.lv() > 0) {
    showPlate(*house, *shown, building.build_id());
  }
  if (closed) showClosed(building, *shown);
  makes_.buildAnimaPao(building.build_id(), closed);
}

void MainZone::showPlate(const Node& house, Node& shown, int id) {
  const auto plate = scroll_child->plate(house.name());
  if (friend_id_ <= 0 && global->player.level() < opensAt(id)) {  // a tap says from when on
    const auto lock = make<Sprite>("#ui/lock");
    lock->setScale(0.9f * plate->size().h / lock->size().h);
    lock->setPosition({2, plate->size().h - 16});
    plate->add(lock);
  }
  shown.add(plate, 2);
  keepReadable(*plate, 0.38f, 0.5f);
  makeWay(*plate, title);
  // Decided when the plate is drawn, unlike a plot's board, which asks at the tap: a plate drawn
  // before isForceOver holds stays without a handler until it is redrawn.
  if (friend_id_ > 0 || !upward::isForceOver()) return;
  plate->onTouch(app.commClickHandler([this, id, plate = plate.get()] { onNameClick(id, plate->worldCentre()); }));
}

void MainZone::showProgress(const Building& building, const Node& house, Node& shown) {
  const auto sign = app.loadJson(nullptr, "zone/ProgressTime");
  sign->setName("progress_time");
  sign->setPosition(house.size().w / 2 + 10, house.size().h / 2 + 280);
  shown.add(sign, 99);
  keepReadable(*sign, 0.7f, 1.4f);
  makeWay(*sign, state);
  const auto name = csv::garden_building(building.build_id(), 1)->name;
  sign->child<Label>("img_time_clock/title")->setText(LANG(building.lv() ? "ZONE_WORK_TIMEL" : "ZONE_WORK_TIMEB", {{"name", name}}));
  const auto bar = sign->child<Bar>("img_time_clock/loading");
  // At least 1, as the bar divides by it. From 1000 to 1100 it is 100, and with 25 left the bar
  // stands at 75.
  const float whole = float(std::max<int64_t>(1, int64_t(building.lv_up_finish()) - building.lv_up_start()));
  countdown(*sign->child<Label>("img_time_clock/time"), building.lv_up_finish(),
            {.ended = [clock = sign->child("img_time_clock").get()] { clock->setVisible(false); },
             .say =
                 [=](int64_t left) {
                   bar->setPercent(100 - 100 * float(left) / whole);
                   return helper::time::intToCountDown(left, {.color = "w"});
                 }});
}

void MainZone::showClosed(const Building& building, Node& shown) {
  const auto panel = app.loadJson(nullptr, "zone/CloseEvent");
  panel->setName("interest_panel");
  panel->setPosition(750, 850);
  shown.add(panel, 999);
  keepReadable(*panel, 0.7f, 1);
  makeWay(*panel, state);
  const auto texts = panel->child("bg/build_close");
  const auto event = csv::interest_event(building.interest_event_id());
  texts->child<Label>("txt_title")->setText(LANG("INTEREST_CLOSE_TITLE_", event ? int(event->result_type1_1) : 5));
  texts->child<Label>("txt_des")->setText(LANG("INTEREST_TIME"));
  countdown(*texts->child<Label>("txt_time"), building.close_end(), {.say = [](int64_t left) {
    return LANG("INTEREST_TIME_DOWN", {{"time", helper::time::intToCountDown(left, {.color = "bb"})}});
  }});
}

// ---- What builders have done ----

void MainZone::changed(const Building& building, bool hurried) {
  const auto house = panelOf(building.build_id());
  if (friend_id_ > 0 || !house) return;
  if (building.is_lv_up() || !building.lv()) return drawHouse(building);
  // Erasing returns whether the house had been drawn at work, and also makes sure that a repeated
  // notice doesn't celebrate again.
  const bool seen = is_tip_.erase(building.build_id()), first = building.lv() == 1, scaffold = bool(house->find("shown/done_01"));
  if (first && (seen || hurried)) balloons(house->name());
  if (!hurried && (first ? seen : scaffold)) helper::music::playSound(first ? "building_finished" : "building_improved");
  if (seen) {
    const auto row = csv::garden_building(building.build_id(), building.lv());
    const csv::Number products[] = {row->produce1, row->produce2, row->produce3, row->produce4, row->produce5};
    // The level picks the product, and levels above 5 keep the fifth: level 2 takes produce2,
    // level 7 produce5.
    const auto product = products[std::clamp(building.lv(), 1, 5) - 1];
    if (product > 0) helper::pop::message(LANG("ZONE_CAN_PRODUCE", {{"name1", row->name}, {"name2", csv::item(product)->name}}));
  }
  if (first || !scaffold) return drawHouse(building);
  const float delay = (hurried ? 110.f : 140.f) / float(app.config.game.ZHEN_TIME);
  // Taken away now, because the redraw that would replace it comes only after the delay.
  if (const auto sign = scroll_child->signs(house->name())->find("shown/progress_time")) sign->remove();
  scroll_child->unveil(house->name(), delay);
  after(delay, [this, id = building.build_id()] {
    // Fetched anew by its number, as the building may have changed during the delay, or a friend's
    // district may be shown by then.
    if (const auto& now = global->zonebuild.getZone(id); now && friend_id_ <= 0) drawHouse(*now);
  });
}

void MainZone::balloons(const std::string& house) {
  const auto panel = scroll_child->house(house)->child("panel_1");
  const auto party = helper::armature::createByName("qiqiu", [](Figure& figure, Figure::Event event) {
    if (event == Figure::completed) figure.remove();
  });
  // The figure hangs on the running stage, not on the house, so the redraw that follows doesn't
  // take it away; its place and size are therefore converted from the map. It removes itself once
  // it has played.
  party->setPosition(stage::running()->toLocal(panel->worldCentre()));
  party->setScale(scroll_parent->zoom() * 1.5f);
  party->play(0, false);
  stage::running()->add(party, 88888);
}
