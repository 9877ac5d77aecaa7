// So many others are before the player. The login screen takes it away when his turn has come.
#pragma once

#include "app/system/popup_layer.h"

class LoginQueue final : public PopupLayer {
 public:
  LoginQueue(int place, std::function<void()> cancelled);
  void updateNum(int place);
};
