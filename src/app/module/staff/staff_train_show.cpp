// Plays out a training: two seconds of hard work, and what has come of it.
#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_train.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/module/staff/doors.h"
#include "stage/bars.h"

using namespace stage;

namespace {

// Shows the result of a lesson that is handed in complete; nothing is asked of the server. The
// constructor sets up figure, values and bar, and finish() swaps the work for the result. The
// bar's end, a tap on the panel and the first attempt to close all lead there, and over_ lets it
// happen once.
class StaffTrain final : public PopupLayer {
 public:
  explicit StaffTrain(const Lesson& lesson) : PopupLayer("staff/Staff_train", {.mask_closable = true, .pop_layer = 2}), lesson_(lesson) {
    back = lesson.back;
    const auto& who = global->employee.getEmployee(lesson.employee);
    // Without the employee the window still plays: no figure, values of 0, and the result at the
    // end.
    if (who) {
      const auto man = panel_->child("img_bg/man");
      const auto figure = helper::armature::createByName(csv::employee(EmployeeManager::kindOf(who->employee_id()))->action);
      figure->play("front_stand");
      figure->setScale(figure->scale().y * 2.6f);
      man->add(figure);
      has_ = abilities(who->attrs());
      most_ = float(who->attr_max());
    }
    // Clamped as in finish(), so picture and table row belong to the same project, 1 to 6.
    panel_->child<Sprite>("img_bg")->setPicture(fmt::format("ui/asset/train_bg_{}.jpg", std::clamp(lesson.project, 1, 6)));
    for (int ability = 1; ability <= 6; ++ability) showValue(ability, "");
    panel_->child<Bar>("bar")->run(percentTo(100, 2).then(call([this] { finish(); })));
    panel_->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase == Touch::ended) finish();  // who doesn't want to wait
    });
    helper::action::panelComeIn(*main_node);
  }

 private:
  // Closing during the work only skips to the result; closing after that removes the window.
  void onPopClose() override { over_ ? removePopSelf() : finish(); }
  void showValue(int ability, const std::string& gain) {
    const std::string n = std::to_string(ability), row = "values/row_" + n + "/";
    const float has = has_[size_t(ability) - 1];
    setRich(*panel_->child<Label>(row + "tex_" + n), LANG("STAFF_UP_TEX", ability, {{"num1", double(has)}}));
    // An ability that was full at the opening shows "MAX" in place of its gain.
    setRich(*panel_->child<Label>(row + "add" + n), has >= most_ ? "<r>MAX" : gain);
  }

  void finish() {
    // Later calls end here, so the result isn't put up twice, for instance by a tap after the bar
    // has run out.
    if (std::exchange(over_, true)) return;
    const bool learnt = lesson_.ability > 0;
    for (const char* part : {"bar", "txt_state"}) {
      // After an early tap the bar is still running, so it is stopped as well as hidden.
      panel_->child(part)->stop();
      panel_->child(part)->setVisible(false);
    }
    const auto say = panel_->child<Plaque>("panel_say");
    say->setVisible(true);
    setRich(say->label(),
            LANG(learnt ? "STAFF_TRAIN_HERO_SAY3" : "STAFF_TRAIN_HERO_SAY1") + "<|>" + LANG(learnt ? "STAFF_TRAIN_HERO_SAY4" : "STAFF_TRAIN_HERO_SAY2"));
    const auto project = csv::employee_train(std::clamp(lesson_.project, 1, 6));
    // An ability above 0 means success: ability 3 with a gain of 2 writes "+2" in row 3. Otherwise
    // the three abilities that the project trains each get "+0".
    if (learnt)
      showValue(std::clamp(lesson_.ability, 1, 6), fmt::format("<g>+{}", lesson_.gain));
    else
      for (const auto ability : {project->attr_type1, project->attr_type2, project->attr_type3}) showValue(int(ability), "<g>+0");
    helper::component::addAnimation(*panel_->child("img_bg"), learnt ? "peixunchenggong" : "peixunshibai", removeSelf());
  }

  Lesson lesson_;
  std::array<float, 6> has_{};
  // Higher than any likely ability, so that nothing counts as full when the employee wasn't found.
  float most_ = 1e6f;
  bool over_ = false;
  Ref<Node> panel_ = main_node->child("panel");
};
WINDOW(doors::lesson, StaffTrain);

}  // namespace
