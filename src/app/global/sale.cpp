/*
 * Keeps the player's sales up to date from the server's messages and answers questions about them.
 * A whole list fills both sale_list and sale_map with the same shared rows; later messages add to
 * and remove from sale_list alone, while a changed row shows in both. The counting methods read
 * sale_list, getSale reads sale_map.
 */
#include "app/global/sale.h"

#include <algorithm>

#include "app/csv/tables/sale_pos_unlock.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/net/commands/sale.h"

using LogicMsg_pb::SaleInfo;

// With the flag at 2 this asks for row 3.
csv::Row<csv::SalePosUnlock> SaleManager::nextCounter() { return csv::sale_pos_unlock(int64_t(global->player.flag_sale_pos_num()) + 1); }

int SaleManager::getSaleNum() const {
  return int(std::ranges::count(sale_list, 0, [](const auto& sale) { return sale->is_collected(); }));
}

// Strictly later than the end: at the very second of end_time a sale isn't over yet.
bool SaleManager::hasNotGetMoney() const {
  return std::ranges::any_of(sale_list, [](const auto& sale) { return sale->is_collected() == 0 && global->comm.server_time > sale->end_time(); });
}

// The first row that matches by either number. A sale begun since the last whole list isn't found,
// a removed one still is.
const Record<SaleInfo>& SaleManager::getSale(int64_t id_or_studio) const {
  for (const auto& sale : sale_map)
    if (sale->id() == id_or_studio || sale->company_no() == id_or_studio) return sale;
  return noRecord<SaleInfo>();
}

void SaleManager::saleAdd(const Rows& started) {
  for (const auto& sale : started) sale_list.emplace_back(sale);
}

// Copies the one flag and leaves the row's other fields as they were; changeRow would replace them
// all.
void SaleManager::saleChangeInfo(const SaleInfo& info) {
  for (const auto& sale : sale_list)
    if (sale->id() == info.id()) sale.change().set_is_collected(info.is_collected());
}

// Rows with an unknown id are passed over, not added.
void SaleManager::changeList(const Rows& rows) {
  for (const auto& row : rows) changeRow(sale_list, &SaleInfo::id, row);
}

void SaleManager::saleRemove(const google::protobuf::RepeatedField<int64_t>& ids) {
  for (const int64_t id : ids) removeRow(sale_list, &SaleInfo::id, id);
}

ALWAYS(SALE_LIST) { global->sale.setSaleList(answer); }
IN_GAME(SALE_START) { global->sale.saleAdd(answer.list()); }
IN_GAME(SALE_CHANGE_NOTIFY) { global->sale.saleChangeInfo(answer); }
IN_GAME(SALE_REMOVE_NOTIFY) { global->sale.saleRemove(answer.array()); }
IN_GAME(SALE_COLLECT) { changeRow(global->sale.getSaleList(), &SaleInfo::id, answer.info()); }
IN_GAME(SALE_COLLECT_ALL) { global->sale.changeList(answer.infos().list()); }
