// The investors' contest: ten thousand places, and a company on each. Where no player stands, the tables say who does.
#include "app/net/commands/investors.h"

#include <algorithm>
#include <array>
#include <random>

#include "app/comm/abilities.h"
#include "app/comm/random_name.h"
#include "app/csv/csv.h"
#include "app/csv/tables/arena_reward.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "proto/logic.pb.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tables/arena_robot.h"
#include "server/tables/arena_robot2.h"
#include "server/tasks.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

// Whoever has no place yet counts as standing on last_place + 1, just behind everybody.
constexpr int last_place = 10'000, best_shown = 50;
constexpr int team_size = 3;
constexpr int fights_a_day = 5, more_fights = 5, more_fee = 20;
// Both the length of the log and the number of slots for replays. The two must stay equal, see
// writeDown().
constexpr int logged = 20;
constexpr int companies = 1001;         // the kind of names
constexpr int raid_seconds = 3 * 3600;  // until somebody from below tries his luck

// ---- Who fights ----

ArenaEmployeeInfo fighter(const EmployeeInfo& who) {
  ArenaEmployeeInfo shown;
  shown.set_id_empl(who.id());
  shown.set_empl_id(who.employee_id());
  shown.set_quality(who.quality());
  shown.set_star(who.star());
  shown.set_lv(who.level());
  *shown.mutable_attrs() = who.final_attrs();
  // The power is the plain sum of the abilities, with the fraction dropped at the end.
  float power = 0;
  for (const float ability : abilities(who.final_attrs())) power += ability;
  shown.set_power(int32_t(power));
  return shown;
}

// The same company, and the same people, whenever one asks for that place.
ArenaPlayerInfo standIn(int place) {
  // The place is the seed, so the draws repeat exactly. Their order is part of the result: one
  // more call of between(), or one moved, changes everything drawn after it.
  std::mt19937 dice{unsigned(place)};
  // Both ends are included: for 1 and 4 it is 1 + draw % 4, so 1 to 4. Equal ends still use up a
  // draw.
  const auto between = [&](int64_t low, int64_t high) { return low + int64_t(dice()) % (high - low + 1); };
  // The table has to cover every place that is asked for, since the row found is used at once.
  const auto found = std::ranges::find_if(csv::arena_robot, [&](const auto& row) { return row.rank_min <= place && place <= row.rank_max; });
  const auto& row = *found;
  // One line for each teammate, in the order in which the loop below unpacks it.
  const std::array<std::array<int64_t, 8>, team_size> limits{{
      {row.empl_id_1_min, row.empl_id_1_max, row.quality_1_min, row.quality_1_max, row.star_1_min, row.star_1_max, row.empl_lv_1_min, row.empl_lv_1_max},
      {row.empl_id_2_min, row.empl_id_2_max, row.quality_2_min, row.quality_2_max, row.star_2_min, row.star_2_max, row.empl_lv_2_min, row.empl_lv_2_max},
      {row.empl_id_3_min, row.empl_id_3_max, row.quality_3_min, row.quality_3_max, row.star_3_min, row.star_3_max, row.empl_lv_3_min, row.empl_lv_3_max},
  }};
  ArenaPlayerInfo company;
  // A negative id marks a company without a player and holds its place: -37 stands on place 37.
  // ARENA_PLAYER_GET turns it back.
  company.set_account_id(-place);
  company.set_is_robot(1);
  company.set_rank(place);
  company.set_name(RandomName_GetRankName(place, companies));
  company.set_hero_id(int32_t(between(1, 4)));
  company.set_lv(int32_t(between(row.lv_min, row.lv_max)));
  for (const auto& [first, last, worst, best, star_low, star_high, level_low, level_high] : limits) {
    EmployeeInfo who;
    // Tells whether the employee just drawn is on the team already. The loop then draws again, so
    // the range in the table must offer enough different people.
    const auto hired = [&] { return std::ranges::count(company.employees(), who.employee_id(), &ArenaEmployeeInfo::empl_id) > 0; };
    do who.set_employee_id(int32_t(csv::arena_robot2(between(first, last))->empl_id));
    while (hired());
    who.set_id(company.employees_size() + 1);
    // Quality is drawn in whole tens: limits of 25 and 47 become 2 and 4, so 20, 30 or 40. It
    // never falls below the employee's own quality in the table.
    who.set_quality(std::max(int32_t(csv::employee(who.employee_id())->quality), int32_t(10 * between(worst / 10, best / 10))));
    who.set_star(int32_t(between(star_low, star_high)));
    who.set_level(int32_t(between(level_low, level_high)));
    // Must come before fighter(), which reads the final attributes.
    refresh(who);
    *company.add_employees() = fighter(who);
  }
  return company;
}

// Whoever hasn't chosen yet sends his best.
Base_pb::Int64Array teamOf(Player& who) {
  // A copy, so the team put together here isn't stored as the player's choice and follows his
  // staff as it changes.
  auto team = who.see<Base_pb::Int64Array>("arena");
  if (team.array_size()) return team;
  std::vector<ArenaEmployeeInfo> all;
  for (const auto& one : who.see<EmployeeInfoList>().list()) all.push_back(fighter(one));
  // Strongest first; equals keep the order of the staff list.
  std::ranges::stable_sort(all, std::greater(), &ArenaEmployeeInfo::power);
  // Missing people become 0, so the team has three entries even in a tiny company.
  for (size_t i = 0; i < team_size; ++i) team.add_array(i < all.size() ? all[i].id_empl() : 0);
  return team;
}

ArenaPlayerInfo companyOf(Player& who) {
  const auto& record = who.see<PlayerInfo>();
  const auto team = teamOf(who);
  ArenaPlayerInfo company;
  // A robot borrows the team that belongs to its place, then gets its own id, name, hero and level
  // below. When its place changes, so does its team.
  if (who.account.starts_with("robot"))
    company = standIn(record.arena_rank());
  else
    for (const int64_t id : team.array()) {
      const auto& staff = who.see<EmployeeInfoList>().list();
      // An id of 0, or of somebody who has left, becomes an empty fighter with no power. He keeps
      // his slot, since winnerOf() compares slot by slot and needs all three.
      const auto one = std::ranges::find(staff, id, &EmployeeInfo::id);
      *company.add_employees() = one == staff.end() ? ArenaEmployeeInfo() : fighter(*one);
    }
  company.set_account_id(who.id());
  company.set_name(record.name());
  company.set_hero_id(record.hero_id());
  company.set_lv(record.level());
  company.set_rank(record.arena_rank());
  return company;
}

// Goes through all players, so a call for each place of a long list adds up.
Player* playerAt(int place) {
  for (auto* player : Server::one().players())
    if (player->see<PlayerInfo>().arena_rank() == place) return player;
  return nullptr;
}
ArenaPlayerInfo companyAt(int place) {
  auto* player = playerAt(place);
  return player ? companyOf(*player) : standIn(place);
}

// ---- A fight ----

int64_t winnerOf(const ArenaPlayerInfo& one, const ArenaPlayerInfo& other) {
  // Three duels, slot against slot. Powers of 300, 200 and 100 against 250, 260 and 90 give 1 - 1
  // + 1 = 1, so the first company wins, however large the sums are. An even result returns 0, for
  // a draw.
  int ahead = 0;
  for (int i = 0; i < team_size; ++i) {
    const int mine = one.employees(i).power(), theirs = other.employees(i).power();
    ahead += int(mine > theirs) - int(mine < theirs);
  }
  return ahead > 0 ? one.account_id() : ahead < 0 ? other.account_id() : 0;
}

void writeDown(Player& who, const ArenaPlayerInfo& other, ArenaChallengeResult fight, int gained) {
  auto& log = who.of<ArenaRecordInfoList>();
  // Counts on from the last entry, not from the length, which stops growing at twenty.
  const int64_t id = log.list_size() ? log.list(log.list_size() - 1).id() + 1 : 1;
  fight.set_id(id);
  // The replays go round in twenty slots: fight 21 overwrites fight 1, in the same call that drops
  // entry 1 from the log.
  who.of<ArenaChallengeResult>(std::to_string(id % logged)) = fight;
  auto& entry = *log.add_list();
  entry.set_id(id);
  entry.set_id_result(id);
  entry.set_account_id(who.id());
  entry.set_vs_id(other.account_id());
  entry.set_vs_name(other.name());
  entry.set_lv(other.lv());
  entry.set_time(int32_t(Server::one().now()));
  // 1 is a win, 0 a defeat and 2 a draw.
  entry.set_is_win(!fight.winner() ? 2 : fight.winner() == who.id() ? 1 : 0);
  entry.set_rank_change(gained);
  if (log.list_size() > logged) log.mutable_list()->DeleteSubrange(0, 1);
}

// Whoever attacks and wins takes the place of the other, if that is the better one.
ArenaChallengeResult fight(const ArenaPlayerInfo& attacker, const ArenaPlayerInfo& defender) {
  ArenaChallengeResult result;
  *result.mutable_player_1() = attacker;
  *result.mutable_player_2() = defender;
  result.set_winner(winnerOf(attacker, defender));
  // A newcomer's rank is 0, which would look better than first place, so he is counted as 10001.
  const int from = attacker.rank() ? attacker.rank() : last_place + 1, to = defender.rank();
  // Only an attacker who wins against a better place moves: from 880 to 870 is a gain of 10, and
  // the defender is noted with -10.
  const bool climbs = result.winner() == attacker.account_id() && to < from;
  auto *first = Server::one().playerById(attacker.account_id()), *second = Server::one().playerById(defender.account_id());
  if (climbs && first) first->info().set_arena_rank(to);
  // The rank comes from the attacker's snapshot, so it is still the old one although his record
  // has just changed. If a newcomer wins, the defender gets 0 and is out of the ranking.
  if (climbs && second) second->info().set_arena_rank(attacker.rank());
  if (first) writeDown(*first, defender, result, climbs ? from - to : 0);
  if (second) writeDown(*second, attacker, result, climbs ? to - from : 0);
  return result;
}

void raid(Player& me) {
  const int place = me.info().arena_rank();
  // Without a place there is nothing to lose, and below the last one there is nobody to attack.
  if (!place || place >= last_place) return;
  // The range grows with the place: on 880 the attacker stands up to 3 + 88 = 91 places below.
  fight(companyAt(std::min(last_place, place + stage::random(1, 3 + place / 10))), companyOf(me));
}

// Three to choose from: two well above, one just ahead. On the first places also from below.
void offer(Player& me) {
  // Newcomers choose their rivals as if they stood just behind the last place.
  const int place = me.info().arena_rank() ? me.info().arena_rank() : last_place + 1;
  ArenaPlayerInfoList rivals;
  // Reads the list while it is being filled, so each new rival is compared with those already
  // chosen.
  const auto offered = [&](const ArenaPlayerInfo& company) {  // he, or one who looks like him
    return std::ranges::any_of(rivals.list(), [&](const auto& other) { return other.rank() == company.rank() || other.hero_id() == company.hero_id(); });
  };
  // From place 1000 these are roughly 550 to 700, 750 to 850 and 900 to 970.
  for (const double part : {stage::random(0.55, 0.7), stage::random(0.75, 0.85), stage::random(0.9, 0.97)}) {
    // If the place is his own or the company too similar, the search steps downwards. From place 1
    // all three start at 1 and end up below him.
    int at = std::max(1, int(place * part));
    while (at == place || offered(companyAt(at))) ++at;
    *rivals.add_list() = companyAt(at);
  }
  me.of<ArenaPlayerInfoList>() = rivals;
}

// What the place is worth waits to be claimed, together with what waits already.
void payOut(Player& me) {
  const int place = me.info().arena_rank();
  const auto row = std::ranges::find_if(csv::arena_reward, [&](const auto& prize) { return prize.rank_min <= place && place <= prize.rank_max; });
  // A place that no prize covers earns nothing, and what waits already stays as it is.
  if (row == csv::arena_reward.end()) return;
  auto& waiting = me.of<CommCountNotifyInfoList>();
  // There is one entry for all days, so prizes that nobody has claimed pile up in it. Its index
  // shows the latest place.
  auto& settled = waiting.list_size() ? *waiting.mutable_list(0) : *waiting.add_list();
  settled.set_type(COUNT_NOTIFY_TYPE_ARENA);
  settled.set_index(place);
  for (const auto& [item, count] : csv::pairs(row->str_item, row->str_count)) {
    auto& rewards = *settled.mutable_rewards()->mutable_list();
    // An item that waits already gets a higher number instead of a second line.
    const auto same = std::ranges::find(rewards, item, [](const auto& reward) { return int64_t(reward.type_id()); });
    auto& reward = same == rewards.end() ? *rewards.Add() : *same;
    reward.set_type_id(int32_t(item));
    reward.set_num(int32_t(reward.num() + count));
  }
  me.flags().set_arnea_reward_red(1);
}

}  // namespace

// ---- What players ask ----

SERVE(ARENA_LIST_GET) { answer = teamOf(me); }

SERVE(ARENA_LIST_SET) {
  if (request.array_size() != team_size) refuse("要派三名员工");
  for (const int64_t id : request.array()) {
    if (id) me.employee(id);
    // Only real ids must differ; 0 leaves a slot empty and may come up several times.
    if (id && std::ranges::count(request.array(), id) > 1) refuse("一个人只能上场一次");
  }
  me.of<Base_pb::Int64Array>("arena") = request;
  answer = request;
}

SERVE(ARENA_REFRESH) {
  offer(me);
  answer = me.see<ArenaPlayerInfoList>();
}

SERVE(ARENA_CHALLENGE) {
  // Only companies from the latest offer can be challenged.
  const auto rival = me.row<ArenaPlayerInfoList>(&ArenaPlayerInfo::account_id, request.id(), "这家公司已经走了");
  if (me.flags().arena_times() <= 0) refuse("今天的挑战用完了");
  const auto mine = companyOf(me);
  // Three empty slots are refused before the attempt is counted.
  if (std::ranges::none_of(mine.employees(), &ArenaEmployeeInfo::id_empl)) refuse("要派三名员工");
  auto* player = Server::one().playerById(request.id());
  me.flags().set_arena_times(me.flags().arena_times() - 1);
  answer = fight(mine, player ? companyOf(*player) : companyAt(rival->rank()));
  // The first challenge starts the raids, which then renew themselves. The check keeps a second
  // timer from running beside the first.
  if (!me.waits("raid")) me.start("raid", raid_seconds);
  count(me, "invest_conf");
}

SERVE(ARENA_TIMES_BUY) {
  auto& flags = me.flags();
  if (flags.arena_buy_times() >= flags.arena_buy_times_max()) refuse("今天不能再加赛了");
  // Pays the present fee before raising it: 20, 40, 60, 80 and 100 for the five extra fights of a
  // day.
  me.take(POINT, flags.arena_buy_times_fee());
  flags.set_arena_buy_times(flags.arena_buy_times() + 1);
  flags.set_arena_buy_times_fee(flags.arena_buy_times_fee() + more_fee);
  flags.set_arena_times(flags.arena_times() + 1);
}

SERVE(ARENA_RECORD_LIST) {
  const auto& log = me.see<ArenaRecordInfoList>().list();
  // Turned round, so the latest fight comes first.
  answer.mutable_list()->Assign(log.rbegin(), log.rend());
}

SERVE(ARENA_RECORD_REPLAY) {
  const auto& fight = me.see<ArenaChallengeResult>(std::to_string(request.id() % logged));
  // Fights 1 and 21 share a slot, so the id must match too. An id of 0 is refused by itself,
  // because it would match an empty slot.
  if (!request.id() || fight.id() != request.id()) refuse("这场比赛没有录像了");
  answer = fight;
}

SERVE(ARENA_RANK_LIST) {
  for (int place = 1; place <= best_shown; ++place) {
    const auto company = companyAt(place);
    auto& row = *answer.add_list();
    row.set_index(place);
    row.set_id(company.account_id());
    row.set_name(company.name());
    row.set_hero_id(company.hero_id());
    row.set_lv(company.lv());
  }
}

SERVE(ARENA_PLAYER_GET) {
  auto* player = Server::one().playerById(request.id());
  if (!player && (request.id() >= 0 || request.id() < -last_place)) refuse("没有这家公司");
  answer = player ? companyOf(*player) : standIn(int(-request.id()));
}

SERVE(COMM_COUNT_NOTIFY_GET) {
  if (request.id() != COUNT_NOTIFY_TYPE_ARENA) return;
  auto& waiting = me.of<CommCountNotifyInfoList>();
  // The answer is copied before the list is cleared, so the client can show what it was given.
  answer = waiting;
  for (const auto& settled : waiting.list())
    for (const auto& reward : settled.rewards().list()) me.give(reward.type_id(), reward.num(), PM_CHANGE_ARENA);
  waiting.Clear();
  me.flags().set_arnea_reward_red(0);
}

// ---- What happens by itself ----

DAY(arena) {
  auto& flags = me.flags();
  // Set, not added to: fights left over from yesterday, bought ones too, are lost.
  flags.set_arena_times(fights_a_day);
  flags.set_arena_buy_times(0);
  flags.set_arena_buy_times_max(more_fights);
  flags.set_arena_buy_times_fee(more_fee);
  payOut(me);
}

WHEN(raid) {
  raid(me);
  // Starts again even if raid() found nothing to attack, so the chain doesn't break.
  me.start("raid", raid_seconds);
}

OPEN(arena) {  // the companies that one meets everywhere have their places, too
  int number = 0;
  for (auto* robot : Server::one().robots()) {
    const auto row = std::ranges::find_if(csv::arena_robot, [&](const auto& places) { return robot->see<PlayerInfo>().level() >= places.lv_min; });
    // Robots that have a place keep it, so opening again doesn't move them.
    if (robot->see<PlayerInfo>().arena_rank() || row == csv::arena_robot.end()) continue;
    // Steps of three spread the robots over the range: in 101 to 200 the first gets 104, the next
    // 107. Past the end the remainder starts over, and a taken place passes the robot on to the
    // next free one.
    int place = int(row->rank_min + ++number * 3 % (row->rank_max - row->rank_min + 1));
    while (playerAt(place)) ++place;
    robot->info().set_arena_rank(place);
  }
}

LIVED(arena) {
  me.info().set_arena_rank(880);
  for (int i = 0; i < 3; ++i) raid(me);
  offer(me);
  const ArenaPlayerInfoList rivals = me.see<ArenaPlayerInfoList>();
  for (const auto& rival : rivals.list()) fight(companyOf(me), companyAt(rival.rank()));
  auto& log = *me.of<ArenaRecordInfoList>().mutable_list();
  // The fights were all fought just now, so their times are moved back, 90 minutes apart: of six
  // entries the oldest goes back nine hours, the latest one and a half.
  for (int i = 0; i < log.size(); ++i) log[i].set_time(log[i].time() - (log.size() - i) * 5400);
  payOut(me);
  me.give(50, 120);
}

CROWNED(arena) { me.info().set_arena_rank(1); }

ORDER(raid, "somebody from below attacks the company's place in the investors' contest") { raid(order.me()); }
ORDER(investors, "the investors reward the company's place in their contest") { payOut(order.me()); }
