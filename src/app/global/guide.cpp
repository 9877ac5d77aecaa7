#include "app/global/guide.h"

#include <algorithm>

using LogicMsg_pb::GuideStatus;

namespace {
constexpr int End = 2;  // the one status that means anything here
}

void GuideManager::setData(const LogicMsg_pb::GuideStatusList& list, bool refresh) {
  status_list_ = list;
  for (const GuideStatus& guide : list.list())
    if (guide.guide_status() == End) ended_.insert(guide.guide_id());
}

const GuideStatus* GuideManager::getGuideInfoById(int id) const {
  const auto found = std::ranges::find(status_list_.list(), id, &GuideStatus::guide_id);
  return found == status_list_.list().end() ? nullptr : &*found;
}

bool GuideManager::isGuideOver(int id) const { return ended_.contains(id); }
