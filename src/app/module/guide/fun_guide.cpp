// An arrow with a line of text, at the button or the person that has something new to teach. It goes at the next touch.
#include <algorithm>

#include "app/app.h"
#include "app/component/map_view.h"
#include "app/component/rich_text.h"
#include "app/csv/csv.h"
#include "app/csv/tables/ceo.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_function.h"
#include "app/global/ceo.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/go_to.h"
#include "app/module/zone/main_zone.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr int visitors = 6;  // the kind of lesson that is announced at a visitor
constexpr float rim = 8;     // points at the sides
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

class FunGuide final : public Node {
 public:
  FunGuide(const csv::GuideFunction& row, Node& target, const Shape& shape) : target_(&target) {
    setName("fun_guide_node");
    const auto offset = csv::numbers(row.pos);
    if (offset.size() == 2) offset_ = {float(offset[0]), float(offset[1])};
    const auto bubble = app.loadJson(nullptr, shape.layout);
    add(bubble);
    bubble->setPosition(0, 0);
    words_ = bubble->child("img_bg");
    home_ = words_->position();
    setRich(bubble->child<Plaque>("img_bg")->label(), row.text);
    words_->setSize(words_->size());  // as wide as its text at once
    bubble->child("arrow")->run(moveBy(shape.way, 0.5f).then(moveBy(shape.way * -1, 0.5f)).forever());
    watch(*this, touches, [this](const Touch& touch) {
      if (touch.phase == Touch::began) touched_ = visible();  // after a turn its button may be elsewhere
      if (touch.phase == Touch::ended && touched_) global->guide.deleteTouchLayer();
    });
    keepUp();
  }

 private:
  void onEnter() override {
    every(1 / 60.f, [this] { keepUp(); });
  }
  void keepUp() {
    const auto* target = target_.get();
    if (target && target->onStage()) setPosition(target->toWorld({target->anchor().x * target->size().w, target->anchor().y * target->size().h}) + offset_);
    const Size all = view().size;
    setVisible(Rect{0, 0, all.w, all.h}.holds(position()));  // the map may be moved away from whoever is meant
    const float wide = words_->size().w, left = position().x + home_.x - wide * words_->anchor().x;
    words_->setPosition(home_ + Point{std::clamp(left, rim, std::max(rim, all.w - rim - wide)) - left, 0});
  }
  Weak<Node> target_;
  Point offset_, home_;
  Ref<Node> words_;       // stay on the screen, wherever the arrow points
  bool touched_ = false;  // a finger that was down before means nothing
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

// Those who wait somewhere on the map are looked for, and so are houses outside the screen.
void bringIntoView(int guide, Node& target, bool seen) {
  const bool waits = guide == FunGuideType::Scop || guide == FunGuideType::PapaMission || guide == FunGuideType::WorldMission;
  if (!waits && (seen || csv::guide(guide)->type == visitors)) return;
  for (Node* up = target.parent(); up; up = up->parent())
    if (auto* map = dynamic_cast<MapView*>(up)) return map->scrollToCenter(map->map().toLocal(target.worldCentre()));
}

bool announce(const csv::GuideFunction& row) {
  const auto district = running()->find<MainZone>("MainZone");
  if (district && district->friendId() > 0) return false;  // nobody learns at a friend's
  if (covered()) {
    if (!running()->find("next_lesson")) running()->add(make<Later>());
    return false;
  }
  helper::logic::openBtnMore(row.open_menu > 0);
  const auto target = targetOf(row);
  if (!target || row.direct < 1 || row.direct > int(std::size(shapes))) return false;
  global->guide.deleteTouchLayer(true);
  const auto arrow = make<FunGuide>(row, *target, shapes[row.direct - 1]);
  bringIntoView(int(row.guide_id), *target, arrow->visible());
  arrow->setTag(csv::guide(row.guide_id)->type == visitors);  // goes when the visitor does
  running()->add(arrow, 101);
  return true;
}

}  // namespace

AT_START(fun_guide) { guide_look.announce = announce; }
