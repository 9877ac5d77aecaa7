/*
 * Draws an amount as part of a picture, and turns a drag into an amount. The percentage is clamped
 * and kept in Bar; the slider holds no copy but reads it back from its bar. A touch sets the
 * percentage, which moves bar and knob, before the listener hears of it. Numbers are drawn by
 * cutting glyphs out of one sheet.
 */
#include "stage/bars.h"

#include <cmath>

namespace stage {

// ---- Bar ----

Bar::Bar(std::string_view picture, std::string_view ground) { setPicture(picture, ground); }
void Bar::setPicture(std::string_view picture, std::string_view ground) {
  fill_ = picture.empty() ? Frame{} : stage::picture(picture);
  ground_ = ground.empty() ? Frame{} : stage::picture(ground);
  // A size that was set before stays when the pictures change.
  if (size() == Size{}) setSize(ground_ ? ground_.size : fill_.size);
}
// std::clamp would let NaN through. Infinity counts as 0 too, not as 100.
void Bar::setPercent(float percent) { percent_ = std::isfinite(percent) ? std::clamp(percent, 0.f, 100.f) : 0; }

void Bar::draw(Canvas& canvas) {
  if (ground_) canvas.nine(ground_, placed(), size(), shade());
  if (!fill_ || percent_ <= 0) return;
  const Size room{size().w - 2 * inset_, size().h - 2 * inset_};
  const Matrix place = placed() * Matrix{.origin = {inset_, inset_}};
  // The filling is at least as wide as it is high, so that its ends keep their shape: in a room of
  // 200 by 20, 5 percent would be 10 wide and is drawn 20 wide.
  if (fill_.cap > 0) return canvas.nine(fill_, place, {std::min(room.w, std::max(room.h, room.w * percent_ / 100)), room.h}, shade());
  const float part = percent_ / 100;
  canvas.quad(*fill_.sheet, place, {0, 0, room.w * part, room.h}, {fill_.uv.x, fill_.uv.y, fill_.uv.w * part, fill_.uv.h}, shade());
}
Ref<Node> Bar::clone() const { return copiedTo(make<Bar>()); }
Ref<Node> Bar::copiedTo(const Ref<Bar>& made) const {
  made->ground_ = ground_;
  made->fill_ = fill_;
  made->percent_ = percent_;
  made->inset_ = inset_;
  copyTo(*made);
  return made;
}

Action percentTo(float percent, float seconds) {
  return numberTo(
      percent, seconds, [](Node& node) { return dynamic_cast<Bar&>(node).percent(); }, [](Node& node, float now) { dynamic_cast<Bar&>(node).setPercent(now); });
}

// ---- Radial ----

void Radial::draw(Canvas& canvas) {
  if (ground_) canvas.picture(ground_, placed(), {0, 0, size().w, size().h}, shade());
  if (!fill_ || percent_ <= 0) return;
  if (percent_ >= 100) return canvas.picture(fill_, placed(), {inset_, inset_, size().w - 2 * inset_, size().h - 2 * inset_}, shade());
  // A fan about the middle, with a ray to each corner that the slice passes.
  const float w = size().w / 2 - inset_, h = size().h / 2 - inset_, whole = 6.2831853f, end = whole * percent_ / 100, corner = std::atan2(w, h);
  const SDL_Color color = Canvas::blend(shade());
  // `at` counts from the middle with y up, while v runs down the texture, hence 1 - y. The middle
  // itself gives u = v = 0.5.
  const auto vertex = [&](Point at) {
    const float u = (at.x / w + 1) / 2, v = (1 - at.y / h) / 2;
    return SDL_Vertex{canvas.pixel(placed()(centre() + at)), color, {fill_.uv.x + fill_.uv.w * u, fill_.uv.y + fill_.uv.h * v}};
  };
  // Angles begin at the top and go clockwise, so sin gives x and cos gives y. The ray ends at the
  // side it meets first; 1e-6 avoids a division by zero along an axis.
  const auto onEdge = [&](float angle) {
    const float sin = std::sin(angle), cos = std::cos(angle), far = std::min(w / std::max(1e-6f, std::abs(sin)), h / std::max(1e-6f, std::abs(cos)));
    return vertex({sin * far, cos * far});
  };
  std::vector<SDL_Vertex> fan;
  float from = 0;
  // In a square the stops are 45, 135, 225, 315 and 360 degrees. At 50 percent the triangles span
  // 0 to 45, 45 to 135 and 135 to 180, each along one straight side.
  for (const float next : {corner, whole / 2 - corner, whole / 2 + corner, whole - corner, whole}) {
    const float to = std::min(next, end);
    fan.insert(fan.end(), {vertex({}), onEdge(from), onEdge(to)});
    if (to == end) break;
    from = to;
  }
  canvas.triangles(*fill_.sheet, fan.data(), int(fan.size()));
}
Ref<Node> Radial::clone() const { return copiedTo(make<Radial>()); }

// ---- Slider ----

Slider::Slider() : bar_(make<Bar>()), knob_(make<Sprite>()) {
  bar_->setName("bar");
  knob_->setName("knob");
  add(bar_);
  add(knob_);
  holdTouch(true);
  // The knob's middle follows the finger: with a width of 200 and a knob of 40, a touch at 100
  // gives (100 - 20) / 160, or 50 percent.
  onTouch([this](Node&, const Touch& touch) {
    const float room = size().w - knob_->size().w;
    if (room > 0) setPercent((toLocal(touch.at).x - knob_->size().w / 2) / room * 100);
    // The listener may let go of the slider or set another listener, so both are held during the
    // call.
    const Ref<Node> keep(this);
    const Event event = touch.phase == Touch::began ? pressed : touch.phase == Touch::moved ? moved : touch.lifted ? released : cancelled;
    if (const auto listener = change_) listener(*this, event);
  });
}
void Slider::setPictures(std::string_view ground, std::string_view fill, std::string_view knob) {
  bar_->setPicture(fill, ground);
  knob_->setPicture(knob);
  // Even an unchanged size is set again, as a new knob may have another width and so another way
  // to travel.
  if (size() == Size{})
    setSize({200, knob_->size().h});
  else
    setSize(size());
}
void Slider::setPercent(float percent) {
  bar_->setPercent(percent);
  knob_->setPosition(knob_->size().w / 2 + (size().w - knob_->size().w) * bar_->percent() / 100, size().h / 2);
}
void Slider::setSize(Size size) {
  Node::setSize(size);
  bar_->setSize({size.w, std::min(size.h, 20.f)});
  bar_->setInset(3);
  bar_->setPosition(centre());
  setPercent(percent());
}
Ref<Node> Slider::clone() const {
  auto made = make<Slider>();
  copyTo(*made);
  // Looked up by the names that the constructor gave, so those must stay the same in both places.
  made->bar_ = made->child<Bar>("bar");
  made->knob_ = made->child<Sprite>("knob");
  return made;
}

// ---- Digits ----

Digits::Digits(std::string_view picture, std::string_view letters) { setPicture(picture, letters); }
void Digits::setPicture(std::string_view picture, std::string_view letters) {
  sheet_ = stage::picture(picture);
  letters_ = letters;
  // Set again because the glyph width may have changed; the copy keeps text_ from being assigned
  // from itself.
  setText(std::string(text_));
}
void Digits::setText(std::string_view text) {
  text_ = text;
  // A sheet 120 wide with 12 letters has glyphs of 10, so "42" is 20 wide. The 1 avoids a division
  // by zero.
  setSize({sheet_.size.w / float(std::max<size_t>(1, letters_.size())) * float(text_.size()), sheet_.size.h});
}
void Digits::draw(Canvas& canvas) {
  if (!sheet_ || letters_.empty()) return;
  const float count = float(letters_.size()), wide = sheet_.size.w / count;
  // A character missing from `letters` leaves a gap one glyph wide.
  for (size_t i = 0; i < text_.size(); ++i)
    if (const auto at = letters_.find(text_[i]); at != letters_.npos)
      canvas.quad(*sheet_.sheet, placed(), {wide * float(i), 0, wide, sheet_.size.h},
                  {sheet_.uv.x + sheet_.uv.w * float(at) / count, sheet_.uv.y, sheet_.uv.w / count, sheet_.uv.h}, shade());
}
Ref<Node> Digits::clone() const {
  auto made = make<Digits>();
  made->sheet_ = sheet_;
  made->letters_ = letters_;
  made->text_ = text_;
  copyTo(*made);
  return made;
}

}  // namespace stage
