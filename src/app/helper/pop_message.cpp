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

constexpr float font = 22, above_middle = 75;
constexpr size_t crowd = 4;    // more would cover what they speak of
constexpr float solid = 0.7f;  // the part of its background that doesn't melt away

// Its origin is the middle of the view, whichever way that stands. A window that is read there has a place "toasts_here" for the newest.
class Container final : public Node {
 public:
  Container() {
    setName("msg_container");
    setTag(1000);
  }
  void arrange() {
    const auto place = stage::running() ? stage::running()->seek("toasts_here") : Ref<Node>();
    setPosition(place ? place->toWorld(place->centre()) - Point{0, above_middle} : view().centre());
  }

 private:
  void onEnter() override {
    every(0.1f, [this] {
      if (!children().empty()) arrange();
    });
  }
};

struct Flying {
  bool start_move = false;
  std::string said = {};
};

Node& container() {
  auto found = overlay().find<Container>("msg_container");
  if (!found) overlay().add(found = make<Container>());
  found->arrange();
  return *found;
}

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

void fly(Node& toast) {
  toast.data<Flying>().start_move = true;
  toast.run(moveBy({0, view().size.h / 2 + 30}, 0.8f)
                .ease(easeIn(3))
                .with(scaleTo(0.01f, 0.8f).ease(easeIn(3)))
                .with(fadeOut(0.8f).ease(easeIn(2)))
                .then(removeSelf()));
}

// Clears the place for the next one. What says the same goes at once, and the oldest leave early if there are many.
void makeRoom(Node& all, std::string_view said, float high) {
  std::vector<Ref<Node>> standing;
  for (const auto& older : all.children())
    if (!older->data<Flying>().start_move) standing.push_back(older);
  if (!said.empty() && !standing.empty() && standing.back()->data<Flying>().said == said) return standing.back()->remove();
  // Each stands where it was made, or on top of the next: one step up is right for all of them.
  const float last = standing.empty() ? 0 : standing.back()->size().h;
  for (const auto& older : standing) older->run(moveBy({0, (last + high) / 2 + 1}, 0.1f));
  if (standing.size() >= crowd) fly(*standing.front());
}

void show(const Ref<Node>& content, std::string_view background, std::string_view said) {
  if (!hasPicture(background)) return;
  const auto toast = make<Sprite>();
  toast->keepSize(true);
  toast->setPicture(background);
  const Size own = toast->frame().size;
  toast->setSize({std::max(own.w, content->size().w / solid), std::max(own.h, content->size().h + 18)});
  content->setAnchor({0.5f, 0.5f});
  content->setPosition(toast->centre());
  toast->add(content);

  Node& all = container();
  const float half = content->size().w / 2, middle = all.position().x;
  toast->setPosition(std::clamp(0.f, half - middle, std::max(half, view().size.w - half) - middle), above_middle - helper::pop::lowered);
  makeRoom(all, said, toast->size().h);
  toast->data<Flying>().said = said;
  all.add(toast);

  content->setScale(0.6f);
  content->run(scaleTo(1, 0.2f).ease(backOut));
  toast->after(3.2f, [self = toast.get()] {
    if (!self->data<Flying>().start_move) fly(*self);
  });
}

}  // namespace

namespace helper::pop {

void message(std::string_view rich, std::string_view background) {
  upward::sound("warning");
  if (!rich.empty()) show(text(rich), background, rich);
}

void message(const Gain& gain) {
  upward::sound("warning");
  const auto item = csv::item(gain.item_id);
  const auto row = make<RichText>(LANG("REWARD_DES") + " ", RichLook{.font = font});
  const auto icon = logic::getItemIcon(gain.item_id);
  icon->setScale(34 / std::max(1.f, icon->size().h));
  row->pushNode(icon);
  row->pushText(" " + LANG("REWARD_ITEM", {{"tag", logic::getQualityRichTag(int(item->quality))},
                                           {"name", withoutTags(gain.name.empty() ? std::string_view(item->name) : gain.name)},
                                           {"num", mystring::grouped(gain.num)}}),
                RichLook{.font = font});
  show(row, "#ui/toast", "");  // the same gain twice is two gains
}

void clear() { overlay().clear(); }

}  // namespace helper::pop

AT_START(toasts) {
  upward::toast = [](std::string_view rich) { helper::pop::message(rich); };
  upward::showGain = [](int item, int64_t count) { helper::pop::message({item, count}); };
}
