// The company's plots in a small panel. Above it: build there, have the builders finish, or do the studio up.
#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/low_panel.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/studio.h"
#include "app/csv/tables/studio_open.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/company/doors.h"
#include "app/net/commands/studio.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;

namespace {

// ---- Above the panel ----

class Plot : public LowPanel {
 protected:
  // The row is read without a check, so no must be a plot that studio_open knows, counted from 1.
  explicit Plot(int no) : LowPanel("company/CompanyPlot", second), no_(no) { main_node->child<Label>("name")->setText(csv::studio_open(no)->name); }
  void say(std::string_view label, const std::string& text) { setRich(*main_node->child<Label>(label), text); }
  int no_;
  // The base class is constructed before the members, so main_node is there to be searched.
  Ref<Node> button_ = main_node->child("btn");
};

// Offers to build on a plot without a studio. Time and price are those of level 1 of white_walls,
// the style that build asks for.
class EmptyPlot final : public Plot {
 public:
  explicit EmptyPlot(int no) : Plot(no) {
    const auto plot = csv::studio_open(no);
    const auto style = csv::studio(studio_style::white_walls, 1);
    // Level and fame must both suffice. The result is worked out once and copied into the handler,
    // so a level gained while the panel is open counts only when it is opened again.
    const bool open = global->player.level() >= plot->lv && global->player.fame() >= plot->prestige;
    say("text1", LANG("COMPANY_LOCK1") + " " + helper::time::intToCountDown(style->up_seconds, {.words = true}));
    // The needed level is green once reached and red before: a player of level 5 at a plot for
    // level 8 sees "<r>8".
    say("text2", fmt::format("{} {}{}", LANG("COMPANY_LOCK2"), global->player.level() >= plot->lv ? "<g>" : "<r>", plot->lv));
    say("btn/txt", LANG("COMPANY_LOCK4"));
    say("btn/money", priceTag(style->up_price_type, style->up_price));
    if (!open) gray(*button_);
    button_->onTouch(app.commClickHandler([this, open, plot, style] {
      if (!open) return helper::pop::message(LANG("STUDIO_WORK_FAME", {{"num", plot->prestige}}));
      spend({{style->up_price_type, style->up_price}}, build(), {.leave = [this] { remove(); }, .lack = {.back = doors::plots.back(), .pop_layer = 2}});
    }));
  }

 private:
  std::function<void()> build() {
    // Holds the number by value and the panel weakly, so it can run after the panel has gone: the
    // request is sent either way, and only the closing needs the panel.
    return [no = no_, self = Weak<EmptyPlot>(this)] {
      app.net.send<COMPANY_CREATE>([=](auto& request) {
        request.set_id(no);
        request.set_value(studio_style::white_walls);
      });
      if (const auto panel = self.lock()) panel->remove();
    };
  }
};

// Shows the studio while it is being raised, with the time left and a way to pay for the rest. It
// reads the studio unchecked, so it may be opened only for a plot that has one, as showPlot does.
class Builders final : public Plot {
 public:
  explicit Builders(int no) : Plot(no) {
    const auto& studio = global->company.getCompany(no);
    main_node->child<Sprite>("img")->setPicture(helper::logic::getStudioPath(studio->decorate(), studio->lv()));
    say("text1", LANG("COMPANY_LOCK_TIME1"));
    say("btn/txt", LANG("COMPANY_LOCK_FINISH"));
    const auto left = [](int64_t seconds) { return LANG("COMPANY_LOCK_TIME2") + " <g>" + helper::time::intToCountDownNew(seconds); };
    // When the time is up there is nothing left to hurry, and the panel closes itself.
    countdown(*main_node->child<Label>("text2"), studio->lv_up_finish(),
              {.ended =
                   [this] {
                     removePopFlag();
                     remove();
                   },
               .say = left});
    // Weak for the same reason as in EmptyPlot::build: the request does not depend on the panel
    // still being open.
    const auto finish = [no, self = Weak<Builders>(this)] {
      app.net.send<COMPANY_SPEED_UP>([=](auto& request) { request.set_id(no); });
      if (const auto panel = self.lock()) panel->remove();
    };
    // The price is not known here, so the text carries "$num" in the place of a number.
    finishEarly(*button_, *button_->child<Label>("money"), studio->lv_up_finish(), finish,
                {.title = LANG("COMPANY_LOCK_FINISH"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", "$num"}})});
  }
};

// Lists the styles for one studio. A press on a style explains that it is in use, puts it on if it
// is owned, or else buys it; the answer to either request fills the list anew.
class Styles final : public LowPanel {
 public:
  explicit Styles(int no) : LowPanel("company/CompanyStyle", second), no_(no) {
    show();
    listen<COMPANY_SET_DECORATE>([this](const auto&) { show(); });
    listen<COMPANY_DECORATE_BUY>([this](const auto&) { show(); });
  }

 private:
  void show() {
    std::vector<const csv::Studio*> styles;
    // A style has rows for its levels, so only that of level 1 is taken, and only if it is open.
    // The pointers lead into the table itself.
    for (const auto& row : csv::studio)
      if (row.lv == 1 && row.open) styles.push_back(&row);
    // The vector is captured by value, so the cells can still be filled after show has returned.
    helper::component::fillInTurn(*list_, styles.size(), 0.05f, [this, styles](Node& cell, size_t i) { showStyle(cell, *styles[i]); });
  }

  void showStyle(Node& cell, const csv::Studio& style) {
    const auto& studio = global->company.getCompany(no_);
    // Owned styles are bits, with style 1 in the lowest: a decorate_buy of 5, binary 101, means
    // that styles 1 and 3 are owned. Ids must therefore start at 1.
    const bool uses = studio->decorate() == style.id, has = studio->decorate_buy() >> (style.id - 1) & 1;
    cell.child<Sprite>("img")->setPicture(helper::logic::getStudioPath(style.id));
    cell.child("img")->setOpacity(uses || has ? 255 : 140);
    setRich(*cell.child<Label>("name"), uses ? "<g>" + LANG("COMPANY_LOCK5") : has ? std::string(style.name) : priceTag(style.up_price_type, style.up_price));
    // uses and has are copied as they were when the cell was drawn; the listeners redraw the list
    // so that they do not grow old. The style is a reference to its table row, not to a local.
    cell.onTouch(app.commClickHandler([=, no = no_, &style] {
      if (uses) return helper::pop::message(LANG("COMPANY_STYLE_USE"));
      // Putting on and buying send the same two fields, so one filler serves both requests.
      const auto fill = [=, id = int(style.id)](auto& request) {
        request.set_no(no);
        request.set_decorate(id);
      };
      if (has) return void(app.net.send<COMPANY_SET_DECORATE>(fill));
      Spending how{.lack = {.back = doors::plots.back(), .pop_layer = 2}};
      // Only a price in something other than money gets a question first.
      if (style.up_price_type != ITEM_MONEY) how.ask = {.title = LANG("COMPANY_CHANGE_CONFIRM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", style.up_price}})};
      spend(
          {{style.up_price_type, style.up_price}}, [fill] { app.net.send<COMPANY_DECORATE_BUY>(fill); }, how);
    }));
  }

  int no_;
  Ref<List> list_ = main_node->child<List>("list");
};

// ---- The panel ----

class CompanyPanel final : public LowPanel {
 public:
  // Draws the plots, and draws them again after any of five commands that change a studio, as long
  // as it came without an error.
  CompanyPanel() : LowPanel("company/CompanyPanel") {
    show();
    for (const auto change : {COMPANY_CHANGE_NOTIFY, COMPANY_CREATE, COMPANY_SPEED_UP, COMPANY_SET_DECORATE, COMPANY_DECORATE_BUY})
      listenTo(change, [this](int, std::string_view, int error) {
        if (!error) show();
      });
  }

 private:
  void show() {
    // Cells count from 0, plots from 1.
    helper::component::fillInTurn(*list_, csv::studio_open.size(), 0.05f, [](Node& cell, size_t i) { showPlot(cell, int(i) + 1); });
  }

  static void showPlot(Node& cell, int no) {
    const auto& studio = global->company.getCompany(no);
    const auto plot = csv::studio_open(no);
    // An empty plot has no studio, so that is tested before is_lv_up is asked.
    const bool works = studio && studio->is_lv_up();
    const auto picture = cell.child<Sprite>("img");
    picture->setPicture(studio ? helper::logic::getStudioPath(studio->decorate(), studio->lv()) : helper::logic::getStudioPath(1));
    picture->setGrey(!studio);
    cell.child("clock")->setVisible(works);
    if (works) countdown(*cell.child<Label>("clock/time"), studio->lv_up_finish());
    const std::string lock = global->player.level() >= plot->lv ? LANG("COMPANY_LEVEL2") : LANG("COMPANY_LEVEL1", {{"level", plot->lv}});
    // Work in progress comes before the plot's name, and the lock text is for a plot without a
    // studio: it names the level if that is still missing.
    cell.child<Label>("name")->setText(works ? LANG("COMPANY_LOCK") : studio ? std::string(plot->name) : lock);
    // Both answers are fixed when the cell is drawn, and show draws it again after a change. Work
    // is asked about first, because a studio that is being raised is there as well.
    cell.onTouch(app.commClickHandler([=, there = bool(studio)] {
      if (works)
        popUp<Builders>(no);
      else if (there)
        popUp<Styles>(no);
      else
        popUp<EmptyPlot>(no);
    }));
  }

  Ref<List> list_ = main_node->child<List>("list");
};

}  // namespace

WINDOW(doors::plots, CompanyPanel);
