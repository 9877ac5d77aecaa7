// A game on sale: sell the rest of it at once, or stop.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/component.h"
#include "app/helper/logic.h"
#include "app/helper/pop.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_doors.h"
#include "app/module/studio/work_window.h"
#include "app/net/commands/unopened.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "proto/studio.pb.h"

using namespace stage;
using LogicMsg_pb::SaleInfo;

namespace {

// Offers two ways to end a running sale: pay to finish it now, or cancel it after a confirmation.
// The base window gets title, icon and company, while setContent() keeps the price or the finished
// state on the buttons. Both ways work on a copy of the sale and send only its id to the server.
class StudioSaleCancel final : public WorkWindow {
 public:
  explicit StudioSaleCancel(const SaleInfo& sale) : WorkWindow(LANG("DEVELOP_SURE_6"), gameOf(sale), sale.company_no()), develop_(sale) {
    cancel_->setTitle(LANG("STUDIO_CANCEL_SALE_BTN"));
    // Called here and not left to the base constructor, which runs before develop_ exists.
    setContent();
  }

 private:
  // Static, because its result is an argument for the base, at a time when this object has no
  // fields yet.
  static Ref<Node> gameOf(const SaleInfo& sale) {
    auto icon = helper::component::createItemIcon(sale.item_id());
    icon->setScale(icon->scale() * 1.2f);
    return icon;
  }
  // Worked out anew on each call from end time and server time, so label and payment each take the
  // price of their own moment.
  int need_money() const { return helper::logic::getPrice(develop_.end_time(), global->comm.server_time); }

  // While the sale runs it only writes the price. Once the end time is reached, even to the
  // second, both buttons go grey; the window then closes by itself only if isForceOver() holds.
  void setContent() override {
    const bool over = develop_.end_time() <= global->comm.server_time;
    setRich(*speed_->child<Label>("money"), over ? LANG("YUNYING_CANCEL") : priceTag(ITEM_POINT, need_money()));
    if (!over) return;
    for (const auto& button : {speed_, cancel_}) grays(*button, true, false);
    if (!upward::isForceOver()) return;
    removePopFlag();
    remove();
  }

  void onBtnSpeed() override {
    // The payment may end after the window has gone, so the id is copied and the window is held
    // weakly; the request goes out either way.
    const auto send = [id = develop_.id(), self = Weak<StudioSaleCancel>(this)] {
      app.net.send<SALE_SPEED_UP>([=](auto& request) { request.set_id(id); });
      if (const auto window = self.lock()) window->onPopClose();
    };
    spend({{ITEM_POINT, need_money()}}, send, {.leave = [this] { onPopClose(); }, .lack = {.back = doors::studioSaleCancel.back(develop_)}});
  }

  void onBtnCancel() override {
    onPopClose();
    // The window closes before the question appears, so the callback owns the id and doesn't touch
    // this object.
    const auto stop = [id = develop_.id()] { app.net.send<SALE_CANCEL>([=](auto& request) { request.set_id(id); }); };
    helper::pop::alert({.title = LANG("STUDIO_CANCEL_TITLE", {{"name", LANG("STUDIO_CANCEL_SALE")}}),
                        .text = LANG("STUDIO_CANCEL_SALE_CONFIRM"),
                        .first = {LANG("CANCEL")},
                        .second = {LANG("STUDIO_CANCEL_SALE_BTN"), stop}});
  }

  SaleInfo develop_;
};

WINDOW(doors::studioSaleCancel, StudioSaleCancel);

}  // namespace
