/*
 * Lets a builder click a leg on the map and write it into the table of routes. A touch on ground_
 * goes to addPoint(), which makes a segment of two neighbouring points once a thing is chosen for
 * it, draws its line and sends a figure along it. Segments gather in clicks_ until save() stores
 * them under the typed name.
 */
#include "app/module/city/route_recorder.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/helper/pop.h"
#include "app/module/city/main_city.h"
#include "stage/files.h"

using namespace stage;

namespace {

constexpr std::string_view file = "map/routes.txt";
// "office" stands twice because space_ 1 and 2 are two plots of it: plot() gives 1 and 2 for them,
// and 0 for the rest.
constexpr std::string_view spaces[] = {"office", "office", "studio_0", "panel_decorate_buttom", "studio_1000"};

// A leg's name is a word in a line of the table.
bool isName(std::string_view text) {
  // The cast is needed: isalnum() is undefined for a negative char, which a byte beyond ASCII can
  // be.
  return !text.empty() && std::ranges::all_of(text, [](char c) { return std::isalnum(uint8_t(c)) || c == '_'; });
}

Ref<Node> lineBetween(Point from, Point to) {
  const auto line = make<Panel>(Color{230, 85, 70, 220});
  line->setSize({distance(from, to), 8});
  line->setPosition((from + to) * 0.5f);
  // Radians to degrees, with y turned round: from (0, 0) to (100, 100) gives a line about 141 long
  // at (50, 50), turned by -45.
  line->setRotation(std::atan2(from.y - to.y, to.x - from.x) * 57.29578f);
  return line;
}

}  // namespace

RouteRecorder::RouteRecorder(MainCity& map) : town_(*map.scroll_child) {
  setAnchor({0, 0});
  setSize(view().size);
  const auto layout = app.loadJson(this, "city/Recorder");
  buttons_ = layout->child("buttons");
  buttons_->setVisible(false);
  const auto press = [this](std::string_view name, void (RouteRecorder::*what)()) {
    buttons_->child(name)->onTouch(app.commClickHandler([this, what] { (this->*what)(); }));
  };
  press("Test", &RouteRecorder::onRecord);
  press("Test_Touch", &RouteRecorder::onThing);
  press("Test_Parent", &RouteRecorder::onSpace);
  press("Test_Dir", &RouteRecorder::onPose);
  press("Test_Time", &RouteRecorder::onTime);
  press("Test_Reset", &RouteRecorder::onUndo);
  press("Test_Layer", &RouteRecorder::onLayer);

  ground_ = make<Panel>(Color{31, 42, 71, 70});
  ground_->setAnchor({0, 0});
  ground_->setSize(town_.size());
  ground_->setVisible(false);
  ground_->onTouch([this](Node& panel, const Touch& touch) {
    if (touch.phase == Touch::ended) addPoint(panel.toLocal(touch.at));
  });
  town_.add(ground_, INT_MAX - 4);
}

// ground_ is a child of the town, not of this node, and its touch handler holds this, so it has to
// go too.
RouteRecorder::~RouteRecorder() { ground_->remove(); }

void RouteRecorder::toggle() { buttons_->setVisible(!buttons_->visible()); }

void RouteRecorder::show(std::string_view button, const std::string& text) {
  const auto there = buttons_->child(button);
  if (const auto num = there->find<Label>("num"))
    num->setText(text);
  else
    buttons_->child<Button>(button)->setTitle(text);
}

// ---- Where points belong ----

std::string_view RouteRecorder::space() const { return spaces[space_ - 1]; }

Point RouteRecorder::inSpace(Point on_map) const {
  const Point at = on_map - routes::onMap(town_, space(), {}, plot());
  // Measured from the space's origin and cut towards zero: -3.7 becomes -3.
  return {std::trunc(at.x), std::trunc(at.y)};
}

void RouteRecorder::onSpace() { show("Test_Parent", std::to_string(space_ = space_ % 5 + 1)); }

// ---- A leg ----

void RouteRecorder::onRecord() {
  // The same button ends the leg. Points count from the first press on, even before a name is
  // typed; an empty or refused name leaves leg_name_ as it was.
  if (recording_) return save();
  recording_ = true;
  show("Test", LANG("ROUTE_SAVE"));
  helper::pop::input(LANG("ROUTE_NAME"), {.press = [this](const std::string& typed) {
                       if (typed.empty()) return;
                       if (!isName(typed)) return helper::pop::message("a-z 0-9 _");
                       leg_name_ = typed;
                       helper::pop::message(typed);
                     }});
}

void RouteRecorder::addPoint(Point on_map) {
  if (!recording_) return;
  if (names_thing_) return chooseThing(on_map);
  // The first point only sets last_point_. Each later one closes a segment and uses up thing_, so
  // a thing has to be chosen anew for every segment; without one the click is refused and
  // last_point_ stays.
  if (last_point_) {
    if (thing_.empty()) return helper::pop::message(LANG("ROUTE_NO_LEVEL"));
    Click click{*last_point_, on_map, {inSpace(*last_point_), inSpace(on_map), thing_, side_}, lineBetween(*last_point_, on_map)};
    ground_->add(click.line);
    clicks_.push_back(click);
    thing_.clear();
  }
  tryOut(last_point_.value_or(on_map), on_map);
  last_point_ = on_map;
}

void RouteRecorder::tryOut(Point from, Point to) {
  if (!walker_) walker_ = walkOn(town_, "youxizhainan");
  walker_->halt();
  walker_->setPosition(from);
  // The speed makes the stretch last seconds_: 300 in 3 s is 100 a second. Equal points, as at the
  // first click or after an undo, only place the figure.
  if (from != to) walker_->walkTo(to, {}, {.speed = distance(from, to) / float(seconds_), .hurry = 1});
}

void RouteRecorder::onThing() {
  names_thing_ = !names_thing_;
  show("Test_Touch", names_thing_ ? "CLOSE" : "OPEN");
}

// The nearest thing that the space has.
void RouteRecorder::chooseThing(Point on_map) {
  const auto& things = Routes::get().spaces().at(std::string(space())).things;
  const Point at = inSpace(on_map);
  const auto nearest = std::ranges::min_element(things, {}, [at](const auto& thing) { return distance(thing.second, at); });
  if (nearest == things.end()) return;
  const auto side = [this, name = nearest->first](int add) {
    return [this, name, add] {
      thing_ = name;
      side_ = add;
      helper::pop::message(name + LANG(add > 0 ? "ROUTE_LEVEL_UP" : "ROUTE_LEVEL_DOWN"));
    };
  };
  helper::pop::sure(LANG("ROUTE_LEVEL"), {"+1", side(1)}, {"-1", side(-1)});
}

void RouteRecorder::onUndo() {
  if (clicks_.empty()) return;
  const Click gone = clicks_.back();
  clicks_.pop_back();
  gone.line->remove();
  // The next segment starts where the undone one began. The leg's very first point therefore
  // stays, even when no segment is left.
  last_point_ = gone.from;
  tryOut(*last_point_, *last_point_);
}

void RouteRecorder::save() {
  recording_ = false;
  show("Test", LANG("ROUTE_EDIT"));
  if (leg_name_.empty() || clicks_.empty()) return;
  const auto path = findFile(file), text = readFile(file);
  Routes::Leg leg{std::string(space()), {}};
  for (const Click& click : clicks_) leg.segments.push_back(click.segment);
  // A failure in here returns before the clean-up below, so clicks, lines and name are kept and
  // the leg can be saved again.
  try {
    const std::string table = Routes::withLeg(text.value_or(""), leg_name_, leg);
    Routes{table};  // what can't be read isn't written
    if (!path || !writeWhole(*path, table)) throw std::runtime_error("can't write " + std::string(file));
  } catch (const std::exception& error) {
    return helper::pop::message(error.what());
  }
  for (const Click& click : clicks_) click.line->remove();
  if (walker_) std::exchange(walker_, {})->remove();
  clicks_.clear();
  last_point_.reset();
  leg_name_.clear();
}

// ---- The figure that tries it ----

void RouteRecorder::onPose() {
  if (!walker_) return;
  // Runs from 1 to 4 and round again: 3 and 4 show his back, 2 and 4 turn him right.
  pose_ = pose_ % 4 + 1;
  show("Test_Dir", std::to_string(pose_));
  walker_->act(pose_ > 2, "walk", pose_ % 2 == 0);
}

void RouteRecorder::onTime() {
  if (!walker_) return;
  seconds_ = seconds_ % 6 + 1;
  show("Test_Time", std::to_string(seconds_));
}

void RouteRecorder::onLayer() {
  ground_->setVisible(!ground_->visible());
  show("Test_Layer", ground_->visible() ? LANG("ROUTE_HIDE") : LANG("ROUTE_SHOW"));
}
