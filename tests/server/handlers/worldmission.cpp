// What all companies collect together.
#include "app/net/commands/worldmission.h"

#include <algorithm>

#include "app/comm/world_marks.h"
#include "app/csv/csv.h"
#include "app/csv/tables/world_task.h"
#include "app/csv/tables/world_task_need.h"
#include "app/csv/tables/world_task_rank.h"
#include "app/helper/logic.h"
#include "proto/logic.pb.h"
#include "server/mail.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

// An hour and a day, in seconds. The hour is both the wait before somebody may give to the same
// task again and the pause between two rounds of world_help.
constexpr int again_after = 3600, period = 86'400;
// The prize rows of a group are numbered group * 100 + 1 up to group * 100 + 9, so group 2 has 201
// to 209.
constexpr int rows_of_group = 9;

// Everybody's points of this period, by account.
nlohmann::json& points() { return Server::one().world().notes("world_task")["points"]; }
// The keys are account ids written as text, because a JSON object takes no other keys. Whoever has
// no entry counts as 0, and so does everybody while there are no points at all: find() on a null
// value gives end().
int pointsOf(int64_t player) {
  const auto& all = points();
  const auto found = all.find(std::to_string(player));
  return found == all.end() ? 0 : found->get<int>();
}

// The five groups of the tasks go by the company's level.
int groupOf(Player& me) {
  // The first row whose range holds the level decides, both ends included. A level outside all
  // ranges falls back to group 1.
  for (const auto& row : csv::world_task)
    if (row.lv_min <= me.info().level() && me.info().level() <= row.lv_max) return int(row.group);
  return 1;
}

// Highest first. A player with 0 points has no place at all, and players with equal points stand
// in no fixed order, since this sort isn't stable.
std::vector<std::pair<int, Player*>> ranking() {
  std::vector<std::pair<int, Player*>> places;
  for (auto* player : Server::one().players())
    if (const int held = pointsOf(player->id())) places.emplace_back(held, player);
  std::ranges::sort(places, std::greater(), &std::pair<int, Player*>::first);
  return places;
}

// A 0 in the table: any will do.
void handIn(Player& me, const csv::WorldTask& wanted, const std::vector<int64_t>& games) {
  // The games must be exactly as many as the task asks for. They leave the bag one by one as they
  // are checked, so an id named twice isn't found the second time and is refused.
  if (int64_t(games.size()) != wanted.single_count) refuse("请选择游戏");
  const auto fits = [](int64_t want, int64_t is) { return !want || want == is; };
  auto& bag = *me.items().mutable_list();
  for (const auto id : games) {
    const auto game = std::ranges::find(bag, id, &ItemInfo::id);
    // The test for end() has to come first, since the others read the game. A score equal to the
    // wanted one is enough.
    if (game == bag.end() || !fits(wanted.scope, game->scope()) || !fits(wanted.game_subject, game->subject()) || !fits(wanted.game_type, game->type()) ||
        game->score() < wanted.game_score)
      refuse("这不是他们要的游戏");
    bag.erase(game);
  }
}

// All is there: whoever has given something gets his share of the thanks.
void thank(const WorldTaskInfo& task) {
  // A giver has one entry however often he gave, so he gets one letter for each time the task is
  // filled. Accounts that the server doesn't find are passed over.
  for (const auto& giver : task.givers().array())
    if (auto* player = Server::one().playerById(giver.id()))
      sendMail(*player, "凑齐啦！", "全世界", "<bb>大家一起办到了。这份是你的。", world_marks::gift(task.group()));
}

}  // namespace

SERVE(WORLD_TASK_LIST) {
  for (const auto& task : Server::one().world().see<WorldTaskInfoList>().list())
    if (me.info().level() >= task.lv_min() && me.info().level() <= task.lv_max()) *answer.add_list() = task;
}

// The task's id, then the games, if it asks for any; or else the stage, if somebody gives as much as one asks for.
SERVE(WORLD_TASK_SUBMIT) {
  // The first number is the task; what follows depends on need_id, an item to take or games from
  // the bag.
  if (!request.array_size()) refuse("请选择任务");
  auto& tasks = *Server::one().world().of<WorldTaskInfoList>().mutable_list();
  const auto task = std::ranges::find(tasks, int32_t(request.array(0)), &WorldTaskInfo::task_id);
  if (task == tasks.end()) refuse("没有这个任务");
  const auto row = csv::world_task(task->task_id());
  // A full task takes nothing more, which also keeps thank() from running twice for it.
  if (task->current() >= task->total()) refuse("这个任务已经完成了");
  auto& givers = *task->mutable_givers()->mutable_array();
  const auto mine = std::ranges::find(givers, me.id(), &Base_pb::Int64IDValue::id);
  // A giver's value isn't what he gave but the time until which he has to wait.
  if (mine != givers.end() && mine->value() > Server::one().now()) refuse("请休息一会儿再来");
  // A stage counts only for tasks that want an item, and only if exactly one number follows the
  // task's id. Without one, the amount and the reward come from the task's own row.
  const auto stage = csv::world_task_need(row->need_id && request.array_size() == 2 ? request.array(1) : 0);
  if (stage && stage->need_item != row->need_id) refuse("这不是他们要的");
  const int64_t handed = stage ? stage->need_count : row->single_count;
  if (row->need_id)
    me.take(int(row->need_id), handed);
  else
    handIn(me, *row, {request.array().begin() + 1, request.array().end()});
  // A first gift adds an entry, a later one renews the time in the old entry.
  auto& given = mine == givers.end() ? *givers.Add() : *mine;
  given.set_id(me.id());
  given.set_value(int32_t(Server::one().now() + Server::one().lasting(again_after)));
  // More than is missing is taken but not counted: at 95 of 100, a gift of 10 leads to 100. The
  // equality below relies on this limit.
  task->set_current(int32_t(std::min<int64_t>(task->total(), task->current() + handed)));
  if (task->current() == task->total()) thank(*task);
  // Both ways end in two numbers, the kind of the reward and its amount. A stage keeps them in two
  // lists, of which the first entries count.
  const auto won = stage ? std::vector{csv::numbers(stage->rewards_id).at(0), csv::numbers(stage->rewards_count).at(0)} : csv::numbers(row->single_rewards);
  answer = reward(me, {{won.at(0), won.at(1)}});
  count(me, "world_task");
  points()[std::to_string(me.id())] = pointsOf(me.id()) + row->score;
}

SERVE(WORLD_TASK_CLEAN_CD) {
  auto& tasks = *Server::one().world().of<WorldTaskInfoList>().mutable_list();
  const auto task = std::ranges::find(tasks, request.id(), &WorldTaskInfo::task_id);
  if (task == tasks.end()) refuse("没有这个任务");
  for (auto& giver : *task->mutable_givers()->mutable_array()) {
    // A wait that is already over costs nothing and is left as it is.
    if (giver.id() != me.id() || giver.value() <= Server::one().now()) continue;
    me.take(POINT, helper::logic::getPrice(giver.value(), Server::one().now()));
    // The entry stays, with a time that has long passed. Removing it would cost the giver his
    // letter of thanks.
    giver.set_value(0);
  }
  answer = *task;
}

SERVE(WORLD_TASK_RANK_LIST) {
  const auto places = ranking();
  // This stands for players without a place and is replaced below for the others. With 30 places
  // it reads 131.
  answer.set_my_index(int32_t(places.size()) + 101);
  for (size_t i = 0; i < places.size(); ++i) {
    const auto& [held, player] = places[i];
    if (player == &me) answer.set_my_index(int32_t(i) + 1);
    // Only the first hundred are listed, but the loop goes on, because the player's own place may
    // come later.
    if (i >= 100) continue;
    auto& place = *answer.add_list();
    place.set_index(int32_t(i) + 1);
    place.set_id(player->id());
    place.set_name(player->info().name());
    place.set_value(held);
  }
  answer.set_my_value(pointsOf(me.id()));
  answer.set_group(groupOf(me));
  answer.set_count_time(int32_t(Server::one().world().notes("world_task").value("end", Server::one().now())));
}

// What the last period brought. It is paid, once, while the player reads of it.
SERVE(WORLD_TASK_COUNT_NOTIFY) {
  // The answer is a copy, so it still shows the prizes after world_prize has cleared the original.
  answer = me.see<WorldTaskCountNotify>();
  if (answer.rewards().list_size()) me.start("world_prize", 0);
}
WHEN(world_prize) {
  auto& settled = me.of<WorldTaskCountNotify>();
  for (const auto& row : settled.rewards().list()) me.give(row.type_id(), row.num(), PM_CHANGE_WORLD_TASK);
  // Clearing is what makes the payment happen once: the next reading finds no rewards and starts
  // nothing.
  settled.Clear();
}

WHEN(world_period) {
  auto& notes = Server::one().world().notes("world_task");
  // The places have to be taken before the points are emptied below.
  const auto places = ranking();
  for (size_t i = 0; i < places.size(); ++i) {
    auto& [held, player] = places[i];
    auto& settled = player->of<WorldTaskCountNotify>();
    settled.set_index(int32_t(i) + 1);
    settled.set_socre(held);
    const int group = groupOf(*player);
    for (int row = 1; row <= rows_of_group; ++row) {
      const auto prize = csv::world_task_rank(group * 100 + row);
      if (!prize || int64_t(i) + 1 < prize->index_min || int64_t(i) + 1 > prize->index_max) continue;
      *settled.mutable_rewards() = shown(csv::pairs(prize->rewards_id, prize->rewards_count));
    }
  }
  notes["points"] = nlohmann::json::object();
  for (auto* robot : Server::one().robots()) points()[std::to_string(robot->id())] = stage::random(1, 8) * 10;
  for (auto& task : *Server::one().world().of<WorldTaskInfoList>().mutable_list()) {
    // The new round begins at a quarter, rounded down: 25 of 100. Without givers, nobody has to
    // wait any longer either.
    task.set_current(task.total() / 4);
    task.clear_givers();
  }
  notes["end"] = me.start("world_period", period);
}

// Others give, too: each day two tasks of each group are done, and nobody keeps his place for nothing.
WHEN(world_help) {
  me.start("world_help", again_after);
  const int64_t today = Server::one().now() / period;
  for (auto& task : *Server::one().world().of<WorldTaskInfoList>().mutable_list()) {
    // The last digit of the day's number picks the tasks whose ids end in it: on day 20003, those
    // that end in 3.
    if (task.task_id() % 10 != today % 10 || task.current() >= task.total()) continue;
    // A thirtieth each round, but at least 1, so that small tasks move too. One of 300 gains 10
    // and gets from 75 to full in 23 rounds.
    task.set_current(std::min(task.total(), task.current() + std::max(1, task.total() / 30)));
    if (task.current() == task.total()) thank(task);
  }
  for (auto* robot : Server::one().robots()) points()[std::to_string(robot->id())] = pointsOf(robot->id()) + stage::random(0, 1) * 10;
}

OPEN(world_task) {
  const auto robots = Server::one().robots();
  // Both timers hang on the first robot and start themselves again when they fire. They are set
  // here only if he isn't waiting for them already.
  if (!robots.empty() && !robots[0]->waits("world_period")) robots[0]->start("world_period", 0.01);  // the first one begins at once
  if (!robots.empty() && !robots[0]->waits("world_help")) robots[0]->start("world_help", again_after);
  auto& tasks = Server::one().world().of<WorldTaskInfoList>();
  // The list is filled once; at later starts the kept progress goes on.
  if (tasks.list_size()) return;
  for (const auto& row : csv::world_task) {
    auto& task = *tasks.add_list();
    task.set_task_id(int32_t(row.id));
    task.set_total(int32_t(row.total_max));
    task.set_current(int32_t(row.total_min / 2));
    task.set_group(int32_t(row.group));
    task.set_type(int32_t(row.type));
    task.set_lv_min(int32_t(row.lv_min));
    task.set_lv_max(int32_t(row.lv_max));
  }
}
