// Shows the player what to tap: the rest of the screen is dim and hears no fingers, what is meant stands in a ring.
#include <climits>
#include <cmath>
#include <utility>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/town.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_stage.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/animation.h"
#include "app/module/guide/aim.h"
#include "app/module/guide/sheet.h"
#include "app/system/calm.h"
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
    if (!step.scene_move.empty() || step.fallow > 0) aim().bringIntoView(0.3f);
    if (dim->visible() && !step.lingxing && step.again_panel.empty() && step.id != visitor) add(copy_ = make<Copy>(*target));
    if (!step.special_close) {
      const float size = step.scale_quan > 0 ? float(step.scale_quan) : 1;
      if (step.lingxing || step.id == visitor) {
        ring_ = helper::animation::createByName("yindaoshouzhi");
        ring_->setScale(size);
      } else {
        ring_ = frame_ = breathingFrame();
      }
      ring_->setName("guangquan");
      Node* plot = step.lingxing ? target->parent() : nullptr;
      const bool signs = plot && dynamic_cast<const Town*>(plot->parent());  // they hang over it, and stay free
      signs ? plot->add(ring_, INT_MAX - 1) : add(ring_);
    }
    if (step.finger > 0) add(finger_ = pointingFinger(step.finger_pose));
    if (hint_->visible()) setRich(hint_->child<Plaque>("img_content")->label(), "<bb>" + std::string(step.guide_say));
    add(hint_);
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
    if (step_.fallow > 0)
      every(0.1f, [this] {
        if (there()) aim().bringIntoView(0.1f);
      });
  }
  void onExit() override {
    if (ring_ && ring_->parent() != this) ring_->remove();
    if (global) global->guide.swallow_touch = false;
  }
  void arrange() override {
    if (copy_) copy_->setSize(view().size);
  }

  // ---- What is meant ----
  bool there() const { return target_ && target_.get()->onStage(); }
  Aim aim() const { return {step_, *target_.get()}; }
  bool ready() const { return armed_ && aim().ready(); }

  // Nothing points at what slides away with its window.
  void followWindow(const Node& target) {
    const Node* up = &target;
    while (up && !dynamic_cast<const PopupLayer*>(up)) up = up->parent();
    setVisible(!up || !static_cast<const PopupLayer*>(up)->closing());
  }

  // The ring stays with it, whatever moves.
  void keepUp() {
    if (!there()) return;
    const Node& target = *target_.get();
    followWindow(target);
    const Point middle = target.toWorld(aim().area().middle());
    const Rect what = target.world().bounds(aim().area());
    if (ring_ && ring_->parent()) ring_->setPosition(ring_->parent()->toLocal(middle));
    if (ring_) ring_->setVisible(aim().ready());  // it asks for a tap
    if (ring_ && ring_->parent() && step_.lingxing) lie(target);
    if (frame_) surround(*frame_, what, &target);
    if (finger_) finger_->setPosition(middle);
    if (!hint_->visible()) return;
    placeHint(what);
    turnTail(middle);
  }

  // On the ground, as wide as the plot seems from here, so that the names of the houses stay free.
  void lie(const Node& plot) {
    constexpr float inner = 126, narrow = 1.3f, wide = 2.8f, flat = 0.54f;
    const Matrix& ground = ring_->parent()->world();
    const float seen = std::clamp(plot.worldBox().w / inner, narrow, wide) / std::hypot(ground.x[0], ground.x[1]);
    ring_->setScale(Point{seen, seen * flat});
  }

  // It hides nothing of what it is about.
  void placeHint(const Rect& what) {
    constexpr float apart = 24;
    alignAs(*hint_, step_.say_pos);
    const Rect box = hint_->child("img_content")->worldBox();
    const float up = what.top() + apart - box.y, down = box.top() + apart - what.y;
    if (box.meets(what)) hint_->setPosition(hint_->position() + Point{0, up < down ? up : -down});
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

  // ---- Fingers ----
  bool hit(Point) const override { return held_back_; }
  void follow(const Touch& touch) {
    if (!there()) return void(held_back_ = false);
    const Ref<Node> keep(this);
    auto& guide = global->guide;
    if (touch.phase == Touch::began) {
      held_back_ = true;
      heard_ = touchedAt(touch.at) == this;
      if (!heard_) return void(held_back_ = false);  // it is for something above: whether he wants to leave
      began_in_ = aim().holds(touch.at);
      if (began_in_ && ready()) nothingMeant();  // though he has just tapped her words away there
      held_back_ = guide.swallow_touch = !ready() || (force_ && !began_in_);
      guide.guide_touch_limit = held_back_;
    } else if (touch.phase == Touch::ended && heard_) {
      const bool held_back = std::exchange(held_back_, false);
      if (began_in_ && !held_back && aim().holds(touch.at)) return guide.answered();
      if (force_)
        guide.guide_touch_limit = true;
      else if (step_.id >= first_free_stage)
        guide.missed();
    }
  }

  const csv::GuideStage& step_;
  const bool force_;
  Weak<Node> target_;
  Ref<Node> hint_ = main_node->child("img_guide"), copy_, ring_, finger_;  // she is read above the ring
  Ref<Sprite> frame_;
  bool armed_ = false, began_in_ = false, held_back_ = false;
  bool heard_ = false;  // the finger that is down
};

}  // namespace

AT_START(guide_layer) {
  guide_look.showGuide = [](const csv::Guide& guide, const csv::GuideStage& step, Node* target) {
    if (running()) running()->add(make<GuideLayer>(guide, step, target), app.config.game.ZORDER_LEVEL.GUIDE);
  };
}
