// What was gained flies to where it is counted.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/config/layers.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/icons.h"
#include "app/helper/math.h"
#include "app/helper/mystring.h"
#include "app/system/upward.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::action {

// The screen that owns the counters fills in these callbacks. Both are tested before use, so
// flights still play while they are empty and merely lack a target or a pulse.
Hub hub;

namespace {

// With no lookup installed it gives an empty Ref, which callers treat like a part that isn't on
// the screen.
Ref<Node> part(std::string_view path) { return hub.part ? hub.part(path) : Ref<Node>(); }

// Where an item is counted, on the stage.
std::optional<Point> targetOf(int64_t item) {
  // A part that isn't found gives nullopt and not a default point. flyHome then lets the icon fade
  // near where it started.
  const auto in = [](std::string_view name, auto&& place) -> std::optional<Point> {
    const auto found = part(name);
    return found ? std::optional(place(*found)) : std::nullopt;
  };
  // The icon's position counts from its counter, so the counter itself converts it to the stage.
  const auto icon = [](Node& counter) { return counter.toWorld(counter.child("icon")->position()); };
  switch (item) {
    case ITEM_MONEY: return in("img_coin_unlock", icon);
    case ITEM_POINT: return in("img_diamond_unlock", icon);
    case ITEM_DATA_POINT: return in("img_scope_point", icon);
    case ITEM_EXPERIENCE:
      return in("img_level", [](Node& level) {
        const auto bar = level.child("loading");
        return level.toWorld(bar->position() + bar->centre());
      });
    case ITEM_SCOPE_POINT_1:
    case ITEM_SCOPE_POINT_2:
    case ITEM_SCOPE_POINT_3:
      return in("img_level", [&](Node& level) {
        // The three ids must follow each other without a gap, as the difference picks the name:
        // ITEM_SCOPE_POINT_1 gives "num_1", and an id two higher gives "num_3".
        const auto counter = level.child("num_" + std::to_string(item - ITEM_SCOPE_POINT_1 + 1));
        return counter->worldCentre();
      });
    // Here the position of the part itself is wanted, which counts from its parent. Without a
    // parent it is taken as it is.
    default: return in("img_more", [](Node& more) { return more.parent() ? more.parent()->toWorld(more.position()) : more.position(); });
  }
}

// Brings icons of different sizes to one height, 64 points times `scale`: a picture 128 high asked
// for at 1.25 is scaled by 0.625 and stands 80 high. The lower bound of 1 avoids a division by
// zero for a picture without height.
Ref<Node> pictureOf(int64_t item, float scale) {
  const auto made = logic::getItemIcon(item);
  made->setAnchor({0.5f, 0.5f});
  made->setScale(scale * 64 / std::max(1.f, made->size().h));
  return made;
}

// The variant picks one of five offsets from the start, and a variant outside 0 to 4 counts as 0.
// Variant 2 to the right lands 50 across and 100 up.
Point landing(Point start, const Flight& how) {
  constexpr Point left[] = {{-100, 0}, {-100, 0}, {-50, 100}, {-50, -100}, {-50, -100}};
  constexpr Point right[] = {{100, 0}, {100, 0}, {50, 100}, {50, -100}, {-50, -200}};
  const int spot = how.variant >= 0 && how.variant < int(std::size(left)) ? how.variant : 0;
  return start + (how.left ? left : right)[spot];
}

// Other items than money get one icon each, up to 20. An amount of zero or less isn't raised here,
// so the caller has to draw at least one.
int smallOnes(int64_t item, int64_t amount) {
  constexpr int64_t most = 20;
  if (item != ITEM_MONEY) return int(std::min(amount, most));
  // Rounds up, and caps the amount at 6600 first, which also keeps the result within an int. For
  // 1000 the bounds are 4 and 31, from which the random count is then clamped to 5 to 20.
  const auto parts = [&](int64_t worth) { return int((std::min(amount, most * 330) + worth - 1) / worth); };
  return std::clamp(stage::random(parts(330), parts(33)), 5, int(most));
}

// One of them: out to its own place, then home.
void flyHome(Scene& scene, int64_t item, Point from, std::optional<Point> out, std::optional<Point> home) {
  const auto icon = pictureOf(item, 0.5f);
  icon->setPosition(from);
  scene.add(icon, layer::above_all);
  // A random delay of up to 0.3 s pulls the icons apart, which would otherwise move as one block.
  Action way = wait(float(stage::random(0, 30)) / 100);
  if (out) way = std::move(way).then(moveTo(*out, 0.2f).ease(easeOut()));
  // Without a home the end is the start: dx is 0, and the icon only sways up or down while it
  // fades.
  const Point start = out.value_or(from), end = home.value_or(start);
  const float dx = end.x - start.x;
  // Each call draws its own height, up to 60 points above or below the start, so no two paths need
  // be alike.
  const auto bend = [&](float part) { return Point{start.x + dx * part, start.y + float(stage::random(-60, 60))}; };
  // The fade waits 0.6 s and takes 0.2 s, so it ends together with the curve of 0.8 s, and only
  // then is the icon removed.
  icon->run(
      std::move(way).then(curveTo(bend(0.25f), bend(0.5f), end, 0.8f).ease(sineInOut).with(wait(0.6f).then(fadeOut(0.2f).ease(easeIn())))).then(removeSelf()));
}

void showAmount(Scene& scene, int64_t item, int64_t amount, Point at) {
  // The tag chooses the style of the text. Items without one, such as the scope points, show no
  // amount at all.
  const std::string_view tag = item == ITEM_MONEY ? "eg" : item == ITEM_EXPERIENCE ? "lb" : item == ITEM_POINT || item == ITEM_DATA_POINT ? "y" : "";
  if (tag.empty()) return;
  const auto label = make<RichText>(fmt::format("<{}>+{}", tag, mystring::grouped(amount)), RichLook{.font = 30, .outline = {COLOR_STROKE, 2.5f}});
  label->setPosition(at);
  scene.add(label, layer::above_all + 1);
  // The fade covers the last half second of the two that the label rises.
  label->run(moveBy({0, 200}, 2).with(wait(1.5f).then(fadeOut(0.5f))).then(removeSelf()));
}

void flash(Scene& scene, Point at) {
  // The end action takes the burst off the stage. It also makes the animation finite, whatever
  // repeat its table row has.
  const auto burst = animation::createByName("reward_tx", removeSelf());
  burst->setName("reward_tx_special");
  burst->setPosition(at);
  scene.add(burst, layer::above_all);
}

}  // namespace

// One large picture flies to a landing place beside the start, shrinks there, and breaks up into
// small icons that go to the counter. Without a running scene nothing happens.
void playRewardAnimNew(Point start, int64_t item, int64_t amount, const Flight& how) {
  Scene* scene = running();
  if (!scene) return;
  constexpr float amount_wide = 100;
  Point land = landing(start, how);
  // Keeps the amount 100 points off either side. The inner max keeps the upper bound from falling
  // below the lower one, which clamp doesn't allow: a view 150 wide would give 50, and gets 100.
  land.x = std::clamp(land.x, amount_wide, std::max(amount_wide, view().size.w - amount_wide));
  const auto big = pictureOf(item, 1.25f);
  big->setPosition(start);
  scene->add(big, layer::above_all);
  // The height falls with x as measured on the stage, not with the way flown. From (300, 200) to x
  // = 400, the first bend lies at x = 325 and y of about 322.
  const auto bend = [&](float part) {
    const float x = start.x + (land.x - start.x) * part;
    return Point{x, start.y + 150 - 0.0871543f * x};
  };
  big->run(curveTo(bend(0.25f), bend(0.5f), land, 0.5f)
               .then(wait(0.1f))
               .then(scaleTo(0.5f, 0.2f))
               .then(call([scene, item, amount, how, land] {
                 // Looked up only when the picture has landed, so a counter that moved or appeared
                 // during the flight is found where it is now.
                 const auto home = targetOf(item);
                 const int count = smallOnes(item, amount);
                 // With `left` the icons spread from -30 to 100 across, otherwise from -100 to 30,
                 // so the wider part lies opposite to the side of the flight.
                 const int inwards = how.left ? -30 : -100, outwards = how.left ? 100 : 30;
                 for (int i = 0; i < std::max(1, count); ++i) {
                   std::optional<Point> out;
                   // A single icon skips the spread and leaves straight from the landing place.
                   if (count > 1) out = land + Point{float(stage::random(inwards, outwards)), float(stage::random(-100, 100))};
                   flyHome(*scene, item, land, out, home);
                 }
                 showAmount(*scene, item, amount, land);
               }))
               .then(removeSelf()));
  if (how.flash) flash(*scene, start);
}

// Amounts of zero or less show nothing. The label needs no position here, as playJumpAnim puts it
// at the start, and with no callback given it also removes it.
void playRewardAnim(Point start, int kind, int64_t amount) {
  if (amount <= 0 || !running()) return;
  const auto label =
      make<RichText>(fmt::format("<*{}><{}>{}", kind * 1'000'000, kind == ITEM_MONEY || kind == ITEM_PAID_MONEY ? "eg" : "y", mystring::grouped(amount)),
                     RichLook{.font = 25, .outline = {COLOR_STROKE, 2}});
  running()->add(label, layer::above_all);
  playJumpAnim(*label, start, 0.2f, float(stage::random(70, 80)), float(stage::random(40, 120)));
}

// Runs in three stages: the box jumps, then lies there with a light until the player touches the
// screen, then flies to the target and pulses it.
void playBoxAnim(Point start, int box_type, std::string_view target) {
  Scene* scene = running();
  if (!scene) return;
  const auto button = part(target);
  // Taken before the jump and kept, so the flight goes to where the button was at the call.
  // Without a button the box ends where it lies.
  const std::optional<Point> home = button ? std::optional(button->worldCentre()) : std::nullopt;
  const auto box = make<Sprite>(fmt::format("#items/public_box_1000{}", box_type));
  scene->add(box, layer::above_all);
  // The target is copied into a string, since the view may point to text that is gone by the time
  // of the touch.
  const auto flyAway = [box = box.get(), home, target = std::string(target)] {
    ellipseAction(*box, home.value_or(box->position()), [target] {
      if (hub.pulse) hub.pulse(target);
    });
  };
  // Because a callback is given, the jump leaves the box on the stage. ellipseAction removes it
  // later.
  playJumpAnim(*box, start, 0.2f, float(stage::random(70, 80)), float(stage::random(40, 120)), [scene, box = box.get(), flyAway] {
    const auto light = loadLayout("AnimaLightGiftParent");
    light->setPosition(box->position());
    light->setScale(0.7f);
    scene->add(light, layer::above_all - 1);
    const auto catcher = make<Panel>();
    // Twice the view and centred on it, so that a touch anywhere counts.
    catcher->setSize(view().size * 2);
    catcher->setPosition(view().centre());
    scene->add(catcher, layer::above_windows);
    catcher->onTouch([light, flyAway](Node& self, const Touch&) {
      // Removing the catcher may drop its last reference, and with it this very handler and what
      // it captured. The extra Ref keeps both alive until flyAway has been called.
      const auto kept = Ref<Node>(&self);
      light->remove();
      self.remove();
      flyAway();
    });
  });
}

// Four bounces to the right, each with 1/1.5 of the height and time of the one before. What the
// node was doing is stopped first. With `done` the node stays and the caller must remove it;
// without, it fades and goes.
void playJumpAnim(Node& node, Point start, float leg, float angle, float height, std::function<void()> done) {
  node.stop();
  node.setPosition(start);
  // The angle is in degrees, and its sine is a divisor below, so 0 and 180 are not allowed.
  const double slope = angle * M_PI / 180;
  Action way = wait(0);
  for (int bounce = 0; bounce < 4; ++bounce) {
    // The top lies height times the cotangent of the angle further on, and the end twice as far:
    // 100 high at 75 degrees gives about 27 and 54.
    const Point top{start.x + float(height * std::cos(slope) / std::sin(slope)), start.y + height}, end{2 * top.x - start.x, start.y};
    // Divided before its first use, so a leg of 0.2 s already starts at about 0.13 s.
    leg /= 1.5f;
    way = std::move(way).then(moveTo(top, leg).ease(easeOut(1.5f))).then(moveTo(end, leg).ease(easeIn(1.5f)));
    height /= 1.5f;
    start = end;
  }
  node.run(done ? std::move(way).then(call(std::move(done))) : std::move(way).then(fadeOut(0.8f)).then(removeSelf()));
}

void ellipseAction(Node& node, Point target, std::function<void()> done) {
  const Point lift{20, 80}, hop{0, 20};
  // Worked out before the hops. These cancel each other out, so the node is back at the start of
  // the path when the tween begins. The path must hold at least one point, as the last index is
  // its size less one.
  const auto path = math::calcEllipsePath(node.position(), target).points;
  node.run(moveBy(lift, 0.4f)
               .then(moveBy(lift * -1, 0.4f).ease(backOut))
               .then(moveBy(hop, 0.2f))
               .then(moveBy(hop * -1, 0.2f))
               .then(tween(1, [path](Node& self, float part) { self.setPosition(path[std::min(size_t(part * float(path.size())), path.size() - 1)]); }))
               .then(call([done = std::move(done)] {
                 // Called before the node is removed, so the callback still finds it on the stage.
                 if (done) done();
               }))
               .then(removeSelf()));
}

void bezierAction(Node& node, Point target, std::function<void()> done) {
  const Point start = node.position(), way = target - start;
  // The speed is constant: a way as long as the diagonal of the view takes 2 s, half of it 1 s.
  // The fade below fills the last seventh of that time.
  const float time = 2 * distance(start, target) / distance({}, {view().size.w, view().size.h});
  node.run(wait(0.5f)
               .then(curveBy({way.x * 0.25f, way.y * 0.25f + 150}, {way.x * 0.5f, way.y * 0.5f + 100}, way, time)
                         .ease(sineIn)
                         .with(wait(time * 6 / 7).then(fadeOut(time / 7))))
               .then(call([done = std::move(done)] {
                 if (done) done();
               }))
               .then(removeSelf()));
}

}  // namespace helper::action

AT_START(flights) {
  // Lets code that knows only `upward` start a flight. It leaves from the middle of the view,
  // experience goes to the left and other items to the right, and `first` decides on the flash.
  upward::flyReward = [](int item, int64_t count, bool first, int slot) {
    helper::action::playRewardAnimNew(view().centre(), item, count, {.flash = first, .left = item == ITEM_EXPERIENCE, .variant = slot});
  };
}
