// What is celebrated: a new level, a new star or a promotion, and a class that is over.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/staff.pb.h"

void showLevelUp(const LogicMsg_pb::EmployeeInfo& now, const LogicMsg_pb::Attributes& before);
void showStarUp(const LogicMsg_pb::EmployeeInfo& now, const LogicMsg_pb::EmployeeInfo& before);
void showGroupResult(const LogicMsg_pb::TrainMultiResp& trained, const Back& back);
