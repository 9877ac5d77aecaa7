// Is that worth so many diamonds?
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/module/altar/doors.h"
#include "app/net/commands/zone.h"

using namespace stage;

namespace {

// Asks whether the player will pay the price, and on yes hands the price and the caller's callback
// to spend(). What happens after payment is the caller's affair; this window just passes it on. It
// closes on no, through the leave callback, or when a CONSECRATE_HEAVEN reply comes in.
class AltarConfirm final : public PopupLayer {
 public:
  AltarConfirm(int64_t price, std::function<void()> bless) : PopupLayer("altar/UnlockShelf", {.mask_closable = true, .pop_layer = 2}) {
    const auto window = main_node->child("window");
    setRich(*window->child<Label>("txt"), LANG("ALTAR_TEXT", {{"num", helper::mystring::grouped(price)}}));
    window->child("btn_no")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    window->child("btn_yes")->onTouch(app.commClickHandler([this, price, bless] {
      // The way back carries the same price and callback, so the question can be put again
      // unchanged.
      spend({{ITEM_POINT, price}}, bless,
            {.leave = [this] { removePopSelf(); }, .lack = {.back = doors::altarConfirm.back(price, bless), .pop_layer = 3, .go_back = true}});
    }));
    helper::action::panelComeIn(*main_node);
    listen<CONSECRATE_HEAVEN>([this](const auto&) { removePopSelf(); }, quietly);
  }
};

}  // namespace

WINDOW(doors::altarConfirm, AltarConfirm);
