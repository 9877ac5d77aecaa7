// What all companies collect together.
#include "app/net/commands/world_task.h"

#include <algorithm>

#include "app/csv/csv.h"
#include "server/missions.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server_tables.h"

using namespace LogicMsg_pb;

namespace {

// How long a giver has to wait, before Server's lasting() converts it.
constexpr int again_after = 3600;

// A 0 in the table: any will do.
void handIn(Player& me, const csv::WorldTask& wanted, const std::vector<int64_t>& games) {
  // Exactly as many games as one contribution needs, neither fewer nor more.
  if (int64_t(games.size()) != wanted.single_count) refuse("请选择游戏");
  const auto fits = [](int64_t want, int64_t is) { return !want || want == is; };
  auto& bag = *me.items().mutable_list();
  for (const auto id : games) {
    // Each game leaves the bag as soon as it fits, so naming one twice fails at the second search.
    const auto game = std::ranges::find(bag, id, &ItemInfo::id);
    if (game == bag.end() || !fits(wanted.scope, game->scope()) || !fits(wanted.game_subject, game->subject()) || !fits(wanted.game_type, game->type()) ||
        game->score() < wanted.game_score)
      refuse("这不是他们要的游戏");
    bag.erase(game);
  }
}

}  // namespace

SERVE(WORLD_TASK_LIST) {
  // Both ends of the level range belong to it.
  for (const auto& task : Server::one().world().see<WorldTaskInfoList>().list())
    if (me.info().level() >= task.lv_min() && me.info().level() <= task.lv_max()) *answer.add_list() = task;
}

// The task's id, then the games, if it asks for any.
SERVE(WORLD_TASK_SUBMIT) {
  if (!request.array_size()) refuse("请选择任务");
  auto& tasks = *Server::one().world().of<WorldTaskInfoList>().mutable_list();
  const auto task = std::ranges::find(tasks, int32_t(request.array(0)), &WorldTaskInfo::task_id);
  if (task == tasks.end()) refuse("没有这个任务");
  const auto row = csv::world_task(task->task_id());
  if (task->current() >= task->total()) refuse("这个任务已经完成了");
  auto& givers = *task->mutable_givers()->mutable_array();
  // Each company has at most one entry among a task's givers. Its value is the time from which it
  // may give again, not an amount.
  const auto mine = std::ranges::find(givers, me.id(), &Base_pb::Int64IDValue::id);
  if (mine != givers.end() && mine->value() > Server::one().now()) refuse("请休息一会儿再来");
  // A task with a need_id takes that item from the stock. Otherwise the request's entries after
  // the first are the games.
  if (row->need_id)
    me.take(int(row->need_id), row->single_count);
  else
    handIn(me, *row, {request.array().begin() + 1, request.array().end()});
  // An entry is added only now, when everything asked for has been handed in.
  auto& given = mine == givers.end() ? *givers.Add() : *mine;
  given.set_id(me.id());
  given.set_value(int32_t(Server::one().now() + Server::one().lasting(again_after)));
  // The last gift may be more than is lacking: at 98 of 100, a gift of 5 gives 100.
  task->set_current(int32_t(std::min<int64_t>(task->total(), task->current() + row->single_count)));
  // The first number is the reward's id, the second its amount.
  const auto won = csv::numbers(row->single_rewards);
  answer = reward(me, {{won.at(0), won.at(1)}});
  count(me, "world_task");
}

OPEN(world_task) {
  auto& tasks = Server::one().world().of<WorldTaskInfoList>();
  // Filled only when there are no tasks yet, so what was collected so far is not reset.
  if (tasks.list_size()) return;
  for (const auto& row : csv::world_task) {
    auto& task = *tasks.add_list();
    task.set_task_id(int32_t(row.id));
    task.set_total(int32_t(row.total_max));
    // Every task begins with half of its total_min already collected.
    task.set_current(int32_t(row.total_min / 2));
    task.set_group(int32_t(row.group));
    task.set_type(int32_t(row.type));
    task.set_lv_min(int32_t(row.lv_min));
    task.set_lv_max(int32_t(row.lv_max));
  }
}
