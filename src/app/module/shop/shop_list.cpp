// The item shop: what it has today, and gold for coins. Its goods change by themselves at set hours, or for a fee.
#include <ctime>

#include "app/app.h"
#include "app/component/purse.h"
#include "app/component/rich_text.h"
#include "app/component/rows_window.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/go_to.h"
#include "app/helper/pop.h"
#include "app/module/shop/shelves.h"
#include "app/module/shop/shop_buy.h"
#include "app/module/shop/shop_enter.h"
#include "app/net/commands/store.h"
#include "stage/list.h"

using namespace stage;
using ConfigMsg_pb::ConfigShop;
using ConfigMsg_pb::ConfigShopList;

namespace {

using shop_type::goods;

// The lists come in through shelves_.hear() and go on to show(), which fills the shelf and
// remembers the offers. Purchases and renewals don't change the shelves themselves: each answer
// leads to askServer(), and the lists that follow bring the new state.
class ShopList final : public OpenShop {
 public:
  // Where it opens, what is opened again when it closes, its group, and the first shop that is asked for.
  ShopList(int tab, Back from, int group, int first)
      : OpenShop("shop/ShopList", {.mask_closable = true, .pop_layer = group ? group : 3}), first_(first ? first : goods) {
    // ShopEnter finds the open shop by this name, so the two have to agree.
    setName("ShopListLayout");
    back = std::move(from);
    for (const int shop : Shelves::shops) shelves_.tab(shop)->onTouch(app.tintClickHandler([this, shop] { onShopSwitchBtn(shop); }, ClientApp::each_tap));
    window_->child("btn_close")->onTouch(app.commClickHandler([this] { onPopClose(); }));
    refresh_->child("btn_refresh")->onTouch(app.commClickHandler([this] { onRefresh(); }));
    helper::armature::createHalf("shopkeeper_half", *main_node->child("shopkeeper"))->play(0);
    main_node->child("sign")->run(rotateTo(15, 2).ease(sineInOut).then(rotateTo(-15, 2).ease(sineInOut)).forever());
    showPurse(*window_->child("purse"));
    // This goes past the level check of onShopSwitchBtn(), so the goods can be the first tab at a
    // level that wouldn't let a tap turn to them.
    select(tab ? tab : goods);
    helper::action::panelComeIn(*main_node);
    listenAll();
  }

  void onShopSwitchBtn(int shop) override {
    if (shop != goods || helper::logic::levelOpens(feature::shops)) select(shop);
  }

 private:
  void listenAll() {
    listenTo(ITEM_SHOP_LIST, [this](int, std::string_view body, int error) {
      if (ConfigShopList shop; shelves_.hear(shop, body, error)) show(shop);
      // The height follows the fullest shelf, so it waits until no list is outstanding; else the
      // window would change with each answer.
      if (shelves_.complete()) fit();
    });
    listenTo(ITEM_BUY, [this](int, std::string_view body, int error) {
      askServer();  // after a refusal, too: the offer may be gone
      // The answer is read as a request and gives only the offer's id. What was bought is looked
      // up in offers_, so it has to have been shown before.
      if (LogicMsg_pb::ItemBuyReq bought; readAnswer(bought, body, error)) tellBought(bought.id());
    });
    listen<ITEM_SHOP_REFRESH>([this](const ConfigShopList&) {
      // The old goods vanish at once and the shelf fades in while the new list is on its way. The
      // message's own list is not used.
      shelves_.shelf(goods)->setOpacity(0);
      shelves_.shelf(goods)->run(fadeIn(0.4f));
      showRefresh();
      askServer();
    });
  }

  void layoutRevise() override { fit(); }
  // Standing, it is no higher than its fullest shelf.
  void fit() {
    size_t most = 0;
    for (const int shop : Shelves::shops) most = std::max(most, shelves_.shelf(shop)->items().size());
    // With all shelves empty the layout keeps its size, as it does when the view is lying.
    if (most && !view().lying()) fitRows(*main_node, *shelves_.shelf(goods), rowsOf(most), room_for_nobody);
  }

  void askServer() override {
    // The first shop counts for one round only. Opened with points, the window asks for points
    // alone; from the second call on it asks from goods to points.
    shelves_.want(std::exchange(first_, goods));
    shelves_.ask();
  }
  void show(const ConfigShopList& shop) {
    shelves_.show(shop);
    if (shop.type() == goods) {
      // Only the goods have a time of renewal, so the other lists must not overwrite it.
      shop_refresh_time_ = shop.shop_refresh_time();
      showRefresh();
    }
    // Offers that have left the list stay in the map, so that tellBought() can still name one that
    // the new list no longer holds.
    for (const auto& offer : shop.list()) offers_[offer.id()] = offer;
  }
  void tellBought(int id) {
    const auto offer = offers_.find(id);
    if (offer != offers_.end()) helper::pop::message({offer->second.item_id(), offer->second.item_num()});
  }

  void select(int chosen) {
    shelves_.select(chosen);
    window_->child("ground")->setVisible(chosen == goods);
    window_->child("long_ground")->setVisible(chosen != goods);  // where nothing is renewed
    // A fade still running from the last tab is stopped first, or its closing call would set the
    // visibility for that tab. The panel is made visible so that the fade can be seen, and is
    // hidden at the end unless the goods are chosen.
    refresh_->stop(1);
    refresh_->setVisible(true);
    refresh_->run(fadeTo(chosen == goods ? 255 : 0, 0.3f).then(call([this, chosen] { refresh_->setVisible(chosen == goods); })).tagged(1));
  }

  // ---- New goods ----
  struct Fee {
    int type;
    int64_t count;
    bool tickets;
  };
  // Tickets go before money, but only if the player has enough for the whole fee: with a fee of 2,
  // one ticket is not used and the money fee applies. A ticket fee of 0 means that tickets don't
  // pay.
  Fee fee() const {
    const auto& player = global->player;
    const int64_t tickets = player.flag_item_shop_refresh_ticket();
    if (tickets > 0 && global->item.getItemNum(ITEM_SHOP_TICKET) >= tickets) return {ITEM_SHOP_TICKET, tickets, true};
    return {player.flag_item_shop_refresh_fee_type(), player.flag_item_shop_refresh_fee(), false};
  }
  // Converted before the subtraction, so that the result can fall below zero, which the callers
  // treat like zero.
  int64_t left() const { return limits::renewals - int64_t(global->player.flag_item_shop_refresh()); }

  void showRefresh() {
    setRich(*refresh_->child<Label>("txt_left"), LANG("SHOP_REFRESH_TIMES", {{"num1", left()}, {"tag", left() > 0 ? "g" : "r"}}));
    const auto button = refresh_->child<Button>("btn_refresh");
    const Fee cost = fee();
    const int picture = cost.tickets ? ITEM_SHOP_TICKET : currency(cost.type);
    setRich(button->label(), LANG("SHOP_REFRESH_BTN") + (left() > 0 ? "  <*" + std::to_string(picture) + ">" + std::to_string(cost.count) : ""));
    // This runs after each list of goods and each renewal, so the last timer has to go or they
    // would pile up.
    unschedule(timer_);
    timer_ = every(1, [this] {
      // Once the hour has passed it asks again each second, but not while a list is outstanding.
      // The new list brings a later time and so ends the asking.
      if (shop_refresh_time_ <= global->comm.server_time && shelves_.complete()) askServer();
    });
    const time_t time = shop_refresh_time_;
    // Room for two digits and the closing zero, as in "07". The hour is that of the device's time
    // zone.
    char hour[3] = "";
    std::strftime(hour, sizeof hour, "%H", std::localtime(&time));
    setRich(*refresh_->child<Label>("txt_time"), LANG("SHOP_REFRESH_TIME", {{"time", hour}}));
  }

  void onRefresh() {
    // The limit holds for tickets as well as for money, so it is checked before the fee is worked
    // out.
    if (left() <= 0) return helper::pop::message(LANG("SHOP_REFRESH_WARING"));
    const auto send = [] { app.net.send<ITEM_SHOP_REFRESH>([](auto& request) { request.set_id(goods); }); };
    const auto& player = global->player;
    Spending how{.lack = {.back = doors::shop.back(goods, {}, 0, 0), .pop_layer = pop_layer() + 1}};
    if (player.flag_item_shop_refresh_fee_type() == ITEM_POINT)  // also when a ticket pays
      how.ask = {.title = LANG("SHOP_BUY_CONFIRM"),
                 .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", player.flag_item_shop_refresh_fee()}}),
                 .close_time = shop_refresh_time_};
    const Fee cost = fee();
    spend({{cost.type, cost.count}}, send, how);
  }

  // The order matters: refresh_ and shelves_ are built from window_, and members are set up in the
  // order in which they are declared.
  Ref<Node> window_ = main_node->child("window"), refresh_ = window_->child("refresh");
  Shelves shelves_{*window_, [this](const ConfigShop& offer, int shop) { popUp<ShopBuy>(offer, shop, pop_layer() + 1); }};
  std::map<int, ConfigShop> offers_;
  int64_t shop_refresh_time_ = 0;
  int first_, timer_ = 0;
};

}  // namespace

WINDOW(doors::shop, ShopList);
