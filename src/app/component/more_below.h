// An arrow that bobs on the lower edge of a list whose end nobody has seen yet.
#pragma once

#include "stage/list.h"

class MoreBelow {
 public:
  void show(stage::List& list);         // if the list is longer than it is high
  void hear(stage::List::Event event);  // whatever the list tells: at its end the arrow goes

 private:
  stage::Ref<stage::Node> arrow_;
};
