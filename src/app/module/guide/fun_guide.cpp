// An arrow with a line of text, at the button or the person that has something new to teach. It goes at the next touch.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/csv/csv.h"
#include "app/global/ceo.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/go_to.h"
#include "app/system/upward.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr int visitors = 6;  // the kind of lesson that is announced at a visitor
constexpr const char* lobby = "studio_1000";

struct Shape {
  const char* layout;
  Point way;  // of the arrow, there and back
};
constexpr Shape shapes[] = {{"guide/FunGuide", {0, 10}}, {"guide/FunGuide_2", {0, -10}}, {"guide/FunGuide_4", {-10, 0}}, {"guide/FunGuide_3", {10, 0}}};

class FunGuide final : public Node {
 public:
  FunGuide(const csv::GuideFunction& row, Node& target, const Shape& shape) : target_(&target) {
    setName("fun_guide_node");
    const auto offset = csv::numbers(row.pos);
    if (offset.size() == 2) offset_ = {float(offset[0]), float(offset[1])};
    const auto bubble = app.loadJson(nullptr, shape.layout);
    add(bubble);
    bubble->setPosition(0, 0);
    setRich(bubble->child<Plaque>("img_bg")->label(), row.text);
    bubble->child("arrow")->run(moveBy(shape.way, 0.5f).then(moveBy(shape.way * -1, 0.5f)).forever());
    keepUp();
  }

 private:
  void onEnter() override {
    every(1 / 60.f, [this] { keepUp(); });
    watch_ = touches.add([](const Touch& touch) {
      if (touch.phase == Touch::ended) global->guide.deleteTouchLayer();
    });
  }
  void onExit() override { touches.remove(watch_); }
  void keepUp() {
    const auto* target = target_.get();
    if (target && target->onStage()) setPosition(target->toWorld({target->anchor().x * target->size().w, target->anchor().y * target->size().h}) + offset_);
  }
  Weak<Node> target_;
  Point offset_;
  int watch_ = 0;
};

Ref<Node> targetOf(const csv::GuideFunction& row) {
  if (csv::guide(row.guide_id)->type == visitors) return waitingVisitor(row.guide_id == FunGuideType::FriendHelp);
  if (row.guide_id == FunGuideType::PapaMission) return searchNodeGuide("papa_npc", lobby);
  if (row.guide_id == FunGuideType::Scop)
    return searchNodeGuide("npcStaff" + std::string(csv::ceo(std::max(1, global->ceo.getCeoInfor().ceo_id()))->action), lobby);
  return searchNodeGuide(row.node_name, row.parent_name);
}

bool announce(const csv::GuideFunction& row) {
  if (row.open_menu > 0) helper::logic::openBtnMore();
  const auto target = targetOf(row);
  if (!target || row.direct < 1 || row.direct > int(std::size(shapes))) return false;
  global->guide.deleteTouchLayer(true);
  const auto arrow = make<FunGuide>(row, *target, shapes[row.direct - 1]);
  arrow->setTag(csv::guide(row.guide_id)->type == visitors);  // goes when the visitor does
  running()->add(arrow, 101);
  return true;
}

}  // namespace

AT_START(fun_guide) { guide_look.announce = announce; }
