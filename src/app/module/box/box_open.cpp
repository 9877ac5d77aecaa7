// One treasure box by itself: what may be in it, how long it takes, and the button that goes on with it.
#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/logic.h"
#include "app/helper/time.h"
#include "app/module/box/doors.h"
#include "app/net/commands/box.h"

using namespace stage;
using LogicMsg_pb::TimeBoxInfo;

namespace {

// box_ is the whole state. Each answer that starts or hurries the box replaces it, and show()
// derives text, price, colour and the button's action from it anew.
class BoxOpen final : public PopupLayer {
 public:
  explicit BoxOpen(const TimeBoxInfo& box) : PopupLayer("box/BoxOpen", {.opacity = 187.5f, .mask_closable = true}), box_(box) {
    // Closing normally leads back to the list. Where something else follows, back is emptied
    // first.
    back = doors::boxes.back();
    // Keeps the names of pictures and texts within the four that are used: 0 becomes 1, and 7
    // becomes 4. The requests still send the type as it came.
    const int kind = std::clamp(box.type(), 1, 4);
    window_->child<Sprite>("img_box")->setPicture("#treasures/chest_" + std::to_string(kind));
    setRich(*window_->child<Label>("txt_name"), LANG("BOX_TYPE_", kind, {{"tag", "bb"}}));
    setRich(*window_->child<Label>("gift_1"), LANG("BOX_GIFT_", kind));
    setRich(*window_->child<Label>("gift_2"), LANG("BOX_GIFT2_", kind));
    helper::component::addAnimation(*window_->child("ground_1"), "box_card");
    helper::component::addAnimation(*window_->child("ground_2"), "box_user");
    show();
    helper::action::panelComeIn(*main_node);

    listen<TIME_BOX_START>([this](const TimeBoxInfo& started) {
      box_ = started;
      show();
    });
    listen<TIME_BOX_SPEED_UP>([this](const TimeBoxInfo& hurried) {
      box_ = hurried;
      show();  // paid for, even if it doesn't open at once
      open();
    });
    listen<TIME_BOX_FINISH>([this](const ConfigMsg_pb::MissionRewardList& rewards) {
      // The opening follows at once and leads to the list itself when it ends, so this window
      // mustn't do so as well.
      back = {};
      removePopSelf();
      doors::openedBox(rewards);
    });
  }

 private:
  // The values are part of the text keys: show() appends 2, 3 or 4 to BOX_OPEN_TIME_DES_. Another
  // order or start would pick other texts.
  enum State { locked = 2, unlocking, ready };
  void show() {
    // The begin time is looked at first, since the end time counts only once unlocking has begun.
    // With an end at 1000 the state is unlocking at 999 and ready at 1000.
    const State state = !box_.begin_time() ? locked : global->comm.server_time < box_.end_time() ? unlocking : ready;
    const auto time = window_->child<Label>("clock/time"), price = button_->child<Label>("txt_price"), act = button_->child<Label>("txt_act");
    window_->child<Label>("txt_state")->setText(LANG("BOX_OPEN_TIME_DES_", state));
    window_->child("clock")->setVisible(state != ready);
    price->setVisible(state == unlocking);
    act->setPosition(button_->size().w / 2, button_->size().h * (state == unlocking ? 0.7f : 0.54f));
    act->setText(LANG(state == locked ? "BOX_BEGIN_OPEN" : state == unlocking ? "BOX_UNLOCKED_NOW1" : "BOX_UNLOCKED"));
    setTone(*button_, state == locked ? "calm" : state == unlocking ? "price" : "go");
    if (state == locked) setRich(*time, LANG("BOX_OPEN_TIME_", box_.type(), {{"tag", "w"}}));
    // At the end show() runs again and finds the state by the server's time; should that still be
    // short of the end, another countdown starts.
    if (state == unlocking)
      countdown(*time, box_.end_time(),
                {.ended = [this] { show(); },
                 .say =
                     [this, price](int64_t left) {
                       setRich(*price, "<w><*500000>" + std::to_string(cost()));
                       return helper::time::intToCountDown(left, {.color = "w"});
                     }});
    // The handler keeps the state of this drawing, so show() has to run after every change of
    // box_, or the button would do what fitted before.
    button_->onTouch(app.commClickHandler([this, state] { state == locked ? unlock() : state == unlocking ? hurry() : open(); }));
  }

  // Worked out at each call, since it changes with the time left; the button's label and the
  // question before paying each ask for it.
  int cost() const { return helper::logic::getPrice(box_.end_time(), global->comm.server_time); }
  void unlock() {
    app.net.send<TIME_BOX_START>([this](auto& request) { request.set_id(box_.type()); });
  }
  void open() {
    hold_.send<TIME_BOX_FINISH>([this](auto& request) { request.set_id(box_.type()); });
  }
  void hurry() {
    // The request captures the kind and not this window, so that it can still be sent after the
    // window has been left. If points are lacking, the way back leads to this same box.
    spend({{ITEM_POINT, cost()}}, [kind = box_.type()] { app.net.send<TIME_BOX_SPEED_UP>([=](auto& request) { request.set_id(kind); }); },
          {.ask = {.title = LANG("BOX_UNLOCKED_NOW1"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", cost()}}), .close_time = box_.end_time()},
           .leave =
               [this] {
                 back = {};
                 removePopSelf();
               },
           .lack = {.back = doors::boxDetail.back(box_)}});
  }

  TimeBoxInfo box_;
  // Members are set up in the order of their declaration, so window_ has to stand before button_,
  // which is looked up in it.
  Ref<Node> window_ = main_node->child("img_bg");
  Ref<Button> button_ = window_->child<Button>("btn");
  Hold hold_{*this, {TIME_BOX_FINISH}, {.cards = true}};
};

}  // namespace

WINDOW(doors::boxDetail, BoxOpen);
