/*
 * Fills a message window and makes it as high as its texts. The constructor decides once whether
 * the title goes on the ribbon or among the texts; the ribbon's visibility keeps that decision for
 * layOut(), which runs again whenever the layout is revised. Texts are measured first, then the
 * window is sized, then they are placed from the top down.
 */
#include "app/component/alert.h"

#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"

using namespace stage;

namespace {

constexpr float low = 124, gap = 10, least = 230;  // what the buttons need; between two texts; the lowest window
constexpr float ribbon_room = 300;                 // a longer title stands among the texts

// As high as its text, and smaller if that is more than there is room for.
float fitted(Label& label, float most) {
  if (label.text().empty()) return 0;
  const float width = label.size().w;
  // Plenty of height before measuring, so that the height from an earlier layout does not bear on
  // the new one.
  label.setSize({width, 1000});
  const float high = std::min(label.laid().size.h, most);
  label.setSize({width, high});
  return high;
}

}  // namespace

Alert::Alert(const upward::Box& box) : Asking({.mask_closable = box.closable, .pop_layer = box.group}) {
  // A title with no other text stands in the window itself, however short it is.
  const bool head = !(box.subtitle + box.text).empty() && RichText(box.title, {.font = 28}).size().w <= ribbon_room;
  ribbon_->setVisible(head);
  if (head) {
    title_->setFont(28);
    title_->setTextColor({255, 255, 255});
    title_->setOutline({{140, 36, 32}, 2.5f});
    setRich(*title_, box.title);
  } else {
    setEven(*title_, box.title);
  }
  setEven(*subtitle_, box.subtitle);
  setEven(*text_, box.text);
  answers(*first_, box.first, true);
  upward::Choice second = box.second;
  // A second answer that does something but has no caption is called "CANCEL"; with neither, its
  // button goes.
  if (second.press && second.caption.empty()) second.caption = LANG("CANCEL");
  if (second.caption.empty()) {
    second_->remove();
    // Emptied as well as removed, since layOut() tells by it that the first button stands alone.
    second_ = {};
  } else {
    answers(*second_, second, true);
  }
  layOut();
}

void Alert::layOut() {
  const bool head = ribbon_->visible();
  const float room = view().size.h - 60 - low - 74;
  const float first = head ? 0 : fitted(*title_, room);
  // The subtitle gets at most half the room, and the text whatever the subtitle has left.
  const float second = fitted(*subtitle_, room / 2), third = fitted(*text_, room - second);
  float texts = 0;
  for (const float high : {first, second, third})
    if (high > 0) texts += high + gap;
  // `texts` holds one gap too many, after the last text. On a ribbon, texts of 40 and 100 make
  // 160, so the window is 124 + 150 + 66 = 340 high.
  const float top = head ? 66 : 44, high = std::max(least, low + texts - gap + top);
  window_->setSize({window_->size().w, high});
  // The upper edge of the block, centred between buttons and head. It matters when `least`
  // decides: a single text of 20 under a ribbon starts at 154, midway in the space from 124 to
  // 164.
  float y = low + (high - low - top + texts - gap) / 2;
  const float middle = window_->size().w / 2;
  const auto place = [&](Label& label, float tall) {
    label.setPosition(middle, y - tall / 2);
    if (tall > 0) y -= tall + gap;
  };
  if (head) {
    title_->fitText();
    ribbon_->setSize({std::max(220.f, title_->size().w + 112), 54});
    ribbon_->setPosition(middle, high - 20);
    title_->setPosition(middle, high - 18);
  } else {
    place(*title_, first);
  }
  place(*subtitle_, second);
  place(*text_, third);
  if (!second_) first_->setPosition(middle, first_->position().y);
}
