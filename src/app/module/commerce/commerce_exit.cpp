// Leaves the league. A chairman first chooses who follows him.
#include <algorithm>

#include "app/app.h"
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
#include "app/net/commands/league.h"
#include "stage/list.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

bool mayFollow(const LeagueMember& member) {
  constexpr int day = 86400;
  return member.info().account_id() != global->player.account_id() && global->comm.server_time - member.member().join_time() > day;
}

class CommerceExit final : public PopupLayer {
 public:
  explicit CommerceExit(int way) : PopupLayer("commerce/CommerceExit", {.mask_closable = true, .pop_layer = 2}) {
    const bool chair = way == 3;
    const auto window = main_node->child("window");
    window->child<Plaque>("ribbon")->setText(LANG(chair ? "COMMERCE_EXIT_OUT_GO_TITLE" : "COMMERCE_EXIT_TITLE"));
    setRich(*window->child<Label>("txt"), chair ? LANG("COMMERCE_EXIT_OUT_GO_TEXT1") + "\n" + LANG("COMMERCE_EXIT_OUT_GO_TEXT2") : LANG("COMMERCE_EXIT_TEXT"));
    window->child<Button>("btn")->setTitle(LANG(chair ? "COMMERCE_EXIT_OUT_GO_BTN" : "COMMERCE_EXIT_BTN_NAME"));
    window->child("btn")->onTouch(app.commClickHandler([this, chair] { chair ? choose() : void(app.net.send<LEAGUE_LEAVE>()); }));
    helper::action::panelComeIn(*main_node);
    listen<LEAGUE_LEAVE>([this](const auto&) { removePopSelf(); });
  }

 private:
  void choose() {
    const auto& members = global->commerce.getLeagueMemberList();
    if (std::ranges::none_of(members, [](const auto& member) { return mayFollow(*member); }))
      return helper::pop::message(LANG("COMMERCE_EXIT_OUT_GO_NO_MEMBER"));
    removePopSelf();
    doors::chooseChairman();
  }
};

class CommerceSetChairman final : public PopupLayer {
 public:
  CommerceSetChairman() : PopupLayer("commerce/SetChairMan", {.mask_closable = true, .pop_layer = 2}) {
    helper::action::panelComeIn(*main_node);
    listen<LEAGUE_POS_LIST>([this](const LeaguePositionInfoList& ladder) { ladder_ = ladder; });
    listen<LEAGUE_GET_MEMBER_LIST>([this](const LeagueMemberList& members) { offer(members); });
    listen<LEAGUE_OUTGOING_AND_NEW>([this](const auto&) { removePopSelf(); });
  }

 private:
  void onEnter() override {
    app.net.send<LEAGUE_POS_LIST>();
    app.net.send<LEAGUE_GET_MEMBER_LIST>();
  }
  void offer(const LeagueMemberList& all) {
    std::vector<LeagueMember> members;
    std::ranges::copy_if(all.list(), std::back_inserter(members), mayFollow);
    const auto list = main_node->child<List>("window/list");
    list->removeItems();
    helper::component::fillInTurn(*list, members.size(), 0.02f, [this, members](Node& row, size_t i) {
      const auto& info = members[i].info();
      const auto position = std::ranges::find(ladder_.list(), info.league_pos(), &LeaguePositionInfo::pos_id);
      row.setName("heir_" + std::to_string(info.account_id()));
      row.child<Label>("name")->setText(info.name());
      row.child<Label>("level")->setText("Lv" + std::to_string(info.level()));
      row.child<Label>("pos")->setText(position == ladder_.list().end() ? "" : position->pos_name());
      row.child("btn")->onTouch(
          app.commClickHandler([id = info.account_id()] { app.net.send<LEAGUE_OUTGOING_AND_NEW>([=](auto& request) { request.set_id(id); }); }));
    });
  }

  LeaguePositionInfoList ladder_;
};

}  // namespace

WINDOW(doors::leaveLeague, CommerceExit);
WINDOW(doors::chooseChairman, CommerceSetChairman);
