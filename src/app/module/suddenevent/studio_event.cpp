/*
 * Shows a strip with a title, a countdown to the end of the outing and the walking figures of
 * those who are out. The constructor reads the studio's data once; later changes do not reach a
 * panel already built. The first contact of a finger opens the feeding game for that studio.
 */
#include "app/module/suddenevent/studio_event.h"

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/helper/time.h"
#include "app/module/suddenevent/doors.h"

using namespace stage;

StudioEvent::StudioEvent(const LogicMsg_pb::CompanyInfo& studio) : panel_(app.loadJson(nullptr, "suddenevent/StudioEvent")) {
  panel_->setPosition(0, 0);
  add(panel_);
  panel_->child<Label>("txt_title")->setText(LANG("INTEREST_OUT_DES"));
  panel_->child("bg/rect_bg")->add(helper::animation::createByName("foragjd"), 1);
  const auto left = [](int64_t seconds) { return LANG("INTEREST_TIME_DOWN", {{"time", helper::time::intToCountDown(seconds)}}); };
  countdown(*panel_->child<Label>("txt_time"), studio.employee_out_end(), {.say = left});
  showStaff(studio);
  // Copies the number, because the studio reference need not live as long as the handler.
  panel_->child("bg/rect_bg")->onTouch([no = studio.no()](Node&, const Touch& touch) {
    if (touch.phase == Touch::began) doors::feedGame(no);
  });
}

void StudioEvent::showStaff(const LogicMsg_pb::CompanyInfo& studio) {
  const auto street = panel_->child("bg/rect_bg");
  int placed = 0;
  for (const int64_t id : studio.id_employees().array()) {
    const auto& who = global->employee.getEmployee(id);
    if (!id || !who || who->is_out() != 1) continue;
    const auto walker = helper::armature::createByName(csv::employee(EmployeeManager::kindOf(who->employee_id()))->action);
    walker->play("front_walk");
    walker->setScale(0.7f);
    // placed counts figures and not seats, so a skipped employee leaves no gap: they stand at 100,
    // 155, 210 and so on.
    walker->setPosition(100.f + 55.f * float(placed), 10);
    street->add(walker, 2);
    ++placed;
  }
}
