/*
 * Narrows a text of several lines to its longest line, so that the block is no wider than its
 * words. The text is laid out once at the full width, measured, and laid again at the width found.
 */
#include "app/component/even_lines.h"

#include <algorithm>
#include <utility>

#include "app/component/rich_text.h"
#include "stage/scene.h"

using namespace stage;

namespace {
struct Even {
  float wide = 0;  // the label, as its text was laid
};
}  // namespace

void setEven(Label& label, std::string_view text) {
  setEven(label, text, label.size().w);
  // A width from an earlier call means that the label is being watched already.
  if (std::exchange(label.data<Even>().wide, label.size().w)) return;
  watch(label, turned, [&label] {
    if (label.size().w != label.data<Even>().wide) setEven(label, richOf(label));
  });
}

void setEven(Label& label, std::string_view text, float most) {
  setRich(label, text);
  auto runs = richRuns(text, {.font = label.font(), .color = label.textColor(), .width = most, .outline = label.outline()});
  label.setRuns(runs, most);
  if (label.laid().lines < 2) return label.setRuns(std::move(runs));  // as long as its words
  if (label.written() < label.font()) return;                         // it needs all the room there is
  auto marked = runs;
  // The ids go on a copy; the label gets the runs without them.
  for (Run& run : marked) run.id = 1;
  float longest = 0;
  for (const auto& [place, id] : layOut(marked, most).places) longest = std::max(longest, place.x + place.w);
  // Lines of 300 and 180 within 400 give 300.
  label.setRuns(std::move(runs), longest);
}
