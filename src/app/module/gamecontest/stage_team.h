// The window in which a game that is made on tour gets its leads and its talent.
#pragma once

#include <functional>
#include <vector>

#include "app/module/gamecontest/doors.h"

struct StageTeam {
  StageCall call = {};
  std::vector<int> points = {};  // as the player shared them out before
  using Choice = std::function<void(const std::vector<int64_t>& leads, const std::vector<int>& points)>;
  Choice chosen = {}, begin = {};  // as it closes; and when the player wants to start from here
};
namespace doors {
inline constexpr Door<StageTeam> stageTeam{"app.module.gamecontest.GameCarnivalParam"};
}
