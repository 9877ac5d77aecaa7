// What happens while a stage is played, line by line.
#pragma once

#include <string>
#include <vector>

#include "stage/list.h"

class StageLog {
 public:
  explicit StageLog(stage::Ref<stage::List> list) : list_(std::move(list)) {}
  void write(const std::string& line);  // markup; an empty one is no line
  void follow();                        // the last lines come into view, the oldest are forgotten
  void refit();                         // the phone has been turned

 private:
  void show(const std::string& line);
  stage::Ref<stage::List> list_;
  std::vector<std::string> lines_;
};
