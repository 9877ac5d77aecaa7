// A row of the great escapes: who ran, for whom he works, and how far he got.
#pragma once

#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "proto/policestation.pb.h"

inline void showEscape(stage::Node& row, const LogicMsg_pb::CriminalRankInfo& escape) {
  row.child<stage::Label>("name1")->setText(csv::employee(EmployeeManager::kindOf(escape.employee_id()))->name);
  setRich(*row.child<stage::Label>("name2"), withoutTags(escape.name()));
  setRich(*row.child<stage::Label>("distance"), LANG("POLICESTATION_DISTANCE2", {{"num", escape.distance()}}));
}
