// Beside a visitor's order: how to get one of the things that he wants, and a door that leads there.
#pragma once

#include <functional>

#include "app/global/employee.h"
#include "proto/task.pb.h"
#include "stage/node.h"

class Ways {
 public:
  Ways(stage::Node& window, const LogicMsg_pb::MissionInfo& order, std::function<void()> close);
  void show(const ConfigMsg_pb::MissionCondition& wanted);
  void showRequests();  // how often friends may still be asked
  void fitList();       // also after a turn

 private:
  struct Person {
    int kind;
    int state;  // as the rows are sorted: idle, at work, without a desk, not hired
  };
  void showGame(int64_t item);
  void showFriends(int64_t item);
  void showProduct(int64_t item);
  void list(const std::vector<int>& kinds);
  void choose(const Person& person);
  void toStudio(int no);
  void ask();

  stage::Ref<stage::Node> window_, pop_bg_, pop_bg1_;
  const LogicMsg_pb::MissionInfo& order_;
  std::function<void()> close_;
  ConfigMsg_pb::MissionCondition wanted_;
  bool to_the_foot_ = false;
};
