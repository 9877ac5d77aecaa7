/*
 * Moves one employee's figure between his desk, an event on the map and a booth. look() is the
 * hub: it compares wanted() with place_ and starts the next step, setOut() and arrive() for the
 * way there, goHome() and leave() for the way back. While state_move is set, look() may hide him
 * but starts nothing. A flag in the profile's store tells whether he was already out when the map
 * is built again; then he skips the walk.
 */
#include "app/module/city/staff_walker.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/app.h"
#include "app/csv/csv.h"
#include "app/csv/tables/armature.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_dialog.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/stall.h"
#include "app/helper/music.h"
#include "app/module/city/overhead.h"
#include "app/system/profile.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;
using routes::Way;

namespace {

// How a row of the events describes what he does there: "decorate_chair2_1;1;2;sleep;32,24;shuijiao;;haixiu;".
struct Pose {
  // Splits at each semicolon; missing fields read as empty. The row above gives the thing
  // decorate_chair2_1, facing 2, the action sleep, the offset (32, 24) and the emote shuijiao;
  // field 6 is empty, so emote_right is false. Fields 1 and 7 aren't used.
  explicit Pose(std::string_view text) {
    std::vector<std::string> fields(1);
    for (const char c : text) c == ';' ? void(fields.emplace_back()) : fields.back().push_back(c);
    fields.resize(std::max<size_t>(fields.size(), 7));
    thing = fields[0];
    // seatOffset() uses facing - 1 as an index, so it must be 1 to 4; an empty field reads as 0
    // and becomes 1.
    facing = std::clamp(std::atoi(fields[2].c_str()), 1, 4);
    action = fields[3];
    offset = point(fields[4]);
    emote = fields[5];
    emote_right = !fields[6].empty();
  }
  static Point point(std::string_view text) {
    const auto numbers = csv::texts(text, ',');
    return numbers.size() < 2 ? Point() : Point{float(std::atof(std::string(numbers[0]).c_str())), float(std::atof(std::string(numbers[1]).c_str()))};
  }
  bool sits() const { return action == "sit" || action == "eat" || action == "sleep" || action == "read" || action == "work"; }
  std::string thing, action, emote;
  int facing = 1;
  Point offset;
  bool emote_right = false;
};

Point seatOffset(std::string_view armature, int facing) {
  const auto row = csv::armature(armature);
  const std::string_view offsets[] = {row->sit_1, row->sit_2, row->sit_3, row->sit_4};
  return Pose::point(offsets[facing - 1]);
}

std::string_view spaceOf(int64_t zone) {
  constexpr std::string_view spaces[] = {"studio_0", "studio_00", "panel_decorate_up", "panel_decorate_buttom"};
  return spaces[std::clamp<int64_t>(zone, 1, 4) - 1];
}

// Where they sit at a booth, from its door's end of the way.
constexpr Point beside[2] = {{-62, -31}, {62, 31}};

const csv::EmployeeRandomEvent* eventOf(int id) {
  const auto row = csv::employee_random_event(id);
  return row ? &*row : nullptr;
}

// Somebody is in the way if he is within 40 of the feet, and neither seated() nor on the move. The
// walker must have a parent already, as its children are searched.
bool taken(Point feet, const StaffWalker& by) {
  return std::ranges::any_of(by.parent()->children(), [&](const auto& node) {
    const auto* other = dynamic_cast<const StaffWalker*>(node.get());
    return other && other != &by && !other->seated() && !other->state_move && distance(other->position(), feet) < 40;
  });
}

void tellHub(int64_t employee = 0) {
  if (auto* scene = app.getCurScene()) scene->showStaffEvent(employee);
}

}  // namespace

StaffWalker::StaffWalker(Town& town, const EmployeeInfo& employee)
    : Walker(town, csv::employee(employee.employee_id())->action), id_employee(employee.id()), employee_id(employee.employee_id()) {
  setName(fmt::format("employee{}", employee_id));
  place_ = {gone, 0};
}

// ---- Where he should be ----

StaffWalker::Place StaffWalker::wanted() const {
  const auto& employee = global->employee.getEmployee(id_employee);
  if (!employee) return {gone, 0};
  // The order of the tests is the rank. A booth comes before the test for a desk, so a seller
  // needs none; an event counts only for somebody with a desk, and only once its time has come.
  if (const auto& stall = global->stall.getStallinfo(id_employee); stall && employee->is_in_stall()) return {at_booth, stall->pos()};
  if (!home().plot) return {gone, 0};
  if (employee->event_id() > 0 && employee->event_time() <= global->comm.server_time) return {at_event, employee->event_id()};
  return {desk, home().plot};
}

routes::Desk StaffWalker::home() const {
  for (const auto& [no, studio] : global->company.getCompanyList()) {
    const auto& seats = studio->id_employees().array();
    const auto seat = std::ranges::find(seats, id_employee) - seats.begin();
    // If he isn't in the list, seat equals its size and fails the test; so does a fifth seat. The
    // seat that is returned counts from 1.
    if (seat < std::min(4, seats.size()) && studio->decorate() > 0) return {no, int(seat) + 1, studio->decorate()};
  }
  return {};
}

void StaffWalker::look() {
  const auto& employee = global->employee.getEmployee(id_employee);
  const auto& studio = global->company.getCompany(home().plot);
  const bool away = seated() && studio && (studio->is_employee_out() || studio->is_close());
  const bool here = employee && !employee->is_arrested() && !employee->is_out() && !employee->is_in_travel() && !away;
  if (!here || !state_move) setVisible(here);  // a journey leads off the map for a while
  if (state_move) return;
  const Place next = wanted();
  if (next == place_) return talkOf();
  // From nowhere, or from one desk to another, he sits down directly. From an event or a booth he
  // goes home first, whatever is wanted next; a later look() sends him on from there.
  if (place_.kind == gone || (seated() && next.kind == desk))
    next.kind == desk ? sitDown() : setOut(next);
  else if (seated())
    next.kind == gone ? remove() : setOut(next);
  else
    goHome();
}

void StaffWalker::redrawn() {
  if (seated() && !state_move) sitDown();
}

// ---- On his way ----

Way StaffWalker::wayTo(const Place& place) const {
  if (place.kind == at_booth) return routes::toBooth(home(), StallManager::boothOf(place.where));
  const auto* event = eventOf(place.where);
  return event ? routes::toEvent(home(), *event) : Way();
}

// Who was there when the map was last left is there again.
void StaffWalker::setOut(const Place& place) {
  halt();
  // Set before he walks, so that a look() on the way finds nothing to start while the wish stays
  // the same.
  place_ = place;
  overhead::hush(*this);
  unschedule(std::exchange(working_, 0));
  unschedule(std::exchange(talking_, 0));
  say_state = 0;
  const Way way = wasThere() ? Way() : wayTo(place);
  if (way.empty()) return arrive(place);
  walk(way, [this, place] { arrive(place); });
}

void StaffWalker::arrive(const Place& place) {
  // The wish may have changed during the walk; then he takes no pose, and look() decides afresh.
  if (wanted() != place) return look();
  place.kind == at_booth ? sell(place) : takePose(place);
  // Has to come last: takePose() asks wasThere() to play the eating sound for a fresh arrival
  // only.
  remember(true);
}

void StaffWalker::takePose(const Place& place) {
  const auto* event = eventOf(place.where);
  if (!event) return;
  const Pose pose(event->pose);
  const Point seat = pose.sits() ? seatOffset(armature(), pose.facing) : Point();
  Point feet = routes::thing(town(), spaceOf(event->zone), pose.thing) + pose.offset + seat - Point{0, 3};
  const bool late = taken(feet, *this);  // then he stands beside who was there before him
  while (taken(feet, *this)) feet = feet + Point{76, -38};
  act(late ? "stand" : pose.action, {.back = pose.facing > 2, .right = pose.facing % 2 == 0});
  stay(feet, pose.sits() && !late ? 24.f : 0);
  staffSayState(waiting);
  overhead::wish(*this, event->need_item);
  overhead::feel(*this, pose.emote, pose.emote_right);
  if (pose.action == "eat" && !wasThere()) helper::music::playSound("staff_eating");
  tellHub(id_employee);
}

void StaffWalker::sell(const Place& place) {
  const auto* leg = Routes::get().leg(fmt::format("door1_booth{}", booth()));
  if (!leg) return;
  const int number = booth();
  const Point side = beside[place.where % 2 ? 0 : 1];
  const Point front = routes::onMap(town(), leg->space, leg->segments.back().res_pos2);
  act("sit", {.right = number > 2});
  // Odd places sit at negative x, even ones at positive x, and y is mirrored for booths 1 and 2:
  // an odd place gets (-62, 31) there, but (-62, -31) at booth 3.
  stay(front + (number > 2 ? side : Point{side.x, -side.y}));
  stool_ = town().thing("stool/honey");
  stool_->setScale(1 / Town::tall);
  stool_->setPosition(size().w / 2, -8);
  add(stool_, -1);
  town().showBooth(number, true);
  staffSayState(selling);
}

void StaffWalker::thank() {
  thanks_ = true;
  look();
}

void StaffWalker::goHome() {
  const Place from = place_;
  // Set before the pause below, so that look() starts nothing else until he is home.
  state_move = true;
  overhead::wish(*this, 0);
  overhead::feel(*this, "", false);
  overhead::hush(*this);
  unschedule(std::exchange(talking_, 0));
  say_state = 0;
  const auto* event = from.kind == at_event ? eventOf(from.where) : nullptr;
  if (event && std::exchange(thanks_, false)) overhead::say(*this, event->language, 1.9f);
  // After an event the 2 s leave time for his thanks, which take 1.9 s.
  after(event ? 2.f : 0.25f, [this, from] { leave(from); });
}

void StaffWalker::leave(const Place& from) {
  if (stool_) std::exchange(stool_, {})->remove();
  tellHub();
  const auto* event = from.kind == at_event ? eventOf(from.where) : nullptr;
  // An event has its own way home; from a booth he walks the way there in reverse.
  const Way way = event ? routes::fromEvent(home(), *event) : routes::back(wayTo(from));
  place_ = {gone, 0};
  const auto arrived = [this] {
    state_move = false;
    remember(false);
    // He may have lost his desk in the meantime; then the figure is removed.
    home().plot ? sitDown() : remove();
  };
  if (way.empty()) return arrived();
  walk(way, arrived);
}

// ---- At his desk ----

void StaffWalker::sitDown() {
  const auto where = home();
  const auto seat = where.plot ? town().seat(where.plot, where.seat) : std::nullopt;
  // place_ stays as it was, so if he came from nowhere the next look() tries again.
  if (!seat) return setVisible(false);  // his office isn't drawn yet
  place_ = {desk, where.plot};
  halt();
  remember(false);
  town().sit(*this, where.plot, where.seat);
  act("work", {.back = seat->back, .right = seat->flip});
  unschedule(working_);
  // Seats 1 to 4 get 3, 3.5, 4 and 4.5 s, so that colleagues don't move in step. The old timer is
  // dropped first, because sitDown() runs again when the office is redrawn.
  working_ = every(3 + float(where.seat - 1) * 0.5f, [this] { work(); });
  talkOf();
}

// Half of the time he types; else his hands stay where they are.
void StaffWalker::work() {
  const auto where = home();  // he may just have lost his desk
  if (state_move || state_baoji || !seated() || !where.plot) return;
  const auto seat = town().seat(where.plot, where.seat);
  if (!seat) return;
  random(0, 1) ? act("work", {.back = seat->back, .right = seat->flip}) : setSpeed(0);
}

bool StaffWalker::wasThere() const { return app.profile.store().flag(fmt::format("staff_move_{}", id_employee), false); }
void StaffWalker::remember(bool there) const {
  if (there != wasThere()) app.profile.store().set(fmt::format("staff_move_{}", id_employee), there);
}

// ---- Talk ----

void StaffWalker::talkOf() {
  if (!seated()) return;
  const auto& studio = global->company.getCompany(place_.where);
  const auto& game = global->develop.getDevelop(place_.where);
  const bool finished = game && game->debug_end_time() <= global->comm.server_time;
  const int situation = studio && studio->status() > 0 && !studio->is_lv_up() && !finished ? at_work : idle;
  // Only a change starts a new wait; otherwise frequent calls of look() would put off his next
  // line again and again.
  if (situation != say_state) staffSayState(situation);
}

void StaffWalker::StaffSay(int situation) {
  const auto sex = csv::employee(employee_id)->sex;
  std::vector<const csv::EmployeeDialog*> lines;
  int64_t all = 0;
  for (const auto& line : csv::employee_dialog)
    if (std::atoi(std::string(line.armature).c_str()) == situation && (line.sex == sex || line.sex == 4)) {
      lines.push_back(&line);
      all += line.weight;
    }
  if (all <= 0 || !visible()) return;
  // Draws by weight: with weights 10, 30 and 60, a drawn 35 falls to 25 and then to -5, so the
  // second line is said.
  int64_t drawn = random(1, int(all));
  for (const auto* line : lines)
    if ((drawn -= line->weight) <= 0) return overhead::say(*this, line->content_1);
}

void StaffWalker::staffSayState(int situation) {
  constexpr std::pair<int, int> seconds[] = {{5, 7}, {20, 60}, {120, 300}, {60, 180}, {120, 300}};
  const auto [least, most] = seconds[situation >= at_work && situation <= selling ? situation : 0];
  unschedule(talking_);
  say_state = situation;
  // Renews itself with a fresh random wait, even after a turn when he was hidden and said nothing;
  // it goes on until talking_ is unscheduled.
  talking_ = after(float(random(least, most)), [this, situation] {
    StaffSay(situation);
    staffSayState(situation);
  });
}
