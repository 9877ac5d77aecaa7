// The tutorial: which guides this account has seen.
#pragma once

#include <map>
#include <optional>

#include "app/config/config.h"
#include "proto/guide.pb.h"

class GuideManager {
 public:
  bool change_scene = false;       // the hub is built anew for the tutorial
  bool swallow_touch = false;      // the map hears no fingers
  bool guide_touch_limit = false;  // nor a tap, until the tutorial asks for the next one
  std::optional<int> touch_id;     // the finger that answers it

  bool isForceOver() const { return true; }  // no forced guide runs now
  bool isFunGuide() const { return false; }  // nor one of a feature
  bool isGuideEndById(int) const { return true; }
  bool isGuideOver(int id) const {
    const auto status = statuses_.find(id);
    return status != statuses_.end() && status->second == 2;
  }

  void setData(const LogicMsg_pb::GuideStatusList& list, bool refresh = false) {
    statuses_.clear();
    for (const auto& guide : list.list()) statuses_[guide.guide_id()] = guide.guide_status();
  }
  void slg_resetState() {}
  void changeSceneDo() {}

 private:
  std::map<int, int> statuses_;
};
