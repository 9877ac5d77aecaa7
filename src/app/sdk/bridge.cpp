/*
 * Keeps the one phone and platform name that the whole client shares, and implements the played
 * phone, which records calls and looks up prepared answers. play() sets both together.
 */
#include "app/sdk/bridge.h"

#include <algorithm>

#include "app/system/log.h"

std::optional<std::string> PlayedPhone::call(std::string_view type, std::string_view method, const Args& args, const Backs& waiting) {
  const std::string whole = fmt::format("{}({})", method, args.dump());
  calls.push_back(fmt::format("{}.{}", type, whole));
  printft("phone: {}", method == "init" ? "the SDK is set up" : calls.back());  // its keys are in no log
  if (std::find(absent.begin(), absent.end(), method) != absent.end()) return {};
  // Kept by method alone, so a later call with callbacks replaces the earlier ones; a call without
  // them leaves them.
  if (!waiting.empty()) backs[std::string(method)] = waiting;
  // The whole call goes before the bare method: an answer for has(["exit"]) beats one for has.
  auto answer = answers.find(whole);
  if (answer == answers.end()) answer = answers.find(method);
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
  // play("ios") without a bridge gets a PlayedPhone, while play("windows") without one leaves the
  // pointer null.
  if (!phone && name != "windows") phone = std::make_unique<PlayedPhone>();
}
