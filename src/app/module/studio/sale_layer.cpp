// The games on sale: what each has earned by now, and a button that takes it. A tap on a game shows its report.
#include <algorithm>
#include <tuple>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/sale_pos_unlock.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/global/sale.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/helper/sale.h"
#include "app/helper/time.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_detail.h"
#include "app/module/studio/sale_doors.h"
#include "app/net/commands/player.h"
#include "app/net/commands/sale.h"
#include "app/system/log.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "proto/logic.pb.h"
#include "stage/list.h"

using namespace stage;
using helper::mystring::grouped;
using LogicMsg_pb::SaleInfo;

namespace {

// With 10 counters and too low a level the next one is offered by its level; from 11 on its price
// is shown whatever the level is.
constexpr int free_early = 11;     // counters: below so many, a level opens the next one
constexpr float list_moves = 211;  // to make room for the report
// Marks the moves of makeRoom() and swipe(), so that layoutRevise() can stop them by this tag.
constexpr int sliding = 4937;

// The very second of the end counts as over.
bool over(const SaleInfo& sale) { return global->comm.server_time >= sale.end_time(); }

// Those with money first, and of these the ones that have sold out.
bool before(const Record<SaleInfo>& one, const Record<SaleInfo>& other) {
  // False sorts before true: not collected and over is (false, false), not collected and running
  // (false, true), collected (true, false). The id settles ties, so the order is the same each
  // time.
  const auto rank = [](const SaleInfo& sale) { return std::tuple(sale.is_collected(), !sale.is_collected() && !over(sale), sale.id()); };
  return rank(*one) < rank(*other);
}

// Opening asks the server for the best sales and for the list; the answer to the latter builds the
// rows, and from then on a timer redraws them each second from the server's time. Rows, report and
// counters share chosen_, the id of the game whose report is open (0 for none), and best_, which
// gives a finished sale its place.
class SaleLayer final : public PopupLayer {
 public:
  SaleLayer() : PopupLayer("studio/SaleLayer", {.mask_closable = true}) {
    main_node->child("btn_sale")->onTouch(app.commClickHandler([this] {
      removePopSelf();
      doors::saleNewGame();
    }));
    main_node->child("btn_get_all")->onTouch(app.commClickHandler([] { app.net.send<SALE_COLLECT_ALL>(); }));
    dotForNewGames();
    list_->setInertia(upward::isForceOver());
    list_->setScrollable(upward::isForceOver());
    helper::component::arrowListView(*list_);
    helper::action::panelComeIn(*main_node);

    // Each record goes through rank(), so a list that comes twice adds nothing.
    listen<SALE_RECORD_LIST>([this](const auto& records) {
      for (const auto& record : records.list()) rank(record.id(), record.amount());
    });
    // The list may come more than once; refreshing_ sees to it that only one timer runs. Until
    // isForceOver() holds there is none, and a later list can still start it.
    listen<SALE_LIST>([this](auto&) {
      build();
      if (!refreshing_ && upward::isForceOver()) refreshing_ = every(1, [this] { refresh(); });
    });
    listen<SALE_COLLECT>([this](const auto& taken) { onCollected(taken); });
    // Many sales may have changed at once, so the rows are sorted and drawn anew, and an open
    // report follows without waiting for the next second.
    listen<SALE_COLLECT_ALL>([this](auto&) {
      build();
      detail_.refresh(best_);
    });
    listen<SALE_POS_UNLOCK>([](auto&) { helper::pop::message(LANG("SALE_LOCK")); });
    listen<PLAYER_FLAG_CHANGE_NOTIFY>([this](auto&) { onMoreCounters(); }, quietly);
    // The handler compares the number of counters itself, so it can be called when perhaps nothing
    // has changed.
    afterLostLink([this] { onMoreCounters(); });
  }

 private:
  // What show() needs each second, so that it doesn't have to look up the row's button and sale
  // again.
  struct Row {
    Ref<Node> node;
    Ref<Button> collect;
    Record<SaleInfo> sale;
  };

  // Either answer may come first, as rank() passes over ids that it knows.
  void askServer() override {
    app.net.send<SALE_RECORD_LIST>();
    app.net.send<SALE_LIST>();
  }
  void onEnter() override { global->done("sales.opened"); }

  void dotForNewGames() {
    const auto button = main_node->child("btn_sale");
    global->red.checkRed(button.get(), RedTypes::Sale, {.red_type = red_type::free_counter}, {.offset = {-20, -15}, .corner = 2});
  }

  // ---- The best sales: those that the server remembers, and all that have ended since ----
  void rank(int64_t id, int64_t amount) {
    // refresh() hands in each finished sale again every second; an id that is there already keeps
    // its first amount.
    if (std::ranges::count(best_.list(), id, &LogicMsg_pb::SaleRecord::id)) return;
    auto& record = *best_.add_list();
    record.set_id(id);
    record.set_amount(int32_t(amount));
  }

  // ---- The list ----
  void build() {
    showCollectAll();
    auto sales = global->sale.getSaleList();
    std::ranges::sort(sales, before);
    for (const auto& sale : sales)
      if (over(*sale)) rank(sale->id(), sale->sale_price());
    // begin() adds each row to rows_ again, so the vector has to be empty by then, while the old
    // nodes are still needed for reuse.
    const auto shown = std::exchange(rows_, {});
    // Only an unchanged number of games lets the rows be reused. Otherwise the list is emptied and
    // filled from the start, as it also is while isForceOver() doesn't hold.
    if (!shown.empty() && shown.size() == sales.size() && upward::isForceOver()) {  // nothing blinks: each row turns to its game
      for (size_t i = 0; i < sales.size(); ++i) begin(*shown[i].node, int(i) + 1, sales[i]);
      if (counters_) drawCounters();
      return;
    }
    list_->removeItems();
    // Their nodes have just left the list. onMoreCounters() takes an empty counters_ as a sign
    // that there is nothing to draw yet.
    counters_ = next_ = {};
    // An earlier filling may still be waiting for its last row; its timer would add the counters a
    // second time.
    unschedule(counters_timer_);
    main_node->child("img_nil")->setVisible(sales.empty());
    main_node->child("bg_1")->setVisible(!sales.empty());
    if (sales.empty()) return;
    constexpr float between = 0.05f;
    // begin() adds to rows_ as each row appears, so this waits until their number is that of the
    // games, and then runs once.
    counters_timer_ = every(between, [this, all = sales.size()] {  // below the last game
      if (rows_.size() < all) return;
      addCounters();
      unschedule(counters_timer_);
    });
    // The sales are captured by value, since the rows are begun after build() has returned.
    helper::component::fillInTurn(*list_, sales.size(), between, [this, sales](Node& row, size_t i) { begin(row, int(i) + 1, sales[i]); });
  }

  // Runs for new rows and for reused ones alike, so it sets each part to one state or the other
  // and gives both touch handlers the sale that the row now stands for. The number counts from 1.
  void begin(Node& row, int number, const Record<SaleInfo>& sale) {
    row.setName("panel_guide" + std::to_string(number));
    row.child("module")->setVisible(number % 2 == 0);
    // Keeps the mark on the chosen game when the rows change places.
    row.child("img_choose")->setVisible(sale->id() == chosen_);
    row.child<Sprite>("img_game")->setPicture(subjectIcon(sale->subject()));
    const auto item = csv::item(sale->item_id());
    const auto name = row.child<Label>("txt_name");
    helper::logic::setQualityName(*name, sale->custom_name(), item ? int(item->quality) : 0);
    const auto badge = row.child<Sprite>("img_state2");
    // Stands 20 beyond the name as it is laid out, but no further than the label is wide: a text
    // of 140 in a label of 200 puts it at 160, one of 260 at 220. The name has to be set before.
    badge->setPosition({name->position().x + std::min(name->laid().size.w, name->size().w) + 20, badge->position().y});
    row.onTouch(app.tintClickHandler([this, sale] { choose(sale); }));
    const auto collect = row.child<Button>("btn_get_money");
    collect->onTouch(app.commClickHandler([this, button = collect.get(), sale] { take(*button, sale); }));
    if (number == 1) guide(row, *collect);
    rows_.push_back({Ref<Node>(&row), collect, sale});
    show(rows_.back());
  }

  // The tutorial shows the first game.
  static void guide(Node& row, Node& collect) {
    const bool first_games = !upward::isForceOver();
    if (first_games) collect.setName("btn_get_money_guide");
    collect.holdTouch(first_games || global->guide.isFunGuide());
    row.holdTouch(global->guide.isFunGuide());
  }

  void refresh() {
    for (Row& row : rows_) {
      // A sale that has just ended joins the best before its row is drawn, because show() looks up
      // its place there.
      if (over(*row.sale)) rank(row.sale->id(), row.sale->sale_price());
      show(row);
    }
    showCollectAll();
    detail_.refresh(best_);
  }

  // True when no sale has earned more than was collected from it, and so for an empty list as
  // well.
  static bool idle() {
    const auto earns = [](const auto& sale) { return helper::sale::earned(*sale, global->comm.server_time) > sale->collect_amount(); };
    return std::ranges::none_of(global->sale.getSaleList(), earns);
  }
  // With nothing to collect, the button for all turns gray and the one for new games takes the
  // stronger tone.
  void showCollectAll() {
    gray(*main_node->child("btn_get_all"), idle());
    setTone(*main_node->child<Button>("btn_sale"), idle() ? "go" : "calm");
  }

  void show(Row& row) {
    const SaleInfo& sale = *row.sale;
    Node& node = *row.node;
    // Profit counts from the cost: 5000 earned on a game that cost 7000 gives -2000, which is
    // shown in red.
    const int64_t now = global->comm.server_time, earned = helper::sale::earned(sale, now), profit = earned - sale.dev_cost();
    setRich(*node.child<Label>("txt_money"), "<*1><bb>" + grouped(earned) + " / " + (profit < 0 ? "<r>" : "") + grouped(profit));
    setRich(*node.child<Label>("txt_time"), over(sale) ? LANG("SALE_ALREADY_GET") : helper::time::intToCountDown(sale.end_time() - now, {.color = "j"}));
    node.child("img_state")->setVisible(over(sale) && helper::sale::place(sale, best_) == 1);
    const auto badge = node.child<Sprite>("img_state2");
    badge->setVisible(over(sale) && sale.tag() != LogicMsg_pb::SALE_TAG_NORMAL);
    // Any tag but SALE_TAG_SELL_WELL gets the picture for down; it can't be seen on a normal sale,
    // as the line above hides the badge.
    badge->setPicture(sale.tag() == LogicMsg_pb::SALE_TAG_SELL_WELL ? "#parts/up" : "#parts/down");
    node.child<Label>("txt_aget")->setText(sale.collect_amount() == sale.sale_price() ? LANG("SALE_ALREADY_MONEY") : "");
    // What was earned less what was already taken: 5000 less 3000 leaves 2000. At 0 the button
    // stays but can't be pressed; it goes away only when the sale is marked as collected.
    const int64_t can_get = earned - sale.collect_amount();
    row.collect->setVisible(!sale.is_collected());
    row.collect->setEnabled(can_get > 0);
    setRich(*row.collect->child<Label>("now_can"), grouped(can_get));
  }

  // ---- The counters: how many there are, and the next one ----
  void addCounters() {
    // The list gets copies; the originals remain in the layout as patterns for the next build.
    const auto count = copyOf(*main_node->child("now_pos"));
    list_->append(count);
    counters_ = count;
    next_ = {};
    if (SaleManager::nextCounter()) {
      next_ = copyOf(*main_node->child("panel_lock"));
      next_->onTouch(app.tintClickHandler([] { doors::saleLock(); }));
      list_->append(next_);
    }
    drawCounters();
  }

  void drawCounters() {
    const int count = global->player.flag_sale_pos_num(), used = global->sale.getSaleNum();
    // Remembered so that onMoreCounters() can tell whether the number has grown since it was last
    // drawn.
    pos_num_ = count;
    counters_->child<Label>("txt")->setText(LANG("SALE_NOW_POS", {{"num", count}, {"free", count > used ? count - used : 0}}));
    const auto row = SaleManager::nextCounter();
    if (!next_ || !row) return;
    // With 9 counters, level 5 and a row that asks for level 8 this is true; at level 8 the price
    // is shown instead.
    const bool early = count < free_early && global->player.level() < row->lv;
    const bool money = row->type == 1;
    const std::string price = grouped(row->count);
    const auto offer = next_->child<Label>("txt_des1"), need = next_->child<Label>("txt_need");
    setRich(*offer, early ? LANG("SALE_LOCK_DES_1", {{"num", row->lv}}) : LANG("SALE_LOCK_NAME", {{"num", money ? 1 : 2}, {"price", price}}));
    // Measured from the original in the layout, not from the copy's own place, so drawing it again
    // doesn't push it further each time.
    offer->setPosition(main_node->child("panel_lock/txt_des1")->position() - Point{0, early ? 0.f : 15.f});  // alone it stands in the middle
    setRich(*need, early ? LANG("SALE_LOCK_NEED", {{"num", money ? 100000 : 200000}, {"price", price}}) : "");
  }

  void onMoreCounters() {
    // The notice tells of any change to the player's flags; only a larger number of counters
    // matters here.
    if (global->player.flag_sale_pos_num() <= pos_num_) return;
    dotForNewGames();
    // The rows are still being filled; addCounters() will read the new number itself.
    if (!counters_) return;
    // After the last counter there is nothing more to offer. Emptying next_ makes drawCounters()
    // stop after the count.
    if (next_ && !SaleManager::nextCounter()) {
      list_->removeItem(size_t(list_->indexOf(*next_)));
      next_ = {};
    }
    drawCounters();
  }

  // ---- Taking the money ----
  void take(Node& button, const Record<SaleInfo>& sale) {
    const int64_t ready = helper::sale::earned(*sale, global->comm.server_time) - sale->collect_amount();
    if (ready <= 0) return;
    int64_t weeks = 0;
    for (const auto& week : sale->amounts()) weeks += week.amount();
    // Only written to the log; the money is asked for all the same.
    if (weeks != sale->sale_price()) printft("the weeks of sale {} bring {}, not {}", sale->id(), weeks, sale->sale_price());
    // Kept for the reward's flight, which starts when the answer comes; by then the row may have
    // moved.
    from_ = button.worldCentre();
    if (global->guide.isFunGuide()) choose(sale);
    hold_.send<SALE_COLLECT>([&](auto& request) {
      request.set_id(sale->id());
      request.set_value(int32_t(ready));
    });
  }

  // The animations start from where the button was. When the whole price has been taken, a sale
  // that went very well or badly opens its own window, and build() sorts the list anew, since a
  // collected game moves down. A part that was taken only needs the refresh.
  void onCollected(const LogicMsg_pb::SaleCollectResp& taken) {
    if (taken.box_type() > 0) helper::action::playBoxAnim(from_, taken.box_type(), "panel_more_btn/img_box");
    if (taken.money() > 0) helper::action::playRewardAnimNew(from_, ITEM_MONEY, taken.money(), {.flash = true});
    const SaleInfo& sale = taken.info();
    if (sale.collect_amount() == sale.sale_price()) {
      if (sale.tag() == LogicMsg_pb::SALE_TAG_SELL_WELL) doors::saleState(SaleEnd::boom);
      if (sale.tag() == LogicMsg_pb::SALE_TAG_DEFICIT) doors::saleState(SaleEnd::deficit);
      build();
    }
    refresh();
  }

  // ---- The report ----
  void choose(const Record<SaleInfo>& sale) {
    global->done("sale_report.opened");
    const bool again = chosen_ == sale->id(), open = chosen_ != 0;
    chosen_ = again ? 0 : sale->id();
    for (const Row& one : rows_) one.node->child("img_choose")->setVisible(one.sale->id() == chosen_);
    if (open && !again) return swipe(sale);
    makeRoom(0.3f);
    if (!again) detail_.show(sale, best_);
  }

  // Lying, the list makes room beside it; standing, the report covers the lower half.
  void makeRoom(float seconds) {
    const float aside = chosen_ && view().lying() ? -list_moves : 0;
    // The moves are relative, so each is the difference from the last shift: opening goes by -211,
    // closing by +211, and a call that changes nothing by 0.
    for (const char* part : {"img_bg", "bg_1", "list_all", "btn_sale", "btn_get_all"})
      main_node->child(part)->run(moveBy({aside - aside_, 0}, seconds).tagged(sliding));
    aside_ = aside;
    const auto panel = main_node->child("img_detail");
    // Fades in only when it was hidden, so this must be asked before its visibility is set below.
    if (!panel->visible()) {
      panel->setOpacity(0);
      panel->run(fadeIn(0.5f));
    }
    panel->setVisible(chosen_ != 0);
  }
  // The layout has put everything back into its place.
  void layoutRevise() override {
    // Moves still under way would carry the parts on from places that no longer hold. With aside_
    // back at 0, makeRoom(0) then applies the whole shift at once.
    for (const auto& part : main_node->children()) part->stop(sliding);
    aside_ = 0;
    makeRoom(0);
  }

  // Out with the one, in with the other.
  void swipe(const Record<SaleInfo>& sale) {
    constexpr Point out{2 * list_moves, 0};
    main_node->child("img_detail")->run(moveBy(out, 0.1f).then(moveBy(out * -1, 0.1f)).tagged(sliding));
    // The text changes after 0.1 seconds, when the panel is furthest out. If another game was
    // tapped or the report closed meanwhile, chosen_ differs and this one is dropped.
    after(0.1f, [this, sale] {
      if (chosen_ == sale->id()) detail_.show(sale, best_);
    });
  }

  Ref<List> list_ = main_node->child<List>("list_all");
  SaleDetail detail_{main_node->child("img_detail")};
  std::vector<Row> rows_;
  Ref<Node> counters_, next_;
  LogicMsg_pb::SaleRecordList best_;
  Hold hold_{*this, {SALE_COLLECT}, {.spinner = true, .no_dim = true}};
  int64_t chosen_ = 0;
  int pos_num_ = global->player.flag_sale_pos_num(), counters_timer_ = 0, refreshing_ = 0;
  float aside_ = 0;
  Point from_;
};

WINDOW(doors::saleLayer, SaleLayer);

}  // namespace
