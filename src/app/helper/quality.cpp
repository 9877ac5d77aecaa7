/*
 * Turns a quality into what is seen of it: a markup tag for the name and a frame picture for the
 * background. The four background functions share frameOf, so a quality has the same frame whether
 * a sprite is changed or created.
 */
#include "app/helper/quality.h"

#include <algorithm>

#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/game.h"

using namespace stage;

namespace helper::logic {

namespace {

// A quality that QUALITY_INDEX doesn't list gets the frame of 0, as in "#quality/card_0", so a
// missing picture is never asked for by number.
std::string frameOf(std::string_view kind, int quality) {
  const bool known = std::ranges::find(QUALITY_INDEX, quality) != QUALITY_INDEX.end();
  return "#quality/" + std::string(kind) + "_" + std::to_string(known ? quality : 0);
}
Ref<Sprite> create(std::string_view kind, int quality) {
  auto frame = make<Sprite>(frameOf(kind, quality));
  frame->cascadeColor(true);
  return frame;
}

}  // namespace

std::string getQualityRichTag(int quality, bool brackets) {
  const std::string tag(QUALITY_RICH_TAG(quality));
  return brackets ? "<" + tag + ">" : tag;
}

// The name loses its own tags, so the quality's colour holds throughout. Level 12 with smaller 4
// adds " <g-4>Lv12"; a negative smaller counts as 0.
void setQualityName(Label& label, std::string_view name, int quality, std::optional<int> level, int smaller) {
  std::string text = getQualityRichTag(quality, true) + withoutTags(name);
  if (level) text += " <g-" + std::to_string(std::max(0, smaller)) + ">Lv" + std::to_string(*level);
  setRich(label, text);
}

void changeQualityBg(Sprite& frame, int quality) { frame.setPicture(frameOf("item", quality)); }
void changeStaffQualityBg(Sprite& frame, int quality) { frame.setPicture(frameOf("card", quality)); }
Ref<Sprite> createQualityBg(int quality) { return create("item", quality); }
Ref<Sprite> createStaffQualityBg(int quality) { return create("card", quality); }

}  // namespace helper::logic
