// Leaves the league. A chairman first chooses who follows him.
#include <algorithm>

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/commerce.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/module/commerce/doors.h"
#include "app/net/commands/commerce.h"
#include "stage/edit.h"
#include "stage/list.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// The player himself is left out, and so is whoever joined a day ago or less: at exactly 86400
// seconds the answer is still no. choose() and offer() share this rule, so both agree on who may
// follow.
bool mayFollow(const LeagueMember& member) {
  constexpr int day = 86400;
  return member.info().account_id() != global->player.account_id() && global->comm.server_time - member.member().join_time() > day;
}

// One window for three ways of leaving, which differ in their words and in what the button does.
// Quitting is settled here; dissolving and handing over go on in a window of their own.
class CommerceExit final : public PopupLayer {
 public:
  explicit CommerceExit(Farewell way) : PopupLayer("commerce/CommerceExit", {.mask_closable = true, .pop_layer = 2}) {
    struct Words {
      const char *title, *text, *button;
    };
    // The order must follow the numbers of Farewell, from 1 on: way 2 takes the second entry. The
    // clamp keeps any other number within the table, so 0 takes the first.
    constexpr Words words[] = {{"COMMERCE_EXIT_TITLE", "COMMERCE_EXIT_TEXT", "COMMERCE_EXIT_BTN_NAME"},
                               {"COMMERCE_EXIT_DISSOLVE_TITLE", "COMMERCE_EXIT_DISSOLVE_TEXT", "COMMERCE_EXIT_DISSOLVE_BTN"},
                               {"COMMERCE_EXIT_OUT_GO_TITLE", "COMMERCE_EXIT_OUT_GO_TEXT1", "COMMERCE_EXIT_OUT_GO_BTN"}};
    const auto& [title, text, button] = words[std::clamp(int(way), 1, 3) - 1];
    const auto window = main_node->child("window");
    window->child<Plaque>("ribbon")->setText(LANG(title));
    setEven(*window->child<Label>("txt"), LANG(text) + (way == Farewell::hand_over ? "\n" + LANG("COMMERCE_EXIT_OUT_GO_TEXT2") : ""));
    window->child<Button>("btn")->setTitle(LANG(button));
    window->child("btn")->onTouch(app.commClickHandler([this, way] { go(way); }));
    helper::action::panelComeIn(*main_node);
    // A player who quits sees the window until the server has confirmed it; if it refuses, he can
    // try again.
    listen<LEAGUE_LEAVE>([this](const auto&) { removePopSelf(); });
  }

 private:
  // The two other ways close this window themselves before the next one opens.
  void go(Farewell way) {
    if (way == Farewell::quit) return void(app.net.send(LEAGUE_LEAVE));
    if (way == Farewell::hand_over) return choose();
    removePopSelf();
    doors::dissolveLeague();
  }
  void choose() {
    // Looks at the list already held, to spare the player a window with nobody in it. The window
    // that follows asks for a fresh list and may still find nobody.
    const auto& members = global->commerce.getLeagueMemberList();
    if (std::ranges::none_of(members, [](const auto& member) { return mayFollow(*member); }))
      return helper::pop::message(LANG("COMMERCE_EXIT_OUT_GO_NO_MEMBER"));
    removePopSelf();
    doors::chooseChairman();
  }
};

// Whoever dissolves a league copies a code first, so that no hasty finger does it.
class CommerceAuthCode final : public PopupLayer {
 public:
  CommerceAuthCode() : PopupLayer("commerce/CommerceAuthCode", {.mask_closable = true, .pop_layer = 2}) {
    window_->child("btn_new")->onTouch(app.commClickHandler([] { app.net.send<LEAGUE_GET_CODE>(); }));
    window_->child("btn")->onTouch(app.commClickHandler([this] {
      if (input_->text().empty()) return helper::pop::message(LANG("COMMERCE_DISSOLVE_TIP"));
      // The same command as for quitting, but with the copied code as its key. The code isn't
      // compared here: the server's answer decides.
      app.net.send<LEAGUE_LEAVE>([&](Base_pb::StringKey& request) { request.set_key(input_->text()); });
    }));
    helper::action::panelComeIn(*main_node);
    listen<LEAGUE_GET_CODE>([this](const Base_pb::StringKey& code) { setRich(*window_->child<Label>("txt_code"), "<bb>" + code.key()); });
    // If the code is refused, the window stays and the input is emptied for another attempt.
    listen<LEAGUE_LEAVE>([this](const auto&) { removePopSelf(); }, [this] { input_->setText(""); });
  }

 private:
  void onEnter() override { app.net.send<LEAGUE_GET_CODE>(); }  // once: the player may be copying it
  Ref<Node> window_ = main_node->child("window");
  Ref<Edit> input_ = window_->child<Edit>("input");
};

// Offers everybody who may follow the chairman. A tap on a row's button sends the choice, and the
// window closes only when the server has answered.
class CommerceSetChairman final : public PopupLayer {
 public:
  CommerceSetChairman() : PopupLayer("commerce/SetChairMan", {.mask_closable = true, .pop_layer = 2}) {
    helper::action::panelComeIn(*main_node);
    // Stored without drawing. The names of positions are looked up as the rows are filled, so a
    // ladder that comes after them doesn't change rows already there.
    listen<LEAGUE_POS_LIST>([this](const LeaguePositionInfoList& ladder) { ladder_ = ladder; });
    listen<LEAGUE_GET_MEMBER_LIST>([this](const LeagueMemberList& members) { offer(members); });
    listen<LEAGUE_OUTGOING_AND_NEW>([this](const auto&) { removePopSelf(); });
  }

 private:
  void askServer() override {
    if (global->player.league_id() <= 0) return removePopSelf();  // somebody follows him, and the answer was lost
    // Asked for before the members, so that the ladder can be there when their rows need it.
    app.net.send<LEAGUE_POS_LIST>();
    app.net.send<LEAGUE_GET_MEMBER_LIST>();
  }
  void offer(const LeagueMemberList& all) {
    std::vector<LeagueMember> members;
    std::ranges::copy_if(all.list(), std::back_inserter(members), mayFollow);
    // Either the note that there is nobody or the heads of the columns is visible, never both.
    main_node->child("window/nobody")->setVisible(members.empty());
    main_node->child("window/heads")->setVisible(!members.empty());
    const auto list = main_node->child<List>("window/list");
    list->removeItems();
    // members is local and the rows are filled after this method has returned, so the lambda holds
    // its own copy.
    helper::component::fillInTurn(*list, members.size(), 0.02f, [this, members](Node& row, size_t i) {
      const auto& info = members[i].info();
      const auto position = std::ranges::find(ladder_.list(), info.league_pos(), &LeaguePositionInfo::pos_id);
      row.setName("heir_" + std::to_string(info.account_id()));
      row.child<Label>("name")->setText(info.name());
      row.child<Label>("level")->setText("Lv" + std::to_string(info.level()));
      // While the ladder is lacking, the position is left blank and the member can be chosen all
      // the same.
      row.child<Label>("pos")->setText(position == ladder_.list().end() ? "" : position->pos_name());
      row.child("btn")->onTouch(
          app.commClickHandler([id = info.account_id()] { app.net.send<LEAGUE_OUTGOING_AND_NEW>([=](auto& request) { request.set_id(id); }); }));
    });
  }

  LeaguePositionInfoList ladder_;
};

}  // namespace

WINDOW(doors::leaveLeague, CommerceExit);
WINDOW(doors::dissolveLeague, CommerceAuthCode);
WINDOW(doors::chooseChairman, CommerceSetChairman);
