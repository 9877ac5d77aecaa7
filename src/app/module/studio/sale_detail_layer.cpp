// One sale by itself: its weeks as a chart that grows while it sells. It closes when the sale ends.
#include <algorithm>

#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/sale.h"
#include "app/module/studio/sale_detail.h"
#include "app/module/studio/sale_doors.h"

using namespace stage;
using LogicMsg_pb::SaleInfo;

namespace {

constexpr int64_t week = 60;  // shorter than those of the shop
constexpr float grows = 125;

// Keeps its own copy of the sale and works out everything from that and the server's time, so a
// redraw needs no answer from the server. Its weeks are counted here, not by the helpers that
// SaleDetail uses.
class SaleDetailLayer final : public PopupLayer {
 public:
  SaleDetailLayer(const SaleInfo& sale, std::function<void(const SaleInfo&)> ended)
      : PopupLayer("studio/SaleDetailLayer", {.opacity = 100, .mask_closable = true, .pop_layer = 2}), sale_(sale), ended_(std::move(ended)) {
    // The last digit becomes the decimal: 87 reads 8.7, and 100 reads 10.0.
    const std::string score = std::to_string(sale.score() / 10) + "." + std::to_string(sale.score() % 10);
    say("txt_game_name", sale.custom_name() + " <j>" + score);
    const auto subject = csv::game_subject(sale.subject());
    const auto type = csv::game_type(sale.type());
    if (subject && type)
      say("txt_game_info", LANG("SALE_INFO", {{"name1", subject->name}, {"name2", type->name}, {"name3", LANG("SCOPE_NAME_", sale.scope())}}));
    redraw();
    chart_->showItem(chart_->items().size());
    // A sale that is over already gets no timer, so its window stays until the player closes it,
    // and ended_ is not called.
    if (now() < sale_.end_time()) timer_ = every(1, [this] { refresh(); });
    helper::action::panelComeIn(*main_node);
  }

 private:
  static int64_t now() { return global->comm.server_time; }
  // Only whole weeks count: 330 seconds make 5, and the last 30 are left out. An end before the
  // beginning gives 0.
  int64_t weeks() const { return std::clamp<int64_t>((int64_t(sale_.end_time()) - sale_.begin_time()) / week, 0, helper::sale::most_weeks); }
  // 150 seconds after the beginning 2 weeks are done; from the end on, all of them are.
  int64_t done() const { return now() < sale_.end_time() ? std::clamp<int64_t>((now() - sale_.begin_time()) / week, 0, weeks()) : weeks(); }
  int64_t amount(int64_t at) const { return at < sale_.amounts_size() ? sale_.amounts(int(at)).amount() : 0; }
  // The current week brings its share by the second: 150 seconds in, the third week has run for 30
  // of 60, so of 900 it shows 450. Multiplying before dividing keeps the whole-number division
  // from turning the share into 0.
  int64_t sold(int64_t at) const { return at < done() ? amount(at) : std::max<int64_t>(0, now() - sale_.begin_time()) % week * amount(at) / week; }

  void refresh() {
    redraw();
    // The timer stops first, then ended_ hears of it while the window still stands, and closing
    // comes last.
    if (now() < sale_.end_time()) return;
    unschedule(timer_);
    if (ended_) ended_(sale_);
    removePopSelf();
  }

  void redraw() {
    const auto columns = size_t(std::min(weeks(), done() + 1));
    growChart(*chart_, columns);
    int64_t best = 0, sum = 0;
    // The best week is taken from full amounts, so the one that grows doesn't change the scale of
    // the others.
    for (const auto& one : sale_.amounts()) best = std::max<int64_t>(best, one.amount());
    for (size_t at = 0; at < columns; ++at) {
      // With grows at 125 the best week reaches 30 + 125 = 155 once it is complete.
      drawWeek(*chart_->items()[at], int(at) + 1, sold(int64_t(at)), best, grows);
      sum += sold(int64_t(at));
    }
    say("txt_all", LANG("SALE_MONEY", {{"num", helper::mystring::grouped(sum)}, {"add", helper::mystring::grouped(helper::sale::exposure(sale_, sum))}}));
  }

  void say(std::string_view label, const std::string& text) { setRich(*window_->child<Label>(label), text); }

  Ref<Node> window_ = main_node->child("img_bg");
  Ref<List> chart_ = window_->child<List>("list");
  SaleInfo sale_;
  // May be empty; it is tested before the call.
  std::function<void(const SaleInfo&)> ended_;
  int timer_ = 0;
};

WINDOW(doors::saleDetailLayer, SaleDetailLayer);

}  // namespace
