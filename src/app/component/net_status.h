// Tells the player in the game that the link is lost, and logs him in again until the server has him back.
#pragma once

#include <string>
#include <string_view>

#include "app/system/popup_layer.h"

class NetStatus final : public PopupLayer {
 public:
  static void show(std::string_view state = "");  // "closed", "failure", "login", "asked" by the scene before; "" takes it away
  static bool nobodyTaps();                       // it covers the screen, or the spinner that follows it does
  NetStatus();

 private:
  void onEnter() override;
  void onExit() override;
  void setStatus(std::string_view state);
  void onLoginResp(std::string_view body, int error);
  void loggedIn();
  void say(std::string_view key);
  std::string state_;
  int unheard_ = 0;  // logins in a row that nobody answered
};
