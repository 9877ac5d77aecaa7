// The player's record and flags, as the server sends them. Each field has a reader of its name: level(), flag_energy().
#pragma once

#include <cstdint>

#include "proto/player.pb.h"

class PlayerManager {
 public:
  PlayerManager() = default;
  PlayerManager(const PlayerManager&) = delete;

#include "app/global/player_fields.inc"  // made from the schema

  bool isShared(int type) const { return type >= 1 && type <= 32 && (flag_share_reward_flag() >> (type - 1) & 1); }
  int getLoginDays(int64_t time = 0) const;  // the day on which the role was made is day 1; without a time: now

  // ---- For those that keep it up to date. The two messages stay the same objects ----
  void setPlayerInfo(const LogicMsg_pb::PlayerInfo& info) { player_info = info; }
  LogicMsg_pb::PlayerInfo& getPlayerInfo() { return player_info; }
  void setPlayerFlag(const LogicMsg_pb::PlayerFlag& flag) { player_flag = flag; }
  LogicMsg_pb::PlayerFlag& getPlayerFlag() { return player_flag; }
  void setVIPTimes(const LogicMsg_pb::PlayerFlagList& list) { player_flag_list = list; }

 private:
  LogicMsg_pb::PlayerInfo player_info;
  LogicMsg_pb::PlayerFlag player_flag;
  LogicMsg_pb::PlayerFlagList player_flag_list;
};
