// Asks whether the player really leaves in the middle of a play.
#pragma once

#include <functional>
#include <string>

#include "app/system/popup_layer.h"

class CheckPointExit final : public PopupLayer {
 public:
  CheckPointExit(const std::string& title, const std::string& text, std::function<void()> leave);

 private:
  void close();
};
