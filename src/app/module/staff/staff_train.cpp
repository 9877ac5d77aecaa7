// The second page of an employee's card: one ability is trained for money.
#include <algorithm>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/global.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/staff/staff_detail.h"
#include "app/module/staff/staff_sheet.h"
#include "app/module/staff/staff_tip.h"
#include "app/net/commands/staff.h"

using namespace stage;

namespace {

// One choice, train_id_, ties the page together: a tap on an ability sets it and calls show(),
// which draws it as pressed, and trainBegin sends it. Number of trainings and price are worked out
// from the employee at each use, so show() has to run again after the data changed. The answer to
// the training isn't handled in this class.
class TrainingPage final : public StaffPage {
 public:
  explicit TrainingPage(StaffDetail& card) : StaffPage(card, "staff/train_panel") {
    for (int ability = 1; ability <= 6; ++ability)
      button(ability)->onTouch([this, ability](Node&, const Touch& touch) {
        // Only the lifted finger chooses. The full redraw then sets the pressed state of all six
        // buttons, so that one alone stays down, also when the chosen one is tapped again.
        if (touch.phase != Touch::ended) return;
        train_id_ = ability;
        show();
      });
    layout_->child("btn_begin")->onTouch(app.commClickHandler([this] { trainBegin(); }));
    global->done("training.opened");
  }

  void show() override {
    const auto text = [&](std::string_view name, std::string_view words) { setRich(*layout_->child<Label>(name), words); };
    const auto row = csv::employee(EmployeeManager::kindOf(who().employee_id()));
    showPortrait(*layout_->child("Panel_1"), who());
    text("card_name", helper::logic::getQualityRichTag(who().quality(), true) + std::string(row->name) + " <g>Lv" + std::to_string(who().level()));
    text("txt_talent", talentOf(who()));
    text("txt_good", LANG("STAFF_DEAIL_GOOG_AT_TRAIN", {{"text", subjectsOf(who())}}));
    text("txt_times", LANG("STAFF_TRAIN_TIMES", {{"num", left()}}));
    text("btn_begin/need", "<*1>" + helper::mystring::grouped(price()));
    const auto values = abilities(who().attrs());
    for (int ability = 1; ability <= 6; ++ability) {
      const bool chosen = ability == train_id_;
      button(ability)->setPressed(chosen);
      // Abilities count from 1 as in the nodes' names, the values from 0.
      setRich(*button(ability)->child<Label>("txt"),
              LANG("STAFF_TRAIN_STAFF_VALUE", ability, {{"num1", double(values[size_t(ability) - 1])}, {"color", chosen ? "gb" : "bb"}}));
    }
  }

 private:
  Ref<Button> button(int ability) { return layout_->child<Button>("abilities/ability_" + std::to_string(ability)); }
  // Never below 0: 12 trainings of 10 allowed leave 0, which trainBegin takes as none left.
  int left() const { return std::max(0, who().train_times_max() - who().train_times()); }
  // Depends on the trainings already done, so it can change with each one.
  int64_t price() const { return EmployeeManager::trainingPrice(who().train_times()); }

  void trainBegin() {
    if (!train_id_) return helper::pop::message(LANG("STAFF_TRAIN_NO_TRAINTYPE"));
    // The first reason that applies is the one told. The lowest ability is compared, so this one
    // applies only when all six are full.
    if (std::ranges::min(abilities(who().attrs())) >= float(who().attr_max())) return helper::pop::message(LANG("STAFF_TRAIN_SIX_HAVE_MAX"));
    if (!left()) return helper::pop::message(LANG("STAFF_TRAIN_TIMES_OVER"));
    // Both values are copied: what is sent is what was chosen at the tap, even if spend() calls
    // this later and another ability has been picked since.
    const auto send = [id = who().id(), ability = train_id_] {
      app.net.send<EMPLOYEE_TRAIN>([=](auto& request) {
        request.set_id(id);
        request.set_value(ability);
      });
    };
    spend({{ITEM_MONEY, price()}}, send, {.lack = {.back = card_.reopen(), .pop_layer = 2}});
  }

  // 0 stands for no choice, and trainBegin refuses it with a message.
  int train_id_ = card_.onStage() ? 1 : 0;  // nothing is chosen where the card opens here
};

}  // namespace

std::unique_ptr<StaffPage> trainingPage(StaffDetail& card) { return std::make_unique<TrainingPage>(card); }
