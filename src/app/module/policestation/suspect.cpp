// One of the staff whom the police hold: what he has done, and the two ways out.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/star_row.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/interest_event.h"
#include "app/global/comm.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/module/breakout/doors.h"
#include "app/module/policestation/doors.h"
#include "app/net/commands/policestation.h"

using namespace stage;
using LogicMsg_pb::CriminalInfo;

namespace {

// Shows one held employee with the charge and the time left, and offers two ways out: bail for
// money or a breakout. The constructor works out the price and the shown time once, from the
// server's info and the server clock. Bail goes through spend, and the window stays until the
// CRIMINAL_BAIL answer removes it. The breakout closes the window at once and takes the same info
// and bail price along.
constexpr int64_t game_hour = 150;
// Rounds a division up, for a value of zero or more and a positive divisor: up(61, 60) is 120 / 60
// = 2, up(60, 60) is 1, and up(0, 60) stays 0.
constexpr int64_t up(int64_t value, int64_t by) { return (value + by - 1) / by; }

class Suspect final : public PopupLayer {
 public:
  explicit Suspect(const CriminalInfo& info) : PopupLayer("policestation/Suspect", {.mask_closable = true}), info_(info) {
    back = doors::policeStation.back();
    // A release time that has already passed would give a negative rest and so a negative bail; it
    // counts as 0.
    const int64_t left = std::max<int64_t>(0, info.release_time() - global->comm.server_time);
    // Multiplied before it is divided, so that part of a minute is paid for too: at 10 a minute,
    // 90 seconds cost up(900, 60) = 15.
    money_ = up(prices::bail_a_minute * left, 60);
    if (const auto& who = global->employee.getEmployee(info.id())) showWho(*who);
    const auto event = csv::interest_event(info.event_id());
    setRich(*window_->child<Label>("charges"), LANG("POLICESTATION_CHARGES", {{"str1", event->title}}));
    // Counted in steps of game_hour and never shown as less than 1: 301 left gives up(301, 150) =
    // 3, and 0 left still shows 1.
    setRich(*window_->child<Label>("time"), LANG("POLICESTATION_TIMER", {{"num1", std::max<int64_t>(1, up(left, game_hour))}}));
    setRich(*window_->child<Label>("doc_bg/doc"), "<bb>" + std::string(event->doc));
    setRich(*window_->child<Label>("btn/tex2"), "<*1>" + helper::mystring::grouped(money_));
    setRich(*window_->child<Label>("btn_game/tex2"),
            info.breakout_fee() > 0 ? "<*1>" + helper::mystring::grouped(info.breakout_fee()) : LANG("POLICESTATION_BAIL2"));
    window_->child("btn")->onTouch(app.commClickHandler([this] { onBail(); }));
    window_->child("btn_game")->onTouch(app.commClickHandler([this] {
      // The way back is emptied before the window goes, because this button leads on to the
      // breakout and not back to the police station.
      back = {};
      removePopSelf();
      doors::breakOut(info_, money_);
    }));
    helper::action::panelComeIn(*main_node);
    listen<CRIMINAL_BAIL>([this](const auto&) { removePopSelf(); });
  }

 private:
  void showWho(const LogicMsg_pb::EmployeeInfo& who) {
    const auto kind = csv::employee(EmployeeManager::kindOf(who.employee_id()));
    helper::logic::setQualityName(*window_->child<Label>("name"), kind->name, who.quality());
    window_->child<Label>("staff_bg/lv/num")->setText(std::to_string(who.level()));
    showStars(*window_->child<Bar>("staff_bg/stars"), float(who.star()));
    helper::armature::createHalf(kind->ui_action, *window_->child("staff_bg/panel"))->play(0);
  }

  void onBail() {
    spend({{ITEM_MONEY, money_}}, [id = info_.id()] { app.net.send<CRIMINAL_BAIL>([=](auto& request) { request.set_id(id); }); },
          {.lack = {.back = doors::suspect.back(info_), .pop_layer = 2}});
  }

  // A copy, since the buttons need it long after the constructor's reference has served.
  CriminalInfo info_;
  int64_t money_ = 0;  // of the bail, as it was when he was visited
  Ref<Node> window_ = main_node->child("img_bg");
};

WINDOW(doors::suspect, Suspect);

}  // namespace
