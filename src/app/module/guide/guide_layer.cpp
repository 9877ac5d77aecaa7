// Shows the player what to tap: the rest of the screen is dim and hears no fingers, what is meant stands in a ring.
#include <climits>
#include <cmath>
#include <utility>

#include "app/app.h"
#include "app/component/map_view.h"
#include "app/component/rich_text.h"
#include "app/component/town.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_stage.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/animation.h"
#include "app/helper/keep_clear.h"
#include "app/module/guide/aim.h"
#include "app/module/guide/room.h"
#include "app/module/guide/sheet.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/canvas.h"
#include "stage/fingers.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float armed_after = 0.5f;  // a finger that was on its way down means nothing
constexpr int visitor = 154;         // a stage whose target isn't copied: he moves, and is smaller than a finger
constexpr int first_free_stage = 101;

// What is meant, drawn once more above the dim: as it is at that moment, whichever way the phone turns.
class Copy final : public Node {
 public:
  explicit Copy(Node& target) : target_(&target) {
    setName("guide_clone_node");
    setAnchor({0, 0});
    setSize(view().size);
  }

 private:
  void draw(Canvas& canvas) override {
    Node* target = target_.get();
    if (!target || !target->onStage()) return;
    target->world();
    target->visit(canvas, shade());
  }
  Weak<Node> target_;
};

class GuideLayer final : public GuideSheet {
 public:
  GuideLayer(const csv::Guide& guide, const csv::GuideStage& step, Node* target)
      : GuideSheet("guide/Guide"), step_(step), force_(guide.force == 1), target_(target) {
    setName("GuideLayer");
    const auto dim = main_node->child("img_panel");
    dim->setVisible(target && force_ && step.transparency <= 0);
    hint_->setVisible(target && force_ && !step.special_close && !step.guide_say.empty());
    if (!target) return;
    if (!step.scene_move.empty() || step.fallow > 0) bringIntoView(0.3f);
    if (dim->visible() && !step.lingxing && step.again_panel.empty() && step.id != visitor) add(copy_ = make<Copy>(*target));
    if (!step.special_close) {
      const float size = step.scale_quan > 0 ? float(step.scale_quan) : 1;
      if (step.lingxing || step.id == visitor) {
        ring_ = helper::animation::createByName("yindaoshouzhi");
        ring_->setScale(size);
      } else {
        ring_ = frame_ = breathingFrame();
        ring_->add(hand_ = pointingFinger());
      }
      ring_->setName("guangquan");
      Node* plot = step.lingxing ? target->parent() : nullptr;
      const bool signs = plot && dynamic_cast<const Town*>(plot->parent());  // they hang over it, and stay free
      signs ? plot->add(ring_, INT_MAX - 1) : add(ring_);
    }
    if (step.finger > 0 || (ring_ && !frame_)) add(finger_ = pointingFinger(step.finger_pose));
    if (hint_->visible()) {
      const auto plate = hint_->child<Plaque>("img_content");
      setRich(plate->label(), "<bb>" + std::string(step.guide_say));
      plate->setSize(plate->size());  // as wide as the words, before it is placed
    }
    add(hint_);
    helper::pop::keepClear(*hint_->child("img_content"));
    if (frame_) helper::pop::keepClear(*frame_);
    arrange();
    keepUp();
    if (step.is_free) return;
    onTouch([](Node&, const Touch&) {});
    watch(*this, touches, [this](const Touch& touch) { follow(touch); });
    after(armed_after, [this] { armed_ = true; });
  }

 private:
  void onEnter() override {
    every(1 / 60.f, [this] { keepUp(); });
    if (step_.fallow > 0) every(0.1f, [this] { bringIntoView(0.1f); });
  }
  void onExit() override {
    if (ring_ && ring_->parent() != this) ring_->remove();
    if (global) global->guide.swallow_touch = false;
  }
  void arrange() override {
    alignAs(*hint_, step_.say_pos);
    if (copy_) copy_->setSize(view().size);
  }

  // ---- What is meant ----
  bool there() const { return target_ && target_.get()->onStage(); }
  Aim aim() const { return {step_, *target_.get()}; }
  bool ready() const { return armed_ && aim().ready(); }
  void bringIntoView(float seconds) {
    if (!there()) return;
    for (Node* up = target_.get(); up; up = up->parent())
      if (auto* map = dynamic_cast<MapView*>(up)) return map->scrollToCenter(map->map().toLocal(target_.get()->toWorld(aim().area().middle())), seconds);
  }

  // Nothing points at what slides away with its window, and the hint comes when that has arrived: on the way it would leap from place to
  // place.
  void followWindow(const Node& target) {
    const Node* up = &target;
    while (up && !dynamic_cast<const PopupLayer*>(up)) up = up->parent();
    const auto* window = static_cast<const PopupLayer*>(up);
    setVisible(!window || !window->closing());
    if (window && window->main_node && window->main_node->running(ARRIVE_ACTION_TAG))
      hint_->setOpacity(0);
    else if (hint_->opacity() <= 0)
      hint_->run(fadeIn(0.15f));
  }

  // The ring stays with it, whatever moves.
  void keepUp() {
    if (!there()) return;
    const Node& target = *target_.get();
    followWindow(target);
    const Point middle = target.toWorld(aim().area().middle());
    if (ring_ && ring_->parent()) ring_->setPosition(ring_->parent()->toLocal(middle));
    if (ring_ && ring_->parent() && step_.lingxing) lie(target);
    if (frame_) enclose(target.world().bounds(aim().area()));
    if (frame_ && hint_->visible()) besideButton(target.world().bounds(aim().area()));
    if (finger_) finger_->setPosition(middle);
    if (hint_->visible() && step_.lingxing) besideHouse(middle);
    if (hint_->visible()) turnTail(middle);
  }

  // On the ground, as wide as the plot seems from here, so that the names of the houses stay free.
  void lie(const Node& plot) {
    constexpr float inner = 126, narrow = 1.3f, wide = 2.8f, flat = 0.54f;
    const Matrix& ground = ring_->parent()->world();
    const float seen = std::clamp(plot.worldBox().w / inner, narrow, wide) / std::hypot(ground.x[0], ground.x[1]);
    ring_->setScale(Point{seen, seen * flat});
  }

  // The hand is at its lower right corner, higher up if it would leave the screen, or at the upper one from above.
  void enclose(const Rect& box) {
    constexpr float inside = 26, room = 30, reach = 64;
    surround(*frame_, box, target_.get());
    const bool low = box.y < room;
    hand_->setPosition(frame_->size().w - inside, low ? frame_->size().h - inside : inside + std::max(0.f, reach - box.y));
    hand_->setScale(Point{0.8f, low ? -0.8f : 0.8f});
  }

  void besideButton(const Rect& box) {
    if (!hasMoved(box)) return;
    const Node* target = target_.get();
    constexpr float hand = 60;  // reaches out of the frame
    const Size hint = hint_->child("img_content")->size();
    hint_->setPosition(Room(Room::windowOf(target), target).best({hint.w, hint.h + hand}).at);
  }

  void turnTail(Point middle) {
    const auto plate = hint_->child("img_content"), tail = hint_->child("tail");
    const Size half = plate->size() * 0.5f;
    const Point to = middle - hint_->position();
    const bool upright = std::abs(to.y) > half.h + 20;
    constexpr float corner = 30, out = 10;
    const Point at = upright ? Point{std::clamp(to.x, corner - half.w, half.w - corner), to.y > 0 ? half.h + out : -half.h - out}
                             : Point{to.x > 0 ? half.w + out : -half.w - out, 0};
    tail->setPosition(hint_->centre() + at);
    tail->setRotation(upright ? (to.y > 0 ? 180.f : 0.f) : (to.x > 0 ? -90.f : 90.f));
  }

  // The map can't bring each house to the middle of the view, from where the hint is reckoned.
  void besideHouse(Point middle) {
    arrange();
    const Size all = view().size, half = hint_->child("img_content")->size() * 0.5f;
    const Point at = hint_->position() + middle - view().centre();
    hint_->setPosition(std::clamp(at.x, half.w, std::max(half.w, all.w - half.w)), std::clamp(at.y, half.h, std::max(half.h, all.h - half.h)));
  }

  // ---- Fingers ----
  bool hit(Point) const override { return held_back_; }
  void follow(const Touch& touch) {
    if (!there()) return void(held_back_ = false);
    const Ref<Node> keep(this);
    auto& guide = global->guide;
    if (touch.phase == Touch::began) {
      began_in_ = false;
      held_back_ = true;
      if (touchedAt(touch.at) != this) return;  // it is for something above: whether he wants to leave
      began_in_ = aim().holds(touch.at);
      held_back_ = guide.swallow_touch = !ready() || (force_ && !began_in_);
      guide.guide_touch_limit = held_back_;
    } else if (touch.phase == Touch::ended) {
      const bool held_back = std::exchange(held_back_, false);  // the phone's way back is free again
      if (ready() && began_in_ && !held_back && aim().holds(touch.at)) return guide.answered();
      if (force_)
        guide.guide_touch_limit = true;
      else if (step_.id >= first_free_stage && !held_back)
        guide.missed();
    }
  }

  const csv::GuideStage& step_;
  const bool force_;
  Weak<Node> target_;
  Ref<Node> hint_ = main_node->child("img_guide"), copy_, ring_, finger_, hand_;  // she is read above the ring
  Ref<Sprite> frame_;
  bool armed_ = false, began_in_ = false, held_back_ = false;
};

}  // namespace

AT_START(guide_layer) {
  guide_look.showGuide = [](const csv::Guide& guide, const csv::GuideStage& step, Node* target) {
    if (running()) running()->add(make<GuideLayer>(guide, step, target), app.config.game.ZORDER_LEVEL.GUIDE);
  };
}
