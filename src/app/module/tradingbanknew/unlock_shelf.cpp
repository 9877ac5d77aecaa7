// One more shelf at the trading house, for points.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/net/commands/tradingbank.h"

using namespace stage;

namespace {

// Asks once more before points are spent. The fee comes from whoever opens the window and serves
// the text, the payment and the way back alike; the request itself carries no number.
class UnlockShelf final : public PopupLayer {
 public:
  explicit UnlockShelf(int fee) : PopupLayer("tradingbanknew/UnlockShelf", {.mask_closable = true, .pop_layer = 2}) {
    const auto window = main_node->child("img_bg");
    setRich(*window->child<Label>("doc_bg/doc"), LANG("TRADINGBANK_UNLOCKSHELF_DOC", {{"num1", helper::mystring::grouped(fee)}}));
    window->child("btn1")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    window->child("btn2")->onTouch(app.commClickHandler([this, fee] {
      // The way back for lack of points holds the same fee, so the question comes up again
      // unchanged.
      spend({{ITEM_POINT, fee}}, [] { app.net.send<MARKET_GIRD_UNLOCK>(); },
            {.leave = [this] { removePopSelf(); }, .lack = {.back = doors::unlockShelf.back(fee), .pop_layer = 3}});
    }));
    helper::action::panelComeIn(*main_node);
    // The server's answer closes the window too, not only a touch on btn1.
    listen<MARKET_GIRD_UNLOCK>([this](const auto&) { removePopSelf(); }, quietly);  // the trading house says what came of it
  }
};

WINDOW(doors::unlockShelf, UnlockShelf);

}  // namespace
