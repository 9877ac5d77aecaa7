/*
 * Fills the two tabs that list consoles, the player's own and the licences on sale. Both go the
 * same way: build() picks the consoles that pass the filters, sorts the copies and fills the list
 * in turn, while the two derived classes say what belongs there, in which order, and how a row
 * looks. A change of a tick or a drop-down is stored in the shelf, which then empties the list and
 * builds again. The consoles themselves stay with the window, so it has to call build() whenever
 * they have come or changed. The functions for borders, order and short texts keep no state.
 */
#include "app/module/develop/shelf.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "app/app.h"
#include "app/comm/console_source.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/drop_down.h"
#include "app/component/filter.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/scope.h"
#include "app/helper/component.h"
#include "app/helper/logic.h"
#include "app/helper/quality.h"
#include "app/helper/time.h"
#include "app/module/develop/doors.h"
#include "app/module/studio/making.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::ConsoleInfo;

// ---- What they go by ----

namespace {

using namespace console_source;
constexpr int qualities = 5, ten_thousand = 10'000, hundred_million = 100'000'000;

// Both ends are part of the band, and INT64_MAX as the upper one leaves it open.
struct Band {
  int64_t from, to;
};
constexpr Band levels[] = {{10, 20}, {20, 30}, {30, 40}, {40, 50}};
constexpr Band hours[] = {{0, 6}, {6, 12}, {12, 24}, {24, 48}, {48, 76}, {76, INT64_MAX}};
constexpr Band prices[] = {{0, 300'000}, {300'000, 500'000}, {500'000, 800'000}, {800'000, 1'200'000}, {1'200'000, INT64_MAX}};
// Option 1 is the first band, hence the minus one: option 3 of the hours reads bands[2], from 12
// to 24. An option past the last band lets everything through instead of reading beyond the array.
bool fits(std::span<const Band> bands, size_t option, int64_t value) {
  return !option || option > bands.size() || (value >= bands[option - 1].from && value <= bands[option - 1].to);
}
// The option is compared with source_type itself, so the texts of this filter have to stand in the
// order of those numbers.
bool fitsSource(const ConsoleInfo& console, size_t option) { return !option || console.source_type() == int(option); }

}  // namespace

// No band starts below 10 or goes beyond 50, so a console of level 5 is seen just while no level
// is chosen.
bool fitsLevel(const ConsoleInfo& console, size_t option) { return fits(levels, option, console.use_lv()); }
bool fitsHours(const ConsoleInfo& console, size_t option) { return fits(hours, option, console.auth_hour()); }
bool fitsPrice(const ConsoleInfo& console, size_t option) { return fits(prices, option, console.auth_price()); }

// A console of one's own is spent when it has neither uses nor licences left, so one of the two is
// enough to keep it. A licence goes by its time alone, and a platform is never spent.
bool isSpent(const ConsoleInfo& console, int64_t now) {
  if (console.source_type() == own) return !console.use_times() && !console.auth_times();
  return console.source_type() == licence && console.expire_time() <= now;
}

// Compares four keys in turn: spent or not, the source, the quality, and the order within these.
// As false comes before true, spent consoles sink to the end whatever their source. Consoles alike
// in all four keep the order they came in.
void sortOwn(std::vector<ConsoleInfo>& consoles, int64_t now) {
  std::ranges::stable_sort(consoles, {}, [now](const ConsoleInfo& console) {
    // Platforms go by scope_id upwards, the others by get_time with the latest first.
    const int order = console.source_type() == platform ? console.scope_id() : ~console.get_time();
    // Turning the bits round reverses the order: quality 34 becomes -35 and quality 12 becomes
    // -13, so 34 comes first.
    return std::tuple(isSpent(console, now), console.source_type(), ~console.quality(), order);
  });
}

// Rounds down: 7199 seconds are 1 hour, 150 seconds are 2 minutes. Exactly 3600 still counts as 60
// minutes and is red, 3601 is 1 hour. All below a minute, a time already past included, gets the
// fixed text.
std::string licenceLeft(int64_t seconds) {
  if (seconds < 60) return LANG("DEVELOP_MARKET_MY_ONE_MIN");
  if (seconds > 3600) return std::to_string(seconds / 3600) + LANG("DEVELOP_MARKET_MY_HOURS");
  return "<r>" + std::to_string(seconds / 60) + LANG("DEVELOP_MARKET_MY_MIN");
}

std::string shortPrice(int64_t money) {
  // Adds one less than half a unit before dividing, so an exact half goes down: 15'000 gives
  // 19'999 / 10'000 = 1, and 15'001 gives 20'000 / 10'000 = 2.
  const auto in = [money](int64_t unit) { return std::to_string((money + unit / 2 - 1) / unit); };
  if (money < ten_thousand) return std::to_string(money);
  // The unit is chosen before rounding, so 99'999'999 is written as 10000 of the smaller unit and
  // not as 1 of the larger.
  return money < hundred_million ? in(ten_thousand) + LANG("DEVELOP_MARKET_TEXT_WAN") : in(hundred_million) + LANG("DEVELOP_MARKET_TEXT_YI");
}

// ---- The lists ----

namespace {

// A folded list of options. `caption` stands on its button until one of them is chosen.
struct Choice {
  const char* button;
  const char* caption;
  const char* options;  // their texts: this and a number from 0 on
  // The highest option, not their number: with 4 there are five texts, 0 to 4.
  int most;
  bool (*fits)(const ConsoleInfo& console, size_t option);
  size_t chosen = 0;
};

// The words are read as markup, which is why names of consoles go through withoutTags() before
// they get here.
void text(Node& row, std::string_view name, const std::string& words) { setRich(*row.child<Label>(name), words); }

// Holds the view and the consoles by reference, so both have to outlive the shelf. It keeps just
// the state of the filters, and leaves there(), sort() and show() to the derived class.
class ConsoleShelf : public Shelf {
 public:
  // Sets up the filters and builds nothing yet, since the virtual methods of the derived class
  // can't be reached from here.
  ConsoleShelf(Node& view, const Consoles& all, std::vector<Choice> choices) : view_(view), all_(all), choices_(std::move(choices)) {
    std::vector<std::string> captions;
    for (int quality = 1; quality <= qualities; ++quality) captions.push_back(LANG("DEVELOP_MARKET_QUAILTY", quality));
    filterBy(*view.child("screen/quailty_panel"), captions, on_, [this](const Ticks& on) {
      on_ = on;
      buildAnew();
    });
    for (auto& choice : choices_) {
      const auto button = view.child("screen/" + std::string(choice.button));
      std::vector<std::string> options;
      for (int option = 0; option <= choice.most; ++option) options.push_back(LANG(choice.options, option));
      // The handler keeps a reference into choices_, so nothing may be added to or taken from that
      // vector later on.
      dropDown(*button, options, 0, [this, &choice](size_t option) {
        choice.chosen = option;
        buildAnew();
      });
      // Comes after dropDown(), so that the caption has the last word on the button.
      text(*button, "num", LANG(choice.caption));
    }
  }

  // Does nothing before the consoles have come, so an empty answer and a missing one differ: just
  // the first shows "nil".
  void build() final {
    if (!all_) return;
    std::vector<ConsoleInfo> shown;
    for (const auto& console : all_->list())
      if (passes(console)) shown.push_back(console);
    sort(shown);
    view_.child("nil")->setVisible(shown.empty());
    // The rows come one after another, after build() has returned, so they work on their own copy
    // of the consoles. The window may put a new list in place meanwhile.
    helper::component::fillInTurn(*list_, shown.size(), 0.01f, [this, shown](Node& row, size_t i) {
      row.setName("console_" + std::to_string(shown[i].id()));
      show(row, shown[i]);
    });
  }

 protected:
  virtual bool there(const ConsoleInfo& console) const = 0;
  // Unless overridden, the order of the window's list stays.
  virtual void sort(std::vector<ConsoleInfo>&) const {}
  virtual void show(Node& row, const ConsoleInfo& console) = 0;
  static void showPicture(Node& row, const ConsoleInfo& console) {
    helper::logic::changeQualityBg(*row.child<Sprite>("quality"), console.quality());
    row.child<Sprite>("img")->setPicture(console.source_type() == platform ? platformIcon(console.scope_id()) : consoleIcon(console.type()));
  }
  List& list() { return *list_; }

 private:
  // Empties the list first, so that no row chosen by the former filters stays. build() alone
  // doesn't do this.
  void buildAnew() {
    list_->removeItems();
    build();
  }
  bool passes(const ConsoleInfo& console) const {
    // Turns the quality into the place of its tick: 34 gives 3. The clamp keeps 50 and more at 4,
    // and values below 0 at 0, so on_ isn't read outside its five ticks.
    const auto quality = size_t(std::clamp(console.quality() / 10, 0, qualities - 1));
    // A console has to pass every filter at once: it belongs to the tab, its quality is ticked,
    // and each drop-down agrees.
    return there(console) && on_[quality] && std::ranges::all_of(choices_, [&](const Choice& choice) { return choice.fits(console, choice.chosen); });
  }

  Node& view_;
  const Consoles& all_;
  std::vector<Choice> choices_;
  // All qualities are ticked at first, so the first build() hides none of them.
  Ticks on_ = Ticks(qualities, true);
  Ref<List> list_ = view_.child<List>("list");
};

// The button named sort_money filters by source here, with options 1 and 2 compared to
// source_type.
class OwnConsoles final : public ConsoleShelf {
 public:
  OwnConsoles(Node& view, const Consoles& all)
      : ConsoleShelf(view, all,
                     {{"sort_lv", "DEVELOP_MARKET_MY_GINE_XZ0", "DEVELOP_MARKET_MY_GINE_XZ", 4, fitsLevel},
                      {"sort_money", "DEVELOP_MARKET_MY_GINE_F0", "DEVELOP_MARKET_MY_GINE_F", 2, fitsSource}}) {}

 private:
  // A platform is listed just when getScopeIs_lock() gives true for its scope. Consoles and
  // licences are always listed, spent ones too.
  bool there(const ConsoleInfo& console) const override { return console.source_type() != platform || global->scope.getScopeIs_lock(console.scope_id()); }
  void sort(std::vector<ConsoleInfo>& consoles) const override { sortOwn(consoles, global->comm.server_time); }

  // A platform is done after its four fixed texts and returns early, as the rest reads the name,
  // level and uses of a console.
  void show(Node& row, const ConsoleInfo& console) override {
    showPicture(row, console);
    // The handler holds a copy of the console, so a tap opens what the row shows even if the list
    // has been replaced since.
    row.onTouch(app.commClickHandler([console] { doors::ownConsole(console, 1); }));
    if (console.source_type() == platform) {
      text(row, "name", "<bb>" + LANG("SCOPE_NAME_", console.scope_id()));
      text(row, "lv", "<bb>Lv1");
      text(row, "from", "<bb>" + LANG("DEVELOP_MARKET_MY_SYSTEM"));
      return text(row, "left", "<bb>" + LANG("DEVELOP_MARKET_MY_WUXIAN"));
    }
    const bool spent = isSpent(console, global->comm.server_time), made = console.source_type() == own;
    text(row, "name", "<bb>" + withoutTags(console.name()));
    // Level 0 means there is no level to name, so it gets a text of its own instead of "Lv0".
    text(row, "lv", "<bb>" + (console.use_lv() ? "Lv" + std::to_string(console.use_lv()) : LANG("DEVELOP_MARKET_MY_LV_XIAN")));
    text(row, "from", "<bb>" + LANG(made ? "DEVELOP_MARKET_MY_GINE_SELF" : "DEVELOP_MARKET_MY_GINE_BUYSQ"));
    // Shows uses for a console of one's own and time for a licence. An own console with no uses
    // but licences left isn't spent, so it says 0.
    text(row, "left",
         "<bb>" + (spent  ? LANG("DEVELOP_MARKET_MY_GUOQI")
                   : made ? std::to_string(console.use_times())
                          : licenceLeft(console.expire_time() - global->comm.server_time)));
    if (spent) grays(row);
  }
};

// Doesn't override sort(), so the offers stand in the order in which they came.
class LicenceMarket final : public ConsoleShelf {
 public:
  LicenceMarket(Node& view, const Consoles& all)
      : ConsoleShelf(view, all,
                     {{"sort_lv", "DEVELOP_MARKET_TBLE_NAME1", "DEVELOP_MARKET_MY_GINE_XZ", 4, fitsLevel},
                      {"sort_time", "DEVELOP_MARKET_TBLE_NAME2", "DEVELOP_MARKET_TIME_SORT", 6, fitsHours},
                      {"sort_money", "DEVELOP_MARKET_TBLE_NAME3", "DEVELOP_MARKET_MONEY_SORT", 5, fitsPrice}}) {}

 private:
  static bool mine(const ConsoleInfo& offer) { return offer.account_id() == global->player.account_id(); }
  // One's own offer is left out once its down_time has come. The offers of others are shown
  // whatever their down_time says.
  bool there(const ConsoleInfo& offer) const override { return !mine(offer) || offer.down_time() > global->comm.server_time; }

  void show(Node& row, const ConsoleInfo& offer) override {
    showPicture(row, offer);
    text(row, "name", "<bb>" + withoutTags(offer.name()));
    text(row, "lv", "<bb>Lv" + std::to_string(offer.use_lv()));
    text(row, "time", "<bb>" + std::to_string(offer.auth_hour()) + LANG("DEVELOP_MARKET_MY_HOURS"));
    text(row, "price", "<*1><bb>" + shortPrice(offer.auth_price()));
    text(row, "txt_1", LANG("DEVELOP_MARKET_ENERGY", {{"num1", offer.energy_cost()}}));
    text(row, "txt_2", LANG("DEVELOP_MARKET_YAN_TIME") + helper::logic::getTimeString(offer.dev_time()));
    text(row, "txt_3", LANG("DEVELOP_MARKET_YAN_CHENGBEN", {{"num1", offer.dev_cost_add()}}));
    text(row, "txt_4", LANG("DEVELOP_MARKET_SALE_SHOU", {{"num1", offer.sale_add()}}));
    row.child("time_bg")->setVisible(mine(offer));
    // Only one's own offers carry a clock. Its end takes the row off the list without a new build,
    // and a weak reference is used because a filter may have removed the row before.
    if (mine(offer))
      countdown(
          *row.child<Label>("time_bg/txt"), offer.down_time(),
          {.ended = [this, row = Weak<Node>(&row)] { takeOff(row); }, .say = [](int64_t left) { return helper::time::intToCountDown(left, {.color = "w"}); }});
    row.onTouch(app.commClickHandler([offer] { doors::marketBuy(offer, 2); }));
  }
  // Its clock still ticks in it, so it goes a moment later, with the place that it grew in.
  void takeOff(const Weak<Node>& row) {
    list().after(0, [&list = list(), row] {
      // The list counts the places and not the rows within them, so the row's parent is looked up.
      // If the row or its parent is gone, the index is -1 and nothing is removed.
      if (const int at = row && row.get()->parent() ? list.indexOf(*row.get()->parent()) : -1; at >= 0) list.removeItem(size_t(at));
    });
  }
};

}  // namespace

std::unique_ptr<Shelf> ownConsoles(Node& view, const Consoles& all) { return std::make_unique<OwnConsoles>(view, all); }
std::unique_ptr<Shelf> licenceMarket(Node& view, const Consoles& all) { return std::make_unique<LicenceMarket>(view, all); }
