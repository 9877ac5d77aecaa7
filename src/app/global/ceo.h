// The player's CEO.
#pragma once

#include "proto/ceo.pb.h"

class CeoManager {
 public:
  const LogicMsg_pb::CeoInfo& getCeoInfor() const { return ceo_infor; }  // ceo_id 0: there is none
  void setCeoInfor(const LogicMsg_pb::CeoInfo& ceo) { ceo_infor = ceo; }
  void ChangeCeoInfor(const LogicMsg_pb::CeoInfo& ceo) { ceo_infor = ceo; }

 private:
  LogicMsg_pb::CeoInfo ceo_infor;
};
