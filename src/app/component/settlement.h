// A period is over: how the player did, and what it brings him. It flies to his counters as the window closes.
//
//   explicit InvestorReward(const Settled& settled) : Settlement({.name = "InvestorReward", .title = LANG("..."), .rewards = settled.rewards(), ...
#pragma once

#include <string>

#include "app/system/popup_layer.h"
#include "proto/config.pb.h"

class Settlement : public PopupLayer {
 public:
  struct Outcome {
    std::string name;  // of the window: counters that wait until it has closed look for it by that
    std::string title, first, second;
    ConfigMsg_pb::MissionRewardList rewards;
    int pop_layer = 1;
  };
  explicit Settlement(const Outcome& outcome);

 private:
  void layoutRevise() override { fit(); }
  void fit();
  void onPopClose() override;
  ConfigMsg_pb::MissionRewardList rewards_;
};
