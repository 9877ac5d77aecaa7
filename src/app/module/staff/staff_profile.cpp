// The first page of an employee's card: what he is and earns, his next level, star or promotion, a snack, and the way out.
#include <algorithm>

#include "app/app.h"
#include "app/comm/staff_status.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_star.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/staff/staff_detail.h"
#include "app/module/staff/staff_sheet.h"
#include "app/net/commands/staff.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;

namespace {

using feature::dismissals;

// Tells which kind of button was tapped, so that btnStaffStarUp() can refuse the wrong one. It is
// not sent: the request carries the employee's id alone.
enum Rise { star = 1, quality = 2 };
// The row for his kind at the given star and quality, or null if the table has none; callers must
// test it.
const csv::EmployeeStar* costOf(const LogicMsg_pb::EmployeeInfo& who, int star, int quality) {
  const auto row = csv::employee_star(EmployeeManager::kindOf(who.employee_id()), star, quality);
  return row ? &*row : nullptr;
}

// Pieces have a bar of their own.
std::string costText(const csv::EmployeeStar* row) {
  // Without a row or a currency the text is empty. Otherwise the items follow the currency: 10 of
  // item 5 add " <*5>10".
  if (!row || !row->money_type) return "";
  std::string text = priceTag(row->money_type, row->money_count);
  for (const auto& [item, count] : csv::pairs(row->item_id, row->item_count)) text += fmt::format(" <*{}>{}", item, count);
  return text;
}

// show() draws the whole page anew from who(), the player and the items held, so handlers only
// send and keep no state of their own. Stars and promotions share btnStaffStarUp(), and energy
// comes from a snack or, if none is held, from points.
class ProfilePage final : public StaffPage {
 public:
  explicit ProfilePage(StaffDetail& card) : StaffPage(card, "staff/deail_panel") {
    const bool dismisses = global->player.level() >= csv::system_unlock(dismissals)->lv;
    layout_->child("btn_fire")->setVisible(dismisses);
    if (!dismisses) {  // standing, the button beside it has the row for itself
      // The other button takes over the name, so onTouch, gray() and the red dot find the right
      // one later. This has to happen before the handlers are attached below.
      layout_->child("btn_level")->remove();
      const auto alone = layout_->child("btn_level_alone");
      alone->setName("btn_level");
      alone->setVisible(true);
    }
    const auto on = [&](const char* name, std::function<void()> fn) { layout_->child(name)->onTouch(app.commClickHandler(std::move(fn))); };
    on("btn_level", [this] { onBtnLevel(); });
    // who() is asked at the tap, not when the page is built, so the button serves whoever the card
    // shows then.
    on("btn_fire", [this] { doors::dismissal(who().id()); });
    on("add_energy", [this] { onBtnEnergyAdd(); });
    on("star_up", [this] { btnStaffStarUp("star_up", star); });
    on("quality_up", [this] { btnStaffStarUp("quality_up", quality); });
    // The name goes along because the click sound is changed on the very button that was tapped.
    for (const char* one : {"Shalon_getStaff", "top_star"}) on(one, [this, one] { btnStaffStarUp(one, star); });
    layout_->child("energy_list_bg")->onTouch([](Node&, const Touch&) {});  // a tap on it is none beside it
    layout_->child("catcher")->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase == Touch::ended) showSnacks(false);
    });
  }

  void show() override {
    showSheet(*layout_, who(), true);
    showState();
    showPieces();
    showLevel();
    starUpNeed();
    // An open list of snacks is drawn again, so that its counts follow what was just eaten or
    // gained.
    if (layout_->child("energy_list_bg")->visible()) showSnacks(true);
  }

 private:
  // The dot is looked up by employee_id(), not by the id that the commands use.
  void dot(const char* name, int part, Point offset = {-25, -20}) {
    global->red.checkRed(layout_->child(name).get(), RedTypes::Employee, {.red_type = part, .id = who().employee_id()}, {.offset = offset, .corner = 2});
  }

  void showState() {
    const int no = who().company_no();
    std::string text = LANG("STAFF_NEW_STATE_1");
    // The first text stands unless he has a seat and a studio number above 0; then the studio's
    // name replaces it.
    if (who().status() != staff_status::unseated && no > 0) text = LANG("STAFF_NEW_STATE_0", {{"txt", global->company.nameOf(no)}});
    // Arrest or work is added behind the place. Arrest wins, so somebody arrested is not also
    // called busy.
    if (who().is_arrested())
      text += LANG("STAFF_NEW_STATE_2");
    else if (who().status() == staff_status::busy)
      text += LANG("STAFF_FANMANG");
    setRich(*layout_->child<Label>("Text_34"), text);
    layout_->child("studio_in")->setVisible(card_.seatedHere());
  }

  // ---- Stars and promotions ----
  int64_t pieces() const { return global->item.getItemNum(csv::employee(EmployeeManager::kindOf(who().employee_id()))->piece_id); }

  void showPieces() {
    const auto* cost = costOf(who(), who().star(), who().quality());
    const auto group = layout_->child("process");
    // A step that takes no pieces hides the bar, which also keeps the division below from a
    // missing row or a zero.
    group->setVisible(cost && cost->piece_count > 0);
    if (!group->visible()) return;
    const auto bar = group->child<Bar>("process_card");
    // The bar stops at 100 while the text keeps the true numbers: 30 pieces for a step of 20 fill
    // it and read 30/20.
    const float percent = std::min(100.f, 100 * float(pieces()) / float(cost->piece_count));
    bar->setPercent(percent);
    group->child<Label>("txt_process")->setText(fmt::format("{}/{}", pieces(), cost->piece_count));
    // show() runs again and again; without this the effects would pile up on the bar.
    if (const auto before = bar->find("star_up")) before->remove();
    if (percent >= 100) helper::component::addAnimation(*bar, "staff_up", removeSelf(), {-3, 0})->setName("star_up");
  }

  void starUpNeed() {
    // Four buttons share this place. Below the highest quality there are two, for star and
    // promotion; at the highest there is one for stars, or, with the last star reached, the one
    // without a price.
    const bool golden = who().quality() >= limits::quality, at_top = who().star() >= limits::star;
    layout_->child("star_up")->setVisible(!golden);
    layout_->child("quality_up")->setVisible(!golden);
    const auto one = layout_->child("Shalon_getStaff");
    one->setVisible(golden && !at_top);
    layout_->child("top_star")->setVisible(golden && at_top);  // nothing follows, so it has no price
    if (golden) {
      setRich(*one->child<Label>("Text_24"), LANG("STAFF_STAR_UP"));
      setRich(*one->child<Label>("txt_need"), costText(costOf(who(), who().star(), who().quality())));
      // The rest concerns the two buttons that are hidden now.
      return dot("Shalon_getStaff", red_type::star);
    }
    // At the last star, the star button shows what the first star after the promotion will cost:
    // from quality 20 that is the row for star 1 and quality 30.
    const auto next = at_top ? costOf(who(), 1, who().quality() + 10) : costOf(who(), who().star(), who().quality());
    setRich(*layout_->child<Label>("star_up/need"), costText(next));
    const auto promote = layout_->child("quality_up");
    // A promotion is paid from the row of the last star, so its price can be shown before he gets
    // there.
    setRich(*promote->child<Label>("need"), costText(costOf(who(), limits::star, who().quality())));
    // The effect is attached anew on each draw, and it has to vanish once he has been promoted and
    // is no longer at the last star.
    if (const auto before = promote->find("shengpin")) before->remove();
    if (at_top) helper::component::addAnimation(*promote, "shengpin", {}, {-8, 0}, -1)->setName("shengpin");
    gray(*layout_->child("star_up"), at_top);  // one comes after the other
    gray(*promote, !at_top);
    dot("star_up", red_type::star);
    dot("quality_up", red_type::quality);
  }

  void btnStaffStarUp(const char* button, Rise rise) {
    const auto* cost = costOf(who(), who().star(), who().quality());
    const bool at_top = who().star() >= limits::star;
    if (!cost) return;
    if (at_top && who().quality() >= limits::quality) return helper::pop::message(LANG("STAFF_STAR_MAX"));
    // Stars come before a promotion, and at the last star only the promotion is left, so each
    // button is refused while it is the other's turn.
    if (!at_top && rise == quality) return helper::pop::message(LANG("STAFF_STAR_MIN"));
    if (at_top && rise == star) return helper::pop::message(LANG("STAFF_STAR_UP_WITH_QUALITY"));
    Lack lack{.back = card_.reopen()};
    // Pieces are tested first and apart from the rest, since they are not part of the price given
    // to spend(). With 30 of 50 in hand, 20 are asked for.
    if (const int64_t few = cost->piece_count - pieces(); few > 0) {  // only fairs bring more of them
      lack.need = {{EmployeeManager::kindOf(who().employee_id()), few}};
      doors::shortfall(lack);
      return;
    }
    Cost price{{currency(cost->money_type), cost->money_count}};
    // The price holds just the currency at this point, so a lack of it is told before any item is
    // looked at. Plain money is left to spend().
    if (const auto points = missing(price); currency(cost->money_type) != ITEM_MONEY && !points.empty()) {
      lack.need = points;
      doors::shortfall(lack);
      return;
    }
    // Items join the price only after the test above, so spend() gets currency and items together.
    std::ranges::copy(csv::pairs(cost->item_id, cost->item_count), std::back_inserter(price));
    const auto send = [id = who().id()] { app.net.send<EMPLOYEE_STAR_UP>([=](auto& request) { request.set_id(id); }); };
    // The sound belongs to a gain, so it is set only if spend() returns true.
    if (spend(price, send, {.lack = lack})) layout_->child(button)->data<ClickSound>().name = "star_gained";
  }

  // ---- Levels ----
  void showLevel() {
    const int64_t has = global->player.flag_data_point(), need = who().next_exp();
    // A need of 0 means that no level follows: the bar is full, the text says so, and nothing is
    // divided by zero. With 250 of 1000 the bar stands at 25.
    layout_->child<Bar>("exp/exp_process")->setPercent(need > 0 ? std::min(100.f, 100 * float(has) / float(need)) : 100);
    using helper::mystring::grouped;
    layout_->child<Label>("exp/txt_exp")->setText(need > 0 ? LANG("STAFF_EXP", {{"num1", grouped(has)}, {"num2", grouped(need)}}) : LANG("HIGHEST_LEVEL"));
    gray(*layout_->child("btn_level"), asGoodAsCompany());
    dot("btn_level", red_type::level, {-5, -15});
  }
  // An employee can't rise above the company's level; being level with it already counts as the
  // end.
  bool asGoodAsCompany() const { return who().level() >= global->player.level(); }

  void onBtnLevel() {
    const auto send = [id = who().id()] { app.net.send<EMPLOYEE_LV_UP>([=](auto& request) { request.set_id(id); }); };
    if (asGoodAsCompany()) return send();  // the server says why not, whatever it would cost
    spend({{ITEM_DATA_POINT, who().next_exp()}}, send, {.lack = {.back = card_.reopen(), .pop_layer = 2, .for_sale = false}});
  }

  // ---- Snacks ----
  void onBtnEnergyAdd() {
    // With any snack in hand the list opens, even if he is not hungry; itemClick() refuses him
    // then.
    if (std::ranges::any_of(ITEM_SNACKS, [](int snack) { return global->item.getItemNum(snack) > 0; })) return showSnacks(true);
    // Without snacks the missing energy is the price: 70 of 100 leaves 30 to pay. Nothing missing
    // must be caught first, or a price of 0 or less would be passed on.
    const int hunger = who().energy_max() - who().energy();
    if (hunger <= 0) return helper::pop::message(LANG("STAFF_ENERGY_FULL"));
    doors::payPoints({.price = hunger, .employee = who().id()});
  }

  void showSnacks(bool on) {
    layout_->child("energy_list_bg")->setVisible(on);
    // The catcher goes with the list: left visible alone, it would go on taking taps meant for the
    // page.
    layout_->child("catcher")->setVisible(on);
    const auto list = layout_->child<List>("energy_list_bg/list");
    // Entries are made at the first opening and kept. Their tag holds the snack's id, from which
    // the loop below renews the counts at each call.
    if (on && list->items().empty())
      for (const int snack : ITEM_SNACKS) {
        const auto entry = list->append();
        entry->setTag(snack);
        entry->child<Label>("gain")->setText("+" + std::to_string(csv::item(snack)->energy));
        entry->onTouch(app.tintClickHandler([this, snack] { itemClick(snack); }));
      }
    for (const auto& entry : list->items())
      helper::component::showItem(*entry->child<Sprite>("frame"), entry->tag(), {.count = global->item.getItemNum(entry->tag())});
  }

  void itemClick(int snack) {
    if (global->item.getItemNum(snack) < 1) return helper::pop::message(LANG("STAFF_DEAIL_ENERGY_NEED"));
    if (who().energy() >= who().energy_max()) return helper::pop::message(LANG("STAFF_ENERGY_FULL"));
    // The array is read by position, so the order of employee, snack and 1 must stay. The list
    // remains open, and another snack can follow.
    app.net.send<EMPLOYEE_ENERGY_RECOVER>([&](auto& request) {
      request.add_array(who().id());
      request.add_array(snack);
      request.add_array(1);
    });
  }
};

}  // namespace

std::unique_ptr<StaffPage> profilePage(StaffDetail& card) { return std::make_unique<ProfilePage>(card); }
