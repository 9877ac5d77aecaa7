// What one gets, in a row of small pictures, and the label that tells of a time when one gets more.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/comm/item_counts.h"
#include "app/component/rich_text.h"

namespace config_msg {
class MissionRewardList;
}

namespace helper::logic {

// Each item with its count, "x3", on the panel's middle line, at its right or centred. The answer is half the width of the row.
float addReward(stage::Node& panel, const ItemCounts& rewards, bool centred = false, std::string_view prefix = "");

void addRewardLeft(stage::Node& panel, const ItemCounts& rewards, std::string_view prefix = "");  // from its left edge
// Each leaps from there, or from the middle of the screen, and flies to its counter of the hub.
void flyRewards(const config_msg::MissionRewardList& rewards, std::optional<stage::Point> from = {});
// A copy of the picture flies to any other node, which pulses and ticks as it lands.
void flyTo(const stage::Node& picture, stage::Node& counter, std::function<void()> landed = {});

// While the server multiplies something, a label sways right behind the anchor; afterwards it goes. Call it again after each change.
stage::Ref<RichText> addMultiDropTip(int activity, stage::Node& anchor, std::string_view text_key = "MULTIPLE_DROP", float font = 20, float width = 0);

}  // namespace helper::logic
