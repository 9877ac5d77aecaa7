// How something works, with what the best of its ranking win.
#pragma once

#include <string>

#include "app/comm/item_counts.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

class Rule final : public PopupLayer {
 public:
  enum Table { none, market, world_mission, arena };
  struct Text {
    std::string title, content = {};
    Table table = none;     // of the rewards below the text
    int group = 0;          // of the world missions
    bool scale_in = false;  // grows out of the middle instead of sliding in
  };
  explicit Rule(const Text& text);

 private:
  void onPopClose() override;
  void layoutRevise() override { fit(); }
  void fit();  // no higher than what it says
  void addReward(int first, int last, const ItemCounts& rewards);
  void addHead(const std::string& text);
  void onMarketRule();
  void onWorldMissionRule(int group);
  void onInvestorRule();

  std::string single_, several_;  // how a rank is written
  stage::Ref<stage::Node> window_;
  stage::Ref<stage::List> list_;
  bool scales_;
};
