// Diamonds for coins, once or ten times in a row, as often as a day allows; every exchange leaves a line.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/rewards.h"
#include "app/net/commands/unopened.h"
#include "app/system/popup_layer.h"
#include "proto/logic.pb.h"
#include "stage/list.h"

using namespace stage;
using helper::mystring::grouped;

namespace {

class AddCoin final : public PopupLayer {
 public:
  explicit AddCoin(std::function<void()> closed) : PopupLayer("main/AddCoin", {.mask_closable = true}), closed_(std::move(closed)) {
    once_->onTouch(app.commClickHandler([this] { exchange(1); }));
    ten_->onTouch(app.commClickHandler([this] { exchange(10); }));
    helper::component::addCommonArrow(*window_->child("img_arrow"));
    helper::logic::addMultiDropTip(LogicMsg_pb::Activity_MultiCritiMoney, *window_->child("multiple"), "MULTIPLE_MONEY_BUY");
    show();
    helper::action::scalePop(*main_node);
    listen<POINT_TO_MONEY>([this](const auto& gain) { received(gain.id(), gain.value()); }, [this] { exchange(0); });
  }

 private:
  void onPopClose() override {
    removePopSelf();
    if (bought_ && closed_) closed_();
  }

  void show() {
    const auto& player = global->player;
    const int64_t used = player.flag_point_to_money_times_2(), most = player.flag_point_to_money_times_2_max(), level = player.level();
    price_ = player.flag_point_to_money_fee_2();
    const std::string price = grouped(price_), coins = grouped(level * level * 5 + level * 10 + 100'000 + used * 1'000);
    setRich(*window_->child<Label>("text_times"), LANG("BUY_COIN_TIMES", {{"left_num", std::max<int64_t>(0, most - used)}, {"max_num", most}}));
    window_->child<Label>("text_price")->setText(price);
    window_->child<Label>("text_gain")->setText(coins);
    setRich(*window_->child<Label>("text_introduce"), "<*99998> " + LANG("BUY_COIN_INTRODUCE", {{"points", price}, {"coins", coins}}));
  }

  // So many more; each asks when the one before it has been answered.
  void exchange(int times) {
    const bool waits = times > 0 && app.net.send<POINT_TO_MONEY>();
    left_ = waits ? times - 1 : 0;
    once_->setEnabled(!waits);
    ten_->setEnabled(!waits);
  }

  void received(int multiplier, int64_t coins) {
    ++bought_;
    std::string line = LANG("BUY_COIN_COST", {{"num", grouped(price_)}}) + "<*2> " + LANG("BUY_COIN_GET") + " <*1>" + grouped(coins);
    if (multiplier > 1) line += "  " + LANG("BUY_COIN_CRIT", {{"num", multiplier}});
    setRich(*results_->append()->child<Label>("text"), line);
    results_->scrollTo(100, 1);
    show();
    exchange(left_);
  }

  std::function<void()> closed_;
  Ref<Node> window_ = main_node->child("img_bg");
  Ref<Button> once_ = window_->child<Button>("btn_use"), ten_ = window_->child<Button>("btn_uses");
  Ref<List> results_ = window_->child<List>("list_result");
  int bought_ = 0, left_ = 0;
  int64_t price_ = 0;
};

}  // namespace

POPUP("app.module.main.AddCoin", AddCoin, std::function<void()>);
