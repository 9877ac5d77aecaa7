// Somebody's card: who he is, and pages on which he learns. Arrows lead to the next one.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/global/employee.h"
#include "app/module/staff/doors.h"
#include "stage/kinds.h"

class StaffDetail;

// What the card shows below one of its tabs, for whomever it shows.
class StaffPage : public Listens {
 public:
  StaffPage(StaffDetail& card, std::string_view layout);
  virtual ~StaffPage();
  virtual void show() = 0;                        // somebody else is shown now, or anybody has changed
  virtual bool unsaved() const { return false; }  // something would be lost by leaving him
  virtual void forget() {}                        // and may be
  using Listens::hear;

 protected:
  const LogicMsg_pb::EmployeeInfo& who() const;
  StaffDetail& card_;
  stage::Ref<stage::Node> layout_;
};
std::unique_ptr<StaffPage> profilePage(StaffDetail& card);
std::unique_ptr<StaffPage> trainingPage(StaffDetail& card);
std::unique_ptr<StaffPage> studyPage(StaffDetail& card);
std::unique_ptr<StaffPage> groupPage(StaffDetail& card);

class StaffDetail : public PopupLayer {
 public:
  explicit StaffDetail(const StaffCards& choice);
  const EmployeeManager::Employee& info() const { return staff_.at(at_).now; }
  Records<LogicMsg_pb::EmployeeInfo> staff() const;  // all that the arrows lead to
  bool seatedHere() const;
  Back reopen() const;  // this card, as it is now
  void showRed();       // on the tabs
  stage::Ref<stage::Node> place() { return window_->child("page"); }

 private:
  struct Entry {
    EmployeeManager::Employee now, before;  // and before his last change
  };
  void askServer() override;
  void onEnter() override;
  void onPopClose() override;
  void onTabClick(StaffCards::Tab tab);
  void select(StaffCards::Tab tab);
  void turn(int way);
  void show();
  void leave(const std::string& question, std::function<void()> then);
  void onEmployeeChangeResp(int64_t id);
  void lookAgain();
  Entry* entry(int64_t id);
  const LogicMsg_pb::EmployeeInfo& before(const LogicMsg_pb::EmployeeInfo& now);

  std::vector<Entry> staff_;
  std::vector<int64_t> seated_;
  size_t at_ = 0;
  StaffCards::Tab tab_;
  stage::Ref<stage::Node> window_ = main_node->child("img_bg");
  std::unique_ptr<StaffPage> page_;
};
