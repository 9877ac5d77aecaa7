// Over a studio whose people are out: where they walk, and when they come back. A finger on it goes after them.
#pragma once

#include "proto/studio.pb.h"
#include "stage/node.h"

class StudioEvent final : public stage::Node {
 public:
  explicit StudioEvent(const LogicMsg_pb::CompanyInfo& studio);

 private:
  void showStaff(const LogicMsg_pb::CompanyInfo& studio);
  stage::Ref<stage::Node> panel_;
};
