/*
 * Opens missions, follows their progress and drops those whose time is over. Progress comes in two
 * ways: count adds to it when something is done, and recountHoldings sets it to what the company
 * has now. Both go through update, which walks the missions and the chairman's and tells the
 * client what changed. recount then lets accept drop outgrown daily missions and open new ones.
 * The player's notes under "missions" keep the ids in "done", which bar a mission or unlock its
 * successor, and the deeds in "ever", which some new missions look up.
 */
#include "server/tasks.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>
#include <set>

#include "app/csv/csv.h"
#include "app/csv/tables/combo.h"
#include "app/csv/tables/mission.h"
#include "app/csv/tables/papa_mission_detail.h"
#include "app/global/mission.h"
#include "app/net/commands/task.h"
#include "proto/friend.pb.h"
#include "proto/gamecontest.pb.h"
#include "proto/studio.pb.h"
#include "server/rewards.h"
#include "server/server.h"

using namespace LogicMsg_pb;

namespace {

using enum MissionManager::Status;

// None: `what` isn't something that a company has, but something that is done.
std::optional<int64_t> has(Player& me, std::string_view what, int64_t id, int64_t id_2) {
  // Nothing and 0 are different answers: update leaves a mission alone on the first, and sets its
  // progress to 0 on the second.
  const auto& info = me.see<PlayerInfo>();
  const auto& staff = me.see<EmployeeInfoList>().list();
  const auto& studios = me.see<CompanyInfoList>().list();
  const auto kind = [&](const EmployeeInfo& one) { return one.employee_id() == id; };
  if (what == "money") return info.money();
  if (what == "fans_num") return info.fans();
  if (what == "company_lv") return info.level();
  // Gives 1 or 0, reached or not, rather than the rank itself.
  if (what == "rank_id") return info.rank_id() >= id;
  if (what == "employee_num") return staff.size();
  if (what == "studio_num") return studios.size();
  if (what == "studio_lv") {
    int best = 0;
    for (const auto& studio : studios) best = std::max(best, studio.lv());
    return best;
  }
  if (what == "contest_star") {
    int stars = 0;
    for (const auto& map : me.see<PassMapInfoList>().list()) stars += std::max(0, map.star());
    return stars;
  }
  if (what == "friend_num") return me.see<FriendInfoList>().list_size();
  if (what == "employee_lv") {
    // If two have the same kind, the first in the list decides, even if the other's level is
    // higher.
    const auto found = std::ranges::find_if(staff, kind);
    return found == staff.end() ? 0 : found->level();
  }
  if (what == "working_employee")
    return std::ranges::any_of(staff, [&](const EmployeeInfo& one) {
      return kind(one) &&
             std::ranges::any_of(studios, [&](const CompanyInfo& studio) { return std::ranges::count(studio.id_employees().array(), one.id()) > 0; });
    });
  // Here and in the next line `id` is a lower bound and not somebody's kind: 30 counts all with
  // quality 30 or more.
  if (what == "emp_quality_num") return std::ranges::count_if(staff, [&](const EmployeeInfo& one) { return one.quality() >= id; });
  if (what == "employee_star") return std::ranges::count_if(staff, [&](const EmployeeInfo& one) { return one.star() >= id; });
  return {};
}

// Missions and the chairman's have the same columns under other names.
struct Count {
  // Only a view, so a Count must not outlive the text that it was made from.
  std::string_view what;
  int64_t id_1, id_2, num;
};

// The key in "ever": "develop_match 3 5" with ids, "develop_match 3 0" with the first alone, and
// the bare word with neither.
std::string deed(const Count& row) { return row.id_1 || row.id_2 ? fmt::format("{} {} {}", row.what, row.id_1, row.id_2) : std::string(row.what); }

template <class M>
bool progress(M& mission, const Count& row, int64_t value) {
  auto& condition = *mission.mutable_complete_list()->mutable_list(0);
  // Capped at what is asked: 7 of 5 is kept as 5.
  value = std::min(value, row.num);
  if (condition.current() == value) return false;
  condition.set_current(int32_t(value));
  // Also reached when the value sinks, as money can: 400 of 500 may go back to 300. Once
  // claimable, a mission keeps that status, because update passes over whatever isn't under way.
  mission.set_status(value >= row.num ? claimable : under_way);
  return true;
}

template <class M>
void begin(M& mission, const Count& row) {
  // Adds the one condition that progress and update take at place 0, so a new mission has to come
  // through here before either sees it.
  auto& condition = *mission.mutable_complete_list()->add_list();
  condition.set_type_id(int32_t(row.id_1));
  condition.set_type_id2(int32_t(row.id_2));
  condition.set_num(int32_t(row.num));
  condition.set_current(0);
  mission.set_status(under_way);
}

Count countOf(const csv::Mission& row) { return {row.co_type_1, row.co_type_id_1, row.co_type_id_2, row.co_num_1}; }
Count countOf(const csv::PapaMissionDetail& row) { return {row.co_type, row.co_type_id_1, row.co_type_id_2, row.co_num}; }

// Calls `value` with each count; a number from it is the progress now.
template <class F>
void update(Player& me, F value) {
  // `value` gets what the mission asks for and its progress so far. An empty result skips the
  // mission, and one that changes nothing sends nothing.
  for (auto& mission : *me.of<MissionInfoList>().mutable_list()) {
    const auto row = csv::mission(mission.mission_id());
    if (!row || mission.status() != under_way) continue;
    if (const auto now = value(countOf(*row), mission.complete_list().list(0).current()); now && progress(mission, countOf(*row), *now))
      me.push<MISSION_CHANGE_NOTIFY>(mission);
  }
  bool told = false;
  for (auto& step : *me.of<PapaMissionInfoList>().mutable_list()) {
    for (auto& mission : *step.mutable_subs()) {
      const auto row = csv::papa_mission_detail(mission.id());
      if (mission.status() != under_way) continue;
      // progress stands to the right of |=, which evaluates it every time; with || the missions
      // after the first change would be left out.
      if (const auto now = value(countOf(*row), mission.complete_list().list(0).current())) told |= progress(mission, countOf(*row), *now);
    }
  }
  // The chairman's missions go out as one whole list, once, however many of them changed.
  if (told) me.push<PAPA_MISSION_CHANGE_NOTIFY>(me.of<PapaMissionInfoList>());
}

template <class Which>
void drop(Player& me, Which which) {
  MissionInfoList gone, left;
  // The missions are copied into two new lists, and the player's list is replaced if any is gone.
  // Don't keep a reference to a single mission across this call.
  for (const auto& mission : me.see<MissionInfoList>().list()) *(which(mission) ? gone : left).add_list() = mission;
  if (!gone.list_size()) return;
  me.of<MissionInfoList>() = left;
  me.push<MISSION_REMOVE_NOTIFY>(gone);
}

bool isDaily(int64_t mission) {
  const auto row = csv::mission(mission);
  // An id without a row counts as not daily, which also protects callers that use the row
  // afterwards.
  return row && row->mission_type == 2;
}
// Behind the last meal of the day nobody is asked for one.
bool isPossible(const csv::Mission& row) {
  const time_t time = Server::one().now();
  const int hour = std::localtime(&time)->tm_hour;
  // Only missions about meals depend on the hour. If the last meal ends at 20, they are possible
  // at 19:59 and no longer at 20:00.
  return row.co_type_1 != "meal_num" || std::ranges::any_of(csv::combo, [hour](const auto& meal) { return hour < meal.time_e; });
}
bool isOutgrown(Player& me, const MissionInfo& mission) {
  // A daily mission that is already claimable stays, even if the level or the hour has passed it.
  if (!isDaily(mission.mission_id()) || mission.status() != under_way) return false;
  const auto row = csv::mission(mission.mission_id());
  return me.see<PlayerInfo>().level() > row->accept_level_max || !isPossible(*row);
}

void accept(Player& me) {
  drop(me, [&](const MissionInfo& mission) { return isOutgrown(me, mission); });
  auto& missions = me.of<MissionInfoList>();
  // Either may still be null for a new player. nlohmann's null has nothing to loop over and
  // contains no key, so it works as an empty list here.
  const auto &done = me.notes("missions")["done"], &ever = me.notes("missions")["ever"];
  const auto isDone = [&](int64_t id) { return std::find(done.begin(), done.end(), id) != done.end(); };
  std::set<int64_t> taken;
  for (const auto& mission : missions.list()) taken.insert(mission.mission_id());
  MissionInfoList added;
  for (const auto& row : csv::mission) {
    const int level = me.see<PlayerInfo>().level();
    // Both ends of the level range belong to it: a mission for 5 to 10 opens at 5 and still at 10.
    // Types below 2 aren't opened here.
    if (row.mission_type < 2 || level < row.accept_level || level > row.accept_level_max || taken.contains(row.mission_id) || isDone(row.mission_id)) continue;
    if ((row.pre_mission && !isDone(row.pre_mission)) || !isPossible(row)) continue;
    auto& mission = *added.add_list();
    mission.set_mission_id(int32_t(row.mission_id));
    mission.set_mission_type(int32_t(row.mission_type));
    *mission.mutable_reward_list() = shown(csv::pairs(row.text_rewards));
    begin(mission, countOf(row));
    // What the company has counts from the start: a mission for three studios begins at 2 if there
    // are two, and is claimable at once if there are three.
    if (const auto now = has(me, row.co_type_1, row.co_type_id_1, row.co_type_id_2)) progress(mission, countOf(row), *now);
    if (row.t_display && ever.contains(deed(countOf(row)))) progress(mission, countOf(row), row.co_num_1);  // it only asks whether that was ever done
  }
  if (!added.list_size()) return;
  // MergeFrom appends to the list. The client gets just the new ones, with the progress they have
  // by now.
  missions.MergeFrom(added);
  me.push<MISSION_LIST_CHANGE_NOTIFY>(added);
}

}  // namespace

void count(Player& me, std::string_view what, int times, int64_t id_1, int64_t id_2) {
  // Noted both with and without the ids, since a later mission may ask for the deed in general or
  // for exactly this one.
  for (const auto& done : {deed({what, 0, 0, 0}), deed({what, id_1, id_2, 0})}) me.notes("missions")["ever"][done] = true;
  update(me, [&](const Count& row, int64_t now) -> std::optional<int64_t> {
    // A 0 in the row accepts any id. For "dev_scope_score" the second id is a score to reach: 80
    // serves a row that asks for 70. For other words it has to be equal.
    const bool enough = what == "dev_scope_score" ? id_2 >= row.id_2 : !row.id_2 || row.id_2 == id_2;
    if (row.what != what || (row.id_1 && row.id_1 != id_1) || !enough) return {};
    return now + times;
  });
}

void newDay(Player& me) {
  // The old ones have to go, from the list and from "done", before recount: accept opens no
  // mission that is found in either. Those not yet claimed go too.
  drop(me, [](const MissionInfo& mission) { return isDaily(mission.mission_id()); });
  auto& done = me.notes("missions")["done"];
  auto others = nlohmann::json::array();
  std::ranges::copy_if(done, std::back_inserter(others), [](const auto& id) { return !isDaily(id.template get<int64_t>()); });
  done = others;
  recount(me);
}

void recountHoldings(Player& me) {
  update(me, [&](const Count& row, int64_t) { return has(me, row.what, row.id_1, row.id_2); });
}

void recount(Player& me) {
  // Brings the missions at hand up to date; accept measures the new ones itself as it opens them.
  recountHoldings(me);
  accept(me);
}
