/*
 * Puts timed work, touch handlers and changes of look on nodes. What takes time runs as a tagged
 * action of the node itself, so longTouch and bubble can end their own at the end of a touch,
 * while stopAll spares the tutorial's. The touch handlers keep the callbacks they are given.
 */
#include "app/system/node_ext.h"

#include "app/app.h"
#include "app/config/config.h"
#include "app/system/calm.h"
#include "stage/fingers.h"

using namespace stage;

std::vector<Ref<Node>> children(const Node& node, std::string_view paths) {
  std::vector<Ref<Node>> found;
  // Each comma yields one more entry, even an empty one, so the results keep the places of the
  // list: "a, ,b" gives three, the middle one empty.
  while (true) {
    const auto comma = paths.find(',');
    auto path = paths.substr(0, comma);
    // In a blank path nothing is found: min() keeps the cut within its length, and below, npos + 1
    // wraps to 0 and leaves it empty.
    path.remove_prefix(std::min(path.find_first_not_of(' '), path.size()));
    path = path.substr(0, path.find_last_not_of(' ') + 1);
    found.push_back(path.empty() ? Ref<Node>() : node.find(path));
    if (comma == paths.npos) return found;
    paths.remove_prefix(comma + 1);
  }
}

void perform(Node& node, std::function<void(Node&)> fn, float delay, int cycles, int tag, bool call_first) {
  if (delay <= 0) return fn(node);
  Action round = wait(delay), work = call([&node, fn = std::move(fn)] { fn(node); });
  round = call_first ? std::move(work).then(std::move(round)) : std::move(round).then(std::move(work));
  // No cycles count as one. With a delay of 2 s and three cycles the calls come at 2, 4 and 6 s,
  // or with `call_first` at 0, 2 and 4 s.
  round = cycles < 0 ? std::move(round).forever() : std::move(round).times(std::max(1, cycles));
  node.run(std::move(round).tagged(tag));
}

void stopAll(Node& node) { node.stopExcept(GUIDE_SPECIAL_ACTION_TAG); }

void underline(Node& node, Color color, float width, float inset, float y) {
  auto line = make<Panel>(color);
  line->setAnchor({0, 0.5f});
  line->setSize({node.size().w - 2 * inset, width});
  line->setPosition(inset, y);
  node.add(line);
}

void longTouch(Node& widget, LongTouch touch) {
  constexpr int tag = -99997;
  widget.onTouch([touch = std::move(touch)](Node& self, const Touch& now) {
    app.commClickEffect(self, now.phase);
    if (now.phase == Touch::began) {
      const auto again = touch.repeat ? touch.repeat : touch.press;
      // The interval is waited for after the 0.4 s, too: with 0.1 s the first repeat comes at 0.5
      // s.
      self.run(wait(0.4f).then(wait(touch.interval).then(call(again)).forever()).tagged(tag));
      touch.press();
    } else if (now.phase != Touch::moved) {
      if (touch.release) touch.release();
      self.stop(tag);
    }
  });
}

void bubble(Node& widget, BubbleTouch touch) {
  constexpr int tag = -99999;
  if (touch.bubble.text.empty() && !touch.bubble.content) return widget.onTouch([](Node&, const Touch&) {});
  widget.setTouchable(true);
  widget.onTouch([touch = std::move(touch)](Node& self, const Touch& event) {
    const bool modal = touch.bubble.modal;
    if (touch.effect) app.commClickEffect(self, event.phase);
    if (event.phase == Touch::began) {
      const auto open = [&self, at = event.at, bubble = touch.bubble] { upward::showBubble(self, at, bubble); };  // the row may be wired anew until then
      // A widget that is also a button opens its tooltip 0.01 s late, so a touch that ends sooner
      // stops the action before anything shows.
      if (touch.release)
        self.run(wait(0.01f).then(call(open)).tagged(tag));
      else
        open();
      if (touch.press) touch.press();
      upward::sound("item_click");
    } else if (event.phase == Touch::moved) {
      if (!modal) upward::moveBubble(event.at);
      if (touch.move) touch.move(event);
    } else {
      self.stop(tag);
      if (!modal) upward::hideBubble();
      if (!touch.release) return;
      Touch end = event;
      // A touch that was meant for something else still reaches `release`, but as cancelled and
      // without counting as a tap.
      if (event.phase == Touch::ended && meantElse(self, event.start)) end.phase = Touch::cancelled;
      if (end.phase == Touch::ended) tapped(self);
      touch.release(end, now() - downSince(event.finger) >= 0.5);
    }
  });
}

void gray(Node& widget, bool on, std::optional<bool> touchable) {
  if (touchable) widget.setTouchable(*touchable);
  if (auto* button = dynamic_cast<Button*>(&widget)) {
    button->setGrey(on);
  } else if (auto* sprite = dynamic_cast<Sprite*>(&widget)) {
    sprite->setGrey(on);
  }
}
void grays(Node& widget, bool on, std::optional<bool> touchable) {
  gray(widget, on, touchable);
  for (const auto& child : widget.children()) grays(*child, on);
}

void stroke(Button& button) {
  const auto letters = decode(button.title());
  const int blanks = app.config.game.BUTTON_TEXT_SPACE;
  // As many letters as bytes means plain ASCII, so "OK" is left alone. A title already spread has
  // more than two letters and isn't spread again.
  if (blanks <= 0 || letters.size() != 2 || letters.size() == button.title().size()) return;
  button.setTitle(encode(letters.substr(0, 1)) + std::string(size_t(blanks), ' ') + encode(letters.substr(1)));
}
void stroke(Label& label) { label.cascadeColor(true); }
