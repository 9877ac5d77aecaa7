// A fair: people arrive, and the player learns how good they are before he talks to them. Another fair brings others.
#include <algorithm>
#include <array>
#include <utility>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/module/restaurant/doors.h"
#include "app/module/restaurant/fairs.h"
#include "app/net/commands/restaurant.h"
#include "app/system/upward.h"
#include "stage/bars.h"

using namespace stage;

namespace {

// Shows either "load" or "guests". The people come with the constructor or from the server, as the
// answer to askServer() or to a new fair, and both answers go through come(). From here the player
// goes on to the interview, opens another fair of the same kind, or leaves by way of
// doors::fairEnd.
class Recruitment final : public PopupLayer {
 public:
  // The kind is brought into 1 to 4 because it picks a price row and the names of nodes: 0 becomes
  // 1, and 9 becomes 4.
  Recruitment(int kind, const Guests& guests)
      : PopupLayer("restaurant/Recruitment", {.mask_closable = true, .pop_layer = pop_group::fair}), kind_(std::clamp(kind, 1, fairs::count)), guests_(guests) {
    setName("Recruitment");  // the district leaves the answer to it
    window_->child<Label>("title")->setText(LANG("ZONE_SHA_CNAME", kind_));
    window_->child("guests/Shalon_beginRecruit")->onTouch(app.commClickHandler([this] { btnShow(); }));
    window_->child("guests/btn_again")->onTouch(app.commClickHandler([this] { onBtnClick(); }));
    window_->child("load/kind_" + std::to_string(kind_))->setVisible(true);
    if (guests_.list_size()) initPanelRecruitment();
    helper::action::panelComeIn(*main_node);
    listen<SALON_ITEM_LIST>([this](const Guests& all) { come(all); });
    // The second handler gets no guests; it puts back those set aside when the request was sent.
    listen<SALON_OPEN>([this](const Guests& all) { come(all); }, [this] { guests_ = before_; });
  }

 private:
  // Guests handed over by the caller spare the question.
  void askServer() override {
    if (!guests_.list_size()) app.net.send<SALON_ITEM_LIST>();
  }
  void onEnter() override { global->done("fair.opened"); }
  // The kind is at least 1 here, so the farewell can lead back to this fair.
  void onPopClose() override {
    back = doors::fairEnd.back(guests_, kind_);
    removePopSelf();
  }

  void come(const Guests& all) {
    guests_ = all;
    // The bar is played only when isForceOver() is true; otherwise the result appears at once.
    if (!upward::isForceOver()) return initPanelRecruitment();
    const auto load = window_->child("load");
    load->setVisible(true);
    window_->child("guests")->setVisible(false);
    const auto bar = load->child<Bar>("bar");
    // A run left from an earlier answer would go on moving the bar and call initPanelRecruitment()
    // a second time.
    bar->stop();
    bar->setPercent(0);
    bar->run(wait(0.02f)
                 .then(tween(2.1f,
                             [](Node& node, float part) {
                               static_cast<Bar&>(node).setPercent(100 * part);
                               node.child<Label>("txt_num")->setText(std::to_string(int(100 * part)) + "%");
                             }))
                 .then(call([this] { initPanelRecruitment(); })));
  }

  void initPanelRecruitment() {
    const auto panel = window_->child("guests");
    window_->child("load")->setVisible(false);
    panel->setVisible(true);
    setRich(*panel->child<Label>("btn_again/price"), fairs::priceText(kind_) + "  " + fairs::voucherText(kind_));
    std::array<int, 5> counts{};
    // Counts the guests by tier, a tenth of their quality: 30 goes to tier 3. A quality such as
    // 35, or one of 50 and more, is left out, which also keeps the index within the five counters.
    for (const auto& guest : guests_.list())
      if (const auto row = csv::employee(guest.item_id()); row && row->quality % 10 == 0 && row->quality / 10 < 5) ++counts[size_t(row->quality / 10)];
    // The texts are numbered from 2: tier 0 uses text 2, tier 4 text 6. Tiers without guests show
    // 0.
    for (int tier = 0; tier < 5; ++tier)
      setRich(*panel->child<Label>("lines/quality_" + std::to_string(tier) + "/txt"), LANG("ZONE_SHA_CTEX", tier + 2, {{"num", counts[size_t(tier)]}}));
  }

  // While new people are asked for, guests_ is empty and the tap is ignored.
  void btnShow() {
    if (!guests_.list_size()) return;
    removePopSelf();
    doors::interview(guests_);
  }

  // A fair for points asks and pays through spend(). Otherwise vouchers are checked first, then
  // the price, and only with enough of both does the player get the question.
  void onBtnClick() {
    // The guests are set aside only if the request went out, so a failed send leaves them on the
    // screen. The weak pointer covers a window closed in the meantime.
    const auto send = [kind = kind_, self = Weak<Recruitment>(this)] {
      const bool sent = fairs::open(kind);
      if (const auto fair = self.lock(); fair && sent) fair->before_ = std::exchange(fair->guests_, {});
    };
    // Taken before send can empty guests_, so the way back brings the same people again.
    const Lack lack{.back = doors::fair.back(kind_, guests_)};
    if (fairs::forPoints(kind_)) {
      const int64_t price = fairs::price(kind_)[0].second;
      spend(fairs::price(kind_), send,
            {.ask = {.title = LANG("ZONE_SHA_GOLD_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price}})},
             .leave = [this] { removePopSelf(); },
             .lack = lack});
      return;
    }
    if (!missing({{ITEM_FAIR_VOUCHER, fairs::vouchers(kind_)}}).empty()) return helper::pop::message(LANG("ZONE_SHA_VOUCHER_NO"));
    // The price is known to be missing here; spend() is called for its way of dealing with that,
    // with lack leading back to the fair.
    if (!missing(fairs::price(kind_)).empty()) return void(spend(fairs::price(kind_), send, {.lack = lack}));
    helper::pop::goldconfirm(
        {.title = LANG("ZONE_SHA_GOLD_CONFIRM"), .text = LANG("ZONE_SHA_CKAI_QUE_REN"), .sure = LANG("GOLD_CONFIRM_BTN2_NAME"), .func = send, .hide = true});
  }

  int kind_;
  // before_ holds the previous people between the request and its answer.
  Guests guests_, before_;  // while others are asked for, nobody is here
  Ref<Node> window_ = main_node->child("window");
};
WINDOW(doors::fair, Recruitment);

}  // namespace
