// One more counter for games on sale, for coins at first and for diamonds later.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/sale_pos_unlock.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/sale.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/studio/sale_doors.h"
#include "app/net/commands/sale.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

// Takes the next counter from SaleManager::nextCounter() once, when it opens; texts, level and
// cost all come from that row.
class SaleLockLayer final : public PopupLayer {
 public:
  SaleLockLayer() : PopupLayer("studio/SaleLockLayer", {.opacity = 100, .mask_closable = true, .pop_layer = 2}) {
    helper::action::panelComeIn(*main_node);
    const auto row = SaleManager::nextCounter();
    // With no counter left to open, the player gets a message and the window closes before any
    // button has a handler.
    if (!row) {
      helper::pop::message(LANG("SALE_LOCK_NONE"));
      removePopSelf();
      return;
    }
    const auto level = window_->child<Label>("txt_des1"), price = window_->child<Label>("txt_des2");
    setRich(*level, row->lv > 0 ? LANG("SALE_LOCK_DES_3", {{"num", row->lv}}) : "");
    setRich(*price, LANG("SALE_LOCK_DES_4", {{"tag", row->type}, {"num", helper::mystring::grouped(row->count)}}));
    // Without a level to name the first line is empty, so the price moves down by 20.
    if (row->lv <= 0) price->setPosition(price->position() - Point{0, 20});
    gray(*window_->child("btn_ok"), global->player.level() < row->lv);
    window_->child("btn_cancel")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    // The cost is copied into the handler, because the row is a local of the constructor.
    window_->child("btn_ok")->onTouch(app.commClickHandler([this, cost = Cost{{row->type, row->count}}] {
      const auto close = [this] { removePopSelf(); };
      // The request to the server is handed to spend() and not sent here. If spend() returns true
      // the window closes at once; close is also passed along as leave, and lack carries the way
      // back to this window.
      if (spend(cost, [] { app.net.send<SALE_POS_UNLOCK>(); }, {.leave = close, .lack = {.back = doors::saleLock.back(), .pop_layer = 3}})) close();
    }));
  }

 private:
  Ref<Node> window_ = main_node->child("img_bg");
};

WINDOW(doors::saleLock, SaleLockLayer);

}  // namespace
