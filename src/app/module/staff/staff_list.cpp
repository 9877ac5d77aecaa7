// All who work here, side by side. For a studio, they are given its desks or sent from them.
#include <algorithm>
#include <map>

#include "app/app.h"
#include "app/comm/best_first.h"
#include "app/comm/staff_status.h"
#include "app/component/rich_text.h"
#include "app/component/staff_cards.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/links.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/staff/doors.h"
#include "app/module/staff/staff_tip.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "app/system/calm.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "stage/list.h"

using namespace stage;
using Employee = EmployeeManager::Employee;
using Staff = Records<LogicMsg_pb::EmployeeInfo>;

namespace {

using namespace staff_status;
// Bounds those who sit in the studio together with those chosen to join them.
constexpr size_t desks = 4;

// Tested at the tap and again when a new list arrives, since a chosen employee may have become
// busy in the meantime.
bool canMove(const Employee& who) { return who->status() != busy && !who->is_in_stall() && who->is_arrested() != 1 && !global->employee.isWalking(who->id()); }

// Serves two uses, told apart by studio_. With 0 a tap leads to the employee's card; with a studio
// it chooses people to be seated or sent away together. What is drawn follows from EMPLOYEE_LIST:
// onStaffResp() renews the seated and the chosen, then fills the rows. leave_ tells which way the
// button works and is set in showChoice() alone.
class StaffList final : public PopupLayer {
 public:
  explicit StaffList(int studio) : PopupLayer("staff/StaffList", {.mask_closable = true}), studio_(studio) {
    openStaffCards(*main_node);
    work_->onTouch(app.commClickHandler([this] { onBtnWork(); }));
    for (const auto& hire : {hire_, hire_nobody_}) hire->onTouch(app.commClickHandler([this] { btnGetStaff(); }));
    work_->setVisible(studio_);
    hire_->setVisible(studio_);
    place();
    helper::action::panelComeIn(*main_node);

    listen<EMPLOYEE_LIST>([this](auto&) { onStaffResp(); });
    // While a seating is on its way the button is disabled; the second callback enables it again.
    listen<COMPANY_SET_POS_MULTI>([this](auto&) { onStaffPosSetResp(); }, [this] { work_->setEnabled(true); });
    // The notice itself is not read: it only asks for the list, and the answer redraws everything.
    listen<EMPLOYEE_STATUS_NOTIFY>([](auto&) { app.net.send<EMPLOYEE_LIST>(); });
  }

 private:
  void askServer() override { app.net.send<EMPLOYEE_LIST>(); }
  void layoutRevise() override { place(); }

  // Lying, the buttons of a studio stand beside the cards.
  void place() {
    // The layout depends on how many cards there are, so onStaffResp() calls this again once the
    // list is there.
    if (!studio_) return placeStaffCards(*main_node, global->employee.getEmployeeList().size());
    if (!view().lying()) return;
    constexpr float column = 232;
    list_->setSize({list_->size().w - column, list_->size().h});
    // The list gives up one column, and the image moves left by the same width to fill it.
    const auto right = main_node->child("img_right");
    right->setPosition(right->position() - Point{column, 0});
  }

  // ---- Who is there ----
  Staff everybody() const {
    auto all = global->employee.getEmployeeList();
    // Sorted once, before the groups are picked. Copying keeps that order, so the best come first
    // within each group too.
    std::ranges::sort(all, {}, [](const Employee& who) { return bestFirst(*who); });
    if (!studio_) return all;
    Staff staff;
    const auto then = [&](auto fits) { std::ranges::copy_if(all, std::back_inserter(staff), fits); };
    // Those of this studio lead, whatever their status, and the later groups leave them out so
    // that nobody appears twice. Somebody busy at this studio thus stands in front, and somebody
    // busy elsewhere at the end.
    then([this](const Employee& who) { return sitsHere(who); });
    for (const int status : {unseated, idle, busy}) then([=, this](const Employee& who) { return who->status() == status && !sitsHere(who); });
    return staff;
  }
  bool sitsHere(const Employee& who) const { return std::ranges::count(seated_, who->id(), &idOf); }
  static int64_t idOf(const Employee& who) { return who->id(); }

  void onStaffResp() {
    // Comes first, because sitsHere() reads seated_, and both the sifting of the chosen and the
    // order of the rows depend on it.
    seated_ = global->company.studioEmployee(studio_);
    // Records are replaced by fresh ones of the same id; for somebody who left the result is
    // empty, and the next line has to test that before anything else.
    for (auto& one : chosen_) one = global->employee.getEmployee(one->id());
    // Somebody who changed sides is dropped too: if he was chosen to be seated and sits here now,
    // the button no longer fits him.
    std::erase_if(chosen_, [this](const Employee& one) { return !one || !canMove(one) || sitsHere(one) != leave_; });
    // The old cards are about to be replaced, so they are forgotten before showChoice() goes
    // through the map.
    cards_.clear();
    work_->setEnabled(true);
    showChoice(false);
    const auto staff = everybody();
    const bool nobody = global->employee.getEmployeeList().empty();
    main_node->child("employee_nil")->setVisible(nobody && !studio_);
    hire_nobody_->setVisible(nobody && !studio_);
    showWages();
    if (!studio_) place();
    list_->setScrollable(upward::isForceOver());
    // Rows are filled in turn, after this function has returned, so the callback keeps its own
    // copy of the staff.
    helper::component::fillInTurn(*list_, staff.size(), 0.1f, [this, staff](Node& row, size_t i) {
      showCard(row, staff[i], staff);
      if (i == 0 && !studio_) {  // some lessons point at the first card
        global->guide.temp_name = row.name();
        global->done("staff.shown");
      }
      // Reported with the last row, when the desks are complete; the list without a studio reports
      // at its first row.
      if (i + 1 == staff.size() && studio_) global->done("desks.shown");
    });
  }

  void showWages() {
    // The sum for the whole staff, also when the window is opened for one studio.
    const std::string wages = LANG("SALE_ALL_WAGE", {{"num1", helper::mystring::grouped(global->employee.getAllStaffWage())}});
    main_node->child("all_wage")->setVisible(!studio_);
    main_node->child("change_wage")->setVisible(studio_);
    setRich(*main_node->child<Label>("all_wage/money"), LANG("STAFF_NOW_WAGE") + wages);
    setRich(*main_node->child<Label>("change_wage/txt_wage"), wages);
  }

  void showCard(Node& row, const Employee& who, const Staff& all) {
    const std::string kind = std::to_string(who->employee_id());
    row.setName("caed_panel" + kind);
    const auto card = helper::component::createStaffBigIcon(row, who->employee_id(), "staff/StaffCard");
    card->setName("staff_" + kind);
    card->child("img_quality/staff_now")->setVisible(sitsHere(who));
    // Keyed by the employee's own id, while the node names use employee_id().
    cards_[who->id()] = card;
    // A card may be built after somebody was chosen, so it takes its marks at once instead of
    // waiting for the next showChoice().
    mark(who->id(), *card);
    if (!studio_)
      global->red.checkRed(card->child("img_quality").get(), RedTypes::Employee, {.red_type = red_type::all, .id = who->employee_id()},
                           {.offset = {-18, -20}, .corner = 2});
    // Until isForceOver() holds, a plain tap chooses, with or without a studio. Afterwards a
    // bubble is attached as well: without a studio any release opens the card, but with one a long
    // press only shows the tip and chooses nobody.
    if (!upward::isForceOver()) return row.onTouch(app.commClickHandler([this, who] { onBtnSelect(who); }));
    bubble(row, {.bubble = {.text = staffTip(*who), .size = {300, 200}}, .effect = true, .release = [this, who, all](const Touch& touch, bool held) {
                   if (touch.phase != Touch::ended) return;
                   if (!studio_)
                     onBtnEplInfo(who, all);
                   else if (!held)
                     onBtnSelect(who);
                 }});
  }

  void onBtnEplInfo(const Employee& who, const Staff& all) {
    // The card gets the ids in the order of this list, together with the one to show first.
    std::vector<int64_t> ids;
    std::ranges::transform(all, std::back_inserter(ids), idOf);
    back = doors::staffCard.back({.staff = ids, .shown = who->id()});
    removePopSelf();
  }

  // ---- Desks: only those who sit here, or only others, are chosen together ----
  void onBtnSelect(const Employee& who) {
    if (tappedTwice(*cards_[who->id()])) return;
    const bool here = sitsHere(who);
    if (!canMove(who)) {
      helper::pop::message(LANG("STAFF_BTN_POP"));
    } else if (std::erase(chosen_, who) == 0) {
      // Tapping somebody of the other side starts a new choice. It is cleared before the desks are
      // counted, so those chosen to leave don't take up places.
      if (!chosen_.empty() && sitsHere(chosen_.front()) != here) chosen_.clear();
      // Leaving needs no free desk. With three seated and nobody chosen, 3 < 4 lets one more in;
      // the next makes 4 < 4 and is refused.
      if (here || seated_.size() + chosen_.size() < desks)
        chosen_.push_back(who);
      else
        helper::pop::message(LANG("STAFF_BTN_POP_NUM"));
    }
    showChoice(here);
    if (!chosen_.empty()) global->done("colleague.picked");
  }

  // With nobody chosen, the button speaks of the one who was tapped last.
  void showChoice(bool here) {
    // The first one speaks for the rest, since onBtnSelect() never mixes the two sides.
    leave_ = chosen_.empty() ? here : sitsHere(chosen_.front());
    setRich(*work_->child<Label>("gz"), LANG(leave_ ? "STAFF_BTN_ZK" : "STAFF_BTN_GZ"));
    setTone(*work_, leave_ ? "warn" : "go");
    gray(*work_, chosen_.empty());
    for (const auto& [id, card] : cards_) mark(id, *card);
  }
  void mark(int64_t id, Node& card) {
    for (const char* mark : {"img_quality/img_select", "img_quality/staff_select"}) card.child(mark)->setVisible(std::ranges::count(chosen_, id, &idOf));
  }

  void onBtnWork() {
    if (chosen_.empty()) return helper::pop::message(LANG("STAFF_BTN_POP_XZ"));
    // Built before sending, because the same ids are also noted in change_employee, and only if
    // send() reports success.
    LogicMsg_pb::CompanySetPosMulti change;
    change.set_company_no(studio_);
    change.set_is_on(!leave_);
    for (const auto& who : chosen_) change.add_ids(who->id());
    if (app.net.send<COMPANY_SET_POS_MULTI>([&](auto& request) { request = change; })) {
      global->employee.change_employee.assign(change.ids().begin(), change.ids().end());
      // leave_ may change with another tap before the answer comes, so the direction that was sent
      // is kept apart.
      left_ = leave_;
      if (!leave_) work_->setEnabled(false);
    }
    if (!upward::isForceOver()) removePopSelf();
  }

  // Those who were sent away are still in the list that the coming notice brings.
  void onStaffPosSetResp() {
    // After a seating the work is done and the window closes. After a sending away it stays, and
    // onStaffResp() redraws it.
    if (!left_) removePopSelf();
  }

  void btnGetStaff() {
    if (!upward::isForceOver()) return;
    removePopSelf();
    helper::links::toTalentMarket();
  }

  int studio_;                         // whose desks are given; 0: none
  bool leave_ = false, left_ = false;  // what the button asks for now, and what it asked for last
  Staff seated_, chosen_;
  std::map<int64_t, Ref<Node>> cards_;
  // These initialisers use main_node, which the base class has ready before the members are made;
  // the constructor's body can therefore use the buttons at once.
  Ref<List> list_ = main_node->child<List>("list_all");
  Ref<Button> work_ = main_node->child<Button>("btn_gz"), hire_ = main_node->child<Button>("btn_zp"),
              hire_nobody_ = main_node->child<Button>("btn_zp_2");  // where no one works yet
};
WINDOW(doors::staffList, StaffList);

}  // namespace
