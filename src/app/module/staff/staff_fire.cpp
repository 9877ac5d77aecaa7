// Asks before somebody is let go, and tells why he can't be now.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/staff/doors.h"
#include "app/module/staff/staff_sheet.h"
#include "app/net/commands/staff.h"

using namespace stage;

namespace {

// None: he is free to go.
const char* whyNot(const LogicMsg_pb::EmployeeInfo& who) {
  // The order decides which reason is told: somebody who is both walking and at work gets
  // STAFF_FIRE_T_1, because the first match returns.
  if (global->employee.isWalking(who.id())) return "STAFF_FIRE_T_1";
  if (who.is_arrested() > 0) return "STAFF_FIRE_T_2";
  if (who.is_in_work()) return "STAFF_FIRE_T_3";
  if (who.is_in_event()) return "STAFF_FIRE_T_4";
  return who.is_in_stall() ? "STAFF_FIRE_T_5" : nullptr;
}

// Holds the employee it was opened for, shows his price, and on "btn_fire" looks him up once more
// before spend() is asked to take the money and send the dismissal.
class StaffFireLayer final : public PopupLayer {
 public:
  explicit StaffFireLayer(int64_t id)
      : PopupLayer("staff/StaffFireLayer", {.opacity = 100, .mask_closable = true, .pop_layer = 2}), who_(global->employee.getEmployee(id)) {
    main_node->child("panel/btn_cancel")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    main_node->child("panel/btn_fire")->onTouch(app.commClickHandler([this] { fire(); }));
    helper::action::panelComeIn(*main_node);
    // The buttons are wired before this return, so a window opened for an unknown id can still be
    // closed by either of them.
    if (!who_) return;
    const std::string price = helper::mystring::grouped(who_->dismiss_price());
    const auto row = csv::employee(EmployeeManager::kindOf(who_->employee_id()));
    showPortrait(*main_node->child("panel/icon"), *who_);
    setRich(*main_node->child<Label>("panel/txt_des"), LANG("STAFF_FIRE_D_4", {{"name", row->name}, {"num", price}}));
    setRich(*main_node->child<Label>("panel/btn_fire/need"), "<*1>" + price);
  }

 private:
  void fire() {
    if (!who_) return removePopSelf();
    // He may have gone to work, been arrested or left while the question stood open, so the
    // reasons are tested on a fresh record. If he is gone the window closes; if he is held back, a
    // message tells why and the window stays.
    const auto& now = global->employee.getEmployee(who_->id());
    if (!now) return removePopSelf();
    if (const char* why = whyNot(*now)) return helper::pop::message(LANG(why));
    // The callback keeps the id by value and the window only weakly, so it can still send after
    // the window has gone.
    const auto send = [id = who_->id(), self = Weak<StaffFireLayer>(this)] {
      app.net.send<EMPLOYEE_DISMISS>([=](auto& request) { request.set_id(id); });
      if (const auto question = self.lock()) question->removePopSelf();
    };
    // The price comes from the same record as the text on the button. If money is lacking, the way
    // back leads to this question for the same employee.
    spend({{ITEM_MONEY, who_->dismiss_price()}}, send, {.lack = {.back = doors::dismissal.back(who_->id())}});
  }

  EmployeeManager::Employee who_;
};
WINDOW(doors::dismissal, StaffFireLayer);

}  // namespace
