// A licence that another company sells.
#include "app/app.h"
#include "app/component/amount.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/time.h"
#include "app/module/develop/doors.h"
#include "app/module/develop/facts.h"
#include "app/net/commands/console.h"

using namespace stage;
using LogicMsg_pb::ConsoleInfo;

namespace {

// The constructor compares the offer's account_id with the player's. An offer of another account
// gets the button, the amount picker and a running price, while one's own gets just the clock to
// down_time.
class MarketBuy final : public PopupLayer {
 public:
  MarketBuy(ConsoleInfo info, int list) : PopupLayer("develop/MarketBuy", {.mask_closable = true, .pop_layer = 2}), info_(std::move(info)), list_(list) {
    showFacts(*window_->child("facts"), info_, Seen::offered);
    const bool mine = info_.account_id() == global->player.account_id();
    window_->child("buy")->setVisible(!mine);
    window_->child("txt_mine")->setVisible(mine);
    mine ? showEnd() : offer();
    helper::action::panelComeIn(*main_node);
    // The answer closes the window and asks for both lists again, since a sale changes the
    // licences that are left as well as the player's own consoles.
    listen<CONSOLE_MARKET_BUY>([this](const auto&) {
      removePopSelf();
      app.net.send<CONSOLE_LIST>();
      app.net.send<CONSOLE_MARKET_LIST>();
    });
  }

 private:
  void showEnd() {
    countdown(*window_->child<Label>("txt_mine"), info_.down_time(), {.say = [](int64_t left) {
      return LANG("DEVELOP_MARKET_XIAJIA_TIME", {{"text1", helper::time::intToCountDown(left, {.color = "r"})}});
    }});
  }

  // With 3 licences at 200'000 each this gives 600'000. The label and the payment both call it, so
  // they can't differ.
  int64_t total() const { return buy_num_ * info_.auth_price(); }
  void offer() {
    const auto button = window_->child("buy/btn");
    // buy_num_ has to be set before the label, because total() reads it.
    chooseAmount(*window_->child("buy/amount"), {.most = info_.left_times(), .changed = [this, button](int64_t count) {
                                                   buy_num_ = count;
                                                   setRich(*button->child<Label>("price"), "<*1>" + helper::mystring::grouped(total()));
                                                 }});
    button->onTouch(app.commClickHandler([this] { buy(); }));
  }
  void buy() {
    // Takes the id and the count by value, so it needs nothing of the window when spend() calls
    // it.
    const auto send = [id = info_.id(), count = buy_num_] {
      app.net.send<CONSOLE_MARKET_BUY>([=](auto& request) {
        // Just the position tells the two numbers apart: first the id, then the count.
        request.add_array(id);
        request.add_array(count);
      });
    };
    // If the money is lacking, the way back carries the same offer and list number.
    spend({{ITEM_MONEY, total()}}, send, {.lack = {.back = doors::marketBuy.back(info_, list_), .pop_layer = 3, .go_back = true}});
  }

  ConsoleInfo info_;
  int list_;
  int64_t buy_num_ = 1;
  Ref<Node> window_ = main_node->child("img_bg");
};

}  // namespace

WINDOW(doors::marketBuy, MarketBuy);
