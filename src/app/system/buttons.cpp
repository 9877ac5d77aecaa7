// How a button feels: it gives way under the finger, clicks, and takes one tap at a time.
#include <optional>

#include "app/app.h"
#include "app/system/calm.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr int press_tag = -99998;

double milliseconds() { return now() * 1000; }

// From the first touch to the end of the bounce.
struct Press {
  std::optional<Point> scale;  // before it
  std::optional<double> last;  // accepted tap on this widget
  double since = 0;
  bool held = false, unheard = false;
};

// The second of two quick taps on one spot isn't meant for what the first has brought there.
struct Tap {
  double time = -1e9;
  Point at;
  Weak<Node> widget;
};
Tap last_tap;
double lifted = -1e9;  // when a finger was, last
double calm_until = -1e9;
constexpr double together = 500;  // milliseconds
constexpr float spot = 40;

Point grown(Point scale, float by) { return {scale.x + std::copysign(by, scale.x), scale.y + std::copysign(by, scale.y)}; }

using Effect = void (ClientApp::*)(Node&, Touch::Phase);

TouchListener handler(Effect effect, std::function<void()> fn, int protect) {
  return [effect, fn = std::move(fn), protect](Node& widget, const Touch& touch) {
    const double time = milliseconds();
    auto& press = widget.data<Press>();
    const bool began = touch.phase == Touch::began, release = touch.phase == Touch::ended || touch.phase == Touch::cancelled;
    const bool again = protect > 0 && press.last && time - *press.last < protect;
    const bool other = last_tap.widget.get() != &widget && time - last_tap.time < together && distance(last_tap.at, touch.at) < spot;
    const bool meanwhile = press.held && last_tap.time > press.since;  // with two fingers: it still comes up again
    const bool guarded = again || other || meanwhile || (protect > 0 && time < calm_until);
    if (guarded && began) press.unheard = true;
    if (release && std::exchange(press.unheard, false)) return;
    if (guarded && !(release && press.held)) return;
    if (began) press.since = time;
    if (began || release) press.held = began;
    (app.*effect)(widget, touch.phase);
    if (guarded || touch.phase != Touch::ended) return;
    last_tap = {time, touch.at, Weak<Node>(&widget)};
    if (protect > 0) press.last = time;
    if (fn) fn();
    const auto* own = widget.hasData<ClickSound>();
    upward::sound(own ? own->name : "button_click");
  };
}

}  // namespace

TappedAway::~TappedAway() {
  constexpr double impatient = 1500;
  const double time = milliseconds();
  if (lifted > last_tap.time && time - lifted < impatient) calm_until = time + together;
}

TouchListener ClientApp::commClickHandler(std::function<void()> fn, int protect) { return handler(&ClientApp::commClickEffect, std::move(fn), protect); }
TouchListener ClientApp::tintClickHandler(std::function<void()> fn, int protect) { return handler(&ClientApp::tintClickEffect, std::move(fn), protect); }
TouchListener ClientApp::commCloseHandler(Node& node) {
  return commClickHandler([gone = Weak<Node>(&node)] {
    if (const auto still = gone.lock()) still->remove();
  });
}

void ClientApp::commClickEffect(Node& widget, Touch::Phase phase) {
  if (phase == Touch::moved) return;
  auto& press = widget.data<Press>();
  widget.stop(press_tag);
  const Point base = press.scale.value_or(phase == Touch::began ? widget.scale() : Point{1, 1});
  if (phase == Touch::began) {
    widget.setScale(base);
    press.scale = base;
    return widget.run(scaleTo(base * 0.9f, 0.05f).tagged(press_tag));
  }
  Action bounce = scaleTo(base, 0.05f).then(scaleTo(grown(base, 0.1f), 0.05f)).then(scaleTo(base, 0.05f));
  widget.run(std::move(bounce).then(call([&widget] { widget.data<Press>().scale.reset(); })).tagged(press_tag));
}

void ClientApp::tintClickEffect(Node& widget, Touch::Phase phase) {
  if (phase == Touch::moved) return;
  widget.cascadeColor(true);
  widget.stop(press_tag);
  const uint8_t light = phase == Touch::began ? 150 : 255;
  widget.run(tintTo({light, light, light}, 0.1f).tagged(press_tag));
}

void ClientApp::clickProtect(Node& widget, float seconds) {
  widget.setTouchable(false);
  after(seconds, [kept = Ref<Node>(&widget)] { kept->setTouchable(true); });
}

AT_START(fingers_lifted) {
  touches.add([](const Touch& touch) {
    if (touch.phase == Touch::ended) lifted = milliseconds();
  });
}
