// Who stands at a booth, two at most, and what the company owes them. Paid back, they come home.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/stall.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/booth/doors.h"
#include "app/module/booth/seller.h"
#include "app/net/commands/booth.h"

using namespace stage;
using LogicMsg_pb::StallInfo;

namespace {

// Shows the people at one booth, one at a time, and calls them home, for the money they lent or
// for nothing. show() draws the one at an index and remembers it; recall() acts on that same
// index. When STALL_FINISH comes back, the stall leaves stall_list_, and the window shows who is
// left or closes.
class BoothRecordLayer final : public PopupLayer {
 public:
  explicit BoothRecordLayer(int booth) : PopupLayer("booth/BoothRecordLayer", {.mask_closable = true}), booth_pos_(booth) {
    for (const char* arrow : {"btn_left", "btn_right"})
      window_->child(arrow)->onTouch(app.commClickHandler([this] { show(1 - now_employee_); }, ClientApp::each_tap));
    window_->child("btn")->onTouch(app.commClickHandler([this] { recall(); }));
    show(0);
    helper::action::panelComeIn(*main_node);

    listen<STALL_FINISH>([this](const StallInfo& stall) {
      // Matched by position, so a reply for a stall that isn't in this list removes nothing.
      std::erase_if(stall_list_, [&](const auto& one) { return one->pos() == stall.pos(); });
      // After a removal the remembered index may point past the end, so the other branch goes back
      // to 0.
      if (stall_list_.empty())
        removePopSelf();
      else
        show(0);
    });
  }

 private:
  void show(size_t employee) {
    now_employee_ = employee;
    const bool two = stall_list_.size() > 1;
    // The arrows are set before the check for an empty list, so they are hidden in that case as
    // well.
    window_->child("btn_left")->setVisible(two && employee == 1);
    window_->child("btn_right")->setVisible(two && employee == 0);
    if (stall_list_.empty()) return helper::pop::message(LANG("BOOTH_RECORD_GONE"));
    const StallInfo& stall = *stall_list_[employee];
    // The sum alone separates a loan from a free return, and it picks the text, the button and the
    // price together.
    const bool lent = stall.recall_money() > 0;
    window_->child<Label>("txt")->setText(LANG(lent ? "BOOTH_RECORD_DES" : "BOOTH_RECORD_DES_FREE"));
    window_->child<Label>("btn/text")->setText(LANG(lent ? "BOOTH_RECORD_BTN" : "BOOTH_RECORD_BTN_FREE"));
    setRich(*window_->child<Label>("btn/txt_cost"), lent ? "<*1><w>" + helper::mystring::grouped(stall.recall_money()) : LANG("BOOTH_RECORD_FREE"));
    showSeller(*window_->child("panel_staff"), stall.id_employee());
  }

  void recall() {
    if (stall_list_.empty()) return;
    const StallInfo& stall = *stall_list_[now_employee_];
    // Somebody who is still on the way can't be called back yet; the check comes before any money
    // is spent.
    if (global->employee.isWalking(stall.id_employee())) return helper::pop::message(LANG("BOOTH_IS_MOVE"));
    // The position is copied into the callback, so the request doesn't depend on the window or on
    // the person it shows by then.
    spend({{ITEM_MONEY, stall.recall_money()}}, [pos = stall.pos()] { app.net.send<STALL_FINISH>([=](auto& request) { request.set_id(pos); }); },
          {.lack = {.back = doors::boothRecord.back(booth_pos_), .pop_layer = 2}});
  }

  int booth_pos_;
  Ref<Node> window_ = main_node->child("img_bg");
  // Initialised from booth_pos_, which therefore has to be declared before it.
  Records<StallInfo> stall_list_ = global->stall.getInfoByPos(booth_pos_);
  size_t now_employee_ = 0;
};

WINDOW(doors::boothRecord, BoothRecordLayer);

}  // namespace
