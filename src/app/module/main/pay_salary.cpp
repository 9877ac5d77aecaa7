// The staff have been paid: who, and how much. The coins in the top bar go down when the player has read it.
#include <algorithm>

#include "app/app.h"
#include "app/comm/best_first.h"
#include "app/component/rich_text.h"
#include "app/component/top_bar.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/employee.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "proto/calendar.pb.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;
using LogicMsg_pb::SalaryPayNofity;

namespace {

// The flag salary_told is up from the moment the window enters until release() takes it down. Both
// ways out, the button and onExit(), go through release(), so the flag cannot outlive the window.
class PaySalary final : public PopupLayer {
 public:
  explicit PaySalary(const SalaryPayNofity& paid) : PopupLayer("main/PaySalary", {.pop_layer = pop_group::salary}) {
    const auto window = main_node->child("pay_salary_bg");
    // The total and the days come from the server's message, while the rows below are built from
    // the employees known at this moment.
    setRich(*window->child<Label>("all_salary/tex"), LANG("PAYSALARY_ALLSALARY", {{"num1", helper::mystring::grouped(paid.salary())}, {"num2", paid.days()}}));
    window->child("close")->onTouch(app.commClickHandler([this] { close(); }));
    fill(*window->child<List>("list"));
    helper::action::panelComeIn(*main_node);
  }

 private:
  void onEnter() override { global->pop.salary_told = true; }
  void onExit() override { release(); }

  void fill(List& list) {
    auto staff = global->employee.getEmployeeNoStallList();
    std::ranges::sort(staff, {}, [](const auto& one) { return bestFirst(*one); });
    for (const auto& one : staff) {
      // The row is used without a check, so every employee's id must be in the table.
      const auto kind = csv::employee(one->employee_id());
      const auto line = list.append();
      line->child<Sprite>("head")->setPicture("#avator/" + std::string(kind->avator));
      setRich(*line->child<Label>("name"), LANG("PAYSALARY_STAFF_NAME", {{"color", helper::logic::getQualityRichTag(one->quality())}, {"name", kind->name}}));
      setRich(*line->child<Label>("lv"), "<bb>Lv" + std::to_string(one->level()));
      setRich(*line->child<Label>("salary"), "<*4><g>" + helper::mystring::grouped(one->salary()));
    }
  }

  void close() {
    // The bar is told before the window goes. The onExit() that follows finds the flag down and
    // does nothing more.
    release();
    removePopSelf();
  }
  void release() {
    // The exchange makes the notice to the bar happen once per showing. Without a running scene,
    // or in one without the bar, only the flag is cleared.
    if (!std::exchange(global->pop.salary_told, false)) return;
    if (const auto bar = stage::running() ? stage::running()->find<TopBar>("_top_bar_") : nullptr) bar->moneyChangeNotify_old();
  }
};

WINDOW(doors::salary, PaySalary);

}  // namespace
