// Toasts.
#include <algorithm>
#include <cmath>

#include "app/comm/markup.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/helper/icons.h"
#include "app/helper/keep_clear.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/system/popup_layer.h"
#include "app/system/top_window.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float font = 22, above_middle = 75;
constexpr size_t crowd = 4;    // more would cover what they speak of
constexpr float solid = 0.7f;  // the part of its background that doesn't melt away

struct Flying {
  bool start_move = false;
  std::string said = {};
};

std::vector<Weak<Node>> kept_clear;

bool seen(const Node& words) {
  const auto* window = topWindow();
  for (const Node* up = &words; up; up = up->parent())
    if (!up->visible() || (window && up->parent() == window->parent() && up->z() < window->z())) return false;
  return words.onStage();
}

// Where somebody reads.
std::vector<Rect> wordsOnScreen() {
  std::erase_if(kept_clear, [](const auto& words) { return !words; });
  std::vector<Rect> all;
  for (const auto& words : kept_clear)
    if (seen(*words.get())) all.push_back(words.get()->worldBox());
  return all;
}

// Its origin is the middle of the view, whichever way that stands. A window that is read there has a place "toasts_here" for the newest.
// Above or below what is read, if that is nearer than both would like.
class Container final : public Node {
 public:
  Container() {
    setName("msg_container");
    setTag(1000);
  }
  void arrange(bool at_once = true) {
    const auto place = stage::running() ? stage::running()->seek("toasts_here") : Ref<Node>();
    const Point home = place ? place->worldCentre() - Point{0, above_middle} : view().centre();
    const float way = wayOff(home) - aside_;
    aside_ += at_once ? way : way * 0.3f;
    setPosition(home + Point{0, aside_});
    stack();
    for (const auto& toast : children()) keepOnScreen(*toast);
  }
  void keepOnScreen(Node& toast) const {
    constexpr float rim = 8;
    const float half = toast.children().front()->size().w / 2 + rim, middle = position().x;
    toast.setPosition(std::clamp(0.f, half - middle, std::max(half, view().size.w - half) - middle), toast.position().y);
  }

 private:
  void onEnter() override {
    every(1 / 60.f, [this] {
      if (!children().empty()) arrange(false);
    });
  }

  // The newest stands where it was made, the others on top of it. One that flies off goes its way, behind those that it crosses.
  void stack() {
    constexpr float least = 10, part = 0.3f;  // of the way, in a frame
    std::vector<Node*> standing;
    float place = above_middle - helper::pop::lowered;
    for (size_t i = children().size(); i-- > 0;) {
      Node& toast = *children()[i];
      if (toast.data<Flying>().start_move) continue;
      if (!standing.empty()) place += (standing.back()->size().h + toast.size().h) / 2 + 1;
      const float way = place - toast.position().y, step = std::max(least, std::abs(way) * part);
      toast.setPosition(toast.position() + Point{0, std::clamp(way, -step, step)});
      standing.push_back(&toast);
    }
    for (const auto& toast : children())
      if (toast->data<Flying>().start_move)
        toast->setVisible(std::ranges::none_of(standing, [&](const Node* other) { return other->box().meets(toast->box()); }));
  }

  // How far up or down they hide no words.
  float wayOff(Point home) const {
    constexpr float apart = 6;
    constexpr float far = 1e6f;
    Point low{far, far}, high{-far, -far};
    for (const auto& toast : children()) {
      if (toast->data<Flying>().start_move) continue;
      const Point middle = home + toast->position(), half{toast->size().w * solid / 2, toast->size().h / 2};
      low = {std::min(low.x, middle.x - half.x), std::min(low.y, middle.y - half.y)};
      high = {std::max(high.x, middle.x + half.x), std::max(high.y, middle.y + half.y)};
    }
    const Rect all{low.x, low.y, high.x - low.x, high.y - low.y};
    if (all.empty()) return aside_;
    const auto words = wordsOnScreen();
    std::vector<float> ways{0};
    for (const Rect& one : words) ways.insert(ways.end(), {one.top() + apart - all.y, one.y - apart - all.top()});
    std::ranges::sort(ways, {}, [](float way) { return std::abs(way); });
    const auto free = std::ranges::find_if(ways, [&](float way) {
      const Rect there{all.x, all.y + way, all.w, all.h};
      return there.y >= 0 && there.top() <= view().size.h && std::ranges::none_of(words, [&](const Rect& one) { return one.meets(there); });
    });
    return free == ways.end() ? 0 : *free;
  }

  float aside_ = 0;
};

Container& container() {
  auto found = overlay().find<Container>("msg_container");
  if (!found) overlay().add(found = make<Container>());
  if (found->children().empty()) found->arrange();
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

// For the next one: what says the same goes at once, and the oldest leave early if there are many.
void makeRoom(Node& all, std::string_view said) {
  std::vector<Ref<Node>> standing;
  for (const auto& older : all.children())
    if (!older->data<Flying>().start_move) standing.push_back(older);
  if (!said.empty() && !standing.empty() && standing.back()->data<Flying>().said == said) return standing.back()->remove();
  if (standing.size() >= crowd) fly(*standing.front());
}

void show(const Ref<Node>& content, std::string_view background, std::string_view said, Node* with = nullptr) {
  if (!hasPicture(background)) return;
  const auto toast = make<Sprite>();
  toast->setPicture(background);
  const Size own = toast->frame().size;
  toast->setSize({std::max(own.w, content->size().w / solid), std::max(own.h, content->size().h + 18)});
  content->setAnchor({0.5f, 0.5f});
  content->setPosition(toast->centre());
  toast->add(content);

  Container& all = container();
  const bool first = all.children().empty();
  toast->setPosition(0, above_middle - helper::pop::lowered);
  all.keepOnScreen(*toast);
  makeRoom(all, said);
  toast->data<Flying>().said = said;
  all.add(toast);
  if (first) all.arrange();

  content->setScale(0.6f);
  content->run(scaleTo(1, 0.2f).ease(backOut));
  const auto leave = [self = toast.get()] {
    if (!self->data<Flying>().start_move) fly(*self);
  };
  toast->after(3.2f, leave);
  if (with)
    toast->every(0.1f, [leave, with = Weak<Node>(with)] {
      if (!with || !with.get()->onStage()) leave();
    });
}

}  // namespace

namespace helper::pop {

void keepClear(Node& words) { kept_clear.emplace_back(&words); }

void message(std::string_view rich, std::string_view background, Node* with) {
  upward::sound("warning");
  if (!rich.empty()) show(text(rich), background, rich, with);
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
