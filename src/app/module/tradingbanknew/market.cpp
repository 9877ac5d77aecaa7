/*
 * Turns the offers of the market into what its windows show, and the number of open shelves into
 * the next fee. The lists passed in stay untouched: the results are copies.
 */
#include "app/module/tradingbanknew/market.h"

#include <map>
#include <tuple>

#include "app/config/limits.h"
#include "app/config/prices.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/module/tradingbanknew/goods.h"

using LogicMsg_pb::MarketItemInfo, LogicMsg_pb::MarketItemInfoList;

namespace market {

bool fits(const csv::Item& item, Kind kind, const Ticks& qualities) {
  // Slot 0 stands for all qualities, so quality 0 has slot 1 and quality 40 has slot 5.
  const auto quality = size_t(item.quality / 10 + 1);
  const bool wanted = kind == Kind::all || (kind == Kind::games) == (item.item_type == item_type::game);
  return wanted && (qualities[0] || (quality < qualities.size() && qualities[quality]));
}

std::vector<MarketItemInfo> best(const MarketItemInfoList& offers, const Fits& fits) {
  const auto order = [](const MarketItemInfo& offer) {
    const auto item = csv::item(offer.item_id());
    // Negated, so that higher quality and level come first; what is still equal goes by rising id.
    return std::tuple(-item->quality, -item->use_level, offer.item_id());
  };
  std::map<int, const MarketItemInfo*> least;
  for (const auto& offer : offers.list()) {
    const auto found = least.try_emplace(offer.item_id(), &offer).first;
    // Of two equally cheap offers the first in the list stays.
    if (offer.price() < found->second->price()) found->second = &offer;
  }
  std::vector<MarketItemInfo> shown;
  // An item without a row is dropped here, before order reads its row in the sort.
  for (const auto& [item, offer] : least)
    if (const auto row = csv::item(item); row && fits(*row)) shown.push_back(*offer);
  std::ranges::sort(shown, {}, order);
  return shown;
}

std::vector<MarketItemInfo> cheapest(const MarketItemInfoList& offers, int item, size_t most) {
  std::vector<MarketItemInfo> found;
  std::ranges::copy_if(offers.list(), std::back_inserter(found), [item](const auto& offer) { return offer.item_id() == item; });
  // Stable, so equal prices keep the order of the list.
  std::ranges::stable_sort(found, {}, &MarketItemInfo::price);
  if (found.size() > most) found.resize(most);
  return found;
}

int openShelves() { return std::clamp(global->player.flag_market_grid(), limits::free_shelves, limits::shelves); }
// With only the free shelves open the index is 0, the first fee.
int nextFee() { return prices::shelves.at(size_t(openShelves() - limits::free_shelves)); }

}  // namespace market
