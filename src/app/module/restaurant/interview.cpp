// Who came to a fair, one card after the other, each with a contract to sign.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/employee.h"
#include "app/global/comm.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/talent.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/module/restaurant/doors.h"
#include "app/module/staff/staff_sheet.h"
#include "app/net/commands/restaurant.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "stage/layout.h"

using namespace stage;

namespace {

// Works on its own copy of the guests, which shrinks with each contract. btnStaffBuy() pays and
// asks, onSalonHireResp() takes the hired one off the list, and after the last one the fair is
// closed; the answer to that leads through onPopClose() to the farewell at doors::fairEnd.
class Interview final : public PopupLayer {
 public:
  explicit Interview(const Guests& guests) : PopupLayer("staff/Staff_detail", {.mask_closable = true, .pop_layer = pop_group::detail}), guests_(guests) {
    // The layout is shared with the page of an employee, so the tabs and parts that mean nothing
    // for a newcomer are hidden.
    for (const char* tab : {"btn_deail", "btn_train", "btn_further_study", "btn_train_more"}) window_->child(tab)->setVisible(false);
    for (const char* own : {"Text_34", "exp", "btn_level", "add_energy", "btn_fire", "star_up", "quality_up", "process"}) panel_->child(own)->setVisible(false);
    window_->child("img_left")->onTouch(app.commClickHandler([this] { turn(-1); }, ClientApp::each_tap));
    window_->child("img_right")->onTouch(app.commClickHandler([this] { turn(1); }, ClientApp::each_tap));
    translate(*panel_);
    hire_->setVisible(true);
    hire_->onTouch(app.commClickHandler([this] { btnStaffBuy(); }));
    place();
    // Without guests no card can be drawn, since guest() reads the list at at_.
    if (guests_.list_size()) show();
    every(0.1f, [this] { watchTime(); });
    helper::action::panelComeIn(*main_node);
    listen<SALON_HIRE>([this](auto&) { onSalonHireResp(); });
    listen<SALON_CLOSE>([this](auto&) { onPopClose(); }, [this] { hire_->setEnabled(false); });
  }

 private:
  void onEnter() override { global->done("interview.opened"); }
  // Without experience to show, what is left moves together.
  void place() {
    if (!view().lying()) return hire_->setPosition(window_->size().w / 2, 140);
    hire_->setPosition(window_->size().w / 2, hire_->position().y);
    for (const char* part : {"img_bolt", "energy"}) panel_->child(part)->setPosition(panel_->child(part)->position() - Point{0, 26});
  }
  void layoutRevise() override { place(); }

  // An expiry time of -1 stands for a fair that doesn't run out.
  static bool endless() { return global->player.flag_salon_expire_time() == -1; }
  // When the time is up the window goes directly, not through onPopClose(), so no farewell
  // follows. With an expiry of 500 it closes as soon as the server's time is 500.
  void watchTime() {
    if (!endless() && global->player.flag_salon_expire_time() <= global->comm.server_time) removePopSelf();
  }
  // Leads to the farewell if the fair has a time limit or nobody is left; an endless fair with
  // guests just closes. The kind 0 tells that screen to lead back to the interview and not to the
  // fair.
  void onPopClose() override {
    if (!guests_.list_size() || !endless()) back = doors::fairEnd.back(guests_, 0);
    removePopSelf();
  }

  // Needs a list that isn't empty and at_ within it; turn() and onSalonHireResp() keep it so.
  const LogicMsg_pb::SalonItemInfo& guest() const { return guests_.list(at_); }
  void turn(int way) {
    at_ = std::clamp(at_ + way, 0, guests_.list_size() - 1);
    show();
  }
  // The currency comes from the employee's row, the amount from the guest.
  int coin() const { return currency(csv::employee(guest().item_id())->engage_type); }

  void show() {
    showSheet(*panel_, newcomer(guest().item_id()), false);
    const auto here = panel_->child<Label>("txt_here");  // a second contract only brings pieces
    here->setVisible(bool(global->employee.getEmployeeBy32ID(guest().item_id())));
    setRich(*here, LANG("ZONE_SHA_HERE", {{"num", csv::employee(guest().item_id())->piece_count}}));
    window_->child("img_left")->setVisible(at_ > 0);
    window_->child("img_right")->setVisible(at_ + 1 < guests_.list_size());
    setRich(*hire_->child<Label>("Text_24"), LANG("ZONE_RESTAURANT_BUY"));
    setRich(*hire_->child<Label>("txt_need"), priceTag(coin(), guest().price()));
  }

  // A guest with an item_num of 0 can't be hired any more and only gets a message.
  void btnStaffBuy() {
    if (guest().item_num() <= 0) return helper::pop::message(LANG("ZONE_SHA_KONG"));
    // The window may be gone when this runs, hence the weak pointer; the request goes out all the
    // same. The id is noted only if the request was really sent, or it would replace the one whose
    // answer is still awaited.
    const auto send = [id = guest().id(), self = Weak<Interview>(this)] {
      const bool sent = app.net.send<SALON_HIRE>([=](auto& request) { request.set_id(id); });
      if (const auto interview = self.lock(); interview && sent) interview->hired_ = id;
    };
    spend({{coin(), guest().price()}}, send, {.lack = {.back = doors::interview.back(guests_), .pop_layer = 2}});
  }

  // The answer doesn't say who; meanwhile another one may be shown.
  void onSalonHireResp() {
    // As long as isForceOver() is false, a single contract ends the visit: the fair is closed and
    // the window removed at once, without waiting for the answer and without the farewell.
    if (!upward::isForceOver()) {
      app.net.send<SALON_CLOSE>();
      remove();
      return global->guide.slg_GuideOver();
    }
    auto& all = *guests_.mutable_list();
    // Removing by id and not by at_ matters because the player may have turned to another card. Of
    // the guests 7, 8 and 9 with 8 hired, 7 and 9 stay and 7 is shown.
    all.erase(std::remove_if(all.begin(), all.end(), [this](const auto& one) { return one.id() == hired_; }), all.end());
    at_ = 0;
    if (all.size()) return show();
    // Nobody is left to sign, so the button is off while the answer to SALON_CLOSE is on its way;
    // that answer closes the window.
    hire_->setEnabled(false);
    app.net.send<SALON_CLOSE>();
  }

  Guests guests_;
  int at_ = 0, hired_ = 0;
  // The order counts: panel_ is loaded into window_, and hire_ is found in panel_.
  Ref<Node> window_ = main_node->child("img_bg"), panel_ = loadLayout("staff/deail_panel", *window_->child("page"));
  Ref<Button> hire_ = panel_->child<Button>("Shalon_getStaff");
};
WINDOW(doors::interview, Interview);

}  // namespace
