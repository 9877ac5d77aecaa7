// A house of the district that is being built or raised: how long that still takes, and what it costs to have it at once.
#pragma once

#include "app/component/spend.h"
#include "app/csv/tables/garden_building.h"
#include "proto/zone.pb.h"
#include "stage/kinds.h"

namespace site {

// The first construction costs nothing to hurry while the secretary explains it.
Cost hurry(const LogicMsg_pb::BuildingInfo& house, const csv::GardenBuilding& row);
// The time in words with a bar below it, and the falling price on a button. `row` is that of the level which is on its way.
void watch(stage::Node& panel, stage::Label& price, const LogicMsg_pb::BuildingInfo& house, const csv::GardenBuilding& row);

}  // namespace site
