#include "app/system/upward.h"

#include "stage/loop.h"

namespace upward {

std::function<void(std::string_view)> toast = [](std::string_view rich) { stage::log(rich); };
std::function<void(std::string_view, bool)> waiting = [](std::string_view, bool) {};
std::function<void(std::string_view)> linkStatus = [](std::string_view) {};
std::function<bool()> logined = [] { return false; };
std::function<void()> loggingIn = [] {};
std::function<bool()> isForceOver = [] { return true; };
std::function<void()> mapIgnoresTaps = [] {};

}  // namespace upward
