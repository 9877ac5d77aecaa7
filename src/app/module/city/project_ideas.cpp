// Ideas that rise from people's heads, now and then many at once, and the bugs that come with them.
#include <algorithm>

#include "app/app.h"
#include "app/config/config.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/component.h"
#include "app/helper/music.h"
#include "app/module/city/main_city.h"
#include "app/module/city/overhead.h"
#include "app/module/city/projects.h"
#include "app/net/commands/develop.h"
#include "app/system/upward.h"
#include "stage/figure.h"
#include "stage/one_of.h"
#include "stage/scene.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

constexpr float rush_seconds = 3.5f;
constexpr double most_in_rush = 1000;  // ideas
constexpr size_t most_at_once = 20;    // of them are seen; then the first ones go
constexpr size_t most_bugs = 10;
constexpr int rush_tag = 9999888;
// Taken off each spot before the plot's own corner is added: the spot {273, 257} lies at {-166,
// -258} from that corner.
constexpr Point plot_corner{439, 515};  // in the points of these spots
constexpr Point bug_spots[] = {{273, 257}, {617, 385}, {299, 416}, {551, 226}, {770, 345}, {488, 454}, {426, 140}, {116, 310}, {430, 318}, {692, 256}};

int64_t serverTime() { return global->comm.server_time; }

}  // namespace

// A game that has just begun is budgeted with a time of 0, one met under way with the server's
// time. The id noted at the end tells setStudio that this game has its plan, so that a redrawn bar
// keeps the ideas counted so far.
void Projects::plan(Plot& plot, bool begins) {
  double creativity = 0;
  for (const auto& one : thinkers(plot.game.company_no())) creativity += one->attrs().attr4();
  const bool learning = !upward::isGuideEndById(app.config.game.FORCE_END_ID);  // also before the secretary goes on after a lost link
  plot.ideas =
      ideas::budget(plot.game, {.company_level = global->player.level(), .learning = learning, .creativity = creativity, .now = begins ? 0 : serverTime()});
  plot.planned = plot.game.id();
}

// Those who can have an idea now: no event, not in the stall, not arrested, with a figure on the
// map that isn't walking. rise() and showBao() use the figure without a test, so they must get
// their people from here.
Records<EmployeeInfo> Projects::thinkers(int no) const {
  auto staff = global->company.studioEmployee(no);
  std::erase_if(staff, [this](const auto& one) {
    return one->event_id() > 0 || one->is_in_stall() || one->is_arrested() || !map_.walkers->figure(one->id()) || map_.walkers->walks(one->id());
  });
  return staff;
}

void Projects::popAnim(int no, float pause) {
  const Plot& plot = plots_.at(no);
  if (!works(no) || serverTime() < plot.game.begin_time() || serverTime() >= plot.game.end_time()) return;
  const auto staff = thinkers(no);
  if (staff.empty()) return;
  // Waits between 0.1 and 1.5 times the pause, so with 2 seconds from 0.2 to 3, which keeps ideas
  // from coming in a steady beat. Only the id is kept, as think() checks the person again when the
  // time comes. The timer hangs on the bar and goes with it.
  plot.bar->after(pause * float(stage::random(1, 15)) / 10, [this, no, who = stage::oneOf(staff)->id()] {
    const int kind = think(no, who, plots_.at(no).ideas.ordinary);
    if (kind < 0) return;
    rise(who, kind);
    helper::music::playSound("idea");
    if (kind == ideas::bug) addBug(no);
  });
}

// Draws from the budget it is given, ordinary or rush, and adds the kind to the plot's running
// count. The result is negative, and nothing is counted, when the person can't think any more, the
// game is over or the draw yields nothing.
int Projects::think(int no, int64_t who, ideas::Counts& left) {
  Plot& plot = plots_.at(no);
  const bool there = std::ranges::any_of(thinkers(no), [=](const auto& one) { return one->id() == who; });
  const int kind = there && serverTime() < plot.game.end_time() ? ideas::draw(left) : -1;
  if (kind >= 0) plot.ideas.now[size_t(kind)] += 1;
  return kind;
}

Ref<Node> Projects::rise(int64_t who, int kind) {
  // Kinds count from 0 and pictures from 1, so kind 0 shows idea_1.
  const auto idea = make<Sprite>("#develop/idea_" + std::to_string(kind + 1));
  idea->setName("yanfa_qipao");
  idea->setScale(1.3f);
  idea->setPosition(map_.walkers->figure(who)->head());
  map_.scroll_child->add(idea, overhead::in_front - 1);
  idea->run(moveBy({0, 150}, 1).ease(backOut).then(wait(2 / 3.f)).then(removeSelf()));
  return idea;
}

// One of them has it all at once.
void Projects::showBao(int no) {
  const auto staff = thinkers(no);
  Plot& plot = plots_.at(no);
  if (staff.empty()) return;
  const auto who = stage::oneOf(staff);
  const auto figure = map_.walkers->figure(who->id());
  if (stage::random(1, 2) == 1) map_.walkers->say(who->id(), StaffWalker::brilliant);

  const auto fire = helper::component::addAnimation(*figure, "staff_baoji", {}, {0, figure->size().h * 0.4f}, -1);
  figure->state_baoji = true;
  figure->setSpeed(3);
  const int sound = helper::music::playSound("staff_frenzy", true);
  // This can be called twice, by the timer below and by showState once the game is made. The first
  // call removes the fire, and the missing parent makes the second do nothing. The timer holds its
  // own copy, so it works even when the plot is gone.
  plot.calm = [figure, fire, sound] {
    if (!fire->parent()) return;
    fire->remove();
    figure->state_baoji = false;
    figure->setSpeed(1);
    helper::music::stopSound(sound);
  };
  stage::after(rush_seconds, plot.calm);  // also if the game is stopped, or the player leaves

  // An even share of the rush ideas for this one rush, from 1 to 1000. With 60 left and 3 rushes
  // it is 20, one every 0.175 seconds.
  const double share = std::clamp(plot.ideas.left(plot.ideas.rush) / double(plot.ideas.rushes.size()), 1., most_in_rush);
  plot.bar->run(call([this, no, who = who->id(), shown = std::vector<Ref<Node>>()]() mutable {
                  // Asked anew for every idea, so somebody who walks off during the rush has no
                  // more of them.
                  const int kind = think(no, who, plots_.at(no).ideas.rush);
                  if (kind < 0) return;
                  if (shown.size() <= most_at_once) return shown.push_back(rise(who, kind));
                  shown.front()->remove();
                  shown.erase(shown.begin());
                })
                    .then(wait(rush_seconds / float(share)))
                    .times(int(share))
                    .tagged(rush_tag));
}

// ---- Bugs ----

void Projects::addBug(int no) {
  Plot& plot = plots_.at(no);
  // Bugs that have left the map by another way give their spots back first.
  std::erase_if(plot.bugs, [](const auto& bug) { return !bug->parent(); });
  std::vector<Point> free;
  for (const Point spot : bug_spots)
    if (std::ranges::none_of(plot.bugs, [&](const auto& bug) { return bug->template data<Point>() == spot; })) free.push_back(spot);
  if (plot.bugs.size() >= most_bugs || free.empty()) return;
  const Point spot = stage::oneOf(free);
  const auto bug = make<Sprite>("#develop/bug");
  bug->setName("bug_animate");
  // The spot itself is kept with the bug, since its position is shifted by the plot's corner and
  // changes as it jumps.
  bug->data<Point>() = spot;
  bug->setPosition(corner(no) + spot - plot_corner);
  bug->setScale(0);
  map_.scroll_child->add(bug, INT32_MAX - 8);
  bug->run(scaleTo(1.2f, 0.3f).ease(backOut));
  bug->run(jumpBy({0, 0}, 26, 1, 0.45f).then(wait(0.55f)).forever());
  bug->onTouch([this, no](Node& self, const Touch& touch) {
    if (touch.phase == Touch::ended) squash(no, self);
  });
  plot.bugs.push_back(bug);
}

// It is gone only when the server hears of it: quick fingers lose nothing.
void Projects::squash(int no, Node& bug) {
  Plot& plot = plots_.at(no);
  if (!squashes_.send<DEVELOP_BUBBLE_REWARD>([&](auto& request) { request.set_id(plot.game.id()); })) return;
  helper::music::playSound("bug_squashed");
  // Noted before the bug goes: the rewards in the server's answer fly from here.
  bug_click_pos_ = bug.toWorld({bug.size().w / 2, 0});
  helper::component::addAnimation(*map_.scroll_child, "qipaobaolie", removeSelf(), {}, INT32_MAX - 7)->setPosition(bug.position());
  // Holds the bug until the end, as this may run inside its own touch handler and the list gives
  // up its reference in the next step.
  const Ref<Node> gone(&bug);
  std::erase(plot.bugs, gone);
  gone->remove();
}

void Projects::removeBugs(Plot& plot) {
  for (const auto& bug : std::exchange(plot.bugs, {})) bug->remove();
}

// ---- Off it goes ----

void Projects::showStar(Node& bar) {
  const Point to = bar.toWorld({0, 30});
  auto& scene = *running();
  for (int i = 0; i < 5; ++i)
    for (const bool left : {true, false}) {
      const auto star = make<Sprite>("#ui/star");
      star->setScale(0.9f - 0.1f * float(i));
      // The stars start in two rows, from the left and from the right, each one 60 higher and 0.2
      // seconds later than the one before.
      star->setPosition({left ? 40.f * float(i) : view().size.w + 150 - 40 * float(i), -60 + 60 * float(i)});
      scene.add(star, 50);
      star->run(wait(0.2f * float(i))
                    .then(moveTo(to + Point{float(stage::random(-15, 15)), 0}, left ? 0.4f : 0.6f).ease(easeIn()))
                    .then(fadeOut(0.2f).with(rotateTo(30, 0.2f)))
                    .then(removeSelf()));
    }
  // Stars land between 0.4 and 1.4 seconds; the first three nudges of the bar fall on such
  // landings.
  for (const float at : {0.6f, 0.8f, 1.2f, 1.6f}) bar.run(wait(at).then(moveBy({0, 8}, 0.04f)).then(moveBy({0, -8}, 0.06f)));
}
