#include "app/component/even_lines.h"

#include <algorithm>

#include "app/component/rich_text.h"

using namespace stage;

// Chinese breaks anywhere, other words stay whole.
static float longestWord(std::string_view text, float size) {
  float most = 0;
  for (size_t at = 0, end; at < text.size(); at = end) {
    const auto letter = [&](size_t i) { return text[i] != ' ' && text[i] != '\n' && !(text[i] & 0x80); };
    for (end = at; end < text.size() && letter(end); ++end) {
    }
    if (end > at)
      most = std::max(most, measure(text.substr(at, end - at), size).w);
    else
      ++end;
  }
  return most;
}

void setEven(Label& label, std::string_view text, float most) {
  setRich(label, text);
  const auto runs = richRuns(text, {.font = label.font(), .color = label.textColor(), .width = most, .outline = label.outline()});
  const auto height = [&](float width) {
    label.setRuns(runs, width);
    return label.laid().size.h;
  };
  constexpr float step = 12;
  const float high = height(most), letters = label.written();
  if (label.laid().lines < 2) return void(height(0));  // as long as its words
  float width = most;
  const float least = std::max(most / 2, longestWord(label.text(), label.font()) + step);
  while (width > least && height(width - step) <= high && label.written() >= letters) width -= step;
  height(width);
}
