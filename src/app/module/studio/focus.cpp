/*
 * Turns four weights into percentages, and draws them as one strip of overlapping bars with lines
 * at the joints.
 */
#include <algorithm>
#include <numeric>

#include "app/module/studio/older.h"
#include "stage/bars.h"

using namespace stage;

// Division rounds down and the last part takes the rest: 1, 1, 1, 100 gives 1, 1, 1, 97. The sum
// must be above 0.
Focus shares(const Focus& focus) {
  const int sum = std::accumulate(focus.begin(), focus.end(), 0);
  Focus parts{};
  for (size_t area = 0; area < 3; ++area) parts[area] = std::max(1, focus[area] * 100 / sum);
  parts[3] = 100 - parts[0] - parts[1] - parts[2];
  return parts;
}

// Two bars grow from the left and two from the right, the shorter ones on top.
void showFocus(Node& strip, const Focus& focus) {
  const float sum = float(std::accumulate(focus.begin(), focus.end(), 0)), whole = strip.size().w;
  const auto fill = [&](const std::string& number, int part) {
    const float percent = 100 * float(part) / sum;
    strip.child<Bar>("progress" + number)->setPercent(percent);
    return whole * percent / 100;
  };
  const auto mark = [&](const char* line, float x) { strip.child(line)->setPosition({x, strip.size().h / 2}); };
  // For 10, 20, 30, 40 on a width of 200, the lines stand at 20, 60 and 120.
  fill("2", focus[0] + focus[1]);
  mark("line1", fill("1", focus[0]));
  mark("line3", whole - fill("3", focus[2] + focus[3]));
  mark("line4", whole - fill("4", focus[3]));
}
