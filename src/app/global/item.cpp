/*
 * Holds the rows of the bag and answers how many of a kind there are, which rows fit a filter and
 * whether pieces suffice for a new employee. Counts and lookups by id go through two maps that are
 * built from page_list on the first question after a change. Whatever changes page_list must
 * therefore clear indexed_, or these lookups go on giving old rows. The server's notices at the
 * end drive the changes.
 */
#include "app/global/item.h"

#include <algorithm>

#include "app/config/ids.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/global/employee.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/net/commands/store.h"
#include "app/system/upward.h"

using LogicMsg_pb::ItemInfo;

namespace {

// The kind of employee that these pieces make, if there are enough and nobody of that kind is hired.
bool makesStaff(int piece, int64_t count) {
  if (const auto kind = csv::item(piece); !kind || kind->item_type != item_type::piece) return false;
  const auto staff = csv::employee(piece);
  return staff && count >= staff->need_piece && !global->employee.getEmployeeBy32ID(int(staff->employee_id));
}

}  // namespace

// Const, because the lookups call it; the maps are mutable and merely mirror page_list.
void ItemManager::index() const {
  if (std::exchange(indexed_, true)) return;
  kinds_.clear();
  rows_.clear();
  for (const auto& item : page_list) {
    rows_.try_emplace(item->id(), item);
    // The first row of a kind creates the entry with count 0 and stays its representative; later
    // rows just add to the count. Rows of 3 and 4 give 7.
    auto& kind = kinds_.try_emplace(item->item_id(), Kind{0, item}).first->second;
    kind.count += item->item_num();
  }
}

// Currencies are read from the player's record and return before the index is touched. Other kinds
// get the sum over their rows, or 0 if there is none.
int64_t ItemManager::getItemNum(int64_t item) const {
  const auto& flags = global->player.getPlayerFlag();
  switch (item) {
    case ITEM_MONEY: return global->player.money();
    case ITEM_POINT: return global->player.point();
    case ITEM_APTITUDE: return flags.aptitude();
    case ITEM_DATA_POINT: return flags.data_point();
    case ITEM_DEV_POINT: return flags.dev_point();
    case ITEM_SCOPE_POINT_1: return flags.scope_point_1();
    case ITEM_SCOPE_POINT_2: return flags.scope_point_2();
    case ITEM_SCOPE_POINT_3: return flags.scope_point_3();
  }
  index();
  const auto kind = kinds_.find(item);
  return kind == kinds_.end() ? 0 : kind->second.count;
}

// The reference points into the map, so it doesn't outlive the next rebuild: after a change to the
// bag, ask again instead of keeping it.
const ItemManager::Item& ItemManager::getItem(int64_t item) const {
  index();
  const auto kind = kinds_.find(item);
  return kind == kinds_.end() ? noRecord<ItemInfo>() : kind->second.first;
}

const ItemManager::Item& ItemManager::getItem64(int64_t id) const {
  index();
  const auto row = rows_.find(id);
  return row == rows_.end() ? noRecord<ItemInfo>() : row->second;
}

ItemManager::Items ItemManager::getBagItems(int tab) const {
  Items items;
  for (const auto& item : page_list)
    if (const auto kind = csv::item(item->item_id()); kind && kind->tab_type == tab) items.push_back(item);
  return items;
}

ItemManager::Items ItemManager::getGameListByArg(int type, int subject, int64_t platform, int least_quality) const {
  Items games;
  for (const auto& item : page_list)
    if (item->type() == type && item->subject() == subject && item->scope() == platform && item->quality() >= least_quality) games.push_back(item);
  return games;
}

bool ItemManager::haveItemMinMaxNum(int first, int last) const {
  return std::ranges::any_of(page_list, [=](const Item& item) { return item->item_id() >= first && item->item_id() <= last && item->item_num() > 0; });
}

bool ItemManager::isPieceToStaff() const {
  return std::ranges::any_of(page_list, [](const Item& item) { return makesStaff(item->item_id(), item->item_num()); });
}

// Adds up the rows of this piece, while isPieceToStaff looks at each row by itself.
bool ItemManager::isToStaffById(int piece) const { return makesStaff(piece, getItemNum(piece)); }

// ---- Changes ----

void ItemManager::setPageData(int, const LogicMsg_pb::ItemInfoList& list) {
  page_list = recordsOf(list.list());
  indexed_ = false;
}

void ItemManager::addItemByItemInfo(const ItemInfo& info) {
  if (info.id() <= 0) return;
  indexed_ = false;
  const auto kind = csv::item(info.item_id());
  const bool is_game = kind && kind->item_type == item_type::game;
  // A known row gets its count replaced, not increased: 5 kept and 8 sent makes 8. Games are
  // appended as rows of their own.
  if (const auto& row = rowOf(page_list, &ItemInfo::id, info.id()); row && !is_game)
    row.change().set_item_num(info.item_num());
  else
    page_list.emplace_back(info);
}

// The count is what remains. 0 takes the row out, and a negative count or an unknown id changes no
// row.
void ItemManager::updateItemByCount(int64_t id, int64_t count) {
  indexed_ = false;
  if (count == 0)
    removeRow(page_list, &ItemInfo::id, id);
  else if (const auto& row = rowOf(page_list, &ItemInfo::id, id); row && count > 0)
    row.change().set_item_num(int32_t(count));
}

ALWAYS(ITEM_GET_LIST) { global->item.setPageData(answer.current_page(), answer); }
IN_GAME(ITEM_ADD_NOTIFY) {
  upward::sound("items_added");
  // Kept whole, because the missions compare it with a visitor's order to see whether the goods
  // have just come.
  global->item.item_add_list = answer;
  for (const auto& info : answer.list()) global->item.addItemByItemInfo(info);
}
IN_GAME(ITEM_REMOVE_NOTIFY, aloud) {
  for (const auto& left : answer.array()) global->item.updateItemByCount(left.id(), left.value());
}
