// Who stands about in a scene: the company's own people, and those of the city who stop to hear what they have to tell, and go when
// they have heard enough.
#pragma once

#include <vector>

#include "proto/staff.pb.h"
#include "stage/figure.h"

stage::Ref<stage::Figure> figureOf(const LogicMsg_pb::EmployeeInfo& who);  // one of our own

class Listeners {
 public:
  explicit Listeners(stage::Node& middle) : middle_(middle) {}  // of the street. It stays free
  void number(size_t count);                                    // they come and go one after another

 private:
  void come(float wait_for);
  void go(float wait_for);
  stage::Node& middle_;
  std::vector<stage::Ref<stage::Figure>> all_;
};
