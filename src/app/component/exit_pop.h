// Somebody from the company asks before the player leaves.
#pragma once

#include "app/component/asking.h"

class ExitPop final : public Asking {
 public:
  explicit ExitPop(const upward::Box& box);

 private:
  void landScapeLayoutRevise() override;
  void portraitLayoutRevise() override;
  void place(stage::Point window, stage::Point person, bool framed);

  stage::Ref<stage::Node> window_ = open("ExitGame").child("img_bg"), person_ = main_node->child("img_half");
};
