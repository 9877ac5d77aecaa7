// The studios: built on a plot, raised level by level, and done up in another style.
#include "app/net/commands/studio.h"

#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/studio.h"
#include "app/csv/tables/studio_open.h"
#include "app/helper/logic.h"
#include "server/serve.h"
#include "server/tasks.h"

using namespace LogicMsg_pb;

namespace {

// The zone flag is 1 while the second row is closed, and COMPANY_ZONE_OPEN makes it 2.
constexpr int seats = 4, zone_closed = 1;

// Each style is one bit, counted from style 1 at bit 0: styles 1 and 3 together are stored as 5.
// The style must be at least 1, or the shift would be by a negative number.
bool owned(const CompanyInfo& studio, int style) { return studio.decorate_buy() >> (style - 1) & 1; }
void own(CompanyInfo& studio, int style) { studio.set_decorate_buy(studio.decorate_buy() | 1 << (style - 1)); }

// The row for level 1 stands for the style as a whole: it tells whether the style can be had, its
// price and the level it needs.
auto styleOf(int style) {
  const auto row = csv::studio(style, 1);
  if (!row || !row->open) refuse("没有这种风格");
  return row;
}

void payFor(Player& me, const csv::Studio& next) {
  me.take({{int(next.up_price_type), next.up_price}});
  for (const auto& [item, count] : csv::pairs(next.up_item, next.up_item_count)) me.take(int(item), count);
}

// The timer carries the studio's number, by which studio_done finds it again; the end that start
// returns is kept for the client and for the price of speeding up.
void work(Player& me, CompanyInfo& studio, int64_t seconds) {
  studio.set_is_lv_up(1);
  studio.set_lv_up_start(int32_t(Server::one().now()));
  studio.set_lv_up_finish(int32_t(me.start("studio_done", double(seconds), studio.no())));
}

// The level rises only here, whether the timer ran out or the player paid to speed up. Clearing
// lv_unlock makes a bought permission good for one level.
void finish(Player& me, CompanyInfo& studio) {
  studio.set_lv(studio.lv() + 1);
  studio.set_is_lv_up(0);
  studio.set_lv_unlock(0);
  recount(me);
}

bool first(Player& me) { return me.see<CompanyInfoList>().list_size() == 1 && !me.studio(1).lv(); }

}  // namespace

SERVE_LIST(COMPANY_LIST)

// The first one costs nothing.
SERVE(COMPANY_CREATE) {
  const auto row = styleOf(request.value());
  const auto plot = csv::studio_open(request.id());
  auto& studios = me.of<CompanyInfoList>();
  if (!plot || std::ranges::count(studios.list(), request.id(), &CompanyInfo::no)) refuse("这块地已经用掉了");
  // Compares the number of the plot, not how many studios stand: a studio_count of 3 opens plots 1
  // to 3.
  if (csv::company_exp(me.info().level())->studio_count < request.id()) refuse("公司等级不够");
  if (me.info().fame() < plot->prestige) refuse("声望不够");
  if (plot->zone > 1 && me.flags().company_zone_open() == zone_closed) refuse("这片地还没有开放");
  // Must come before add_list, as an empty list is what makes the first studio free.
  if (studios.list_size()) me.take(int(row->up_price_type), row->up_price);
  auto& studio = *studios.add_list();
  studio.set_no(request.id());
  // Level 0 means that it is still being built; finish makes it level 1.
  studio.set_lv(0);
  studio.set_decorate(request.value());
  studio.set_scope_set(1);
  own(studio, request.value());
  // A 0 is an empty seat. All four are there from the start, so that each person has a fixed place
  // in the list.
  for (int seat = 0; seat < seats; ++seat) studio.mutable_id_employees()->add_array(0);
  work(me, studio, row->up_seconds);
  answer = studio;
}

SERVE(COMPANY_LV_UP) {
  auto& studio = me.studio(request.id());
  const auto next = csv::studio(studio.decorate(), studio.lv() + 1);
  if (studio.is_lv_up()) refuse("正在施工");
  if (studio.status() > 0) refuse("先等这里的游戏做完");
  // next is looked up early but may be missing, so this check has to stand before the first use of
  // it.
  if (!next) refuse("已经是最高等级");
  // A level bought with COMPANY_LV_UNLOCK passes even if the company's own level is too low.
  if (me.info().level() < next->need_lv && !studio.lv_unlock()) refuse("公司等级不够");
  payFor(me, *next);
  work(me, studio, next->up_seconds);
  answer = studio;
}

SERVE(COMPANY_LV_UNLOCK) {
  auto& studio = me.studio(request.id());
  const auto next = csv::studio(studio.decorate(), studio.lv() + 1);
  if (!next) refuse("已经是最高等级");
  // Refused when the company's level is enough, so nobody pays for a permission he doesn't need.
  // The building itself is still paid for in COMPANY_LV_UP.
  if (studio.lv_unlock() || me.info().level() >= next->need_lv) refuse("这一级已经开放了");
  me.take(int(next->price_type), next->price);
  studio.set_lv_unlock(1);
  answer = studio;
}

// For the builders of the very first studio, too, nothing is charged.
SERVE(COMPANY_SPEED_UP) {
  auto& studio = me.studio(request.id());
  if (!studio.is_lv_up()) refuse("没有在施工");
  // While the builders work lv is still the old level, so this is the row of the level they are
  // building.
  const auto next = csv::studio(studio.decorate(), studio.lv() + 1);
  if (!first(me)) me.take(next->speed_up_price_type == MONEY ? MONEY : POINT, helper::logic::getPrice(studio.lv_up_finish(), Server::one().now()));
  // If the timer still ran, studio_done would raise the level a second time.
  me.stop("studio_done", studio.no());
  finish(me, studio);
  answer = studio;
}

WHEN(studio_done) {
  finish(me, me.studio(int(id)));
  me.push<COMPANY_CHANGE_NOTIFY>(me.studio(int(id)));
}

// ---- Styles ----

SERVE(COMPANY_DECORATE_BUY) {
  auto& studio = me.studio(request.no());
  const auto row = styleOf(request.decorate());
  if (owned(studio, request.decorate())) refuse("这种风格已经有了");
  if (studio.lv() < row->style_lv) refuse("工作室等级不够");
  me.take(int(row->up_price_type), row->up_price);
  own(studio, request.decorate());
  // A style just bought is put up at once; COMPANY_SET_DECORATE changes between owned ones without
  // charge.
  studio.set_decorate(request.decorate());
  answer = studio;
}

SERVE(COMPANY_SET_DECORATE) {
  auto& studio = me.studio(request.no());
  // The lower bound is tested first because owned shifts by style - 1.
  if (request.decorate() < 1 || !owned(studio, request.decorate())) refuse("先买下这种风格");
  studio.set_decorate(request.decorate());
  answer = studio;
}

// ---- The second row of plots ----

SERVE(COMPANY_ZONE_OPEN) {
  if (me.flags().company_zone_open() != zone_closed) refuse("这片地已经开放了");
  if (me.info().level() < prices::second_zone_level) refuse("公司等级不够");
  me.take(MONEY, prices::second_zone);
  me.flags().set_company_zone_open(2);
}
