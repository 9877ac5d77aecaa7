// The third page of an employee's card: he goes back to school. Some abilities rise there, others fall, and only what is kept counts.
#include <algorithm>
#include <cmath>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_culture.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/staff/staff_detail.h"
#include "app/net/commands/staff.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

// Studying and keeping are two requests. developBtn pays for a course; the changes it brought are
// read from cul_temp_attrs, and an entry in global->employee.learnt marks them as not yet kept.
// show() draws both the present abilities and these changes, and saveBtn asks the server to keep
// them. unsaved() and forget() let the card ask about such changes and drop them.
class StudyPage final : public StaffPage {
 public:
  explicit StudyPage(StaffDetail& card) : StaffPage(card, "staff/urther_study_panel") {
    study_->onTouch(app.commClickHandler([this] { developBtn(); }));
    global->done("study.opened");
    layout_->child("btn_save")->onTouch(app.commClickHandler([this] { saveBtn(); }));
    listen<EMPLOYEE_CULTURE_SAVE>(
        [this](const auto& learnt) {
          // The answer may be about somebody else than the one on the card, so the ids are
          // compared first.
          if (learnt.id() == who().id()) helper::component::addAnimation(*layout_->child("man"), "pei_yang", removeSelf(), {}, 5);
        },
        quietly);
  }

  void show() override {
    const auto row = csv::employee(EmployeeManager::kindOf(who().employee_id()));
    setRich(*layout_->child<Label>("card_name"), helper::logic::getQualityRichTag(who().quality(), true) + std::string(row->name));
    showFigure(row->action);
    const auto has = abilities(who().attrs()), changes = abilities(who().cul_temp_attrs());
    const float most = float(who().attr_max());
    for (size_t i = 0; i < has.size(); ++i) showAbility(int(i) + 1, has[i], changes[i], has[i] >= most);
    // The lowest ability decides: studying is greyed only when no ability has room left. One full
    // ability among others is just marked in its own row.
    gray(*study_, std::ranges::min(has) >= most, std::ranges::min(has) < most);
    gray(*layout_->child("btn_save"), !learnt());
    // Rows are numbered from 1 by the course to come: after three courses row 4 gives item and
    // price. Past the last row there is none, and "MAX" stands in place of the price.
    const auto study = csv::employee_culture(int64_t(who().cul_times()) + 1);
    setRich(*study_->child<Label>("need"),
            study ? fmt::format("<*{}>", study->item_id) +
                        LANG("STAFF_DEVELOP_NEED", {{"num1", helper::mystring::grouped(global->item.getItemNum(study->item_id))}, {"num2", study->consume}})
                  : "MAX");
  }

  bool unsaved() const override { return learnt(); }
  // Only the local mark goes; nothing is sent to the server.
  void forget() override { global->employee.learnt.erase(who().id()); }

 private:
  bool learnt() const { return global->employee.learnt.contains(who().id()); }

  void showFigure(std::string_view action) {
    const auto place = layout_->child("man");
    // show() can run again for the same person. The name of the figure shown is kept at its node,
    // so an unchanged figure isn't built anew and its movement doesn't start over.
    if (place->data<std::string>() == action) return;
    place->data<std::string>() = action;
    place->clear();
    const auto figure = helper::armature::createByName(action);
    figure->play("front_stand");
    // Multiplies the scale the figure came with, rather than replacing it.
    figure->setScale(figure->scale().y * 3);
    figure->setPosition(place->size().w / 2, 0);
    place->add(figure);
  }

  void showAbility(int number, float has, float change, bool full) {
    const auto row = layout_->child("abilities/ability_" + std::to_string(number));
    setRich(*row->child<Label>("txt"), "<bb>" + LANG("STAFF_UP_TEX", number, {{"num1", double(has)}}));
    const auto arrow = row->child<Sprite>("arrow");
    arrow->setVisible(learnt() && !full);
    arrow->setPicture(change < 0 ? "#parts/down" : "#parts/up");
    // Arrow and colour carry the sign, the number is bare: -1.5 gives a red "1.5" beside the arrow
    // down. A change of 0 counts as a rise. A full ability shows "MAX" and no arrow, whatever the
    // change.
    const std::string gain = learnt() ? fmt::format("{}{:g}", change < 0 ? "<r>" : "<g>", std::abs(change)) : "";
    setRich(*row->child<Label>("change"), full ? "<r>MAX" : gain);
  }

  void developBtn() {
    const auto study = csv::employee_culture(int64_t(who().cul_times()) + 1);
    // Takes a copy of the id, so the request doesn't depend on whom the card shows by the time
    // spend() calls it.
    const auto send = [id = who().id()] { app.net.send<EMPLOYEE_CULTURE>([=](auto& request) { request.set_id(id); }); };
    if (!study) return send();  // the server says why not
    spend({{study->item_id, study->consume}}, send, {.lack = {.back = card_.reopen(), .pop_layer = 2}});
  }

  void saveBtn() {
    // Checked here too, apart from the grey look that show() gives the button.
    if (!learnt()) return helper::pop::message(LANG("STAFF_NO_DEVELOP"));
    layout_->child("btn_save")->data<ClickSound>().name = "staff_trained";
    app.net.send<EMPLOYEE_CULTURE_SAVE>([&](auto& request) {
      request.set_id(who().id());
      request.set_value(1);
    });
  }

  // Set before the constructor's body runs, which already needs it for the touch handler.
  Ref<Button> study_ = layout_->child<Button>("btn_develop");
};

}  // namespace

std::unique_ptr<StaffPage> studyPage(StaffDetail& card) { return std::make_unique<StudyPage>(card); }
