// The workshop: a console of one's own, from its design to the day it works, those that one has, and licences for others'.
#include <array>
#include <memory>
#include <optional>
#include <string>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tabs.h"
#include "app/config/lang.h"
#include "app/csv/tables/game_console_init.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/scope.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/develop/console.h"
#include "app/module/develop/design.h"
#include "app/module/develop/doors.h"
#include "app/module/develop/shelf.h"
#include "app/net/commands/console.h"
#include "app/system/node_ext.h"
#include "stage/bars.h"
#include "stage/layout.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::ConsoleDevFinishResp, LogicMsg_pb::ConsoleDevInfo, LogicMsg_pb::ConsoleDevInfoList, LogicMsg_pb::ConsoleDevStartReq,
    LogicMsg_pb::ConsoleInfoList;

namespace {

enum Tab { YANFA = 1, MY, MARKET };

// Three tabs share one panel. The first asks the server what is being built, and the answer
// decides between the templates and the progress of a design; the other two put a Shelf over a
// list that is kept here. From a template the way leads through choose and the designer to start,
// and the server's answers then bring showProgress and, at the end, the templates again.
class DevelopMainLayer final : public PopupLayer {
 public:
  DevelopMainLayer() : PopupLayer("develop/DevelopMainLayer", {.mask_closable = true}) {
    helper::action::panelComeIn(*main_node);
    main_node->seek("btn_close")->onTouch(app.commClickHandler([this] {
      // The guide hears of it first, for onPopClose closes nothing while taught_ is set.
      if (taught_) global->guide.missed();
      onPopClose();
    }));
    // The lists are kept whichever tab is open, so a tab chosen later can already show what has
    // come.
    listen<CONSOLE_LIST>([this](const ConsoleInfoList& list) { keep(MY, list); });
    listen<CONSOLE_MARKET_LIST>([this](const ConsoleInfoList& list) { keep(MARKET, list); });
    listen<CONSOLE_DEV_LIST>([this](const ConsoleDevInfoList& list) {
      // The answer may come after the player has changed tabs, and must not take the place of what
      // he sees there.
      if (tabs_.selected() != YANFA) return;
      if (list.list_size())
        showProgress(list.list(0));
      else if (!panel_->find("DevelopDetailNode"))  // after a lost link he goes on with his design
        showTemplates();
    });
    listen<CONSOLE_DEV_START>([this](const ConsoleDevInfo& design) {
      if (tabs_.selected() == YANFA) showProgress(design);
    });
    listen<CONSOLE_DEV_FINISH>([this](const ConsoleDevFinishResp& result) {
      // The result opens its window from whichever tab is open; only the panel behind it depends
      // on the tab.
      result.success() ? doors::developSuccess(result) : doors::developFailed(result);
      if (tabs_.selected() == YANFA) showTemplates();
    });
    listen<CONSOLE_CHANGE_NOTIFY>(
        [this](const auto&) {
          askLists();
          // The shelf is built at once from the lists at hand, and again by keep when the new ones
          // arrive.
          if (shelf_) shelf_->build();
        },
        quietly);
  }

 private:
  void askServer() override {
    askLists();
    if (tabs_.selected() == YANFA) app.net.send<CONSOLE_DEV_LIST>();
  }
  void onEnter() override {
    tabs_.select(YANFA);
    if (global->guide.isGuideOver(FunGuideType::Master) || !global->guide.slg_FunStart(FunGuideType::Master)) return;
    teach(true);
    // The guide keeps this function and may outlast the window, hence the weak reference.
    global->guide.guide_end_fun = [window = Weak<DevelopMainLayer>(this)] {
      if (window) window.get()->teach(false);
    };
  }
  void onPopClose() override {
    if (!taught_) removePopSelf();
  }
  // The lesson stays on this tab, and in this window, as long as the player wants to hear it.
  void teach(bool on) {
    taught_ = on;
    for (int tab = YANFA; tab <= MARKET; ++tab) tabs_[tab]->setTouchable(!on);
  }

  static void askLists() {
    app.net.send<CONSOLE_LIST>();
    app.net.send<CONSOLE_MARKET_LIST>();
  }
  void keep(Tab tab, const ConsoleInfoList& list) {
    all_info_.at(tab) = list;
    if (shelf_ && tabs_.selected() == tab) shelf_->build();
  }

  void select(int tab) {
    // The shelf was made on a view inside the panel, so it goes before the panel is cleared.
    shelf_.reset();
    panel_->clear();
    // The panel stays empty until the answer tells whether a design is under way.
    if (tab == YANFA) return void(app.net.send<CONSOLE_DEV_LIST>());
    shelf_ = tab == MY ? ownConsoles(*show("MyGineLayer"), all_info_.at(MY)) : licenceMarket(*show("MainGineMarket"), all_info_.at(MARKET));
    shelf_->build();
  }
  Ref<Node> show(const std::string& layout) {
    panel_->clear();
    const auto view = loadLayout("develop/" + layout, *panel_);
    // The name is how the CONSOLE_DEV_LIST listener finds out that the designer is open, and
    // leaves it alone.
    view->setName(layout);
    translate(*view);
    return view;
  }

  // ---- What to build ----
  void showTemplates() {
    const auto view = show("DevelopChooseLayer");
    for (int type = 1; type <= 3; ++type) showTemplate(*view->child("template_" + std::to_string(type)), type);
    const auto rules = view->child<List>("rule/list");
    // The rules are numbered from 1 without gaps, since the first key that is missing ends the
    // list.
    for (int line = 1; lang::has("DEVELOP_RULE_" + std::to_string(line)); ++line) setRich(*rules->append()->child<Label>("txt"), LANG("DEVELOP_RULE_", line));
  }
  void showTemplate(Node& card, int type) {
    const auto row = csv::game_console_init(type);
    // A type without a row is hidden and gets no handler, so choose can rely on its row.
    if (!row) return card.setVisible(false);
    // Here getScopeTypeIsLock counts as true when the type is open, whatever its name suggests.
    const bool level = global->player.level() >= row->lv, open = level && global->scope.getScopeTypeIsLock(type);
    setRich(*card.child<Label>("name"), std::string(row->name));
    showConsole(*card.child("console"), type);
    card.child("spot")->setVisible(open);
    card.child("need")->setVisible(!open);
    card.child("lock")->setVisible(!open);
    // A missing level is named before the other condition: at level 3 with a row for 5, the text
    // asks for 5.
    if (!open) setRich(*card.child<Label>("need"), level ? LANG("DEVELOP_OPEN_NEED_1") : LANG("DEVELOP_OPEN_NEED", {{"num", row->lv}}));
    if (!open) grays(*card.child("console"));
    card.onTouch(app.commClickHandler([this, type] { choose(type); }));
  }
  void choose(int type) {
    const auto row = csv::game_console_init(type);
    if (global->player.level() < row->lv) return helper::pop::message(LANG("DEVELOP_PY_LEVEL", {{"num", row->lv}}));
    const bool lesson = global->guide.isFunGuide();
    if (!global->scope.getScopeTypeIsLock(type)) {
      // The way to unlock a type closes this window, so during a lesson the player gets a hint
      // instead.
      if (lesson) return helper::pop::message(LANG("DEVELOP_GUIDE_TIP"));
      removePopSelf();
      return void(doors::developGoLock(doors::workshop.back(), type));
    }
    designConsole(*show("DevelopDetailNode"), type, [this](const ConsoleDevStartReq& wish, const Cost& price) { start(wish, price); });
    global->done("console.template_chosen");
  }

  // ---- It is built ----
  void start(const ConsoleDevStartReq& wish, const Cost& price) {
    // The wish is copied, so sending needs neither the designer nor this call to be still there.
    const auto send = [wish] { app.net.send<CONSOLE_DEV_START>([&](ConsoleDevStartReq& request) { request = wish; }); };
    // Only when spend returns true is the hold taken; a price that is not met leaves the design
    // open as it was.
    if (spend(price, send, {.lack = {.back = doors::workshop.back(), .pop_layer = 2}})) hold_.take();
  }

  void showProgress(const ConsoleDevInfo& design) {
    const auto view = show("DevelopingNode");
    // The player chose this name, and setRich would read tags in it as markup.
    setRich(*view->child<Label>("name"), "<bb>" + withoutTags(design.name()));
    showConsole(*view->child("console"), design.type());
    showEffects(*view->child("effects"), design);
    const auto done = [view = view.get()] {
      view->child("progress")->setVisible(false);
      view->child("btn_get")->setVisible(true);
      setRich(*view->child<Label>("txt_done"), LANG("DEVELOPING_GET_DES"));
    };
    // The second at which it ends still belongs to it.
    countdown(*view->child<Label>("progress/time"), int64_t(design.end_time()) + 1,
              {.ended = done, .say = [bar = view->child<Bar>("progress/bar"), design](int64_t left) {
                 // The countdown runs one second past the end, which is taken off again here: from
                 // 1000 to 1100, with 51 left, rest is 50 and the bar stands at 50. With 1 left it
                 // is full.
                 const int64_t whole = int64_t(design.end_time()) - design.begin_time(), rest = std::max<int64_t>(left - 1, 0);
                 // A design without any length shows a full bar instead of dividing by zero.
                 bar->setPercent(whole > 0 ? 100 - 100 * float(rest) / float(whole) : 100);
                 return "<*999991>" + helper::time::intToCountDown(rest, {.color = "bb"});
               }});
    // Only the id is sent; the CONSOLE_DEV_FINISH listener deals with the result.
    view->child("btn_get")->onTouch(app.commClickHandler([id = design.id()] { app.net.send<CONSOLE_DEV_FINISH>([=](auto& request) { request.set_id(id); }); }));
  }

  Ref<Node> window_ = main_node->child("img_bg"), panel_ = window_->child("panel");
  // The tabs count from 1, so four slots are needed and slot 0 stays empty. An empty slot means
  // that no list has come, which is not the same as a list without consoles.
  std::array<std::optional<ConsoleInfoList>, 4> all_info_;  // by tab, once it has come
  std::unique_ptr<Shelf> shelf_;
  Hold hold_{*this, {CONSOLE_DEV_START}, {.coins = false, .spinner = true, .no_dim = true}};
  bool taught_ = false;
  // Stands last because its callback uses panel_, all_info_ and shelf_: they are ready before it
  // and outlive it.
  Tabs tabs_{*window_, [this](int tab) { select(tab); }, "img_choose"};
};

}  // namespace

WINDOW(doors::workshop, DevelopMainLayer);
