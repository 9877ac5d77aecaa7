// How a button feels: it gives way under the finger, clicks, and takes one tap at a time.
#include <optional>
#include <utility>

#include "app/app.h"
#include "app/system/calm.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/fingers.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr int press_tag = -99998;

double milliseconds() { return now() * 1000; }

std::optional<double> last;  // accepted tap on any button

// The last tap that led to something, and what stood there.
struct Meant {
  LastUp tap;
  std::string said;
} meant;

// From the first touch to the end of the bounce.
struct Press {
  std::optional<Point> scale;  // before it
  std::optional<double> last;  // accepted tap on this widget
  bool held = false;
};

std::string textsOf(const Node& node) {
  const auto* label = dynamic_cast<const Label*>(&node);
  std::string all = label && !label->text().empty() ? label->text() + "|" : "";
  for (const auto& child : node.children())
    if (child->visible()) all += textsOf(*child);
  return all;
}

std::string wordsOn(const Node& widget) { return dynamic_cast<const Button*>(&widget) ? textsOf(widget) : ""; }

// Without figures: a price may rise, and a list close up. What isn't a button, or has no words, is known by its name.
std::string says(const Node& widget) {
  std::string all = wordsOn(widget);
  if (all.empty()) all = widget.name();
  std::erase_if(all, [](unsigned char c) { return c < 'A'; });
  return all;
}

// A window that has opened since may ask something else with the same words. Crosses only close.
bool isNews(const Node& widget) {
  const Node* up = &widget;
  while (up && !dynamic_cast<const PopupLayer*>(up)) up = up->parent();
  return up && static_cast<const PopupLayer*>(up)->born() >= meant.tap.when && !wordsOn(widget).empty();
}

Point grown(Point scale, float by) { return {scale.x + std::copysign(by, scale.x), scale.y + std::copysign(by, scale.y)}; }

using Effect = void (ClientApp::*)(Node&, Touch::Phase);

TouchListener handler(Effect effect, std::function<void()> fn, int protect) {
  return [effect, fn = std::move(fn), protect](Node& widget, const Touch& touch) {
    const double window = protect > 0 ? protect : 500, time = milliseconds();
    const auto early = [&](const std::optional<double>& tap) { return tap && time - *tap < window; };
    const bool other = protect != ClientApp::each_tap && meantElse(widget, touch.at);
    const bool guarded = other || early(last) || (protect > 0 && early(widget.data<Press>().last));
    // With two fingers, another button may have been tapped since this one was pressed: it still comes up again.
    const bool release = touch.phase == Touch::ended || touch.phase == Touch::cancelled;
    if (guarded && !(release && widget.data<Press>().held)) return;
    if (touch.phase == Touch::began) widget.data<Press>().held = true;
    if (release) widget.data<Press>().held = false;
    (app.*effect)(widget, touch.phase);
    if (guarded || touch.phase != Touch::ended) return;
    last = time;
    if (protect > 0) widget.data<Press>().last = time;
    tapped(widget);
    if (fn) fn();
    const auto* own = widget.hasData<ClickSound>();
    upward::sound(own ? own->name : "button_click");
  };
}

}  // namespace

void tapped(const Node& widget) { meant = {lastUp(), says(widget)}; }
bool meantElse(const Node& widget, Point tap) { return meant.tap.again(tap, 1) && (meant.said != says(widget) || isNews(widget)); }
void nothingMeant() { meant = {}; }
void tapAnywhere(Node& all, std::function<void()> fn) {
  all.onTouch([fn = std::move(fn)](Node& self, const Touch& touch) {
    if (touch.phase != Touch::ended || meantElse(self, touch.at)) return;
    tapped(self);
    fn();
  });
}

bool tappedTwice(Node& widget) {
  const LastUp tap = lastUp();
  return std::exchange(widget.data<LastUp>(), tap).again(tap.at);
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
