// What lies on a shelf or in a bag, and is for sale: both records say the same things about it.
#pragma once

#include <string>

#include "app/config/ids.h"
#include "app/csv/tables/item.h"
#include "app/helper/tip.h"

namespace goods {

inline bool isGame(int item) { return csv::item(item)->item_type == item_type::game; }

template <class Record>
std::string nameOf(const Record& record) {
  return isGame(record.item_id()) ? record.custom_name() : std::string(csv::item(record.item_id())->name);
}
template <class Record>
std::string tipOf(const Record& record) {
  return helper::tip::item(*csv::item(record.item_id()), {.custom_name = record.custom_name(), .score = record.score()});
}

}  // namespace goods
