// The window in which the player picks employees, for whatever they shall do.
//
//   popUp<StaffPicker>(StaffChoice{.most = 3, .picked = lineup, .closed = [](const Staff& picked, bool sure) { popUp<InvestorMatch>(picked); }});
#pragma once

#include <functional>
#include <optional>
#include <set>
#include <vector>

#include "app/system/popup_layer.h"
#include "proto/staff.pb.h"
#include "stage/list.h"

using Staff = std::vector<LogicMsg_pb::EmployeeInfo>;

struct StaffChoice {
  enum Errand : uint8_t { any, hack, travel };
  size_t most = 1;
  Errand errand = any;                    // hack: hackers only, without those at it; travel: without those who are away, and whoever is needed comes last
  Staff picked = {};                      // already. They stand first
  std::optional<stage::Point> from = {};  // where on the screen it opens from
  // Once it has left, with all who are picked then; `sure`: by the button, not by a tap beside it. Whoever asked is gone: capture values.
  std::function<void(const Staff& picked, bool sure)> closed = {};
};

class StaffPicker final : public PopupLayer {
 public:
  explicit StaffPicker(StaffChoice choice);
  void show(const LogicMsg_pb::EmployeeInfoList& staff);

 private:
  void onEnter() override;
  void askServer() override;
  void onPopClose() override {
    if (!taught_) leave(false);
  }
  void layoutRevise() override { arrange(); }
  void arrange();
  void fill(stage::Node& card, const LogicMsg_pb::EmployeeInfo& who);
  void pick(stage::Node& card, const LogicMsg_pb::EmployeeInfo& who);
  void leave(bool sure);
  bool mayGo(int employee_id) const;
  int busyWith(const LogicMsg_pb::EmployeeInfo& who) const;  // which of the reasons keeps him; 0: none

  StaffChoice choice_;
  Staff picked_;
  std::set<int64_t> first_;  // the ids of those who were picked when it opened
  stage::Ref<stage::List> list_;
  size_t cards_ = 0;     // that there will be: they come one by one
  bool taught_ = false;  // a lesson leads through it: no tap beside it closes it
};
