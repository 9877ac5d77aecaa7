// The four desks of a studio: a tap shows who sits there, or finds somebody for a free one.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/quality.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/making.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Reads the studio's staff once, at the opening, and doesn't follow later changes. Each desk gets
// a handler that leads to the next window by way of go(): the staff list for a free desk, the card
// for a taken one.
class StudioStaff final : public PopupLayer {
 public:
  explicit StudioStaff(int studio) : PopupLayer("staff/StudioStaff", {.mask_closable = true}) {
    constexpr size_t desks = 4;
    // The way back to the studio's work is set only if the company has this studio.
    if (global->company.getCompany(studio)) back = doors::studioWork.back(studio);
    const auto staff = global->company.studioEmployee(studio);
    std::vector<int64_t> ids;
    for (const auto& who : staff) ids.push_back(who->id());
    main_node->child<List>("staff_panel/list_all")->fill(desks, [=, this](Node& desk, size_t i) {
      // Staff fill the desks from the first on: with two people, desks 0 and 1 are taken and 2 and
      // 3 are free. The return keeps a free desk from reading past the end of the staff.
      if (i >= staff.size()) return desk.onTouch(app.commClickHandler([=, this] { go(doors::staffList.back(studio)); }));
      const auto row = csv::employee(EmployeeManager::kindOf(staff[i]->employee_id()));
      desk.child<Sprite>("img")->setPicture("#avator/" + std::string(row->avator));
      setRich(*desk.child<Label>("name"), helper::logic::getQualityRichTag(int(row->quality), true) + std::string(row->name));
      // The card gets everybody in the studio, with the tapped one shown first.
      desk.onTouch(app.commClickHandler([this, ids, i] { go(doors::staffCard.back({.staff = ids, .shown = ids[i], .seated = ids})); }));
    });
    helper::action::panelComeIn(*main_node);
  }

 private:
  void go(const Back& there) {
    // Replaces the way back chosen at the opening, so it has to come before the window is removed.
    back = there;
    removePopSelf();
  }
};
WINDOW(doors::studioStaff, StudioStaff);

}  // namespace
