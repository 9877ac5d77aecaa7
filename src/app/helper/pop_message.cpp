// Toasts.
#include <algorithm>

#include "app/comm/markup.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/helper/icons.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float font = 22;
constexpr int start_move = 1;  // the tag of one that flies off

// Looked up by name at each call instead of being kept, so that after clear() has emptied the
// overlay the next toast simply gets a new container.
Node& container() {
  auto found = overlay().find("msg_container");
  if (!found) {
    overlay().add(found = make<Node>());
    found->setName("msg_container");
    found->setTag(1000);
  }
  return *found;
}

// A text of up to 84% of the view's width stays on one line. A wider one is centred and broken
// into even lines, which needs the rich source again and not just the finished label.
Ref<Node> text(std::string_view rich) {
  const Outline rim{COLOR_WHITE, rich.starts_with("<R>") ? 2.5f : 0};  // what the server refuses is red, which the dark band would swallow
  auto made = make<RichText>(rich, RichLook{.font = font, .outline = rim});
  made->setOutline(rim);
  const float most = view().size.w * 0.84f;
  if (made->size().w <= most) return made;
  made->setAlign(Align::middle);
  setEven(*made, rich, most);
  return made;
}

void show(const Ref<Node>& content, std::string_view background) {
  // Without its background picture there is no toast at all; the sound has been played by then.
  if (!hasPicture(background)) return;
  constexpr float solid = 0.7f;  // the part of its background that doesn't melt away
  const auto toast = make<Sprite>();
  toast->setPicture(background);
  const Size own = toast->frame().size;
  // Dividing by the solid part keeps the words off the faded ends: words 210 wide ask for a toast
  // of 300. The picture's own size is the least it gets.
  toast->setSize({std::max(own.w, content->size().w / solid), std::max(own.h, content->size().h + 18)});
  toast->setPosition(view().centre() + Point{0, 75});
  content->setAnchor({0.5f, 0.5f});
  content->setPosition(toast->centre());
  toast->add(content);

  // The last one goes on top of the new one, and those above it as far.
  Node& all = container();
  // Half of both heights and a gap of 1, as positions are centres: toasts 40 and 60 high give a
  // step of 51.
  const float step = all.children().empty() ? 0 : (all.children().back()->size().h + toast->size().h) / 2 + 1;
  // Those already flying off are left alone, or this move would mix with theirs. The new toast is
  // added after the loop and so isn't pushed itself.
  for (const auto& older : all.children())
    if (older->tag() != start_move) older->run(moveBy({0, step}, 0.1f));
  all.add(toast);
  // Stands for 3.2 seconds, then is tagged as leaving before it starts to rise, shrink and fade
  // for 0.8 seconds, and removes itself at the end.
  toast->run(wait(3.2f)
                 .then(call([self = toast.get()] { self->setTag(start_move); }))
                 .then(moveBy({0, view().size.h / 2 + 30}, 0.8f).ease(easeIn(3)).with(scaleTo(0.01f, 0.8f).ease(easeIn(3))).with(fadeOut(0.8f).ease(easeIn(2))))
                 .then(removeSelf()));
}

}  // namespace

namespace helper::pop {

// An empty text still sounds the warning but shows nothing.
void message(std::string_view rich, std::string_view background) {
  upward::sound("warning");
  if (!rich.empty()) show(text(rich), background);
}

void message(const Gain& gain) {
  upward::sound("warning");
  const auto item = csv::item(gain.item_id);
  const auto row = make<RichText>(LANG("REWARD_DES") + " ", RichLook{.font = font});
  const auto icon = logic::getItemIcon(gain.item_id);
  // Brings the icon to a height of 34, whatever its picture; the floor of 1 prevents a division by
  // zero.
  icon->setScale(34 / std::max(1.f, icon->size().h));
  row->pushNode(icon);
  // The quality's tag colours the name, so tags within the name are taken out first. A name given
  // with the gain goes before the one in the table.
  row->pushText(" " + LANG("REWARD_ITEM", {{"tag", logic::getQualityRichTag(int(item->quality))},
                                           {"name", withoutTags(gain.name.empty() ? std::string_view(item->name) : gain.name)},
                                           {"num", mystring::grouped(gain.num)}}),
                RichLook{.font = font});
  show(row, "#ui/toast");
}

// True means that the user has already been told, so the caller just stops. A width of exactly
// widest still passes.
bool tooLong(std::string_view text, int widest) {
  if (mystring::nameWidth(text) <= widest) return false;
  message(LANG("SET_NAME", {{"num", widest}}));
  return true;
}

void clear() { overlay().clear(); }

}  // namespace helper::pop

AT_START(toasts) {
  upward::toast = [](std::string_view rich) { helper::pop::message(rich); };
  upward::showGain = [](int item, int64_t count) { helper::pop::message({item, count}); };
}
