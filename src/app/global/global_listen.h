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
  void tick();                // every second
  int clock_ = 0, look_ = 0;  // timers
  int seconds_ = 0;           // since it last asked for the server's time
  int64_t device_time_ = 0;   // a second ago
};
