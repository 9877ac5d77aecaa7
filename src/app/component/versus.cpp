/*
 * Moves both numbers and the bar to a new score: each label counts up or down from the points it
 * was last given, which it keeps itself, and a new call stops the runs before by their tags.
 */
#include "app/component/versus.h"

#include <algorithm>

#include "app/helper/action.h"
#include "app/helper/mystring.h"

using namespace stage;

namespace {
struct Score {
  int64_t points = 0;
};

void count(Node& label, int64_t points, float seconds) {
  int64_t& shown = label.data<Score>().points;
  const int64_t before = std::exchange(shown, points);
  constexpr int tag = 1;
  label.stop(tag);
  label.run(tween(seconds, [=](Node& node, float part) {
              static_cast<Label&>(node).setText(helper::mystring::grouped(before + int64_t(double(points - before) * double(part))));
            }).tagged(tag));
}
}  // namespace

void showVersus(Node& versus, int64_t left, int64_t right, float seconds) {
  count(*versus.child<Label>("num_left"), left, seconds);
  count(*versus.child<Label>("num_right"), right, seconds);
  // Summed as doubles, so two huge scores can't overflow; a negative side counts as 0. 30 against
  // 10 gives 75, and 50 when neither has any.
  const double all = double(std::max<int64_t>(0, left)) + double(std::max<int64_t>(0, right));
  const auto bar = versus.child<Bar>("bar");
  constexpr int tag = 2;
  bar->stop(tag);
  bar->run(percentTo(all > 0 ? float(100 * double(std::max<int64_t>(0, left)) / all) : 50, seconds).ease(easeOut()).tagged(tag));
}
