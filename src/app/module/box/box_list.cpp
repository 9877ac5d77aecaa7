// Treasure boxes: four kinds, each of which waits, unlocks for a while, and then opens.
#include <array>

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/logic.h"
#include "app/helper/time.h"
#include "app/module/box/doors.h"
#include "app/module/staff/doors.h"
#include "app/net/commands/box.h"

using namespace stage;
using LogicMsg_pb::TimeBoxInfo, LogicMsg_pb::TimeBoxInfoList;

namespace {

constexpr int kinds = 4;

// Hardly any state is kept between drawings: a change reported by the server makes the window ask
// for TIME_BOX_LIST again, and show() draws all slots anew from that answer. Only paid_ and
// opening_ outlive a drawing.
class BoxList : public PopupLayer {
 public:
  // With details, a box that isn't ready first tells all about itself.
  explicit BoxList(bool details = false) : PopupLayer("box/BoxList", {.opacity = 187.5f, .mask_closable = true}), details_(details) {
    for (int kind = 1; kind <= kinds; ++kind) setRich(*slot(kind).child<Label>("txt_name"), LANG("BOX_TYPE_", kind, {{"tag", "bb"}}));
    slots_->setVisible(false);  // until the server has told what is in them
    helper::action::panelComeIn(*main_node);

    listen<TIME_BOX_LIST>([this](const TimeBoxInfoList& boxes) { show(boxes); });
    listen<TIME_BOX_START>([this](const auto&) { askServer(); });
    // The kind is noted before the list is asked for, so that showSlot() takes this box as ready
    // even if the server's time hasn't reached its end yet.
    listen<TIME_BOX_SPEED_UP>([this](const TimeBoxInfo& box) {
      paid_ = box.type();
      askServer();
    });
    listen<TIME_BOX_NUM_CHANGE_NOTIFY>([this](const auto&) { askServer(); });
    listen<TIME_BOX_FINISH>(
        [this](const ConfigMsg_pb::MissionRewardList& rewards) {
          // opening_ is true only if a tap here sent the request. Then the window gives way to the
          // opening box; otherwise the list is just asked for again. The exchange clears the flag,
          // and so does the failure handler below.
          if (!std::exchange(opening_, false)) return askServer();
          removePopSelf();
          doors::openedBox(rewards);
        },
        [this] { opening_ = false; });
  }

 private:
  void onEnter() override {
    after(0.3f, [] { global->done("boxes.opened"); });
  }
  void askServer() override { app.net.send<TIME_BOX_LIST>(); }
  Node& slot(int kind) { return *slots_->child("BoxList_index" + std::to_string(kind)); }

  void show(const TimeBoxInfoList& boxes) {
    slots_->setVisible(boxes.list_size() > 0);
    main_node->child("window/img_nil")->setVisible(boxes.list_size() == 0);
    // Indexed by kind, so place 0 stays unused. Kinds outside 1 to 4 are dropped, the last of two
    // boxes of one kind wins, and null means there is none. The pointers lead into the message and
    // hold only during this call.
    std::array<const TimeBoxInfo*, kinds + 1> held{};
    for (const auto& box : boxes.list())
      if (box.type() >= 1 && box.type() <= kinds) held[size_t(box.type())] = &box;
    for (int kind = 1; kind <= kinds; ++kind) showSlot(slot(kind), held[size_t(kind)]);
  }

  // The same nodes are drawn again with each list, so everything that one of the three states may
  // have changed is first put back.
  void showSlot(Node& slot, const TimeBoxInfo* box) {
    const auto picture = slot.child<Sprite>("img_box"), shine = slot.child<Sprite>("ground");
    const auto button = slot.child<Button>("btn");
    // The rocking and the pulsing run forever and may be caught halfway, so they have to stop
    // before rotation and scale are reset.
    picture->stop();
    picture->setRotation(0);
    picture->setScale(1);
    picture->setVisible(box);
    shine->setColor({255, 255, 255});
    button->setVisible(box);
    slot.setTouchable(box);
    for (const char* held : {"txt_name", "num"}) slot.child(held)->setVisible(box);
    slot.child("clock")->setVisible(false);
    // With details an empty slot still says that it has no box; without them the label is hidden
    // along with the rest.
    slot.child("txt_state")->setVisible(box || details_);
    if (!box) return slot.child<Label>("txt_state")->setText(LANG("BOX_NOT_UNLOCK"));
    slot.child<Label>("num/txt_num")->setText("x" + std::to_string(box->num()));
    // No begin time means that unlocking hasn't started. With an end at 1000, a box waits at
    // server time 999 and is ready at 1000, or at once if its kind is paid_.
    if (!box->begin_time())
      drawLocked(slot, *box);
    else if (global->comm.server_time < box->end_time() && box->type() != paid_)
      drawWaiting(slot, *box);
    else
      drawReady(slot, *box);
  }

  void drawLocked(Node& slot, const TimeBoxInfo& box) {
    // A box of the paid kind that hasn't begun must be another one than the box paid for, so the
    // mark is dropped here, or this one would skip its wait too.
    if (box.type() == paid_) paid_ = 0;
    setRich(*slot.child<Label>("txt_state"), LANG("BOX_OPEN_TIME_", box.type(), {{"tag", "bb"}}));
    // The handler captures the box by value, for the reference leads into a message that is gone
    // by the time somebody taps.
    act(slot, "calm", LANG("BOX_CLICK_TO_UNLOCK"), [this, box] {
      if (details_) return tell(box);
      app.net.send<TIME_BOX_START>([&](auto& request) { request.set_id(box.type()); });
    });
  }

  void drawWaiting(Node& slot, const TimeBoxInfo& box) {
    const int64_t end = box.end_time();
    slot.child("txt_state")->setVisible(false);
    slot.child("clock")->setVisible(true);
    slot.child("img_box")->run(wait(1.6f).then(rotateTo(4, 0.08f)).then(rotateTo(-4, 0.12f)).then(rotateTo(0, 0.08f)).forever());
    act(slot, "price", LANG("BOX_UNLOCKED_NOW"), [this, box] { details_ ? tell(box) : offer(box.type(), box.end_time()); });
    const auto price = slot.child<Label>("btn/txt_price");
    // When the clock runs out the window doesn't decide by itself that the box is ready, but asks
    // for the list again.
    countdown(*slot.child<Label>("clock/time"), end,
              {.ended = [this] { askServer(); },
               .say =
                   [price, end](int64_t left) {
                     // The price depends on the time left, so it is worked out anew whenever the
                     // clock's text is, as a side effect of that.
                     setRich(*price, "<*500000>" + std::to_string(helper::logic::getPrice(end, global->comm.server_time)));
                     return helper::time::intToCountDown(left, {.color = "w"});
                   }});
    // This has to follow act(), which hides the price and puts the caption at 0.54 of the height.
    // On a button 100 high the caption moves from 54 up to 70 and leaves room for the price below
    // it.
    slot.child("btn/txt_act")->setPosition(slot.child("btn")->size().w / 2, slot.child("btn")->size().h * 0.7f);
    for (const char* priced : {"strip", "txt_price"}) slot.child("btn")->child(priced)->setVisible(true);
  }

  void drawReady(Node& slot, const TimeBoxInfo& box) {
    slot.child<Label>("txt_state")->setText(LANG("BOX_W_OPEN"));
    slot.child<Sprite>("ground")->setColor({255, 214, 74});
    slot.child("img_box")->run(scaleTo(1.1f, 0.35f).ease(sineInOut).then(scaleTo(1, 0.35f).ease(sineInOut)).forever());
    // With |= a send that returns false can't clear the flag set by an earlier tap whose answer is
    // still to come.
    act(slot, "go", LANG("BOX_OPEN"), [this, kind = box.type()] { opening_ |= hold_.send<TIME_BOX_FINISH>([=](auto& request) { request.set_id(kind); }); });
  }

  // The button, and the whole slot with it.
  void act(Node& slot, std::string_view tone, const std::string& caption, std::function<void()> what) {
    const auto button = slot.child<Button>("btn");
    setTone(*button, tone);
    for (const char* priced : {"strip", "txt_price"}) button->child(priced)->setVisible(false);
    const auto label = button->child<Label>("txt_act");
    label->setText(caption);
    label->setPosition(button->size().w / 2, button->size().h * 0.54f);
    // The button takes a copy and the slot, coming last, the original; the other way round the
    // button would be left with a moved-from function.
    button->onTouch(app.commClickHandler(what));
    slot.onTouch(app.tintClickHandler(std::move(what)));
  }

  void tell(const TimeBoxInfo& box) {
    // The way to the detail window is set before this one is removed, and carries its own box
    // along.
    back = doors::boxDetail.back(box);
    removePopSelf();
  }
  // Static, and the request captures only the kind, so paying doesn't depend on this window still
  // being there. The price is taken at the moment of the tap.
  static void offer(int kind, int64_t end) {
    const int price = helper::logic::getPrice(end, global->comm.server_time);
    doors::payPoints({.price = price,
                      .title = LANG("BOX_OPEN_SPEED_POP_TITLE"),
                      .text = LANG("BOX_OPEN_SPEED_POP_TEXT", {{"num", price}}),
                      .request = [kind] { app.net.send<TIME_BOX_SPEED_UP>([=](auto& request) { request.set_id(kind); }); },
                      .close_time = end});
  }

  Ref<Node> slots_ = main_node->child("window/slots");
  Hold hold_{*this, {TIME_BOX_FINISH}, {.cards = true}};
  Hold stale_{*this, {TIME_BOX_START, TIME_BOX_SPEED_UP}, TIME_BOX_LIST};
  int paid_ = 0;  // the kind that doesn't wait, though the clock may be a second late
  bool details_, opening_ = false;
};

// Differs from BoxList only in details_: a tap on a locked or waiting box leads to its detail
// window instead of starting or hurrying it.
struct BoxListNew final : BoxList {
  BoxListNew() : BoxList(true) {}
};

}  // namespace

WINDOW(doors::boxes, BoxList);
WINDOW(doors::boxesInDetail, BoxListNew);
