// The player's CEO.
#pragma once

#include "proto/ceo.pb.h"

class CeoManager {
 public:
  const LogicMsg_pb::CeoInfo& getCeoInfo() const { return ceo_info; }  // ceo_id 0: there is none
  void setCeoInfo(const LogicMsg_pb::CeoInfo& ceo) { ceo_info = ceo; }

 private:
  LogicMsg_pb::CeoInfo ceo_info;
};
