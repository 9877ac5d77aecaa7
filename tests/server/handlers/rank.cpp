// The league, its market, and the end of a season.
#include "app/net/commands/rank.h"

#include <algorithm>
#include <map>

#include "app/csv/tables/rank_market_reward.h"
#include "proto/logic.pb.h"
#include "server/ranking.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

namespace {

// A request with the id best asks for the list of the whole server. That list draws on tiers 24,
// 23 and 22 and keeps 50 places.
constexpr int best = 2, best_places = 50, top_tiers = 3, highest = 24;
constexpr int season = 86'400, first_season = 1200;  // soon somebody has won something
constexpr int look_again = 240;
constexpr int whole = 10'000;

// Of the whole server.
std::vector<RankInfo> bestCompanies() {
  std::vector<RankInfo> all;
  // Players are passed over here because the next loop adds every one of them, whatever the tier.
  // Without the check, a player in a top tier would stand in the list twice.
  for (int tier = highest; tier > highest - top_tiers; --tier)
    for (auto& company : ranking::group(tier))
      if (!Server::one().playerById(company.id())) all.push_back(company);
  for (auto* player : Server::one().players()) {
    const auto& info = player->see<PlayerInfo>();
    auto& place = all.emplace_back();
    place.set_id(info.account_id());
    place.set_name(info.name());
    place.set_hero_id(info.hero_id());
    place.set_lv(info.level());
    place.set_value(int32_t(info.fans()));
  }
  // Sort first, then cut, then number: the indexes must run from 1 without gaps over what is left.
  // Companies with equal fans keep the order in which they were added.
  std::ranges::stable_sort(all, std::greater(), &RankInfo::value);
  all.resize(std::min<size_t>(all.size(), best_places));
  for (size_t i = 0; i < all.size(); ++i) all[i].set_index(int32_t(i) + 1);
  return all;
}

int zoneOf(Player& me) {
  const auto places = ranking::group(me.info().rank_id());
  return ranking::zone(me.info().rank_id(), ranking::placeOf(places, me.id()), int(places.size()));
}

// Ten thousand parts; what rounding leaves over goes to the largest.
RankCompanyInfoList marketOf(int tier) {
  struct Company {
    int64_t id;
    std::string name;
    int64_t money = 0;
    std::map<int, int64_t> types = {};
  };
  std::vector<Company> companies;
  std::map<int, int64_t> types;
  int64_t total = 0;
  for (const auto& company : ranking::group(tier)) companies.push_back({company.id(), company.name()});
  for (const auto& sold : ranking::games(tier)) {
    // The result is used without a check, so each game from ranking::games must belong to a
    // company in the group of the same tier.
    auto& company = *std::ranges::find(companies, sold.game.account_id(), &Company::id);
    // One product goes into four sums at once: the company's, the company's for this type, the
    // tier's for this type, and the tier's total.
    for (int64_t* sum : {&company.money, &company.types[sold.game.type()], &types[sold.game.type()], &total}) *sum += sold.money * sold.sales;
  }
  std::ranges::stable_sort(companies, std::greater(), &Company::money);
  RankCompanyInfoList market;
  // Starts at the full 10000 and loses each company's rounded share. Three companies with equal
  // money get 3333 each, and the 1 left over makes the first 3334. If nothing was sold it starts
  // at 0, so nobody gets a share from nothing.
  int rest = total ? whole : 0;
  for (const auto& company : companies) {
    auto& row = *market.add_list();
    row.set_account_id(company.id);
    row.set_name(company.name);
    row.set_index(market.list_size());
    row.set_total_ratio(total ? int32_t(whole * company.money / total) : 0);
    rest -= row.total_ratio();
    for (const auto& [type, money] : company.types) {
      auto& part = *row.mutable_type_ratios()->add_array();
      part.set_id(type);
      // A share of this type's sales in the whole tier, not of the company's own sales. A type's
      // shares are rounded down, and their remainder is not handed out. The lower bound of 1
      // prevents a division by zero.
      part.set_value(int32_t(whole * money / std::max<int64_t>(1, types[type])));
    }
  }
  // The list is sorted by money, so row 0 is the largest company.
  if (market.list_size()) market.mutable_list(0)->set_total_ratio(market.list(0).total_ratio() + rest);
  market.set_count_time(int32_t(ranking::ends()));
  return market;
}

// Both ends of a row's range of places count, and if several rows fit, their prizes add up. Slots
// without an item or a count are skipped.
Rewards marketPrizes(int tier, int place) {
  Rewards all;
  for (const auto& row : csv::rank_market_reward) {
    if (row.rank_id != tier || place < row.rank_min || place > row.rank_max) continue;
    for (const auto& [item, count] : {std::pair(row.reward_id1, row.count1),
                                      {row.reward_id2, row.count2},
                                      {row.reward_id3, row.count3},
                                      {row.reward_id4, row.count4},
                                      {row.reward_id5, row.count5}})
      if (item && count) all.emplace_back(item, count);
  }
  return all;
}

// Who had a part of the market finds the result behind its button.
void settleMarket(Player& me) {
  // Reads the player's present tier, so it has to run before the season moves the player. Nothing
  // is given here: the prizes are stored with the news and paid by RANK_COMPANY_NOTIFYS. Results
  // not yet fetched stay in the list beside the new one.
  const auto market = marketOf(me.info().rank_id());
  const auto mine = std::ranges::find(market.list(), me.id(), &RankCompanyInfo::account_id);
  if (mine == market.list().end() || mine->total_ratio() <= 0) return;
  auto& news = *me.of<RankCompanyNotifys>().add_list();
  news.set_account_id(me.id());
  news.set_index(mine->index());
  news.set_ratio(mine->total_ratio());
  *news.mutable_rewards() = shown(marketPrizes(me.info().rank_id(), mine->index()));
  me.flags().set_rank_company_red(1);
}

}  // namespace

LIVED(rank) { ranking::join(me); }  // it has looked at the league long ago

CROWNED(rank) {
  me.info().set_rank_id(highest);
  me.info().set_best_rank_id(highest);
}

SERVE(RANK_GET_LIST) {
  if (request.id() != best) ranking::join(me);
  const int tier = me.info().rank_id();
  const auto places = request.id() == best ? bestCompanies() : ranking::group(tier);
  for (const auto& place : places) *answer.add_list() = place;
  answer.set_rank_id(tier);
  answer.set_my_index(ranking::placeOf(places, me.id()));
  answer.set_my_value(int32_t(me.info().fans()));
  answer.set_count_time(int32_t(ranking::ends()));
  // The list of the whole server has no prizes, goals or zones, and looking at it leaves the
  // remembered zone and the watch alone.
  if (request.id() == best) return;
  *answer.mutable_rewards1() = shown(ranking::prizes(tier, 1));
  *answer.mutable_rewards2() = shown(ranking::prizes(tier, 0));
  *answer.mutable_rewards3() = shown(ranking::prizes(tier, -1));
  for (const auto& goal : ranking::goals(me)) *answer.add_directs() = goal;
  // Remembers the zone the player has just been shown, so that league_watch reports only what
  // changes afterwards.
  me.notes("rank")["zone"] = ranking::zone(tier, answer.my_index(), answer.list_size());
  if (!me.waits("league_watch")) me.start("league_watch", look_again);
}

// Somebody has passed the company, or the other way round.
WHEN(league_watch) {
  // Started again before anything else, so that the early return below does not end the watch.
  me.start("league_watch", look_again);
  const int now = zoneOf(me);
  auto& before = me.notes("rank")["zone"];
  if (before == now) return;
  before = now;
  Base_pb::Int32ID news;
  news.set_id(now > 0 ? 1 : 2);
  // A move into zone 0 is remembered but not told, and neither is a change while the player has no
  // caller.
  if (now && me.caller()) me.push<RANK_ZONE_NOTIFY>(news);
}

SERVE(RANK_COMPANY_LIST) { answer = marketOf(me.info().rank_id()); }

SERVE(RANK_GAME_RECORD_LIST) {
  std::map<int, std::vector<RankGameRecord>> types;
  for (const auto& sold : ranking::games(me.info().rank_id())) types[sold.game.type()].push_back(sold.game);
  for (auto& [type, games] : types) {
    std::ranges::stable_sort(games, std::greater(), &RankGameRecord::score);
    auto& list = *answer.add_list();
    list.set_type(type);
    for (const auto& game : games) *list.add_list() = game;
  }
}

// Once. The prizes come as they are shown.
SERVE(RANK_COMPANY_NOTIFYS) {
  answer = me.see<RankCompanyNotifys>();
  if (!answer.list_size()) return;
  // The answer is a copy, so it still holds the prizes after the stored list is cleared. A second
  // request finds an empty list and returns before paying anything.
  for (const auto& news : answer.list())
    for (const auto& prize : news.rewards().list()) me.give(prize.type_id(), prize.num(), PM_CHANGE_RANK);
  me.of<RankCompanyNotifys>().Clear();
  me.flags().set_rank_company_red(0);
}

WHEN(season_end) {
  std::vector<Player*> all;
  // Accounts whose names begin with robot are left out: they get no market prizes or titles here
  // and are not moved.
  for (auto* player : Server::one().players())
    if (ranking::takesPart(*player) && !player->account.starts_with("robot")) all.push_back(player);
  struct Result {
    Player* player;
    int place, step;
  };
  std::vector<Result> results;  // of all, before anybody moves
  // Two passes are needed. Tiers, places and markets are worked out from where companies stand
  // now; moving one player inside this loop would change the groups for those who come after.
  for (auto* player : all) {
    settleMarket(*player);
    ranking::awardTitles(*player);
    const int tier = player->info().rank_id();
    const auto places = ranking::group(tier);
    const int place = ranking::placeOf(places, player->id());
    results.push_back({player, place, ranking::zone(tier, place, int(places.size()))});
  }
  for (const auto& [player, place, step] : results) {
    RankChangNotify news;
    news.set_index(place);
    ranking::move(*player, step, news);
  }
  // The timer sets itself again on the same robot, and the league is told the end time that start
  // returns.
  ranking::begin(me.start("season_end", season));
}

// The robots have their places in it, too.
OPEN(rank) {
  const auto robots = Server::one().robots();
  if (robots.empty()) return;
  // The season hangs on the first robot's timer. It is started only if none is waiting, so a
  // running season is not cut short. The first lasts 20 minutes, later ones 24 hours.
  if (!robots[0]->waits("season_end")) ranking::begin(robots[0]->start("season_end", first_season));
  for (auto* robot : robots) {
    if (ranking::takesPart(*robot)) continue;
    const int level = robot->info().level();
    // Fans grow with the cube of the level: level 10 gives 500, level 3 gives 27 / 2 = 13. They
    // are set before the robot joins the league.
    robot->info().set_fans(level * level * level / 2);
    ranking::join(*robot);
  }
}

ORDER(season, "the season of the league and the market ends now") {
  auto& robot = *Server::one().robots().front();
  // The waiting timer is stopped and its handler called directly with the robot that carries it;
  // the handler then starts the next season itself.
  robot.stop("season_end");
  serving::timers().at("season_end")(robot, 0);
  order.reply = "the next one has begun";
}
ORDER(fans, "COUNT  so many fans") {
  auto& me = order.me();
  me.info().set_fans(int32_t(order.number(100)));
  ranking::climb(me);
}
