// A last look at a game before it goes on sale: for how long, and what its promotion costs.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/module/studio/sale_doors.h"
#include "app/net/commands/sale.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// Shows game, selling time and promotion price, then hands the sale to promotion::sell. The
// constructor fills in the texts and starts to listen; onBtnSure() plays the animation and sends.
// The window closes only when SALE_START is answered.
class StudioSaleSure final : public PopupLayer {
 public:
  // The index is clamped, so 5 becomes 2 and -1 becomes 0. The price list needs an entry for each
  // of 0 to 2.
  StudioSaleSure(int studio, Back from, int64_t id64, int cur_index, const PriceList& price_list)
      : PopupLayer("studio/StudioSaleSure", {.mask_closable = true}), studio_(studio), id64_(id64), cur_index_(std::clamp(cur_index, 0, 2)) {
    back = std::move(from);
    const auto& game = global->item.getItem64(id64);
    const auto window = main_node->child("img_studio");
    const auto say = [&](std::string_view label, const std::string& text) { setRich(*window->child<Label>(label), text); };
    // If the item isn't found, the icon is left out and the name stays empty.
    if (game) helper::layout::addChildCenter(*window->child("img_subject"), helper::component::createItemIcon(game->item_id()));
    say("img_content/text_content", LANG("YUNYING_SURE_1", {{"name", game ? game->custom_name() : ""}}));
    say("img_content/text_time", LANG("YUNYING_SURE_2", {{"time", promotion::sellsFor()}}));
    const int64_t price = price_list[size_t(cur_index_)];
    // A price of 0 has a text of its own, without an amount. Otherwise the index picks the
    // currency tag: 1 gives "*1".
    say("img_content/text_price",
        price ? LANG("YUNYING_SURE_3", {{"tag", "*" + std::to_string(cur_index_)}, {"price", helper::mystring::grouped(price)}}) : LANG("YUNYING_SURE_3_NO"));
    sure_->onTouch(app.commClickHandler([this] { onBtnSure(); }));
    helper::action::panelComeIn(*main_node);

    listen<SALE_START>([this](auto&) {
      // The way back is dropped before closing, since a game that is on sale has no more need of
      // the window before.
      back = {};
      removePopSelf();
    });
  }

 private:
  void onBtnSure() {
    grays(*sure_, true, false);
    helper::component::addAnimation(*sure_, "start_game", removeSelf());
    // The button stays grey for two seconds against a second tap, then works again in case no
    // answer has closed the window.
    after(2, [this] { grays(*sure_, false, true); });
    // With isForceOver() the request waits half a second for the animation; otherwise it leaves at
    // once.
    if (upward::isForceOver())
      after(0.5f, [this] { promotion::sell(studio_, id64_, cur_index_); });
    else
      promotion::sell(studio_, id64_, cur_index_);
  }

  Ref<Node> sure_ = main_node->child("img_studio/btn_sure");
  int studio_;
  int64_t id64_;
  int cur_index_;  // the promotion; its number is that of its currency, too
};

WINDOW(doors::studioSaleSure, StudioSaleSure);

}  // namespace
