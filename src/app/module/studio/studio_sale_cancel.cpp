// A game on sale: sell the rest of it at once, or stop.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/helper/logic.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_doors.h"
#include "app/net/commands/unopened.h"
#include "app/system/node_ext.h"

using namespace stage;
using LogicMsg_pb::SaleInfo;

namespace {

class StudioSaleCancel final : public PopupLayer {
 public:
  explicit StudioSaleCancel(const SaleInfo& sale) : PopupLayer("studio/StuioWorkCancel", {.opacity = 0, .mask_closable = true}), develop_(sale) {
    panel_->child<Label>("name")->setText(LANG("DEVELOP_SURE_6"));
    const auto icon = helper::component::createItemIcon(sale.item_id());
    icon->setScale(icon->scale() * 1.2f);
    helper::layout::addChildCenter(*panel_->child("panel"), icon);
    cancel_->data<ClickSound>().name = "project_stopped";
    speed_->data<ClickSound>().name = "game_finished";
    cancel_->onTouch(app.commClickHandler([this] { onBtnCancel(); }));
    speed_->onTouch(app.commClickHandler([this] { onBtnSpeed(); }));
    helper::action::panelComeIn(*main_node);
    every(0.1f, [this] { setContent(); });
    setContent();
  }

 private:
  int need_money() const { return helper::logic::getPrice(develop_.end_time(), global->comm.server_time); }

  void setContent() {
    const bool over = develop_.end_time() <= global->comm.server_time;
    setRich(*speed_->child<Label>("money"), over ? LANG("YUNYING_CANCEL") : "<*2>" + std::to_string(need_money()));
    if (!over) return;
    for (const auto& button : {speed_, cancel_}) grays(*button, true, false);
    if (!global->guide.isForceOver()) return;
    removePopFlag();
    remove();
  }

  void onBtnSpeed() {
    const auto send = [id = develop_.id(), self = Weak<StudioSaleCancel>(this)] {
      app.net.send<SALE_SPEED_UP>([=](auto& request) { request.set_id(id); });
      if (const auto window = self.lock()) window->onPopClose();
    };
    spend({{ITEM_POINT, need_money()}}, send, {.leave = [this] { onPopClose(); }, .lack = {.pre_layer = doors::studioSaleCancel.path, .arg1 = {develop_}}});
  }

  // The question is the same as for a game in the making.
  void onBtnCancel() {
    LogicMsg_pb::DevelopInfo game;
    game.set_id(develop_.id());
    game.set_item_id(develop_.item_id());
    game.set_custom_name(develop_.custom_name());
    game.set_end_time(develop_.end_time());
    onPopClose();
    doors::studioWorkCancelConfirm(game);
  }

  void onPopClose() override {
    showStateChoose(chosenStudio().no(), false);
    removePopSelf();
  }

  SaleInfo develop_;
  Ref<Node> panel_ = main_node->child("img_studio");
  Ref<Button> speed_ = panel_->child<Button>("btn_speed"), cancel_ = panel_->child<Button>("btn_cancel");
};

WINDOW(doors::studioSaleCancel, StudioSaleCancel);

}  // namespace
