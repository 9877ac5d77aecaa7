/*
 * Gives the animals of the map a life of their own: each starts with a timer of 0 seconds and then
 * keeps setting its next step itself. The cat moves through four spots and stays at the last, the
 * dog goes between neighbouring corners of one area, and pigeons peck or hop until a tap or the
 * time drives them off. Actions carry tags where a later step has to cancel them. A tap can break
 * in at any moment, so the handlers check or replace the state first.
 */
#include "app/module/city/pets.h"

#include <fmt/format.h>

#include <climits>

#include "app/global/global.h"
#include "app/global/pigeon.h"
#include "app/helper/music.h"
#include "app/system/upward.h"

using namespace stage;
using routes::Way;

namespace {
constexpr Gait trot{150, "run_01", 1};
constexpr float stretching = 35 / 60.f;  // seconds, from lying to sitting and back
}  // namespace

// ---- The cat: three naps on its way through the house, and the last place is the best ----

Cat::Cat(Town& town) : Walker(town, "mao") {
  onTap = [this] {
    helper::music::playSound("cat");
    // On the move it only makes its sound. The pose keeps the side it faces, read from the sign of
    // its scale.
    if (!state_move) act(fmt::format("stand_0{}", random(1, 4)), {.right = scale().x < 0});
  };
  after(0, [this] { settle(1); });
}

void Cat::settle(int spot) {
  const RoutePoint* there = Routes::get().spot(fmt::format("cat_{}", spot_ = spot));
  if (!there) return;
  // The cat counts as already in its first pose, so if choose() picks that one again, no change of
  // posture is played.
  last_ = 1;
  stay(routes::onMap(town(), there->parent_name, there->res_pos));
  // The timer of the former spot is dropped; otherwise every move would add one more.
  unschedule(choosing_);
  choosing_ = every(10, [this] { choose(); });
  choose();
}

void Cat::choose() {
  if (state_move) return;
  unschedule(idling_);
  // The fourth spot has no way on, so 3 can't come up there. Elsewhere one choice in three sends
  // the cat to the next spot.
  const int choice = random(1, spot_ == 4 ? 2 : 3), before = std::exchange(last_, choice);
  if (choice == 3) return stroll();
  const char* const rest = choice == 1 ? "stand_01" : "stand_04";
  if (choice == 1) idling_ = every(5, [this] { idle(); });
  if (before == choice) return pose(rest);
  pose(choice == 1 ? "stand bu_02" : "stand bu_01");
  // The change of posture plays first, then the resting pose. The tag lets stroll() cancel the
  // pose that is still due, which would otherwise replace the run.
  run(wait(stretching).then(call([this, rest] { pose(rest); })).tagged(1));
}

void Cat::stroll() {
  const Way ways[] = {{{.leg = "maoA_maoB"}}, {{.leg = "maoB_door4"}, {.leg = "door4_door2"}, {.leg = "door2_maoC"}}, {{.leg = "maoC_maoD"}}};
  stop(1);
  walk(
      ways[spot_ - 1], [this] { settle(spot_ + 1); }, trot);
}

void Cat::idle() {
  // Lying still has 70 chances in 100, the other two movements 15 each.
  const int chance = random(1, 100);
  pose(chance <= 70 ? "stand_01" : chance <= 85 ? "stand_02" : "stand_03");
}

void Cat::pose(const char* movement) { act(movement, {.right = scale().x < 0}); }

// ---- The dog: round and round a piece of grass ----

namespace {
// Listed in order round each area, so neighbours in the list are neighbours on the grass. step()
// depends on that.
constexpr Point corners[2][4] = {{{2014, 1966}, {1886, 1882}, {2082, 1784}, {2200, 1846}}, {{4325, 1670}, {4090, 1572}, {4270, 1450}, {4470, 1590}}};
}

Dog::Dog(Town& town) : Walker(town, "gou"), area_(random(0, 1)), corner_(random(0, 3)) {
  setPosition(corners[area_][corner_]);
  onTap = [this] {
    helper::music::playSound("dog");
    halt();
    act("stand_01", {.right = scale().x < 0});
  };
  after(0, [this] { step(); });
}

void Dog::step() {
  float seconds = 2;
  if (random(1, 2) == 1) {
    act(random(1, 2) == 1 ? "stand_01" : "stand_02", {.right = scale().x < 0});
  } else {
    // Adding 3 is one step back modulo 4: from corner 0 the dog goes to 1 or 3, not across to 2.
    corner_ = (corner_ + (random(0, 1) ? 1 : 3)) % 4;
    seconds = walkTo(corners[area_][corner_], {}, trot);
  }
  // The next step waits as long as the walk takes, or 2 seconds when standing. A tap halts the dog
  // but leaves this timer, so it sets off again by itself.
  after(seconds, [this] { step(); });
}

// ---- Pigeons ----

Pigeon::Pigeon(Town& town, int spot) : Walker(town, "gezi"), num_(spot), home_(PigeonManager::getPigeonInfoByID(spot).at) {
  setName(fmt::format("pigeon{}", spot));
  setPosition(home_);
  turn(random(1, 2));
  // One handler for both states: a tap on the ground makes it fly, a tap in the air catches it.
  onTap = [this] { fly_ ? onCatch(*this) : flyAway(); };
  after(300, [this] {
    if (!fly_) flyAway();
  });
  after(0, [this] {
    if (num_ < 3) stay(home_ + Point{0, 34}, 34);
    live();
  });
}

void Pigeon::turn(int tag) {
  action_tag_ = tag;
  move("stand0");
}

// Each movement has one for either side: odd ones look to the left.
void Pigeon::move(std::string_view movement) {
  const bool pecks = movement == "peck";
  // Pecking shares the standing movements, two numbers further on: facing left, 1 becomes stand03;
  // facing right, 2 becomes stand04.
  play(fmt::format("{}{}", pecks ? "stand0" : movement, pecks ? action_tag_ + 2 : action_tag_));
}

void Pigeon::live() {
  const bool grounded = num_ > 2;
  const auto next = [this, grounded] {
    if (grounded && random(0, 1))
      hopAside();
    else
      peck();
  };
  // Runs once; peck() and hopAside() call live() again to go on. The shortest wait is 2 seconds,
  // or 4 where the pigeon hops, longer than a peck of at most 1.5 or a hop of 2.5, so the steps
  // don't overlap.
  run(wait(float(grounded ? random(4, 9) : random(2, 8))).then(call(next)).tagged(1));
}

void Pigeon::peck() {
  move("peck");
  run(wait(float(random(1, 3)) * 0.5f).then(call([this] { move("stand0"); })).tagged(2));
  live();
}

// Between its place and a point beside it.
void Pigeon::hopAside() {
  const bool at_home = distance(position(), home_) < 1;
  // From home either side will do; away from it, the pigeon turns back towards home.
  action_tag_ = at_home ? random(1, 2) : position().x > home_.x ? 1 : 2;
  move("run0");
  const Point to = at_home ? home_ + Point{action_tag_ == 1 ? -100.f : 100.f, 0} : home_;
  run(moveTo(to, 2.5f).then(call([this] { move("stand0"); })).tagged(2));
  live();
}

void Pigeon::flyAway() {
  // The handler is taken away until the pigeon is in the air, so a second tap during the 0.3
  // seconds of take-off does nothing.
  auto tap = std::exchange(onTap, {});
  stop();
  move("bu0");
  run(wait(0.3f).then(call([this, tap = std::move(tap)] {
    const auto sky = make<Node>();  // nothing there hides it
    sky->setAnchor({0, 0});
    town().add(sky, INT_MAX - 3);
    // The pigeon moves into a layer of its own whose origin is that of the town, so its position
    // stays valid. Removing the parent at the end takes layer and pigeon together.
    sky->add(Ref<Node>(this));
    fly_ = true;
    onTap = tap;
    move("fly0");
    // Flies at 500 units a second past the map's edge. From x = 1400 to the left that is 1500
    // units in 3 seconds, and it climbs by 500.
    const float x = position().x, seconds = (action_tag_ == 1 ? x + 100 : 6500 - x) / 500;
    run(moveTo({action_tag_ == 1 ? -100.f : 6500.f, position().y + (x + 100) / 3}, seconds).then(call([this] { parent()->remove(); })));
  })));
}
