// A gift for each day of the month. Who missed some can catch up, for points.
#include <algorithm>
#include <ctime>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/sign_in.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/told_by_top_bar.h"
#include "app/module/welfare/doors.h"
#include "app/net/commands/welfare.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::SignReward, LogicMsg_pb::SignRewardList;

namespace {

// Shows the gifts of the month and one button, which signs for today or, once that is done,
// catches up a missed day for points. The answer to SIGN_REWARD_QUERY fills the list. A SIGN_IN
// without an error refreshes the button, names the gift and asks for the list again. What the
// button offers is worked out anew from the flags on global->player, so those must be up to date
// before showButton() or tellReward() runs.
std::tm today() {
  const time_t time = global->comm.server_time;
  return *std::localtime(&time);
}

class Sign final : public PopupLayer {
 public:
  Sign() : PopupLayer("welfare/Sign", {.mask_closable = true}) {
    back = doors::welfare.back();
    button_->onTouch(app.commClickHandler([this] { onBtnSign(); }));
    window_->child<Plaque>("ribbon")->setText(LANG("WELFARE_SIGN_TITLE", {{"month", today().tm_mon + 1}}));
    helper::action::panelComeIn(*main_node);

    listen<SIGN_REWARD_QUERY>([this](const SignRewardList& days) { show(days); });
    listenTo(SIGN_IN, [this](int, std::string_view, int error) {
      if (error) return helper::pop::message(LANG("WELFARE_SIGN_FAIL"));
      showButton();
      tellReward();
      app.net.send<SIGN_REWARD_QUERY>();
    });
  }

 private:
  void askServer() override { app.net.send<SIGN_REWARD_QUERY>(); }

  static bool signedToday() { return global->player.flag_is_sign_today(); }
  // Days of this month since the server opened, less those that were signed.
  static int missed() {
    // Both times are in seconds, and the 1 counts the opening day itself: a server that opened two
    // and a half days ago is in its third day.
    const int64_t age = (global->comm.server_time - global->player.flag_server_open_time()) / 86400 + 1;
    // Days before the server opened don't count. On the 10th, with the server in its third day and
    // one day signed, min(3, 10) - 1 gives 2. Until today is signed, today is among them.
    return int(std::clamp<int64_t>(std::min<int64_t>(age, today().tm_mday) - global->player.flag_sign_days_of_month(), 0, 31));
  }
  static int price() { return prices::missedDay(global->player.flag_sign_fillup_times()); }

  void showButton() {
    const bool can_sign = !signedToday(), can_catch_up = !can_sign && missed() >= 1;
    // can_sign counts as 1 here and takes today out of the missed days, for it can still be signed
    // free of charge. With nothing missed that would give -1, hence the max.
    setRich(*window_->child<Label>("txt_rest"), LANG("WELFARE_SIGN_REST", {{"num", std::max(0, missed() - can_sign)}}));
    button_->setTitle(LANG(can_sign ? "WELFARE_SIGN_BTN2" : can_catch_up ? "WELFARE_SIGN_BTN1" : "WELFARE_SIGN_BTN3"));
    button_->label().setPosition(button_->centre() + Point{0, can_catch_up ? 15.f : 2.f});
    setTone(*button_, can_sign ? "go" : can_catch_up ? "price" : "off");
    button_->setEnabled(can_sign || can_catch_up);
    setRich(*button_->child<Label>("txt_price"), can_catch_up ? LANG("WELFARE_SIGN_BTN1_MONEY", {{"num", price()}}) : "");
  }

  void show(const SignRewardList& days) {
    showButton();
    const int taken = int(std::ranges::count_if(days.list(), [](const SignReward& day) { return day.is_signed() == 1; }));
    const auto list = window_->child<List>("list");
    list->removeItems();
    // The cells come in turn and may be filled when the message is already gone, so the lambda
    // keeps its own copy of the days.
    helper::component::fillInTurn(*list, size_t(days.list_size()), 0.01f, [days, taken](Node& cell, size_t i) {
      const auto& day = days.list(int(i));
      helper::component::showItem(*cell.child<Sprite>("img_item"), day.type_id(), {.count = day.num(), .tip = true});
      cell.child<Label>("txt_day")->setText(std::to_string(i + 1));
      cell.child("signed")->setVisible(day.is_signed() == 1);
      // Gifts go by the number of signings, not by the date: with four days signed, index 4, the
      // fifth cell, is tinted as the next one.
      if (int(i) == taken && !signedToday()) cell.setColor({255, 226, 130});
    });
    if (taken > 15)
      after(0.4f, [list] {
        // Cells may still be on their way after 0.4 seconds, so the size is checked again before
        // the sixteenth is shown.
        if (list->items().size() > 15) list->showItem(15, 0.2f);
      });
  }

  void onBtnSign() {
    const auto send = [] { app.net.send<SIGN_IN>(); };
    // Signing and catching up send the same message. Only the second goes through spend().
    if (!signedToday()) return send();
    if (missed() < 1) return;
    const auto leave = [this] {
      back = {};
      removePopSelf();
    };
    spend({{ITEM_POINT, price()}}, send,
          {.ask = {.title = LANG("WELFARE_SIGN_GOLD_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price()}})},
           .leave = leave,
           .lack = {.back = doors::signIn.back()}});
  }

  // Coins and gems are counted where everybody sees them.
  static void tellReward() {
    const auto day = today();
    // tm_year counts from 1900 and tm_mon from 0. The last key is the number of signed days, so
    // the flag must already include the signing that was just answered.
    const auto reward = csv::sign_in(day.tm_year + 1900, day.tm_mon + 1, global->player.flag_sign_days_of_month());
    if (reward && !toldByTopBar(reward->item_id)) helper::pop::message({reward->item_id, reward->item_count});
  }

  // The order of these members matters: button_ is looked up in window_, and the constructor's
  // body uses both.
  Ref<Node> window_ = main_node->child("window");
  Ref<Button> button_ = window_->child<Button>("btn_sign");
  Hold stale_{*this, {SIGN_IN}, SIGN_REWARD_QUERY};
};

}  // namespace

WINDOW(doors::signIn, Sign);
