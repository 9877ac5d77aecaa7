// A walk that begins in front of one of the contest's stages.
//
//   TEST_F(ContestStageWalk, Wins) {
//     enter(doors::duelStage, 1023);
//     tap("btn_start");
#pragma once

#include "app/global/employee.h"
#include "app/module/gamecontest/doors.h"
#include "road/hub.h"
#include "road/window_arguments.h"

// Opens one stage directly from the hub for the contest's tests, with the first few employees
// picked if wanted, and afterwards reads back the requests of one kind from what the server heard.
inline StageCall stageCall(Player& me, int pass, size_t people = 0) {
  StageCall call{.start_pos = {480, 320}};
  call.info.set_pass_id(pass);
  // The thousands are the map: 4011 lies on map 4.
  call.info.set_map_id(pass / 1000);
  for (size_t i = 0; i < people; ++i) call.picked.push_back(me.employees().list(int(i)));
  return call;
}

class ContestStageWalk : public Hub {
 protected:
  static constexpr const char* who = "oldann";
  void enter(const Door<StageCall>& stage, int pass, size_t people = 0) {
    enterHub(who);
    play(0.5);
    ASSERT_TRUE(stage(stageCall(server.player(who), pass, people)));
    play(0.6);
    // Whatever was sent on the way in is forgotten, so sent() counts from the open stage.
    server.heard.clear();
  }
  template <class Request>
  std::vector<Request> sent(GameCmd cmd) {
    std::vector<Request> all;
    for (const auto& request : server.heard)
      if (request.cmd == cmd) all.emplace_back().ParseFromString(request.body);
    return all;
  }
};
