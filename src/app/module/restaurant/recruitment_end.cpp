// The player leaves a fair: somebody still waits there, or everybody has signed.
#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/time.h"
#include "app/module/restaurant/doors.h"
#include "app/net/commands/restaurant.h"

using namespace stage;

namespace {

// Has two faces. While the fair is open the player can end it or go back; once it is over there is
// one button left. Both closing buttons only send SALON_CLOSE, and the choice of fairs follows
// when the answer arrives.
class RecruitmentEnd final : public PopupLayer {
 public:
  RecruitmentEnd(const Guests& left, int kind) : PopupLayer("restaurant/RecruitmentEnd", {.mask_closable = true}), left_(left), kind_(kind) {
    // Over means nobody is left and the interview asked. An empty list with kind 2 isn't over,
    // because the player can still go back to that fair.
    const bool over = !left.list_size() && !kind;
    window_->child("btn_end")->setVisible(!over);
    window_->child("btn_back")->setVisible(!over);
    window_->child("btn_done")->setVisible(over);
    setRich(*text_, LANG("ZONE_SHA_TEX4"));
    setRich(*window_->child<Label>("text_2"), LANG(over ? "ZONE_SHA_TEX3" : "RESTAURANT_DES_1"));
    for (const char* button : {"btn_end", "btn_done"}) window_->child(button)->onTouch(app.commClickHandler([] { app.net.send<SALON_CLOSE>(); }));
    window_->child("btn_back")->onTouch(app.commClickHandler([this] {
      // Kind 0 came from the interview and returns there; any other kind returns to its fair with
      // the same people.
      back = kind_ ? doors::fair.back(kind_, left_) : doors::interview.back(left_);
      removePopSelf();
    }));
    // The countdown takes over text_1, which was filled above, so it mustn't run when the fair is
    // over. At its end the window closes without leading anywhere.
    if (!over)
      countdown(*text_, global->player.flag_salon_expire_time(),
                {.ended = [this] { removePopSelf(); },
                 .say =
                     [](int64_t seconds) {
                       return LANG("RESTAURANT_DES_2", {{"time", helper::time::intToCountDown(seconds, {.color = "r"})}});
                     }});
    helper::action::panelComeIn(*main_node);
    listen<SALON_CLOSE>([this](auto&) {
      back = doors::fairs.back();
      removePopSelf();
    });
  }

 private:
  Guests left_;
  int kind_;
  Ref<Node> window_ = main_node->child("window");
  Ref<Label> text_ = window_->child<Label>("text_1");
};
WINDOW(doors::fairEnd, RecruitmentEnd);

}  // namespace
