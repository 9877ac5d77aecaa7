// The canteen: three free meals a day, for up to ten who are hungry.
#include <algorithm>
#include <ctime>
#include <set>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/combo.h"
#include "app/csv/tables/employee.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/staff/staff_sheet.h"
#include "app/module/welfare/doors.h"
#include "app/net/commands/staff.h"
#include "app/system/calm.h"
#include "stage/bars.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo, LogicMsg_pb::EmployeeInfoList;

namespace {

// Serves the meal of the hour. The player picks guests from the EMPLOYEE_LIST answer, cook() sends
// the order, and the ENERGY_GET answer starts eat(), whose timed steps empty the box and raise the
// bars before EatOver pops up and ready() frees the table. initPanel() draws the table from the
// clock, csv::combo and the player's flags. From cook() to ready(), eating_ keeps the window open
// and the choice fixed. before_ and fresh_ must be noted before the order goes out, since the
// answer is measured against them.
enum Meal { plain = 1, premium = 2 };
constexpr size_t most_guests = 10;
constexpr int parts = 4;             // bites in the box
constexpr float over_and_done = 90;  // how much one still sees of a meal that is

// The energy in a full pot. Any number but premium gets the plain 300.
int64_t poolOf(int meal) { return meal == premium ? 1000 : 300; }

// The hour comes from the server's time, read in the device's time zone. localtime hands out a
// shared buffer, so the value is copied at once.
std::tm clockNow() {
  const time_t time = global->comm.server_time;
  return *std::localtime(&time);
}

// What came of it.
class EatOver final : public PopupLayer {
 public:
  EatOver(int guests, int64_t eaten, int64_t left) : PopupLayer("welfare/EatOver", {.mask_closable = true, .pop_layer = 2}) {
    const auto window = main_node->child("window");
    setRich(*window->child<Label>("txt_text"),
            LANG(left > 0 ? "WELFARE_MEAL_EAT_OVER_TEXT1" : "WELFARE_MEAL_EAT_OVER_TEXT2", {{"num", guests}, {"text", eaten}, {"other", left}}));
    window->child("btn_ok")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    helper::action::panelComeIn(*main_node);
  }
};

class SuperMeal final : public PopupLayer {
 public:
  SuperMeal() : PopupLayer("welfare/SuperMeal", {.mask_closable = true}) {
    back = doors::welfare.back();
    button_->onTouch(app.commClickHandler([this] {
      // The button has no kind of its own: it joins a premium pot that has begun, and otherwise
      // orders a plain one.
      if (somebodyChosen()) cook(orderFor(kind()));
    }));
    table_->child("btn_premium")->onTouch(app.commClickHandler([this] { orderPremium(); }));
    main_node->child("window/btn_close")->onTouch(app.commClickHandler([this] {  // the only way out that doesn't lead back
      if (eating_) return;
      back = {};
      removePopSelf();
    }));
    helper::action::panelComeIn(*main_node);

    listen<EMPLOYEE_LIST>([this](const EmployeeInfoList& staff) { showStaff(staff); });
    listen<ENERGY_GET>([this](const auto&) { eat(); }, [this] { ready(); });
  }

 private:
  void askServer() override { app.net.send<EMPLOYEE_LIST>(); }
  void onEnter() override {
    initPanel();
    every(1, [this, last = clockNow().tm_hour]() mutable {
      // Looks every second but redraws only when the hour has changed. A change during a meal is
      // noted without drawing, because ready() calls initPanel() at the end anyway.
      if (const int hour = clockNow().tm_hour; std::exchange(last, hour) != hour && !eating_) initPanel();
    });
  }
  void onPopClose() override {
    // While a meal is running the window has to stay, for the timed steps of eat() work on its
    // nodes.
    if (!eating_) removePopSelf();
  }

  // ---- The table ----
  bool started() const { return window_open_ && (global->player.flag_energy_get_status() >> window_open_ & 1); }
  // Both status flags hold one bit for each meal, at the position of its number: for meal 2, a
  // status of 4 (binary 100) says that its pot was begun. The second flag counts only if the first
  // is set.
  int kind() const { return started() && (global->player.flag_energy_get_status2() >> window_open_ & 1) ? premium : plain; }
  // Before anybody has eaten the flag doesn't speak of this meal, so the pot is taken as a full
  // plain one, 300.
  int64_t left() const { return started() ? global->player.flag_energy_get_left() : poolOf(plain); }
  bool canEat() const { return window_open_ && left() > 0; }

  void initPanel() {
    const int hour = clockNow().tm_hour;
    // The loop sets this only for a meal that is open. The 0 must come first, or the last meal
    // would stay open after its hours. The number 0 stands for no meal in started() and canEat().
    window_open_ = 0;
    int64_t next = 0;
    bool over = false;
    for (const auto& row : csv::combo) {
      const int number = int(row.id);
      const auto dish = table_->child("dish_" + std::to_string(number));
      // The first hour belongs to the meal, the last doesn't: from 11 to 13 means open at 11 and
      // 12, gone from 13 on.
      const bool open = row.time_b <= hour && hour < row.time_e, gone = hour >= row.time_e;
      if (open) window_open_ = number;
      // Keeps the first start that is still to come, so the rows have to stand in the order of
      // their hours. It stays 0 when no meal follows.
      if (!next && hour < row.time_b) next = row.time_b;
      // Overwritten by each row, so after the loop it tells whether the last meal in the table has
      // ended.
      over = gone;
      const auto picture = dish->child<Sprite>("img");
      picture->setGrey(!open);
      picture->setOpacity(gone ? over_and_done : 255);
      picture->setScale(open ? 1.25f : 1);
      setRich(*dish->child<Label>("txt_time"), open ? LANG("WELFARE_MEAL_TIME_OK") : fmt::format("{}:00-{}:00", row.time_b, row.time_e));
    }
    // The meal is being served, but its pot is empty. Its dish was drawn as open in the loop and
    // is now greyed again.
    const bool eaten = window_open_ && !canEat();
    if (eaten) {
      const auto dish = table_->child("dish_" + std::to_string(window_open_));
      const auto picture = dish->child<Sprite>("img");
      picture->setGrey(true);
      picture->setOpacity(over_and_done);
      setRich(*dish->child<Label>("txt_time"), LANG("WELFARE_MEAL_HAVE_EAT"));
    }
    // left() and kind() depend on window_open_, so the box can only be filled after the loop.
    // Between meals it is shown whole but faint.
    fillBox(window_open_ ? bitesOf(left()) : parts);
    table_->child("bento")->setOpacity(window_open_ ? 255 : 110);
    table_->child("txt_tip")->setVisible(!canEat());
    // An emptied pot comes before the question of the hour, and only then does it matter whether
    // another meal follows. "num" is the hour at which that one starts.
    table_->child<Label>("txt_tip")->setText(LANG(eaten ? "WELFARE_MEAL_TIP_TEX1" : over ? "WELFARE_MEAL_TIP_TEX3" : "WELFARE_MEAL_TIP_TEX2", {{"num", next}}));
    main_node->child("window/txt_chosen")->setOpacity(canEat() ? 255 : 110);
    for (const auto& row : list_->items())
      if (const auto box = row->seek("chosen")) box->setVisible(canEat());  // the last rows may still be on their way
    button_->setVisible(canEat());
    button_->setTitle(LANG("WELFARE_MEAL_BTN_NAME1"));
    button_->label().setPosition(button_->centre() + Point{0, 15});
    button_->child<Label>("txt_energy")->setText(std::to_string(left()));
  }

  // The box is only full before the first has eaten of it, and only empty when nothing is left.
  int bitesOf(int64_t energy) const {
    const int64_t pool = poolOf(kind());
    // Rounds up to whole bites. Of a pot of 300, 1 still shows one bite, 150 shows two and 0 none.
    // 299 would round up to four, but the clamp holds it at three, since something has been eaten.
    return energy >= pool ? parts : int(std::clamp<int64_t>((energy * parts + pool - 1) / pool, 0, parts - 1));
  }
  void fillBox(int bites) {
    for (int i = 1; i <= parts; ++i) {
      const auto bite = table_->child<Sprite>("bento/part_" + std::to_string(i));
      bite->setPicture((kind() == premium ? "#welfare/feast_" : "#welfare/bite_") + std::to_string(i));
      // Bites go from part_1 onwards: with three left, i > 1 keeps parts 2 to 4.
      const bool there = i > parts - bites;
      // Only a bite that is eaten right now shrinks away. When the panel is merely redrawn, parts
      // are shown or hidden at once.
      if (!there && bite->visible() && eating_) {
        bite->run(scaleTo(0, 0.3f).ease(backIn).then(call([bite = bite.get()] {
          bite->setVisible(false);
          // Once hidden, the bite gets its size back, or it would stay invisible at scale 0 when
          // the box is filled again.
          bite->setScale(1);
        })));
      } else {
        bite->setVisible(there);
      }
    }
  }

  // ---- Who is hungry ----
  void showStaff(const EmployeeInfoList& staff) {
    staff_.assign(staff.list().begin(), staff.list().end());
    // Whoever has left the staff must leave the choice too. A stale id would use up one of the ten
    // seats and take a share when eat() divides the energy.
    std::erase_if(chosen_, [this](int64_t id) { return !std::ranges::count(staff_, id, &EmployeeInfo::id); });
    // The share of energy that is left, so 20 of 100 is hungrier than 30 of 60. Without a maximum
    // one counts as full, which also avoids dividing by zero.
    const auto hunger = [](const EmployeeInfo& one) { return one.energy_max() > 0 ? float(one.energy()) / float(one.energy_max()) : 1.f; };
    // The hungriest come first. Among equals ~ turns the order round, as ~5 is less than ~3, so
    // higher quality and then more stars lead.
    std::ranges::sort(
        staff_, [&](const auto& a, const auto& b) { return std::tuple(hunger(a), ~a.quality(), ~a.star()) < std::tuple(hunger(b), ~b.quality(), ~b.star()); });
    showChosen();
    helper::component::fillInTurn(*list_, staff_.size(), 0.05f, [this](Node& row, size_t i) { showGuest(row, staff_[i]); });
  }

  void showGuest(Node& row, const EmployeeInfo& one) {
    const auto kind = csv::employee(one.employee_id());
    // eat() finds the row again by this name.
    row.setName("guest_" + std::to_string(one.id()));
    setRich(*row.child<Label>("txt_name"),
            fmt::format("<{}>{} <bb-4>{}", helper::logic::getQualityRichTag(one.quality()), kind ? kind->name : "", LANG("STAFF_ENERGY_TEXT")));
    const auto face = helper::component::createStaffItemIcon(one.id(), {.level = one.level(), .scale = 0.75f});
    face->setPosition(row.child("face")->centre());
    row.child("face")->add(face);
    showEnergy(*row.child<Bar>("bar"), one.energy(), one.energy_max());
    row.child("full")->setVisible(one.energy() >= one.energy_max());
    row.child("chosen")->setVisible(canEat());
    // The mark is read from chosen_, so a choice outlives a new filling of the list.
    row.child<Button>("chosen")->setPressed(chosen_.contains(one.id()));
    // The id is copied, because the next staff list replaces the entry that one refers to.
    row.onTouch(app.tintClickHandler([this, &row, id = one.id()] { choose(row, id); }, ClientApp::each_tap));
  }
  static float percentOf(const EmployeeInfo& one, double more) {
    // Never above 100: 80 of 200 with 30 more gives 55, and 190 with 30 more stops at 100.
    return one.energy_max() > 0 ? std::min(100.f, float((one.energy() + more) * 100 / one.energy_max())) : 0;
  }

  void choose(Node& row, int64_t id) {
    // No changes during a meal, for eat() divides what was eaten by the size of chosen_.
    if (!canEat() || eating_ || tappedTwice(row)) return;
    // erase returns how many it removed. A 0 means that the guest wasn't chosen yet, and only then
    // does the limit apply, so one can be taken back at a full table.
    if (!chosen_.erase(id)) {
      if (chosen_.size() >= most_guests) return helper::pop::message(LANG("WELFARE_MEAL_CHOSE"));
      chosen_.insert(id);
    }
    row.child<Button>("chosen")->setPressed(chosen_.contains(id));
    showChosen();
  }
  void showChosen() {
    main_node->child<Label>("window/txt_chosen")
        ->setText(LANG("WELFARE_MEAL_CHOSE_TIP1") + "  " + LANG("WELFARE_MEAL_CHOSE_TIP2", {{"num", int64_t(chosen_.size())}}));
  }

  // ---- The meal ----
  bool somebodyChosen() {
    // Asking has an effect the player sees, so orderPremium() asks this last, when nothing else
    // stands in the way.
    if (chosen_.empty()) helper::pop::message(LANG("WELFARE_MEAL_CHOSE_MIN_1"));
    return !chosen_.empty();
  }
  // Which one, and then who eats it.
  std::vector<int64_t> orderFor(int meal) const {
    // The first number is the kind of meal, the rest are the guests in the order of staff_: a
    // plain meal for 57 and 12 becomes {1, 57, 12}. cook() relies on that first place.
    std::vector<int64_t> order{meal};
    for (const auto& one : staff_)
      if (chosen_.contains(one.id())) order.push_back(one.id());
    return order;
  }

  // The big menu isn't on the card yet: its button waits, hidden.
  void orderPremium() {
    const auto row = csv::combo(window_open_);
    if (!row || eating_ || !somebodyChosen()) return;
    const auto order = orderFor(premium);
    // Only starting the pot costs something. If it has begun, the order goes out without spend().
    if (started()) return cook(order);
    // The question about the price may outlast this window. If the window is still there, cook()
    // runs the whole round. If not, the bare request goes out, with nothing to animate.
    const auto send = [window = Weak<SuperMeal>(this), order] {
      if (const auto open = window.lock()) return open->cook(order);
      app.net.send<ENERGY_GET>([&](auto& request) { request.mutable_array()->Assign(order.begin(), order.end()); });
    };
    spend({{row->item_id, row->item_count}}, send,
          {.ask = {.title = LANG("WELFARE_MEAL_EAT_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", row->item_count}})},
           .lack = {.back = doors::meals.back(), .pop_layer = 2}});
  }

  void cook(const std::vector<int64_t>& order) {
    fresh_ = !started();
    // Until the answer comes, kind() calls a new pot plain, so its size is taken from the order:
    // 1000 for premium. A pot that has begun gives what is left in it.
    before_ = fresh_ ? poolOf(int(order[0])) : left();
    eating_ = true;
    button_->setVisible(false);
    table_->child("txt_tip")->setVisible(true);
    table_->child<Label>("txt_tip")->setText(LANG("WELFARE_MEAL_TIP_TEX4"));
    // If the request couldn't be sent no answer will come, so the table is freed at once.
    if (!hold_.send<ENERGY_GET>([&](auto& request) { request.mutable_array()->Assign(order.begin(), order.end()); })) return ready();
    // Without an answer the table would stay locked. After ten seconds it is freed, and eat()
    // stops this timer when the answer arrives.
    patience_ = after(10, [this] { ready(); });
  }

  // The box goes, and something better comes in its place.
  float bringFeast() {
    // The copy must be made before fillBox() changes the pictures: it carries the old box away
    // while the real one, refilled, slides in from the right. The 0.5 seconds returned are what
    // eat() waits before the first bite.
    const auto box = table_->child("bento"), old = box->clone();
    table_->add(old, 1);
    old->run(moveBy({-100, 50}, 0.5f).with(fadeOut(0.5f)).then(removeSelf()));
    fillBox(bitesOf(before_));
    const Point place = box->position();
    box->setPosition(place + Point{120, 0});
    box->run(moveTo(place, 0.5f).ease(backOut));
    return 0.5f;
  }

  // Bite by bite, and everybody's bar rises with it.
  void eat() {
    unschedule(patience_);
    // The box has shown plain bites so far, so it is exchanged only when this order has started a
    // premium pot.
    const float begin = fresh_ && kind() == premium ? bringFeast() : 0;
    // The answer itself isn't read. What was eaten is the difference between the pot noted by
    // cook() and the player's flag now.
    const int64_t eaten = before_ - left();
    // From 300 down to 100 the box goes from four bites to two, in two steps. At least one bite
    // stays until initPanel() clears it at the end, and there is at least one step, so the bars
    // rise even if no bite goes.
    const int full = bitesOf(before_), rest = std::max(1, bitesOf(left())), steps = std::max(1, full - rest);
    for (int step = 1; step <= steps; ++step)
      after(begin + 0.5f * float(step), [=, this] {
        fillBox(std::max(rest, full - step));
        // Each guest's share up to this step: 200 eaten by four in two steps gives 25, then 50. It
        // is added to the energy in staff_, which stays as it was before the meal, so the shares
        // mustn't be added up.
        const double more = double(eaten) * step / double(steps * std::max<size_t>(1, chosen_.size()));
        // A row that can't be found by its name is passed over.
        for (const auto& one : staff_)
          if (const auto row = chosen_.contains(one.id()) ? list_->seek("guest_" + std::to_string(one.id())) : Ref<Node>()) {
            const auto bar = row->child<Bar>("bar");
            helper::action::changePercent(*bar, bar->percent(), percentOf(one, more), 0.5f);
            row->child<Label>("bar/txt_num")
                ->setText(fmt::format("{}/{}", std::min<int64_t>(one.energy_max(), one.energy() + int64_t(more)), one.energy_max()));
          }
      });
    // Half a second after the last bite. The number of guests is taken along from the start, as
    // chosen_ is emptied here. The new staff list then brings the true energy and clears the
    // marks.
    after(begin + 0.5f * float(steps + 1), [this, eaten, guests = int(chosen_.size())] {
      popUp<EatOver>(guests, eaten, left());
      ready();
      chosen_.clear();
      app.net.send<EMPLOYEE_LIST>();
    });
  }
  // Every round ends here, whether it was eaten, couldn't be sent or got no answer. eating_ must
  // be off before initPanel(), so that the box is redrawn without shrinking bites.
  void ready() {
    unschedule(patience_);
    eating_ = false;
    initPanel();
  }

  Ref<Node> table_ = main_node->child("window/table");
  Ref<Button> button_ = table_->child<Button>("btn_meal");
  Ref<List> list_ = main_node->child<List>("window/list");
  Hold hold_{*this, {ENERGY_GET}, {.cards = true}};
  // Sorted by showStaff(). Rows, orders and the rising bars all go by it.
  std::vector<EmployeeInfo> staff_;
  std::set<int64_t> chosen_;
  int window_open_ = 0;  // the meal that is served now
  int64_t before_ = 0;   // in the pot, before this round
  int patience_ = 0;
  bool eating_ = false, fresh_ = false;  // nobody has eaten of it before
};

}  // namespace

WINDOW(doors::meals, SuperMeal);
