// Great words and numbers in the middle of the screen.
#include "app/component/rich_text.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/pop.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr std::string_view group = "_power_group_";
// Far enough back that the very first call counts as a new series, even when the clock has just
// started at 0.
double last = -10;
int row = 0;

void shine(Node& parent, std::string_view name, Point scale, Point at = {}) {
  const auto light = helper::animation::createByName(name);
  light->setPosition(at);
  light->setScale(scale);
  parent.add(light);
}

}  // namespace

namespace helper::pop {

void power(std::string_view text, int64_t from, int64_t to, bool grouped) {
  // Calls less than 2 seconds apart form a series, each 39 lower than the one before: 0, 39, 78. A
  // longer pause starts at the top again.
  row = now() - last < 2 ? row + 1 : 0;
  last = now();
  upward::sound("number_tick");
  const bool rose = to >= from;
  const int64_t change = rose ? to - from : from - to;
  const auto words = make<RichText>(std::string(text) + " ", RichLook{.font = 36, .outline = {COLOR_STROKE, 2.5f}});
  const auto number = make<Label>("", 40.f, rose ? COLOR_YELLOW : COLOR_WHITE_GREEN);
  number->setOutline({COLOR_STROKE, 2.5f});
  const std::string sign = rose ? "+" : "-";
  // The final number is set first, only to be measured; the count from 0 starts further down.
  // Otherwise the ground would be laid out for an empty label.
  number->setText(sign + std::to_string(change));
  const float width = words->size().w + number->size().w;
  const auto ground = make<Sprite>("#ui/toast");
  ground->setSize({width / 0.7f, 62});
  // Words and number are centred as one. With words of 100 and a number of 60 the words are
  // centred 30 left of the middle, and both meet 20 right of it.
  words->setPosition(ground->centre() - Point{number->size().w / 2, 0});
  number->setAnchor({0, 0.5f});
  number->setPosition(ground->centre().x + width / 2 - number->size().w, ground->centre().y);
  ground->add(words);
  ground->add(number);
  action::rollNum(*number, 0, change, {.time = 2, .prefix = sign});
  if (grouped) ground->setName(group);
  ground->setPosition(view().centre() - Point{0, float(row) * 39});
  ground->run(moveBy({0, view().size.h / 2 - 100}, 1).ease(easeOut()).then(wait(1.5f)).then(fadeOut(0.3f)).then(removeSelf()));
  overlay().add(ground);
}

void powerClearGroup() {
  // A copy of the list, since removing a child changes the overlay's own while the loop runs.
  const auto all = overlay().children();
  for (const auto& child : all)
    if (child->name() == group) child->remove();
  // The next number starts a new series, however soon it comes.
  row = 0;
  last = -10;
}

void success(std::string_view word) {
  const auto all = make<Node>();
  all->setPosition(view().centre());
  const auto text = make<Label>(word, 72.f, COLOR_YELLOW);
  text->setOutline({{143, 74, 8}, 5});
  shine(*all, "word_effect_back", {2.4f, 2.4f});
  shine(*all, "word_effect_middle", {2, 2});
  all->add(text);
  action::scalePop(*text);
  // The same light twice, mirrored by a negative width and moved 20 to either side.
  for (const float side : {-1.f, 1.f}) shine(*all, "word_effect_front", {side * 1.6f, 1.6f}, {side * 20, 0});
  all->run(wait(1.6f).then(fadeOut(0.3f)).then(removeSelf()));
  overlay().add(all);
}

}  // namespace helper::pop
