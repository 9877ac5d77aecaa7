/*
 * Fills the report panel for one sale and keeps it up to date. show() stores the sale, writes what
 * stays the same and empties the chart; refresh() then writes the sums that depend on the server's
 * time and has drawChart() bring the columns up to the current week. The owner calls refresh()
 * again as time passes, with its own list of the best sales. growChart() and drawWeek() keep no
 * state, so that the window for a single sale draws its chart with them too.
 */
#include "app/module/studio/sale_detail.h"

#include <algorithm>

#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/logic.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/helper/sale.h"

using namespace stage;
using helper::mystring::grouped;
using LogicMsg_pb::SaleInfo;
using LogicMsg_pb::SaleRecordList;

namespace {

constexpr int perfect = 101;             // the score that is shown as a word
constexpr float least = 30, above = 25;  // a column's height, and how far over it its amount stands

std::string coins(int64_t amount) { return "<bb><*1>" + grouped(amount); }

std::string placeOf(const SaleInfo& sale, const SaleRecordList& best) {
  const int place = helper::sale::place(sale, best);
  return "<bb>" + (place ? std::to_string(place) : LANG("SALE_NOT_IN_RANK"));
}

}  // namespace

void SaleDetail::setText(std::string_view label, std::string_view text) { setRich(*panel_->child<Label>(label), text); }

void SaleDetail::show(const Sale& sale, const SaleRecordList& best) {
  sale_ = sale;
  const auto item = csv::item(sale->item_id());
  helper::logic::setQualityName(*panel_->child<Label>("txt_name"), sale->custom_name(), item ? int(item->quality) : 0);
  setText("txt_game_info", LANG("SALE_INFO", {{"name1", csv::game_subject(sale->subject())->name},
                                              {"name2", csv::game_type(sale->type())->name},
                                              {"name3", LANG("SCOPE_NAME_", int(sale->scope()))}}));
  setText("detail_1", "<bb>" + (sale->score() == perfect ? LANG("RANK_BEST") : std::to_string(sale->score())));
  setText("detail_2", coins(sale->dev_cost()));
  // Emptied before refresh(), so that growChart() takes the chart as just opened and the columns
  // of another sale stand there at once instead of fading in.
  chart_->removeItems();
  refresh(best);
  chart_->showItem(chart_->items().size());
}

void SaleDetail::refresh(const SaleRecordList& best) {
  // The owner may refresh before a game has been chosen; there is nothing to write then.
  if (!sale_) return;
  const int64_t now = global->comm.server_time, earned = helper::sale::earned(*sale_, now);
  setText("detail_3", coins(earned));
  setText("detail_4", coins(earned - sale_->dev_cost()));
  // The place is looked up only once the end has come; a sale that still runs gets a fixed text.
  setText("detail_5", now < sale_->end_time() ? "<bb>" + LANG("SALE_NOT_IN_RANK_1") : placeOf(*sale_, best));
  setText("txt_all", LANG("SALE_MONEY", {{"num", grouped(earned)}, {"add", grouped(helper::sale::exposure(*sale_, earned))}}));
  setText("txt_already_get", LANG("SALE_ALREADY_MONEY_GET", {{"num", grouped(sale_->collect_amount())}}));
  drawChart(now);
}

// A column for each week that is over, and one that grows.
void SaleDetail::drawChart(int64_t now) {
  const auto weeks = helper::sale::weeks(*sale_), done = helper::sale::weeksDone(*sale_, now);
  int64_t most = 0;
  // The scale comes from the full amounts of all weeks, those to come included, so finished
  // columns keep their height while the current one grows.
  for (const auto& week : sale_->amounts()) most = std::max<int64_t>(most, week.amount());
  // With 8 weeks and 3 of them done there are 4 columns; with all 8 done the smaller number keeps
  // it at 8.
  const auto columns = size_t(std::min(weeks, done + 1));
  growChart(*chart_, columns);
  for (int week = 0; week < int(columns); ++week) {
    // A week for which the sale lists no amount counts as 0.
    const int64_t whole = week < sale_->amounts_size() ? sale_->amounts(week).amount() : 0;
    drawWeek(*chart_->items()[size_t(week)], week + 1, week < done ? whole : helper::sale::weekEarned(*sale_, now), most);
  }
}

void growChart(List& chart, size_t columns) {
  // Asked before the loop, since the first column that is added would already make the answer
  // false.
  const bool opens = chart.items().empty();
  while (chart.items().size() < columns) {
    const auto column = chart.append();
    if (opens) continue;
    column->setOpacity(0);
    column->run(fadeIn(0.3f));
    chart.showItem(columns, 0.3f);
  }
}

void drawWeek(Node& column, int week, int64_t sold, int64_t most, float grows) {
  const auto bar = column.child<Sprite>("img_t");
  const auto amount = column.child<Label>("txt_money");
  // With grows at 100, a week of 500 beside a best of 2000 is 30 + 25 = 55 high, and the best
  // itself 130. If nothing was sold at all, the bar keeps its least height and nothing is divided
  // by 0.
  const float high = least + (most > 0 ? std::ceil(grows * float(sold) / float(most)) : 0);
  if (week % 2 == 0) bar->setPicture("#parts/column_calm");
  bar->setSize({bar->size().w, high});
  setRich(*amount, "<bb>" + helper::logic::inShort(sold));
  // Measured from the bar's foot and its new height, so the amount rides on top of the column as
  // it grows.
  amount->setPosition({amount->position().x, bar->position().y + high + above});
  column.child<Label>("txt_time")->setText(LANG("SALE_DETAIL_TIME", {{"num", week}}));
}
