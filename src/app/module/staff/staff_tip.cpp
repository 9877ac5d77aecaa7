/*
 * Turns an employee's data into markup text and keeps nothing between calls. staffTip puts the
 * whole tip together from the table row, the abilities and the talent; talentOf and subjectsOf
 * also serve the card's pages. The employee's kind must be in the table, as rowOf hands out its
 * row without asking.
 */
#include "app/module/staff/staff_tip.h"

#include <algorithm>
#include <cmath>

#include "app/comm/abilities.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_talent.h"
#include "app/csv/tables/game_subject.h"
#include "app/global/employee.h"
#include "app/global/talent.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"

namespace {

const csv::Employee& rowOf(const LogicMsg_pb::EmployeeInfo& who) { return *csv::employee(EmployeeManager::kindOf(who.employee_id())); }

// Each with what comes on top.
std::string skillLines(const LogicMsg_pb::EmployeeInfo& who) {
  const auto has = abilities(who.attrs()), all = abilities(skillsOf(who));
  std::string lines;
  for (size_t i = 0; i < has.size(); ++i) {
    lines += "<|>" + LANG("STAFF_TIP_TEX", int(i) + 1, {{"num1", double(has[i])}});
    // The limit hides differences that come only from float rounding. With 12.5 alone and 13 in
    // all, "(+0.5)" follows; a loss gets its minus from the same format.
    if (const float more = all[i] - has[i]; std::abs(more) > 0.005f) lines += fmt::format("<j>({:+g})<w>", more);
  }
  return lines;
}

}  // namespace

std::string talentOf(const LogicMsg_pb::EmployeeInfo& who) {
  const auto talents = csv::numbers(rowOf(who).talent_id);
  // Stars count from 1, the list from 0. With three talents, 0 stars give the first and 5 stars
  // the third. The inner max keeps the clamp's bounds in order for an empty list, which then ends
  // in an empty text.
  const auto at = size_t(std::clamp(who.star(), 1, std::max(1, int(talents.size())))) - 1;
  return at < talents.size() ? std::string(csv::employee_talent(talents[at])->desc) : "";
}

std::string subjectsOf(const LogicMsg_pb::EmployeeInfo& who) {
  std::string names;
  for (const auto subject : csv::numbers(rowOf(who).game_subject))
    names += (names.empty() ? "" : LANG("STAFF_GOOD_AT")) + std::string(csv::game_subject(subject)->name);
  return names;
}

std::string staffTip(const LogicMsg_pb::EmployeeInfo& who) {
  constexpr const char *line = "<*999971>", *light_line = "<*99997>";
  const auto& row = rowOf(who);
  // Rounded up, so a small rest still counts: 1 of 80 gives 1, 45 of 100 gives 5, and only nothing
  // left gives 0. The result becomes the last digits of the picture's tag.
  const int tenths = int(std::clamp(std::ceil(10. * who.energy() / std::max(1, who.energy_max())), 0., 10.));
  const std::string sex = LANG(row.sex == 1 ? "STAFF_MAN" : "STAFF_WOMAN");
  const bool ours = who.has_energy_max();  // other companies don't tell how tired their people are
  // For our own people the colour comes from the table's quality, for others from the quality that
  // was sent.
  return fmt::format("<{}+3>{}<w>  {}{}<cb-2>{}<|>", helper::logic::getQualityRichTag(ours ? int(row.quality) : who.quality()), row.name,
                     LANG("STAFF_LV", {{"num1", who.level()}}), line, LANG("STAFF_INFOMATION", {{"txt1", sex}, {"txt2", row.profession}})) +
         (ours ? fmt::format("<w>{}<*888888{}>{}/{}{}", LANG("STAFF_ENERGY"), tenths, who.energy(), who.energy_max(), light_line) : "") +
         fmt::format("{}<w>{}{}{}<|><w>{}", LANG("STAFF_NATURE1"), skillLines(who), light_line, LANG("STAFF_NATURE3"), talentOf(who));
}
