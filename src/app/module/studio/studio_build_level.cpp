// A studio's next level beside the one it has: when it opens, what it costs, and how long the builders still need.
#include <algorithm>

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/studio.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "app/helper/logic.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/making.h"
#include "app/net/commands/studio.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"

using namespace stage;
using helper::mystring::grouped;
using LogicMsg_pb::CompanyInfo;

namespace {

// What a level costs: coins or diamonds first, then things.
Cost costOf(const csv::Studio& level) {
  Cost cost{{level.up_price_type, level.up_price}};
  std::ranges::copy(csv::pairs(level.up_item, level.up_item_count), std::back_inserter(cost));
  return cost;
}

// Makes the function that sends command C for one studio but sends nothing itself, so that spend
// can be handed the request along with the cost. The number is copied, so the function does not
// lean on the window.
template <GameCmd C>
std::function<void()> asks(int studio) {
  return [=] { app.net.send<C>([=](auto& request) { request.set_id(studio); }); };
}

// Shows a studio in one of four states: at its top level, at work, locked, or ready to be paid
// for. setContent picks the state from studio_, the table and the player's level. Unlocking,
// raising and hurrying go out through spend; the answers to the first two come back to the
// listeners, which store the studio with keep before anything is drawn again.
class StudioBuildLevel final : public PopupLayer {
 public:
  explicit StudioBuildLevel(int no) : PopupLayer("studio/StudioBuildLevel", {.mask_closable = true}), studio_(global->company.getCompany(no)) {
    window_->child("btn_change")->onTouch(app.commClickHandler([this] { onChangeType(); }));
    window_->child("panel_max/btn_ok")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    window_->child("panel_btn1/btn_up")->onTouch(app.commClickHandler([this] { onLevel(); }));
    window_->child("panel_btn1/img_bg1/btn_lock")->onTouch(app.commClickHandler([this] { onLock(); }));
    window_->child("panel_btn2/btn_finish")->onTouch(app.commClickHandler([this] { onFinish(); }));
    helper::action::panelComeIn(*main_node);

    listen<COMPANY_LV_UNLOCK>([this](const CompanyInfo& studio) {
      keep(studio);
      setContent();
    });
    // This answer starts the work, so the old panels stay for the flash and celebrate draws the
    // countdown afterwards.
    listen<COMPANY_LV_UP>([this](const CompanyInfo& studio) {
      keep(studio);
      celebrate();
    });
    afterLostLink([this] { setContent(); });
    listen<COMPANY_SPEED_UP>([](const CompanyInfo& studio) {
      helper::pop::message(LANG("STUDIO_LEVEL_UP", {{"x", studioLetter(studio.no())}, {"num", studio.lv()}}));
    });
  }

 private:
  // The constructor only fetches the studio and wires the buttons; the first drawing happens here.
  void onEnter() override {
    setContent();
    global->done("upgrade.opened");
  }

  void keep(const CompanyInfo& studio) {
    // The manager has to take in the answer first, because the next line fetches the studio from
    // it.
    global->company.changeInfo(studio);
    studio_ = global->company.getCompany(studio.no());
  }

  bool works() const { return studio_->is_lv_up() > 0; }
  // Reads next() without a test, so it may be asked only below the top level. With need_lv 12 and
  // a player at level 10 the studio is locked, unless lv_unlock is set, which opens it whatever
  // the player's level.
  bool locked() const { return !works() && !studio_->lv_unlock() && global->player.level() < next()->need_lv; }
  // The row of the style in use, counted from the present level: at level 3, more = 1 gives the
  // row of level 4. Past the last level the row tests as false, and setContent takes that for the
  // top.
  csv::Row<csv::Studio> level(int64_t more) const { return csv::studio(studio_->decorate(), studio_->lv() + more); }
  csv::Row<csv::Studio> next() const { return level(1); }

  // ---- What it shows ----
  void setContent() {
    const bool top = !next();
    window_->child<Label>("text")->setText(level(0)->name);
    window_->child("btn_change")->setVisible(!works());
    window_->child("panel_max")->setVisible(top);
    window_->child("panel_level")->setVisible(!top);
    window_->child("panel_btn1")->setVisible(!top && !works());
    window_->child("panel_btn2")->setVisible(!top && works());
    // Has to leave here: the branches below read the row of the next level, and there is none.
    if (top) return showLevel(*window_->child("panel_max/img_panel"), 0, "level_bg_Copy/num_Copy");
    showLevel(*window_->child("panel_level/img_panel1"), 0, "level_bg/num");
    showLevel(*window_->child("panel_level/img_panel2"), 1, "level_bg/num");
    window_->child("panel_level/img_n")->setVisible(!works());
    window_->child("panel_level/time")->setVisible(!works());
    if (works())
      showWork();
    else if (locked())
      showLock();
    else
      showCost();
  }

  // more is 0 for the present level and 1 for the next. The path of the number is passed in
  // because the panel for the top level names its nodes differently.
  void showLevel(Node& panel, int more, std::string_view number) {
    const auto row = level(more);
    panel.child<Sprite>("icon")->setPicture(helper::logic::getStudioPath(row->id, row->lv));
    panel.child<Label>(number)->setText("Lv" + std::to_string(studio_->lv() + more));
    setRich(*panel.child<Label>("text"), "<bb>" + wordsOn(*row));
  }

  void showLock() {
    const auto row = next();
    setRich(*window_->child<Label>("panel_level/time"), LANG("COMPANY_BUILD_NO", {{"level", row->need_lv}}));
    window_->child("panel_btn1/level_bg")->setVisible(false);
    window_->child("panel_btn1/btn_up")->setVisible(false);
    window_->child("panel_btn1/img_bg1")->setVisible(true);
    // This is the price of unlocking, from price and price_type, the same that onLock charges.
    // Raising the level is paid from up_price and the things in costOf.
    setRich(*window_->child<Label>("panel_btn1/img_bg1/btn_lock/txt"),
            LANG("COMPANY_LOCK3") + (row->price_type == ITEM_MONEY ? "<*1000000>" : "<*5000000>") + grouped(row->price));
  }

  void showCost() {
    constexpr size_t in_first_row = 3;
    setRich(*window_->child<Label>("panel_level/time"), "<*999991><g>" + helper::time::intToCountDown(next()->up_seconds, {.color = "bb"}));
    window_->child("panel_btn1/level_bg")->setVisible(true);
    window_->child("panel_btn1/btn_up")->setVisible(true);
    window_->child("panel_btn1/img_bg1")->setVisible(false);
    const Cost cost = costOf(*next());
    gray(*window_->child("panel_btn1/btn_up"), !missing(cost).empty());
    const auto rows = window_->child("panel_btn1/level_bg");
    // Up to three parts stand in one row, more are split over two: five parts put three in
    // reward_1 and two in reward_2. The rows not in use get an empty cost, which clears them.
    const bool one_row = cost.size() <= in_first_row;
    const auto second = one_row ? cost.begin() : cost.begin() + in_first_row;
    showRow(*rows->child("reward"), one_row ? cost : Cost());
    showRow(*rows->child("reward_1"), {cost.begin(), second});
    showRow(*rows->child("reward_2"), one_row ? Cost() : Cost(second, cost.end()));
  }

  // What the player hasn't got enough of is red.
  void showRow(Node& row, const Cost& cost) {
    // setContent can run again in the same window, and without this the old parts would stay under
    // the new ones.
    row.clear();
    std::vector<Node*> parts;
    for (const auto& [item, count] : cost) {
      const auto icon = make<Sprite>(helper::logic::getItemPath(item));
      // Brings each picture to a height of 34: one that is 68 high is scaled by 0.5. max keeps a
      // picture without height from dividing by zero.
      icon->setScale(34 / std::max(1.f, icon->size().h));
      // Having exactly the count is enough; only less than that turns red.
      const bool short_of = global->item.getItemNum(item) < count;
      const auto number = make<RichText>((short_of ? "<r>" : "<bb>") + grouped(count) + "  ", RichLook{.font = 22, .color = COLOR_INK});
      for (const Ref<Node>& part : {Ref<Node>(icon), Ref<Node>(number)}) {
        part->setPosition(row.centre());
        row.add(part);
        parts.push_back(part.get());
      }
    }
    // parts holds icon, number, icon, number in the order of the cost, and the row is lined up in
    // that order.
    helper::layout::link(helper::layout::Link::center, parts, 0, 2);
  }

  void showWork() {
    const int end = studio_->lv_up_finish();
    countdown(*window_->child<Label>("panel_btn2/level_up/time"), end,
              {.ended =
                   [this] {
                     removePopSelf();
                     helper::music::playSound("studio_improved");
                   },
               .say = [](int64_t left) { return "<*999991><y>" + helper::time::intToCountDown(left, {.color = "bb"}); }});
    const std::string picture = workCosts() == ITEM_MONEY ? "<*1>" : "<*2>";
    // The price is worked out again each time the label is written, while the coin or diamond
    // picture is fixed at the start. Only the first countdown has an ended, so the window is
    // closed from one place.
    countdown(*window_->child<Label>("panel_btn2/btn_finish/price_Copy"), end, {.say = [=, this](int64_t) { return picture + std::to_string(finishPrice()); }});
  }

  // The builders have come: a flash over the new level, then the time they need.
  void celebrate() {
    // studio_ already holds the work, but the old panels stay up until the flash is over. This
    // button goes at once, so that the style cannot be changed in between.
    window_->child("btn_change")->setVisible(false);
    const auto icon = window_->child("panel_level/img_panel2/icon");
    // The flash takes itself away when it has played, so nothing needs to keep it.
    const auto flash = helper::animation::createByName("company_level", removeSelf());
    flash->setPosition(icon->centre());
    icon->add(flash);
    after(1.2f, [this] { setContent(); });
  }

  // ---- What it does ----
  Lack wayBack() const { return {.back = doors::studioBuildLevel.back(studio_->no()), .pop_layer = 2}; }

  void onLevel() {
    // The test also catches a tap on the button while celebrate still shows the old panels and the
    // work has already begun.
    if (!works()) spend(costOf(*next()), asks<COMPANY_LV_UP>(studio_->no()), {.lack = wayBack()});
  }

  void onLock() {
    const auto row = next();
    Spending how{.lack = wayBack()};
    // Unlocking with coins goes ahead without a question; any other currency is confirmed first,
    // with the price in the text.
    if (row->price_type != ITEM_MONEY) how.ask = {.title = LANG("STUDIO_WORK_LV_UP_UNCLOCK"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", row->price}})};
    spend({{row->price_type, row->price}}, asks<COMPANY_LV_UNLOCK>(studio_->no()), how);
  }

  // The currency for hurrying stands in the row of the level being built, the next one, so this
  // too needs a next level.
  int workCosts() const { return currency(next()->speed_up_price_type); }
  // Depends on the server's clock, so two calls at different times can give different prices;
  // nothing here stores the result.
  int finishPrice() const { return helper::logic::getPrice(studio_->lv_up_finish(), global->comm.server_time); }

  void onFinish() {
    // The button gets the sound of success only if the player can pay at this moment.
    if (missing({{workCosts(), finishPrice()}}).empty()) window_->child("panel_btn2/btn_finish")->data<ClickSound>().name = "studio_improved";
    Spending how{.leave = [this] { removePopSelf(); }, .lack = {.back = doors::studioBuildLevel.back(studio_->no()), .go_back = true}};
    // Only payment in ITEM_POINT is confirmed. The question is given the finishing time as its
    // close_time, because from then on there is nothing left to hurry.
    if (workCosts() == ITEM_POINT)
      how.ask = {
          .title = LANG("STUDIO_WORK_BUILD_SPEED_CF"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", finishPrice()}}), .close_time = studio_->lv_up_finish()};
    // The window may be gone by the time this runs, so it carries the finished request and only a
    // weak hold on the window. The request goes out either way; closing happens only if the window
    // is still there.
    const auto send = [request = asks<COMPANY_SPEED_UP>(studio_->no()), self = Weak<PopupLayer>(this)] {
      request();
      if (const auto window = self.lock()) window->removePopSelf();
    };
    spend({{workCosts(), finishPrice()}}, send, how);
  }

  void onChangeType() {
    goOn(*this, [no = studio_->no()] { doors::studioBuildType(doors::studioBuildLevel.back(no), no); });
  }

  // The base class is built before this member, so main_node can be used here, and the constructor
  // body can already use window_.
  Ref<Node> window_ = main_node->child("img_studio");
  CompanyManager::Studio studio_;
};

WINDOW(doors::studioBuildLevel, StudioBuildLevel);

}  // namespace
