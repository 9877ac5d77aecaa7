/*
 * Shows the employees who suit an errand as cards and collects the tapped ones in picked_. The
 * constructor sets up the window and listens for the staff list that askServer() requests; each
 * list that arrives goes through show(), which filters, sorts and has fill() make the cards. Taps
 * go to pick(), and leave() hands the result to choice_.closed. While taught_ is set, onPopClose()
 * does nothing, so the ways out are the two buttons.
 */
#include "app/component/staff_picker.h"

#include <algorithm>
#include <tuple>

#include "app/app.h"
#include "app/comm/best_first.h"
#include "app/comm/staff_status.h"
#include "app/component/staff_cards.h"
#include "app/config/lang.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/net/commands/staff.h"
#include "app/system/calm.h"
#include "stage/layout.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo, LogicMsg_pb::EmployeeInfoList;

namespace {

// Somebody else needs him. Whether he may travel all the same, the server says.
bool isNeeded(const EmployeeInfo& who) {
  return who.status() == staff_status::busy || who.is_in_work() || who.is_in_event() || who.is_in_stall() || who.is_arrested() || who.is_out() ||
         who.is_in_hack();
}

}  // namespace

StaffPicker::StaffPicker(StaffChoice choice)
    : PopupLayer("staff/StaffList", {.mask_closable = true, .pop_layer = 2}),
      choice_(std::move(choice)),
      picked_(choice_.picked),
      list_(main_node->child<List>("list_all")) {
  // Kept apart from picked_, which changes with every tap: the order of the cards rests on these
  // ids, so a later list doesn't move cards just because they were tapped.
  for (const auto& who : picked_) first_.insert(who.id());
  openStaffCards(*main_node);
  list_->removeItems();
  main_node->child("all_wage")->setVisible(false);
  const auto sure = main_node->child("btn_gz");
  sure->setVisible(true);
  sure->child<Label>("gz")->setText(LANG("PASS_CHOUSE"));
  // With nobody picked the button only shows a message, so `sure` never comes with an empty
  // choice.
  sure->onTouch(app.commClickHandler([this] { picked_.empty() ? helper::pop::message(LANG("PASS_STAFF_ONE")) : leave(true); }));
  main_node->seek("btn_close")->onTouch(app.commClickHandler([this] {
    // The flag has to be cleared before onPopClose(), which refuses to leave while it is set.
    if (std::exchange(taught_, false)) global->guide.missed();  // whoever would rather learn it another day isn't held
    onPopClose();
  }));
  // An estimate from the staff already known, made with the same filter as in show(), so that the
  // window needn't change its width when the server's list arrives. show() replaces it with the
  // real number.
  if (global)  // as wide as it will be
    cards_ = size_t(std::ranges::count_if(global->employee.getEmployeeList(), [this](const auto& who) { return mayGo(who->employee_id()); }));
  arrange();
  if (choice_.from)
    helper::action::panelScaleIn(*main_node, choice_.from);
  else
    helper::action::panelComeIn(*main_node);
  listen<EMPLOYEE_LIST>([this](const EmployeeInfoList& staff) { show(staff); });
}

void StaffPicker::askServer() { app.net.send<EMPLOYEE_LIST>(); }

void StaffPicker::onEnter() {
  if (!global) return;
  const int lesson = global->guide.slg_getGuideStep();
  taught_ = lesson == FunGuideType::OutLine || lesson == FunGuideType::Investor;
  global->done("staff_picker.opened");
}

// The button stands below the cards, so that none is cut off.
void StaffPicker::arrange() {
  placeStaffCards(*main_node, cards_);
  const auto button = main_node->child("btn_gz");
  button->setSize({260, view().lying() ? 76.f : 88.f});
  button->setPosition(view().size.w / 2, view().lying() ? view().size.h / 2 - 242 : button->position().y);
  reviseLayout(*button->child("gz"));
}

// Only the hack errand leaves people out altogether; for travel they stay in the list and are
// sorted back or refused.
bool StaffPicker::mayGo(int employee_id) const { return choice_.errand != StaffChoice::hack || EmployeeManager::isHacker(employee_id); }

void StaffPicker::show(const EmployeeInfoList& all) {
  main_node->child("employee_nil")->setVisible(all.list().empty());
  Staff staff(all.list().begin(), all.list().end());
  std::erase_if(staff, [this](const EmployeeInfo& who) { return !mayGo(who.employee_id()); });
  // Smaller comes first, and false before true. For travel, whoever is free and was picked at the
  // start has (0, false), others who are free (0, true), those needed elsewhere begin with 1 and
  // those on a journey with 2. So somebody picked but needed still stands behind all who are free.
  std::ranges::sort(staff, {}, [this](const EmployeeInfo& who) {
    const int away = choice_.errand != StaffChoice::travel ? 0 : who.is_in_travel() == 1 ? 2 : isNeeded(who);
    return std::tuple(away, !first_.contains(who.id()), bestFirst(who));
  });
  list_->setVisible(!staff.empty());
  cards_ = staff.size();
  arrange();
  // The cards are filled one by one, so the lambda holds its own copy of the staff instead of
  // pointing to a local of show().
  helper::component::fillInTurn(*list_, staff.size(), 0.1f, [this, staff](Node& card, size_t at) { fill(card, staff[at]); });
}

// Anything but 0 makes pick() refuse him, and the number also chooses the text on his card.
// Somebody merely needed elsewhere gives 0 here: his card carries a warning, but he can be picked.
int StaffPicker::busyWith(const EmployeeInfo& who) const {
  constexpr int travelling = 3;
  if (choice_.errand == StaffChoice::hack) return who.is_in_hack();
  return choice_.errand == StaffChoice::travel && who.is_in_travel() == 1 ? travelling : 0;
}

namespace {

void mark(Node& card, bool picked) {
  for (const char* name : {"img_select", "staff_select"}) card.child(std::string("staff/img_quality/") + name)->setVisible(picked);
}

}  // namespace

void StaffPicker::fill(Node& card, const EmployeeInfo& who) {
  card.setName("caed_panel" + std::to_string(who.employee_id()));
  const auto staff = helper::component::createStaffBigIcon(card, who.employee_id(), "staff/StaffCard");
  staff->setName("staff");
  const auto state = staff->child<Label>("img_quality/txt_state");
  const int busy = busyWith(who);
  const bool needed = choice_.errand == StaffChoice::travel && isNeeded(who);
  staff->child("img_quality/txt_studio")->setVisible(false);
  state->setVisible(busy || needed);
  if (busy || needed) state->setText(busy ? LANG("HACK_STAFF_STATE_", busy) : LANG("HACK_CAN_NOT_CHOUSE"));
  mark(card, std::ranges::find(picked_, who.id(), &EmployeeInfo::id) != picked_.end());
  // The employee is captured by value, as the tap comes long after this call.
  card.onTouch(app.tintClickHandler([this, &card, who] { pick(card, who); }, ClientApp::each_tap));
}

void StaffPicker::pick(Node& card, const EmployeeInfo& who) {
  if (tappedTwice(card)) return;
  if (busyWith(who)) return helper::pop::message(LANG("HACK_CAN_NOT_CHOUSE"));
  const auto there = std::ranges::find(picked_, who.id(), &EmployeeInfo::id);
  const bool joins = there == picked_.end();
  // The limit stops only those who join. With most = 3 and three picked, a fourth gets the
  // message, while a tap on one of the three still takes him out.
  if (joins && picked_.size() >= choice_.most) return helper::pop::message(LANG("PASS_STAFF_MAX"));
  if (joins)
    picked_.push_back(who);
  else
    picked_.erase(there);
  mark(card, joins);
}

// The choice is handed over only after the closing movement, whose length the helper returns.
void StaffPicker::leave(bool sure) {
  removePopFlag();
  hush();
  const float time = choice_.from ? helper::action::panelScaleOut(*main_node, choice_.from) : helper::action::panelComeOut(*main_node);
  after(time, [this, sure] {
    // remove() may drop the last other reference to the window, yet choice_ and picked_ are still
    // read after it. The callback gets a reference to picked_, so it has to copy what it wants to
    // keep.
    const Ref<Node> keep(this);
    remove();
    if (choice_.closed) choice_.closed(picked_, sure);
  });
}
