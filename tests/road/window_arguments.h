// What a window is opened with in windows_test.cpp, where 0 and "" would show nothing of it. It stands beside the feature's road:
//
//   OPENED_WITH(doors::boothRecord.path, [](Player& me) { return Args{me.studio(1).no()}; });
#pragma once

#include <functional>
#include <map>
#include <string>

#include "app/system/args.h"
#include "server/player.h"

using ArgumentsOf = std::function<Args(Player& me)>;
inline std::map<std::string, ArgumentsOf, std::less<>>& windowArguments() {
  static std::map<std::string, ArgumentsOf, std::less<>> all;
  return all;
}

#define OPENED_WITH2(line, path, ...) [[maybe_unused]] static const bool opened_with_##line = windowArguments().emplace(path, __VA_ARGS__).second
#define OPENED_WITH1(line, path, ...) OPENED_WITH2(line, path, __VA_ARGS__)
#define OPENED_WITH(path, ...) OPENED_WITH1(__LINE__, path, __VA_ARGS__)
