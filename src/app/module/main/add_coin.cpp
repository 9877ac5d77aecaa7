// Diamonds for coins, once or ten times in a row, or for everybody's coffee, as often as a day allows; every exchange leaves a line.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/rewards.h"
#include "app/net/commands/unopened.h"
#include "app/system/popup_layer.h"
#include "proto/logic.pb.h"
#include "stage/list.h"

using namespace stage;
using helper::mystring::grouped;

namespace {

// Trades diamonds for coins or coffee in two popups built on one frame. Exchange holds the price,
// the number of purchases and the lines of results; AddCoin and AddEnergy send their own requests
// and write their own texts in show. When an answer comes, received has to run before show,
// because it writes price_ into the line and show then replaces it with the fee for the next
// purchase. closed_ is called on closing only if something was bought.
class Exchange : public PopupLayer {
 protected:
  Exchange(std::string_view layout, std::function<void()> closed) : PopupLayer(layout, {.mask_closable = true}), closed_(std::move(closed)) {
    helper::component::addCommonArrow(*window_->child("img_arrow"));
    helper::action::scalePop(*main_node);
  }
  void showTimes(int64_t used, int64_t most) {
    // Never less than zero: 12 used of 10 shows 0 left, not -2.
    setRich(*window_->child<Label>("text_times"), LANG("BUY_COIN_TIMES", {{"left_num", std::max<int64_t>(0, most - used)}, {"max_num", most}}));
    window_->child<Label>("text_price")->setText(grouped(price_));
  }
  void received(const std::string& gain) {
    ++bought_;
    window_->child("none")->setVisible(false);
    // Adds a line and scrolls down to it, so the latest result is the one in view.
    setRich(*results_->append()->child<Label>("text"), LANG("BUY_COIN_COST", {{"num", grouped(price_)}}) + "<*2> " + LANG("BUY_COIN_GET") + " " + gain);
    results_->scrollTo(100, 1);
  }

  Ref<Node> window_ = main_node->child("img_bg");
  Ref<Button> once_ = window_->child<Button>("btn_use");
  int64_t price_ = 0;

 private:
  void onPopClose() override {
    removePopSelf();
    if (bought_ && closed_) closed_();
  }
  std::function<void()> closed_;
  Ref<List> results_ = window_->child<List>("list_result");
  int bought_ = 0;
};

class AddCoin final : public Exchange {
 public:
  explicit AddCoin(std::function<void()> closed) : Exchange("main/AddCoin", std::move(closed)) {
    once_->onTouch(app.commClickHandler([this] { exchange(1); }));
    ten_->onTouch(app.commClickHandler([this] { exchange(10); }));
    helper::logic::addMultiDropTip(LogicMsg_pb::Activity_MultiCritiMoney, *window_->child("multiple"), "MULTIPLE_MONEY_BUY");
    show();
    listen<POINT_TO_MONEY>(
        [this](const auto& gain) {
          // id() is the number in the BUY_COIN_CRIT text, which is left out for 1 or less.
          received("<*1>" + grouped(gain.value()) + (gain.id() > 1 ? "  " + LANG("BUY_COIN_CRIT", {{"num", gain.id()}}) : ""));
          show();
          // left_ was lowered when the request went out. This sends the next one or, at 0, ends
          // the row and frees the buttons.
          exchange(left_);
        },
        [this] { exchange(0); });
  }

 private:
  void show() {
    const auto& player = global->player;
    const int64_t used = player.flag_point_to_money_times_2(), level = player.level();
    price_ = player.flag_point_to_money_fee_2();
    showTimes(used, player.flag_point_to_money_times_2_max());
    // The coins for one exchange, reckoned from the level and the exchanges already used: level 10
    // with 3 used gives 500 + 100 + 100,000 + 3,000 = 103,600.
    const std::string coins = grouped(level * level * 5 + level * 10 + 100'000 + used * 1'000);
    window_->child<Label>("text_gain")->setText(coins);
    setRich(*window_->child<Label>("text_introduce"), "<*99998> " + LANG("BUY_COIN_INTRODUCE", {{"points", grouped(price_)}, {"coins", coins}}));
  }

  // So many more; each asks when the one before it has been answered.
  void exchange(int times) {
    // Sends one request at most. exchange(10) sends the first and leaves 9, its answer calls
    // exchange(9), and so on until the tenth leaves 0 and exchange(0) sends nothing. If send
    // reports false, the row ends in the same way.
    const bool waits = times > 0 && app.net.send<POINT_TO_MONEY>();
    left_ = waits ? times - 1 : 0;
    // Both buttons are locked while an answer is due, or a tap could start a second row and
    // overwrite left_.
    once_->setEnabled(!waits);
    ten_->setEnabled(!waits);
    // The timer of the request before has to go first; otherwise its ten seconds would run out in
    // the middle of a later one and end the row.
    unschedule(patience_);
    if (waits) patience_ = after(10, [this] { exchange(0); });  // the answer is lost
  }

  Ref<Button> ten_ = window_->child<Button>("btn_uses");
  int left_ = 0, patience_ = 0;
};

class AddEnergy final : public Exchange {
 public:
  explicit AddEnergy(std::function<void()> closed) : Exchange("main/AddEnergy", std::move(closed)) {
    once_->onTouch(app.commClickHandler([this] { buy(); }));
    helper::logic::addMultiDropTip(LogicMsg_pb::Activity_MultiBuyEnergy, *window_->child("multiple"), "MULTIPLE_ENERGY_BUY");
    show();
    listen<ENERGY_BUY>([this](const auto& gain) {
      received("<*102>" + grouped(gain.value()));
      show();
    });
  }

 private:
  // Reads the player's data anew each time, as the fee and the count may differ after a purchase.
  // buy compares with the price_ set here, which is the price the player sees.
  void show() {
    const auto& player = global->player;
    price_ = player.flag_buy_energy_fee();
    showTimes(player.flag_buy_energy_times(), player.flag_max_buy_energy_times());
    setRich(*window_->child<Label>("text_introduce"), "<*99998> " + LANG("BUY_ENERGY_INTRODUCE", {{"num", grouped(price_)}}));
  }
  void buy() {
    const auto& player = global->player;
    // Both tests spare a request that cannot succeed. The limit comes first, so a player who has
    // reached it and is short of diamonds as well reads about the limit.
    if (player.flag_buy_energy_times() >= player.flag_max_buy_energy_times()) return helper::pop::message(LANG("BUY_ENERGY_OUT_TIME"));
    if (player.point() < price_) return helper::pop::message(LANG("BUY_ENERGY_OUT_POINT"));
    app.net.send<ENERGY_BUY>();
  }
};

}  // namespace

WINDOW(doors::buyCoins, AddCoin);
WINDOW(doors::buyCoffee, AddEnergy);
