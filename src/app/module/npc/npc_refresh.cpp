// How long until the next visitor comes, and points that bring him at once. A banner greets him.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/logic.h"
#include "app/helper/time.h"
#include "app/module/npc/doors.h"
#include "app/net/commands/unopened.h"
#include "app/system/popup_layer.h"

using namespace stage;

namespace {

// Counts down to the next visitor and lets the player bring him at once; both ways end in a
// banner. Every half second the clock and the price are drawn again from the player's flag and the
// server time. When no time is left, or when CLEAN_SYS_MISSION_CD could be sent, greet closes the
// window and opens the banner, which removes itself after one second.
class NPCTaskShow final : public PopupLayer {
 public:
  NPCTaskShow() : PopupLayer("npc/TaskStart", {.mask_closable = true}) {
    after(1, [this] { remove(); });
  }
};

class NPCRefresh final : public PopupLayer {
 public:
  NPCRefresh() : PopupLayer("npc/NPCRefresh", {.mask_closable = true}) {
    window_->child("btn_ref")->onTouch(app.commClickHandler([this] {
      // If send returns false, the window and its countdown stay as they are.
      if (app.net.send<CLEAN_SYS_MISSION_CD>()) greet();
    }));
    helper::component::addAnimation(*clock_, "clock_pr");
    walk();
    show();
    watch_ = every(0.5f, [this] { left() > 0 ? show() : greet(); });
    helper::action::panelComeIn(*main_node);
    after(0.3f, [this] { whistle(); });
  }

 private:
  static int64_t left() { return global->player.flag_sys_mission_time() - global->comm.server_time; }

  void show() {
    // The constructor calls this without looking at the time, so a moment already past is drawn as
    // zero.
    setRich(*time_, helper::time::intToCountDown(std::max<int64_t>(0, left()), {.color = "g"}));
    // Needs the new text's width, so it must follow setRich. A text 100 wide puts the clock 76 to
    // the left of the label's position.
    clock_->setPosition(time_->position().x - time_->laid().size.w / 2 - 26, time_->position().y);
    const int price = helper::logic::getPrice(global->player.flag_sys_mission_time(), global->comm.server_time);
    setRich(*window_->child<Label>("btn_ref/fee"), priceTag(ITEM_POINT, price));
  }

  void walk() {
    const auto figure = helper::armature::createByName("xiaofan");
    // The negative width scale mirrors him.
    figure->setScale(Point{-2, 2});
    figure->setPosition(261.5f, 128.5f - figure->size().h);  // his middle, at twice his size
    figure->play("front_walk");
    street_->add(figure);
  }

  void whistle() {
    const auto bubble = street_->child("qipao");
    bubble->setVisible(true);
    bubble->run(scaleTo(1.2f, 0.5f).then(scaleTo(1, 0.5f)));
    // The two moves cancel out, so the endless loop does not drift.
    bubble->child("music")->run(wait(0.3f).then(moveBy({0, 5}, 0.5f).then(moveBy({0, -5}, 0.5f)).forever()));
  }

  void greet() {
    // Stopped first, since a further tick without time left would greet again.
    unschedule(watch_);
    removePopSelf();
    popUp<NPCTaskShow>();
  }

  Ref<Node> window_ = main_node->child("panle_bg"), street_ = window_->child("task_bg/rect_panel"), clock_ = window_->child("clock");
  Ref<Label> time_ = window_->child<Label>("time");
  int watch_ = 0;
};

}  // namespace

WINDOW(doors::newOrder, NPCTaskShow);
WINDOW(doors::newVisitor, NPCRefresh);
