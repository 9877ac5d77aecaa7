/*
 * Measures, draws and copies the everyday nodes. A label's setters mark its layout stale and
 * laid() makes it anew, so whatever measures, draws or hit-tests text goes through laid() first. A
 * button turns its state into the look of two child nodes, a face and a title, each time show()
 * runs. A plaque takes its size from the label it holds and looks again before it draws. The
 * clones copy their own fields around copyTo(), and those with parts then find them again by name.
 */
#include "stage/kinds.h"

#include "stage/fingers.h"

namespace stage {

// ---- Panel ----

void Panel::draw(Canvas& canvas) {
  if (fill_.a) canvas.quad(*white().sheet, placed(), {0, 0, size().w, size().h}, white().uv, shade() * shadeOf(fill_));
}
Ref<Node> Panel::clone() const {
  auto made = make<Panel>(fill_);
  copyTo(*made);
  return made;
}

// ---- Sprite ----

void Sprite::setPicture(std::string_view name) {
  // A name whose frame came out empty is looked up again when it is set once more; one that has
  // its frame is not.
  if (name_ == name && (frame_ || name.empty())) return;
  name_ = name;
  setFrame(name.empty() ? Frame{} : stage::picture(name));
}
void Sprite::setFrame(const Frame& frame) {
  frame_ = frame;
  shown_ = grey_ ? stage::grey(frame_) : frame_;
  // Goes past the sprite's own setSize(), which would mark the size as given and keep the next
  // picture from changing it.
  if (frame_ && !sized_) Node::setSize(frame_.size);
}
void Sprite::setSize(Size size) {
  // An empty size lifts the mark again: the node has no extent until the next frame brings one.
  sized_ = size != Size{};
  Node::setSize(size);
}
void Sprite::setGrey(bool on) {
  if (grey_ == on) return;
  grey_ = on;
  shown_ = grey_ ? stage::grey(frame_) : frame_;
}
void Sprite::draw(Canvas& canvas) {
  if (!shown_) return;
  const Size has = size();
  if (shown_.cap > 0 && has != shown_.size) return canvas.nine(shown_, placed(), has, shade());
  // The smaller of the two ratios keeps the whole picture inside. One of 100 x 50 in a box of 300
  // x 100 has ratios 3 and 2, so it is drawn 200 x 100 and starts at x = 50.
  const Size seen = shown_.size * std::min(has.w / shown_.size.w, has.h / shown_.size.h);
  canvas.picture(shown_, placed(), {(has.w - seen.w) / 2, (has.h - seen.h) / 2, seen.w, seen.h}, shade());
}
Ref<Node> Sprite::clone() const {
  auto made = make<Sprite>();
  made->name_ = name_;
  made->grey_ = grey_;
  made->frame_ = frame_;
  made->shown_ = shown_;
  copyTo(*made);
  // Set after copyTo(), so that it is the original's value whatever happened to the size there.
  made->sized_ = sized_;
  return made;
}

// ---- Label ----

Label::Label(std::string_view text, float size, Color color) {
  look_.size = size;
  look_.color = color;
  setText(text);
}
// A box that follows its text is measured at once, so size() is right straight after a setter. A
// fixed one is laid out only when somebody asks.
void Label::changed() {
  stale_ = true;
  if (!fixed_) Node::setSize(laid().size);
}
void Label::setText(std::string_view text) {
  // With runs the same letters may have other looks, so they are laid out again as plain text.
  if (look_.text == text && runs_.empty()) return;
  look_.text = text;
  runs_.clear();
  wrap_ = 0;
  changed();
}
void Label::setRuns(std::vector<Run> runs, float width) {
  runs_ = std::move(runs);
  look_.text.clear();
  for (const Run& run : runs_) look_.text += run.text;
  wrap_ = width;
  changed();
}
void Label::setFont(float size) {
  if (size == look_.size) return;
  look_.size = size;
  changed();
}
void Label::setTextColor(Color color) {
  if (color == look_.color) return;
  look_.color = color;
  stale_ = true;
}
void Label::setOutline(Outline outline) {
  if (outline == look_.outline) return;
  // Has to come before look_.outline is overwritten: a run counts as following the label if its
  // rim equals the label's old one.
  for (Run& run : runs_)  // those that have no rim of their own
    if (run.outline == look_.outline) run.outline = outline;
  look_.outline = outline;
  stale_ = true;
}
void Label::setInk(std::optional<Color> ink) {
  if (ink == ink_) return;
  ink_ = ink;
  stale_ = true;
}
void Label::setShadow(Point away, Color color) {
  shadow_ = away;
  shadow_color_ = color;
  // The shadow doesn't move a letter, but going stale makes laid() reset drawn_, and so draw()
  // records again.
  stale_ = true;
}
void Label::setAlign(Align across, Align up) {
  across_ = across;
  up_ = up;
  stale_ = true;
}
void Label::setSize(Size size) {
  fixed_ = size.w > 0 || size.h > 0;
  Node::setSize(size);
  changed();
}
void Label::fitText() {
  fixed_ = false;
  changed();
}
void Label::setLines(int most) {
  lines_ = most;
  changed();
}

// Const for its callers, though it renews the mutable results: laid_, shrink_ and written_ belong
// together and are set here. It runs again when a setter made it stale or when textGeneration()
// has moved on.
const Text& Label::laid() const {
  if (!stale_ && laid_.made == textGeneration()) return laid_;
  stale_ = false;
  drawn_ = {};
  shrink_ = 1;
  // Text in a box too low for a second line shrinks to fit; in a higher one it wraps, and shrinks if that isn't enough
  // or would break a word.
  const bool one = lines_ == 1 || (fixed_ && lines_ == 0 && size().h < look_.size * 2.3f && !wrap_);
  // A width of 0 means no wrapping. At font size 24 the limit for one line is 24 * 2.3 = 55.2: a
  // box 50 high keeps one line, one 60 high wraps at its own width.
  float width = wrap_ > 0 ? wrap_ : fixed_ && !one ? size().w : 0;
  if (fixed_ && size().w > 0) width = std::min(width, size().w);  // the box may have become narrower since
  std::span<const Run> runs = runs_.empty() ? std::span(&look_, 1) : std::span<const Run>(runs_);
  // Stands outside the block because runs points into it until the last layOut().
  std::vector<Run> inked;
  if (ink_) {
    inked.assign(runs.begin(), runs.end());
    for (Run& run : inked) {
      run.color = *ink_;
      run.outline = {};
    }
    runs = inked;
  }
  laid_ = layOut(runs, width, across_);
  written_ = look_.size;
  if (!fixed_ || size().w <= 0) return laid_;
  const auto lay = [&](float size) {  // all runs so much smaller
    written_ = size;
    // Measured against the font's size and applied to the untouched runs, so repeated steps don't
    // add up their rounding.
    const float part = size / look_.size;
    std::vector<Run> smaller(runs.begin(), runs.end());
    for (Run& run : smaller) {
      run.size *= part;
      run.line *= part;
      run.outline.width *= part;
    }
    laid_ = layOut(smaller, width, across_);
  };
  if (one) {
    // Text 300 wide at size 24 in a box of 200 is laid out again at 24 * 200 / 300 = 16.
    if (laid_.size.w > size().w) lay(look_.size * size().w / laid_.size.w);  // in letters of that size, not in large ones drawn small
    // Letters of the smaller size may still come out a little too wide; the rest is scaled when
    // drawn. The 1 keeps an empty text from dividing by zero.
    shrink_ = std::min(1.f, size().w / std::max(1.f, laid_.size.w));
    written_ *= shrink_;
    return laid_;
  }
  while (laid_.broken && written_ > look_.size * 0.6f) lay(written_ - 1);
  // From 24 the loop above ends at 14, the first size not above 0.6 * 24 = 14.4. If a word still
  // breaks there, the smaller letters gained nothing, and the height is tried from the full size.
  if (laid_.broken) lay(look_.size);  // nobody's word: it may be cut
  while (size().h > 0 && laid_.size.h > size().h && written_ > 10) lay(written_ - 1);
  // At size 10 or below the shrinking ends, even if the text is still higher than its box.
  return laid_;
}
float Label::written() const {
  laid();
  return written_;
}

Point Label::corner() const {
  if (!fixed_) return {};
  // The room left over is shared out by alignment: text 120 wide in the middle of a box of 200
  // starts at 40.
  const Size text = laid().size * shrink_;
  const auto part = [](Align a) { return a == Align::left ? 0.f : a == Align::middle ? 0.5f : 1.f; };
  return {(size().w - text.w) * part(across_), (size().h - text.h) * part(up_)};
}

int Label::runAt(Point local) const {
  // Turns the point back into the layout's own measures, undoing what draw() does with corner and
  // shrink_.
  const Point at = (local - corner()) * (1 / shrink_);
  for (const auto& [place, id] : laid().places)
    if (place.holds(at)) return id;
  return 0;
}

void Label::draw(Canvas& canvas) {
  // Comes before the comparison, because a new layout empties drawn_ and so forces a new
  // recording.
  const Text& text = laid();
  const Drawn now{placed(), shade(), canvas.pixel({}).y, canvas.scale()};
  if (!(now == drawn_)) {
    drawn_ = now;
    record_.vertices.clear();
    record_.stretches.clear();
    canvas.record(&record_);
    draw(canvas, text);
    canvas.record(nullptr);
  }
  canvas.play(record_);
}

void Label::draw(Canvas& canvas, const Text& text) const {
  const Point start = corner();
  Matrix place = placed() * Matrix{{shrink_, 0}, {0, shrink_}, {start.x, start.y}};
  if (place.x[1] == 0 && place.y[0] == 0) {  // on whole pixels the letters are sharp
    // At a canvas scale of 2 an origin of 10.3 becomes 20.6, then 21 pixels, which is 10.5. Turned
    // text is left where it is.
    place.origin = Pair{std::round(place.origin[0] * canvas.scale()), std::round(place.origin[1] * canvas.scale())} / canvas.scale();
  }
  if (shadow_color_.a)
    for (const auto* pieces : {&text.under, &text.over})
      for (const auto& piece : *pieces)
        canvas.picture(piece.frame, place * Matrix{.origin = {shadow_.x, shadow_.y}}, piece.box, Shade{1, 1, 1, shade().a} * shadeOf(shadow_color_));
  // All lower pieces go before the upper ones, so that none of them covers a neighbour's upper
  // piece.
  for (const auto& piece : text.under) canvas.picture(piece.frame, place, piece.box, shade() * shadeOf(piece.color));
  for (const auto& piece : text.over) canvas.picture(piece.frame, place, piece.box, shade() * shadeOf(piece.color));
}

Ref<Node> Label::clone() const {
  auto made = make<Label>();
  made->look_ = look_;
  made->runs_ = runs_;
  made->wrap_ = wrap_;
  made->lines_ = lines_;
  made->across_ = across_;
  made->up_ = up_;
  made->shadow_ = shadow_;
  made->shadow_color_ = shadow_color_;
  made->ink_ = ink_;
  copyTo(*made);
  made->fixed_ = fixed_;
  made->stale_ = true;
  return made;
}

// ---- Button ----

Button::Button() : face_(make<Sprite>()), title_(make<Label>("", 28)) {
  face_->setName("face");
  title_->setName("title");
  add(face_, -1);
  add(title_);
  reachChanged();
}
Button::Button(std::string_view picture, std::string_view title) : Button() {
  setPicture(picture);
  setTitle(title);
}
void Button::setPicture(std::string_view normal, std::string_view pressed, std::string_view off) {
  normal_ = normal;
  pressed_picture_ = pressed;
  off_ = off;
  show();
  // Works only after show(), which gives the face its picture and with it a size. A button that
  // already has a size keeps it.
  if (size() == Size{}) setSize(face_->size());
}
void Button::show() {
  const bool grey = isGrey();
  const std::string& name = grey && !off_.empty() ? off_ : pressed_ && !pressed_picture_.empty() ? pressed_picture_ : normal_;
  face_->setPicture(name);
  face_->setGrey(grey && off_.empty());
  ink();
  // normal_title_ is filled just while the pressed look shows, so it also tells whether the swap
  // is already done. Without this a second show() would save the pressed colour as the normal one.
  if (!pressed_title_ || pressed_ == bool(normal_title_)) return;
  if (pressed_) {
    normal_title_ = {title_->textColor(), title_->outline()};
    title_->setTextColor(*pressed_title_);
    title_->setOutline({});
  } else {
    title_->setTextColor(normal_title_->color);
    title_->setOutline(normal_title_->outline);
    normal_title_.reset();
  }
}
// Dark on light grey, at 5 : 1. What stands on a picture without a grey one of its own keeps its colour.
void Button::ink() {
  constexpr Color dark{88, 42, 14};
  const bool grey = isGrey();
  // A label added later gets its ink with the next show() or attached().
  for (const auto& child : children()) {
    auto* label = dynamic_cast<Label*>(child.get());
    if (label && (label == title_.get() || !off_.empty())) label->setInk(grey ? std::optional(dark) : std::nullopt);
  }
}
void Button::setPressedTitle(Color color) {
  pressed_title_ = color;
  show();
}
Rect Button::reach() const {
  // With 72 points of finger_room a button of 40 x 100 gets 16 more on the left and right and
  // nothing above or below.
  const float x = std::max(0.f, finger_room - size().w) / 2, y = std::max(0.f, finger_room - size().h) / 2;
  return {-x, -y, size().w + 2 * x, size().h + 2 * y};
}
void Button::setTitle(std::string_view title) { title_->setText(title); }
void Button::setEnabled(bool on) {
  enabled_ = on;
  setTouchable(on);
  show();
}
void Button::setGrey(bool on) {
  grey_ = on;
  show();
}
void Button::setPressed(bool on) {
  pressed_ = on;
  show();
}
void Button::setSize(Size size) {
  Node::setSize(size);
  face_->setSize(size);
  face_->setPosition(centre());
  // At least 1, since laid() doesn't shrink text in a box without a width.
  title_->setSize({std::max(1.f, size.w - 16), size.h});
  title_->setLines(1);
  title_->setPosition(centre() + Point{0, size.h / 24});  // the lower edge is the button's lip
}
Ref<Node> Button::clone() const {
  auto made = make<Button>();
  made->normal_ = normal_;
  made->pressed_picture_ = pressed_picture_;
  made->off_ = off_;
  made->enabled_ = enabled_;
  made->grey_ = grey_;
  made->pressed_ = pressed_;
  // Goes along with pressed_, so that a copy made while pressed finds its normal title again on
  // release.
  made->normal_title_ = normal_title_;
  made->pressed_title_ = pressed_title_;
  copyTo(*made);
  made->face_ = made->child<Sprite>("face");
  made->title_ = made->child<Label>("title");
  return made;
}

// ---- Plaque ----

Plaque::Plaque(std::string_view picture, std::string_view text) : Sprite(picture), label_(make<Label>(text)), least_(size()) {
  label_->setName("text");
  add(label_);
  fit();
}
void Plaque::setRoom(Size around) {
  around_ = around;
  fit();
}
void Plaque::setSize(Size least) {
  least_ = least;
  fit();
}
void Plaque::fit() {
  seen_ = label_->size();
  const auto side = [](float text, float around, float least) { return around > 0 ? std::max(text + around, least) : least; };
  // The sprite's setSize(), not the plaque's own, which would take the result for the least size
  // and call fit() again without end. With 40 around, text 100 wide and a least width of 120 give
  // 140.
  Sprite::setSize({side(seen_.w, around_.w, least_.w), side(seen_.h, around_.h, least_.h)});
  label_->setPosition(centre() + Point{0, size().h / 24});
}
void Plaque::draw(Canvas& canvas) {
  // The label can be changed through label() without the plaque hearing of it.
  if (label_->size() != seen_) {
    fit();
    world();  // it has another width, and is drawn by that in this very frame
  }
  Sprite::draw(canvas);
}
Ref<Node> Plaque::clone() const {
  auto made = make<Plaque>(picture());
  made->around_ = around_;
  made->setGrey(isGrey());
  copyTo(*made);
  made->label_ = made->child<Label>("text");
  // Last, because fit() has to measure the copied label, and least_ must be the original's least
  // size, not the grown one.
  made->setSize(least_);
  return made;
}

}  // namespace stage
