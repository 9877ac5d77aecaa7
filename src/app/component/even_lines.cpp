#include "app/component/even_lines.h"

#include "app/component/rich_text.h"

using namespace stage;

void setEven(Label& label, std::string_view text, float most) {
  setRich(label, text);
  const auto runs = richRuns(text, {.font = label.font(), .color = label.textColor(), .width = most, .outline = label.outline()});
  const auto height = [&](float width) {
    label.setRuns(runs, width);
    return label.laid().size.h;
  };
  constexpr float step = 12;
  const float high = height(most);
  if (label.laid().lines < 2) return;
  float width = most;
  while (width > most / 2 && height(width - step) <= high) width -= step;
  height(width);
}
