// Who is to be seen on the company's map: the staff at their desks and on their ways, visitors, the chief.
#pragma once

#include "proto/employee.pb.h"
#include "proto/mission.pb.h"
#include "proto/stall.pb.h"
#include "proto/studio.pb.h"
#include "stage/node.h"

class MainCityNew;
class Town;

class Walkers {
 public:
  explicit Walkers(MainCityNew& map);

  void initDecorate();  // those who are there from the first moment on

  // Its office has just been drawn: whoever has no figure takes his seat. The figures of the others are on their ways.
  void showStuioEmployee(const LogicMsg_pb::CompanyInfo& studio, bool first_load);
  void removeStaffInforCompany(const LogicMsg_pb::CompanyInfo& studio);  // before it is drawn anew: who sits there goes
  void employeeHideShow(const LogicMsg_pb::EmployeeInfo& employee);

  bool onTouchLocation(stage::Point on_map);  // a tap on somebody; who sits belongs to his plot
  bool cheakMoveIn(int studio);               // somebody who works there is busy; says so to the player

  // ---- What the model says: see GameScene ----
  bool startMoveStaff(int64_t id) { return true; }
  void startMoveStaffToBooth(const LogicMsg_pb::StallInfo& stall) {}
  void startMoveBuy(const LogicMsg_pb::MissionInfo& order) {}
  void startMovePapa() {}
  void startMoveCeo() {}

 private:
  MainCityNew& map_;
  Town& town_;
};
