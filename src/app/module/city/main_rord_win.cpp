/*
 * Turns touches on a panel over the map into a list of segments and writes them as one leg into
 * the route table. The first touch sets the start; each later one needs a thing chosen beforehand
 * in the other touch mode, then adds a segment, a drawn line and a trial walk. The last point, the
 * chosen thing and the list of clicks are shared by recording, undoing and saving. Saving clears
 * them only once the table has been read back and written, so a failed attempt can be repeated.
 */
#include "app/module/city/main_rord_win.h"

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
// Indexed by write_parent - 1. The first two entries are the same space on different plots: plot()
// gives 1 and 2 for them, and 0 for the other three.
constexpr std::string_view spaces[] = {"office", "office", "studio_0", "panel_decorate_buttom", "studio_1000"};

// A leg's name is a word in a line of the table.
bool isName(std::string_view text) {
  // The cast matters: isalnum is undefined for negative values, which a plain char can have
  // outside ASCII. Capital letters pass too.
  return !text.empty() && std::ranges::all_of(text, [](char c) { return std::isalnum(uint8_t(c)) || c == '_'; });
}

// Lies centred between the points, as long as their distance. The angle is turned from radians to
// degrees, with y negated because rotation runs clockwise: from (0, 0) to (100, 100) gives -45.
Ref<Node> lineBetween(Point from, Point to) {
  const auto line = make<Panel>(Color{230, 85, 70, 220});
  line->setSize({distance(from, to), 8});
  line->setPosition((from + to) * 0.5f);
  line->setRotation(std::atan2(from.y - to.y, to.x - from.x) * 57.29578f);
  return line;
}

}  // namespace

MainRordWin::MainRordWin(MainCityNew& map) : town_(*map.scroll_child) {
  setAnchor({0, 0});
  setSize(view().size);
  const auto layout = app.loadJson(this, "city/Recorder");
  buttons_ = layout->child("buttons");
  buttons_->setVisible(false);
  const auto press = [this](std::string_view name, void (MainRordWin::*what)()) {
    buttons_->child(name)->onTouch(app.commClickHandler([this, what] { (this->*what)(); }));
  };
  press("Test", &MainRordWin::touchlord);
  press("Test_Touch", &MainRordWin::touchTouch);
  press("Test_Parent", &MainRordWin::touchParent);
  press("Test_Dir", &MainRordWin::touchDir);
  press("Test_Time", &MainRordWin::touchTime);
  press("Test_Reset", &MainRordWin::touchReset);
  press("Test_Layer", &MainRordWin::touchlayer);

  // With its anchor at the corner and the size of the town, the panel's local coordinates are
  // those of the map, so a touch needs no further conversion.
  panel_rord_ = make<Panel>(Color{31, 42, 71, 70});
  panel_rord_->setAnchor({0, 0});
  panel_rord_->setSize(town_.size());
  panel_rord_->setVisible(false);
  panel_rord_->onTouch([this](Node& panel, const Touch& touch) {
    if (touch.phase == Touch::ended) writeRord(panel.toLocal(touch.at));
  });
  town_.add(panel_rord_, INT_MAX - 4);
}

// The panel is a child of the town, not of this node, so it would stay on the map if it weren't
// removed here.
MainRordWin::~MainRordWin() { panel_rord_->remove(); }

void MainRordWin::toggle() { buttons_->setVisible(!buttons_->visible()); }

void MainRordWin::show(std::string_view button, const std::string& text) {
  const auto there = buttons_->child(button);
  if (const auto num = there->find<Label>("num"))
    num->setText(text);
  else
    buttons_->child<Button>(button)->setTitle(text);
}

// ---- Where points belong ----

std::string_view MainRordWin::space() const { return spaces[write_parent - 1]; }

// Takes the place of the space's own zero point on the map away from the point, then cuts the
// fractions towards zero. With that zero at (100, 50), the point (130.7, 48.4) becomes (30, -1).
Point MainRordWin::inSpace(Point on_map) const {
  const Point at = on_map - routes::onMap(town_, space(), {}, plot());
  return {std::trunc(at.x), std::trunc(at.y)};
}

void MainRordWin::touchParent() { show("Test_Parent", std::to_string(write_parent = write_parent % 5 + 1)); }

// ---- A leg ----

void MainRordWin::touchlord() {
  // The same button starts and ends. Recording begins before a name is typed; an empty or refused
  // name leaves the former one in place, and without any name save() writes nothing.
  if (recording_) return save();
  recording_ = true;
  show("Test", LANG("ROUTE_SAVE"));
  helper::pop::input(LANG("ROUTE_NAME"), {.press = [this](const std::string& typed) {
                       if (typed.empty()) return;
                       if (!isName(typed)) return helper::pop::message("a-z 0-9 _");
                       recode_name = typed;
                       helper::pop::message(typed);
                     }});
}

void MainRordWin::writeRord(Point on_map) {
  // Touches outside a recording do nothing, and in the other mode they choose a thing instead of
  // setting a point. A point refused for want of a thing leaves last_point as it was, so the same
  // step can be tried again.
  if (!recording_) return;
  if (touch_di) return chooseLevel(on_map);
  if (last_point) {
    if (choose_level_name.empty()) return helper::pop::message(LANG("ROUTE_NO_LEVEL"));
    Click click{*last_point, on_map, {inSpace(*last_point), inSpace(on_map), choose_level_name, choose_level_add}, lineBetween(*last_point, on_map)};
    panel_rord_->add(click.line);
    write_rord.push_back(click);
    // Forces a fresh choice for the next segment, so that a thing isn't carried over unnoticed.
    choose_level_name.clear();
  }
  tryOut(last_point.value_or(on_map), on_map);
  last_point = on_map;
}

// The figure is made on first use and then reused. Its speed follows from the time set: 300 units
// at rord_time 3 give 100. For equal points it is only put there, without a walk.
void MainRordWin::tryOut(Point from, Point to) {
  if (!test_staff) test_staff = walkOn(town_, "youxizhainan");
  test_staff->halt();
  test_staff->setPosition(from);
  if (from != to) test_staff->walkTo(to, {}, {.speed = distance(from, to) / float(rord_time), .hurry = 1});
}

void MainRordWin::touchTouch() {
  touch_di = !touch_di;
  show("Test_Touch", touch_di ? "CLOSE" : "OPEN");
}

// The nearest thing that the space has.
void MainRordWin::chooseLevel(Point on_map) {
  const auto& things = Routes::get().spaces().at(std::string(space())).things;
  const Point at = inSpace(on_map);
  // Compares within the chosen space, so the space has to be set before the touch. The end is
  // reached only if the space has no things. The callbacks below copy the name and carry +1 or -1
  // for the side.
  const auto nearest = std::ranges::min_element(things, {}, [at](const auto& thing) { return distance(thing.second, at); });
  if (nearest == things.end()) return;
  const auto side = [this, name = nearest->first](int add) {
    return [this, name, add] {
      choose_level_name = name;
      choose_level_add = add;
      helper::pop::message(name + LANG(add > 0 ? "ROUTE_LEVEL_UP" : "ROUTE_LEVEL_DOWN"));
    };
  };
  helper::pop::sure(LANG("ROUTE_LEVEL"), {"+1", side(1)}, {"-1", side(-1)});
}

// Takes back the last segment and goes on from its start. After A, B and C, one press removes the
// line from B to C and puts the figure at B. The very first point stays, as it has no segment.
void MainRordWin::touchReset() {
  if (write_rord.empty()) return;
  const Click gone = write_rord.back();
  write_rord.pop_back();
  gone.line->remove();
  last_point = gone.start_pos;
  tryOut(*last_point, *last_point);
}

void MainRordWin::save() {
  recording_ = false;
  show("Test", LANG("ROUTE_EDIT"));
  // Recording is already off here, but points and lines remain, so the leg can be continued with
  // the next press and given a name.
  if (recode_name.empty() || write_rord.empty()) return;
  const auto path = findFile(file), text = readFile(file);
  Routes::Leg leg{std::string(space()), {}};
  for (const Click& click : write_rord) leg.segments.push_back(click.segment);
  try {
    const std::string table = Routes::withLeg(text.value_or(""), recode_name, leg);
    // Reading the new table throws if it is malformed, and this happens before the file is
    // touched. On an error the points and the name are kept for another try.
    Routes{table};  // what can't be read isn't written
    if (!path || !writeWhole(*path, table)) throw std::runtime_error("can't write " + std::string(file));
  } catch (const std::exception& error) {
    return helper::pop::message(error.what());
  }
  for (const Click& click : write_rord) click.line->remove();
  if (test_staff) std::exchange(test_staff, {})->remove();
  write_rord.clear();
  last_point.reset();
  recode_name.clear();
}

// ---- The figure that tries it ----

void MainRordWin::touchDir() {
  if (!test_staff) return;
  // Goes round from 1 to 4: 3 and 4 show the back, even numbers face right. So 3 is the back
  // without the turn to the right.
  rord_dir = rord_dir % 4 + 1;
  show("Test_Dir", std::to_string(rord_dir));
  test_staff->act("walk", {.back = rord_dir > 2, .right = rord_dir % 2 == 0});
}

void MainRordWin::touchTime() {
  if (!test_staff) return;
  rord_time = rord_time % 6 + 1;
  show("Test_Time", std::to_string(rord_time));
}

void MainRordWin::touchlayer() {
  panel_rord_->setVisible(!panel_rord_->visible());
  show("Test_Layer", panel_rord_->visible() ? LANG("ROUTE_HIDE") : LANG("ROUTE_SHOW"));
}
