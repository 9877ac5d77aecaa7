/*
 * Lets the player put six leads in their places and share talent points among them. The ids and
 * the points are the state, and redraw() writes both into the nodes of the window. A finger on a
 * head goes through drag(), which lifts, carries and drops it; a short press goes on to tapped(),
 * where a second tap names the other place. Both ways swap two ids and then redraw, which also
 * wipes the figures that compare() had laid over the places. Points go from slider and plus button
 * through give() to setPoints(). The handlers hold this, so the object must stay put while they
 * can be called.
 */
#include "app/component/leads.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/talent.h"
#include "app/helper/action.h"
#include "app/system/node_ext.h"
#include "stage/bars.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

namespace {

constexpr float still = 12;                      // points that a finger moves in a tap
constexpr float around = 20, around_heads = 50;  // around a head: a lead that is dropped there has hit it. Heads alone stand further apart
constexpr Color plain{123, 84, 48, 255}, better{37, 120, 47, 255}, worse{194, 52, 38, 255};

std::string portrait(const EmployeeInfo& one) { return "#avator/" + std::string(csv::employee(EmployeeManager::kindOf(one.employee_id()))->avator); }

// The point is taken into the node's own coordinates and its box grown on each side: 100 wide with
// 20 around holds x from -20 to 120.
bool covers(const Node& node, Point at, float around = 0) {
  return Rect{-around, -around, node.size().w + 2 * around, node.size().h + 2 * around}.holds(node.toLocal(at));
}

}  // namespace

// The ids are brought to six, with 0 for places that weren't given. The points must be settled
// before redraw(), because setPoints() works out what is left from all of them.
Leads::Leads(Node& window, Start start) : window_(window), start_(std::move(start)) {
  start_.ids.resize(parts);
  int left = start_.talent;
  // Earlier parts are served first: with a talent of 12, points of 8 and 7 become 8 and 4. The
  // inner clamp keeps the upper bound from falling below 0, which std::clamp doesn't allow.
  for (size_t part = 0; part < std::min(parts, start_.points.size()); ++part)
    left -= points_[part] = std::clamp(start_.points[part], 0, std::clamp(left, 0, most_points));
  for (size_t part = 0; part < parts; ++part) wire(part);
  redraw();
}

// Four tenths of the ability, to the nearest whole number and at least 1: an ability of 9 gives
// 3.6, so 4, and 0 gives 1.
int64_t Leads::figure(const EmployeeInfo& lead, size_t part) {
  const double value = double(abilities(skillsOf(lead)).at(part)) * 0.4 * 0.01 * 100;  // in this order, which decides some halves
  return std::max<int64_t>(1, int64_t(std::ceil(value - 0.5)));                        // the others go down
}

// An id of 0 is answered here, so find isn't asked about an empty place.
Record<EmployeeInfo> Leads::lead(size_t part) const { return start_.ids[part] > 0 ? start_.find(start_.ids[part]) : Record<EmployeeInfo>(); }

// Heads alone tell it in hundredths.
std::string Leads::words(const EmployeeInfo& lead, size_t part) const {
  const int64_t his = figure(lead, part);
  if (!start_.only_heads) return "/" + std::to_string(his);
  // 1234 is written "/12.34" and 105 "/1.05"; the extra zero keeps two digits after the point.
  return "/" + std::to_string(his / 100) + (his % 100 < 10 ? ".0" : ".") + std::to_string(his % 100);
}

void Leads::wire(size_t part) {
  if (!start_.only_heads) {
    // Ten percent are one point. The added hundredth saves a float just under a whole one: 29.95
    // gives 2.995, then 3.005, so 3.
    at<Slider>("slider", part)->onChange([this, part](Slider& self, Slider::Event) { give(part, int(std::floor(self.percent() / 10 + 0.01f))); });
    at("more", part)->onTouch(app.commClickHandler([this, part] { give(part, points_[part] + 1); }, ClientApp::each_tap));
  }
  at("head_img", part)->onTouch([this, part](Node&, const Touch& touch) { drag(part, touch); });
  at<Label>("name", part)->setText(LANG("STUDIO_WORK_NAME_COLOR", int(part) + 1));
}

// Undoes whatever lift() and compare() changed: hidden heads, texts, colours and backgrounds. With
// heads alone it stops before the backgrounds and points.
void Leads::redraw() {
  for (size_t part = 0; part < parts; ++part) {
    const auto one = lead(part);
    const auto head = at("head_img", part)->child<Sprite>("img");
    head->setPicture(one ? portrait(*one) : "");
    head->setVisible(true);
    at<Label>("text_sx", part)->setText(one ? words(*one, part) : "");
    at<Label>("text_sx", part)->setTextColor(plain);
    if (start_.only_heads) continue;
    at<Sprite>("right_bg", part)->setPicture("#ui/inset");
    setPoints(part, points_[part]);
  }
}

int Leads::left() const { return std::max(0, start_.talent - std::accumulate(points_.begin(), points_.end(), 0)); }

// Reports only a real gain. A wish that the limits cut back to the old number, or a smaller one,
// reports nothing, nor does redraw(), which calls setPoints() itself.
void Leads::give(size_t part, int points) {
  const int before = points_[part];
  setPoints(part, points);
  if (points_[part] > before) global->done("talent.given");
}

void Leads::setPoints(size_t part, int points) {
  auto& mine = points_[part];
  // The part's own points count as free here: with a talent of 12, 5 points in this part and 4 in
  // the others, 3 are left and it may go up to 8.
  mine = std::clamp(points, 0, std::clamp(mine + left(), 0, most_points));
  at<Slider>("slider", part)->setPercent(float(mine * 100 / most_points));
  at<Label>("num_change", part)->setText(std::to_string(mine));
  // One point more or less can open or close the plus of every part, so all are looked at again.
  for (size_t one = 0; one < parts; ++one) gray(*at("more", one), !canAdd(one), canAdd(one));
  setRich(*window_.child<Label>("tifundian"), LANG("STUDIO_WORK_TIANFU", {{"num", left()}}));
}

// ---- While somebody is carried about, every place shows what he would bring to it ----

void Leads::drag(size_t from, const Touch& touch) {
  if (touch.phase == Touch::began && lead(from)) lift(from);
  if (carried_) carried_->setPosition(window_.toLocal(touch.at));
  if (touch.phase != Touch::ended && touch.phase != Touch::cancelled) return;
  const bool tap = touch.phase == Touch::ended && distance(touch.at, touch.start) < still;
  // The drop comes before tapped(): its redraw() would otherwise wipe the comparison that a first
  // tap has just put up.
  if (carried_) drop(from, touch.at);
  tap ? tapped(from) : choose({});
}

// There must be a lead at from; drag() has checked it.
void Leads::lift(size_t from) {
  const auto one = lead(from);
  carried_ = make<Sprite>(portrait(*one));
  carried_->setSize({104, 104});
  window_.add(carried_, 1000);
  carried_->setScale(0.8f);
  carried_->run(scaleTo(1.1f, 0.12f).ease(backOut));
  // With heads alone just the lifted one disappears, else all six do. redraw() shows them again.
  for (size_t part = 0; part < parts; ++part)
    if (part == from || !start_.only_heads) at("head_img", part)->child("img")->setVisible(false);
  compare(*one);
}

void Leads::compare(const EmployeeInfo& one) {
  for (size_t part = 0; part < parts; ++part) {
    // An empty place counts 0 and a figure is at least 1, so anybody is better there. An equal
    // figure counts as better, too.
    const int64_t would = figure(one, part), does = lead(part) ? figure(*lead(part), part) : 0;
    at<Label>("text_sx", part)->setText(words(one, part));
    at<Label>("text_sx", part)->setTextColor(would >= does ? better : worse);
    if (!start_.only_heads) at<Sprite>("right_bg", part)->setPicture("#parts/row_on");
  }
}

void Leads::drop(size_t from, Point where) {
  const float near = start_.only_heads ? around_heads : around;
  // carried_ is emptied along with the removal, so that drag() no longer moves a sprite that has
  // gone.
  std::exchange(carried_, {})->remove();
  // The first place that holds the point wins. On his own place the swap changes nothing, and
  // beside all of them no swap is made; redraw() then brings him back.
  for (size_t part = 0; part < parts; ++part) {
    const auto head = at("head_img", part);
    if (!covers(*head, where, near)) continue;
    std::swap(start_.ids[part], start_.ids[from]);
    if (part != from) helper::action::scalePop(*head);
    break;
  }
  redraw();
}

// ---- Two taps do the same ----

void Leads::tapped(size_t part) {
  // Remembered first, since choose({}) clears chosen_. The same place tapped twice is thus just
  // let go. An empty place can't be chosen first, but it can be the second one, and he moves
  // there.
  const auto before = chosen_;
  choose({});
  if (before == part) return;
  if (before) {
    std::swap(start_.ids[part], start_.ids[*before]);
    helper::action::scalePop(*at("head_img", part));
    redraw();
  } else if (lead(part)) {
    choose(part);
  }
}

// Takes back the old choice before making the new one; without a part it only takes back. A part
// given here must have a lead, because compare() is called with him.
void Leads::choose(std::optional<size_t> part) {
  constexpr int waiting = 81;
  constexpr float rim = 5;
  if (chosen_) {
    const auto head = at("head_img", *chosen_);
    head->stop(waiting);
    head->setScale(1);
    // The one frame serves every choice, so it leaves the old head before it is added to another.
    frame_->remove();
    redraw();
  }
  chosen_ = part;
  // The window listens only while somebody is chosen.
  window_.onTouch({});
  if (!part) return;
  window_.onTouch([this](Node&, const Touch& touch) {
    if (touch.phase != Touch::ended) return;
    if (!start_.only_heads)
      for (size_t place = 0; place < parts; ++place)
        if (covers(*at("right_bg", place), touch.at)) return tapped(place);
    choose({});  // beside everything: nobody changes places
  });
  const auto head = at("head_img", *part);
  frame_->setSize({head->size().w + 2 * rim, head->size().h + 2 * rim});
  frame_->setPosition(head->centre());
  head->add(frame_, -1);
  head->run(scaleTo(1.05f, 0.3f).ease(sineInOut).then(scaleTo(1, 0.3f).ease(sineInOut)).forever().tagged(waiting));
  compare(*lead(*part));
}
