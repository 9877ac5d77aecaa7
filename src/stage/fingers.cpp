#include "stage/fingers.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "stage/list.h"
#include "stage/scene.h"

namespace stage {

Signal<const Touch&> touches;

namespace {

struct Held {
  int finger;
  Point start, last;
  double since;
  std::vector<Ref<Node>> owners;
  bool free;             // no node took it: it goes to those that follow all fingers
  bool claimed = false;  // for good
};
std::vector<std::shared_ptr<Held>> held;
LastUp last_up;
std::vector<Ref<Node>> followers;  // who heard of the free fingers last

// What can be touched, from the top.
std::vector<Node*> roots() {
  if (inTransition() || !running()) return {&overlay()};
  return {&overlay(), running()};
}

}  // namespace

// Reaches what nodes keep to themselves and the fingers.
class Fingers {
 public:
  // Who stands under the finger, from the top; drawing order turned round. True once `last` says that nobody below matters.
  template <class Wanted, class Last>
  static bool gather(Node& node, Point at, std::vector<Ref<Node>>& out, const Wanted& wanted, const Last& last) {
    if (!node.visible_ || node.touchy_ == 0) return false;
    node.refresh();
    if (node.clipping_ && !Rect{0, 0, node.size_.w, node.size_.h}.holds(node.toLocal(at))) return false;
    const auto& list = node.children_;
    size_t i = list.size();
    for (; i > 0 && list[i - 1]->z_ >= 0; --i)
      if (gather(*list[i - 1], at, out, wanted, last)) return true;
    if (wanted(node)) {
      out.emplace_back(&node);
      if (last(node)) return true;
    }
    for (; i > 0; --i)
      if (gather(*list[i - 1], at, out, wanted, last)) return true;
    return false;
  }
  static std::vector<Ref<Node>> under(Point at) {
    std::vector<Ref<Node>> found;
    const auto near = [at](const Node& node) {
      const Rect box = node.world_.bounds({0, 0, node.size_.w, node.size_.h});
      constexpr float around = finger_room / 2;
      return node.bounds_.holds(at) || Rect{box.x - around, box.y - around, box.w + 2 * around, box.h + 2 * around}.holds(at);
    };
    const auto wanted = [=](Node& node) { return node.touch_ && node.touchable_ && near(node) && node.under(at); };
    for (Node* root : roots())
      if (gather(*root, at, found, wanted, swallows)) break;
    if (found.empty() || on(*found[0], at)) return found;
    // Something small takes the fingers beside it, but for those on another thing that doesn't lie behind both.
    const auto others = [&](Node& node) { return &node != found[0].get() && wanted(node) && on(node, at); };
    std::vector<Ref<Node>> next;
    for (Node* root : roots())
      if (gather(*root, at, next, others, swallows)) break;
    if (next.empty()) return found[0]->hit(found[0]->toLocal(at)) || !followed(at) ? found : next;
    return behind(*next[0], *found[0]) ? found : next;
  }
  // Where a map knows best what is meant, only buttons hear what lies beside them.
  static bool followed(Point at) {
    std::vector<Ref<Node>> found;
    const auto follows = [](const Node& node) { return node.fingers_ && node.touchable_; };
    for (Node* root : roots()) gather(*root, at, found, follows, nobody);
    return !found.empty();
  }
  static bool behind(const Node& node, const Node& small) {
    return dynamic_cast<const List*>(&node) || within(small, node) || on(node, small.toWorld(small.centre()));
  }
  static bool on(const Node& node, Point at) { return Rect{0, 0, node.size_.w, node.size_.h}.holds(node.toLocal(at)); }
  static bool within(const Node& node, const Node& outer) {
    const Node* up = &node;
    while (up && up != &outer) up = up->parent_;
    return up;
  }
  static void wheel(Point at, float lines) {
    std::vector<Ref<Node>> found;
    const auto wanted = [at](Node& node) { return (node.touch_ || node.fingers_) && node.touchable_ && node.under(at); };
    for (Node* root : roots()) gather(*root, at, found, wanted, nobody);
    for (const auto& node : found) {
      for (Node* up = node.get(); up; up = up->parent_)
        if (up->wheel(lines)) return;
      if (node->touch_ && node->swallow_) return;
    }
  }
  static bool swallows(const Node& node) { return node.swallow_; }
  static bool nobody(const Node&) { return false; }
  static bool inside(const Node& node, Point at) { return node.onStage() && node.under(at); }

  // The node itself may claim the finger, or else a list above it.
  static Ref<Node> taker(Node& node, const Touch& touch) {
    if (node.hold_) return Ref<Node>(&node);
    for (Node* up = &node; up; up = up->parent_)
      if ((up->touch_ || up->fingers_) && up->touchable_ && up->takesOver(touch)) return Ref<Node>(up);
    return {};
  }
  static void all(const Touch& changed) {
    std::vector<Touch> fingers;
    for (const auto& h : held)
      if (h->free) fingers.push_back(h->finger == changed.finger ? changed : Touch{Touch::moved, h->finger, h->last, h->start, h->last});
    if (fingers.empty()) return;
    std::vector<Ref<Node>> found;
    const auto wanted = [](Node& node) { return node.fingers_ && node.touchable_; };
    for (Node* root : {&overlay(), static_cast<Node*>(running())})
      if (root) gather(*root, changed.at, found, wanted, nobody);
    size_t reached = 0;
    for (bool stop = false; reached < found.size() && !stop; ++reached) {
      Node& node = *found[reached];
      if (!node.onStage()) continue;
      if (std::ranges::find(followers, found[reached]) == followers.end()) followers.push_back(found[reached]);
      if (const auto listener = node.fingers_) guarded("fingers", [&] { stop = (*listener)(fingers); });
    }
    found.resize(reached);
    const auto before = followers;
    for (const auto& node : before)  // a window above them takes the fingers now
      if (std::ranges::find(found, node) == found.end()) forsake(node, changed.phase == Touch::began ? changed.finger : -1);
  }
  // It hears that the fingers it follows are gone; `fresh` is one that it doesn't know.
  static void forsake(const Ref<Node>& node, int fresh = -1) {
    if (!std::erase(followers, node)) return;
    std::vector<Touch> gone;
    for (const auto& h : held)
      if (h->free && h->finger != fresh) gone.push_back({Touch::cancelled, h->finger, h->last, h->start, h->last});
    const auto listener = node->fingers_;
    if (listener && !gone.empty()) guarded("fingers", [&] { (*listener)(gone); });
  }
};

// While all that the listeners use is still there.
void letGo(Node& leaving) {
  const auto fingers = held;
  for (const auto& finger : fingers) {
    const auto owners = finger->owners;
    for (const auto& owner : owners)
      if (Fingers::within(*owner, leaving) && std::erase(finger->owners, owner))
        owner->touchNow({Touch::cancelled, finger->finger, finger->last, finger->start, finger->last});
  }
  const auto following = followers;
  for (const auto& node : following)
    if (Fingers::within(*node, leaving)) Fingers::forsake(node);
}

void forgetFreeFingers() {
  for (const auto& finger : held) finger->free = false;
}

void wheel(Point at, float lines) { Fingers::wheel(at, lines); }
Node* touchedAt(Point at) {
  const auto found = Fingers::under(at);
  return found.empty() ? nullptr : found[0].get();
}

namespace {

std::shared_ptr<Held> holding(int finger) {
  const auto found = std::ranges::find(held, finger, [](const auto& one) { return one->finger; });
  return found == held.end() ? nullptr : *found;
}

void comeDown(const Touch& down) {
  const auto finger = std::make_shared<Held>(Held{down.finger, down.at, down.at, now(), {}, !inTransition()});
  held.push_back(finger);
  bool first = true;
  for (const auto& found : Fingers::under(down.at)) {
    if (!found->onStage()) {  // gone in the callback of one above it; the finger was still its own
      finger->free = finger->free && !Fingers::swallows(*found);
      continue;
    }
    const auto taker = std::exchange(first, false) ? Fingers::taker(*found, down) : Ref<Node>();
    finger->claimed = finger->claimed || taker;
    const auto node = taker ? taker : found;
    finger->owners.push_back(node);
    node->touchNow(down);
    if (Fingers::swallows(*node)) {
      finger->free = false;
      break;
    }
  }
  if (finger->free) Fingers::all(down);
}

// What gives way under a finger is still tapped at its rim: only a finger that went elsewhere thought better of it.
constexpr float still = 12;

// Each owner hears one end, also the one that leaves while another hears his.
void tellOwners(Held& finger, const Touch& end, bool lifted) {
  while (!finger.owners.empty()) {
    const auto owner = finger.owners.front();
    finger.owners.erase(finger.owners.begin());
    Touch told = end;
    told.lifted = lifted;
    if (lifted && distance(end.at, finger.start) > still && !Fingers::inside(*owner, end.at)) told.phase = Touch::cancelled;
    owner->touchNow(told);
  }
}

}  // namespace

LastUp lastUp() { return last_up; }
bool LastUp::again(Point tap, double within) const { return now() - when < within && distance(tap, at) < 40; }

double downSince(int finger) {
  const auto one = holding(finger);
  return one ? one->since : now();
}

void touch(Touch::Phase phase, int id, Point at) {
  const auto finger = holding(id);
  if (phase == Touch::began) {
    if (finger) touch(Touch::cancelled, id, finger->last);
    const Touch down{phase, id, at, at, at};
    touches(down);
    return comeDown(down);
  }
  if (!finger) return;
  const Touch moved{phase, id, at, finger->start, finger->last};
  touches(moved);
  if (phase == Touch::moved && !finger->owners.empty() && !finger->claimed) {
    if (const auto taker = Fingers::taker(*finger->owners[0], moved)) {
      finger->claimed = true;
      if (!(taker == finger->owners[0])) {
        Touch gone = moved, taken = moved;
        gone.phase = Touch::cancelled;
        tellOwners(*finger, gone, false);
        taken.phase = Touch::began;
        taken.at = finger->last;
        if (!taker->hasTouch()) {
          finger->free = !inTransition();  // it follows all fingers, and so this one, too
        } else if (taker->onStage()) {
          finger->owners = {taker};
          taker->touchNow(taken);
        }
      }
    }
  }
  finger->last = at;
  if (phase == Touch::moved) {
    const auto owners = finger->owners;
    for (const auto& owner : owners)
      if (std::ranges::find(finger->owners, owner) != finger->owners.end()) owner->touchNow(moved);
  } else {
    last_up = {at, now()};
    tellOwners(*finger, moved, phase == Touch::ended);
  }
  if (finger->free) Fingers::all(moved);
  if (phase == Touch::moved) return;
  std::erase(held, finger);
  if (std::ranges::none_of(held, &Held::free, [](const auto& one) -> const Held& { return *one; })) followers.clear();
}

}  // namespace stage
