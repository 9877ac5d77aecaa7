// Things that show or set an amount.
#pragma once

#include <functional>

#include "stage/kinds.h"

namespace stage {

// A picture of which a part is shown: from the left, or as a slice of a circle from the top, clockwise.
// A bar with a cap is a nine-slice that grows; without one it is uncovered.
class Bar : public Node {
 public:
  Bar() = default;
  explicit Bar(std::string_view picture, std::string_view ground = "");
  void setPicture(std::string_view picture, std::string_view ground = "");
  void setPercent(float percent);  // 0 to 100
  float percent() const { return percent_; }
  void setInset(float points) { inset_ = points; }  // of the filling within the ground
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;
  Ref<Node> copiedTo(const Ref<Bar>& made) const;
  Frame ground_, fill_;
  float percent_ = 0, inset_ = 0;
};
Action percentTo(float percent, float seconds);  // for any Bar

class Radial : public Bar {
 public:
  using Bar::Bar;
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;
};

// A bar with a knob to drag.
class Slider : public Node {
 public:
  enum Event : uint8_t { pressed, moved, released, cancelled };
  Slider();
  void setPictures(std::string_view ground, std::string_view fill, std::string_view knob);
  void setPercent(float percent);
  float percent() const { return bar_->percent(); }
  void onChange(std::function<void(Slider&, Event)> listener) { change_ = std::move(listener); }
  void setSize(Size) override;
  Ref<Node> clone() const override;

 private:
  Ref<Bar> bar_;
  Ref<Sprite> knob_;
  std::function<void(Slider&, Event)> change_;
};

// Digits cut from one picture of equally wide glyphs, in the order of `letters`.
class Digits : public Node {
 public:
  Digits() = default;
  Digits(std::string_view picture, std::string_view letters = "-+0123456789");
  void setPicture(std::string_view picture, std::string_view letters);
  void setText(std::string_view text);
  const std::string& text() const { return text_; }
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;

 private:
  Frame sheet_;
  std::string letters_, text_;
};

}  // namespace stage
