// What one of the staff can be given to do now, or what he is busy with.
#include "app/app.h"
#include "app/component/low_panel.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/sale.h"
#include "app/helper/component.h"
#include "app/module/develop/doors.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_doors.h"
#include "app/net/commands/develop.h"

using namespace stage;

namespace {

class StaffPanel final : public LowPanel {
 public:
  explicit StaffPanel(int64_t employee) : LowPanel("staff/StaffPanel") {
    const auto& who = global->employee.getEmployee(employee);
    if (!who) {
      after(0, [this] { remove(); });
      return;
    }
    const auto face = helper::component::createStaffItemIcon(employee, {.level = who->level()});
    face->setPosition(main_node->child("face")->centre());
    main_node->child("face")->add(face);
    const int studio = std::max(1, who->company_no());
    on("btn_peiyang", [=, this] { go(doors::staffCard.back({.staff = {employee}, .shown = employee, .tab = StaffCards::training})); });
    on("btn_yinqing", [this] { go(doors::workshop.back()); });
    showSale(studio);
    showGame(employee, studio, csv::employee_random_event(who->event_id()));
  }

 private:
  void onPopClose() override {
    app.net.send<DEVELOP_LIST>();
    remove();
  }

  // One that is on sale can be stopped, and then the next one put on sale.
  void showSale(int studio) {
    for (const auto& sale : global->sale.getSaleList()) {
      if (sale->company_no() != studio || sale->is_collected() || sale->end_time() <= global->comm.server_time) continue;
      on("btn_yunying", [this, sale] { go(doors::studioSaleCancel.back(*sale)); });
      return say("btn_yunying", "STAFF_PANEL_SALE");
    }
    on("btn_yunying", [this] { choose(0); });
  }

  // First he wants something, then he finishes what he has begun.
  void showGame(int64_t employee, int studio, csv::Row<csv::EmployeeRandomEvent> wish) {
    const auto& game = global->develop.getDevelop(studio);
    if (wish && wish->need_item > 0) {
      on("btn_youxi", [=, this] { go(doors::studioWorkTask.back(employee)); });
      say("btn_youxi", "STAFF_PANEL_WISH");
    } else if (game) {
      on("btn_youxi", [this, game] { go(doors::studioWorkCancel.back(*game, game->end_time() <= global->comm.server_time)); });
      say("btn_youxi", "STAFF_PANEL_STOP");
    } else {
      on("btn_youxi", [=, this] {
        global->company.curCompany_1(studio);
        choose(studio);
      });
      say("btn_youxi", "STAFF_PANEL_GAME");
    }
  }

  void choose(int studio) {
    doors::staffChoice(studio, [self = Weak<StaffPanel>(this)](Back where) {
      if (const auto panel = self.lock()) panel->go(std::move(where));
    });
  }
  void go(Back where) {
    back = std::move(where);
    removePopSelf();
  }
  void on(std::string_view button, std::function<void()> press) { main_node->child(button)->onTouch(app.commClickHandler(std::move(press))); }
  void say(std::string_view button, std::string_view key) { main_node->child<Label>(std::string(button) + "/name")->setText(LANG(key)); }
};

}  // namespace

WINDOW(doors::staffPanel, StaffPanel);
