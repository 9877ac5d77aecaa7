/*
 * Runs a league of 24 tiers whose companies are players and made-up rivals. Rivals and their games
 * are made when a tier is first asked for and stay in the world's keep, while the table of places
 * is worked out anew at each call of group. A player's finished game enters through made, which
 * may join him to the league and then lets climb test his goals; a climb ends in move, which
 * changes the tier, tells of it and pays. The season's dates steer the rivals' growth and games,
 * so everything here leans on begun and ends.
 */
#include "server/ranking.h"

#include <algorithm>
#include <cmath>

#include "app/comm/random_name.h"
#include "app/csv/csv.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/ranking.h"
#include "app/net/commands/rank.h"
#include "proto/logic.pb.h"
#include "proto/sale.pb.h"
#include "server/economy.h"
#include "server/games.h"
#include "server/rewards.h"
#include "server/server.h"
#include "server/tasks.h"

using namespace LogicMsg_pb;

namespace ranking {

namespace {

constexpr int companies = 20, lowest = 1, highest = 24, market_tier = 3;
constexpr int longest_sale = 1800, sells_again = 7200;
constexpr int names_of = 1001;  // the list that names companies
enum Goal { fans = 1, good_games = 6 };

Keep& world() { return Server::one().world(); }

// Always the same for the same number: a rival has a character.
int dice(int64_t seed, int sides) { return int((uint64_t(seed) * 0x9E3779B97F4A7C15ull >> 33) % uint64_t(sides)); }

// What the tier asks for before it lets somebody through; the top has no next one.
int64_t fansFor(int tier) {
  // Tier 0 is asked for by strength, so that the weakest company of tier 1 starts from no fans.
  if (tier < lowest) return 0;
  return tier >= highest ? 20000 : csv::numbers(csv::ranking(tier)->direct_value).at(0);
}
// Stops at the first tier whose demand isn't met; exactly enough is enough. With demands of 100
// and 300, 250 fans give tier 2.
int tierFor(int64_t count) {
  int tier = lowest;
  while (tier < highest && count >= fansFor(tier)) ++tier;
  return tier;
}

// Of the weakest, 1, to the strongest, 20.
int32_t strength(int tier, int part) {
  // The ranges of neighbouring tiers overlap. With demands of 1000 below and 2000 here, low is 700
  // and high 2200: part 1 gives 775 fans, part 20 gives 2200.
  const int64_t low = fansFor(tier - 1) * 7 / 10, high = fansFor(tier) * 11 / 10;
  return int32_t(low + (high - low) * part / companies);
}

int levelIn(int tier) { return 3 + tier * 3 / 2; }

// An empty list means that the tier was never asked for, and it is filled here once. The rows hold
// the fans at the season's start; growth is added on reading, by fansNow, and isn't written back
// until the season turns.
RankMsg& rivals(int tier) {
  auto& league = world().of<RankMsg>("league " + std::to_string(tier));
  if (league.list_size()) return league;
  league.set_rank_id(tier);
  for (int i = 0; i < companies; ++i) {
    auto& row = *league.add_list();
    row.set_id(Server::one().newId());
    // No two tiers share a number: tier 1 uses 20 to 39, tier 2 uses 40 to 59.
    row.set_name(RandomName_GetRankName(tier * companies + i, names_of));
    row.set_hero_id(1 + i % 3);
    row.set_lv(levelIn(tier) + i % 3);
    row.set_value(strength(tier, i + 1));
  }
  return league;
}

// Some grow faster than others, so that places change while one looks.
int64_t fansNow(const RankInfo& row) {
  // At least 1, because both dates are 0 before the first season and the division below needs a
  // length.
  const double season = double(std::max<int64_t>(1, ends() - begun()));
  const double part = std::clamp(double(Server::one().now() - begun()) / season, 0., 1.);
  // The dice give 0 to 29 percent for the whole season. A row of 1000 fans with 20 percent stands
  // at 1100 when half of it is over.
  return int64_t(std::ceil(row.value() * (1 + part * dice(row.id(), 30) / 100.)));
}

// What a company without a player has on the market this season: one to three games.
RankGameRecordList& stock(int tier) {
  auto& market = world().of<RankGameRecordList>("market " + std::to_string(tier));
  if (market.list_size()) return market;
  for (const auto& company : rivals(tier).list())
    for (int i = 0; i <= dice(company.id() + begun(), 3); ++i) {
      // Companies lie ten apart: i and the offsets below reach 2 each, so companies with
      // neighbouring ids never share a seed. The season's start is in it, too, which gives other
      // games each season.
      const int64_t seed = 10 * company.id() + i + begun();
      auto& game = *market.add_list();
      game.set_id(Server::one().newId());
      game.set_account_id(company.id());
      game.set_type(1 + dice(seed, int(csv::game_type.size())));
      game.set_subject(1 + dice(seed + 1, int(csv::game_subject.size())));
      // In tier 24 the sum runs from 59 to 103, so the cap matters there.
      game.set_score(std::min(101, 35 + tier + dice(seed + 2, 45)));
      game.set_name(RandGameName_Client(game.subject(), game.type()));
    }
  return market;
}

Sold sold(const RankGameRecord& game, const RankInfo& company, int tier) {
  const int platform = std::max(1, int(csv::ranking(tier)->scope));
  const economy::Project project{.subject = game.subject(), .type = game.type(), .platform = platform, .company_level = company.lv()};
  // Up to 899 seconds before the season began, fixed by the game's id. As a sale lasts 1800, it is
  // still running at the start.
  const int64_t time = begun() - dice(game.id(), longest_sale / 2);
  // The last value counts the sales so far: 1 during the first 7200 seconds, and 3 when 15000 have
  // passed.
  return {game,
          company.name(),
          platform,
          economy::gains(project, game.score(), {.fans = company.value()}).money,
          time,
          time + longest_sale,
          1 + int((Server::one().now() - begun()) / sells_again)};
}

void addSales(Player& player, std::vector<Sold>& all) {
  for (const auto& sale : player.see<SaleInfoList>().list()) {
    // A sale that began earlier but still ran when the season started does count.
    if (sale.end_time() < begun()) continue;
    Sold one{{}, player.info().name(), std::clamp(int(sale.scope()), 1, 9), sale.sale_price(), sale.begin_time(), sale.end_time()};
    one.game.set_id(sale.id());
    one.game.set_name(sale.custom_name());
    one.game.set_account_id(player.id());
    one.game.set_type(sale.type());
    one.game.set_subject(sale.subject());
    one.game.set_score(sale.score());
    all.push_back(std::move(one));
  }
}

}  // namespace

int64_t begun() { return world().notes("season").value("begin", int64_t(0)); }
int64_t ends() { return world().notes("season").value("end", int64_t(0)); }

// ---- Who is in it ----

bool takesPart(Player& me) { return noted(me.notes("rank"), "joined", false); }

void join(Player& me) {
  if (takesPart(me)) return;
  me.notes("rank")["joined"] = true;
  // The higher of the two, so joining never takes a tier away.
  const int tier = std::max(me.info().rank_id(), tierFor(me.info().fans()));
  me.info().set_rank_id(tier);
  me.info().set_best_rank_id(std::max(tier, me.info().best_rank_id()));
  if (!me.account.starts_with("robot")) me.start("prowler", 1800);  // somebody has noticed
  recount(me);
}

// Players of the tier come first and rivals fill up to twenty. More than twenty players all stay
// in, and then there is no rival at all.
std::vector<RankInfo> group(int tier) {
  std::vector<RankInfo> places;
  for (auto* player : Server::one().players()) {
    const auto& info = player->see<PlayerInfo>();
    if (info.rank_id() != tier || !takesPart(*player)) continue;
    auto& place = places.emplace_back();
    place.set_id(info.account_id());
    place.set_name(info.name());
    place.set_hero_id(info.hero_id());
    place.set_lv(info.level());
    place.set_value(int32_t(info.fans()));
  }
  const auto goals = csv::numbers(csv::ranking(tier)->direct_type);
  const bool by_fans = !goals.empty() && std::ranges::all_of(goals, [](int64_t goal) { return goal == fans; });  // who has enough has gone up already
  for (const auto& rival : rivals(tier).list()) {
    // The rivals at the end of the list are the first to be left out.
    if (places.size() >= companies) break;
    places.push_back(rival);
    // Where only fans count, a rival stops one short of the demand: at 2000 it shows 1999 at most.
    places.back().set_value(int32_t(by_fans ? std::min(fansNow(rival), fansFor(tier) - 1) : fansNow(rival)));
  }
  // Stable, so a player stands before a rival with as many fans.
  std::ranges::stable_sort(places, std::greater(), &RankInfo::value);
  for (size_t i = 0; i < places.size(); ++i) places[i].set_index(int32_t(i) + 1);
  return places;
}

// Relies on the index that group has written; other lists must be numbered first.
int placeOf(const std::vector<RankInfo>& group, int64_t company) {
  const auto found = std::ranges::find(group, company, &RankInfo::id);
  return found == group.end() ? -1 : found->index();
}

Rival rival(int64_t id) {
  for (int tier = lowest; tier <= highest; ++tier) {
    // Looks before it asks rivals, which would otherwise create each tier that nobody has visited.
    if (!world().see<RankMsg>("league " + std::to_string(tier)).list_size()) continue;
    auto& rows = *rivals(tier).mutable_list();
    const auto row = std::ranges::find(rows, id, &RankInfo::id);
    if (row != rows.end()) return {tier, &*row};
  }
  return {0, nullptr};
}

// Goes by group, so a rival that had to make room for a player has no games here either.
std::vector<Sold> games(int tier) {
  std::vector<Sold> all;
  const auto& market = stock(tier);
  for (const auto& company : group(tier)) {
    if (auto* player = Server::one().playerById(company.id())) addSales(*player, all);
    for (const auto& game : market.list())
      if (game.account_id() == company.id()) all.push_back(sold(game, company, tier));
  }
  return all;
}

// ---- Up and down ----

std::vector<RankDirectInfo> goals(Player& me) {
  const auto tier = csv::ranking(me.info().rank_id());
  const auto kinds = csv::numbers(tier->direct_type), least = csv::numbers(tier->direct_arg), wanted = csv::numbers(tier->direct_value);
  std::vector<RankDirectInfo> all;
  for (size_t i = 0; i < std::min(kinds.size(), wanted.size()); ++i) {
    // Other kinds are left out, and climb doesn't wait for them.
    if (kinds[i] != fans && kinds[i] != good_games) continue;
    auto& goal = all.emplace_back();
    goal.set_type(int32_t(kinds[i]));
    goal.set_arg(i < least.size() ? int32_t(least[i]) : 0);
    goal.set_value(int32_t(wanted[i]));
    // Only scores on the platform of this tier's scope count. With 80, 75 and 60 noted and 70
    // asked for, current is 2.
    const auto made = noted(noted(me.notes("rank"), "made", nlohmann::json::object()), std::to_string(tier->scope), std::vector<int>());
    const auto good = std::ranges::count_if(made, [&](int score) { return score >= goal.arg(); });
    goal.set_current(int32_t(kinds[i] == fans ? me.info().fans() : good));
  }
  return all;
}

void made(Player& me, int platform, int score) {
  constexpr size_t most = 3;  // no tier asks for more
  auto& scores = me.notes("rank")["made"][std::to_string(platform)];
  std::vector<int> best = scores.is_null() ? std::vector<int>() : scores.get<std::vector<int>>();
  best.push_back(score);
  std::ranges::sort(best, std::greater());
  // Keeps the best three: 85 added to 90, 80, 70 leaves 90, 85, 80.
  best.resize(std::min(best.size(), most));
  scores = best;
  if (tierFor(me.info().fans()) >= market_tier) join(me);  // the market has opened, though he has never looked at the league
  climb(me);
}

void climb(Player& me) {
  // Whoever stands below his best tier doesn't climb at once.
  if (!takesPart(me) || me.info().best_rank_id() > me.info().rank_id()) return;
  const auto all = goals(me);
  if (all.empty() || std::ranges::any_of(all, [](const RankDirectInfo& goal) { return goal.current() < goal.value(); })) return;
  // Taken before the move, since the news tells the place in the tier that he leaves.
  const auto places = group(me.info().rank_id());
  RankChangNotify news;
  news.set_is_direct(1);
  news.set_index(placeOf(places, me.id()));
  move(me, 1, news);
}

Rewards prizes(int tier, int step) {
  const auto row = csv::ranking(tier);
  const auto list = csv::numbers(step > 0 ? row->reward_text1 : step == 0 ? row->reward_text2 : row->reward_text3);
  Rewards all;
  // Item and count take turns: 5, 100, 7, 2 means 100 of item 5 and 2 of item 7. A single number
  // at the end is ignored.
  for (size_t i = 0; i + 1 < list.size(); i += 2) all.emplace_back(list[i], list[i + 1]);
  return all;
}

// The news comes before the money, which belongs to it.
void move(Player& me, int step, RankChangNotify news) {
  const int before = me.info().rank_id(), after = std::clamp(before + step, lowest, highest);
  // Paid by the tier he leaves and the step asked for, even if the clamp keeps him where he is.
  const auto won = prizes(before, step);
  me.info().set_rank_id(after);
  me.info().set_best_rank_id(std::max(after, me.info().best_rank_id()));
  news.set_account_id(me.id());
  news.set_pre_rank_id(before);
  news.set_rank_id(after);
  *news.mutable_rewards() = shown(won);
  me.push<RANK_CHANGE_NOTIFY>(news);
  reward(me, won, PM_CHANGE_RANK);
  recount(me);
}

int zone(int tier, int place, int count) {
  const auto row = csv::ranking(tier);
  if (place < 1) return 0;
  // With 20 companies, 3 going up and 4 down, places 1 to 3 give 1 and places 17 to 20 give -1.
  return place <= row->reward1_num ? 1 : place > count - row->reward3_num ? -1 : 0;
}

// ---- The season ----

namespace {
// Who went up or down makes room for somebody new; the others keep their fans.
void turn(int tier) {
  // One table for the whole loop: the rows change below, and a later call would rank them
  // differently.
  const auto places = group(tier);
  for (auto& row : *rivals(tier).mutable_list()) {
    const int place = placeOf(places, row.id());
    if (!zone(tier, place, int(places.size()))) {
      // The fans reached become the next season's start. A rival outside the table keeps its old
      // value.
      row.set_value(place < 1 ? row.value() : places[size_t(place) - 1].value());
      continue;
    }
    // The row and its id stay; only the name and the fans are new.
    row.set_name(RandomName_GetRankName(int(Server::one().newId()), names_of));
    row.set_value(strength(tier, 1 + dice(row.id() + ends(), companies)));
  }
}
}  // namespace

void begin(int64_t end) {
  for (int tier = lowest; tier <= highest; ++tier) {
    const auto number = std::to_string(tier);
    if (world().see<RankGameRecordList>("market " + number).list_size()) world().of<RankGameRecordList>("market " + number).Clear();
    if (world().see<RankMsg>("league " + number).list_size()) turn(tier);
  }
  // Written last, because turn still needs the old dates: with begin at now, fansNow would add no
  // growth and the season's gains would be lost.
  auto& season = world().notes("season");
  season["begin"] = Server::one().now();
  season["end"] = end;
}

}  // namespace ranking
