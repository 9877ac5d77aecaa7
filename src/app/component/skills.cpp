/*
 * Writes six abilities into a table of labels, each with what is added to it in brackets, and
 * shrinks all six alike until the widest fits.
 */
#include "app/component/skills.h"

#include <cmath>

#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"

using namespace stage;

namespace {
struct Font {
  float size = 0;  // as the layout has it
};
}  // namespace

void showSkills(Node& table, const Skills& has, const std::optional<Skills>& all) {
  const auto own = abilities(has), whole = abilities(all.value_or(has));
  std::array<std::string, 6> texts;
  float part = 1;  // all six in letters of one size
  for (size_t i = 0; i < own.size(); ++i) {
    const float more = whole[i] - own[i];
    // Differences that would round to 0.00 are left out; others carry their sign, as in "(+1.5)".
    const std::string extra = std::abs(more) < 0.005f ? "" : fmt::format("<g>({:+.6g})<=>", more);
    texts[i] = LANG("STAFF_DETAIL_", int(i) + 1, {{"num1", double(own[i])}, {"text1", extra}});
    const auto label = table.child<Label>("text" + std::to_string(i + 1));
    float& font = label->data<Font>().size;
    // Kept from the first call. Reading the label each time would start from letters already
    // shrunk, and they would never grow back.
    if (font == 0) font = label->font();
    // A label 120 wide with a text of 160 gives 0.75, and the smallest such part holds for all.
    part = std::min(part, label->size().w / measure(richRuns(texts[i], {.font = font})).w);
  }
  for (size_t i = 0; i < own.size(); ++i) {
    const auto label = table.child<Label>("text" + std::to_string(i + 1));
    label->setFont(label->data<Font>().size * part);
    setRich(*label, texts[i]);
  }
}
