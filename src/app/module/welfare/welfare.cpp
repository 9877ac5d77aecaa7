// What there is for free today: the monthly gifts, and the canteen.
#include "app/app.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/module/welfare/doors.h"
#include "app/net/commands/player.h"

using namespace stage;

namespace {

// A menu of two tiles, one for signing in and one for the meals. A tap doesn't open the next
// window itself: go() puts the way into back and closes this one. The red marks are drawn on
// entering and again whenever the player's flags change.
class Welfare final : public PopupLayer {
 public:
  Welfare() : PopupLayer("welfare/Welfare", {.mask_closable = true}) {
    tile(1)->onTouch(app.commClickHandler([this] { go(doors::signIn.back()); }));
    tile(2)->onTouch(app.commClickHandler([this] { go(doors::meals.back()); }));
    helper::action::panelComeIn(*main_node);
    listen<PLAYER_FLAG_CHANGE_NOTIFY>([this](const auto&) { showRed(); });
  }

 private:
  void onEnter() override { showRed(); }
  Ref<Node> tile(int number) { return main_node->child("window/Welfare_name_" + std::to_string(number)); }
  void showRed() {
    constexpr RedLook look{.offset = {-10, -12}, .corner = 2};
    global->red.checkRed(tile(1).get(), RedTypes::Sign, {.red_type = red_type::sign_in}, look);
    global->red.checkRed(tile(2).get(), RedTypes::Welfare, {.red_type = red_type::meals}, look);
  }
  void go(Back where) {
    // Must be set before the window closes, since back decides what opens then.
    back = std::move(where);
    removePopSelf();
  }
};

}  // namespace

WINDOW(doors::welfare, Welfare);
