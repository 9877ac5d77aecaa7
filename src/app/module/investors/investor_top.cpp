// Whom the investors like best; and, of anybody in the contest, his place and his people.
#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/module/investors/company.h"
#include "app/module/investors/doors.h"
#include "app/module/staff/staff_tip.h"
#include "app/net/commands/investors.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// The first three have a medal, the others a number.
void showPlace(Node& parent, int place, std::string_view medal, std::string_view number) {
  // Place 2 shows the picture rank_2 and no number; place 4 hides the medal and shows 4. A place
  // of 0 or less goes the way of the numbers too, so no picture is looked up for it.
  const bool best = place >= 1 && place <= 3;
  parent.child(medal)->setVisible(best);
  if (best) parent.child<Sprite>(medal)->setPicture("#quality/rank_" + std::to_string(place));
  parent.child<Label>(number)->setText(best ? "" : helper::mystring::grouped(place));
}

// The player's own line is filled at once from what the game already knows of him, while the list
// below waits for the server's answer.
class InvestorTop final : public PopupLayer {
 public:
  InvestorTop() : PopupLayer("investors/InvestorTop", {.mask_closable = true, .pop_layer = 2}) {
    const auto& me = global->player;
    const auto mine = window_->child("my_bg");
    mine->child<Label>("num")->setText(me.arena_rank() > 0 ? helper::mystring::grouped(me.arena_rank()) : "");
    // A rank of 0 or less means that he has no place: the number stays empty and this node is
    // shown in its stead.
    mine->child("no")->setVisible(me.arena_rank() <= 0);
    setRich(*mine->child<Label>("name_lv"), "<bb>" + me.name() + "<|>" + LANG("INVESTORS_LEVEL", {{"num", me.level()}}));
    helper::component::arrowListView(*window_->child<List>("list"));
    helper::action::panelComeIn(*main_node);
    listen<ARENA_RANK_LIST>([this](const ArenaRankInfoList& best) {
      // An empty answer leaves the list as it stands.
      if (best.list().empty()) return;
      const auto list = window_->child<List>("list");
      list->removeItems();
      list->fill(size_t(best.list_size()), [best](Node& row, size_t i) {
        const auto& company = best.list(int(i));
        // The place comes from the entry itself and not from the row's position in the list.
        showPlace(row, company.index(), "img", "num");
        setRich(*row.child<Label>("name"), "<bb>" + withoutTags(company.name()) + LANG("INVESTORS_LEVEL", {{"num", company.lv()}}));
        // Only the id is kept for the tap; the company window asks the server for the rest.
        row.child("btn")->onTouch(app.commClickHandler([id = company.id()] { doors::investorSee(id); }));
      });
    });
  }

 private:
  void askServer() override { app.net.send<ARENA_RANK_LIST>(); }
  Ref<Node> window_ = main_node->child("img_bg");
};

// The account is stored at construction and sent by askServer; the answer then fills the window
// through show.
class InvestorSee final : public PopupLayer {
 public:
  explicit InvestorSee(int64_t account) : PopupLayer("investors/InvestorSee", {.opacity = 0, .mask_closable = true, .pop_layer = 3}), account_(account) {
    window_->child("exit")->onTouch(app.commClickHandler([this] { onPopClose(); }));
    helper::action::panelScaleIn(*main_node);
    listen<ARENA_PLAYER_GET>([this](const ArenaPlayerInfo& company) { show(company); });
  }

 private:
  void askServer() override {
    app.net.send<ARENA_PLAYER_GET>([this](auto& request) { request.set_id(account_); });
  }
  // The exit button and the base class's closing both end here. The pop flag is given up at once,
  // but the node is removed only when the scaling out has had its time, or the animation would be
  // cut off.
  void onPopClose() override {
    removePopFlag();
    after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
  }

  void show(const ArenaPlayerInfo& company) {
    showHead(*window_->child("head"), company);
    window_->child("head")->setVisible(true);
    setRich(*window_->child<Label>("name"), "<bb>" + withoutTags(company.name()));
    window_->child<Label>("lv")->setText("Lv" + std::to_string(company.lv()));
    showPlace(*window_, company.rank(), "first_img", "top_num");
    const auto panel = window_->child("panel");
    // The panel is emptied first, so a second answer doesn't put another team on top of the first.
    panel->clear();
    for (const auto& [card, one, at] : showTeam(*panel, company, 0.9f)) {
      // The tip is written for an EmployeeInfo, so the contest's shorter record is carried over
      // field by field. Its one set of attributes serves as both the plain and the final ones.
      EmployeeInfo who;
      who.set_employee_id(one.empl_id());
      who.set_quality(one.quality());
      who.set_star(one.star());
      who.set_level(one.lv());
      *who.mutable_attrs() = *who.mutable_final_attrs() = one.attrs();
      bubble(*card, {.bubble = {.text = staffTip(who), .size = {300, 200}}, .effect = true});
    }
  }

  int64_t account_;
  Ref<Node> window_ = main_node->child("img_bg");
};

}  // namespace

WINDOW(doors::investorTop, InvestorTop);
WINDOW(doors::investorSee, InvestorSee);
