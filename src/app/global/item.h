// The bag: all that the player has, finished games too. Money and points are items as well, but lie in his record.
#pragma once

#include <cstdint>
#include <unordered_map>

#include "app/global/record.h"
#include "proto/store.pb.h"

class ItemManager {
 public:
  using Item = Record<LogicMsg_pb::ItemInfo>;
  using Items = Records<LogicMsg_pb::ItemInfo>;
  enum Tab { GAME = 1, ENGINE, COST };

  int64_t getItemNum(int64_t item) const;   // of all rows of that kind; coins and points lie in no bag, and count, too
  const Item& getItem(int64_t item) const;  // the first row of that kind
  const Item& getItem64(int64_t id) const;
  const Items& list() const { return page_list; }
  Items getBagItems(int tab) const;
  Items getGameOrItemList() const { return getBagItems(GAME); }
  Items getGameListByArg(int type, int subject, int64_t platform, int least_quality) const;
  bool haveItemMinMaxNum(int first, int last) const;  // anything of these kinds

  bool isPieceToStaff() const;  // enough pieces for somebody who isn't hired yet
  bool isToStaffById(int piece) const;

  void setPageData(int page, const LogicMsg_pb::ItemInfoList& list);
  void addItemByItemInfo(const LogicMsg_pb::ItemInfo& info);  // brings the row's new count, not what has come
  void updateItemByCount(int64_t id, int64_t count);
  LogicMsg_pb::ItemInfoList item_add_list;  // what came last: a visitor may have waited for it

 private:
  struct Kind {
    int64_t count = 0;
    Item first;
  };
  void index() const;
  Items page_list;
  // Screens ask for counts in every frame; the bag changes rarely.
  mutable bool indexed_ = false;
  mutable std::unordered_map<int64_t, Kind> kinds_;
  mutable std::unordered_map<int64_t, Item> rows_;
};
