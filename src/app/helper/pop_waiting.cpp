// The spinner that several may ask for at once.
#include <set>

#include "app/helper/animation.h"
#include "app/helper/pop.h"

using namespace stage;

namespace {

class WaitingLayer final : public PopupLayer {
 public:
  explicit WaitingLayer(bool no_dim) : PopupLayer({.opacity = no_dim ? 0 : 178.5f, .pop_layer = -1}) {
    setName("_waiting_");
    if (no_dim) return;
    // Most answers come sooner than it shows, so the screen doesn't flicker.
    mask().setOpacity(0);
    mask().run(wait(0.3f).then(fadeIn(0.2f)));
    main_node = helper::animation::createByName("netbusy");
    main_node->setPosition(view().centre());
    main_node->setOpacity(0);
    main_node->run(wait(0.3f).then(fadeIn(0.2f)));
    add(main_node);
  }
  std::set<std::string, std::less<>> options;  // its owners
};

}  // namespace

namespace helper::pop {

void waiting(bool take, std::string_view owner, const Waiting& how) {
  Node* parent = how.parent ? how.parent : running();
  if (!parent) return;
  auto layer = parent->find<WaitingLayer>("_waiting_");
  if (!take) {
    if (!layer) return;
    if (const auto held = layer->options.find(owner); held != layer->options.end()) layer->options.erase(held);
    if (layer->options.empty() || how.force) layer->remove();
    return;
  }
  if (!layer) parent->add(layer = make<WaitingLayer>(how.no_dim), 99'999'999);
  layer->options.emplace(owner);
}

}  // namespace helper::pop

AT_START(spinner) {
  upward::waiting = [](std::string_view owner, bool on) { helper::pop::waiting(on, owner); };
}
