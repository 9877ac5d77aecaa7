// The company's last fights for the investors, each to be seen again.
#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/time.h"
#include "app/module/investors/doors.h"
#include "app/net/commands/investors.h"
#include "stage/list.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// The window asks for the log, and a row's button asks for one fight; both answers come back
// through the listeners set in the constructor.
class InvestorRecord final : public PopupLayer {
 public:
  InvestorRecord() : PopupLayer("investors/InvestorRecord", {.mask_closable = true, .pop_layer = 2}) {
    helper::component::arrowListView(*list_);
    helper::action::panelComeIn(*main_node);
    listen<ARENA_RECORD_LIST>([this](const ArenaRecordInfoList& log) {
      window_->child("empty")->setVisible(log.list().empty());
      // The old rows go first, so another answer replaces the list instead of adding to it.
      list_->removeItems();
      // The row function holds its own copy of the log, since the listener got it only as a
      // reference.
      list_->fill(size_t(log.list_size()), [log](Node& row, size_t i) { show(row, log.list(int(i))); });
    });
    listen<ARENA_RECORD_REPLAY>([](const ArenaChallengeResult& fight) { doors::investorFight(fight, std::nullopt); });
  }

 private:
  void askServer() override { app.net.send<ARENA_RECORD_LIST>(); }

  static void show(Node& row, const ArenaRecordInfo& fight) {
    // Only 0 and 2 pass unchanged and everything else becomes 1, so an is_win of 5 still finds one
    // of the three texts and pictures.
    const int outcome = fight.is_win() == 0 || fight.is_win() == 2 ? fight.is_win() : 1;
    const auto mark = row.child<Plaque>("win_img");
    mark->label().setText(LANG("INVESTORS_WIN_", outcome));
    mark->setPicture(outcome == 0 ? "#ui/bar_warn" : outcome == 1 ? "#ui/bar_go" : "#ui/bar_calm");
    const auto name = row.child<Label>("company_name");
    setRich(*name, "<bb>" + withoutTags(fight.vs_name()) + LANG("INVESTORS_LEVEL", {{"num", fight.lv()}}));
    // A change of 0 skips this block. With -3 the row takes INVESTORS_DOWN and the number 3, as
    // the text already tells the direction, and the name is shifted by 17.
    if (const int change = fight.rank_change()) {
      row.child("up_img")->setVisible(true);
      setRich(*row.child<Label>("up_img/text"), LANG(change > 0 ? "INVESTORS_UP" : "INVESTORS_DOWN", {{"num", std::abs(change)}}));
      name->setPosition(name->position() + Point{0, 17});
    }
    setRich(*row.child<Label>("btn/time"), helper::time::transformTime(global->comm.server_time - fight.time()));
    // The id is copied out, because the tap comes after this call has ended and fight is a
    // reference.
    row.child("btn")->onTouch(
        app.commClickHandler([id = fight.id_result()] { app.net.send<ARENA_RECORD_REPLAY>([id](auto& request) { request.set_id(id); }); }));
  }

  Ref<Node> window_ = main_node->child("img_bg");
  Ref<List> list_ = window_->child<List>("list_recored");
};

}  // namespace

WINDOW(doors::investorRecord, InvestorRecord);
