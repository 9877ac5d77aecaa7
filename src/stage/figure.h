// Jointed figures, frame animations and particles: what moves by itself.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "stage/kinds.h"

namespace stage {

// A figure made of parts on joints, played by the name or number of a movement; it begins with the first. Its position is
// where its feet stand. It looks to the left: mirror it for the right. Its data is read once and shared, until
// dropFigures() lets go of it; living figures go on.
class Figure : public Node {
 public:
  enum Event : uint8_t { started, completed, looped };
  Figure();
  explicit Figure(std::string_view name, bool half = false);  // half: large, from the waist up
  ~Figure() override;
  bool play(std::string_view movement, bool loop = true);  // false, and logged, if there is none
  bool play(int movement, bool loop = true);               // by its place in the list
  const std::string& movement() const { return movement_; }
  std::vector<std::string> movements() const;
  float seconds() const;  // of the movement at speed 1
  void setSpeed(float speed);
  void pause(bool on);
  void skip(float seconds);  // goes on from there: a crowd shouldn't walk in step
  void onEvent(std::function<void(Figure&, Event)> listener);
  Point joint(std::string_view part) const;  // where it is now, in own points
  Ref<Node> clone() const override;

 protected:
  void attached() override;
  void detached() override;
  void draw(Canvas&) override;
  Rect reach() const override;

 private:
  friend void dropFigures(bool);
  friend void openFigures(const std::vector<std::string>&);
  struct Data;
  double frame() const;  // frames since the movement began, over all its rounds
  void keepTime();       // before anything that changes how time runs
  void watch();          // only who has a listener is looked after in each step
  void tick();
  void tell(Event);
  Matrix toOwn() const;
  Ref<Data> data_;
  std::string name_, movement_;
  double began_ = 0, at_ = 0;
  int index_ = -1, watching_ = 0, rounds_ = 0;
  float speed_ = 1;
  bool half_ = false, loop_ = true, paused_ = false;
  std::function<void(Figure&, Event)> event_;
};
bool hasFigure(std::string_view name);
void openFigures(const std::vector<std::string>& names);  // their pictures on all cores at once, before a crowd comes
void dropFigures(bool used = false);                      // those that nobody plays; with `used`, all. How they move stays known
extern bool draw_figures;                                 // one switch for all

// Pictures one after another: "name_0", "name_1" ... of the loaded sheets.
Action frames(std::string_view prefix, int count, float seconds);  // one round, on a Sprite

// Small pictures that fly. The file tells how, res/particle/<name>.json; [from, to] is a value by chance, [a, b, c ...] what
// it passes through during a life:
//   picture "#light/star"    each_second 12, or burst 30 at once    seconds 0: goes on until stopMaking()    most 100
//   area [80, 80]    life [0.5, 1] seconds    speed [20, 40]    direction [0, 360] degrees, 0 is up    fall [0, -50] points a second, each second
//   turn [-90, 90] degrees a second    scale [0.5, 1]    grow [0, 1, 0]    opacity [0, 255, 0]    color ["#ffffff", "#ffd166"]    glow 1: adds light
//   tint ["#ff8a7a", "#7fd3ff"]: each has one of them by chance, all its life
class Particles : public Node {
 public:
  Particles() = default;
  explicit Particles(std::string_view name);
  ~Particles() override;
  void stopMaking();  // the last ones fly on
  void removeWhenDone(bool on) { remove_ = on; }
  void leaveBehind(bool on) { behind_ = on; }  // a moving emitter leaves a trail
  size_t count() const { return parts_.size(); }
  Ref<Node> clone() const override;

 protected:
  void attached() override;
  void detached() override;
  void draw(Canvas&) override;
  Rect reach() const override;

 private:
  struct Form;
  struct Part {
    Point at, way;  // in own points, or in the parent's with leaveBehind()
    float age, life, turn, spin, scale;
    Color tint;
  };
  void advance();
  void makeOne(float back);  // so many parts of this step ago
  std::vector<Part> parts_;
  std::shared_ptr<const Form> form_;
  std::string name_;
  Point last_;  // where it was in the step before
  double then_ = 0, age_ = 0;
  float due_ = 0;
  int polling_ = 0;
  bool making_ = true, remove_ = true, behind_ = false;
};

}  // namespace stage
