// What lower rooms say to those above them. The upper rooms put their functions here at start; until then each does
// what its comment says.
#pragma once

#include <functional>
#include <string_view>

namespace upward {

extern std::function<void(std::string_view rich)> toast;                        // a message that rises and fades; logs it
extern std::function<void(std::string_view owner, bool on)> waiting;            // the spinner, there while any owner wants it; nothing
extern std::function<void(std::string_view state)> linkStatus;                  // "closed", "failure", "login": the pop-up that logs in again; nothing
extern std::function<bool()> logined;                                           // is a player in the game; false
extern std::function<void()> loggingIn;                                         // nobody is, until the server accepts this login; nothing
extern std::function<bool()> isForceOver;                                       // is the forced tutorial over; true
extern std::function<void()> mapIgnoresTaps;                                    // a tap on a window's mask must not reach the map; nothing

}  // namespace upward
