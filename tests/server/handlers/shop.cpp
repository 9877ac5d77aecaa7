// The shops: what lies on their shelves, by shop, until the next fresh goods come.
#include "server/tables/shop.h"

#include <algorithm>
#include <ctime>

#include "app/config/limits.h"
#include "app/csv/csv.h"
#include "app/net/commands/store.h"
#include "proto/config.pb.h"
#include "server/serve.h"
#include "stage/loop.h"

using ConfigMsg_pb::ConfigShop, ConfigMsg_pb::ConfigShopList;
using LogicMsg_pb::PlayerFlag;

namespace {

// The caps are applied in restock, which picks at random what stays when more rows fit than the
// cap allows.
constexpr size_t most_items = 12, most_for_coins = 6;  // the others show all that they have
// Fees start at 10, rise by 10 with each paid renewal and stop at 100; fresh_each is six hours in
// seconds.
constexpr int first_fee = 10, most_fee = 100, fresh_each = 6 * 3600;

// At 0, 6, 12 and 18 o'clock by the player's clock.
int64_t nextGoods(int64_t now) {
  const time_t time = now;
  const std::tm day = *std::localtime(&time);
  // At 13:30 since is 48600, the remainder by 21600 is 5400, and 16200 seconds are left until
  // 18:00. Exactly on the hour of a change the remainder is 0, so the result is a full period
  // ahead and not now.
  const int64_t since = day.tm_hour * 3600 + day.tm_min * 60 + day.tm_sec;
  return now + fresh_each - since % fresh_each;
}

// Clear also wipes the type and the refresh time, so both are set again before the offers are
// added.
void restock(Player& me, ConfigShopList& shelf, int shop) {
  shelf.Clear();
  shelf.set_type(shop);
  shelf.set_shop_refresh_time(int32_t(nextGoods(Server::one().now())));
  std::vector<const csv::Shop*> goods;
  for (const auto& row : csv::shop)
    if (row.shop_type == shop && row.min_level <= me.info().level() && me.info().level() <= row.max_level) goods.push_back(&row);
  // The shop numbers are compared by size here, so the order of the shop_type values matters. Rows
  // are then struck out at random until the cap is met; those left keep the order of the table.
  const size_t most = shop == shop_type::goods ? most_items : shop >= shop_type::bar ? most_for_coins : goods.size();
  while (goods.size() > most) goods.erase(goods.begin() + stage::random(0, int(goods.size()) - 1));
  for (const auto* row : goods) {
    auto& offer = *shelf.add_list();
    offer.set_id(int32_t(row->id));
    offer.set_shop_type(shop);
    offer.set_item_id(int32_t(row->item_id));
    offer.set_item_num(int32_t(row->item_num));
    offer.set_price_type(std::string(row->price_type));
    offer.set_price(std::string(row->price));
    // This copy is the stock of the shelf: ITEM_BUY counts it down, and the next restock sets it
    // back to the table's number.
    offer.set_max_buy(int32_t(row->max_buy));
  }
}

// Each shop has its own record, keyed by its number. No timer renews it: the goods are changed
// when somebody first asks after the time has passed, and a record whose time is still 0 is due at
// once.
ConfigShopList& shelfOf(Player& me, int shop) {
  auto& shelf = me.of<ConfigShopList>("shop" + std::to_string(shop));
  if (Server::one().now() >= shelf.shop_refresh_time()) restock(me, shelf, shop);
  return shelf;
}

// How often the player has paid for new goods today, and what the next time costs: each shop has its own flags.
struct Renewals {
  // Pointers to the getters and setters of PlayerFlag let one piece of code serve all shops in the
  // table below; a shop without a row there can't be renewed for a fee.
  int shop;
  int32_t (PlayerFlag::*count)() const;
  void (PlayerFlag::*setCount)(int32_t);
  int32_t (PlayerFlag::*fee)() const;
  void (PlayerFlag::*setFee)(int32_t);
};
constexpr Renewals all_renewals[] = {{shop_type::goods, &PlayerFlag::item_shop_refresh, &PlayerFlag::set_item_shop_refresh, &PlayerFlag::item_shop_refresh_fee,
                                      &PlayerFlag::set_item_shop_refresh_fee},
                                     {shop_type::bar, &PlayerFlag::employee_shop_refresh, &PlayerFlag::set_employee_shop_refresh,
                                      &PlayerFlag::employee_shop_refresh_fee, &PlayerFlag::set_employee_shop_refresh_fee},
                                     {shop_type::world, &PlayerFlag::worldtask_shop_refresh, &PlayerFlag::set_worldtask_shop_refresh,
                                      &PlayerFlag::worldtask_shop_refresh_fee, &PlayerFlag::set_worldtask_shop_refresh_fee},
                                     {shop_type::investors, &PlayerFlag::arena_shop_refresh, &PlayerFlag::set_arena_shop_refresh,
                                      &PlayerFlag::arena_shop_refresh_fee, &PlayerFlag::set_arena_shop_refresh_fee}};

}  // namespace

DAY(shop) {
  for (const auto& renewals : all_renewals) {
    (me.flags().*renewals.setCount)(0);
    (me.flags().*renewals.setFee)(first_fee);
  }
}

BORN(shop) {
  me.flags().set_item_shop_refresh_fee_type(POINT);
  me.flags().set_item_shop_refresh_ticket(1);
}

SERVE(ITEM_SHOP_LIST) { answer = shelfOf(me, request.id()); }

SERVE(ITEM_SHOP_REFRESH) {
  const int shop = request.id();
  const auto renewals = std::ranges::find(all_renewals, shop, &Renewals::shop);
  if (renewals == std::end(all_renewals)) refuse("这家店不换货");
  auto& flags = me.flags();
  // Both are read before anything is paid, as the new values are worked out from them below.
  const int count = (flags.*renewals->count)(), fee = (flags.*renewals->fee)();
  if (count >= limits::renewals) refuse("今天换够了");
  // Tickets count in the goods shop only, and go before coins. The count and the fee rise after a
  // ticket, too: a fee of 10 becomes 20, and one of 100 stays.
  if (shop == shop_type::goods && me.has(ITEM_SHOP_TICKET) >= flags.item_shop_refresh_ticket())
    me.take(ITEM_SHOP_TICKET, flags.item_shop_refresh_ticket());
  else
    me.take(shop == shop_type::goods ? flags.item_shop_refresh_fee_type() : POINT, fee);
  (flags.*renewals->setCount)(count + 1);
  (flags.*renewals->setFee)(std::min(most_fee, fee + first_fee));
  auto& shelf = shelfOf(me, shop);
  // Paying changes the goods before their time. The next free change doesn't move, since nextGoods
  // goes by the clock and not by the last restock.
  restock(me, shelf, shop);
  answer = shelf;
}

SERVE(ITEM_BUY) {
  // If the goods are due for a change, shelfOf renews them right here, so an id the player still
  // saw may be gone. The item must match as well as the id.
  auto& shelf = shelfOf(me, request.shop_type());
  const auto offer = std::ranges::find(*shelf.mutable_list(), request.id(), &ConfigShop::id);
  if (offer == shelf.list().end() || offer->item_id() != request.item_id()) refuse("这件商品已经下架");
  if (offer->max_buy() <= 0) refuse("卖光了");
  for (const auto& [coin, price] : csv::pairs(offer->price_type(), offer->price())) {
    me.take(int(coin), price);
    // Sums up by coin what was paid here; the refund event in suddenevent.cpp reads this note. A
    // coin not yet noted is null and starts with this price.
    auto& spent = me.notes("spent")[std::to_string(coin)];
    spent = spent.is_null() ? price : spent.get<int64_t>() + price;
  }
  // At 0 the offer stays on the shelf, but is refused as sold out until the next restock.
  offer->set_max_buy(offer->max_buy() - 1);
  me.give(offer->item_id(), offer->item_num());
  answer = request;
}
