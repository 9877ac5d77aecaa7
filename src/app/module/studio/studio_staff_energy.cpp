// Tired staff before a game: drinks and diamonds, until everybody has the energy that it takes.
#include <algorithm>
#include <cmath>

#include "app/app.h"
#include "app/component/long_toucher.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/studio.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/staff/staff_sheet.h"
#include "app/module/studio/making.h"
#include "app/net/commands/staff.h"
#include "app/system/node_ext.h"
#include "stage/bars.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

namespace {

// Fills up the energy of a studio's free staff until their sum reaches a target set by the server.
// askServer() asks for the target, and its answer builds rows, drinks and price. Drinks and points
// only send requests; the new energy comes back as employee changes, and refresh() takes it into
// staff_ and redraws. What is still lacking is worked out from staff_ each time, so these records
// must be kept up to date.
class StudioStaffEnergy final : public PopupLayer {
 public:
  StudioStaffEnergy(const Plan& plan, double need) : PopupLayer("studio/StudioStaffEnergy", {.mask_closable = true, .pop_layer = 2}), plan_(plan), need_(need) {
    setName("StudioStaffEnergy");
    // Closing leads back to the distribution with the same plan.
    back = doors::studioDistribution.back(plan);
    const auto& studio = studioAt(plan.studio);
    window_->child<Sprite>("ball_progress_bg/studio_head")->setPicture(helper::logic::getStudioPath(studio.decorate(), studio.lv()));
    // Without a table row for this look and level, the label keeps the text of the layout.
    if (const auto row = csv::studio(studio.decorate(), studio.lv())) window_->child<Label>("name")->setText(row->name);
    window_->child("btn")->onTouch(app.commClickHandler([this] { fillAll(); }));
    helper::action::panelComeIn(*main_node);

    listen<EMPLOYEE_ENERGY_FILL_START>([this](const auto& answer) {
      // Set first, because the price and the progress bar drawn below depend on it.
      target_ = answer.id();
      // Ball and button are shown only now, as before the answer there is no target to fill up to.
      for (const char* known : {"ball_progress_bg", "btn"}) window_->child(known)->setVisible(true);
      showStaff();
      showDrinks();
      showPrice();
    });
    listen<EMPLOYEE_CHANGE_NOTIFY>([this](const auto& changed) { refresh(changed.id()); }, quietly);
    afterLostLink([this] {
      // Changes may have been missed while the link was down, so each record is fetched again.
      // refresh() replaces records in place and doesn't resize staff_, so this loop stays valid.
      for (const auto& one : staff_) refresh(one->id());
    });
  }

 private:
  void askServer() override {
    // A target that is already known is kept, so a further call doesn't build the lists twice.
    if (target_) return;
    app.net.send<EMPLOYEE_ENERGY_FILL_START>([this](auto& request) {
      // The order matters, as the numbers carry no names: studio, scope, copies.
      for (const int64_t value : {int64_t(plan_.studio), plan_.scope, int64_t(plan_.copies)}) request.add_array(value);
    });
  }

  int64_t sum() const {
    int64_t all = 0;
    for (const auto& one : staff_) all += one->energy();
    return all;
  }
  // One point buys one unit of energy: a target of 300 with 240 in the staff costs 60. Above the
  // target it stays 0, which elsewhere means full.
  int64_t cost() const { return std::max<int64_t>(0, target_ - sum()); }

  // ---- What there is ----
  void showStaff() {
    const auto list = window_->child<List>("list_all");
    list->setTemplate(main_node->child("item"));
    helper::component::fillInTurn(*list, staff_.size(), 0.1f, [this](Node& row, size_t i) {
      row.setVisible(true);
      const EmployeeInfo& one = *staff_[i];
      // refresh() finds the row again by this name.
      row.setName("staff_" + std::to_string(one.id()));
      const auto kind = csv::employee(EmployeeManager::kindOf(one.employee_id()));
      helper::logic::setQualityName(*row.child<Label>("name"), kind->name, one.quality());
      const auto card = helper::component::createStaffItemIcon(one.id(), {.star = one.star(), .level = one.level(), .scale = 0.8f});
      card->setPosition(row.child("card")->centre());
      row.child("card")->add(card);
      showEnergy(row, one);
    });
  }
  void showEnergy(Node& row, const EmployeeInfo& one) {
    // The max of 1 avoids a division by zero, and the cap keeps energy above the maximum from
    // overfilling the bar: 30 of 120 gives 25, 150 of 120 gives 100. The label below still shows
    // the true numbers.
    const float percent = std::min(100.f, float(one.energy()) * 100 / float(std::max(1, one.energy_max())));
    const auto bar = row.child<Bar>("energy");
    colourEnergy(*bar, percent, {25, 50, 75});
    bar->run(percentTo(percent, 0.2f));
    row.child<Label>("num")->setText(std::to_string(one.energy()) + "/" + std::to_string(one.energy_max()));
  }
  void showPrice() {
    setRich(*window_->child<Label>("btn/money"), cost() ? priceTag(ITEM_POINT, cost()) : LANG("STAFF_ENERGY_FULL"));
    gray(*window_->child("btn"), !cost());
    const auto ball = window_->child("ball_progress_bg");
    // Rounded up to one decimal, so that the label doesn't promise too little: 33.34 is shown as
    // 33.4.
    setRich(*ball->child<Label>("xiaohao"), LANG("STUDIO_WORK_STAFF_ENERGY_XH", {{"num", std::ceil(need_ * 10) / 10}}));
    // Without a target the bar is full, which also avoids a division by zero. It compares sums,
    // not single people.
    ball->child<Bar>("progress")->setPercent(target_ ? std::min(100.f, float(sum()) * 100 / float(target_)) : 100);
    ball->child<Label>("percent")->setText(std::to_string(sum()) + "/" + std::to_string(target_));
  }
  // Brings one employee up to date: first the record, which sum() and cost() read, then whatever
  // is on screen.
  void refresh(int64_t id) {
    const auto now = global->employee.getEmployee(id);
    if (!now) return;  // he was let go while the link was lost
    for (auto& one : staff_)
      if (one->id() == id) one = now;
    // Before the first answer there are neither rows nor a target; the new record is enough, and
    // the rows will be built from it.
    if (!target_) return;
    // Somebody of another studio, or a row that isn't there yet, is simply not found.
    if (const auto row = window_->seek("staff_" + std::to_string(id))) showEnergy(*row, *now);
    countDrinks();
    showPrice();
  }

  // ---- Drinks ----
  void showDrinks() {
    const auto list = window_->child<List>("item_list");
    list->setTemplate(main_node->child("drink"));
    for (const int drink : ITEM_SNACKS) {
      const auto cell = list->append();
      cell->setVisible(true);
      cell->setName("drink_" + std::to_string(drink));
      cell->child<Label>("plate/gain")->setText("+" + std::to_string(csv::item(drink)->energy));
      // The result of pour() goes back to the hold, so false can end the pouring.
      onHold(*cell, [this, drink](Node& self, int) {
        ring(self);
        return pour(drink);
      });
    }
    countDrinks();
  }
  // Also called after each employee change, because a drink that was poured has left the stock.
  void countDrinks() {
    for (const int drink : ITEM_SNACKS)
      if (const auto cell = window_->seek("drink_" + std::to_string(drink)))
        helper::component::showItem(*cell->child<Sprite>("img_item"), drink, {.count = global->item.getItemNum(drink)});
  }
  // Around the one that was tapped last.
  void ring(Node& cell) {
    // Holding the same drink comes here again and again; the ring stays as it is instead of being
    // built anew each time.
    if (ring_ && ring_->parent() == &cell) return;
    if (ring_) ring_->remove();
    ring_ = helper::component::createItemSelect();
    ring_->setPosition(cell.child("img_item")->position());
    cell.add(ring_, 1);
  }
  // A held one pours on; each drink waits for the answer to the one before.
  bool pour(int drink) {
    if (!cost()) {
      helper::pop::message(LANG("STAFF_ENERGY_FULL"));
      return false;
    }
    const auto send = [drink] { app.net.send<EMPLOYEE_ENERGY_FILL_ITEM>([=](auto& request) { request.set_id(drink); }); };
    // Layer 3 puts the offer to buy above this window, which lies on 2; its way back opens this
    // window with the same plan and need.
    return spend({{drink, 1}}, send, {.lack = {.back = doors::studioStaffEnergy.back(plan_, need_), .pop_layer = 3}});
  }

  // Price, question and payment all use what is lacking at the moment of the tap. The request
  // itself carries no amount.
  void fillAll() {
    if (!cost()) return helper::pop::message(LANG("STAFF_ENERGY_FULL"));
    const auto leave = [this] {
      back = {};
      removePopSelf();
    };
    spend({{ITEM_POINT, cost()}}, [] { app.net.send<EMPLOYEE_ENERGY_FILL_POINT>(); },
          {.ask = {.title = LANG("STAFF_DETAIL_ENERGY_TITLE"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", cost()}})},
           .leave = leave,
           .lack = {.back = doors::studioStaffEnergy.back(plan_, need_), .pop_layer = 3, .go_back = true}});
  }

  Ref<Node> window_ = main_node->child("img_bg");
  Plan plan_;
  double need_;
  // 0 until the server has answered; other methods take that as "not known yet".
  int64_t target_ = 0;
  Ref<Node> ring_;
  // Must stay below plan_, whose studio it reads while the fields are being built.
  Records<EmployeeInfo> staff_ = freeStaff(plan_.studio);
};
WINDOW(doors::studioStaffEnergy, StudioStaffEnergy);

}  // namespace
