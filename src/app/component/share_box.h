// Points for telling friends about the game.
#pragma once

#include "app/sdk/sdk.h"
#include "app/system/popup_layer.h"

class ShareBox final : public PopupLayer, public ShareDesk {
 public:
  explicit ShareBox(int share_type);  // empty for a kind that there isn't

 private:
  stage::Node& box() override { return *this; }
  void close() override;
  void onEnter() override;
  void onExit() override;
};
