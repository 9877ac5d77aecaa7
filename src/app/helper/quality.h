// How good something is, shown the same way everywhere: by the colour of its name and by its frame.
// A quality is 0, 10, 20, 30 or 40; an employee's has steps between them. One that there isn't counts as 0.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "stage/kinds.h"

namespace helper::logic {

std::string getQualityRichTag(int quality, bool brackets = false);  // "@", or "<@>" to put before a text
void setQualityName(stage::Label& label, std::string_view name, int quality = 0, std::optional<int> level = {}, int smaller = 4);

// A given picture keeps its size; a new one has that of the frame, 101 x 101, or 168 x 208 for employees.
void changeQualityBg(stage::Sprite& frame, int quality = 0);
void changeStaffQualityBg(stage::Sprite& frame, int quality = 0);
stage::Ref<stage::Sprite> createQualityBg(int quality = 0);
stage::Ref<stage::Sprite> createStaffQualityBg(int quality = 0);

}  // namespace helper::logic
