// What two who compete for the investors say to each other, and what they boast of meanwhile.
#pragma once

#include <string>
#include <vector>

#include "proto/investors.pb.h"

namespace talk {

struct Speaker {
  const LogicMsg_pb::ArenaEmployeeInfo& who;
  const std::vector<int>& left;  // the skills that he hasn't boasted of yet, 1 to 6
};
struct Words {
  std::string line;
  std::vector<int> skills;
};
struct Exchange {
  Words first, second;
  bool last;  // all is said between these two
};

Exchange between(const Speaker& first, const Speaker& second, int turn);  // of three
std::string alone(const LogicMsg_pb::ArenaEmployeeInfo& who);

}  // namespace talk
