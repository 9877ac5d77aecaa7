// A game in the making: finish its work or its bugs at once, or stop it.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/logic.h"
#include "app/helper/pop.h"
#include "app/module/studio/making.h"
#include "app/module/studio/work_window.h"
#include "app/net/commands/develop.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"

using namespace stage;
using LogicMsg_pb::DevelopInfo;

namespace {

// Shows the time left for a game's work or for its bugs and lets the player pay to end it at once;
// work can also be stopped, after a second window has asked. debug_ selects the end time, the
// texts and the request that is sent. setContent compares the end with the server's time, and once
// that is reached it turns the buttons grey and, when upward::isForceOver() holds, closes the
// window.
class StudioWorkCancel final : public WorkWindow {
 public:
  StudioWorkCancel(const DevelopInfo& game, bool debug)
      : WorkWindow(LANG("STUDIO_WORK_MIAO_NAME", debug ? 2 : 1, {{"name", game.custom_name()}}), anyGame(), game.company_no()),
        develop_(game),
        debug_(debug),
        end_(debug ? game.debug_end_time() : game.end_time()) {
    setName("xiaoshoumiaoshijian");
    // The bugs offer nothing to stop, so this button goes and the other one takes its new place.
    cancel_->setVisible(!debug);
    if (debug) speed_->setPosition({338, speed_->position().y});
    setContent();
  }

 private:
  static Ref<Node> anyGame() {
    auto icon = make<Sprite>("#ui/pad");
    icon->setScale(1.8f);
    return icon;
  }
  void onEnter() override {
    showStateChoose(develop_.company_no(), true);
    global->done("work.opened");
  }

  // Zero or negative once the end has passed; setContent takes both as over.
  int64_t left() const { return end_ - global->comm.server_time; }
  // Free until isForceOver() holds, then by the time that is left.
  int price() const { return upward::isForceOver() ? helper::logic::getPrice(end_, global->comm.server_time) : 0; }

  void setContent() override {
    const bool over = left() <= 0;
    setRich(*speed_->child<Label>("text"), LANG(debug_ ? "STUDIO_WORK_COMPLETE_DEBUG" : "RESTAURANT_COMPLETE_NOW"));
    setRich(*speed_->child<Label>("money"), over ? LANG("DEVELOP_CANCEL") : priceTag(ITEM_POINT, price()));
    // over_ starts as false, so the buttons change only when the time runs out and not at each
    // call.
    if (over != over_) {
      over_ = over;
      grays(*speed_, over, !over);
      grays(*cancel_, over, !over);
    }
    if (!over || !upward::isForceOver()) return;
    removePopFlag();
    remove();
  }

  void onBtnSpeed() override {
    // This may run after a confirmation, when the window can be gone: the id and the kind are
    // copied, and the window is held weakly.
    const auto send = [id = develop_.id(), debug = debug_, self = Weak<StudioWorkCancel>(this)] {
      const auto fill = [=](auto& request) { request.set_id(id); };
      if (debug)
        app.net.send<DEVELOP_DEBUG_SPEED_UP>(fill);
      else
        app.net.send<DEVELOP_SPEED_UP>(fill);
      if (const auto window = self.lock()) window->onPopClose();
    };
    // Bugs ask in any case, work only once isForceOver() holds; otherwise ask stays empty.
    const bool asks = debug_ || upward::isForceOver();
    GoldConfirm::Offer ask;
    if (asks)
      ask = {.title = LANG(debug_ ? "STUDIO_WORK_COMPLETE_DEBUG" : "COMPANY_LOCK_FINISH"),
             .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price()}}),
             .close_time = end_};
    // After a shortfall the way back opens this window again for the same game and the same kind
    // of work.
    spend({{ITEM_POINT, price()}}, send,
          {.ask = ask, .leave = [this] { onPopClose(); }, .lack = {.back = doors::studioWorkCancel.back(develop_, debug_), .go_back = true}});
  }

  void onBtnCancel() override {
    // Closed first, as the confirmation brings its own way back to a new window like this one.
    onPopClose();
    doors::studioWorkCancelConfirm(develop_);
  }

  // A copy, so the window does not depend on how long the constructor's argument lives.
  DevelopInfo develop_;
  bool debug_, over_ = false;
  int64_t end_;
};
WINDOW(doors::studioWorkCancel, StudioWorkCancel);

// The touch block stays until the plot is free: the map lets go of it.
class StudioWorkCancelConfirm final : public PopupLayer {
 public:
  explicit StudioWorkCancelConfirm(const DevelopInfo& game) : PopupLayer("studio/StudioWorkCancelConfirm", {.mask_closable = true}) {
    const auto window = main_node->child("bg");
    const std::string what = LANG("STUDIO_CANCEL_YANFA");
    window->child<Label>("title")->setText(LANG("STUDIO_CANCEL_TITLE", {{"name", what}}));
    setRich(*window->child<Label>("panel/txt"), LANG("STUDIO_CANCEL_CONFIRM", {{"name", what}}), 35);
    // Always false, because only a game that is not at its bugs shows the button that leads here.
    back = doors::studioWorkCancel.back(game, false);
    window->child("btn")->onTouch(app.commClickHandler([this, id = game.id()] {
      // Cleared before closing, so that the way does not lead back to the window of a game that is
      // being stopped.
      back = {};
      // Set before the request goes out, so that no touch comes in between.
      helper::pop::holdTouches(true);
      app.net.send<DEVELOP_CANCEL>([=](auto& request) { request.set_id(id); });
      removePopSelf();
    }));
    helper::action::panelComeIn(*main_node);
  }
};
WINDOW(doors::studioWorkCancelConfirm, StudioWorkCancelConfirm);

}  // namespace
