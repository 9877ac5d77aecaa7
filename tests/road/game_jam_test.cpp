// The contest's game jams: seven seconds, a score that rises, and what the judges say.
#include "app/component/leads.h"
#include "app/module/gamecontest/stage_team.h"
#include "app/net/commands/pass.h"
#include "road/contest_stage.h"
#include "stage/bars.h"

using namespace stage;
using LogicMsg_pb::PassStartReq;

namespace {

// Two walks through the making stage, entered with three people already picked: one taps btn2 and
// takes pictures while the game runs, the other taps btn1 and takes one of the team.
class GameJam : public ContestStageWalk {};

OPENED_WITH(doors::makingStage.path, [](Player& me) { return Args{stageCall(me, 1013, 3)}; });
OPENED_WITH(doors::stageTeam.path, [](Player& me) {
  const auto nothing = [](const std::vector<int64_t>&, const std::vector<int>&) {};
  return Args{StageTeam{.call = stageCall(me, 1013, 3), .points = {}, .chosen = nothing, .begin = nothing}};
});

}  // namespace

TEST_F(GameJam, SevenSecondsAreSevenSecondsOnASlowPhoneToo) {
  enter(doors::makingStage, 1013, 3);
  picture("game_jam");
  tap("btn2");
  picture("game_jam_1");
  // The pictures come 3, 8 and 11 seconds after the tap, so one falls within the seven seconds and
  // two after them.
  play(3);
  picture("game_jam_2");
  play(5);
  picture("game_jam_3");
  play(3);
  picture("game_jam_4");
}
TEST_F(GameJam, Editor) {
  enter(doors::makingStage, 1013, 3);
  tap("btn1");
  play(0.5);
  picture("game_jam_team");
}
