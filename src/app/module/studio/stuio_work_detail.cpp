// Where the work on a game goes, and for which platform.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/module/studio/making.h"
#include "app/module/studio/older.h"
#include "stage/bars.h"

using namespace stage;

namespace {

constexpr std::array opens = {1, 3, 5, 10, 15};  // the player's level for each platform

// Works on its own copy of the plan: the sliders write to its focus, the arrows to its scope, and
// each change redraws what depends on it.
class StuioWorkDetail final : public PopupLayer {
 public:
  explicit StuioWorkDetail(const FocusPlan& plan) : PopupLayer("studio/StuioWorkDetail", {.mask_closable = true, .pop_layer = 2}), plan_(plan) {
    // Closing leads back to the choice of type, which in turn has the choice of subject behind it.
    back = doors::studioType.back(plan.studio, doors::studioSubject.back(plan.studio, {}), plan.subject, 0, 0);
    // The plan must name a subject and a type that are in the tables, since both rows are read
    // without a test.
    window_->child<Label>("theme")->setText(LANG("STUDIO_WORK_DETAIL_THEME", {{"name", csv::game_subject(plan.subject)->name}}));
    window_->child<Label>("type")->setText(LANG("STUDIO_WORK_DETAIL_TYPE", {{"name", csv::game_type(plan.type)->name}}));
    for (size_t area = 0; area < plan.focus.size(); ++area) {
      // Bars are numbered from 1 and areas from 0: bar1 belongs to focus[0].
      const auto slider = window_->child<Slider>("bar" + std::to_string(area + 1));
      slider->setPercent(float(plan.focus[area]));
      slider->onChange([this, area](Slider& self, Slider::Event) {
        // No area falls below 1: a slider at 0.6 is cut to 0 and raised to 1. So the sum handed to
        // shares can't become zero through the sliders.
        plan_.focus[area] = std::max(1, int(self.percent()));
        showAreas();
      });
    }
    showAreas();
    down_->onTouch(app.commClickHandler([this] { step(-1); }, ClientApp::each_tap));
    up_->onTouch(app.commClickHandler([this] { step(1); }, ClientApp::each_tap));
    // Moves nowhere, but brings the plan's platform into the range open at this level and draws
    // it.
    step(0);
    // No server tells yet what such a plan would cost.
    window_->child("btn_detail_ok")->onTouch(app.commClickHandler([] { helper::pop::message(LANG("STUDIO_WORK_DETAIL_WAIT")); }));
    helper::action::panelComeIn(*main_node);
  }

 private:
  void layoutRevise() override { showAreas(); }
  void showAreas() {
    // The shares are worked out from all areas together, so moving one slider means writing every
    // text again.
    const Focus parts = shares(plan_.focus);
    for (int area = 1; area <= int(parts.size()); ++area)
      setRich(*window_->child<Label>("txt" + std::to_string(area)),
              LANG("STUDIO_WORK_DETAIL", area, {{"tag", 9999990 + area}, {"num", parts[size_t(area) - 1]}}));
    showFocus(*window_->child("focus"), plan_.focus);
  }

  void step(int way) {
    // Counts the levels already reached: at level 7 these are 1, 3 and 5, so platforms 1 to 3 are
    // open. The lower limit of 1 keeps the clamp's upper bound from falling below its lower one.
    const int level = global->player.level(), most = std::max(1, int(std::ranges::count_if(opens, [=](int from) { return from <= level; })));
    plan_.scope = std::clamp(plan_.scope + way, 1, most);
    window_->child<Label>("lv")->setText(LANG("STUDIO_WORK_DETAIL_LV", plan_.scope));
    window_->child<Sprite>("lv_img")->setPicture(platformIcon(plan_.scope));
    down_->setVisible(plan_.scope > 1);
    up_->setVisible(plan_.scope < most);
  }

  FocusPlan plan_;
  Ref<Node> window_ = main_node->child("bg"), down_ = window_->child("lv_btn1"), up_ = window_->child("lv_btn2");
};
WINDOW(doors::stuioWorkDetail, StuioWorkDetail);

}  // namespace
