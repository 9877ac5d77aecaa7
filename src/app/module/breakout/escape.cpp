/*
 * Runs the rules of the escape in steps of a hundredth of a second, without drawing anything.
 * advance() turns the time gone by into whole steps; each moves the things towards the runner,
 * adds new ones, carries on a jump and then looks for hits. The runner keeps his place and only
 * his height changes. An obstacle ends the run, a coin is counted and removed. All chance comes
 * from draw_.
 */
#include "app/module/breakout/escape.h"

#include <algorithm>
#include <cmath>

#include "app/config/prices.h"
#include "stage/action.h"

namespace {

// The speed grows by 30 every 1000 steps, that is every ten seconds, up to 600, or 6 points a
// step.
constexpr int steps = 100, top_speed = 600, faster = 30, faster_after = 10 * steps;  // a second; points a second
constexpr double appears = 840, gone = -150;
constexpr int half_jump = 30;  // steps up, and as many down
constexpr float eased = 38, steady = 76, leap = eased + steady;
constexpr int coin = 0, kinds = 6, narrowest = 25, least_gap = 30;
constexpr int coins_each = 1500, coins_in_row = 7;

}  // namespace

void Escape::advance(double seconds) {
  rest_ += seconds * steps;
  // Part of a step is kept for the next call: 0.025 seconds make two steps and leave 0.5. The
  // small tolerance counts a sum that rounding has left just under 1 as whole.
  for (; rest_ >= 1 - 1e-6 && !over_; --rest_) step();
}

void Escape::step() {
  if (++now_ % faster_after == 0) speed_ = std::min(top_speed, speed_ + faster);
  const double way = double(speed_) / steps;
  track_ += way;
  for (auto& thing : things_) thing.x -= way;
  std::erase_if(things_, [](const Thing& thing) { return thing.x <= gone; });
  if (double(now_) >= next_group_) placeGroup();
  if (track_ - coins_from_ >= coins_each) {
    coins_from_ = track_;
    if (coins_ < prices::escape_coins) placeCoins();
  }
  if (flies()) rise();
  // Comes last, so that hits are judged by where everything stands after this step.
  meet();
}

// ---- The runner ----

void Escape::jump() {
  if (!canJump()) return;
  --jumps_left_;
  jumped_ = now_;
  // A jump begun in the air starts from the height reached, not from the ground.
  from_ = y_;
}

// Two moves at once: one slows down towards the top, the other doesn't.
void Escape::rise() {
  // part goes from 0 to 1 on the way up and to 2 on the way down. From the ground he rises 38 + 76
  // = 114 and falls as much. From 100 above it he has 214 to fall, which rounds to 71 + 142 = 213,
  // so the landing below sets the height exactly.
  const float part = float(now_ - jumped_) / half_jump, down = part - 1, deep = from_ + leap - ground;
  if (part <= 1)
    y_ = from_ + eased * stage::backOut(part) + steady * part;
  else
    y_ = from_ + leap - std::floor(deep / 3) * stage::backIn(down) - std::floor(deep * 2 / 3) * down;
  if (part < 2) return;
  y_ = ground;
  jumps_left_ = most_jumps;
}

bool Escape::touches(const Thing& thing) const {
  const auto wide = thing_wide[thing.kind], high = thing_high[thing.kind];
  // Only nine tenths of a thing's width count, so a near miss at the side is forgiven.
  return std::abs(thing.x - runner_x) < runner_wide / 2 + 0.9 * wide / 2 && std::abs(thing.y - y_) < high;
}

void Escape::meet() {
  over_ = std::ranges::any_of(things_, [this](const Thing& thing) { return thing.kind != coin && touches(thing); });
  // Coins touched in the same step as an obstacle still count.
  coins_ += int(std::erase_if(things_, [this](const Thing& thing) { return thing.kind == coin && touches(thing); }));
}

// ---- What comes ----

// Up to three things side by side, or, once in ten times, nothing. The road to the next ones shrinks by a point each second.
void Escape::placeGroup() {
  int long_way = 0;
  if (draw_(1, 100) > 10) {
    double x = appears, before = 0;
    for (int room = draw_(30, 100); room > narrowest;) {
      const int kind = draw_(1, kinds);
      const int wide = int(thing_wide[kind]);
      // Too wide a thing is drawn again, so the loop ends only if some kind is at most 26 wide.
      if (wide > room) continue;
      // Moves from middle to middle: after one of 40, one of 30 stands 35 further on, edge to
      // edge.
      if (before) x += (before + wide) / 2;
      before = wide;
      things_.push_back({++last_id_, kind, x, ground});
      long_way += wide;
      room -= wide;
    }
  }
  const int played = int(now_ / steps);
  long_way += std::max(least_gap, draw_(200 - played, 450 - played));
  // Turns the way into steps: 300 points at a speed of 300 are 100 steps, one second.
  next_group_ = double(now_) + double(long_way) * steps / speed_;
}

void Escape::placeCoins() {
  if (draw_(1, 10) > 3) return;
  const auto one_to_three = [this] {
    const int drawn = draw_(1, 10);
    return drawn <= 3 ? 3 : drawn <= 7 ? 2 : 1;
  };
  const int groups = one_to_three();
  for (int group = 0; group < groups; ++group) {
    // left_out has two meanings: of two rows it is the missing one, of one row the one that is
    // there. With three rows it isn't used.
    const int rows = one_to_three(), left_out = draw_(1, 3);  // with two rows; with one, the only one
    for (int row = 1; row <= 3; ++row) {
      if (rows == 1 ? row != left_out : rows == 2 && row == left_out) continue;
      for (int i = 0; i < coins_in_row; ++i) things_.push_back({++last_id_, coin, appears + group * 300 + i * 40, float(110 + 40 * row)});
    }
  }
}
