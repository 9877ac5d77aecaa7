/*
 * Draws one plot at a time from the company model. refalshStudio works out the plot's state, takes
 * down what hung there before, furnishes the town and then adds the notice, builders, clock or
 * celebration which that state calls for. What it hangs up is kept in the plot's record, so that
 * the next redraw can take it down again. Two flags in the record carry the player's own request
 * over the building time, until a redraw finds the studio at work. Timers keep the studio's number
 * and ask the model again each time they fire.
 */
#include "app/module/city/plots.h"

#include <algorithm>
#include <array>
#include <climits>

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/config/lang.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/interest_event.h"
#include "app/csv/tables/studio_open.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/helper/particle.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/city/main_city.h"
#include "app/module/city/overhead.h"
#include "app/module/studio/making.h"
#include "app/module/suddenevent/studio_event.h"
#include "app/system/upward.h"
#include "stage/bars.h"

using namespace stage;
using LogicMsg_pb::CompanyInfo;

namespace {

constexpr Point middle{0, -228};  // of a plot, from its back corner
constexpr float rest = 180;       // seconds without work until a studio falls asleep

// Indexed by plot number less one, so plot 3 has "badge/C/salmon". level() seeks the sign in the
// town by this name.
constexpr std::string_view signs[] = {"badge/A/blue", "badge/B/lilac",  "badge/C/salmon", "badge/D/jade", "badge/E/jade",
                                      "badge/F/blue", "badge/G/salmon", "badge/H/lilac",  "badge/I/blue", "badge/J/jade"};

// Building work is looked at first: at level 0 it means a new site, at a higher level an office
// that grows. Without it a decoration above 0 means an office at work; a missing studio counts as
// free.
Plots::State stateOf(const CompanyManager::Studio& studio) {
  if (studio && studio->is_lv_up()) return studio->lv() ? Plots::State::grows : Plots::State::site;
  return studio && studio->decorate() > 0 ? Plots::State::works : Plots::State::free;
}

// Who builds: what he does, where, and on which plots.
struct Builder {
  const char* move;
  Point at;
  bool flip;
  // One character for each plot, with A for the tenth: "2468A" puts the builder on plots 2, 4, 6,
  // 8 and 10.
  std::string_view plots;
};
constexpr Builder crew[] = {{"dongzuo1", {-205, -199}, false, "2468A"},
                            {"dongzuo1", {95, -142}, true, "349A"},
                            {"dongzuo2", {195, -269}, false, "123456789A"},
                            {"dongzuo2", {-75, -159}, false, "157"},
                            {"dongzuo3", {15, -329}, false, "123456789A"}};

// Plays once at a place, and is gone.
void burst(Node& parent, std::string_view name, Point at, Point scale, float later) {
  // The holder carries the place, scale and delay, and goes two seconds after the animation has
  // started, even if that still plays. The name is kept only as a view until then, so it must
  // outlive the delay; string literals do.
  const auto place = make<Node>();
  place->setPosition(at);
  place->setScale(scale);
  place->run(wait(later)
                 .then(call([place = place.get(), name] { place->add(helper::animation::createByName(name, removeSelf())); }))
                 .then(wait(2))
                 .then(removeSelf()));
  parent.add(place, 9999);
}

}  // namespace

std::string_view styleOf(int decorate) {
  switch (decorate) {
    case 1: return "gamer";
    case 2: return "pirate";
    case 3: return "japan";
    case 4: return "space";
    default: return "basic";
  }
}

Plots::Plots(MainCityNew& map) : map_(map), town_(*map.scroll_child) {
  for (int no = 1; no <= Town::plots; ++no) town_.plot(no).setZ(overhead::in_front - 1);  // nothing on the map hides what hangs there
}

void Plots::refalshStudio(int no, Why why) {
  if (no < 1 || no > Town::plots) return;
  const auto& studio = global->company.getCompany(no);
  Plot& plot = plots_[size_t(no) - 1];
  // Set before anything is hung up, because clock() and sleepLater() read the state back through
  // state(no).
  plot.state = stateOf(studio);
  clear(no);
  const bool office = plot.state == State::works || plot.state == State::grows;
  town_.furnish(no, office ? styleOf(studio->decorate()) : plot.state == State::site ? "site" : "free", {}, office ? studio->lv() : Town::most_level);
  level(no, office ? studio->lv() : 0);
  switch (plot.state) {
    case State::free: return notice(no);
    case State::site:
      build(no);
      clock(no);
      // Any other redraw of the site sets this back to false, so the burst comes only if the next
      // redraw after the created one finds the studio at work. The same holds for rises with
      // levelled.
      plot.opens = why == created;
      break;
    case State::grows:
      town_.rest(no);
      clock(no);
      plot.rises = why == levelled;
      break;
    case State::works:
      celebrate(no, why);
      sleepLater(no);
      break;
  }
  // The studio exists from here on: a missing one is free, and the free state has returned above.
  if (office) map_.walkers->showStuioEmployee(*studio);
  closed(*studio);
  if (map_.projects) map_.projects->officeDrawn(no);
}

// The level badge is not among these, since level() replaces it by itself. Builders are removed
// one by one because they are added to the town and not to the plot's node, so nothing else would
// take them along.
void Plots::clear(int no) {
  Plot& plot = plots_[size_t(no) - 1];
  for (Ref<Node>* hung : {&plot.notice, &plot.clock, &plot.panel, &plot.idle})
    if (*hung) std::exchange(*hung, {})->remove();
  for (const auto& builder : std::exchange(plot.builders, {})) builder->remove();
}

// Only the notice, the clock and the panel count as signs; the sleeping mark, the badge and the
// builders don't catch the finger.
bool Plots::hasSign(int no, Point world) const {
  const Plot& plot = plots_[size_t(no) - 1];
  return std::ranges::any_of(std::array{plot.notice, plot.clock, plot.panel}, [&](const auto& sign) { return sign && overhead::covers(*sign, world); });
}

Ref<Node> Plots::hang(int no, std::string_view layout, Point at) { return hang(no, app.loadJson(nullptr, layout), at); }
Ref<Node> Plots::hang(int no, Ref<Node> made, Point at) {
  made->setPosition(at);
  // The highest order there is, so signs lie above the bursts at 9999 and the confetti at 99999 in
  // the same node.
  town_.plot(no).add(made, INT_MAX);
  map_.keepReadable(*made);
  return made;
}

// ---- Free ----

void Plots::resetStudio() {
  // Goes by the state of the last redraw, not by the model: a studio that has changed since needs
  // refalshStudio.
  for (int no = 1; no <= Town::plots; ++no)
    if (state(no) == State::free) notice(no);
}

void Plots::notice(int no) {
  auto& notice = plots_[size_t(no) - 1].notice;
  if (notice) notice->remove();
  const auto level = csv::company_exp(global->player.level());
  // Both the company level and the fame must allow it. With a studio_count of 3, plot 3 can be
  // built on once the fame reaches its prestige, while plot 4 can't, whatever the fame.
  const bool can = level && level->studio_count >= no && global->player.fame() >= csv::studio_open(no)->prestige;
  notice = hang(no, can ? "city/BuildCan" : "city/BuildNot", middle + Point{0, can ? 90.f : -90.f});
  notice->child<Label>("build_notice/text")->setText(LANG(can ? "COMPANY_BUILD_IN2" : "COMPANY_BUILD_IN3"));
}

// ---- Being built, or enlarged ----

void Plots::build(int no) {
  int number = 0;
  for (const Builder& one : crew) {
    // Counts the builders who are skipped too, so each keeps his own dust interval: on plot 2 the
    // first comes to 1 + 0.2 + 0.1 = 1.3 seconds, on plot 10 the last to 3.3. This keeps the puffs
    // from rising all together.
    ++number;
    if (one.plots.find("123456789A"[no - 1]) == one.plots.npos) continue;
    const auto figure = helper::armature::createByName("zhuangxiugong", {}, 1);
    figure->play(one.move);
    // A random start keeps figures with the same movement out of step.
    figure->skip(float(random(0., 4.)));
    figure->setScale(Point{one.flip ? -Town::tall : Town::tall, Town::tall});
    figure->setPosition(town_.plot(no).position() + one.at);
    town_.addWalker(figure);
    plots_[size_t(no) - 1].builders.push_back(figure);
    figure->every(1 + 0.2f * float(no - 1) + 0.1f * float(number), [figure = figure.get()] {
      if (!random(0, 1)) return;
      const auto dust = helper::animation::createByName("hui_chen", removeSelf());
      dust->setPosition(figure->centre() + Point{float(random(-30, 30)), -figure->size().h / 2 + 8});
      figure->add(dust);
    });
  }
}

// How much is done, to the second. It stays full until the server says that it is over.
void Plots::clock(int no) {
  const auto clock = hang(no, "city/ProgressTime", {0, -68});
  plots_[size_t(no) - 1].clock = clock;
  map_.scroll_parent->hangLower(*clock);
  const bool grows = state(no) == State::grows;
  clock->child<Label>("font_word")->setText(std::string(lang::translated(grows ? "升级中" : "建造中")));
  if (grows) clock->child<Radial>("circleProgressBar")->setPicture("#plots/ring_grows");
  // The plain pointers belong to children of the clock, and the clock also runs the timer, so they
  // go together.
  const auto tick = [no, ring = clock->child<Radial>("circleProgressBar").get(), percent = clock->child<Label>("percent").get()] {
    const auto& studio = global->company.getCompany(no);
    if (!studio) return;
    // At least one second, so the division below never meets zero. From 1000 to 1600, at 1150, the
    // ring stands at 25 percent; the clamp holds it at 100 when the finish has passed.
    const double all = std::max<int64_t>(1, int64_t(studio->lv_up_finish()) - studio->lv_up_start());
    const double done = std::clamp(double(global->comm.server_time - studio->lv_up_start()) / all * 100, 0., 100.);
    ring->setPercent(float(done));
    percent->setText(std::to_string(int(done)) + "%");
  };
  // Without this first call the ring would show the layout's own values for a second.
  tick();
  clock->every(1, tick);
}

// ---- At work ----

void Plots::celebrate(int no, Why why) {
  Plot& plot = plots_[size_t(no) - 1];
  Node& over = town_.plot(no);
  // Four bursts, left and right in turn, the right ones mirrored, after 0.35, 0.7, 1.05 and 1.4
  // seconds. The exchange clears the flag, so a later redraw doesn't repeat them.
  if (std::exchange(plot.opens, false))
    for (int i = 1; i <= 4; ++i) burst(over, "cai_zhi", {i % 2 ? -100.f : 100.f, 41}, {i % 2 ? 1.f : -1.f, 1}, 0.35f * float(i));
  if (std::exchange(plot.rises, false)) {
    burst(over, "studio_levelup", {-30, -128}, {2, 2}, 0.15f);
    helper::pop::message(LANG("STUDIO_LEVEL_UP", {{"x", studioLetter(no)}, {"num", global->company.getCompany(no)->lv()}}));
  }
  if (why == restyled) {
    burst(over, "studio_change", middle, {1, 1}, 0);
    const auto party = helper::particle::create("confetti");
    party->setPosition(25, -199);
    over.add(party, 99999);
  }
}

// Each call starts the wait anew, since the old node takes its timer with it. The studio is looked
// at once, after the 180 seconds; if it is busy then, nothing more happens until the next call.
void Plots::sleepLater(int no) {
  if (state(no) != State::works) return;
  auto& idle = plots_[size_t(no) - 1].idle;
  if (idle) idle->remove();
  idle = make<Node>();
  idle->setPosition(91, -225);
  town_.plot(no).add(idle, 999);
  idle->after(rest, [no, idle = idle.get()] {
    const auto& studio = global->company.getCompany(no);
    const bool busy = !studio || studio->is_close() || studio->is_employee_arrested() || studio->is_lv_up() || studio->interest_event_id() || studio->status();
    if (!busy) idle->add(helper::animation::createByName("kongxian"));
  });
}

void Plots::level(int no, int lv) {
  const auto sign = town_.seek(signs[no - 1]);
  if (!sign) return;
  auto& badge = plots_[size_t(no) - 1].level;
  if (badge) std::exchange(badge, {})->remove();
  // Level 0, as for free plots and sites, only takes the old badge away.
  if (!lv) return;
  badge = app.loadJson(nullptr, "city/StudioLevel");
  badge->child<Label>("badge/txt_level")->setText(std::to_string(lv));
  badge->child("closed")->setVisible(global->company.getCompany(no)->is_close());
  badge->setPosition(sign->size().w / 2 + 24, sign->size().h - 4);
  sign->add(badge);
}

// ---- Closed by an event, or deserted ----

void Plots::closed(const CompanyInfo& studio) {
  // A closed studio gets the closing panel even if its staff is out as well; only that panel has a
  // title and a countdown to fill in.
  if (!studio.is_close() && !studio.is_employee_out()) return;
  const auto panel = studio.is_close() ? hang(studio.no(), "city/StudioClose", {0, -60}) : hang(studio.no(), make<StudioEvent>(studio), {0, -180});
  panel->setName("interest_panel");
  plots_[size_t(studio.no()) - 1].panel = panel;
  if (!studio.is_close()) return;
  const auto event = csv::interest_event(studio.interest_event_id());
  // Text 5 serves when the event isn't in the table or has no result type.
  panel->child<Label>("txt_title")->setText(LANG("INTEREST_STUDIO_CLOSE_", event && event->result_type1_1 ? event->result_type1_1 : 5));
  panel->child<Label>("txt_des")->setText(LANG("INTEREST_TIME"));
  const auto left = [](int64_t seconds) { return LANG("INTEREST_TIME_DOWN", {{"time", helper::time::intToCountDown(seconds)}}); };
  countdown(*panel->child<Label>("txt_time"), studio.close_end(), {.say = left});
}
