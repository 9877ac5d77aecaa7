/*
 * Notes what is typed and scrolled in a window and brings it back later. Lines and lists are known
 * by their names joined from the window down, such as "panel/list". Texts return at once, but a
 * list may still be too short, so a helper node stays in the window and keeps trying until a
 * touch.
 */
#include "app/system/bookmark.h"

#include <utility>

#include "stage/edit.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;

namespace {

class Scroller final : public Node {
 public:
  explicit Scroller(std::map<std::string, float> to) : to_(std::move(to)) {}

 private:
  void onEnter() override {
    every(0, [this] { scroll(); });
    // Put off, because rest() ends in remove(), and onExit() then takes out this very listener.
    // The Ref keeps the node alive until then.
    touch_ = touches.add([this](const Touch&) { stage::after(0, [self = Ref<Scroller>(this)] { self->rest(); }); });
    scroll();
  }
  void onExit() override { touches.remove(touch_); }
  void scroll() {
    // A list that has got to 120 of 300 is asked again next time; one that moves is left alone.
    for (const auto& [path, offset] : to_)
      if (const auto list = parent()->find<List>(path); list && !list->moving() && list->offset() < offset) list->showFrom(offset);
  }
  void rest() {
    // Two touches can queue two calls, and the first has already removed the node.
    if (!parent()) return;
    for (const auto& [path, offset] : to_)
      if (const auto list = parent()->find<List>(path); list && list->wantsMore()) list->showFrom(list->offset());
    remove();
  }
  std::map<std::string, float> to_;
  int touch_ = 0;
};

void gather(const Node& window, const Node& node, const std::string& path, Bookmark& mark) {
  for (const auto& child : node.children()) {
    const std::string at = path + child->name();
    const auto* list = dynamic_cast<const List*>(child.get());
    const auto* line = dynamic_cast<const Edit*>(child.get());
    if ((list || line) && window.find(at) != child) continue;  // another one has its name
    if (list && list->offset() > 0) mark.scrolled[at] = list->offset();
    if (line) mark.typed[at] = line->text();
    if (!list && !line) gather(window, *child, at + "/", mark);
  }
}

}  // namespace

void Bookmark::look(const Node& window) {
  typed.clear();
  scrolled.clear();
  gather(window, window, "", *this);
}

void Bookmark::restore(Node& window) const {
  for (const auto& [path, text] : typed)
    if (const auto line = window.find<Edit>(path); line && line->text() != text) {
      line->setText("");
      line->type(text);  // who counts with it hears of it
    }
  if (!scrolled.empty()) window.add(make<Scroller>(scrolled));
}
