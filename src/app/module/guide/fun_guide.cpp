// An arrow with a line of text, at the button or the person that has something new to teach. It goes at the next touch.
#include <algorithm>
#include <cmath>
#include <utility>

#include "app/app.h"
#include "app/component/map_view.h"
#include "app/component/rich_text.h"
#include "app/csv/csv.h"
#include "app/csv/tables/ceo.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_function.h"
#include "app/global/ceo.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/go_to.h"
#include "app/helper/keep_clear.h"
#include "app/module/guide/room.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr int visitors = 6;  // the kind of lesson that is announced at a visitor
constexpr float rim = 8;     // points at the sides
constexpr float finger = 72;
constexpr float calm = 0.3f;  // of their way, in a frame
constexpr const char* lobby = "studio_1000";

struct Shape {
  const char* layout;
  Point way;  // of the arrow, there and back
};
constexpr Shape shapes[] = {{"guide/FunGuide", {0, 10}}, {"guide/FunGuide_2", {0, -10}}, {"guide/FunGuide_4", {-10, 0}}, {"guide/FunGuide_3", {10, 0}}};

bool covered() {
  const auto covers = [](const Ref<Node>& child) { return child->name() == "DialogLayer" || dynamic_cast<const PopupLayer*>(child.get()); };
  return std::ranges::any_of(stage::running()->children(), covers);
}

// Nobody sees an arrow, or where the map goes, below an open window, or while the secretary speaks. It comes afterwards.
class Later final : public Node {
 public:
  Later() { setName("next_lesson"); }

 private:
  void onEnter() override {
    every(0.2f, [this] {
      if (covered() || global->guide.slg_getGuideStep()) return;
      const Ref<Node> self(this);
      remove();
      global->guide.checkFunGuide();
    });
  }
};

MapView* mapIn(Node& node) {
  if (auto* map = dynamic_cast<MapView*>(&node)) return map;
  for (const auto& child : node.children())
    if (auto* map = mapIn(*child)) return map;
  return nullptr;
}

bool looksElsewhere() {
  const auto* map = mapIn(*stage::running());
  return map && map->leads();
}

class FunGuide final : public Node {
 public:
  FunGuide(const csv::GuideFunction& row, Node& target, const Shape& shape) : target_(&target), in_menu_(row.open_menu > 0) {
    setName("fun_guide_node");
    const auto offset = csv::numbers(row.pos);
    if (offset.size() == 2) offset_ = {float(offset[0]), float(offset[1])};
    const auto bubble = app.loadJson(nullptr, shape.layout);
    add(bubble);
    bubble->setPosition(0, 0);
    words_ = bubble->child("img_bg");
    home_ = shown_ = words_->position();
    setRich(bubble->child<Plaque>("img_bg")->label(), row.text);
    words_->setSize(words_->size());  // as wide as its text at once
    arrow_ = bubble->child("arrow")->box();
    bubble->child("arrow")->run(moveBy(shape.way, 0.5f).then(moveBy(shape.way * -1, 0.5f)).forever());
    const auto meant = make<Node>();  // who stands there, and the arrow
    meant->setAnchor({0.5f, 0.5f});
    meant->setSize({std::max(finger, 2 * std::abs(offset_.x)), std::max(finger, 2 * std::abs(offset_.y))});
    meant->setPosition(offset_ * -1);
    add(meant);
    for (Node* read : {words_.get(), meant.get()}) helper::pop::keepClear(*read);
    watch(*this, touches, [this, born = now()](const Touch& touch) {
      constexpr double seen = 1;  // by then
      if (touch.phase == Touch::began) meant_ = now() - born > seen;
      if (touch.phase == Touch::ended && meant_ && !covered()) global->guide.deleteTouchLayer();
    });
    keepUp();
  }

 private:
  void onEnter() override {
    every(1 / 60.f, [this] { keepUp(); });
  }
  // A plot's middle, and over a house's name.
  Point at(const Node& target) const {
    constexpr float tip = 26;
    const Size all = target.size();
    const Point middle =
        target.toWorld(target.name() == "img_floor" ? Point{all.w / 2, all.h / 2} : Point{target.anchor().x * all.w, target.anchor().y * all.h});
    const auto name = signs_ ? signs_->seek("title_name") : Ref<Node>();
    if (!name || !name->visible()) return middle + offset_;
    return {name->worldCentre().x, std::max(middle.y + offset_.y, name->worldBox().top() + tip)};
  }
  void keepUp() {
    const auto* target = target_.get();
    const Rect screen{0, 0, view().size.w, view().size.h};
    if (in_menu_ && target && target->onStage()) {  // once that is folded, its button calls
      const bool open = screen.holds(target->worldCentre());
      if (std::exchange(unfolded_, open) && !open) {
        setVisible(false);
        global->guide.deleteTouchLayer();
      }
    }
    if (target && target->onStage()) setPosition(at(*target));
    if (!in_menu_) setVisible(screen.holds(position()));  // the map may be moved away from whoever is meant
    if (now() >= look_at_) seekRoom();
    shown_ = shown_ + (aside_ - shown_) * calm;
    words_->setPosition(within(shown_));
  }
  // As far as it has to be, they stand beside where they belong.
  Point within(Point at) const {
    const Size all = view().size, size = words_->size();
    const Point low = position() + at - Point{words_->anchor().x * size.w, words_->anchor().y * size.h};
    const auto inside = [](float from, float wide, float most) { return std::clamp(from, rim, std::max(rim, most - rim - wide)) - from; };
    return at + Point{inside(low.x, size.w, all.w), inside(low.y, size.h, all.h)};
  }
  // The place nearest to the arrow where they hide nothing that is read or tapped: behind it, beside it, or else before it.
  void seekRoom() {
    constexpr float air = 6, step = 12, furthest = 240, sideways = 0.2f, before = 60, again = 0.3f;
    look_at_ = now() + again;
    const Room room(*stage::running(), nullptr);
    const Rect arrow{position().x + arrow_.x, position().y + arrow_.y, arrow_.w, arrow_.h};
    const auto boxAt = [&](Point at) {
      const Size size = words_->size();
      const Point low = position() + within(at) - Point{words_->anchor().x * size.w, words_->anchor().y * size.h};
      return Rect{low.x - air, low.y - air, size.w + 2 * air, size.h + 2 * air};
    };
    const auto apart = [middle = arrow.middle()](const Rect& box) {
      return distance(middle, {std::clamp(middle.x, box.x, box.right()), std::clamp(middle.y, box.y, box.top())});
    };
    const float back = distance(home_, {});
    const Point way = home_ * (1 / std::max(1.f, back)), side{way.y, way.x};
    const Point beyond = home_ * -1 - offset_ * 2;
    float least = INFINITY;
    Point best = home_;
    for (const auto& [from, cost] : {std::pair(home_, 0.f), {beyond, before}})
      for (float away = cost > 0 ? 0 : -back; away <= furthest; away += step)
        for (float along = -furthest; along <= furthest; along += step) {
          const Point at = from + way * (cost > 0 ? -away : away) + side * along;
          const Rect box = boxAt(at);
          const float far = apart(box) + std::abs(along) * sideways + cost;
          if (far >= least || box.meets(arrow) || !room.free(box)) continue;
          least = far;
          best = at;
        }
    aside_ = best;
  }
  Weak<Node> target_;
  Point offset_, home_, aside_, shown_;  // the words: where they belong, where there is room for them, and where they are on their way
  Rect arrow_;                           // at rest
  double look_at_ = 0;
  Ref<Node> words_;                                                     // stay on the screen, wherever the arrow points
  Ref<Node> signs_ = searchNodeGuide("over_" + target_.get()->name());  // of a house
  bool meant_ = false;                                                  // the finger that is down
  const bool in_menu_;
  bool unfolded_ = false;
};

Ref<Node> targetOf(const csv::GuideFunction& row) {
  if (csv::guide(row.guide_id)->type == visitors) return waitingVisitor(row.guide_id == FunGuideType::FriendHelp);
  if (row.guide_id == FunGuideType::PapaMission) return searchNodeGuide("papa_npc", lobby);
  if (row.guide_id == FunGuideType::Scop)
    return searchNodeGuide("npcStaff" + std::string(csv::ceo(std::max(1, global->ceo.getCeoInfor().ceo_id()))->action), lobby);
  if (row.guide_id == FunGuideType::WorldMission) return searchNodeGuide("globe_sign");
  const auto button = searchNodeGuide(row.node_name, row.parent_name);
  constexpr float far_outside = -250;  // where buttons wait that the hub has only while the phone lies; else its window "More" has them
  const bool waits = button && row.open_menu <= 0 && button->position().x < far_outside && button->position().y < far_outside;
  return waits ? searchNodeGuide("img_left") : button;
}

// Somebody who walks about in another corner of the map, or so near the buttons above that there is no room for words.
void bringIntoView(Node& target) {
  const Point at = target.worldCentre();
  const Size all = view().size;
  if (Rect{all.w * 0.2f, all.h * 0.2f, all.w * 0.6f, all.h * 0.45f}.holds(at)) return;
  for (Node* up = target.parent(); up; up = up->parent())
    if (auto* map = dynamic_cast<MapView*>(up)) return map->scrollToCenter(map->map().toLocal(at));
}

bool announce(const csv::GuideFunction& row) {
  const auto later = [] {
    if (!running()->find("next_lesson")) running()->add(make<Later>());
    return false;
  };
  const bool visitor = csv::guide(row.guide_id)->type == visitors;
  if (covered() || looksElsewhere()) return later();
  if (row.open_menu > 0) helper::logic::openBtnMore();
  const auto target = targetOf(row);
  if (!target || row.direct < 1 || row.direct > int(std::size(shapes))) return false;
  if (visitor && target->data<StaffWalk>().state_move) return later();  // he still looks for a seat
  global->guide.deleteTouchLayer(true);
  bringIntoView(*target);
  const auto arrow = make<FunGuide>(row, *target, shapes[row.direct - 1]);
  arrow->setTag(visitor);  // goes when the visitor does
  running()->add(arrow, 101);
  return true;
}

}  // namespace

AT_START(fun_guide) { guide_look.announce = announce; }
