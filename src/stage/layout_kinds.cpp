// What a layout may call its nodes.
#include "stage/bars.h"
#include "stage/edit.h"
#include "stage/figure.h"
#include "stage/list.h"
#include "stage/shape.h"
#include "stage/spec.h"

namespace stage {

using namespace spec;

namespace {

Ref<Node> sprite(const Spec& s) {
  auto made = make<Sprite>();
  made->setPicture(text(s, "picture"));
  made->setGrey(flag(s, "grey", false));
  return made;
}
// Covers its box, and spills over it where the two have other proportions; the anchor is the part that stays.
class Ground final : public Sprite {
  void draw(Canvas& canvas) override {
    const Size has = size(), whole = frame().size;
    // Has to come before the division: without a picture there are no proportions.
    if (!frame()) return;
    // The larger of the two ratios covers both ways. A picture of 400 by 400 in a box of 800 by
    // 600 has 2 and 1.5, and is drawn 800 by 800.
    const Size seen = whole * std::max(has.w / whole.w, has.h / whole.h);
    // What is too much lies on both sides according to the anchor: (600 - 800) * 0.5 starts it 100
    // below the box, and an anchor of 0 keeps its lower edge in place.
    canvas.picture(frame(), placed(), {(has.w - seen.w) * anchor().x, (has.h - seen.h) * anchor().y, seen.w, seen.h}, shade());
  }
};
Ref<Node> ground(const Spec& s) {
  auto made = make<Ground>();
  made->setPicture(text(s, "picture"));
  return made;
}
Ref<Node> label(const Spec& s) {
  auto made = make<Label>();
  if (has(s, "size")) made->setSize({1, 1});  // the layout gives it its box soon: until then there is nothing to measure
  dress(*made, s);
  // Wants exactly two lengths and a colour as text; anything else leaves the label without this
  // shadow.
  if (const Spec* v = has(s, "shadow"); v && v->is_array() && v->size() == 3 && (*v)[2].is_string())
    made->setShadow({length((*v)[0], 0), length((*v)[1], 0)}, stage::color((*v)[2].get<std::string>()));
  made->setText(text(s, "text"));
  return made;
}
Ref<Node> button(const Spec& s) {
  auto made = make<Button>();
  made->setPicture(text(s, "picture"), text(s, "pressed"), text(s, "off"));
  made->setTitle(text(s, "text"));
  dress(made->label(), s);
  // Only when it is said, so that otherwise the button decides by itself.
  if (has(s, "pressed_color")) made->setPressedTitle(color(s, "pressed_color", {}));
  made->setPressed(flag(s, "on", false));
  made->setEnabled(flag(s, "enabled", true));
  return made;
}
Ref<Node> plaque(const Spec& s) {
  auto made = make<Plaque>(text(s, "picture"));
  dress(made->label(), s);
  // The 40 and 0 hold only where the key is absent.
  const Point room = has(s, "room") ? pair(*has(s, "room"), {}) : Point{40, 0};
  made->setRoom({room.x, room.y});
  made->setText(text(s, "text"));
  return made;
}
// One function for two classes, which therefore need the same setters.
template <class T>
Ref<Node> bar(const Spec& s) {
  auto made = make<T>();
  made->setPicture(text(s, "picture"), text(s, "ground"));
  made->setInset(number(s, "inset", 0));
  made->setPercent(number(s, "percent", 0));
  return made;
}
Ref<Node> slider(const Spec& s) {
  auto made = make<Slider>();
  made->setPictures(text(s, "ground"), text(s, "picture"), text(s, "knob"));
  made->setPercent(number(s, "percent", 0));
  return made;
}
Ref<Node> digits(const Spec& s) {
  // Two calls, so that without "letters" the class's own default applies and not an empty text.
  auto made = has(s, "letters") ? make<Digits>(text(s, "picture"), text(s, "letters")) : make<Digits>(text(s, "picture"));
  made->setText(text(s, "text"));
  return made;
}
Ref<Node> edit(const Spec& s) {
  auto made = make<Edit>();
  dress(made->label(), s);
  if (has(s, "hint_color")) made->setHintColor(color(s, "hint_color", {}));
  made->setHint(text(s, "hint"));
  // A negative float can't be turned into a size_t in a defined way, so it is raised to 0 first,
  // which is also what a missing key gives.
  made->setMost(size_t(std::max(0.f, number(s, "most", 0))));
  made->setPassword(flag(s, "password", false));
  made->setText(text(s, "text"));
  return made;
}
Ref<Node> list(const Spec& s) {
  // Any other word, and none at all, means down.
  auto made = make<List>(text(s, "way") == "right" ? List::right : List::down);
  made->setMargin(number(s, "between", 0), number(s, "around", 0));
  // A `tall` may change the columns later, through place() in the loader.
  made->setColumns(int(number(s, "columns", 1)));
  made->setBounce(flag(s, "bounce", true));
  made->setInertia(flag(s, "inertia", true));
  made->setSnap(flag(s, "snap", false));
  made->setScrollable(flag(s, "scroll", true));
  return made;
}
Ref<Node> cover(const Spec& s) {
  auto made = make<Cover>(color(s, "color", {0, 0, 0, 180}));
  // Needs exactly four lengths; with fewer or more the cover stays closed.
  if (const Spec* hole = has(s, "hole"); hole && hole->is_array() && hole->size() == 4)
    made->setHole({length((*hole)[0], 0), length((*hole)[1], 0), length((*hole)[2], 0), length((*hole)[3], 0)}, number(s, "round", 12));
  return made;
}

// { "is": "figure", "figure": "Coder", "half": true, "play": "front_wave" }
Ref<Node> figure(const Spec& s) {
  auto made = make<Figure>(text(s, "figure"), flag(s, "half", false));
  if (has(s, "play")) made->play(text(s, "play"));
  return made;
}
// { "is": "frames", "frames": "motion/netbusy", "count": 12, "seconds": 0.8 }
Ref<Node> film(const Spec& s) {
  const std::string prefix = text(s, "frames");
  // Starts with the first picture, as "#motion/netbusy_0", so that the sprite has one before the
  // film runs.
  auto made = make<Sprite>("#" + prefix + "_0");
  // The count is held between 1 and 200, so that a slip in a layout gives neither an empty film
  // nor an endless search for pictures.
  made->run(frames(prefix, std::clamp(int(number(s, "count", 1)), 1, 200), number(s, "seconds", 1)).forever());
  return made;
}

// Here only to run the calls while the program starts; its value isn't used. Nothing in this file
// can be named from outside, so it must be linked in for these kinds to exist. The loader looks
// here before it looks for templates, so a new name hides a template that has it.
const bool added = [] {
  addKind("node", [](const Spec&) -> Ref<Node> { return make<Node>(); });
  addKind("panel", [](const Spec& s) -> Ref<Node> { return make<Panel>(color(s, "color", {0, 0, 0, 0})); });
  addKind("sprite", sprite);
  addKind("ground", ground);
  addKind("label", label);
  addKind("button", button);
  addKind("plaque", plaque);
  addKind("progress", bar<Bar>);
  addKind("radial", bar<Radial>);
  addKind("slider", slider);
  addKind("digits", digits);
  addKind("edit", edit);
  addKind("list", list);
  addKind("pages", [](const Spec&) -> Ref<Node> { return make<Pages>(); });
  addKind("cover", cover);
  addKind("figure", figure);
  addKind("particles", [](const Spec& s) -> Ref<Node> { return make<Particles>(text(s, "particles")); });
  addKind("frames", film);
  return true;
}();

}  // namespace

}  // namespace stage
