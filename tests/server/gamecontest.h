// A play of the contest tour, from its price to its stars. What lies in between is the business of its kind, in a file of its own
// (handlers/pass_<kind>.cpp):
//
//   STAGE(2) {                                  me, stage (its row), request, play: the answer, kept until the play ends
//     play.set_heat(heat);
//     contest::end(me, heat >= 300 ? 1 : 0);    follows the answer
//   }
//
// The price is taken before, unless the same play was broken off by a lost link.
#pragma once

#include "app/csv/tables/pass.h"
#include "proto/gamecontest.pb.h"
#include "server/player.h"

namespace contest {

LogicMsg_pb::PassDetailInfo& play(Player& me);  // the one that runs, or a refusal
void end(Player& me, int stars);                // no star: lost. The client hears the result after the answer, and what it has opened
using Start = void (*)(Player& me, const csv::Pass& stage, const LogicMsg_pb::PassStartReq& request, LogicMsg_pb::PassDetailInfo& play);
bool add(int type, Start start);

}  // namespace contest

#define STAGE(type)                                                                                                    \
  static void stage_##type(Player&, const csv::Pass&, const LogicMsg_pb::PassStartReq&, LogicMsg_pb::PassDetailInfo&); \
  [[maybe_unused]] static const bool stages_##type = contest::add(type, stage_##type);                                 \
  static void stage_##type(Player& me, const csv::Pass& stage, const LogicMsg_pb::PassStartReq& request, LogicMsg_pb::PassDetailInfo& play)
