// A question and a text in their plainest form, for as long as nobody has a better one.
#pragma once

#include "app/system/upward.h"

PopupLayer& plainBox(const upward::Box& box);
stage::Ref<stage::Node> plainText(std::string_view rich, float font, stage::Size box, stage::Color color);
