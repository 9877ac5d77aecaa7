// A period of the world missions has ended: the player's place, and what it brings.
#include "app/component/settlement.h"
#include "app/config/lang.h"
#include "app/module/worldmission/doors.h"

using LogicMsg_pb::WorldTaskCountNotify;

namespace {

// Hands the result of a period to the Settlement window as two lines of text and the rewards.
// ranked() chooses the wording of both lines together: place 100 still gets the TIP texts, place
// 101 the TP ones, with the same score and place filled in.
bool ranked(const WorldTaskCountNotify& settled) { return settled.index() <= 100; }

class IntegralReward final : public Settlement {
 public:
  explicit IntegralReward(const WorldTaskCountNotify& settled)
      : Settlement({.name = "IntegralReward",
                    .title = LANG("WORLD_MISSION_TITLE"),
                    .first = LANG(ranked(settled) ? "WORLD_MISSION_TASK_REWARD_TIP1" : "WORLD_MISSION_TASK_REWARD_TP1", {{"num", settled.socre()}}),
                    .second = LANG(ranked(settled) ? "WORLD_MISSION_TASK_REWARD_TIP2" : "WORLD_MISSION_TASK_REWARD_TP2", {{"num", settled.index()}}),
                    .rewards = settled.rewards(),
                    .pop_layer = 3}) {}
};

}  // namespace

WINDOW(doors::integralReward, IntegralReward);
