// Energy, and whatever else points buy at once; and the tray of snacks that everybody is fed from.
#include <algorithm>
#include <map>

#include "app/app.h"
#include "app/comm/best_first.h"
#include "app/component/long_toucher.h"
#include "app/component/question.h"
#include "app/component/rich_text.h"
#include "app/component/rows_window.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/comm.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/helper/time.h"
#include "app/module/staff/doors.h"
#include "app/module/staff/staff_sheet.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/unopened.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

namespace {

// One dialog for two kinds of offer. An offer with a request brings its own title and text and is
// sent through that request; one without it buys energy for its employee.
class StaffDetailEnergy : public PopupLayer {
 public:
  explicit StaffDetailEnergy(const PointOffer& offer) : PopupLayer("staff/Recover_energy", {.mask_closable = true, .pop_layer = 2}), offer_(offer) {
    const auto text = [&](std::string_view name, std::string_view words) { setRich(*window_->child<Label>(name), words); };
    const std::string price = priceTag(ITEM_POINT, offer.price);
    if (offer.request) {
      showQuestion(*window_,
                   {.title = offer.title, .text = offer.text, .no = LANG("STAFF_ENERGY_BU_BTN1"), .yes = LANG("STAFF_ENERGY_BU_BTN2"), .tone = "price"});
    } else {
      text("bg/text", LANG("STAFF_DETAIL_ENERGY_TEXT", {{"text", "<y>" + price}}));
      text("btn2/text1", price);
    }
    window_->child("btn1")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    window_->child("btn2")->onTouch(app.commClickHandler([this] { onHuiFu(); }));
    // 0 means no deadline. Otherwise the server's time is compared once a second, and an offer
    // ending at 1000 is gone when that time reaches 1000.
    if (offer.close_time > 0)
      every(1, [this] {
        if (global && global->comm.server_time >= offer_.close_time) removePopSelf();
      });
    helper::action::panelComeIn(*main_node);
    listen<EMPLOYEE_ENERGY_RECOVER_POINT>([this](auto&) { removePopSelf(); });
  }

 private:
  // Runs after payment for an offer with a request. Override it where the dialog should stay until
  // an answer comes.
  virtual void requested() { removePopSelf(); }

  // The dialog itself is the question. Energy closes it with the answer, anything else at once.
  void onHuiFu() {
    const auto feed = [id = offer_.employee] { app.net.send<EMPLOYEE_ENERGY_RECOVER_POINT>([=](auto& request) { request.add_array(id); }); };
    // The way back from a shortage is this same dialog with the same offer, which is why the whole
    // offer is handed on.
    const bool paid = spend({{ITEM_POINT, offer_.price}}, offer_.request ? offer_.request : feed,
                            {.leave = [this] { removePopSelf(); }, .lack = {.back = doors::payPoints.back(offer_), .pop_layer = offer_.request ? 3 : 1}});
    if (paid && offer_.request) requested();
  }

  // A copy, because the timer and the buttons read it after the constructor has returned.
  PointOffer offer_;
  Ref<Node> window_ = main_node->child("img_bg");
};
WINDOW(doors::payPoints, StaffDetailEnergy);

// Ends a wait between two trainings.
class StaffEnergyRecover final : public StaffDetailEnergy {
 public:
  // train_time is the moment at which the wait ends, not its length. It also serves as close_time,
  // so the dialog goes by itself when there is nothing left to shorten. The remaining time in the
  // text is worked out once, at opening.
  StaffEnergyRecover(int price, int64_t employee, int64_t train_time)
      : StaffDetailEnergy({.price = price,
                           .employee = employee,
                           .title = LANG("STAFF_TRAIN_MIAO_TITLE"),
                           .text = LANG("STAFF_TRAIN_MIAO_TEXT", {{"text", wait(train_time)}}) + "<|>" + priceTag(ITEM_POINT, price),
                           .request = [employee] { app.net.send<EMPLOYEE_TRAIN_CD_CLEAN>([=](auto& request) { request.set_id(employee); }); },
                           .close_time = train_time}) {
    // Does the closing that requested() leaves out below.
    listen<EMPLOYEE_TRAIN_CD_CLEAN>([this](auto&) { removePopSelf(); });
  }

 private:
  void requested() override {}  // the wait goes on until the server has answered
  // An end of 1000 at a server time of 940 is worded as 60 seconds.
  static std::string wait(int64_t end) { return helper::time::intToCountDown(end - global->comm.server_time, {.words = true, .color = "r"}); }
};
WINDOW(doors::trainingWait, StaffEnergyRecover);

// Held at 0 or above: 70 of 100 gives 30, while 120 of 100 gives 0 and so can't lower the sum that
// everybody's price is made of.
int64_t hunger(const EmployeeInfo& who) { return std::max(0, who.energy_max() - who.energy()); }

// Cards appear with the answer to EMPLOYEE_LIST, which askServer() requests. Later, an answer for
// one person updates his card, and one for everybody rebuilds the list. The price and the snack
// count are refreshed in either case.
class StaffEnergy final : public PopupLayer {
 public:
  StaffEnergy(int item, Back from)
      : PopupLayer("staff/Staff_Energy", {.mask_closable = true}), item_id_(item), long_toucher_([this](Node& card, int) { return refreshEnergy(card); }) {
    back = std::move(from);
    window_->child("Btn")->onTouch(app.commClickHandler([this] { restoreAll(); }));
    helper::action::panelComeIn(*main_node);
    listen<EMPLOYEE_LIST>([this](auto&) { initList(); });
    listen<EMPLOYEE_ENERGY_RECOVER>([this](const EmployeeInfo& who) { showOne(who); });
    listen<EMPLOYEE_ENERGY_RECOVER_ALL>([this](auto&) { initList(); });
  }

 private:
  void askServer() override { app.net.send<EMPLOYEE_LIST>(); }
  void onEnter() override { setOneOverBtn(); }
  // A hold must not go on feeding once the window has left.
  void onExit() override { long_toucher_.stop(); }
  void layoutRevise() override { fit(); }
  // Cards lie two to a row when the view is lying, otherwise one, so the size has to be fitted
  // again when the layout changes as well as when the list does.
  void fit() { fitRows(*window_, *window_->child<List>("list_all"), rowsOf(global->employee.getEmployeeList().size(), view().lying() ? 2 : 1)); }

  void initList() {
    // A copy, so sorting leaves the manager's own order alone.
    auto staff = global->employee.getEmployeeList();
    std::ranges::sort(staff, {}, [](const auto& who) { return starsFirst(*who); });
    // The references are dropped before the cards that they point to are removed.
    cards_.clear();
    setOneOverBtn();
    fit();
    const auto list = window_->child<List>("list_all");
    list->removeItems();
    // The callback holds its own copy of the sorted list, so filling doesn't depend on the local
    // one. Each index must keep meaning the same person until the last card is filled.
    helper::component::fillInTurn(*list, staff.size(), 0.1f, [this, staff](Node& card, size_t i) {
      const EmployeeInfo& who = *staff[i];
      // refreshEnergy() reads this back to know whom a touched card stands for.
      card.data<int64_t>() = who.id();
      card.setName("staff_" + std::to_string(who.employee_id()));
      cards_[who.id()] = Ref<Node>(&card);
      setRich(*card.child<Label>("name"), fmt::format("<{}>{} <bb-4>{}", helper::logic::getQualityRichTag(who.quality()),
                                                      csv::employee(EmployeeManager::kindOf(who.employee_id()))->name, LANG("STAFF_ENERGY_TEXT")));
      helper::layout::addChildCenter(*card.child("icon"),
                                     helper::component::createStaffItemIcon(who.employee_id(), {.star = who.star(), .level = who.level()}));
      card.onTouch([this](Node& self, const Touch& touch) {
        app.commClickEffect(self, touch.phase);
        long_toucher_.listen(self, touch);
      });
      // Comes after the entry in cards_, because showOne() finds the card there.
      showOne(who);
    });
  }

  void showOne(const EmployeeInfo& who) {
    // An answer may concern somebody who has no card at the moment. Then only the price and the
    // snack count are refreshed.
    if (const auto card = cards_.find(who.id()); card != cards_.end()) {
      showEnergy(*card->second->child<Bar>("energy_value"), who.energy(), who.energy_max());
      card->second->child("mark")->setVisible(!hunger(who));
    }
    setOneOverBtn();
  }

  int64_t all_lose_energy() const {
    int64_t all = 0;
    // One point buys one unit of energy: if three people lack 30, 0 and 15, the price is 45.
    for (const auto& who : global->employee.getEmployeeList()) all += hunger(*who);
    return all;
  }
  void setOneOverBtn() {
    const int64_t price = all_lose_energy();
    setRich(*window_->child<Label>("Btn/money"), price ? priceTag(ITEM_POINT, price) : "<r>" + LANG("STAFF_ENERGY_FULL"));
    helper::component::showItem(*window_->child<Sprite>("img_item"), item_id_, {.count = global->item.getItemNum(item_id_)});
  }

  // False ends a hold. While one answer is awaited, no other snack goes out.
  bool refreshEnergy(Node& card) {
    // Looked up anew for each snack, since his energy changes during a hold and he may no longer
    // be there.
    const auto& who = global->employee.getEmployee(card.data<int64_t>());
    if (!who) return false;
    // Being full is looked at first, so somebody who is full while the snacks have run out gets
    // the message about being full.
    if (const bool full = !hunger(*who); full || global->item.getItemNum(item_id_) < 1) {
      helper::pop::message(LANG(full ? "STAFF_ENERGY_FULL" : "STAFF_NO_ITEM"));
      return false;
    }
    app.net.send<EMPLOYEE_ENERGY_RECOVER>([&](auto& request) {
      // The array goes by position: whom to feed, with which item, and how many of it.
      request.add_array(who->id());
      request.add_array(item_id_);
      request.add_array(1);
    });
    return true;
  }

  void restoreAll() {
    // Counted at the press and not taken from the label. With 0 there is a message and spend()
    // isn't called.
    const int64_t price = all_lose_energy();
    if (!price) return helper::pop::message(LANG("STAFF_ENERGY_FULL"));
    const auto leave = [this] {
      back = {};
      removePopSelf();
    };
    // The way back for a shortage is built from back before spend() begins, so leave can empty
    // back afterwards without losing it.
    spend({{ITEM_POINT, price}}, [] { app.net.send<EMPLOYEE_ENERGY_RECOVER_ALL>(); }, {.leave = leave, .lack = {.back = doors::snacks.back(item_id_, back)}});
  }

  int item_id_;
  LongToucher long_toucher_;
  // Keyed by id, which the server's answers carry; employee_id only goes into a card's name and
  // picture.
  std::map<int64_t, Ref<Node>> cards_;
  Ref<Node> window_ = main_node->child("img_bg");
};
WINDOW(doors::snacks, StaffEnergy);

}  // namespace
