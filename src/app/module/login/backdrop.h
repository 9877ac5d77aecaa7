// What one sees at the door: the company from afar, at work, and some of its people, who greet.
#pragma once

#include "app/system/game_scene.h"
#include "stage/figure.h"

class LoginBackdrop final : public stage::Node, public Orientable {
 public:
  LoginBackdrop();
  void makeRoom(bool on);  // in a standing view they look over the panel below them, when there is one

 private:
  void layoutRevise() override { layOut(); }
  void build();
  void layOut();
  void wave();
  stage::Point place() const;
  stage::Ref<stage::Node> town_, people_;
  std::vector<stage::Figure*> crew_;
  bool panel_ = false;
};
