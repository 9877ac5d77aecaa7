/*
 * Hangs bubbles, wishes and moods in the town itself instead of on the walker, and lets each
 * follow its owner over and over until he is gone. The scale is worked out anew from the map's
 * zoom each time, and a bubble with a tail also looks for a free place. What a walker has hanging
 * is kept with him in weak references, so something that removes itself when its time is up simply
 * counts as absent. say(), wish() and feel() build their picture and pass it to hang().
 */
#include "app/module/city/overhead.h"

#include <algorithm>
#include <climits>

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/map_view.h"
#include "app/helper/animation.h"
#include "app/helper/icons.h"
#include "stage/layout.h"

using namespace stage;

namespace overhead {

namespace {

// Higher than in_front, so the search in covered() that starts at in_front is sure to reach a
// hanging node.
constexpr int above_all = INT_MAX - 2;
constexpr float said = 0.62f;  // of a bubble's own size where the map opens

// Kept per walker through data<Over>(). The references are weak because the town owns the nodes
// and some of them end by themselves.
struct Over {
  Weak<Node> words, wish, mood;
  int feeling = 0;  // the timer of the next one
};

void take(Weak<Node>& node) {
  if (const auto there = node.lock()) there->remove();
  node = {};
}

class Hanging final : public Node {
 public:
  Hanging(Walker& who, Point beside) : who_(&who), beside_(beside) {
    setAnchor({0, 0});
    run(call([this] { follow(); }).forever());
  }

  Walker* who() const { return who_.get(); }

  void follow() {
    // The owner may have been destroyed or merely taken off the map; both end what hangs over him.
    Walker* who = who_.get();
    if (!who || !who->parent()) return remove();
    const float size = readable(parent()->scale().x);
    setScale(size);
    setPosition(who->head() + Point{beside_.x, beside_.y} * size);
    setVisible(who->visible());
    if (const auto tail = seek("tail")) findRoom(*who, *tail);
  }

 private:
  // Above him or, where buttons leave no room, below, and to the side as far as the tail reaches him.
  void findRoom(const Walker& who, Node& tail) {
    // The tail stays at least this far from the bubble's ends. A bubble 347 wide can therefore
    // shift by 133.5 of its own units to either side.
    constexpr float corner = 40;
    const Node& bubble = *tail.parent();
    Node& all = *bubble.parent();
    const Size size = bubble.size();
    // The corner is computed as if the bubble's box stood at this node's origin. Its present
    // position holds the shift of the last pass and would add up if it were used.
    const Point hook = toWorld({}), low = toWorld((bubble.position() - Point{size.w * bubble.anchor().x, size.h * bubble.anchor().y}) * all.scale().x);
    const float zoom = all.toWorld({1, 0}).x - all.toWorld({}).x, most = std::max(0.f, size.w / 2 - corner) * zoom;
    const Rect above{low.x, low.y, size.w * zoom, size.h * zoom};
    // With the hook at 500, the bubble from 520 to 620 and the feet at 300, this is 620 + 20 - 300
    // = 340. Moved down by that, the bubble spans 180 to 280 and ends 20 under the feet, just as
    // it began 20 over the hook.
    const float down = above.top() + low.y - hook.y - who.worldBox().y;  // as far from his feet as else from his head
    const auto aside = [&](bool below) {
      return wayAside({above.x, above.y - (below ? down : 0), above.w, above.h}, most, covered(below || all.name() == "words"));
    };
    // Below is tried only if there is no room above. If neither side has any, the bubble stays
    // above, unshifted.
    auto way = aside(false);
    const bool below = !way && (way = aside(true));
    // How far the tail sticks out is read from whichever side it is on now, and its height without
    // the sign, so repeated flips don't change either.
    const float x = way.value_or(0), out = std::max(-tail.position().y, tail.position().y - size.h), high = std::abs(tail.scale().y);
    all.setPosition(toLocal(hook + Point{x, below ? -down : 0}));
    // Moves against the bubble to keep pointing at him: a shift of 50 to the right at zoom 0.5
    // puts the tail 100 left of the middle.
    tail.setPosition(size.w / 2 - x / zoom, below ? size.h + out : -out);
    tail.setScale(Point{tail.scale().x, below ? -high : high});
  }

  // Buttons, and what hangs over studios and booths; for words and below somebody, also how far games are, what others have said before, and what
  // the secretary says.
  std::vector<Rect> covered(bool all_else) const {
    const auto* window = dynamic_cast<const MapView*>(parent()->parent());
    auto all = window ? window->taken() : std::vector<Rect>();
    if (window) std::ranges::copy(window->hung(), std::back_inserter(all));
    if (!all_else) return all;
    const auto& there = parent()->children();
    // Relies on the children being sorted by z. It stops at this node, so a bubble gives way only
    // to those before it, and two bubbles don't keep dodging each other.
    for (auto other = std::ranges::lower_bound(there, in_front, {}, [](const auto& node) { return node->z(); }); other->get() != this; ++other)
      for (const char* part : {"words/img_touch", "img_progress", "img_progress/deail_bg"})
        if (const auto found = (*other)->visible() ? (*other)->find(part) : Ref<Node>(); found && found->visible() && found->parent()->visible())
          all.push_back(found->worldBox());
    if (const auto secretary = stage::running()->find("DialogLayer"))
      for (const char* part : {"img_dialog", "dialog_guide"})
        if (const auto words = secretary->seek(part); words && words->visible()) all.push_back(words->worldBox());
    return all;
  }

  Weak<Walker> who_;
  Point beside_;
};

constexpr float shown = 1;
void show(Walker& who, const std::string& emote, bool to_right) {
  const auto mood = helper::animation::createByName("biao_" + emote);
  mood->setScale(Point{to_right ? -1.f : 1.f, 1});
  const float aside = who.data<Over>().wish ? 62 : 22;  // what he wants stays in sight
  const auto hanging = hang(who, mood, {to_right ? aside : -aside, 14});
  hanging->run(wait(shown).then(removeSelf()));
  who.data<Over>().mood = hanging;
}
// One number is both the delay in seconds and the chance. A 7 shows the emote after 7 seconds, a 3
// passes without one. After a shown one, the next delay is longer by the time it stays up.
void feelLater(Walker& who, std::string emote, bool to_right, float rest = 0) {
  const int chance = random(1, 10);
  who.data<Over>().feeling = who.after(rest + float(chance), [&who, emote, to_right, chance] {
    if (chance > 5) show(who, emote, to_right);
    feelLater(who, emote, to_right, chance > 5 ? shown : 0);
  });
}

}  // namespace

void pulse(Node& mark) {
  // One round takes 1.1 seconds. The size at the start is the one returned to, so calling this on
  // a mark that is already pulsing could fix a smaller one.
  const float size = mark.scale().y;
  mark.run(wait(0.6f).then(scaleTo(size * 0.85f, 0.3f)).then(scaleTo(size, 0.2f)).forever());
}
void hop(Node& mark) { mark.run(wait(0.9f).then(moveBy({0, 12}, 0.1f)).then(moveBy({0, -12}, 0.1f)).forever()); }

// At zoom 0.5 this gives 2, so things appear at their drawn size; at zoom 1 it gives 1.33. The map
// has doubled then, but they have grown by a third. The zoom must not be 0.
float readable(float zoom) { return (0.5f * zoom + 0.5f) / zoom / 0.75f; }

Ref<Node> hang(Walker& who, Ref<Node> what, Point beside) {
  const auto hanging = make<Hanging>(who, beside);
  what->setPosition(0, 0);
  hanging->add(std::move(what));
  who.town().add(hanging, above_all);
  // Places it at once, so that it isn't seen at the town's origin before the first action runs.
  hanging->follow();
  return hanging;
}

// Children are asked even where the node's own box misses, since they can reach beyond it. A
// hidden node hides everything in it.
bool covers(const Node& node, Point world) {
  const Rect own{0, 0, node.size().w, node.size().h};
  return node.visible() && (own.holds(node.toLocal(world)) || std::ranges::any_of(node.children(), [&](const auto& child) { return covers(*child, world); }));
}

Walker* below(const Node& hung, Point on_map) {
  const auto* hanging = dynamic_cast<const Hanging*>(&hung);
  return hanging && covers(hung, hung.parent()->toWorld(on_map)) ? hanging->who() : nullptr;
}

void say(Walker& who, std::string_view rich, float seconds) {
  auto& over = who.data<Over>();
  if (over.words.lock()) return;
  const auto box = app.loadJson(nullptr, "city/DialogSay"), bubble = box->child("img_touch");
  const auto text = bubble->child<Label>("text");
  setEven(*text, "<bb>" + std::string(rich), 560);
  const auto& laid = text->laid();
  // The text has to be set first, as its laid-out size is used here. Up to 290 wide the bubble
  // keeps its width; a text 400 wide in 3 lines makes it 457 by 167.
  bubble->setSize({347 + std::max(0.f, laid.size.w - 290), 83 + float(std::max(1, int(laid.lines)) - 1) * 42});
  for (const auto& part : bubble->children()) reviseLayout(*part);  // its tail points at him
  box->setScale(said);
  // covered() finds other people's bubbles by this name, and findRoom() uses it to choose what to
  // avoid.
  box->setName("words");
  const auto words = hang(who, box);
  words->run(wait(seconds).then(removeSelf()));
  over.words = words;
}

void hush(Walker& who) { take(who.data<Over>().words); }

void wish(Walker& who, int64_t item, int rare, float beside) {
  auto& over = who.data<Over>();
  take(over.wish);
  if (!item) return;
  const auto box = app.loadJson(nullptr, "city/Wish"), icon = box->child("misson_icon");
  const auto picture = helper::logic::getItemIcon(item);
  // The longer side becomes 58. The 1 guards against dividing by zero for a picture without a
  // size.
  picture->setScale(58 / std::max({picture->size().w, picture->size().h, 1.f}));
  icon->add(picture);
  for (int star = 2; star <= 3; ++star) box->child("star_" + std::to_string(star))->setVisible(rare >= star);
  pulse(*box->child("misson_bg"));
  hop(*icon);
  box->setScale(said);
  over.wish = hang(who, box, {beside, 0});
}

void feel(Walker& who, std::string_view emote, bool to_right) {
  auto& over = who.data<Over>();
  take(over.mood);
  // Without this the former chain of timers would go on beside the new one, and two emotes would
  // take turns.
  who.unschedule(over.feeling);
  if (!emote.empty()) feelLater(who, std::string(emote), to_right);
}

}  // namespace overhead
