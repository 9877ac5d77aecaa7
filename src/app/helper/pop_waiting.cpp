// The spinner that several may ask for at once.
#include <map>

#include "app/helper/animation.h"
#include "app/helper/pop.h"

using namespace stage;

namespace {

class WaitingLayer final : public PopupLayer {
 public:
  WaitingLayer() : PopupLayer({.pop_layer = -1}) {
    setName("_waiting_");
    mask().setOpacity(0);
  }
  // An answer that is lost blocks nobody for good.
  void take(std::string_view owner) {
    const auto [held, fresh] = owners_.try_emplace(std::string(owner));
    if (!fresh) unschedule(held->second);
    held->second = after(patience, [this, owner = held->first] { letGo(owner); });
  }
  // Reached by the owner's answer or by its timer. The layer goes with its last owner; a name that
  // isn't held changes nothing while others wait.
  void letGo(std::string_view owner) {
    if (const auto held = owners_.find(owner); held != owners_.end()) {
      unschedule(held->second);
      owners_.erase(held);
    }
    if (owners_.empty()) remove();
  }
  void dim() {
    mask().setOpacity(255);
    add(main_node = helper::animation::createByName("netbusy"));
    main_node->setPosition(view().centre());
  }

 private:
  static constexpr float patience = 15;                  // seconds
  std::map<std::string, int, std::less<>> owners_ = {};  // with their timers
};

}  // namespace

namespace helper::pop {

// The layer belongs to one parent, so whoever lets go must name the same parent as when taking.
void waiting(bool take, std::string_view owner, const Waiting& how) {
  Node* parent = how.parent ? how.parent : running();
  if (!parent) return;
  auto layer = parent->find<WaitingLayer>("_waiting_");
  if (!take) {
    // force ends the waiting for all owners at once, not just for this one.
    if (layer && how.force) return layer->remove();
    if (layer) layer->letGo(owner);
    return;
  }
  if (!layer) {
    parent->add(layer = make<WaitingLayer>(), 99'999'999);
    // Whoever creates the layer decides whether it is dimmed; a later no_dim, or its absence,
    // changes nothing.
    if (!how.no_dim) layer->dim();
  }
  layer->take(owner);
}

}  // namespace helper::pop

AT_START(spinner) {
  upward::waiting = [](std::string_view owner, bool on) { helper::pop::waiting(on, owner); };
}
