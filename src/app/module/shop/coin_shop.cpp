/*
 * Shows the offers of one shop, with details of the chosen one, and sells them or has them renewed
 * for a fee. What differs between shops comes in through `about_`. A list from the server passes
 * through show, which fills the cells and ends in select; select draws the details, and buy takes
 * whatever it chose. Places in `offers_`, `bought_` and the list on screen correspond, so they are
 * replaced together. A purchase only sets its mark in `bought_`, which the next list clears.
 */
#include "app/module/shop/coin_shop.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/skills.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/shop_coin.h"
#include "app/global/comm.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/talent.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/shop/shop_buy.h"
#include "app/net/commands/store.h"

using namespace stage;
using ConfigMsg_pb::ConfigShop, ConfigMsg_pb::ConfigShopList;

namespace {

constexpr int64_t shop_clock = 8 * 3600;  // the shops go by their own time of day

}  // namespace

CoinShop::CoinShop(About about) : PopupLayer("shop/CoinShop", {.mask_closable = true}), about_(std::move(about)) {
  window_->child("refresh")->onTouch(app.commClickHandler([this] { renew(); }));
  detail_->child("buy")->onTouch(app.commClickHandler([this] { buy(); }));
  // Hidden until show has offers, as there is nothing to choose or buy before.
  detail_->setVisible(false);
  showCoins();
  helper::action::panelComeIn(*main_node);
  // A request that could not be sent stays owed. It is made up for when a list for another shop
  // arrives, or when the second handler given to listen is called.
  const auto askOwed = [this] {
    if (owed_) askServer();
  };
  listen<ITEM_SHOP_LIST>(
      [this, askOwed](const ConfigShopList& offers) {
        if (offers.type() == about_.shop) return show(offers);
        askOwed();
      },
      askOwed);
  listen<ITEM_SHOP_REFRESH>([this](const ConfigShopList& offers) {
    showCoins();
    if (offers.type() == about_.shop) show(offers);
  });
  listen<ITEM_BUY>([this](const LogicMsg_pb::ItemBuyReq& bought) {
    showCoins();
    // The answer names an offer and not its place, so the place is searched for; the same id in
    // another shop does not count.
    for (size_t at = 0; at < list_->items().size(); ++at) {
      const auto& offer = offers_.list(int(at));
      if (offer.id() != bought.id() || about_.shop != bought.shop_type()) continue;  // another shop may lie above this one
      helper::pop::message({offer.item_id(), offer.item_num()});
      bought_[at] = true;
      list_->items()[at]->seek("no_item")->setVisible(true);
    }
    // The details must follow, since the chosen offer may be the one just bought and its button
    // has to go.
    select(chosen_);
  });
}

// Also called by the timer in show once the offers have run out.
void CoinShop::askServer() {
  owed_ = !app.net.send<ITEM_SHOP_LIST>([this](auto& request) { request.set_id(about_.shop); });
}

// Shows what the player holds of each coin this shop takes, with `also` as an extra one unless it
// is zero. Called after every purchase and renewal, as both can change the amounts.
void CoinShop::showCoins() {
  Cost held;
  if (const auto row = csv::shop_coin(about_.shop))
    for (const int64_t coin : csv::numbers(row->coin_type)) held.emplace_back(coin, global->item.getItemNum(coin));
  if (about_.also) held.emplace_back(about_.also, global->item.getItemNum(about_.also));
  showCost(*window_->child("daoju_list"), held, "INVESTORS_ITEM_COIN_W");
}

void CoinShop::show(const ConfigShopList& offers) {
  // Must be compared before `offers_` is overwritten. The same ids in the same order keep the
  // choice; any difference sets it back to the first offer.
  const bool same = std::ranges::equal(offers.list(), offers_.list(), {}, &ConfigShop::id, &ConfigShop::id);  // after a lost link
  offers_ = offers;
  // From here on max_buy in the new list tells what is sold out.
  bought_ = {};
  // Seconds since midnight on the shops' clock. A renewal at 57600 gives 57600 + 28800 = 86400,
  // remainder 0, shown as 00:00.
  const int64_t at = (offers.shop_refresh_time() + shop_clock) % 86400;
  setRich(*window_->child<Label>("next_time"), LANG("INVESTORS_NEXT_UPDATE", {{"text", fmt::format("{:02}:{:02}", at / 3600, at / 60 % 60)}}));
  setRich(window_->child<Button>("refresh")->label(), LANG("SHOP_REFRESH_BTN") + "  " + LANG("INVESTORS_UPDATE_BTN", {{"num", about_.fee()}}));
  showCoins();
  // `bought_` has a fixed size; offers beyond it are not shown, so each cell has its mark.
  const size_t count = std::min<size_t>(bought_.size(), size_t(offers.list_size()));
  list_->removeItems();
  list_->fill(count, [this](Node& cell, size_t i) { showOffer(cell, i); });
  detail_->setVisible(count > 0);
  if (count) select(same ? chosen_ : 0);
  // Every list starts its own timer, so the former one has to go or several would ask.
  unschedule(watch_);
  watch_ = every(1, [this] {
    if (offers_.shop_refresh_time() > global->comm.server_time) return;
    // The timer ends itself before asking and thus asks once; the list that comes back starts the
    // next.
    unschedule(std::exchange(watch_, 0));
    askServer();
  });
}

Cost CoinShop::costOf(size_t at) const {
  const auto& offer = offers_.list(int(at));
  return csv::pairs(offer.price_type(), offer.price());
}
// Bought since the last list came, or already without stock in that list.
bool CoinShop::gone(size_t at) const { return bought_[at] || offers_.list(int(at)).max_buy() <= 0; }

void CoinShop::showOffer(Node& cell, size_t at) {
  const auto& offer = offers_.list(int(at));
  cell.setName("offer_" + std::to_string(at + 1));
  helper::component::showItem(*cell.child<Sprite>("icon"), offer.item_id(), {.count = offer.item_num()});
  showCost(*cell.child("price"), costOf(at), "INVESTORS_ITEM_COIN");
  cell.child("no_item")->setVisible(gone(at));
  cell.onTouch(app.tintClickHandler([this, at] { select(at); }, ClientApp::each_tap));
}

// Marks one cell and fills the details for it. Also used to redraw the same choice after a
// purchase.
void CoinShop::select(size_t at) {
  if (at >= size_t(offers_.list_size())) return;  // sold out, and something was bought in the shop above
  chosen_ = at;
  for (size_t i = 0; i < list_->items().size(); ++i) {
    list_->items()[i]->seek("item_chose")->setVisible(i == at);
    // The price of the chosen cell has its own style unless it is gone, so all prices are written
    // again and the former choice loses it.
    showCost(*list_->items()[i]->seek("price"), costOf(i), i == at && !gone(at) ? "INVESTORS_ITEM_COIN_SEL" : "INVESTORS_ITEM_COIN");
  }
  const auto& offer = offers_.list(int(at));
  const auto row = csv::item(offer.item_id());
  const auto place = detail_->child("item_bg");
  place->clear();
  // A staff card shows a portrait and skills in place of an item picture and a description.
  // Without a table row it is treated as an item with an empty name.
  const bool person = row && row->item_type == item_type::staff_card;
  const auto picture = person ? helper::component::createStaffIcon(offer.item_id(), {.scale = 0.8f})
                              : Ref<Node>(helper::component::createItemIcon(offer.item_id(), {.tip = true}));
  if (!person) picture->setScale(1.4f);
  picture->setPosition(place->centre());
  place->add(picture);
  const auto& here = global->employee.getEmployee(offer.item_id());
  // Both star and quality must be at their limits. This only adds a note to the name; the buy
  // button goes by gone alone.
  const bool complete = person && here && here->star() >= limits::star && here->quality() >= limits::quality;  // another contract brings nothing
  setRich(*detail_->child<Label>("num"), LANG("INVESTORS_ITEM_NAME", {{"text", std::string(row ? row->name : "")}, {"num", offer.item_num()}}) +
                                             (complete ? "  <r>" + LANG("STAFF_STAR_MAX_BTN") : ""));
  const auto about = csv::texts(row ? row->des1 : "");  // what it does; behind it somebody's remark
  setRich(*detail_->child<Label>("desc"), about.empty() || person ? "" : about[0]);
  detail_->child("skills")->setVisible(person);
  if (person) {
    const auto who = newcomer(offer.item_id());
    showSkills(*detail_->child("skills"), who.attrs(), skillsOf(who));
  }
  detail_->child("buy")->setVisible(!gone(at));
  detail_->child("sale_text")->setVisible(gone(at));
  showCost(*detail_->child("buy/cost"), costOf(at), "INVESTORS_BTN_ITEM_COIN", "INVESTORS_BTN_ITEM_NO_COIN");
}

void CoinShop::buy() {
  const auto& offer = offers_.list(int(chosen_));
  // The offer is copied, since a new list may replace `offers_` while the question is still open.
  // What is bought is then what was shown.
  const auto send = [offer, shop = about_.shop] { buyOffer(offer, shop); };
  Spending how{.lack = {.back = about_.self, .pop_layer = 2}};
  const Cost cost = costOf(chosen_);
  // A question is asked only if ITEM_POINT is part of the price, and it names that part alone;
  // other coins are spent without one.
  const auto points = std::ranges::find(cost, ITEM_POINT, &Cost::value_type::first);
  if (points != cost.end()) how.ask = {.title = LANG("INVESTORS_BUY_T"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", points->second}})};
  spend(cost, send, how);
}

void CoinShop::renew() {
  // The limit is read through a function when the request is about to go, not at the tap, so
  // renewals made in between count. The answer fills the window through show.
  const auto send = [shop = about_.shop, renewed = about_.renewed] {
    if (renewed() >= limits::renewals) return helper::pop::message(LANG("INVESTORS_TIME_MAX"));
    app.net.send<ITEM_SHOP_REFRESH>([=](auto& request) { request.set_id(shop); });
  };
  // Read once, so the question and the charge name the same sum.
  const int fee = about_.fee();
  spend({{ITEM_POINT, fee}}, send,
        {.ask = {.title = LANG("GOLD_REFRESH_SHOP_TITLE"), .text = LANG("GOLD_CONFIRM_TEXT_REFRESH_SHOP", {{"num1", fee}})},
         .leave = [this] { removePopSelf(); },
         .lack = {.back = about_.self, .go_back = true}});
}
