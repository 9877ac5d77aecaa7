// Games on sale: they take a counter each, earn week by week, and keep the counter until all of it is collected.
#include "app/net/commands/sale.h"

#include <algorithm>
#include <array>

#include "app/csv/tables/game.h"
#include "app/csv/tables/sale_pos_unlock.h"
#include "app/helper/icons.h"
#include "app/helper/logic.h"
#include "app/helper/sale.h"
#include "app/net/commands/unopened.h"
#include "proto/logic.pb.h"
#include "server/boxes.h"
#include "server/economy.h"
#include "server/games.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"

using namespace LogicMsg_pb;

namespace {

constexpr int best_sales = 10, closed_kept = 10;

// A sold-out game still counts until it is collected, since is_collected alone decides.
int counters(Player& me) { return int(std::ranges::count(me.see<SaleInfoList>().list(), 0, &SaleInfo::is_collected)); }

// What it brings is known when it goes on sale; the weeks only tell when.
SaleInfo& sell(Player& me, const ItemInfo& game, int64_t since = 0) {
  // Adds the sale and starts its timer, but does not take the game from the bag; the callers do
  // that. A since above 0 puts the beginning that many seconds into the past.
  const auto* row = helper::logic::gameCsv(game.item_id());  // one for a console of one's own has the platform of its kind
  if (!row) refuse("只有游戏能上柜台");
  const economy::Project project{.subject = game.subject(), .type = game.type(), .platform = int(row->scope), .company_level = me.info().level()};
  // An expected income or a price already noted on the game goes before the calculated one; 0
  // means there is none.
  const int64_t fans = me.info().fans(), money = game.expect() ? game.expect() : economy::gains(project, game.score(), {.fans = fans}).money;
  const int64_t cost = game.price() ? game.price() : economy::cost(project);
  auto& sale = *me.of<SaleInfoList>().add_list();
  sale.set_id(Server::one().newId());
  sale.set_item_id(game.item_id());
  sale.set_custom_name(game.custom_name());
  sale.set_score(game.score());
  sale.set_game_score(game.score());
  sale.set_type(game.type());
  sale.set_subject(game.subject());
  sale.set_scope(project.platform);
  sale.set_dev_cost(int32_t(cost));
  sale.set_sale_price(int32_t(money));
  const double known = economy::buyers(fans) * (1 + game.exposure() / 100.);
  // The part of the income that is owed to being known. With known at 1.25 and money at 1000, it
  // is 1000 * (1 - 0.8) = 200.
  sale.set_exposure_add(int32_t(double(money) * (1 - 1 / known)));
  // The boom is tested first. Income that only equals the cost still counts as a deficit.
  sale.set_tag(money >= economy::boom * cost ? SALE_TAG_SELL_WELL : money <= cost ? SALE_TAG_DEFICIT : SALE_TAG_NORMAL);
  sale.set_is_collected(0);
  sale.set_collect_amount(0);
  const auto amounts = economy::weekly(money, economy::weeks(me.info().level()), game.score());
  for (size_t week = 0; week < amounts.size(); ++week) {
    auto& amount = *sale.add_amounts();
    amount.set_week(int32_t(week) + 1);
    amount.set_amount(int32_t(amounts[week]));
  }
  sale.set_base_seconds(int32_t(amounts.size() * helper::sale::week_seconds));
  sale.set_begin_time(int32_t(Server::one().now() - since));
  sale.set_end_time(sale.begin_time() + sale.base_seconds());
  // The timer carries the sale's id, so games end independently and speeding up or cancelling can
  // stop just the one.
  me.startUntil("sold_out", sale.end_time(), sale.id());
  return sale;
}

// The best of those that are over, in no order.
void remember(Player& me, const SaleInfo& sale) {
  auto& records = *me.of<SaleRecordList>().mutable_list();
  auto& record = *records.Add();
  record.set_id(sale.id());
  record.set_amount(sale.sale_price());
  // The new record is added before the smallest is dropped, so an eleventh that earned less than
  // the other ten goes straight out again.
  if (records.size() > best_sales) records.erase(std::ranges::min_element(records, {}, &SaleRecord::amount));
}

// A treasure box comes with the last of the money of every third game or so, the first with the first; better ones with better games.
constexpr int64_t sure = 10000;
// Without a note the stock is 9999, so any box rate of 1 or more fills it with the first game.
int64_t luck(Player& me) { return noted(me.notes("sale"), "boxes", sure - 1); }  // gathers up to the next one
int boxOf(Player& me, const SaleInfo& sale) {
  const int64_t gathered = luck(me) + std::ranges::find(csv::game, sale.scope(), &csv::Game::scope)->box_rate;
  // What exceeds 10000 is kept for the next box. At a rate of 3300, the first game makes 13299,
  // gives a box and leaves 3299; the next two reach 6599 and 9899, and the one after gives a box
  // again.
  me.notes("sale")["boxes"] = gathered % sure;
  // 0 means no box. Otherwise the score picks the kind: 10 gives 1, 80 gives 3, and 100 or more
  // gives 4.
  return gathered < sure ? 0 : std::clamp(sale.score() / 25, 1, 4);
}

struct Takings {
  int64_t money = 0;
  int box = 0;
};

// Pays the difference between what is earned by now and what was paid before, so calling it often
// pays nothing twice. The first call at or after the end also closes the sale, records it and may
// win a box.
Takings collect(Player& me, SaleInfo& sale) {
  const int64_t now = Server::one().now();
  Takings takings{.money = helper::sale::earned(sale, now) - sale.collect_amount()};
  me.give(MONEY, takings.money);
  sale.set_collect_amount(int32_t(sale.collect_amount() + takings.money));
  if (now < sale.end_time() || sale.is_collected()) return takings;
  // Set before the search below, so that this sale does not count itself as one still waiting. The
  // red mark stays only if another sold-out game is uncollected.
  sale.set_is_collected(1);
  remember(me, sale);
  takings.box = boxOf(me, sale);
  if (takings.box) winBox(me, takings.box);
  const auto& all = me.see<SaleInfoList>().list();
  const bool more = std::ranges::any_of(all, [=](const SaleInfo& one) { return !one.is_collected() && one.end_time() <= now; });
  me.flags().set_sale_red(more);
  return takings;
}

// The oldest of those that are done with.
void clearAway(Player& me) {
  auto& sales = *me.of<SaleInfoList>().mutable_list();
  Base_pb::Int64Array gone;
  // New sales are added at the end, so the first collected one found is the oldest. With 12
  // collected, two go and ten stay. The client is told the ids, since this removes rows it may
  // still show.
  for (auto closed = std::ranges::count_if(sales, &SaleInfo::is_collected); closed > closed_kept; --closed) {
    const auto oldest = std::ranges::find_if(sales, &SaleInfo::is_collected);
    gone.add_array(oldest->id());
    sales.erase(oldest);
  }
  if (gone.array_size()) me.push<SALE_REMOVE_NOTIFY>(gone);
}

}  // namespace

// Adds to the same stock that boxOf draws on: 5 percent is 500 parts. The box itself comes only
// when a sale is next closed.
void luckier(Player& me, double percent) { me.notes("sale")["boxes"] = luck(me) + int64_t(double(sure) * percent / 100); }

SERVE_LIST(SALE_LIST)
SERVE_LIST(SALE_RECORD_LIST)

namespace {
// One game by itself can be promoted. It says so behind its id, where many games would only have theirs.
void promote(Player& me, const Command<SALE_START>::Request& request, SaleInfo& sale) {
  constexpr std::array more{0, 5, 15};  // percent
  SaleStart wish;
  // The request is read again from its bytes as a SaleStart. If it has no company_no it is an
  // ordinary sale, and nothing is charged or changed.
  if (!wish.ParseFromString(request.SerializeAsString()) || !wish.has_company_no()) return;
  const int kind = std::clamp(wish.expand(), 0, 2);
  me.take(kind == 2 ? POINT : MONEY, helper::sale::promotion(sale.item_id(), kind));
  sale.set_company_no(wish.company_no());
  sale.set_expand(kind);
  int64_t whole = 0;
  for (auto& week : *sale.mutable_amounts()) {
    // Each week is rounded down by itself, so the price is summed anew from the weeks and agrees
    // with them. At 5 percent more, a week of 33 becomes 3465 / 100 = 34.
    week.set_amount(week.amount() * (100 + more[size_t(kind)]) / 100);
    whole += week.amount();
  }
  sale.set_sale_price(int32_t(whole));
}
}  // namespace

SERVE(SALE_START) {
  if (!request.array_size()) refuse("请选择游戏");
  // Checks the whole batch before the first game is sold.
  if (counters(me) + request.array_size() > me.flags().sale_pos_num()) refuse("柜台不够了");
  for (const int64_t id : request.array()) {
    const auto game = me.row<ItemInfoList>(&ItemInfo::id, id, "没有这款游戏");
    auto& sale = sell(me, *game);
    // Has to come before the sale is copied into the answer, or the client would see the amounts
    // without the promotion.
    if (request.array_size() == 1) promote(me, request, sale);
    *answer.add_list() = sale;
    // The bag holds games in stacks; the entry goes when its last copy is sold.
    game->set_item_num(game->item_num() - 1);
    if (game->item_num() <= 0) me.items().mutable_list()->erase(game);
    count(me, "sale_num");
  }
  clearAway(me);
}

SERVE(SALE_COLLECT) {
  const auto sale = me.row<SaleInfoList>(&SaleInfo::id, request.id(), "这款游戏已经下架");
  const auto [money, box] = collect(me, *sale);
  answer.set_money(int32_t(money));
  answer.set_box_type(box);
  *answer.mutable_info() = *sale;
}

SERVE(SALE_FINISH) {
  const auto sale = me.row<SaleInfoList>(&SaleInfo::id, request.id(), "这款游戏已经下架");
  collect(me, *sale);
  me.push<SALE_LIST>(me.see<SaleInfoList>());
}

SERVE(SALE_COLLECT_ALL) {
  int64_t money = 0;
  // Collecting adds or removes no sales, so the list can be walked while its rows change. Running
  // sales pay what they have earned so far and keep their counters.
  for (auto& sale : *me.of<SaleInfoList>().mutable_list()) {
    if (sale.is_collected()) continue;
    const auto takings = collect(me, sale);
    money += takings.money;
    if (takings.box) answer.mutable_boxes()->add_array(takings.box);
    *answer.mutable_infos()->add_list() = sale;
  }
  answer.set_money(money);
}

SERVE(SALE_SPEED_UP) {
  const auto sale = me.row<SaleInfoList>(&SaleInfo::id, request.id(), "这款游戏已经下架");
  const auto now = int32_t(Server::one().now());
  if (sale->end_time() <= now) refuse("它已经卖掉了");
  me.take(POINT, helper::logic::getPrice(sale->end_time(), now));
  // The timer would have set the red mark at the old end. It is stopped, and the mark is set here
  // instead. The game still has to be collected before its counter is free.
  me.stop("sold_out", sale->id());
  sale->set_end_time(now);
  me.flags().set_sale_red(1);
  me.push<SALE_LIST>(me.see<SaleInfoList>());
}

// What it has earned up to now is paid, and its counter is free.
SERVE(SALE_CANCEL) {
  const auto sale = me.row<SaleInfoList>(&SaleInfo::id, request.id(), "这款游戏已经下架");
  const auto now = int32_t(Server::one().now());
  if (sale->end_time() <= now) refuse("它已经卖掉了");
  // Paid before the price and the end are changed, because earned works from the sale. Cancelling
  // does not go through collect, so it brings no record and no box.
  me.give(MONEY, helper::sale::earned(*sale, now) - sale->collect_amount());
  me.stop("sold_out", sale->id());
  sale->set_collect_amount(int32_t(helper::sale::earned(*sale, now)));
  sale->set_sale_price(sale->collect_amount());
  sale->set_end_time(now);
  sale->set_is_collected(1);
  me.push<SALE_LIST>(me.see<SaleInfoList>());
}

SERVE(SALE_POS_UNLOCK) {
  // Counters open one at a time, and the row's id is the number of counters the player then has.
  const auto row = csv::sale_pos_unlock(me.flags().sale_pos_num() + 1);
  if (!row) refuse("柜台已经全部开放");
  if (me.info().level() < row->lv) refuse("公司等级不够");
  me.take(int(row->type), row->count);
  me.flags().set_sale_pos_num(int32_t(row->id));
}

WHEN(sold_out) { me.flags().set_sale_red(1); }

CROWNED(sale) { me.flags().set_sale_pos_num(int32_t(std::ranges::max(csv::sale_pos_unlock, {}, &csv::SalePosUnlock::id).id)); }

// One has just begun, one is half sold, and one has sold out.
LIVED(sale) {
  // Replaces the nearly full stock of a new company, so here the first box has to be gathered from
  // nothing.
  me.notes("sale")["boxes"] = 0;
  for (const int64_t since : {400, 1100, 9000}) {
    auto& bag = *me.items().mutable_list();
    const auto game = std::ranges::find_if(bag, [](const ItemInfo& item) { return item.score() > 0; });
    if (game == bag.end()) return;
    sell(me, *game, since);
    bag.erase(game);
  }
}
