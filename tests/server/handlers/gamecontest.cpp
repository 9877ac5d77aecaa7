// The contest tour: its countries, their cities and stages, and what a play costs and brings.
#include "app/net/commands/gamecontest.h"

#include <algorithm>
#include <array>

#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/map.h"
#include "app/csv/tables/pass.h"
#include "app/csv/tables/pass_detail_1.h"
#include "app/csv/tables/pass_detail_2.h"
#include "app/csv/tables/pass_detail_3.h"
#include "app/csv/tables/pass_detail_4.h"
#include "app/global/pass.h"
#include "server/gamecontest.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

SERVE_LIST(PASS_MAP_INFO_LIST)

namespace {

using namespace pass_star;

// ---- The map ----

PassMapInfo& mapOf(Player& me, int64_t id) {
  // The id is used as a position, which holds because BORN adds the countries in the order of
  // csv::map. Their ids have to run from 1 without a gap.
  auto& maps = *me.of<PassMapInfoList>().mutable_list();
  if (id < 1 || id > maps.size()) refuse("没有这个国家");
  return maps[int(id) - 1];
}
// Index and group count from 1 and are not checked here. They fit because BORN builds cities and
// stages from the same rows.
PassCityInfo& cityOf(Player& me, const csv::Pass& stage) { return *mapOf(me, stage.map_id).mutable_citys(int(stage.index) - 1); }
PassNodeInfo& nodeOf(Player& me, const csv::Pass& stage) { return *cityOf(me, stage).mutable_nodes(int(stage.pass_group) - 1); }

void tell(Player& me, const PassMapInfo& map) {
  PassMapInfoList changed;
  *changed.add_list() = map;
  me.push<PASS_MAP_CHANGE_NOTIFY>(changed);
}

// The last stage decides; stars in the earlier ones only open the way to it.
bool passed(const PassCityInfo& city) { return city.nodes(city.nodes_size() - 1).star() > 0; }
// The level and fame asked for by the first stage hold for the whole city.
bool invites(Player& me, const PassCityInfo& city) {
  const auto first = csv::pass(city.nodes(0).pass_id());
  return me.info().level() >= first->player_lv && me.info().fame() >= first->prestige;
}

// Opens what follows what has been won, as far as the company is known well enough there.
bool openMore(Player& me, PassMapInfo& map, bool reached) {
  // `reached` says whether the city before this one was won, and is handed on from city to city. A
  // star of 0 means open but not won, so a stage that has just been opened does not open the next
  // one.
  bool changed = false;
  for (auto& city : *map.mutable_citys()) {
    if (city.star() == locked && reached && invites(me, city)) {
      city.set_star(0);
      city.mutable_nodes(0)->set_star(0);
      changed = true;
    }
    for (int i = 1; i < city.nodes_size(); ++i)
      if (city.nodes(i).star() == locked && city.nodes(i - 1).star() > 0) {
        city.mutable_nodes(i)->set_star(0);
        changed = true;
      }
    reached = passed(city);
  }
  // Stays at `invited` until the first play is paid for there; pay then raises it to 0.
  if (map.star() == locked && map.citys(0).star() != locked) map.set_star(invited);
  return changed;
}
void openMore(Player& me) {
  // Nothing comes before the first country, so level and fame alone open its first city. From then
  // on the last city of one country leads to the next.
  bool reached = true;
  for (auto& map : *me.of<PassMapInfoList>().mutable_list()) {
    if (openMore(me, map, reached)) tell(me, map);
    reached = passed(map.citys(map.citys_size() - 1));
  }
}

// Stars add up from below: a stage keeps its best result, a city has the stars of its last stage,
// a country the sum of its cities. Cities with 3 and 2 stars and a locked one make 5. A worse
// result later takes nothing away.
void earn(Player& me, const csv::Pass& stage, int stars) {
  auto& map = mapOf(me, stage.map_id);
  auto& city = cityOf(me, stage);
  auto& node = nodeOf(me, stage);
  node.set_star(std::max(node.star(), stars));
  city.set_star(std::max(0, city.nodes(city.nodes_size() - 1).star()));
  int sum = 0;
  for (const auto& one : map.citys()) sum += std::max(0, one.star());
  map.set_star(sum);
}

void winCity(Player& me, int map, int city, int stars) {
  for (const auto& stage : csv::pass)
    if (stage.map_id == map && stage.index == city) earn(me, stage, stars);
  // Needed on its own, as openMore tells only of countries where something new has opened.
  tell(me, mapOf(me, map));
  openMore(me);
}

// ---- A play ----

struct Kind {
  // Each kind has its own table, and the detail id is a row in it. `start` stays null until
  // contest::add sets it, and PASS_START refuses such a kind.
  int64_t (*price)(int64_t detail);
  contest::Start start = nullptr;
};
// Held inside the function, so that it is built at the first call, even if contest::add is called
// while other globals are still being set up. Type 1 is at position 0.
std::array<Kind, 4>& kinds() {
  static std::array<Kind, 4> all{{{[](int64_t id) { return csv::pass_detail_1(id)->b_cost; }},
                                  {[](int64_t id) { return csv::pass_detail_2(id)->cost; }},
                                  {[](int64_t id) { return csv::pass_detail_3(id)->cost; }},
                                  {[](int64_t id) { return csv::pass_detail_4(id)->cost; }}}};
  return all;
}

bool isLast(Player& me, const csv::Pass& stage) { return stage.pass_group == cityOf(me, stage).nodes_size(); }

void useTry(Player& me, const csv::Pass& stage) {
  // Only the last stage of a city is limited per day; the others can be played as often as they
  // are paid for.
  if (!isLast(me, stage)) return;
  auto& node = nodeOf(me, stage);
  if (node.pass_times() >= prices::contest_plays) refuse("这场今天已经打满三次");
  node.set_pass_times(node.pass_times() + 1);
}

void pay(Player& me, const csv::Pass& stage) {
  // Comes first, because it may refuse, and then no money must have gone.
  useTry(me, stage);
  me.take(MONEY, kinds().at(size_t(stage.type) - 1).price(stage.detail_id));
  auto& map = mapOf(me, stage.map_id);
  map.set_star(std::max(0, map.star()));
  tell(me, map);
}

// Plays that were paid and have not come to an end, with the time when they began. A lost link breaks one off; the next try costs nothing.
nlohmann::json& unfinished(Player& me) { return me.notes("pass")["unfinished"]; }
bool runs(Player& me, int64_t stage) { return unfinished(me).contains(std::to_string(stage)); }
void stop(Player& me, int64_t stage) { unfinished(me).erase(std::to_string(stage)); }

// Whoever leaves a duel in its middle shall not get another for nothing. Asked for twice before the first move, it is the same one.
bool fought(Player& me, int64_t stage) {
  // Only one play is kept per player, the latest. If another stage was begun since, the id differs
  // and nothing counts as fought. Lost health or a resting move shows that a turn was made.
  const auto& play = me.see<PassDetailInfo>();
  const auto tired = [](const auto& rests) { return std::ranges::any_of(rests.array(), [](int rest) { return rest > 0; }); };
  return play.pass_id() == stage && (play.hp1() < play.hp1_max() || play.hp2() < play.hp2_max() || tired(play.cds1()) || tired(play.cds2()));
}

// At a stand. Who leaves early tells his taps in place of the heat. No fingers are faster than this.
int starsOf(const csv::Pass& stage, const PassFinishReq& told, int64_t seconds) {
  constexpr int64_t fastest = 25;
  const auto row = csv::pass_detail_1(stage.detail_id);
  // Counted in 64 bits, so that three large numbers cannot overflow. The one second more lets a
  // stand that ends in the second it began still count 25 taps; after 10 seconds at most 275
  // count.
  const int64_t taps = std::min<int64_t>(int64_t(told.tap_1()) + told.tap_2() + told.tap_3(), fastest * (seconds + 1));
  const int64_t reached = taps * row->add_count;
  // Taps in the third or second phase are needed for as many stars, besides the sum. One star asks
  // for the heat as well.
  if (told.tap_3() > 0 && reached >= row->star3) return 3;
  if (told.tap_2() > 0 && reached >= row->star2) return 2;
  return told.heat() >= row->star1 && reached >= row->star1 ? 1 : 0;
}

}  // namespace

bool contest::add(int type, Start start) {
  kinds().at(size_t(type) - 1).start = start;
  return true;
}

// Refuses unless the play is still listed as unfinished, so a play that has ended can be neither
// continued nor rewarded again.
PassDetailInfo& contest::play(Player& me) {
  auto& play = me.of<PassDetailInfo>();
  if (!runs(me, play.pass_id())) refuse("比赛已经结束了");
  return play;
}

SERVE(PASS_START) {
  const auto stage = csv::pass(request.pass_id());
  if (!stage) refuse("没有这场比赛");
  if (nodeOf(me, *stage).star() == locked) refuse("这场比赛还没有开放");
  const auto begin = kinds().at(size_t(stage->type) - 1).start;
  // Checked before paying, so that a kind nobody has registered costs nothing.
  if (!begin) refuse("这场比赛还没有开放");
  if (!runs(me, stage->id)) {
    pay(me, *stage);
  } else if (fought(me, stage->id)) {
    // A duel broken off after its first turn costs one of the day's tries but no money. One
    // without a turn costs neither.
    useTry(me, *stage);
    tell(me, mapOf(me, stage->map_id));
  }
  unfinished(me)[std::to_string(stage->id)] = Server::one().now();
  auto& play = me.of<PassDetailInfo>();
  // fought reads the old play, so it can be wiped only now.
  play.Clear();
  play.set_pass_id(request.pass_id());
  play.set_type(int(stage->type));
  begin(me, *stage, request, play);
  answer = play;
}

// All of them the first time, later one: it is the way that pays, not standing still.
static Rewards prizes(const csv::Pass& stage, bool first) {
  const auto won = csv::numbers(stage.reward_text);  // item, count, weight: the same for all
  Rewards all;
  // Read in threes; an incomplete group at the end is left out. The weight is not used.
  for (size_t i = 0; i + 2 < won.size(); i += 3) all.emplace_back(won[i], won[i + 1]);
  if (!first && !all.empty()) all = {stage::oneOf(all)};
  return all;
}

void contest::end(Player& me, int stars) {
  const auto stage = csv::pass(play(me).pass_id());
  // Both have to be read before earn raises the star, or no win would ever look like the first.
  const bool first = nodeOf(me, *stage).star() <= 0, first_three = stars == 3 && nodeOf(me, *stage).star() < 3;
  PassResult result;
  result.set_result(stars > 0);
  result.set_star(stars);
  result.set_is_first_star3(first_three);
  Rewards rewards;
  if (stars > 0) {
    rewards = prizes(*stage, first);
    const auto best = csv::numbers(stage->star3_reward_text);
    // These come in pairs, without a weight, and only when the stage reaches three stars for the
    // first time.
    for (size_t i = 0; first_three && i + 1 < best.size(); i += 2) rewards.emplace_back(best[i], best[i + 1]);
    earn(me, *stage, stars);
    tell(me, mapOf(me, stage->map_id));
    openMore(me);
    recount(me);
  }
  if (!rewards.empty()) *result.mutable_rewards() = reward(me, rewards);
  // A lost play ends here too; if it stayed in the list, the next start would cost no money.
  stop(me, stage->id);
  me.pushAfter<PASS_RESULT_NOTIFY>(result);
}

STAGE(1) {}  // The stand tells what came of it when it finishes.

// The player leaves, or the stand closes. Heard twice if the first answer was lost.
SERVE(PASS_FINISH) {
  const int id = me.of<PassDetailInfo>().pass_id();
  // The second time the play is no longer listed, so the answer stays empty instead of being an
  // error.
  if (!runs(me, id)) return;
  const auto stage = csv::pass(id);
  const int64_t begun = unfinished(me)[std::to_string(id)];
  if (stage->type == ConfigMsg_pb::PASS_TYPE_COMP_PROMO)
    contest::end(me, starsOf(*stage, request, Server::one().now() - begun));
  else
    stop(me, id);
}

// The country, and its chest from 1.
SERVE(PASS_REWARD_GET) {
  auto& map = mapOf(me, request.id());
  if (request.value() < 1 || request.value() > 3) refuse("没有这个宝箱");
  const auto chest = starChest(map.map_id(), request.value());
  // One bit for each chest: the third is 1 << 2 = 4, so a status of 5 means that the first and the
  // third are taken.
  const int bit = 1 << (request.value() - 1);
  if (map.star() < chest.need || map.reward_status() & bit) refuse("还不能领取");
  map.set_reward_status(map.reward_status() | bit);
  tell(me, map);
  answer = reward(me, chest.rewards);
}

LIVED(pass) {
  // Gives a mix of one to three stars: in country 1 the first city gets 1 + 2 % 3 = 3, the second
  // 1, the third 2.
  for (int map = 1; map <= 3; ++map)
    for (int city = 1; city <= mapOf(me, map).citys_size(); ++city) winCity(me, map, city, 1 + (map + city) % 3);
  recount(me);
}

CROWNED(pass) {
  for (const auto& map : csv::map)
    for (int city = 1; city <= mapOf(me, map.map_id).citys_size(); ++city) winCity(me, int(map.map_id), city, 3);
  // All three chests count as taken.
  for (auto& map : *me.of<PassMapInfoList>().mutable_list()) map.set_reward_status(0b111);
}

GROWN(pass) { openMore(me); }

DAY(pass) {
  for (auto& map : *me.of<PassMapInfoList>().mutable_list()) {
    int played = 0;
    for (auto& city : *map.mutable_citys())
      for (auto& stage : *city.mutable_nodes()) {
        played += stage.pass_times();
        stage.set_pass_times(0);
      }
    // Countries without a counted play have not changed and are not sent.
    if (played) tell(me, map);
  }
}

ORDER(win, "COUNTRY CITY [STARS]  a city of the contest") {
  const int map = int(order.number(1)), city = int(order.number(1));
  // cityOf does not check its index, so a wrong city has to be stopped here; mapOf itself refuses
  // a wrong country.
  if (city < 1 || city > mapOf(order.me(), map).citys_size()) refuse("there is no such city");
  winCity(order.me(), map, city, int(order.number(3)));
  recount(order.me());
}

// Every country with its cities and stages; only the first stage of the first city can be played.
BORN(pass) {
  // All countries have to be there before the stages, since mapOf finds them by position.
  auto& maps = me.of<PassMapInfoList>();
  for (const auto& row : csv::map) {
    auto& map = *maps.add_list();
    map.set_map_id(int(row.map_id));
    map.set_star(locked);
  }
  for (const auto& row : csv::pass) {
    auto& map = mapOf(me, row.map_id);
    // Adds cities up to the index of this row; the index is the size after adding, so the first is
    // 1.
    while (map.citys_size() < row.index) {
      auto& city = *map.add_citys();
      city.set_index(map.citys_size());
      city.set_star(locked);
    }
    // Added at the end, so the rows of a city have to come in the order of pass_group, by which
    // nodeOf finds them again.
    auto& stage = *cityOf(me, row).add_nodes();
    stage.set_pass_id(int(row.id));
    stage.set_map_id(map.map_id());
    stage.set_star(locked);
  }
  openMore(me);
}
