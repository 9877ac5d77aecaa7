// The bag.
#include "app/net/commands/item.h"

#include "app/csv/csv.h"
#include "server/rewards.h"
#include "server/serve.h"

SERVE_LIST(ITEM_GET_LIST)

SERVE(ITEM_USE) {
  constexpr int pack = 3;
  const int item = me.row<LogicMsg_pb::ItemInfoList>(&LogicMsg_pb::ItemInfo::id, request.id(), "没有这个道具")->item_id();
  if (csv::item(item)->item_type != pack) refuse("这个道具不能这样用");
  me.take(item);
  answer = reward(me, contents(item, me.info().level()));
}

LIVED(item) {  // something to use, to eat, to shout with, and somebody in pieces
  for (const auto& [item, count] : {std::pair{60001, 1}, {65001, 3}, {22020, 6}, {22021, 4}, {22401, 3}, {30001, 1}, {50002, 20}, {50014, 4}})
    me.give(item, count);
}
