// The styles of a studio: the one in use, those that are paid for, and those to buy. On an empty plot: the one to build.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/studio.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/making.h"
#include "app/net/commands/studio.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Lists the styles for a plot, lets the player mark one, and then builds, buys or switches to it.
// findStyles fills styles_ once, before the list makes its rows, and show draws each row from it.
// A tap goes to onBtnItem, which moves the mark and sets csv_now_; onBtnNext reads that and
// chooses the command. An empty studio_ means an empty plot, and this decides the captions, the
// prices and the command throughout.
struct Style {
  const csv::Studio* row;
  bool using_it, having;
};

class StudioBuildType final : public PopupLayer {
 public:
  StudioBuildType(Back from, int no) : PopupLayer("studio/StuioBuildType", {.mask_closable = true}), no_(no) {
    back = std::move(from);
    findStyles();
    helper::component::fillInTurn(*list_, styles_.size(), 0.1f, [this](Node& item, size_t i) { show(item, i); });
    setRich(*window_->child<Label>("btn_next/text"), "<w>" + (studio_ ? LANG("STUDIO_WORK_CHANGE") : LANG("STUDIO_WORK_BUILD_CITY")));
    window_->child("btn_next")->onTouch(app.commClickHandler([this] { onBtnNext(); }));
    helper::action::panelComeIn(*main_node);
  }

 private:
  // An empty plot counts as level 1, so styles that need more are closed there too.
  int level() const { return studio_ ? studio_->lv() : 1; }

  // The one in use, those that are paid for, the others; the quickest to build first. A new plot offers only the quickest.
  void findStyles() {
    for (const auto& row : csv::studio) {
      // The table has a row for each level of a style; taking level 1 alone lists each style once.
      if (row.lv != 1 || !row.open) continue;
      // decorate_buy holds one bit for each style, with style 1 in the lowest. A value of 5,
      // binary 101, means that styles 1 and 3 are paid for.
      const bool having = studio_ && studio_->decorate_buy() >> (row.id - 1) & 1;
      styles_.push_back({&row, studio_ && studio_->decorate() == row.id, having});
    }
    // false sorts before true, so the flags are negated to bring the style in use and the paid
    // ones to the front. Styles that tie keep the order of the table.
    std::ranges::stable_sort(styles_, {}, [](const Style& style) { return std::tuple(!style.using_it, !style.having, style.row->up_seconds); });
    // min also covers a list without styles, which resize(1) would fill with an entry that has no
    // row.
    if (!studio_) styles_.resize(std::min<size_t>(1, styles_.size()));
  }

  // ---- The rows ----
  void show(Node& item, size_t i) {
    const csv::Studio& row = *styles_[i].row;
    item.setName("studio_build_type_" + std::to_string(i + 1));
    item.child<Sprite>("icon_bg/icon")->setPicture(helper::logic::getStudioPath(row.id));
    setRich(*item.child<Label>("content_bg/price"), priceOf(styles_[i]));
    mark(item, styles_[i], false);
    item.onTouch(app.tintClickHandler([this, &item, i] { onBtnItem(item, i); }));
    // The row has to start invisible for the fade to show. The turn of 10800 degrees is 30 full
    // rounds, so the row ends upright.
    item.setOpacity(0);
    item.run(fadeIn(0.1f).with(rotateBy(10800, 0.1f)));  // whirls in
  }

  std::string priceOf(const Style& style) const {
    if (style.using_it || style.having) return LANG("STUDIO_WORK_PRICE1");
    std::string price = priceTag(style.row->up_price_type, style.row->up_price);
    // The building time belongs only to a new studio; changing the style of a standing one shows
    // the price alone.
    if (!studio_) price += "  <*99996>" + helper::time::intToCountDown(style.row->up_seconds, {.color = "g"});
    return LANG("STUDIO_WORK_PRICE2", {{"price", price}});
  }

  // Writes the whole row anew for either state, so the same call sets the mark and takes it away.
  void mark(Node& item, const Style& style, bool chosen) {
    std::string name = "<g>" + std::string(style.row->name);
    if (style.using_it)
      name += chosen ? LANG("STUDIO_WORK_USEING2") : LANG("STUDIO_WORK_USEING");
    else if (style.having)
      name += LANG("STUDIO_WORK_HAVING");
    // In a studio of level 3, a style with style_lv 5 gets this note, and onBtnItem refuses it by
    // the same comparison.
    if (style.row->style_lv > level()) name += LANG("STUDIO_NEED_LV", {{"num", style.row->style_lv}});
    setRich(*item.child<Label>("content_bg/name"), name);
    setRich(*item.child<Label>("content_bg/content"), (chosen ? "<gb>" : "<bb>") + wordsOn(*style.row));
    item.child<Sprite>("content_bg")->setPicture(chosen ? "#parts/row_on" : "#ui/row");
  }

  void onBtnItem(Node& item, size_t i) {
    const Style& style = styles_[i];
    if (style.row->style_lv > level()) return helper::pop::message(LANG("STUDIO_NOT_OPEN", {{"num", style.row->style_lv}}));
    // A second tap on the marked row changes nothing.
    if (last_sender_.get() == &item) return;
    // Has to run before csv_now_ is replaced, because it still needs the style that belongs to the
    // old row.
    if (const auto last = last_sender_.lock()) mark(*last, *csv_now_, false);
    last_sender_ = Weak<Node>(&item);
    // Points into styles_, which may not grow or be sorted after the constructor, or the pointer
    // would dangle.
    csv_now_ = &style;
    mark(item, style, true);
    const char* caption = !studio_ ? "STUDIO_WORK_BUILD_CITY" : style.using_it || style.having ? "STUDIO_WORK_CHANGE" : "STUDIO_WORK_BUY";
    setRich(*window_->child<Label>("btn_next/text"), "<w>" + LANG(caption));
    const auto time = window_->child<Label>("btn_next/text2");
    // A visible time label means that the caption has already been moved up; without this test it
    // would climb another 12 with each choice.
    if (studio_ || time->visible()) return;
    setRich(*time, "<*99999><g>" + helper::time::intToCountDown(style.row->up_seconds, {.words = true, .color = "g"}));
    time->setVisible(true);
    window_->child("btn_next/text")->run(moveBy({0, 12}, 0.1f));
  }

  // ---- The button ----
  void onBtnNext() {
    if (!csv_now_) return helper::pop::message(LANG("COMPANY_WORK_TYPE"));
    if (csv_now_->using_it) return helper::pop::message(LANG("COMPANY_WORK_TYPE2"));
    if (studio_) window_->child("btn_next")->data<ClickSound>().name = "studio_restyled";
    // The order matters: without a studio there is only building, and after that an unpaid style
    // has to be bought before it can be set.
    if (!studio_) return ask<COMPANY_CREATE>(LANG("COMPANY_BUILD"));
    if (!csv_now_->having) return ask<COMPANY_DECORATE_BUY>(LANG("COMPANY_CHANGE_CONFIRM"));
    // A style that is paid for costs nothing more, so this goes straight to the server, without
    // spend or a question.
    request<COMPANY_SET_DECORATE>(no_, int(csv_now_->row->id));
    done();
  }

  template <GameCmd C>
  static void request(int no, int style) {
    app.net.send<C>([=](auto& request) {
      // The requests have different setters, so the branch must be chosen at compile time; a plain
      // if would not compile for either command.
      if constexpr (C == COMPANY_CREATE) {
        request.set_id(no);
        request.set_value(style);
      } else {
        request.set_no(no);
        request.set_decorate(style);
      }
    });
  }

  // Whether there is enough for a style is up to the server; a whole studio shows what is missing.
  template <GameCmd C>
  void ask(const std::string& title) {
    const csv::Studio& row = *csv_now_->row;
    const Cost price{{row.up_price_type, row.up_price}};
    // The way back opens this window again together with its own way back, so the chain is not
    // lost when the player goes to get what is missing.
    Spending how{.leave = [this] { done(); }, .lack = {.back = doors::studioBuildType.back(back, no_), .pop_layer = 2}};
    if (row.up_price_type != ITEM_MONEY) how.ask = {.title = title, .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", row.up_price}})};
    // Number and style are copied at the tap, and the window is held weakly, so the request can
    // still be sent once the window is gone.
    const auto send = [no = no_, style = int(row.id), self = Weak<StudioBuildType>(this)] {
      request<C>(no, style);
      if (const auto window = self.lock()) window->done();
    };
    spend(C == COMPANY_CREATE ? price : Cost(), send, how);
  }

  // Closes, and nobody opens again.
  void done() {
    // Emptied before the window is removed, so that the way back handed to the constructor is no
    // longer there when it closes.
    back = {};
    removePopSelf();
  }

  int no_;
  Ref<Node> window_ = main_node->child("img_stuio");
  Ref<List> list_ = window_->child<List>("list");
  // Reads no_, which therefore has to be declared above it.
  CompanyManager::Studio studio_ = global->company.getCompany(no_);
  std::vector<Style> styles_;
  const Style* csv_now_ = nullptr;  // the chosen one
  Weak<Node> last_sender_;
};

WINDOW(doors::studioBuildType, StudioBuildType);

}  // namespace
