// The platforms and their tech tree.
#include "app/net/commands/scope.h"

#include <algorithm>

#include "app/csv/tables/scope.h"
#include "app/csv/tables/system_unlock.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

namespace {

constexpr int platforms = 9;

bool open(const ScopeInfo& platform) { return !platform.expire_time(); }
// Bit node - 1 stands for the step: a flag of 5 means steps 1 and 3 are done. Anything below step
// 1 counts as done, so the first step needs none before it.
bool active(const ScopeInfo& platform, int node) { return node < 1 || platform.nodes_flag() >> (node - 1) & 1; }

}  // namespace

SERVE_LIST(SCOPE_INFO_LIST)

// The steps of a platform follow each other, and the first one follows the platform before. With the last one games can run on it.
SERVE(SCOPE_ACTIVE_NODE) {
  const int id = request.id(), node = request.value();
  if (me.info().level() < csv::system_unlock(feature::platforms)->lv) refuse("公司等级不够");
  auto& all = *me.of<ScopeInfoList>().mutable_list();
  const auto row = std::ranges::find_if(csv::scope, [=](const auto& one) { return one.scope_id == id && one.node == node; });
  // The list is used by position, with platform id at index id - 1 as BORN lays it out, so the id
  // must be in range before the next line.
  if (id < 1 || id > platforms || row == csv::scope.end()) refuse("没有这项研究");
  auto& platform = all[id - 1];
  if (active(platform, node)) refuse("已经研究过了");
  // From the second platform on, the one before, at index id - 2, must be fully open.
  if (!active(platform, node - 1) || (id > 1 && !open(all[id - 2]))) refuse("先完成前一项研究");
  // Any kind of cost other than money is charged in points.
  me.take({{row->expend_type == MONEY ? MONEY : POINT, row->expend_count},
           {SCOPE_POINT_1, row->expend1},
           {SCOPE_POINT_2, row->expend2},
           {SCOPE_POINT_3, row->expend3}});
  platform.set_nodes_flag(platform.nodes_flag() | 1 << (node - 1));
  // The number of table rows for this platform, which takes its steps to be numbered from 1
  // without gaps.
  const auto steps = std::ranges::count(csv::scope, id, &csv::Scope::scope_id);
  if (node == steps) platform.set_expire_time(0);

  ScopeInfoList changed;
  *changed.add_list() = platform;
  me.push<SCOPE_INFO_CHANGE_NOTIFY>(changed);
  answer.set_scope_id(id);
  for (int step = 1; step <= steps; ++step) {
    auto& told = *answer.add_nodes();
    told.set_node_id(step);
    told.set_is_active(active(platform, step));
  }
}

BORN(scope) {
  for (int id = 1; id <= platforms; ++id) {
    auto& scope = *me.of<ScopeInfoList>().add_list();
    scope.set_scope_id(id);
    scope.set_expire_time(id == 1 ? 0 : 1);  // 0: the player has it
    scope.set_nodes_flag(0);
  }
}
