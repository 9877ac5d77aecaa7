// The hired staff, and what can be done for each of them. Everybody is found by his own id and by his kind, a row of the table
// employee: a company hires one of each.
#pragma once

#include <map>
#include <set>
#include <vector>

#include "app/global/record.h"
#include "proto/staff.pb.h"
#include "stage/node.h"

struct StaffWalk {          // data of a figure
  bool state_move = false;  // it is on its way, and can't be sent elsewhere
};

class EmployeeManager {
 public:
  using Employee = Record<LogicMsg_pb::EmployeeInfo>;
  static int kindOf(int employee_id) { return employee_id / 10 * 10 + 1; }  // an id may count the stars of its kind

  const Employee& getEmployee(int64_t id_or_kind) const;
  const Employee& getEmployeeBy32ID(int kind) const;                  // with however many stars
  Records<LogicMsg_pb::EmployeeInfo> getEmployeeList() const;         // everybody, once
  Records<LogicMsg_pb::EmployeeInfo> getEmployeeNoStallList() const;  // who doesn't stand at a booth
  int64_t getAllStaffWage() const;
  int64_t getEmployeeNoStallWage() const;
  int getGraceNumByLevel(int level) const;  // how many like the company that well
  static bool isHacker(int employee_id);
  bool isHaveHacker() const;

  // ---- Can he be given more now: is he able to, and is it paid for ----
  bool canStartUpByID(int64_t id) const;  // another star
  bool canQualityUpById(int64_t id) const;
  bool canDevelopById(int64_t id) const;  // a further study
  bool canLevelUpById(int64_t id) const;
  bool canTrainById(int64_t id) const;
  static int64_t levelPrice(int kind, int level);  // the next one, in data points
  static int64_t trainingPrice(int times) { return (int64_t(times) + 3) / 4 * 1000 + 2000; }

  // ---- What the server tells ----
  void setEmployeeList(const LogicMsg_pb::EmployeeInfoList& list);
  // A new record: who holds the one before can tell what is better now. New staff and new pieces show his card.
  void changeInfo(const LogicMsg_pb::EmployeeInfo& info);
  void changeEmplInfo(const LogicMsg_pb::EmployeeStatusList& list);
  void changeStateInfo(const LogicMsg_pb::EmployeeStatus& info);
  template <class Told>
  void changeEmplEventInfo(const Told& info) {
    setEvent(info.id(), info.event_id(), info.event_time());
  }
  void notifyEmployeeEventList(const LogicMsg_pb::EmployeeEventList& list);
  void notifyEmployeeIsarrested(int64_t id, bool arrested);
  void removeEmployee(const LogicMsg_pb::EmployeeInfo& info);

  // ---- The figures that walk on the company's map ----
  stage::Ref<stage::Node> EmployeeNode(int64_t id) const;
  void EmployeeNode(int64_t id, const stage::Ref<stage::Node>& figure) { employee_node[id] = figure; }
  void EmployeeNodeALL() { employee_node.clear(); }
  bool isWalking(int64_t id) const;
  std::set<int64_t> learnt;              // who has come from school, and hasn't kept or forgotten yet what he learnt there
  std::vector<int64_t> change_employee;  // who was seated just now, and has something to say

 private:
  void file(const LogicMsg_pb::EmployeeInfo& info);
  void setEvent(int64_t id, int event, int time);
  std::map<int64_t, Employee> employee_map;
  std::map<int, Employee> kind_map;  // by kindOf, whatever stars the id counts
  std::map<int64_t, stage::Weak<stage::Node>> employee_node;
};
