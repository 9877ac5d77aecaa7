// People of the city who stop to hear what a road show has to tell, and go when they have heard enough.
#pragma once

#include <vector>

#include "stage/figure.h"

class Listeners {
 public:
  explicit Listeners(stage::Node& street) : street_(street) {}
  void number(size_t count);  // they come and go one after another

 private:
  void come(float wait_for);
  void go(float wait_for);
  stage::Node& street_;
  std::vector<stage::Ref<stage::Figure>> all_;
};
