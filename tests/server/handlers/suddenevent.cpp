// What happens to a company by itself: people go out to eat, a house closes for a while, somebody finds money.
#include <algorithm>

#include "app/config/prices.h"
#include "app/csv/tables/interest_event.h"
#include "app/net/commands/event.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "app/net/commands/zone.h"
#include "server/games.h"
#include "server/houses.h"
#include "server/serve.h"
#include "server/tutorial.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

constexpr double between = 5400;  // seconds
constexpr int bucket = 500, first_crayfish = 30;
// The values are those in the result_type columns of the table interest_event, so they can't be
// renumbered here alone.
enum Outcome { money = 1, better_game = 3, staff_out = 4, house_closed = 5, more_made = 6, made_later = 7, refund = 11 };

void tell(Player& me, int64_t event, const std::vector<std::pair<int, int64_t>>& items = {}) {
  InterestEventNotify news;
  news.set_id(int32_t(event));
  for (const auto& [item, count] : items) {
    auto& one = *news.mutable_items()->add_array();
    one.set_id(item);
    one.set_value(int32_t(count));
  }
  me.push<INTEREST_EVENT_NOTIFY>(news);
}

// Only those whose state really changes are set and reported, so people already fed and back
// aren't reported again when the studio's break ends.
void setOut(Player& me, const CompanyInfo& studio, bool out) {
  for (auto& employee : *me.employees().mutable_list())
    if (std::ranges::count(studio.id_employees().array(), employee.id()) && bool(employee.is_out()) != out) {
      employee.set_is_out(out);
      me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
    }
}

// Everybody who sits there and isn't at work on a game.
bool goOut(Player& me, double seconds, int no = 0) {
  // Sends out the first studio that fits and stops there; no picks one studio by number, and 0
  // lets any do.
  for (auto& studio : *me.of<CompanyInfoList>().mutable_list()) {
    const auto& seats = studio.id_employees().array();
    const bool empty = std::ranges::count(seats, 0) == seats.size();
    if (empty || studio.status() || studio.is_employee_out() || studio.is_close() || (no && studio.no() != no)) continue;
    studio.set_is_employee_out(1);
    // The timer's id is the studio's number, which staff_back and comeBack use to find and stop
    // it.
    studio.set_employee_out_end(int32_t(me.start("staff_back", seconds, studio.no())));
    setOut(me, studio, true);
    me.push<COMPANY_CHANGE_NOTIFY>(studio);
    return true;
  }
  return false;
}

void comeBack(Player& me, CompanyInfo& studio) {
  // Feeding can bring everybody back early; a timer left running would then end a later break too
  // soon.
  me.stop("staff_back", studio.no());
  studio.set_is_employee_out(0);
  studio.set_employee_out_end(0);
  setOut(me, studio, false);
  me.push<COMPANY_CHANGE_NOTIFY>(studio);
}

// A house that stands, and isn't being worked on.
bool closesHouse(Player& me, const csv::InterestEvent& event) {
  // The event names the kind of house in arg_value and the length of the closing in result_value1.
  // Only the first house that fits is closed.
  for (auto& house : *me.of<BuildingInfoList>().mutable_list()) {
    if (house.build_id() != event.arg_value || house.lv() < 1 || house.is_lv_up() || house.is_close()) continue;
    closeHouse(me, house, int(event.id), double(event.result_value1));
    return true;
  }
  return false;
}

// What a house is making just now: more of it, or, if it got wet, the same from the start; or it takes longer.
bool changeWork(Player& me, const csv::InterestEvent& event) {
  // The table gives shares in ten-thousandths, so 15000 stands for one and a half times.
  constexpr int64_t whole = 10000;
  // The old timer is stopped before the new one starts, so the work can't be finished at the old
  // time; end_time follows the new one.
  const auto begin = [&](MakeInfo& make, double seconds) {
    me.stop("made", make.id());
    make.set_end_time(int32_t(me.start("made", seconds, make.id())));
  };
  bool changed = false;
  for (auto& make : *me.of<MakeInfoList>().mutable_list()) {
    if (make.build_id() != event.arg_value || make.is_finish()) continue;
    if (event.result_type1_1 == made_later) {
      const double done = double(Server::one().now() - make.begin_time()) / std::max(1, make.end_time() - make.begin_time());
      // Sets the time still to go: work of 1000 seconds that is half done, with a value of 2000,
      // gets 1000 * (1 + 0.2 - 0.5) = 700 more seconds.
      begin(make, make.base_seconds() * (1 + double(event.result_value1) / whole - done));
    } else if (event.result_value1 > 0) {
      // Whole numbers cut off the rest: 3 pieces at 15000 become 4.
      make.set_num(int32_t(make.num() * event.result_value1 / whole));
    } else {
      begin(make, make.base_seconds());
      // The start moves as well, else the share already done would be reckoned from the lost work.
      make.set_begin_time(int32_t(Server::one().now()));
    }
    me.push<MAKE_CHANGE_NOTIFY>(make);
    changed = true;
  }
  return changed;
}

// False means that the event doesn't fit now and that nothing was changed, so the caller can try
// another one.
bool happen(Player& me, const csv::InterestEvent& event) {
  switch (event.result_type1_1) {
    case money:
      // A loss happens only to a company that can pay all of it.
      if (event.result_value1 < 0 && me.has(MONEY) < -event.result_value1) return false;
      if (event.result_value1 < 0)
        me.take(MONEY, -event.result_value1);
      else
        me.give(MONEY, event.result_value1);
      tell(me, event.id);
      return true;
    case staff_out:
      // The staff must be able to leave first; only then do unfinished games of the event's
      // subject get better.
      if (!goOut(me, double(event.result_value1))) return false;
      if (event.result_type2_1 == better_game)
        for (auto& game : *me.of<DevelopInfoList>().mutable_list())
          if (game.subject() == event.arg_value && game.end_time() > Server::one().now()) improve(me, game, int(event.result_value2));
      tell(me, event.id);
      return true;
    // No news is sent from here, unlike in the other cases; closeHouse is given the event's id.
    case house_closed: return closesHouse(me, event);
    case more_made:
    case made_later:
      if (!changeWork(me, event)) return false;
      tell(me, event.id);
      return true;
    case refund: {  // what went into the shop today
      std::vector<std::pair<int, int64_t>> items;
      // Only these two coins are paid back, from the sums that ITEM_BUY noted in shop.cpp.
      for (const int paid : {MONEY, POINT})
        if (const auto sum = noted(me.notes("spent"), std::to_string(paid), int64_t(0))) items.emplace_back(paid, sum);
      if (items.empty()) return false;
      // The sums are already copied into items; clearing the note keeps the same purchases from
      // being refunded twice.
      me.notes("spent").clear();
      for (const auto& [item, count] : items) me.give(item, count);
      tell(me, event.id, items);
      return true;
    }
    default: return false;
  }
}

// Keeps the time at which the timer should go off, so that the handler can tell how late it really
// is.
void wait(Player& me) { me.notes("happening")["due"] = me.start("happening", between); }

FeedInfo feedInfo(Player& me, const CompanyInfo& studio) {
  FeedInfo info;
  info.set_company_no(studio.no());
  info.set_end_time(studio.employee_out_end());
  // The list keeps the order of the seats, with 0 for an empty seat or for somebody who isn't out.
  // The test of id comes first, so an empty seat isn't looked up.
  for (const int64_t id : studio.id_employees().array()) info.mutable_employees()->add_array(id && me.employee(id).is_out() ? id : 0);
  return info;
}

}  // namespace

BORN(happening) {
  me.flags().set_feed_item_num(first_crayfish);
  wait(me);
}

DAY(happening) { me.notes("spent").clear(); }

// Nothing happens to whoever is away or still learns, nor to whom hours go by at once.
WHEN(happening) {
  // Must be read before wait, which writes the next time over it.
  const int64_t late = Server::one().now() - me.notes("happening").value("due", int64_t(0));
  // Set before any return below, so that the chain of events goes on even when this one is
  // skipped.
  wait(me);
  if (!me.caller() || learning(me) || late > 60) return;
  auto& last = me.notes("happening")["last"];  // isn't news again at once
  std::vector<const csv::InterestEvent*> fitting;
  for (const auto& event : csv::interest_event)
    if (event.id != last && event.lv_min <= me.info().level() && me.info().level() <= event.lv_max) fitting.push_back(&event);
  // Draws without putting back: an event that can't happen is struck out and another is tried,
  // until one happens or none is left. Only one that happened is remembered as the last.
  while (!fitting.empty()) {
    const auto at = fitting.begin() + stage::random(0, int(fitting.size()) - 1);
    if (happen(me, **at)) return void(last = (*at)->id);
    fitting.erase(at);
  }
}

WHEN(staff_back) { comeBack(me, me.studio(int(id))); }

// ---- Crayfish for those who are out ----

SERVE(COMPANY_FEED_INFO) { answer = feedInfo(me, me.studio(request.id())); }

SERVE(COMPANY_FEED) {
  if (request.array_size() < 2) refuse("人已经回来了");
  auto& studio = me.studio(int(request.array(0)));
  auto& employee = me.employee(request.array(1));
  // The employee must be out and must have a seat in this very studio.
  if (!employee.is_out() || !std::ranges::count(studio.id_employees().array(), employee.id())) refuse("人已经回来了");
  employee.set_is_out(0);
  me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  answer = feedInfo(me, studio);
  // Once the list shows only zeros nobody is out any more, and the studio's break ends before its
  // timer does.
  if (std::ranges::count(answer.employees().array(), 0) == answer.employees().array_size()) comeBack(me, studio);
}

SERVE(COMPANY_FEED_COST) {
  auto& flags = me.flags();
  // The free stock goes first, then MONEY is taken for each throw. COMPANY_FEED itself charges
  // nothing.
  if (flags.feed_item_num() > 0)
    flags.set_feed_item_num(flags.feed_item_num() - 1);
  else if (me.has(MONEY) >= prices::crayfish_throw)
    me.take(MONEY, prices::crayfish_throw);
  else
    refuse("小龙虾扔完了");
}

SERVE(COMPANY_FEED_ITEM_BUY) {
  me.take(POINT, prices::crayfish_bucket);
  me.flags().set_feed_item_num(me.flags().feed_item_num() + bucket);
}

ORDER(hungry, "[STUDIO]  the people of a studio sneak out for an hour") {
  constexpr int tasting = 1;
  // Without a number in the order, 0 lets goOut take the first studio that can leave.
  if (goOut(order.me(), 3600, int(order.number())))
    tell(order.me(), tasting);
  else
    order.reply = "nobody could leave";
}

ORDER(happen, "EVENT  one of the table interest_event") {
  // Skips the tests for level, lateness and repetition that the timer makes; the conditions within
  // happen still hold.
  const auto event = csv::interest_event(order.number());
  if (!event || !happen(order.me(), *event)) order.reply = "that can't happen now";
}
