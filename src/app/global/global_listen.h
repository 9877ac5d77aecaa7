// Keeps the model up to date while the player is in the game: it hears all that hears.h knows of, and runs the game's clock.
#pragma once

#include <cstdint>

namespace logic_msg {
class LoginResp;
}

class GlobalListen {
 public:
  GlobalListen() = default;
  GlobalListen(const GlobalListen&) = delete;
  ~GlobalListen() { stopListen(); }

  void startListen();
  void stopListen();
  void onLoginResp(const logic_msg::LoginResp& answer);  // logged in again after a lost link
  void guideChangeScene();                               // builds the hub anew for the tutorial

 private:
  void getServerTime();  // every second
  int _server_time_count = 0, serverTimeHandle = 0, looking = 0;
  int64_t device_time_ = 0;  // a second ago
};
