// The contest tour: the map of the world, its countries, and the windows in which their stages are played.
#pragma once

#include "app/component/staff_picker.h"
#include "proto/gamecontest.pb.h"

// What a stage is opened with: the country's map hands it on, and so does the staff picker.
struct StageCall {
  stage::Point start_pos = {};  // on the screen: all these windows grow from there, and shrink back
  LogicMsg_pb::PassNodeInfo info = {};
  Staff picked = {};
};

namespace doors {
inline constexpr Door<int> contest{"app.module.gamecontest.GameContestMainLayer"};  // a country to open at once, or 0
inline constexpr Door<stage::Point, int> country{"app.module.gamecontest.WorldMap"};
inline constexpr Door<StageCall> tappingStage{"app.module.gamecontest.ExhibitionPromotoLayer"};
inline constexpr Door<StageCall> promotionStage{"app.module.gamecontest.EmployeePromotoLayer"};
inline constexpr Door<StageCall> duelStage{"app.module.gamecontest.ElectronicLayer"};
inline constexpr Door<StageCall> makingStage{"app.module.gamecontest.GameCarnival"};
inline constexpr Door<LogicMsg_pb::PassResult> stageRewards{"app.module.gamecontest.DuplicatesOver"};
}  // namespace doors

void changeContestMap();  // the map of the world, if it stands open below, follows what has been won
