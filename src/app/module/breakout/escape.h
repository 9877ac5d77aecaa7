// The run for freedom by itself: who is where, and when it ends. The window only shows it. Time goes in hundredths of a second, so that a slow phone
// plays the same game as a fast one.
//
//   Escape run(draw);                   draw(1, 6) is a number from 1 to 6
//   run.advance(frame);                 every frame, until run.over()
//   run.jump();                         whenever the player taps
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

class Escape {
 public:
  using Draw = std::function<int(int from, int to)>;
  explicit Escape(Draw draw) : draw_(std::move(draw)) {}

  void advance(double seconds);
  void jump();  // once more in the air

  struct Thing {
    int id, kind;  // what stands in the way, 1 to 6, or a coin, 0
    double x;
    float y;  // of its foot
  };
  const std::vector<Thing>& things() const { return things_; }
  double track() const { return track_; }  // points that have gone by
  int distance() const { return int(track_ / metre); }
  int speed() const { return speed_; }  // points a second
  int coins() const { return coins_; }
  float height() const { return y_; }
  bool canJump() const { return !over_ && jumps_left_ > 0; }
  bool flies() const { return jumps_left_ < most_jumps; }
  bool over() const { return over_; }

  static constexpr float ground = 53, runner_x = 79, runner_wide = 22;                                              // of the runner's feet
  static constexpr float thing_wide[] = {34, 30, 30, 40, 45, 25, 70}, thing_high[] = {34, 28, 32, 32, 30, 32, 32};  // by kind; who grazes the top gets over it
  static constexpr int metre = 30, most_jumps = 2;

 private:
  void step();
  void rise();
  void placeGroup();
  void placeCoins();
  void meet();
  bool touches(const Thing& thing) const;

  Draw draw_;
  std::vector<Thing> things_;
  double rest_ = 0, track_ = 0, coins_from_ = 0, next_group_ = 0;
  float y_ = ground, from_ = ground;
  int64_t now_ = 0, jumped_ = 0;  // in steps
  int speed_ = 300, jumps_left_ = most_jumps, coins_ = 0, last_id_ = 0;
  bool over_ = false;
};
