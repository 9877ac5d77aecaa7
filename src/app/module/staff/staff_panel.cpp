// What one of the staff can be given to do now: it leads to the windows that do it.
#include "app/app.h"
#include "app/component/low_panel.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/comm.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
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
    const int studio = who->company_no();
    const auto& game = global->develop.getDevelop(studio);
    const auto wish = csv::employee_random_event(who->event_id());
    on("btn_peiyang", doors::staffCard.back({.staff = {employee}, .shown = employee, .tab = StaffCards::training}));
    on("btn_yunying", doors::saleLayer.back());
    on("btn_yinqing", doors::workshop.back());
    if (wish && wish->need_item > 0)  // first he wants something
      on("btn_youxi", doors::studioWorkTask.back(employee));
    else if (game)
      on("btn_youxi", doors::studioWorkCancel.back(*game, game->end_time() <= global->comm.server_time));
    else
      on("btn_youxi", doors::studioWork.back(std::max(1, studio)));
    main_node->child<Label>("btn_youxi/name")->setText(LANG(wish && wish->need_item > 0 ? "STAFF_PANEL_WISH" : game ? "STAFF_PANEL_STOP" : "STAFF_PANEL_GAME"));
  }

 private:
  void onPopClose() override {
    app.net.send<DEVELOP_LIST>();
    remove();
  }
  void on(std::string_view button, Back where) {
    main_node->child(button)->onTouch(app.commClickHandler([this, where = std::move(where)] {
      back = where;
      removePopSelf();
    }));
  }
};

}  // namespace

WINDOW(doors::staffPanel, StaffPanel);
