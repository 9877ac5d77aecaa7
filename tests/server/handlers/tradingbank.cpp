// The trading house: players put games and things on their shelves, others buy them, and the house keeps a tenth.
#include "app/net/commands/tradingbank.h"

#include <algorithm>
#include <vector>

#include "app/comm/random_name.h"
#include "app/config/ids.h"
#include "app/config/limits.h"
#include "app/config/prices.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/helper/icons.h"
#include "proto/game_error.pb.h"
#include "proto/logic.pb.h"
#include "server/economy.h"
#include "server/games.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/serve.h"
#include "server/tasks.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

namespace {

// The tab_type of things that may be traded. Games are let in by their item_type instead.
constexpr int thing_page = 2;
using limits::free_shelves, limits::shelves;
constexpr int things_of_robots = 18;

// Belongs to the world, so all players share one list. A row with src_id 0 offers things; any
// other src_id names a game that is kept whole in games(). Whoever removes a game's row must take
// its entry there as well.
MarketItemInfoList& offers() { return Server::one().world().of<MarketItemInfoList>(); }
ItemInfoList& games() { return Server::one().world().of<ItemInfoList>("market"); }  // those on offer, as they were in the bag

// A game is worth what it would bring the company itself, without its fans.
int64_t priceOf(Player& me, int item, int score) {
  // The score matters for games only. Refused are unknown items, those without a price, and things
  // from another page than the tradable one.
  const auto row = csv::item(item);
  if (!row || row->price <= 0 || (row->item_type != item_type::game && row->tab_type != thing_page)) refuse("这个不能卖");
  if (row->item_type != item_type::game) return row->price;
  // The item's id tells subject, type and platform. The level is that of the company asking, so
  // the same game can be worth different sums to two players.
  const auto made = helper::logic::gameCsv(item);
  return economy::gains({.subject = int(made->subject), .type = int(made->type), .platform = int(made->scope), .company_level = me.info().level()}, score, {})
      .money;
}

// Puts a row for things on the shared list; offerGame turns it into one for a game by setting
// src_id. The reference points into that list and must not be used once drop has removed or
// shifted rows.
MarketItemInfo& offer(Player& seller, int item, int count, int64_t price) {
  auto& row = *offers().add_list();
  row.set_id(Server::one().newId());
  row.set_account_id(seller.id());
  row.set_item_id(item);
  row.set_num(count);
  row.set_price(int32_t(price));
  row.set_up_time(int32_t(Server::one().now()));
  row.set_src_id(0);
  return row;
}

MarketItemInfo& offerGame(Player& seller, const ItemInfo& made, int64_t price) {
  *games().add_list() = made;
  // A game is one piece with its own name and score, hence the count of 1. Its id as src_id ties
  // the row to the copy just stored.
  auto& row = offer(seller, made.item_id(), 1, price);
  row.set_src_id(made.id());
  row.set_custom_name(made.custom_name());
  row.set_score(made.score());
  return row;
}

template <class Rows, class Which>
void drop(Rows& rows, Which which) {
  // Moves the rows that stay to the front and cuts off the rest, so references and iterators into
  // the list can't be used afterwards.
  rows.erase(std::remove_if(rows.begin(), rows.end(), which), rows.end());
}

// A game leaves the house with all that it was.
ItemInfo take(const MarketItemInfo& row) {
  // Relies on the pairing of row and stored game, and uses the entry without a check. The copy is
  // made before the erase destroys it.
  auto& rows = *games().mutable_list();
  const auto found = std::ranges::find(rows, row.src_id(), &ItemInfo::id);
  const ItemInfo made = *found;
  rows.erase(found);
  return made;
}
void hand(Player& to, const MarketItemInfo& row, int count) {
  // A game is moved out of the house whole and count is ignored; things are only a number of
  // pieces.
  if (row.src_id())
    to.add(take(row));
  else
    to.give(row.item_id(), count);
}

void sell(MarketItemInfo& row, int count) {
  // Goods must have been handed over before this call: the row is reduced here, and drop removes
  // it at the end if nothing is left. The caller must not touch the row afterwards.
  row.set_num(row.num() - count);
  if (auto* seller = Server::one().playerById(row.account_id())) {
    ::count(*seller, "market_sale");
    // The fee is taken from the whole sum and the result rounded down: 3 pieces at 1600 with a fee
    // of 10 bring 4320. The sum is widened to 64 bits before it is multiplied.
    seller->give(MONEY, int64_t(row.price()) * count * (100 - prices::market_fee) / 100);
    callOut(*seller, "货架", "你的宝贝有人买走了，钱在这里");
  }
  drop(*offers().mutable_list(), [](const MarketItemInfo& one) { return one.num() <= 0; });
}

// ---- Companies that are always there. They never sell below the usual price, so nobody gets rich by carrying things back and forth ----

int64_t asked(int64_t price) { return price * stage::random(100, 110) / 100; }

void robotOffersThing(Player& robot) {
  // Only things that nobody offers yet, players included, so a robot never puts a second row of
  // the same thing beside one that is there.
  std::vector<const csv::Item*> wanted;
  for (const auto& row : csv::item)
    if (row.tab_type == thing_page && row.price > 0 && !std::ranges::count(offers().list(), row.item_id, &MarketItemInfo::item_id)) wanted.push_back(&row);
  if (wanted.empty()) return;
  const auto& thing = *stage::oneOf(wanted);
  // Dear things come in small numbers: at a price of 1600 at most 18 pieces, at 50,000 just one,
  // and 20 is the limit for cheap ones.
  offer(robot, int(thing.item_id), stage::random(1, std::clamp(int(30'000 / thing.price), 1, 20)), asked(thing.price));
}

void robotOffersGame(Player& robot) {
  const auto& row = stage::oneOf(csv::game);
  // Draws again until the platform is a known one.
  if (!platform_id::is(row.scope)) return robotOffersGame(robot);  // nobody can make one for the tenth yet
  const int type = int(row.type), subject = int(row.subject), score = stage::random(30, 95);
  ItemInfo made;
  made.set_id(Server::one().newId());
  made.set_item_id(gameItem(type, subject, int(row.scope), score));
  made.set_item_num(1);
  made.set_custom_name(RandGameName_Client(subject, type));
  made.set_score(score);
  made.set_type(type);
  made.set_subject(subject);
  made.set_scope(row.scope);
  const int64_t price = priceOf(robot, made.item_id(), score);
  // Expected earnings are set from the usual price, not from the asked one, which may be up to a
  // tenth higher.
  made.set_expect(int32_t(price * economy::resale_percent / 100));  // a little is left for whoever puts it on a counter of his own
  offerGame(robot, made, asked(price));
}

void robotsOffer() {
  const auto old = [](const MarketItemInfo& row) { return isRobot(row.account_id()) && row.up_time() + economy::offer_seconds < Server::one().now(); };
  // The stored games go first, while the expired rows that name them still exist. Dropping the
  // rows first would leave those games in the house with nothing pointing to them.
  for (const auto& row : offers().list())
    if (old(row) && row.src_id()) take(row);
  drop(*offers().mutable_list(), old);
  const auto robots = Server::one().robots();
  // How many rows of robots are lacking, of games if made is true, of things otherwise. It can be
  // negative, and then the loops below don't run.
  const auto missing = [](bool made, int most) {
    return most - std::ranges::count_if(offers().list(), [=](const auto& row) { return isRobot(row.account_id()) && (row.src_id() != 0) == made; });
  };
  // The remainder spreads the offers over the robots: with 5 robots and 18 missing, they fall to
  // robots 3, 2, 1, 0, 4 and so on.
  for (auto i = missing(false, things_of_robots); i > 0; --i) robotOffersThing(*robots.at(size_t(i) % robots.size()));
  // Things are filled up on every call, games only when this time has passed. It is set again even
  // if no game was missing.
  auto& fresh = Server::one().world().notes("market")["fresh"];  // games that are bought aren't replaced at once
  if (!fresh.is_null() && fresh.get<int64_t>() > Server::one().now()) return;
  fresh = Server::one().now() + economy::offer_seconds;
  for (auto i = missing(true, economy::games_offered); i > 0; --i) robotOffersGame(*robots.at(size_t(i) % robots.size()));
}

}  // namespace

SERVE(MARKET_ITEM_LIST) {  // what others offer
  // Robots' offers are renewed when somebody looks at the list, not by a timer.
  robotsOffer();
  for (const auto& row : offers().list())
    if (row.account_id() != me.id()) *answer.add_list() = row;
}

SERVE(MARKET_MY_ITEM_LIST) {
  for (const auto& row : offers().list())
    if (row.account_id() == me.id()) *answer.add_list() = row;
}

SERVE(MARKET_ITEM_PRICE_BASE) { answer.set_id(int32_t(priceOf(me, request.id(), request.value()))); }

SERVE(MARKET_ITEM_SALE) {
  const bool made = csv::item(request.item_id()) && csv::item(request.item_id())->item_type == item_type::game;
  // A game is found by its own id, since two of the same item can differ in score; things are
  // found by their item.
  const auto held = made ? me.row<ItemInfoList>(&ItemInfo::id, request.src_id(), "没有这款游戏")
                         : me.row<ItemInfoList>(&ItemInfo::item_id, request.item_id(), "没有这个道具");
  // The item named in the request decides the price, so it has to be the one that the chosen game
  // really is.
  if (held->item_id() != request.item_id()) refuse("没有这款游戏");
  if (request.num() < 1 || request.num() > (made ? 1 : me.has(request.item_id()))) refuse("没有这么多", GameError_pb::ERROR_MARKET_ITEM_NOT_ENOUGH);
  const int64_t price = priceOf(me, request.item_id(), held->score());
  // A tenth up or down is allowed, with both limits rounded down: at a worth of 1605 the price may
  // be 1444 to 1765.
  if (request.price() < price * 9 / 10 || request.price() > price * 11 / 10) refuse("这个价格不合适");
  // Each row takes a shelf, however many pieces it holds.
  if (std::ranges::count(offers().list(), me.id(), &MarketItemInfo::account_id) >= me.flags().market_grid())
    refuse("货架满了", GameError_pb::ERROR_MARKET_GRID_FULL);
  // The game is copied to the house before the bag's entry is erased below, as held is of no use
  // after that.
  const auto& row = made ? offerGame(me, *held, request.price()) : offer(me, request.item_id(), request.num(), request.price());
  if (made)
    me.items().mutable_list()->erase(held);
  else
    me.take(request.item_id(), request.num());
  // The wait grows by one share for each percent above 90: at 90% of the worth nothing is added,
  // at 100% ten shares, at 110% twenty. The row's id is handed to the timer, which buys from this
  // row alone.
  me.start("shopper", economy::shopper_seconds + economy::a_percent_dearer * double(request.price() * 100 / price - 90), row.id());
}

// Another company buys a third of what is there; what costs more waits longer.
WHEN(shopper) {
  auto& rows = *offers().mutable_list();
  const auto row = std::ranges::find(rows, id, &MarketItemInfo::id);
  // Sold out or taken back in the meantime, so there is nothing to do.
  if (row == rows.end()) return;
  // The other company isn't a player here, so the game is taken out of the house and let go.
  if (row->src_id()) take(*row);
  // Rounded up, so the last piece goes too: 7 pieces sell as 3, 2, 1 and 1.
  const int count = (row->num() + 2) / 3;
  // The next visit is arranged before sell, which may remove the row.
  if (row->num() > count) me.start("shopper", economy::shopper_seconds, id);
  sell(*row, count);
}

SERVE(MARKET_ITEM_REMOVE) {
  auto& rows = *offers().mutable_list();
  const auto row = std::ranges::find(rows, request.id(), &MarketItemInfo::id);
  if (row == rows.end() || row->account_id() != me.id()) refuse("它已经卖掉了");
  // The goods go back first; then the timer of this row is stopped, while its id can still be
  // read.
  hand(me, *row, row->num());
  me.stop("shopper", row->id());
  rows.erase(row);
}

SERVE(MARKET_ITEM_BUY) {
  auto& rows = *offers().mutable_list();
  // The buyer names what he saw, not a row's id, so any other player's row with the same item,
  // price and source and enough pieces will do. For things the source is 0.
  const auto row = std::ranges::find_if(rows, [&](const MarketItemInfo& one) {
    return one.item_id() == request.item_id() && one.price() == request.price() && one.src_id() == request.src_id() && one.num() >= request.num() &&
           one.account_id() != me.id();
  });
  if (request.num() < 1 || row == rows.end()) refuse("晚了一步，它已经卖掉了", GameError_pb::ERROR_MARKET_ITEM_NOT_ENOUGH);
  me.take(MONEY, int64_t(request.price()) * request.num());
  hand(me, *row, request.num());
  // Comes last, as it may remove the row. The seller's shopper timer keeps running: it finds the
  // row gone, or buys from what is left.
  sell(*row, request.num());
}

SERVE(MARKET_GIRD_UNLOCK) {
  const int next = me.flags().market_grid() + 1;
  if (next > shelves) refuse("货架已经全部开放", GameError_pb::ERROR_MARKET_GRID_MAX);
  // The price list begins with the first shelf that isn't free: with 4 free ones, the fifth costs
  // entry 0.
  me.take(POINT, prices::shelves.at(size_t(next) - free_shelves - 1));
  me.flags().set_market_grid(next);
}

LIVED(market) { me.start("shopper", 3600, offer(me, 22020, 5, 1600).id()); }  // iced coffee, which somebody will want

CROWNED(market) { me.flags().set_market_grid(shelves); }

ORDER(offer, "ITEM PRICE [COUNT]  another company offers it at the trading house") {
  const int item = int(order.number());
  // Item and price are read into variables so that the words are taken in the order in which they
  // were typed.
  const int64_t price = order.number();
  offer(*Server::one().robots().at(0), item, int(order.number(1)), price);
}
ORDER(shopper, "somebody buys what is on one's shelves") {
  // The ids are gathered first, because each sale may remove rows from the list that would
  // otherwise be walked through.
  std::vector<int64_t> mine;
  for (const auto& row : offers().list())
    if (row.account_id() == order.me().id()) mine.push_back(row.id());
  for (const auto id : mine) when_shopper(order.me(), id);
}
