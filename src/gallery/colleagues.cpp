// What there is to celebrate with one's people, and the rooms that nothing in the game leads to yet.
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/talent.h"
#include "app/module/ceo/doors.h"
#include "app/module/staff/doors.h"
#include "app/module/staff/results.h"
#include "app/module/staff/staff_sheet.h"
#include "gallery/gallery.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

namespace {

// Sets up a company of two and opens the windows that celebrate, teach or seat them. The page
// first puts both people into the model, then ties each button to one window. Some windows get
// finished records made by hired and better, others just a kind or an id to look up.
constexpr int artist = 241, legend = 591;

// A company of two, whom the windows find in the model.
EmployeeInfo hired(int kind, int level, int star) {
  EmployeeInfo who = newcomer(kind);
  // The artist, kind 241, gets id 10241. The lesson and waiting buttons build the same sum, so the
  // two must change together.
  who.set_id(10'000 + kind);
  who.set_level(level);
  who.set_star(star);
  who.set_attr_max(200);
  return who;
}
void found() {
  global.renew();
  LogicMsg_pb::EmployeeInfoList staff;
  *staff.add_list() = hired(artist, 12, 3);
  *staff.add_list() = hired(legend, 1, 1);
  global->employee.setEmployeeList(staff);
}

// Everything rises a little.
EmployeeInfo better(EmployeeInfo who) {
  // The record came by value, so the caller's own stays as it was and can serve as the state
  // before.
  auto& attrs = *who.mutable_attrs();
  attrs.set_attr1(attrs.attr1() + 2);
  attrs.set_attr2(attrs.attr2() + 5);
  attrs.set_attr4(attrs.attr4() + 3);
  return who;
}

}  // namespace

PAGE("colleagues", [](Node& page) {
  found();
  const auto layout = gallery::lay(page, "colleagues");
  const auto tap = [&](const char* name, std::function<void()> what) { gallery::onTap(*layout->child(name), std::move(what)); };
  tap("btn_new", [] { doors::newCard(artist, false); });
  tap("btn_legend", [] { doors::newCard(legend, false); });
  // The window compares two records: level 13 with raised attributes against the plain attributes
  // of level 12.
  tap("btn_level", [] { showLevelUp(better(hired(artist, 13, 3)), hired(artist, 12, 3).attrs()); });
  tap("btn_star", [] { showStarUp(better(hired(artist, 12, 4)), hired(artist, 12, 3)); });
  tap("btn_lesson", [] { doors::lesson({.employee = 10'000 + artist, .ability = 2, .gain = 3, .project = 2}); });
  tap("btn_desks", [] { doors::studioStaff(0); });
  tap("btn_study", [] { doors::study({.shown = artist}); });
  // The end is counted from the time of the tap, so the wait starts in full each time.
  tap("btn_wait", [] { doors::trainingWait(12, 10'000 + artist, global->comm.server_time + 3725); });
  tap("btn_founder", [] { doors::founder(); });
});
