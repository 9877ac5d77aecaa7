#include "app/component/even_lines.h"

#include <algorithm>

#include "app/component/rich_text.h"

using namespace stage;

void setEven(Label& label, std::string_view text, float most) {
  setRich(label, text);
  auto runs = richRuns(text, {.font = label.font(), .color = label.textColor(), .width = most, .outline = label.outline()});
  label.setRuns(runs, most);
  if (label.laid().lines < 2) return label.setRuns(std::move(runs));  // as long as its words
  if (label.written() < label.font()) return;                         // it needs all the room there is
  auto marked = runs;
  for (Run& run : marked) run.id = 1;
  float longest = 0;
  for (const auto& [place, id] : layOut(marked, most).places) longest = std::max(longest, place.x + place.w);
  label.setRuns(std::move(runs), longest);
}
