// Leaves the league.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/module/commerce/doors.h"
#include "app/net/commands/league.h"

using namespace stage;

namespace {

class CommerceExit final : public PopupLayer {
 public:
  explicit CommerceExit(int) : PopupLayer("commerce/CommerceExit", {.mask_closable = true, .pop_layer = 2}) {
    const auto window = main_node->child("window");
    window->child<Plaque>("ribbon")->setText(LANG("COMMERCE_EXIT_TITLE"));
    setRich(*window->child<Label>("txt"), LANG("COMMERCE_EXIT_TEXT"));
    window->child<Button>("btn")->setTitle(LANG("COMMERCE_EXIT_BTN_NAME"));
    window->child("btn")->onTouch(app.commClickHandler([] { app.net.send<LEAGUE_LEAVE>(); }));
    helper::action::panelComeIn(*main_node);
    listen<LEAGUE_LEAVE>([this](const auto&) { removePopSelf(); });
  }
};

}  // namespace

WINDOW(doors::leaveLeague, CommerceExit);
