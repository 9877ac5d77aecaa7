// What belongs to this login rather than to the company: the server's clock, and what was done once since.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "stage/loop.h"

class CommManager {
 public:
  int64_t server_time = stage::deviceTime();  // seconds; every countdown compares with it
  bool logined = false;                       // in the game: the lists have come, and the link is logged in
  std::map<int, int> active_buttons;          // activities and their values
  struct {
    struct {
      bool is_first_in = true;  // until the first hub has been entered
    } main;
  } scene;

  // From the server, more than 200 s after it last told its time: too much was missed, and the player logs in again.
  void updateServerTime(int64_t seconds, bool from_server = false);

  void setPointWarning(std::string_view key) { point_warnings.emplace(key); }
  bool getPointWarning(std::string_view key) const { return point_warnings.contains(key); }

 private:
  std::optional<int64_t> last_heart_time;
  std::set<std::string, std::less<>> point_warnings;
};
