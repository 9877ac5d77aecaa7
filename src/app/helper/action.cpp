/*
 * Builds the movements from small actions chained with then and with, and runs them on the node.
 * The effects start and return at once; the motion goes on by itself. Numbers share one engine,
 * roll, which calls a text function for each value to show; rollNum and rollNumMark differ in that
 * function. Rolls and bar changes carry tags, so a new one stops the one before it.
 */
#include "app/helper/action.h"

#include <fmt/format.h>

#include <cmath>

#include "app/component/rich_text.h"
#include "app/config/layers.h"
#include "app/helper/mystring.h"
#include "app/system/node_ext.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::action {

// ---- Windows ----

float panelScaleIn(Node& node, std::optional<Point> from) {
  // Read before the scale is set to 0, or the window would have nothing to grow back to.
  const Point full = node.scale();
  node.setScale(0);
  if (from) {
    node.setPosition(*from);
    node.run(moveTo(view().centre(), 0.2f).tagged(ARRIVE_ACTION_TAG));
  }
  node.run(scaleTo(full, 0.2f).tagged(ARRIVE_ACTION_TAG));
  return 0.2f;
}
float panelScaleOut(Node& node, std::optional<Point> to) {
  if (to) node.run(moveTo(*to, 0.2f));
  node.run(scaleTo(0, 0.2f));
  return 0.2f;
}

// ---- Small effects ----

void scalePop(Node& node) {
  // Ends at scale 1, whatever the scale was before.
  node.setScale(0.7f);
  node.run(scaleTo(1, 0.2f).ease(backOut));
}
void bigToSmall(Node& node) {
  node.setScale(3);
  node.setVisible(true);
  node.run(scaleTo(1, 0.1f));
}

// Each swing goes out and back, so the node ends where it began. Halving in whole numbers makes
// them die away: 8 gives -8 up and down, 12 sideways, -6, 3 and -1; the sixth, now 0, is left out.
void shakeNode(Node& node, float amplitude) {
  const int a = int(amplitude), h = a / 2, q = a / 4, e = a / 8, s = a / 16;
  const auto swing = [](int dx, int dy, float time) {
    const Point way{float(dx), float(dy)};
    return moveBy(way, time).then(moveBy(way * -1, time));
  };
  Action all = swing(0, -a, 0.03f).then(swing(a + h, 0, 0.02f)).then(swing(0, -h - q, 0.02f));
  if (q > 0) all = std::move(all).then(swing(q + e, 0, 0.02f));
  if (e > 0) all = std::move(all).then(swing(0, -e - s, 0.02f));
  if (s > 0) all = std::move(all).then(swing(s, 0, 0.02f));
  node.run(std::move(all));
}
void shakeNodeScale(Node& node) {
  const Point full = node.scale();
  // Each beat returns to the full scale, and the dips get smaller and shorter: 0.3 seconds in all.
  const auto beat = [full](float to, float time) { return scaleTo(full * to, time).then(scaleTo(full, time)); };
  node.run(beat(0.85f, 0.07f).then(beat(0.9f, 0.05f)).then(beat(0.95f, 0.03f)));
}

// Every round ends where it started, so repeating it doesn't make the node drift.
Action createMoveBackAction(float dx, float dy, float seconds, int count) {
  Action round = moveBy({dx, dy}, seconds).then(moveBy({-dx, -dy}, seconds));
  return count > 0 ? std::move(round).times(count) : std::move(round).forever();
}

Ref<Particles> addStarEffect(Node& node, std::string_view name) {
  const auto stars = make<Particles>("comm_star_light");
  stars->setName(name);
  stars->setPosition(node.centre());
  node.add(stars);
  return stars;
}

// The node is left invisible at the end.
void runBlink(Node& node, float in, float out) {
  node.setOpacity(0);
  node.run(fadeIn(in).then(fadeOut(out)));
}
// The copy is a child at the node's centre, so the node itself keeps its scale and opacity. With a
// period of 0.5 one round takes 2.25 seconds.
Ref<Node> blinkScale(Node& node, float period, std::string_view name) {
  const auto copy = node.clone();
  copy->setName(name);
  copy->setPosition(node.centre());
  const float half = period / 2;
  copy->run(
      scaleTo(1.2f, half).with(fadeTo(80, half)).then(scaleTo(1, half)).then(fadeIn(half)).then(wait(0.5f)).then(fadeOut(period)).then(wait(0.5f)).forever());
  node.add(copy);
  return copy;
}

// ---- Numbers ----
namespace {

// Two tags, so that stopping a number doesn't stop a bar's change, nor the other way round.
constexpr int steps = 100, roll_tag = 99977, percent_tag = 99976;

// Digits ignore rich; a node of another kind is left alone.
void write(Node& node, const std::string& text, bool rich) {
  if (auto* digits = dynamic_cast<Digits*>(&node))
    digits->setText(text);
  else if (auto* label = dynamic_cast<Label*>(&node))
    rich ? setRich(*label, text) : label->setText(text);
}

// Counts in a hundred steps; several fall due in one frame, and only the last of them is written.
void roll(Node& node, double from, double to, const Roll& how, std::function<std::string(double)> text) {
  // Otherwise an earlier roll would go on writing its own numbers in between.
  node.stop(roll_tag);
  write(node, how.prefix + text(from), how.rich);
  if (from == to) return;
  node.run(tween(how.time, [=, shown = 0](Node& self, float part) mutable {
             // The small addition keeps a product just under a whole number, such as 28.99999,
             // from falling back a step. From a part of 1 on it is the last step.
             const int step = part >= 1 ? steps : int(part * steps + 1e-3f);
             if (step == shown) return;
             shown = step;
             // From 0 to 250, step 50 shows 125. The last step takes the target itself, free of
             // rounding.
             write(self, how.prefix + text(step == steps ? to : from + (to - from) * step / steps), how.rich);
           }).tagged(roll_tag));
}

}  // namespace

void rollNum(Node& label, int64_t from, int64_t to, const Roll& how) {
  const auto text = dynamic_cast<Digits*>(&label) ? [](int64_t number) { return std::to_string(number); } : mystring::grouped;
  // From 0 to 5, step 10 is 0.5 and shows 1; from 5 to 0 it is 4.5 and shows 4. The 1e-9 stops a
  // rounding error from pushing 3 on to 4. At the end the whole number is returned, as a double
  // can't hold every large one exactly.
  roll(label, double(from), double(to), how, [=](double now) {
    // On the way it is always a step ahead, up or down, and never beyond the end.
    return text(now == double(to) ? to : int64_t(to > from ? std::ceil(now - 1e-9) : std::floor(now + 1e-9)));
  });
}
void rollNumMark(Node& label, double from, double to, const Roll& how) {
  // The target decides for the whole way: towards 7 a value of 4.5 shows as 4, towards 7.5 it
  // keeps its decimal.
  const bool whole = to == std::floor(to);
  roll(label, from, to, how, [whole](double now) { return whole ? std::to_string(int64_t(now)) : fmt::format("{:.1f}", now); });
}

// With equal ends nothing happens: the bar isn't set and done isn't called. Otherwise done runs
// after the last step.
void changePercent(Bar& bar, float from, float to, float time, std::function<void()> done) {
  if (from == to) return;
  bar.stop(percent_tag);
  bar.setPercent(from);
  Action change = tween(time, [=](Node& self, float part) { static_cast<Bar&>(self).setPercent(std::clamp(from + (to - from) * part, 0.f, 100.f)); });
  if (done) change = std::move(change).then(call(std::move(done)));
  bar.run(std::move(change).tagged(percent_tag));
}

void popValue(Node& node, int64_t value, Side side) {
  const auto label = make<RichText>("<eg>+" + mystring::grouped(value), RichLook{.font = 18, .outline = {COLOR_STROKE, 2}});
  // Half its width and a gap of 5: a label 40 wide is set at -25 on the left.
  const float half = label->size().w / 2 + 5;
  label->setPosition(side == Side::left ? -half : side == Side::right ? node.size().w + half : node.size().w / 2, node.size().h / 2);
  node.add(label, layer::on_top);
  // The fade ends with the rise, after 0.5 seconds; then the label removes itself, so callers have
  // nothing to clear away.
  label->run(moveBy({0, 20}, 0.5f).with(wait(0.3f).then(fadeOut(0.2f))).then(removeSelf()));
}

}  // namespace helper::action
