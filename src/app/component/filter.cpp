#include "app/component/filter.h"

#include <algorithm>
#include <memory>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "stage/layout.h"

using namespace stage;

namespace {

using Rule = void (*)(Ticks& on, size_t tapped);

void flip(Ticks& on, size_t tapped) { on[tapped] = !on[tapped]; }
void flipOrAll(Ticks& on, size_t tapped) {
  if (tapped) on[tapped] = !on[tapped];
  if (!tapped || std::find(on.begin() + 1, on.end(), true) == on.end()) {
    on.assign(on.size(), false);
    on[0] = true;
  } else
    on[0] = false;
}

void build(Node& place, const std::vector<std::string>& captions, Ticks ticks, Rule rule, std::function<void(const Ticks&)> changed) {
  constexpr float high = 48;
  const size_t rows = std::max<size_t>(1, size_t(place.size().h / high)), columns = (captions.size() + rows - 1) / rows;
  const float wide = place.size().w / float(columns);
  const auto on = std::make_shared<Ticks>(std::move(ticks));
  on->resize(captions.size());
  place.clear();
  for (size_t i = 0; i < captions.size(); ++i) {
    const auto box = buildLayout({{"is", "tick_text"}, {"name", "box_" + std::to_string(i)}, {"size", {wide - 8, high}}});
    box->setPosition((float(i % columns) + 0.5f) * wide, place.size().h - (float(i / columns) + 0.5f) * high);
    setRich(*box->child<Label>("txt"), captions[i]);
    box->child<Button>("tick")->setPressed((*on)[i]);
    box->onTouch(app.tintClickHandler([&place, on, i, rule, changed] {
      rule(*on, i);
      for (size_t at = 0; at < on->size(); ++at) place.child<Button>("box_" + std::to_string(at) + "/tick")->setPressed((*on)[at]);
      if (changed) changed(*on);
    }));
    place.add(box);
  }
}

}  // namespace

void filterBy(Node& place, const std::vector<std::string>& captions, Ticks on, std::function<void(const Ticks&)> changed) {
  build(place, captions, std::move(on), flip, std::move(changed));
}
void filterOrAll(Node& place, const std::vector<std::string>& captions, std::function<void(const Ticks&)> changed) {
  build(place, captions, {true}, flipOrAll, std::move(changed));
}
