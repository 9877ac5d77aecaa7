// Nobody here can hack: where such people are to be had.
#include "app/app.h"
#include "app/component/question.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/links.h"
#include "app/module/hack/doors.h"

using namespace stage;

namespace {

// Borrows the layout of another popup, which showQuestion() fills with texts; the two buttons get
// their handlers here.
class AddHacker final : public PopupLayer {
 public:
  // Keeps in back who opens again, such as the defence window that DefendLayer::choose() has
  // closed. btn1 closes this popup, while btn2 goes to the market without closing it here.
  explicit AddHacker(Back from) : PopupLayer("staff/Recover_energy", {.mask_closable = true}) {
    back = std::move(from);
    const auto window = main_node->child("img_bg");
    showQuestion(*window, {.who = "hacker_half",
                           .title = LANG("HACK_GET_HACKER"),
                           .text = LANG("HACK_GET_DES1") + "<|>" + LANG("HACK_GET_DES2"),
                           .no = LANG("CANCEL"),
                           .yes = LANG("HACK_GO_GET")});
    window->child("btn1")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    window->child("btn2")->onTouch(app.commClickHandler([] { helper::links::toTalentMarket(); }));
    helper::action::panelComeIn(*main_node);
  }
};
WINDOW(doors::noHacker, AddHacker);

}  // namespace
