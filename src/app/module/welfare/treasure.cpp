// The lucky bowl: diamonds go in, coins come out, sometimes several times as many. And the cards that bring something every day.
#include <array>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/config/prices.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/module/welfare/doors.h"
#include "app/net/commands/unopened.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// Two windows. In the first, pour() sends the number of a bowl if the points suffice, and filled()
// plays the answer on the bowl kept in poured_, through timed steps that end by closing the window
// or making the buttons touchable again. The fee and the number of turns are read from the
// player's flags each time they are shown. The second, Card, only writes fixed texts on two cards
// and sends nothing.
class Treasure final : public PopupLayer {
 public:
  explicit Treasure(bool alone) : PopupLayer("welfare/Treasure", {.mask_closable = true, .pop_layer = pop_group::detail}) {
    if (!alone) back = doors::welfare.back();
    for (const int offer : {large, small}) {
      bowl(offer)->child("btn")->onTouch(app.commClickHandler([this, offer] { pour(offer); }));
      bowl(offer)->child("rule")->onTouch(
          app.commClickHandler([] { helper::pop::rule({.title = LANG("WELFARE_BOWL_RULE_TITLE"), .content = LANG("WELFARE_BOWL_RULE")}); }));
    }
    show();
    helper::action::panelComeIn(*main_node);
    listen<POINT_TO_MONEY>([this](const auto& won) { filled(won.id(), won.value()); });
  }

 private:
  // The values count: 1 and 2 are also the names of the nodes, bowl_1 and bowl_2, and the id that
  // is sent to the server.
  enum Offer { small = 1, large };
  struct Terms {
    // A fee of 0 means that this turn is free. used counts towards most.
    int fee, used, most;
  };
  static Terms termsOf(int offer) {
    const auto& player = global->player;
    if (offer == small) return {player.flag_point_to_money_fee_1(), player.flag_point_to_money_times_1(), player.flag_point_to_money_times_1_max()};
    return {player.flag_point_to_money_fee_2(), player.flag_point_to_money_times_2(), player.flag_point_to_money_times_2_max()};
  }
  Ref<Node> bowl(int offer) { return main_node->child("img_bg/bowl_" + std::to_string(offer)); }

  void show() {
    for (const int offer : {large, small}) {
      const auto terms = termsOf(offer);
      const std::string price = terms.fee ? "<*500000>" + std::to_string(terms.fee) : LANG("WELFARE_BOWL_FREE");
      // Used-up turns come before the price: a bowl without any left looks off even if the next
      // turn would be free.
      setTone(*bowl(offer)->child<Button>("btn"), terms.used >= terms.most ? "off" : terms.fee ? "price" : "go");
      setRich(*bowl(offer)->child<Label>("btn/price"), price);
      const bool closed = offer == large && global->player.level() < prices::large_bowl;
      // A large bowl below its level names the level instead of the turns. Otherwise 3 used of 10
      // reads as 7 of 10, and never less than 0.
      setRich(*bowl(offer)->child<Label>("days"), closed ? LANG("SYSTEM_LOCK_LV", {{"num", prices::large_bowl}})
                                                         : LANG("WELFARE_BOWL_DAYS", {{"num1", std::max(0, terms.most - terms.used)}, {"num2", terms.most}}));
    }
  }

  void pour(int offer) {
    // The answer doesn't say which bowl it is for, so filled() has to find it here.
    poured_ = offer;
    const int fee = termsOf(offer).fee;
    const auto send = [this, offer] { hold_.send<POINT_TO_MONEY>([=](auto& request) { request.set_id(offer); }); };
    if (missing({{ITEM_POINT, fee}}).empty()) return send();
    // back is emptied first, so that closing doesn't open the welfare window as well. The way back
    // to this bowl goes to the shortfall instead, with false, so that the bowl leads to the
    // welfare window again later.
    back = {};
    removePopSelf();
    doors::shortfall({.need = missing({{ITEM_POINT, fee}}), .back = doors::bowl.back(false)});
  }

  void filled(int multiplier, int64_t coins) {
    show();
    const auto place = bowl(poured_);
    const auto full = place->child("full"), empty = place->child("empty"), luck = place->child("luck");
    // Neither bowl can be poured again before the steps are over. Another tap would change
    // poured_, which the step at 1.4 seconds still reads.
    for (const int offer : {large, small}) bowl(offer)->child("btn")->setTouchable(false);
    helper::component::addAnimation(*place->child("bowl"), "jubaopen", removeSelf(), {}, 5);
    after(0.6f, [full, empty, luck, multiplier] {
      empty->setVisible(false);
      full->setVisible(true);
      // A multiplier of 1 is the ordinary win and gets no extra text. Whatever should happen for
      // every win belongs above this line.
      if (multiplier <= 1) return;
      setRich(*static_cast<Label*>(luck.get()), LANG("WELFARE_BOWL_BAOJI", {{"num", multiplier}}));
      luck->setVisible(true);
      // Rises by 50, hides, and goes back down unseen, so that the next win starts from the same
      // place.
      luck->run(moveBy({0, 50}, 0.5f).then(wait(0.1f)).then(hide()).then(moveBy({0, -50}, 0)));
    });
    after(1.4f, [this, place, coins] {
      helper::component::addAnimation(*place->child("bowl"), "jubaopen_fan", removeSelf(), {}, 5);
      helper::action::playRewardAnim(view().centre(), poured_ == large ? 4 : 1, coins);
    });
    // The coins start at 1.4 seconds, so the window stays a little longer before it closes by
    // itself.
    after(1.8f, [this] {
      if (upward::isForceOver()) return;
      back = {};  // the first games go on
      removePopSelf();
    });
    after(2, [this, full, empty] {
      empty->setVisible(true);
      full->setVisible(false);
      for (const int offer : {large, small}) bowl(offer)->child("btn")->setTouchable(true);
    });
  }

  int poured_ = large;
  Hold hold_{*this, {POINT_TO_MONEY}};
};

class Card final : public PopupLayer {
 public:
  Card() : PopupLayer("welfare/Card", {.mask_closable = true}) {
    back = doors::welfare.back();
    // Cards are numbered from 1 like their nodes, the array from 0: card 1 gets "p", card 2 gets
    // "gb".
    const std::array tags{"p", "gb"};
    for (int card = 1; card <= 2; ++card) {
      const auto panel = main_node->child("img_bg/card_" + std::to_string(card));
      setRich(*panel->child<Label>("price"), LANG("WELFARE_CARD_PRICE", {{"num", 200}, {"type", 200000}}));
      for (int line = 1; line <= 2; ++line)
        setRich(*panel->child<Label>("tip_" + std::to_string(line)),
                LANG("WELFARE_CARD_TIPS", line, {{"num", 100}, {"type", 2}, {"tag", tags[size_t(card) - 1]}}));
    }
    helper::action::panelComeIn(*main_node);
  }
};

}  // namespace

WINDOW(doors::bowl, Treasure);
WINDOW(doors::monthlyCard, Card);
