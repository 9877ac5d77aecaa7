// The month: today, what happens on which day, and when wages are paid. Pay day can be moved.
#include "app/net/commands/calendar.h"

#include "app/app.h"
#include "app/component/hub_doors.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/game_time.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/config/prices.h"
#include "app/csv/tables/calendar_activity.h"
#include "app/csv/tables/calendar_effects.h"
#include "app/global/comm.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::CalendarDay, LogicMsg_pb::CalendarInfo;

namespace {

// While the guide still leads the player, setPayDay() takes this place in the month and passes
// over any other.
constexpr int guided_day = 8;

// The days are built by show() from a GET_CALENDAR_INFO reply, and a SET_PAY_DAY reply just asks
// for the month again. One chooser serves all the days, so choose() has to fill it anew for each
// tap.
class Calendar final : public PopupLayer {
 public:
  explicit Calendar(const Back& from) : PopupLayer("calendar/Calendar", {.mask_closable = true}), from_(from) {
    back = from;
    window_->child("btn_rule")->onTouch(app.commClickHandler([] {
      helper::pop::rule({.title = LANG("CALENDAR_RULE_TITLE"), .content = LANG("CALENDAR_RULE")});
    }));
    window_->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase == Touch::began) chooser_->setVisible(false);
    });
    helper::action::panelComeIn(*main_node);
    listen<GET_CALENDAR_INFO>([this](const CalendarInfo& month) { show(month); });
    listen<SET_PAY_DAY>([this](const auto&) {
      chooser_->setVisible(false);
      app.net.send<GET_CALENDAR_INFO>();
    });
  }

 private:
  void askServer() override {
    chooser_->setVisible(false);  // its price may be an old one
    app.net.send<GET_CALENDAR_INFO>();
  }

  void show(const CalendarInfo& month) {
    // Time since the shown month began: the age of the server less the game years and months
    // before it, which count from 1. In year 1, month 3, two months are taken off.
    const int64_t since = global->comm.server_time - global->player.flag_server_open_time() - (int64_t(month.year()) - 1) * game_time::year -
                          (int64_t(month.month()) - 1) * game_time::month;
    // Whole days gone by, plus one: after four and a half days it is the fifth. For a month long
    // over, the number lies past its last day and no cell is marked.
    const int today = int(since / game_time::day + 1);
    const auto effect = csv::calendar_effects(month.year(), month.month());
    window_->child<Plaque>("ribbon")->setText(LANG("CALENDAR_TITLE", {{"string", std::string(effect ? effect->effect_name2 : "")}}));
    const auto days = window_->child<List>("days");
    days->removeItems();
    days->fill(size_t(month.days().list_size()), [this, month, today](Node& cell, size_t i) { showDay(cell, month.days().list(int(i)), int(i) + 1, today); });
  }

  // day.no() is shown and compared with today and the pay day, while place goes to the server as
  // the new pay day. They agree as long as the list runs from day 1 without a gap.
  void showDay(Node& cell, const CalendarDay& day, int place, int today) {
    cell.setName("day_" + std::to_string(place));
    const bool pay = day.no() == global->player.flag_pay_day();
    const auto activity = csv::calendar_activity(day.activity_id());
    const std::string name(activity ? activity->name : "");
    setRich(*cell.child<Label>("no"), "<bb>" + std::to_string(day.no()));
    cell.child("today")->setVisible(day.no() == today);
    cell.child("pay")->setVisible(pay);
    cell.child("event")->setVisible(bool(activity));
    cell.child<Label>("name")->setText(pay && !activity ? LANG("CALENDAR_PAY_DAY") : name);
    const auto choose = [this, &cell, place, pay, event = bool(activity)] { this->choose(cell, place, pay, event); };
    // A day with nothing to tell is chosen by a tap at once. The others go on to the bubble below.
    if (!pay && !activity) return cell.onTouch(app.commClickHandler(choose));
    const std::string wages = helper::mystring::grouped(global->employee.getAllStaffWage());
    std::string tip;
    if (pay && activity)
      tip = LANG("CALENDAR_PAY_DAY") + "&" + name + "<*999971><|>" + LANG("CALENDAR_TIP_TEX1", {{"num1", place}, {"num2", wages}}) + "<*99997>" +
            LANG("CALENDAR_TIP_TEX2", {{"str1", name}, {"str2", std::string(activity->doc)}});
    else if (pay)
      tip = LANG("CALENDAR_PAY_DAY") + "<*999971><|>" + LANG("CALENDAR_ALL_PAY_DAY") + "<|><*400000>" + wages;
    else
      tip = name + "<*999971><|>" + std::string(activity->doc);
    // A tap that ends without being held counts as a choice. After a held or cancelled touch the
    // chooser stays shut, since the press has hidden it.
    bubble(cell, {.bubble = {.text = tip},
                  .press = [this] { chooser_->setVisible(false); },
                  .release =
                      [choose](const Touch& touch, bool held) {
                        if (touch.phase == Touch::ended && !held) choose();
                      }});
  }

  // Beside the day that was tapped.
  void choose(Node& cell, int place, bool pay, bool event) {
    if (pay) return chooser_->setVisible(false);  // it is that day already
    const int changed = global->player.flag_pay_day_change_times();
    chooser_->child<Label>("btn_pay/txt_act")->setText(LANG("CALENDAR_SET_PAY_DAY", {{"num", place}}));
    setRich(*chooser_->child<Label>("btn_pay/txt_price"), changed ? "<*5><w>" + std::to_string(prices::payDay(changed)) : LANG("CALENDAR_FREE"));
    chooser_->child("btn_goto")->setVisible(event);
    // Two buttons need 190, one needs 112. The size is set first, since the pay button's height
    // (132 or 54) and the halves further down are worked out from it.
    chooser_->setSize({chooser_->size().w, event ? 190.f : 112.f});
    chooser_->child("btn_pay")->setPosition(chooser_->size().w / 2, chooser_->size().h - 58);
    chooser_->child("btn_pay")->onTouch(app.commClickHandler([this, place] { setPayDay(place); }));
    chooser_->child("btn_goto")->onTouch(app.commClickHandler([this] { guidedAway(); }));
    const Point at = window_->toLocal(cell.worldCentre());
    const Size half{chooser_->size().w / 2, chooser_->size().h / 2};
    // A day in the left half gets the chooser on its right, and the other way round. The clamps
    // keep it inside the window: when it is 190 high, its centre stays at 105 or more. The window
    // must be at least as wide as the chooser and 20 higher, for std::clamp wants a lower bound
    // that isn't above the upper.
    const float side = at.x < window_->size().w / 2 ? 1 : -1;
    const float y = std::clamp(at.y, half.h + 10, window_->size().h - half.h - 10);
    chooser_->setPosition(std::clamp(at.x + side * (half.w + cell.size().w / 2 - 10), half.w, window_->size().w - half.w), y);
    chooser_->setZ(10);
    chooser_->setVisible(true);
    helper::action::scalePop(*chooser_);
  }

  void setPayDay(int place) {
    const bool guided = !upward::isForceOver();
    if (guided && place != guided_day) return;
    const int changed = global->player.flag_pay_day_change_times();
    if (changed >= limits::pay_day_changes) return helper::pop::message(LANG("CALENDAR_SETPAYDAY_TIME"));
    // The place is copied, so that spend() can call this after the player has answered its
    // question.
    const auto send = [place] { app.net.send<SET_PAY_DAY>([=](auto& request) { request.set_id(place); }); };
    const int64_t price = prices::payDay(changed);
    if (price)
      spend({{ITEM_POINT, price}}, send,
            {.ask = {.title = LANG("CALENDAR_SETPAYDAY_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price}})},
             .leave = [this] { leave(); },
             .lack = {.back = doors::calendar.back(from_)}});
    else
      send();
    // During the guide the window closes at once and doesn't wait for the reply; later it stays
    // open and the reply refreshes it.
    guidedAway();
  }
  void guidedAway() {
    if (!upward::isForceOver()) leave();
  }
  void leave() {
    // Emptied first, so that closing opens no other window.
    back = {};
    removePopSelf();
  }

  // Held apart from back, which leave() empties: setPayDay() hands it on for the way back when the
  // price can't be paid.
  Back from_;
  Ref<Node> window_ = main_node->child("window"), chooser_ = window_->child("chooser");
};

}  // namespace

WINDOW(doors::calendar, Calendar);
