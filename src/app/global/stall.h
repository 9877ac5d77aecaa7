// Street booths at which employees earn money. Each has two places.
#pragma once

#include "app/global/record.h"
#include "proto/booth.pb.h"

class StallManager {
  using StallInfo = LogicMsg_pb::StallInfo;

 public:
  const Records<StallInfo>& getStallList() const { return stall_list; }              // the occupied places
  static int boothOf(int pos) { return pos >= 1 && pos <= 20 ? (pos + 1) / 2 : 0; }  // 0: the street has no such place
  int getBoothNum() const { return int(stall_list.size()); }
  const Record<StallInfo>& getStallinfo(int64_t employee) const { return rowOf(stall_list, &StallInfo::id_employee, employee); }
  Records<StallInfo> getInfoByPos(int booth) const;

  void setStallDate(const LogicMsg_pb::StallInfoList& stalls);
  void addStall(const StallInfo&);  // in the company's grounds somebody walks there
  void stallChange(const StallInfo& changed) { changeRow(stall_list, &StallInfo::pos, changed); }
  void removeBooth(const StallInfo& stall) { removeRow(stall_list, &StallInfo::pos, stall.pos()); }

 private:
  Records<StallInfo> stall_list;
};
