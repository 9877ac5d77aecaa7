/*
 * Fills the strip at the top of the screen from the player's data and keeps it up to date. The
 * constructor ties each amount to a function that reads the model, draws all fields once and then
 * subscribes to the notices of change. Losses are drawn at once, while gains can be held back so
 * that a number rises when its reward arrives; a delayed step reads the model again instead of
 * carrying the amount along. Counter::last and Counter::awaited link the two sides: changed()
 * writes them, and show() subtracts what is still awaited.
 */
#include "app/component/top_bar.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/game_time.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/calendar_effects.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/hack.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/global/zonebuild.h"
#include "app/helper/icons.h"
#include "app/helper/lights.h"
#include "app/helper/links.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/net/commands/hack.h"
#include "app/net/commands/player.h"
#include "app/net/commands/rank.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "stage/bars.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float money_waits = 2.25f, points_wait = 3, level_waits = 2.3f;  // until the rewards have flown here
constexpr float bar_wide = 223;

using helper::mystring::grouped;

// 12.5M, or 1250万, where there is little room.
std::string brief(int64_t number) {
  // Amounts below a million are written in full. Larger ones get four significant digits, so
  // 12.3456 becomes 12.35; the cap of 9999 matters because {:.4g} would write 10000 as 1e+04.
  if (number < 1'000'000) return grouped(number);
  const auto large = std::stod(LANG("ZONE_YI_SIZE"));
  const bool is_large = double(number) >= large;
  return fmt::format("{:.4g}", std::min(9999., double(number) / (is_large ? large : std::stod(LANG("ZONE_WAN_SIZE"))))) +
         LANG(is_large ? "ZONE_YI" : "ZONE_WAN");
}

}  // namespace

TopBar::TopBar(int64_t friend_id) : friend_id_(friend_id) {
  setName("_top_bar_");
  setAnchor({0, 0});
  setSize(view().size);
  main_Node = app.loadJson(this, "TopBar");
  level_ = main_Node->child("img_level");
  coins_ = counter("img_coin_unlock/label_num", [] { return int64_t(global->player.money()); });
  diamonds_ = counter("img_diamond_unlock/label_num", [] { return int64_t(global->player.point()); });
  data_ = counter("img_scope_point/label_num", [] { return int64_t(global->player.flag_data_point()); });
  points_[0] = counter("img_level/num_1", [] { return int64_t(global->player.flag_scope_point_1()); });
  points_[1] = counter("img_level/num_2", [] { return int64_t(global->player.flag_scope_point_2()); });
  points_[2] = counter("img_level/num_3", [] { return int64_t(global->player.flag_scope_point_3()); });
  setAllFields();
  every(1, [this] { setTime(); });
  // A line that rolls past at the top has this place for itself.
  every(0.1f, [time = main_Node->child("img_time").get()] { time->setVisible(!overlay().find("_roll_msg_bg_")); });
  if (friend_id > 0) reflashZoneInfor(friend_id);

  const auto more = main_Node->child("img_diamond_unlock/btn_add");
  more->onTouch(app.commClickHandler([] { helper::links::toPayMent(shop_type::points); }));
  helper::logic::addAddLight(*more);
  showMore();
  helper::logic::addCoinLight(*main_Node->child("img_diamond_unlock/icon"));
  helper::logic::addLevelLight(*level_->child("icon"));
  const auto explain = [this](std::string_view block, std::string_view key) {
    Node& pill = *level_->child(block);
    pill.onTouch(app.tintClickHandler([&pill, key] { helper::pop::showBubble(pill.worldCentre(), {.text = LANG(key)}, {.click_mask = true}); }));
  };
  explain("medal_bg", "TOPBAR_FANS_T");
  explain("sw_bg", "TOPBAR_SW_T");
  // Who taps his money doesn't mean the house behind it.
  for (const auto* block : {"img_level", "img_coin_unlock", "img_diamond_unlock", "img_scope_point"})
    main_Node->child(block)->onTouch([](Node&, const Touch&) {});

  listen<MONEY_CHANGE_NOTIFY>(
      [this](const auto& notice) {
        // While salary_told is set the change is left alone, coins_.last included, so that
        // moneyChangeNotify_old() still finds the difference.
        if (!global->pop.salary_told) changed(coins_, notice.type());
      },
      quietly);
  listen<POINT_CHANGE_NOTIFY>([this](const auto& notice) { changed(diamonds_, notice.type()); }, quietly);
  listenTo(PLAYER_INFO_CHANGE_NOTIFY, [this](auto...) { levelChangeNotify(); });
  listenTo(DATA_POINT_CHANGE_NOTIFY, [this](auto...) { scopeChangeNotify(); });
  listenTo(SCOPE_POINT_CHANGE_NOTIFY, [this](auto...) { scopePointChangeNotify(); });
  listenTo(FANS_CHANGE_NOTIFY, [this](auto...) { fansChangeNotify(); });
  listen<RANK_CHANGE_NOTIFY>([this](const auto& notice) { setRank(notice.rank_id()); }, quietly);
  listen<HACK_INFO_CHANGE_NOTIFY>([this](const auto&) { setHackBuff(); }, quietly);
}

void TopBar::baseLayout() {
  setSize(view().size);
  reviseLayout(*main_Node);
  setHackBuff();  // their row places them, not their own layout
}

void TopBar::setAllFields() {
  // last is brought level with the model, so the next notice is compared with the present amount;
  // gains still awaited stay subtracted by show().
  for (Counter* counter : {&coins_, &diamonds_, &data_, &points_[0], &points_[1], &points_[2]}) {
    counter->last = counter->now();
    show(*counter);
  }
  setNameFields();
  fansChangeNotify();
  fameChangeNotify();
  showMore();
  setRank(int(global->player.rank_id()));
  showLevel();
  setHackBuff();
  setTime();
}

void TopBar::setNameFields() { level_->child<Label>("text")->setText(global->player.name()); }
void TopBar::fansChangeNotify() { level_->child<Label>("medal_num")->setText(brief(global->player.fans())); }
void TopBar::fameChangeNotify() { level_->child<Label>("sw_num")->setText(brief(global->player.fame())); }
void TopBar::setRank(int rank) { level_->child<Sprite>("icon")->setPicture(fmt::format("#ranking/ranking_{:02}", std::max(1, rank))); }

// ---- What the company owns ----

TopBar::Counter TopBar::counter(std::string_view block, std::function<int64_t()> now) { return {main_Node->child<Label>(block), std::move(now)}; }

// Gains whose celebration is still to come are left out: with 1500 in the model and 300 and 200
// awaited, the label reads 1000.
void TopBar::show(Counter& counter) {
  int64_t value = counter.now();
  // A gain expires once the callbacks that own it are gone, even if they never ran; dropping those
  // first lets lock() be used below without a check.
  std::erase_if(counter.awaited, [](const auto& gain) { return gain.expired(); });
  for (const auto& gain : counter.awaited)
    if (const int64_t part = *gain.lock(); part > 0 && part <= value) value -= part;  // unless it is spent already
  // The sign is written apart from the digits. INT64_MIN has no positive counterpart, so negating
  // it would overflow.
  counter.label->setText(value < 0 ? "-" + grouped(value == INT64_MIN ? INT64_MAX : -value) : grouped(value));
}

void TopBar::showWithSound(Counter& counter) {
  upward::sound("coins_added");
  show(counter);
}

// A fall shows at once. A gain waits for the window that tells of it and for the rewards to fly here; by then there may be more or
// less again, so the model is read at the end.
void TopBar::changed(Counter& counter, int type) {
  const int64_t before = std::exchange(counter.last, counter.now());
  if (counter.last == before) return;
  // After a loss nobody can tell which gains are still unspent, so none is held back any longer.
  if (counter.last < before) counter.awaited.clear();
  // A gain with a type above 0 waits in any case; another one waits only while coins are being
  // held.
  if (counter.last < before || (type <= 0 && !global->pop.holds(&Held::coins))) return showWithSound(counter);
  // Only what lies above zero is held back: from -50 to 100 the gain is 100 and the label shows 0
  // meanwhile; from -50 to -20 it is negative, and show() ignores it.
  const auto gain = std::make_shared<int64_t>(counter.last - std::max<int64_t>(0, before));
  counter.awaited.push_back(gain);
  // counter is a member of the bar, so the reference is touched only after the weak pointer has
  // been locked.
  global->pop.hold(type, [self = Weak<TopBar>(this), &counter, gain] {
    const auto bar = self.lock();
    if (!bar) return;
    bar->after(money_waits, [bar = bar.get(), &counter, gain] {
      *gain = 0;
      // The gain is zeroed first, because this callback still owns it and show() would go on
      // subtracting it.
      bar->showWithSound(counter);
    });
  });
}

void TopBar::moneyChangeNotify_old() {
  if (global->pop.salary_told) return;
  // changed() was skipped in the meantime, so last still holds the amount from before the salary.
  const int64_t before = std::exchange(coins_.last, coins_.now());
  if (coins_.last > before && global->pop.holds(&Held::coins))
    after(money_waits, [this] { showWithSound(coins_); });
  else if (coins_.last > before)
    showWithSound(coins_);
  else
    show(coins_);
}

void TopBar::scopeChangeNotify() {
  // last moves on even when the drawing waits, so that a second gain is measured from the first.
  const int64_t before = std::exchange(data_.last, data_.now());
  if (data_.last <= before || !global->pop.holds(&Held::data)) return show(data_);
  const auto update = [self = Weak<TopBar>(this)] {
    if (const auto bar = self.lock()) bar->after(points_wait, [bar = bar.get()] { bar->show(bar->data_); });
  };
  // Either way the points_wait seconds begin only when update runs, not with the notice.
  if (global->pop.getLayerAim())
    global->pop.addLayerFunc(update);
  else
    update();
}

void TopBar::scopePointChangeNotify() {
  // One notice covers all three amounts, so each is compared with its own last.
  for (Counter& points : points_) {
    const int64_t before = std::exchange(points.last, points.now());
    // Capturing points by reference reaches the element of points_, which outlives the loop.
    if (points.last > before && global->pop.holds(&Held::data))
      after(points_wait, [this, &points] { show(points); });
    else
      show(points);
  }
}

// ---- Level ----

void TopBar::levelChangeNotify() {
  setNameFields();
  fansChangeNotify();
  fameChangeNotify();
  const auto update = [this] {
    upward::sound("experience_added");
    showLevel();
  };
  if (global->pop.holds(&Held::level))
    after(level_waits, update);
  else
    update();
}

void TopBar::showMore() { grays(*main_Node->child("img_diamond_unlock/btn_add"), global->player.level() < csv::system_unlock(feature::shops)->lv, true); }

void TopBar::showLevel() {
  const int64_t next = global->player.next_exp(), exp = global->player.exp();
  // next is 0 at the highest level: the bar is then full, and there is no division by it.
  const float part = next ? std::min(1.f, float(exp) / float(next)) : 1;
  level_->child<Label>("level_num")->setText(fmt::format("{}", global->player.level()));
  level_->child<Label>("text_pr")->setText(next ? grouped(exp) + "/" + grouped(next) : LANG("HIGHEST_LEVEL"));
  // The bar ends 6 percent early and the marker covers its end. At half the experience it gets 44
  // percent, and the marker stands 99.5 points from the start: 223 / 2 - 12.
  level_->child<Bar>("loading")->setPercent(std::max(0.f, part * 100 - 6));
  const auto marker = level_->child("img_icon");  // runs along the bar, its end covered
  const Point start = level_->child("loading")->position();
  marker->setVisible(part > 0);
  marker->setPosition(start.x + std::max(25.f, part * bar_wide) - 12, start.y);
}

// ---- Attacks ----

void TopBar::setHackBuff() {
  const auto row = level_->child("panel_point");
  // Rebuilt from nothing each time, since an attack may have begun or ended and the layout may
  // have changed.
  row->clear();
  const auto add = [&](int kind, int end, std::string tip) {
    constexpr size_t side_by_side = 3;  // beyond them stands what the company owns
    const auto plate = app.loadJson(nullptr, "hack/Running");
    const size_t place = row->children().size();
    plate->setAnchor({0, 1});
    plate->setPosition(float(place % side_by_side) * (plate->size().w + 5), row->size().h - float(place / side_by_side) * (plate->size().h + 5));
    plate->child<Sprite>("icon")->setPicture(fmt::format("#main/hack_{}", kind));
    bubble(*plate, {.bubble = {.text = std::move(tip)}});
    row->add(plate);
    const auto count = [plate = plate.get(), end] {
      const int64_t left = end - global->comm.server_time;
      // A plate that has run out is hidden but keeps its place until the row is rebuilt.
      plate->setVisible(left > 0);
      setRich(*plate->child<Label>("rich"), helper::time::intToCountDown(left, {.color = "j", .brief = true}));
    };
    count();
    plate->every(1, count);
  };
  for (int kind = 1; kind <= 3; ++kind)
    if (global->hack.isAttacked(kind))
      add(kind, global->hack.getHackTime(kind), LANG("HACK_TOPBAR_", kind, {{"name", withoutTags(global->hack.getHackName(kind))}}));
  if (global->hack.isBuffTime() && global->hack.getBuffTime()) add(101, global->hack.getBuffTime(), LANG("HACK_TOPBAR_101"));
}

// ---- The calendar ----

void TopBar::setTime() {
  // A server time before the opening counts as the opening itself, which keeps the remainders
  // below from being negative.
  const int64_t passed = std::max<int64_t>(0, global->comm.server_time - global->player.flag_server_open_time());
  const auto& calendar = csv::calendar_effects;
  const int64_t years = calendar.size() ? std::max<int64_t>(1, calendar[calendar.size() - 1].year) : 1;
  // Rows count from 1. With three years in the table, passed / year is 3 in the fourth, and 3 % 3
  // + 1 leads back to year 1.
  const auto row =
      calendar(passed / game_time::year % years + 1, passed % game_time::year / game_time::month + 1);  // after the last year the first one returns
  main_Node->child<Label>("img_time/txt_time")
      ->setText(LANG("MAIN_TOPBAR_TIMER", {{"text1", row->effect_name1},
                                           {"text2", row->effect_name2},
                                           {"text3", passed % game_time::month / game_time::day + 1},
                                           {"text4", passed % game_time::day / game_time::hour}}));
}

// ---- A friend's district ----

void TopBar::reflashZoneInfor(int64_t friend_id) {
  friend_id_ = friend_id;
  for (const auto* block : {"img_level", "img_coin_unlock", "img_diamond_unlock", "img_scope_point"}) main_Node->child(block)->setVisible(false);
  const auto& info = global->zonebuild.getFriend().simple_info();
  const auto block = main_Node->child("img_fiend");
  block->setVisible(true);
  block->child<Sprite>("icon")->setPicture(helper::logic::getCeoPath(info.hero_id()));
  // Tags are cut from the name, or setRich() would take them as markup.
  setRich(*block->child<Label>("name"), withoutTags(info.name()));
  block->child<Label>("level")->setText(LANG("STUDIO_WORK_LEVEL_MAIN", {{"level", info.level()}}));
}
