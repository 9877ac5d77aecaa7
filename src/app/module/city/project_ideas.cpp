// Ideas that rise from people's heads, now and then many at once, and the bugs that come with them.
#include <algorithm>

#include "app/app.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/component.h"
#include "app/helper/music.h"
#include "app/module/city/main_city.h"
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
constexpr float half_idea = 42;      // as large as it hangs in the air
constexpr size_t most_at_once = 20;  // ideas of one rush
constexpr size_t most_bugs = 10;
constexpr int rush_tag = 9999888;
constexpr Point plot_corner{439, 515};  // in the points of these spots
constexpr Point bug_spots[] = {{273, 257}, {617, 385}, {299, 416}, {551, 226}, {770, 345}, {488, 454}, {426, 140}, {116, 310}, {430, 318}, {692, 256}};

int64_t serverTime() { return global->comm.server_time; }

}  // namespace

void Projects::plan(Plot& plot, bool changed) {
  const int no = plot.game.company_no();
  Draft& draft = global->of<std::map<int, Draft>>()[no];
  const bool begun = draft.game == plot.game.id();
  if (!begun) draft = {.game = plot.game.id()};
  const ideas::Counts shown = draft.ideas.now;
  if (!begun || changed) {
    double creativity = 0;
    for (const auto& one : thinkers(no)) creativity += one->attrs().attr4();
    draft.ideas = ideas::budget(plot.game, {.company_level = global->player.level(), .learning = !upward::isForceOver(), .creativity = creativity});
  }
  draft.ideas.catchUp(serverTime(), plot.game.end_time());
  for (size_t kind = 0; kind < ideas::kinds; ++kind) draft.ideas.now[kind] = std::max(draft.ideas.now[kind], shown[kind]);
  if (!std::exchange(plot.draft, &draft))
    for (const Point spot : std::exchange(draft.bugs, {})) putBug(no, spot);
}

Records<EmployeeInfo> Projects::thinkers(int no) const {
  auto staff = global->company.studioEmployee(no);
  std::erase_if(staff, [this](const auto& one) {
    return one->event_id() > 0 || one->is_in_stall() || one->is_arrested() || !map_.walkers->figure(one->id()) || map_.walkers->walks(one->id());
  });
  return staff;
}

void Projects::popAnim(int no) {
  Plot& plot = plots_.at(no);
  const auto staff = thinkers(no);
  if (staff.empty() || serverTime() >= plot.game.end_time()) return;
  const auto who = stage::oneOf(staff);
  const ideas::Budget& ideas = plot.draft->ideas;
  const float usual = float(int64_t(plot.game.end_time()) - plot.game.begin_time()) / float(std::max(1., ideas.left(ideas.ordinary)));
  plot.bar->after(std::min(3.f, usual) * float(stage::random(1, 15)) / 10, [this, no, who] {
    Plot& mine = plots_.at(no);
    if (serverTime() >= mine.game.end_time()) return;
    const int kind = ideas::draw(mine.draft->ideas.ordinary);
    if (kind < 0) return;
    mine.draft->ideas.now[size_t(kind)] += 1;
    rise(*who, no, kind);
    helper::music::playSound("idea");
    if (kind == ideas::bug) addBug(no);
  });
}

// From his head it rises, past the bar and not over it, and swings over to the number that it belongs to.
void Projects::rise(const EmployeeInfo& who, int no, int kind) {
  const auto figure = map_.walkers->figure(who.id());
  if (!figure) return;
  const auto& map = *map_.scroll_child;
  const auto bar = plots_.at(no).bar, plate = bar->child("img_progress"),
             number = plate->child("deail_bg/" + (kind == ideas::bug ? "bug_text" : "text" + std::to_string(kind + 1)));
  const Point head = figure->head(), home = map.toLocal(number->worldCentre());
  const Point left = map.toLocal(plate->toWorld({-80, 0})), right = map.toLocal(plate->toWorld({248, 0}));
  Point top = head + Point{float(stage::random(-24, 24)), 150};
  if (const float from = left.x - half_idea, to = right.x + half_idea; top.x > from && top.x < to && top.y > left.y - half_idea)
    top.x = head.x - from < to - head.x ? from - float(stage::random(0, 24)) : to + float(stage::random(0, 24));

  const auto idea = make<Sprite>("#develop/idea_" + std::to_string(kind + 1));
  idea->setName("yanfa_qipao");
  idea->setScale(0.3f);
  idea->setPosition(head);
  map_.scroll_child->add(idea, bar->z() + 1);
  idea->run(scaleTo(1.3f, 0.3f).ease(backOut).then(wait(0.7f)).then(scaleTo(0.6f, 0.66f).ease(easeIn())));
  const float swing = home.x < top.x ? 70.f : -70.f;
  idea->run(moveTo(top, 1)
                .ease(backOut)
                .then(curveTo(top + Point{swing, -50}, home + Point{swing, -40}, home, 0.66f).ease(easeIn()).with(fadeTo(160, 0.66f).ease(easeIn(4))))
                .then(call([number] { number->run(scaleTo(1.5f, 0.08f).then(scaleTo(1, 0.2f).ease(backOut)).tagged(1)); }))
                .then(removeSelf()));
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
  plot.calm = [figure, fire, sound] {
    if (!fire->parent()) return;
    fire->remove();
    figure->state_baoji = false;
    figure->setSpeed(1);
    helper::music::stopSound(sound);
  };
  stage::after(rush_seconds, plot.calm);  // also if the game is stopped, or the player leaves

  const ideas::Budget& ideas = plot.draft->ideas;
  const double share = ideas.left(ideas.rush) / double(std::max<size_t>(1, ideas.rushes.size()));
  const int count = std::clamp(int(share), 1, int(most_at_once));
  plot.bar->run(call([this, no, who] {
                  Plot& mine = plots_.at(no);
                  const int kind = serverTime() < mine.game.end_time() ? ideas::draw(mine.draft->ideas.rush) : -1;
                  if (kind < 0) return;
                  mine.draft->ideas.now[size_t(kind)] += 1;
                  rise(*who, no, kind);
                })
                    .then(wait(rush_seconds / float(count)))
                    .times(count)
                    .tagged(rush_tag));
}

// ---- Bugs ----

void Projects::addBug(int no) {
  Plot& plot = plots_.at(no);
  std::erase_if(plot.bugs, [](const auto& bug) { return !bug->parent(); });
  std::vector<Point> free;
  for (const Point spot : bug_spots)
    if (std::ranges::none_of(plot.bugs, [&](const auto& bug) { return bug->template data<Point>() == spot; })) free.push_back(spot);
  if (plot.bugs.size() < most_bugs && !free.empty()) putBug(no, stage::oneOf(free));
}

void Projects::putBug(int no, Point spot) {
  Plot& plot = plots_.at(no);
  const auto bug = make<Sprite>("#develop/bug");
  bug->setName("bug_animate");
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
  countBugs(plot);
}

// It is gone only when the server hears of it: quick fingers lose nothing.
void Projects::squash(int no, Node& bug) {
  Plot& plot = plots_.at(no);
  if (!squashes_.send<DEVELOP_BUBBLE_REWARD>([&](auto& request) { request.set_id(plot.game.id()); })) return;
  helper::music::playSound("bug_squashed");
  bug_click_pos_ = bug.toWorld({bug.size().w / 2, 0});
  burst(plot, bug);
}

void Projects::burst(Plot& plot, Node& bug) {
  const Ref<Node> gone(&bug);
  helper::component::addAnimation(*map_.scroll_child, "qipaobaolie", removeSelf(), {}, INT32_MAX - 7)->setPosition(bug.position());
  std::erase(plot.bugs, gone);
  gone->remove();
  countBugs(plot);
}

// The panel tells how many there are on the floor.
void Projects::countBugs(const Plot& plot) {
  plot.bar->child<Label>("img_progress/deail_bg/bug_text")->setText(std::to_string(plot.bugs.size()));
  plot.draft->bugs.clear();
  for (const auto& bug : plot.bugs) plot.draft->bugs.push_back(bug->data<Point>());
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
      star->setPosition({left ? 40.f * float(i) : view().size.w + 150 - 40 * float(i), -60 + 60 * float(i)});
      scene.add(star, 50);
      star->run(wait(0.2f * float(i))
                    .then(moveTo(to + Point{float(stage::random(-15, 15)), 0}, left ? 0.4f : 0.6f).ease(easeIn()))
                    .then(fadeOut(0.2f).with(rotateTo(30, 0.2f)))
                    .then(removeSelf()));
    }
  for (const float at : {0.6f, 0.8f, 1.2f, 1.6f}) bar.run(wait(at).then(moveBy({0, 8}, 0.04f)).then(moveBy({0, -8}, 0.06f)));
}
