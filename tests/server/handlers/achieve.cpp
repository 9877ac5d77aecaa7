// Achievements.
#include "app/net/commands/achieve.h"

#include <algorithm>

#include "app/csv/csv.h"
#include "app/csv/tables/achievements.h"
#include "app/global/employee.h"
#include "server/achieve.h"
#include "server/games.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"

using namespace LogicMsg_pb;

namespace {

// honour moves an achievement from under_way to ready, and fetching the reward moves it on to
// taken.
enum Status { under_way = 0, ready = 1, taken = 2 };

AchievementInfo& achievementOf(Player& me, int64_t id) { return *me.row<AchievementInfoList>(&AchievementInfo::id, id, "没有这个成就"); }

// An empty list asks for nothing.
bool fits(csv::Text wanted, int64_t is) {
  const auto all = csv::numbers(wanted);
  return all.empty() || std::ranges::count(all, is) > 0;
}

}  // namespace

// Subject, type, platform and score are tested first, as they need only the row; the staff are
// searched last.
void honour(Player& me, const LogicMsg_pb::DevelopInfo& game, int platform) {
  const auto& staff = me.see<EmployeeInfoList>().list();
  for (const auto& row : csv::achievements) {
    if (!fits(row.game_subject, game.subject()) || !fits(row.game_type, game.type()) || !fits(row.scope, platform) || game.score() < row.score) continue;
    // One fitting person in the game's studio is enough. A row that names no employee still needs
    // somebody there, for none_of is true of an empty studio.
    const auto makes = [&](const EmployeeInfo& one) {
      return one.company_no() == game.company_no() && fits(row.employee, EmployeeManager::kindOf(one.employee_id()));
    };
    auto& achievement = achievementOf(me, row.id);
    // Without the look at the status, a second such game would bring another notice and make a
    // taken reward ready again.
    if (achievement.status() != under_way || std::ranges::none_of(staff, makes)) continue;
    achievement.set_status(ready);
    me.push<ACHIEVEMENT_CHANGE_NOTIFY>(achievement);
  }
}

SERVE_LIST(ACHIEVEMENT_LIST)

// The client takes it off its wall at the answer, and puts it back as taken at the notice.
SERVE(ACHIEVEMENT_REWARD_GET) {
  auto& achievement = achievementOf(me, request.id());
  if (achievement.status() != ready) refuse("还不能领取");
  // Set before the reward is given, so that a repeated request is refused.
  achievement.set_status(taken);
  const auto row = csv::achievements(request.id());
  answer = reward(me, {{row->reward_type1, row->reward_count1}, {row->reward_type2, row->reward_count2}, {row->reward_type3, row->reward_count3}});
  // The id comes after the reward, whose assignment replaces the whole answer.
  answer.set_id(request.id());
  me.pushAfter<ACHIEVEMENT_CHANGE_NOTIFY>(achievement);
  count(me, "achievements_num");
}

// Every row of the table gets its entry from the start, since achievementOf refuses an id that has
// none.
BORN(achievement) {
  for (const auto& row : csv::achievements) {
    auto& achievement = *me.of<AchievementInfoList>().add_list();
    achievement.set_id(int32_t(row.id));
    achievement.set_status(under_way);
  }
}

LIVED(achievement) {
  auto& list = *me.of<AchievementInfoList>().mutable_list();
  // The first five are taken, the next four wait to be fetched; a shorter list just ends sooner.
  for (int i = 0; i < std::min(9, list.size()); ++i) {
    list[i].set_status(i < 5 ? taken : ready);
    const auto row = csv::achievements(list[i].id());
    const auto types = csv::numbers(row->game_type), subjects = csv::numbers(row->game_subject);
    // A row that leaves type or subject open names no game that could be noted.
    if (types.empty() || subjects.empty()) continue;
    remember(me, int(types[0]), int(subjects[0]));  // no award without its game
    learnPair(me, int(types[0]), int(subjects[0]), 2);
  }
}

// Changes the status alone: no rewards are paid.
CROWNED(achievement) {
  for (auto& achievement : *me.of<AchievementInfoList>().mutable_list()) achievement.set_status(taken);
}

ORDER(achieve, "ID  an achievement's reward is ready") {
  auto& achievement = achievementOf(order.me(), order.number());
  // One still under way becomes ready whatever games were made, but a taken one can't be fetched
  // twice.
  if (achievement.status() == taken) refuse("its reward was taken");
  achievement.set_status(ready);
  order.me().push<ACHIEVEMENT_CHANGE_NOTIFY>(achievement);
}
