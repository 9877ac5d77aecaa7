/*
 * Sends a tap to the choice of fairs if nobody came, or to the interview with those whose item_num
 * is above 0.
 */
#include <algorithm>

#include "app/module/restaurant/doors.h"

bool enterTalentMarket(const Guests& guests) {
  if (!guests.list_size()) {
    doors::fairs();
    return true;
  }
  Guests free;
  std::ranges::copy_if(guests.list(), google::protobuf::RepeatedFieldBackInserter(free.mutable_list()), [](const auto& guest) { return guest.item_num() > 0; });
  if (!free.list_size()) return false;
  doors::interview(free);
  return true;
}
