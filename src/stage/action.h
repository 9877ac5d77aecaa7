// What nodes do over time. An action is a plain value: chain it, keep it, run copies of it on many nodes.
//
//   node.run(moveBy({0, 40}, 0.3f).ease(backOut).then(fadeTo(0, 0.2f)).then(removeSelf()));
//
// A step hands on the time it had left, so a sequence keeps its pace; moves add their differences, so two on one node add up.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "stage/geometry.h"

namespace stage {

class Node;

struct Ease {
  enum Kind : uint8_t { linear, in, out, inOut, backIn, backOut, sineIn, sineOut, sineInOut, elasticOut, bounceOut } kind = linear;
  float rate = 2;
  float operator()(float part) const;
};
inline constexpr Ease backIn{Ease::backIn}, backOut{Ease::backOut}, sineIn{Ease::sineIn}, sineOut{Ease::sineOut}, sineInOut{Ease::sineInOut},
    elasticOut{Ease::elasticOut}, bounceOut{Ease::bounceOut};
constexpr Ease easeIn(float rate = 2) { return {Ease::in, rate}; }
constexpr Ease easeOut(float rate = 2) { return {Ease::out, rate}; }
constexpr Ease easeInOut(float rate = 2) { return {Ease::inOut, rate}; }

// One thing to do. Write a new kind by deriving from this, or from Timed in action.cpp's manner.
class Step {
 public:
  virtual ~Step() = default;
  virtual void start(Node&) {}
  virtual float run(Node&, float seconds) = 0;  // the time left over, or below 0 while it goes on
  virtual void ease(Ease) {}
  virtual std::unique_ptr<Step> clone() const = 0;
};

class Action {
 public:
  explicit Action(std::unique_ptr<Step> step) : step_(std::move(step)) {}
  Action(const Action& other) : step_(other.step_->clone()), tag_(other.tag_) {}
  Action(Action&&) noexcept = default;
  Action& operator=(Action other) noexcept {
    std::swap(step_, other.step_);
    tag_ = other.tag_;
    return *this;
  }

  Action then(Action next) &&;   // one after the other
  Action with(Action other) &&;  // both at once; ends with the longer
  Action times(int rounds) &&;
  Action forever() &&;   // a round that takes no time runs once a frame
  Action ease(Ease) &&;  // all timed steps so far
  Action tagged(int tag) && {
    tag_ = tag;
    return std::move(*this);
  }

 private:
  friend class Node;
  std::unique_ptr<Step> step_;
  int tag_ = 0;
};

Action moveBy(Point way, float seconds);
Action moveTo(Point target, float seconds);
Action curveBy(Point first, Point second, Point end, float seconds);  // cubic, control points seen from the start
Action curveTo(Point first, Point second, Point end, float seconds);  // the same in the parent's points
Action jumpBy(Point way, float height, int jumps, float seconds);
Action scaleTo(float scale, float seconds);
Action scaleTo(Point scale, float seconds);
Action rotateBy(float degrees, float seconds);
Action rotateTo(float degrees, float seconds);
Action fadeTo(float opacity, float seconds);  // 0 to 255
inline Action fadeIn(float seconds) { return fadeTo(255, seconds); }
inline Action fadeOut(float seconds) { return fadeTo(0, seconds); }
Action tintTo(Color, float seconds);
// Any number of a node, from what it is when the action starts.
Action numberTo(float to, float seconds, std::function<float(Node&)> read, std::function<void(Node&, float)> write);
Action tween(float seconds, std::function<void(Node&, float part)>);  // anything else that changes with time
Action wait(float seconds);
Action call(std::function<void()>);
Action show();
Action hide();
Action removeSelf();

void stepActions(float seconds);  // of all nodes on the stage; step() calls it
void finishActions(int tag);      // of all nodes, at once and to their end

}  // namespace stage
