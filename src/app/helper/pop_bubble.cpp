// The one tooltip.
#include "app/component/rich_text.h"
#include "app/helper/animation.h"
#include "app/helper/pop.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float away = 20, edge = 8;    // from the finger, and from the rim of the screen
constexpr float apart = 18, over = 18;  // of the box from there, and what its bulb stands out above it

// The tip is a point near the finger, and its box is a child that may shift away from it to stay
// visible.
class Tooltip final : public Node {
 public:
  Ref<Sprite> box;
  Point offset, corner;  // from the finger, and of the box from there

  // The box stays on the screen, wherever the finger goes.
  void follow(Point finger) {
    // The tip must already have a parent, since the position is converted into the parent's space.
    setPosition(parent()->toLocal(finger + offset));
    const Size size = box->size();
    // Measured from `corner`, not from where the box stands now, so an earlier shift doesn't add
    // to the next one.
    const Rect wanted = world().bounds({corner.x - size.w * box->anchor().x, corner.y - size.h * box->anchor().y, size.w, size.h});
    // How far to move along one axis. With room 640, a box 200 long at 500 may start at 432 at
    // most, so it moves by -68. The inner max keeps the clamp's bounds in order when the box is
    // longer than the screen.
    const auto lack = [](float low, float length, float room) { return std::clamp(low, edge, std::max(edge, room - edge - length)) - low; };
    box->setPosition(toLocal(toWorld(corner) + Point{lack(wanted.x, wanted.w, view().size.w), lack(wanted.y, wanted.h, view().size.h)}));
  }
};

// A weak reference, so a tooltip that went with its scene is simply not found here any more.
Weak<Tooltip> current;

// It reacts when the finger is lifted, not when it comes down.
Ref<Node> cover(std::string_view name, Color fill, Size size) {
  const auto mask = make<Panel>(fill);
  mask->setName(name);
  mask->setSize(size);
  mask->onTouch([](Node&, const Touch& touch) {
    if (touch.phase == Touch::ended) helper::pop::hideBubble();
  });
  return mask;
}

Ref<Sprite> boxAround(const Ref<Node>& content, Size size, bool badge) {
  auto box = make<Sprite>("#ui/tip");
  box->setSize(size);
  content->setAnchor({0.5f, 0.5f});
  content->setPosition(box->centre());
  box->add(content, 3);
  if (!badge) return box;
  const auto bulb = make<Sprite>("#ui/bulb");
  bulb->setScale(0.6f);
  bulb->setRotation(-12);
  bulb->setPosition(4, size.h - 4);
  box->add(bulb, 2);
  return box;
}

}  // namespace

namespace helper::pop {

// Null comes back if no scene runs or the content maker yields nothing; a plain tooltip has by
// then already taken the old one away.
Ref<Node> showBubble(Point at, const upward::Bubble& what, const Where& where) {
  if (!what.modal) hideBubble();
  Scene* scene = running();
  if (!scene) return {};

  Ref<Node> content;
  float width = what.size.w;
  if (what.content) {
    content = what.content();
    if (!content) return {};
    width = content->size().w + 20;
  } else {
    content = make<RichText>(what.text, RichLook{.font = 22, .width = width - 40});
  }
  const float high = content->size().h + 20;

  // The box opens towards the middle of the screen sideways, and upwards wherever it fits. In a
  // view 640 high, a box 100 high without a badge at y = 400 needs 400 + 20 + 18 + 100 + 8 = 546
  // and opens upwards; at 520 it would need 666 and opens downwards.
  const bool left = at.x < view().centre().x, low = at.y < view().centre().y || at.y + away + apart + high + (what.badge ? over : 0) + edge < view().size.h;
  const Point way{left ? 1.f : -1.f, low ? 1.f : -1.f};
  const auto tip = make<Tooltip>();
  tip->offset = what.modal ? Point{} : way * away;

  const auto box = tip->box = boxAround(content, {width, high}, what.badge);
  // The anchor is the box's corner nearest to the finger, or its middle when modal.
  box->setAnchor(what.modal ? Point{0.5f, 0.5f} : Point{left ? 0.f : 1.f, low ? 0.f : 1.f});
  tip->corner = what.modal ? Point{} : way * apart;
  tip->add(box);
  box->setScale(0);
  box->run(scaleTo(1, 0.2f).ease(backOut));

  if (!what.modal) {
    const auto arrow = helper::animation::createByName("press_arrow");
    arrow->setScale(way * 0.5f);
    arrow->setPosition(way * 14);
    tip->add(arrow, 1);
  }

  Node& parent = what.modal || !where.parent ? *scene : *where.parent;
  parent.add(tip, 999'999);
  // Comes after add(), as follow() needs the parent, and after the box has its size, anchor and
  // corner.
  tip->follow(what.modal ? view().centre() : at);
  if (what.modal) {
    const auto mask = cover("mask", {0, 0, 0}, view().size);
    mask->setOpacity(0);
    mask->run(fadeTo(120, 0.5f));
    // The mask is part of the tip, so removing the tip takes it along; its low order keeps it
    // behind the box.
    tip->add(mask, -100);
  }
  if (where.click_mask) tip->add(cover("click_mask", {0, 0, 0, 0}, view().size * 2), -100);
  current = Weak<Tooltip>(tip);
  return tip;
}

void moveBubble(Point at) {
  if (const auto tip = current.lock()) tip->follow(at);
}
void hideBubble() {
  if (const auto tip = current.lock()) tip->remove();
  resetBubble();
}
void resetBubble() { current = {}; }

}  // namespace helper::pop

AT_START(tooltips) {
  // The node is dropped and no `Where` is passed on, so tooltips asked for this way belong to the
  // running scene.
  upward::showBubble = [](Node&, Point at, const upward::Bubble& what) { helper::pop::showBubble(at, what); };
  upward::moveBubble = helper::pop::moveBubble;
  upward::hideBubble = helper::pop::hideBubble;
  upward::resetBubble = helper::pop::resetBubble;
}
