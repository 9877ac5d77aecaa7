// What somebody on the map says, wants or feels. It hangs above his head, where no tree hides it, is as large as one can
// read it, and goes with him.
#pragma once

#include <cstdint>
#include <string_view>

#include "app/module/city/walker.h"

namespace overhead {

inline constexpr int in_front = INT32_MAX - 10;  // of all that stands on the map: how far games are, and words that leave them in sight

// The scale of what shrinks and grows half as much as the map: where the map opens, it is as large as it was drawn.
float readable(float zoom);

stage::Ref<stage::Node> hang(Walker& who, stage::Ref<stage::Node> what, stage::Point beside = {});
bool covers(const stage::Node& node, stage::Point world);     // or something in it does
Walker* below(const stage::Node& hung, stage::Point on_map);  // whose it is, if it covers this point

void say(Walker& who, std::string_view rich, float seconds = 3);  // unless he is still saying something
void hush(Walker& who);
void wish(Walker& who, int64_t item, int rare = 1, float beside = 0);  // 0: nothing any more; a star for each step of rareness
void feel(Walker& who, std::string_view emote, bool to_right);         // now and then, until he walks or feels ""

// What draws the eye to a mark, over and over.
void pulse(stage::Node& mark);
void hop(stage::Node& mark);

}  // namespace overhead
