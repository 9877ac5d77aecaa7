// The story: the chairman's missions, and the figure that brings them.
#pragma once

#include "app/global/record.h"
#include "proto/task.pb.h"
#include "stage/node.h"

class PapaMissionManager {
  using PapaMissionInfo = LogicMsg_pb::PapaMissionInfo;

 public:
  static constexpr int messenger = 701;  // who stands there for him: a row of "employee"

  const Record<PapaMissionInfo>& getPapaMission() const;  // the current one
  bool isRewatdGet() const;                               // one of its rewards waits
  void setPapaNpc(stage::Node* figure) { papa_npc = stage::Weak<stage::Node>(figure); }
  void changeState() const;  // the figure shows whether a reward waits

  void setPapaMission(const LogicMsg_pb::PapaMissionInfoList& missions) { mission_list = recordsOf(missions.list()); }
  void papaChange(const google::protobuf::RepeatedPtrField<PapaMissionInfo>&);
  void papaRemove(int id);

  stage::Weak<stage::Node> papa_npc;
  bool is_second = false;  // the figure's walk keeps it here

 private:
  Records<PapaMissionInfo> mission_list;
};
