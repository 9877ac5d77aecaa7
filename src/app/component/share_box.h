// Points for telling friends about the game.
#pragma once

#include <string>

#include "app/system/popup_layer.h"

class ShareBox final : public PopupLayer {
 public:
  explicit ShareBox(int share_type);  // empty for a kind that there isn't
  const int share_type;
  std::string share_text;  // what the friends read

 private:
  void onEnter() override;
  void onExit() override;
};
