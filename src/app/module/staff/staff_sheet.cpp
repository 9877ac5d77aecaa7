/*
 * Fills the shared part of an employee card, for people who are hired and for those who are not.
 * showSheet looks up the employee's table row, writes the texts through one small helper and
 * leaves portrait, energy and talent to the other functions here. These keep no state, so a card
 * can be filled again at any time. The panel must have children with the names used here, and the
 * employee's kind must be in the table.
 */
#include "app/module/staff/staff_sheet.h"

#include <algorithm>

#include "app/component/rich_text.h"
#include "app/component/skills.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/talent.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/module/staff/staff_tip.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

void showPortrait(Node& place, const EmployeeInfo& who) {
  place.clear();
  helper::layout::addChildCenter(place, helper::component::createStaffIcon(who.employee_id(), {.quality = who.quality(), .star = who.star()}));
}

void colourEnergy(Bar& bar, float percent, const std::array<float, 3>& steps) {
  constexpr const char* pictures[] = {"#ui/bar_warn", "#ui/bar_price", "#ui/bar_calm", "#ui/bar_go"};
  // The number of steps passed is the picture's index. With 20, 40 and 70, 55 percent passes two
  // and takes "#ui/bar_calm"; exactly 20 passes none. There has to be one picture more than there
  // are steps.
  bar.setPicture(pictures[std::ranges::count_if(steps, [=](float step) { return percent > step; })], "#ui/bar");
}

void showEnergy(Bar& bar, int energy, int most) {
  // At least 1 as divisor keeps a maximum of 0 from dividing by zero. Only the bar is clamped; the
  // label shows the numbers as they came.
  const float percent = std::clamp(100.f * float(energy) / float(std::max(1, most)), 0.f, 100.f);
  colourEnergy(bar, percent, {20, 40, 70});
  bar.setPercent(percent);
  bar.child<Label>("txt_num")->setText(fmt::format("{}/{}", energy, most));
}

// Where it takes two lines, its name has the first for itself, unless the rest would have to be smaller then.
static void showTalent(Label& label, const EmployeeInfo& who) {
  const std::string talent = "<bb>" + talentOf(who);
  setRich(label, talent);
  const auto name = talent.find("] ");
  // The text has to be laid out once before its lines can be counted. Without "] " there is no
  // name to split off.
  if (name == talent.npos || label.laid().lines != 2) return;
  const float size = label.written();
  // The line break replaces the space behind the bracket.
  setRich(label, talent.substr(0, name + 1) + "<|>" + talent.substr(name + 2));
  if (label.written() < size) setRich(label, talent);
}

void showSheet(Node& panel, const EmployeeInfo& who, bool hired) {
  const auto text = [&](std::string_view name, std::string_view words) { setRich(*panel.child<Label>(name), words); };
  const auto row = csv::employee(EmployeeManager::kindOf(who.employee_id()));
  showPortrait(*panel.child("Panel_1"), who);
  const std::string level = hired ? " <bb-8>" + LANG("STAFF_DETAIL_LEVEL", {{"num", who.level()}}) : "";
  text("card_name", helper::logic::getQualityRichTag(who.quality(), true) + std::string(row->name) + level);
  text("salary_box/txt_salary", LANG("ZONE_SHA_SALARY", {{"num", helper::mystring::grouped(who.salary())}}));
  text("salary_box/txt_sex", LANG(row->sex == 1 ? "STAFF_MAN" : "STAFF_WOMAN"));
  text("salary_box/txt_work", row->profession);
  text("txt_subject", subjectsOf(who));
  showTalent(*panel.child<Label>("Text_10"), who);
  showEnergy(*panel.child<Bar>("energy"), who.energy(), who.energy_max());
  // Somebody not hired passes the same values twice, so no difference shows between them.
  showSkills(*panel.child("Image_21"), hired ? who.attrs() : skillsOf(who), skillsOf(who));
}
