// A league to join, or a new one.
#include <algorithm>
#include <set>
#include <utility>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/config/prices.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/commerce/doors.h"
#include "app/net/commands/commerce.h"
#include "stage/edit.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::LeagueSimpleInfo, LogicMsg_pb::LeagueSimpleInfoList;

namespace {

// Rows asked for at a time. The bounce handler also takes a gap of exactly this size between
// wanted_ and shown_ as the sign of a full page.
constexpr int page = 10;
constexpr int64_t fee = prices::found_league;

std::string people(const LeagueSimpleInfo& league) { return fmt::format("{}/{}", league.member_count(), league.member_max()); }

// The button that applies, or why there is none.
void showWayIn(Node& place, const LeagueSimpleInfo& league, bool applied) {
  // A full league outranks an application already made: at 30/30 the text says full even if
  // applied is true. With neither, the text is empty and the button shows.
  const bool full = league.member_count() >= league.member_max();
  place.child("btn")->setVisible(!full && !applied);
  place.child<Label>("state")->setText(full ? LANG("COMMERCE_JOIN_NUM_MAX") : applied ? LANG("COMMERCE_JOIN_EXIT_APPLY") : "");
  place.child("btn")->onTouch(app.commClickHandler([id = league.league_id()] { app.net.send<LEAGUE_APPLY>([=](auto& request) { request.set_id(id); }); }));
}

// Levels outside 1 to 5 take the nearest picture: 0 gives shanghui_1 and 8 gives shanghui_5.
std::string homeOf(const LeagueSimpleInfo& league) { return "#garden_building/shanghui_" + std::to_string(std::clamp(league.level(), 1, 5)); }

class CommerceSeeLeague final : public PopupLayer {
 public:
  CommerceSeeLeague(const LeagueSimpleInfo& league, bool applied) : PopupLayer("commerce/CommerceSeeLeague", {.mask_closable = true, .pop_layer = 2}) {
    const auto window = main_node->child("window");
    window->child<Plaque>("ribbon")->setText(LANG("COMMERCE_JOIN_SEE_NAME", {{"text", league.name()}}));
    window->child<Sprite>("home")->setPicture(homeOf(league));
    // What is set here is read as rich text, so the chairman's name goes through withoutTags
    // first.
    const auto line = [&](const char* name, const char* key, const std::string& value) { setRich(*window->child<Label>(name), LANG(key, {{"text", value}})); };
    line("txt_lv", "COMMERCE_JOIN_SEE_LV", std::to_string(league.level()));
    line("txt_chair", "COMMERCE_JOIN_SEE_CHAIR_MEN", withoutTags(league.head_name()));
    line("txt_id", "COMMERCE_JOIN_SEE_ID", std::to_string(league.league_id()));
    line("txt_people", "COMMERCE_JOIN_SEE_PEOPLE_NUM", people(league));
    window->child<Label>("txt_purpose")->setText(league.purpose());
    showWayIn(*window, league, applied);
    helper::action::panelScaleIn(*main_node);
    listen<LEAGUE_APPLY>([this](const auto&) { removePopSelf(); }, quietly);
  }
};

// Shows leagues page by page, or the finds of a search, in one list. Requests go out through ask
// and search, their answers come to the listeners in the constructor, and show turns them into
// rows. wanted_, shown_ and searching_ together decide whether a bounce at the end asks for more.
class CommerceApply final : public PopupLayer {
 public:
  CommerceApply() : PopupLayer("commerce/CommerceApply", {.mask_closable = true}) {
    window_->child("btn_search")->onTouch(app.commClickHandler([this] { search(); }));
    window_->child("btn_more")->onTouch(app.commClickHandler([] { app.net.send<LEAGUE_APPLY_MORE>(); }));
    // Closing the field empty is the way back from a search to the plain list.
    input_->onEvent([this](Edit& edit, Edit::Event event) {
      if (event == Edit::closed && edit.text().empty()) ask(0);
    });
    list_->onEvent([this](List&, List::Event event) {
      // A last page that was full may have a successor. With wanted_ 10 and shown_ 20 it asks from
      // 20; until the answer comes shown_ isn't 30, so further bounces ask nothing, and after a
      // short page of 7 shown_ stays at 27 and paging ends.
      if (event == List::bouncedAtEnd && !searching_ && shown_ == wanted_ + page) ask(shown_);
    });
    helper::action::panelComeIn(*main_node);
    listen<LEAGUE_MY_APPLY>([this](const Base_pb::Int64Array& ids) {
      applied_ = {ids.array().begin(), ids.array().end()};
      showPause();
    });
    // The answer is judged by the request last sent: begin 0 starts the list anew, a later begin
    // adds to it.
    listen<LEAGUE_GET_LIST>([this](const LeagueSimpleInfoList& leagues) { show(leagues, wanted_ > 0); });
    listen<LEAGUE_SEARCH>([this](const LeagueSimpleInfoList& leagues) {
      searching_ = true;
      show(leagues, false);
    });
    const auto again = [this] { askServer(); };
    // Both callbacks ask for the ids and the first page again, because rows keep the state they
    // were drawn with.
    listen<LEAGUE_APPLY>([again](const auto&) { again(); }, again);
    listen<LEAGUE_APPLY_MORE>(
        [this, again](const auto&) {
          again();
          showPause();
        },
        [this] { showPause(); });
    listen<LEAGUE_INFO_NOTIFY>([this](const auto&) { removePopSelf(); });
  }

 private:
  void onEnter() override { showPause(); }
  void askServer() override {
    // The ids go first: show looks them up while it makes the rows, and their arrival alone
    // redraws no row.
    app.net.send<LEAGUE_MY_APPLY>();
    ask(0);
  }

  // A page counts as asked for only if the request left: pages are neither lost nor doubled.
  void ask(int begin) {
    const bool sent = app.net.send<LEAGUE_GET_LIST>([=](auto& request) {
      request.set_begin(begin);
      request.set_count(page);
    });
    if (!sent) return;
    wanted_ = begin;
    searching_ = false;
  }
  void search() {
    const std::string text = input_->text();
    if (text.empty()) return helper::pop::message(LANG("COMMERCE_JOIN_INPUT_NIL"));
    app.net.send<LEAGUE_SEARCH>([&](auto& request) { request.set_key(text); });
  }

  void show(const LeagueSimpleInfoList& leagues, bool more) {
    if (!more) {
      list_->removeItems();
      shown_ = 0;
    }
    for (const auto& league : leagues.list()) {
      const auto row = list_->append();
      const bool applied = applied_.contains(league.league_id());
      row->setName("league_" + std::to_string(++shown_));
      row->child<Sprite>("home")->setPicture(homeOf(league));
      row->child<Label>("name")->setText(league.name());
      row->child<Label>("level")->setText("Lv" + std::to_string(league.level()));
      row->child<Label>("chair")->setText(league.head_name());
      row->child<Label>("people")->setText(people(league));
      showWayIn(*row, league, applied);
      // The row keeps its own copies of both, since the answer is only borrowed here.
      row->onTouch(app.tintClickHandler([league, applied] { popUp<CommerceSeeLeague>(league, applied); }));
    }
    const auto few = window_->child<Label>("few");
    // No row gives the NONE text, one row the FEW text; from two on the label is hidden.
    few->setVisible(shown_ <= 1);
    few->setText(LANG(shown_ ? "COMMERCE_JOIN_FEW" : "COMMERCE_JOIN_NONE"));
  }

  void showPause() {
    const auto button = window_->child<Button>("btn_more");
    const int64_t next = global->player.flag_next_apply_league_time();
    const bool waits = next > global->comm.server_time;
    setTone(*button, waits ? "off" : "calm");
    countdown(button->label(), next,
              {.ended =
                   [waits, this] {
                     // Deferred, so that the fresh countdown isn't set up inside the callback of
                     // the old one. The check on waits ends the chain: once the time has come, the
                     // second pass has waits false and doesn't call again.
                     if (waits) after(0, [this] { showPause(); });
                   },
               .say = [](int64_t left) { return left ? helper::time::intToCountDown(left, {.color = "w"}) : LANG("COMMERCE_JOIN_ALL_APPLY"); }});
  }

  // Members are initialised in this order, so window_ must come before the two that are looked up
  // in it.
  Ref<Node> window_ = main_node->child("window");
  Ref<Edit> input_ = window_->child<Edit>("input");
  Ref<List> list_ = window_->child<List>("list");
  std::set<int64_t> applied_;
  int wanted_ = 0, shown_ = 0;  // where the last page begins that was asked for; rows there are
  bool searching_ = false;
};

struct Draft {  // of a league that the player has closed before he founded it
  std::string name, purpose;
};

class CommerceCreate final : public PopupLayer {
 public:
  CommerceCreate() : PopupLayer("commerce/CommerceCreate", {.mask_closable = true}) {
    // Taken out of the store, not just read: a league founded afterwards closes the window without
    // onPopClose and leaves no draft behind.
    const Draft left = std::exchange(global->of<Draft>(), {});
    name_->setText(left.name);
    purpose_->setText(left.purpose);
    const bool rich = missing({{ITEM_MONEY, fee}}).empty();
    const auto button = window_->child<Button>("btn");
    setRich(*button->child<Label>("price"), LANG(rich ? "COMMERCE_CREATE_BTN_MONEY" : "COMMERCE_CREATE_BTN_NO_MONEY"));
    button->onTouch(app.commClickHandler([this] { found(); }));
    helper::action::panelComeIn(*main_node);
    listen<LEAGUE_CREATE>([this](const auto&) {
      helper::pop::message(LANG("COMMERCE_CREATE_SUCCESS"));
      back = doors::league.back();
      removePopSelf();
    });
  }

 private:
  void askServer() override {
    if (lost()) onPopClose();  // what he has typed is kept
  }
  void onPopClose() override {
    global->of<Draft>() = {name_->text(), purpose_->text()};
    removePopSelf();
  }

  // Why this can't be a name; null: it can.
  static const char* refuses(const std::string& name) {
    if (name.empty() || helper::mystring::nameWidth(name) > limits::name) return "COMMERCE_CREATE_TITLE_NIL";
    // In UTF-8, letters beyond ASCII have only bytes from 0x80 up. The parameter is unsigned
    // because a signed char would make them negative, and so plain.
    const auto plain = [](unsigned char byte) { return byte < 0x80; };
    if (std::ranges::any_of(name, [](unsigned char byte) { return byte >= '0' && byte <= '9'; })) return "COMMERCE_CREATE_NOTICE_NO_NUM";
    if (std::ranges::any_of(name, plain) && !std::ranges::all_of(name, plain)) return "COMMERCE_CREATE_NOTICE_BLEND";
    // Looks back two bytes, hence the start at 2: aab passes, aaab is refused at i = 2.
    for (size_t i = 2; i < name.size(); ++i)
      if (name[i] == name[i - 1] && name[i] == name[i - 2]) return "COMMERCE_CREATE_NOTICE_DUP";
    return nullptr;
  }

  // Checks run from level to name to money, so nobody is asked to pay for a name that is refused
  // here.
  void found() {
    if (global->player.level() < csv::system_unlock(feature::leagues)->lv) return helper::pop::message(LANG("COMMERCE_GRADE_NO"));
    const std::string name = name_->text(), purpose = purpose_->text();
    if (const char* why = refuses(name)) return helper::pop::message(LANG(why));
    // The callback owns copies of both texts, so it needs neither the fields nor this call's
    // locals when it runs.
    spend({{ITEM_MONEY, fee}},
          [name, purpose] {
            app.net.send<LEAGUE_CREATE>([&](auto& request) {
              request.set_name(name);
              request.set_purpose(purpose);
            });
          },
          {.lack = {.back = doors::foundLeague.back(), .pop_layer = 2}});
  }

  Ref<Node> window_ = main_node->child("window");
  Ref<Edit> name_ = window_->child<Edit>("name"), purpose_ = window_->child<Edit>("purpose");
};

}  // namespace

WINDOW(doors::joinLeague, CommerceApply);
WINDOW(doors::foundLeague, CommerceCreate);
