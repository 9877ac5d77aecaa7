// The bag.
#include "app/net/commands/store.h"

#include <map>

#include "app/csv/csv.h"
#include "app/csv/tables/furnace.h"
#include "app/csv/tables/item.h"
#include "server/economy.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"
#include "stage/loop.h"

SERVE(ITEM_GET_LIST) {
  for (const int change : {ITEM_ADD_NOTIFY, ITEM_REMOVE_NOTIFY}) me.unsay(change);  // else games that came meanwhile lie in the bag twice
  answer = me.items();
}

SERVE(ITEM_USE) {
  const int item = me.row<LogicMsg_pb::ItemInfoList>(&LogicMsg_pb::ItemInfo::id, request.id(), "没有这个道具")->item_id();
  if (csv::item(item)->item_type != item_type::pack) refuse("这个道具不能这样用");
  me.take(item);
  answer = reward(me, contents(item, me.info().level()));
}

LIVED(item) {  // something to use, to eat, to shout with, and somebody in pieces
  for (const auto& [item, count] : {std::pair{60001, 1}, {65001, 3}, {22020, 6}, {22021, 4}, {22401, 3}, {30001, 1}, {50002, 20}, {50014, 4}})
    me.give(item, count);
}

// Each game leaves one of the things that its quality can leave.
SERVE(ITEM_GAME_DESTROY) {
  if (!request.array_size()) refuse("先选几款游戏");
  std::map<int64_t, int64_t> found;
  for (const int64_t id : request.array()) {
    const auto game = me.row<LogicMsg_pb::ItemInfoList>(&LogicMsg_pb::ItemInfo::id, id, "没有这款游戏");
    const auto row = csv::item(game->item_id());
    if (row->tab_type != 1) refuse("没有这款游戏");
    const auto things = csv::numbers(csv::furnace(row->quality / 10 + 1)->item_id);
    const auto chances = economy::left(int(row->quality));
    size_t thing = 0;
    for (double drawn = stage::random(0., 1.); thing + 1 < things.size() && (drawn -= chances[thing]) > 0;) ++thing;
    ++found[things[thing]];
    me.items().mutable_list()->erase(game);
    count(me, "recycle_num");
  }
  answer = reward(me, {found.begin(), found.end()});
}
