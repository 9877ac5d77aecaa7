/*
 * Prices the immediate completion of a house by the time it still needs, and shows both as they
 * run down. Two countdowns share the same finish time, one for the bar and the words, one for the
 * price, which is worked out anew through hurry.
 */
#include "app/module/restaurant/site.h"

#include <algorithm>

#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/logic.h"
#include "app/helper/time.h"
#include "app/system/upward.h"
#include "stage/bars.h"

using namespace stage;

Cost site::hurry(const LogicMsg_pb::BuildingInfo& house, const csv::GardenBuilding& row) {
  const int price = upward::isForceOver() ? helper::logic::getPrice(house.lv_up_finish(), global->comm.server_time) : 0;
  return {{currency(row.speed_up_price_type), price}};
}

void site::watch(Node& panel, Label& price, const LogicMsg_pb::BuildingInfo& house, const csv::GardenBuilding& row) {
  const auto bar = panel.child<Bar>("loading");
  // At least 1, as it divides below. From 1000 to 1600 it is 600, so 150 seconds left put the bar
  // at 75 percent.
  const int64_t whole = std::max<int64_t>(1, int64_t(house.lv_up_finish()) - house.lv_up_start());
  bar->setVisible(true);
  countdown(*panel.child<Label>("time"), house.lv_up_finish(), {.say = [=](int64_t left) {
    bar->setPercent(100 - 100 * float(left) / float(whole));
    return "<*99999>" + helper::time::intToCountDown(std::max<int64_t>(1, left), {.words = true, .color = "bb"});
  }});
  // The house is copied, but `row` is kept by reference and must outlive the countdown.
  countdown(price, house.lv_up_finish(), {.say = [house, &row](int64_t) {
              const auto [item, count] = hurry(house, row).front();
              return priceTag(item, count);
            }});
}
