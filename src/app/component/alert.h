// A message, and one or two buttons to answer with.
#pragma once

#include <vector>

#include "app/component/asking.h"

class Alert final : public Asking {
 public:
  explicit Alert(const upward::Box& box);
  std::vector<stage::Ref<stage::Button>> getButtons() const { return {first_, second_}; }

 private:
  void layoutRevise() override { layOut(); }
  void layOut();  // the window is as high as its texts

  stage::Ref<stage::Node> window_ = open("MessageBox").child("img_bg");
  stage::Ref<stage::Sprite> ribbon_ = window_->child<stage::Sprite>("img_title");
  stage::Ref<stage::Label> title_ = window_->child<stage::Label>("text_title"), subtitle_ = window_->child<stage::Label>("label_title"),
                           text_ = window_->child<stage::Label>("label_content");
  stage::Ref<stage::Button> first_ = window_->child<stage::Button>("btn_1"), second_ = window_->child<stage::Button>("btn_2");
};
