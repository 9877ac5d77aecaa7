/*
 * Fills a node with a grid of tick boxes and reports the ticks after each tap. The states live in
 * one shared vector that the handlers of all boxes hold; a rule changes it, then every button is
 * set from it, and only then the caller hears. When the place turns, the grid is built again from
 * the current ticks, without a call to the caller.
 */
#include "app/component/filter.h"

#include <algorithm>
#include <memory>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

using Rule = void (*)(Ticks& on, size_t tapped);

void flip(Ticks& on, size_t tapped) { on[tapped] = !on[tapped]; }
// With three boxes, tapping 1 in {false, true, false} leaves none, so it becomes {true, false,
// false}; tapping 2 then gives {false, false, true}. Tapping the first box always ends with it
// alone ticked.
void flipOrAll(Ticks& on, size_t tapped) {
  if (tapped) on[tapped] = !on[tapped];
  if (!tapped || std::find(on.begin() + 1, on.end(), true) == on.end()) {
    on.assign(on.size(), false);
    on[0] = true;
  } else
    on[0] = false;
}

Ref<Node> tickBox(const std::string& caption, float wide, float high) {
  const auto box = buildLayout({{"is", "tick_text"}, {"at", {0, 0}}, {"size", {wide, high}}});
  setRich(*box->child<Label>("txt"), caption);
  return box;
}

// Boxes in a single row are as wide as their words ask for, and share what is left.
std::vector<float> widths(const std::vector<std::string>& captions, Size row) {
  std::vector<float> wide;
  float left = row.w;
  for (const auto& caption : captions) {
    const auto box = tickBox(caption, row.w, row.h);
    const auto& label = *box->child<Label>("txt");
    // The box was built as wide as the row, so taking off the label's width leaves its fixed
    // parts, to which the width of the laid out words is added.
    wide.push_back(box->size().w - label.size().w + label.laid().size.w);
    left -= wide.back();
  }
  // In a row of 300, boxes asking for 80 and 100 get 60 more each. If the words need more than the
  // row, left is negative and every box gives up the same amount.
  for (float& one : wide) one += left / float(wide.size());
  return wide;
}

void build(Node& place, const std::vector<std::string>& captions, Ticks ticks, Rule rule, std::function<void(const Ticks&)> changed) {
  constexpr float high = 48;
  // Columns are rounded up so that all captions find a place: five in a height of 100 make two
  // rows of three columns.
  const size_t rows = std::max<size_t>(1, size_t(place.size().h / high)), columns = (captions.size() + rows - 1) / rows;
  const auto wide = rows == 1 ? widths(captions, {place.size().w, high}) : std::vector<float>(columns, place.size().w / float(columns));
  const auto on = std::make_shared<Ticks>(std::move(ticks));
  // Missing ticks become false, which is why filterOrAll can pass a single true for any number of
  // captions.
  on->resize(captions.size());
  place.clear();
  float x = 0;
  for (size_t i = 0; i < captions.size(); ++i) {
    if (i % columns == 0) x = 0;
    const auto box = tickBox(captions[i], wide[i % columns] - 8, high);
    box->setName("box_" + std::to_string(i));
    // Rows count from the top: in a height of 96 their middles are at 72 and 24.
    box->setPosition(x + wide[i % columns] / 2, place.size().h - (float(i / columns) + 0.5f) * high);
    x += wide[i % columns];
    box->child<Button>("tick")->setPressed((*on)[i]);
    box->onTouch(app.tintClickHandler([&place, on, i, rule, changed] {
      rule(*on, i);
      for (size_t at = 0; at < on->size(); ++at) place.child<Button>("box_" + std::to_string(at) + "/tick")->setPressed((*on)[at]);
      if (changed) changed(*on);
    }));
    place.add(box);
  }
  watch(place, turned, [&place, captions, on, rule, changed] { build(place, captions, *on, rule, changed); });  // it has another shape then
}

}  // namespace

void filterBy(Node& place, const std::vector<std::string>& captions, Ticks on, std::function<void(const Ticks&)> changed) {
  build(place, captions, std::move(on), flip, std::move(changed));
}
void filterOrAll(Node& place, const std::vector<std::string>& captions, std::function<void(const Ticks&)> changed) {
  build(place, captions, {true}, flipOrAll, std::move(changed));
}
