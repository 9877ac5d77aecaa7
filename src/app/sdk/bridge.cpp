#include "app/sdk/bridge.h"

#include <algorithm>

#include "app/system/log.h"

std::optional<std::string> PlayedPhone::call(std::string_view type, std::string_view method, const Args& args, Back back) {
  calls.push_back(fmt::format("{}.{}({})", type, method, args.dump()));
  printft("phone: {}", calls.back());
  if (std::find(absent.begin(), absent.end(), method) != absent.end()) return {};
  if (back) backs[std::string(method)] = std::move(back);
  const auto answer = answers.find(method);
  return answer == answers.end() ? "" : answer->second;
}

namespace {
std::string platform = "windows";
std::unique_ptr<Bridge> phone;
}  // namespace

const std::string& helper::platform::name() { return ::platform; }
Bridge* helper::platform::bridge() { return phone.get(); }
void helper::platform::play(std::string_view name, std::unique_ptr<Bridge> bridge) {
  ::platform = name;
  phone = std::move(bridge);
  if (!phone && name != "windows") phone = std::make_unique<PlayedPhone>();
}
