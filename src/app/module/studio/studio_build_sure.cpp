// A studio that is being built: how long the builders still need, and what it costs to have it at once.
#include <algorithm>

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/studio.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/icons.h"
#include "app/helper/logic.h"
#include "app/helper/music.h"
#include "app/helper/time.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/making.h"
#include "app/net/commands/studio.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "stage/bars.h"

using namespace stage;

namespace {

// Follows a studio under construction and lets the player finish it at once. The constructor fills
// in what does not change, and onEnter starts watch, which runs one countdown for the time and the
// bar and another for the price. A change notice for this studio fetches it again and restarts
// watch with the new times. The window closes when the time runs out or when finishNow has sent
// its request.
class StudioBuildSure final : public PopupLayer {
 public:
  explicit StudioBuildSure(int no) : PopupLayer("studio/StudioBuildSure", {.mask_closable = true}), studio_(global->company.getCompany(no)) {
    // A studio with style or level 0 would have no row to show, so both are raised to at least 1.
    const auto row = csv::studio(std::max(1, studio_->decorate()), std::max(1, studio_->lv()));
    const auto window = main_node->child("img_studio");
    window->child<Sprite>("img_build/img_icon")->setPicture(helper::logic::getStudioPath(row->id, row->lv));
    window->child<Label>("img_title/text")->setText(row->name);
    setRich(*window->child<Label>("img_content/text_content"), row->place_doc);
    pay_with_ = currency(row->speed_up_price_type);
    const auto finish = window->child<Button>("btn_sure");
    finish->data<ClickSound>().name = "studio_built";
    finish->onTouch(app.commClickHandler([this] { finishNow(); }));
    helper::action::panelComeIn(*main_node);
    listen<COMPANY_CHANGE_NOTIFY>([this](const LogicMsg_pb::CompanyInfo& studio) {  // the builders may be done before their time
      // Notices about other studios arrive here as well and must not restart this countdown.
      if (studio.no() != studio_->no()) return;
      studio_ = global->company.getCompany(studio.no());
      watch(*main_node->child("img_studio"));
    });
  }

 private:
  void onEnter() override {
    watch(*main_node->child("img_studio"));
    global->done("building_site.opened");
  }

  void watch(Node& window) {
    const auto work = window.child("panel_anima");
    const auto bar = work->child<Bar>("progress_bg");
    // The full length of the work, held at 1 or more because the bar divides by it.
    const int64_t whole = std::max<int64_t>(1, int64_t(end()) - studio_->lv_up_start());
    countdown(*work->child<Label>("time"), end(),
              {.ended =
                   [this] {
                     removePopSelf();
                     helper::music::playSound("studio_built");
                   },
               .say =
                   [=](int64_t left) {
                     // The bar shows what is done, not what is left: with 50 of 200 seconds to go
                     // it stands at 100 - 25 = 75.
                     bar->setPercent(100 - 100 * float(left) / float(whole));
                     return "<*99999>" + helper::time::intToCountDown(left, {.words = true});
                   }});
    // Runs to the same end as the first countdown but has no ended, so closing and sound happen
    // once.
    countdown(*window.child<Label>("btn_sure/money"), end(),
              {.say = [this](int64_t) { return (pay_with_ == ITEM_MONEY ? "<*4>" : "<*5>") + std::to_string(price()); }});
  }

  int end() const { return studio_->lv_up_finish(); }
  // As long as isForceOver() is false, finishing is free. Otherwise the price follows from the
  // time left on the server's clock and is worked out anew at each call.
  int price() const { return upward::isForceOver() ? helper::logic::getPrice(end(), global->comm.server_time) : 0; }

  void finishNow() {
    Spending how{.leave = [this] { removePopSelf(); }, .lack = {.back = doors::studioBuildSure.back(studio_->no()), .go_back = true}};
    // A price of 0 needs no confirmation. Any other is asked about, whichever currency it is in.
    if (price() > 0) how.ask = {.title = LANG("STUDIO_WORK_BUILD_SPEED_CF"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price()}}), .close_time = end()};
    // Everything the request needs is copied, and the window is held weakly, since it may have
    // closed in the meantime. The request and the report to global do not depend on it.
    spend(
        {{pay_with_, price()}},
        [no = studio_->no(), self = Weak<PopupLayer>(this)] {
          app.net.send<COMPANY_SPEED_UP>([=](auto& request) { request.set_id(no); });
          if (const auto window = self.lock()) window->removePopSelf();
          global->done("builders.hurried");
        },
        how);
  }

  CompanyManager::Studio studio_;
  int pay_with_ = ITEM_POINT;
};

WINDOW(doors::studioBuildSure, StudioBuildSure);

}  // namespace
