// Jointed figures, frame animations and particles: what moves by itself.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "stage/kinds.h"

namespace stage {

// A figure made of parts on joints, played by the name or number of a movement. Its data is read once and shared;
// dropFigures() lets go of it, and living figures go on.
class Figure : public Node {
 public:
  enum Event : uint8_t { started, completed, looped };
  Figure() = default;
  explicit Figure(std::string_view name, bool half = false);       // half: large, from the waist up
  bool play(std::string_view movement, bool loop = true);          // false, and logged, if there is none
  bool play(int movement, bool loop = true);                       // by its place in the list
  const std::string& movement() const { return movement_; }
  std::vector<std::string> movements() const;
  float seconds() const;                                           // of the movement at speed 1
  void setSpeed(float speed) { speed_ = speed; }
  void pause(bool on) { paused_ = on; }
  void onEvent(std::function<void(Figure&, Event)> listener) { event_ = std::move(listener); }
  Point joint(std::string_view part) const;                        // where it is now, in own points
  Ref<Node> clone() const override;
  struct Data;

 protected:
  void onEnter() override;
  void draw(Canvas&) override;
  Rect reach() const override;

 private:
  Ref<Counted> data_;
  std::string name_, movement_;
  int index_ = -1;
  float at_ = 0, speed_ = 1;
  bool half_ = false, loop_ = true, paused_ = false;
  std::function<void(Figure&, Event)> event_;
};
bool hasFigure(std::string_view name);
void dropFigures();
extern bool draw_figures;                                          // one switch for all

// Pictures one after another: "name_0", "name_1" ... of the loaded sheets.
Action frames(std::string_view prefix, int count, float seconds);  // one round, on a Sprite

// Small pictures that fly. The file tells how (res/particle/<name>.json).
class Particles : public Node {
 public:
  Particles() = default;
  explicit Particles(std::string_view name);
  void stopMaking();                                               // the last ones fly on
  void removeWhenDone(bool on) { remove_ = on; }
  void leaveBehind(bool on) { behind_ = on; }                      // a moving emitter leaves a trail
  size_t count() const { return parts_.size(); }
  Ref<Node> clone() const override;

 protected:
  void onEnter() override;
  void draw(Canvas&) override;
  Rect reach() const override;

 private:
  struct Part;
  struct Form;
  void advance(float seconds);
  std::vector<Part> parts_;
  std::shared_ptr<const Form> form_;
  std::string name_;
  float age_ = 0, due_ = 0;
  bool making_ = true, remove_ = true, behind_ = false;
};

}  // namespace stage
