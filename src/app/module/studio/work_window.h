// Over something that a studio is busy with: finish it at once, or stop it.
#pragma once

#include "app/system/popup_layer.h"
#include "stage/kinds.h"

class WorkWindow : public PopupLayer {
 protected:
  WorkWindow(std::string_view name, const stage::Ref<stage::Node>& icon, int studio);
  virtual void setContent() = 0;  // ten times a second
  virtual void onBtnSpeed() = 0;
  virtual void onBtnCancel() = 0;
  void detached() override;

  stage::Ref<stage::Node> panel_ = main_node->child("img_studio");
  stage::Ref<stage::Button> speed_ = panel_->child<stage::Button>("btn_speed"), cancel_ = panel_->child<stage::Button>("btn_cancel");

 private:
  int studio_;
};
