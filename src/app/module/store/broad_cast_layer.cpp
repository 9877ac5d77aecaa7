// The megaphone: one line for everybody, every eleven seconds.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/csv/tables/trumpet.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/store/doors.h"
#include "app/net/commands/chat.h"
#include "app/system/node_ext.h"
#include "stage/edit.h"
#include "stage/list.h"

using namespace stage;

namespace {

constexpr int breath = 10;  // seconds

// A line is typed, or taken from the phrases in the list, and shout() sends it for a horn. The
// wait between two lines is worked out from the server's time and the player's last broadcast, so
// it goes on when the window is closed and opened again. showNeed() shows either the wait or the
// horns held; it runs on entering, every second and after each answer.
class BroadCastLayer final : public PopupLayer {
 public:
  BroadCastLayer() : PopupLayer("store/BroadCastLayer", {.mask_closable = true}) {
    for (const auto& row : csv::trumpet) phrases_.push_back(&row);
    // The order matters beyond the display: shout() sends a phrase's place in this list.
    std::ranges::sort(phrases_, {}, &csv::Trumpet::id);
    window_->child<List>("list")->fill(phrases_.size(), [this](Node& row, size_t i) {
      setRich(*row.child<Label>("txt_doc"), "<bb>" + std::string(phrases_[i]->doc));
      row.onTouch(app.tintClickHandler([this, i] {
        input_->setText(phrases_[i]->doc);
        // Counted from 1, so that 0 can mean that no phrase was picked.
        picked_ = i + 1;
      }));
    });
    button_->label().setPosition(button_->centre() + Point{0, 15});
    button_->onTouch(app.commClickHandler([this] { shout(); }));
    helper::action::panelComeIn(*main_node);
    listen<BROADCAST_SEND>([this](const auto&) { showNeed(); });
  }

 private:
  void onEnter() override {
    showNeed();
    every(1, [this] { showNeed(); });
  }
  static int64_t since() { return global->comm.server_time - global->player.flag_last_broadcast_time(); }

  void showNeed() {
    // A wait of exactly 10 still counts, so the next line can go from the eleventh second on.
    const bool tired = since() <= breath;
    const std::string need =
        tired ? LANG("STORE_TIME", {{"num", std::min<int64_t>(breath, breath - since())}})
              : "<*" + std::to_string(ITEM_HORN) + "> " + LANG("STORE_NEED", {{"num", helper::mystring::grouped(global->item.getItemNum(ITEM_HORN))}});
    setRich(*button_->child<Label>("txt_need"), need);
    gray(*button_, tired, true);
  }

  void shout() {
    const std::string text = input_->text();
    if (text.empty()) return helper::pop::message(LANG("STORE_NOT_EMPTY"));
    if (global->item.getItemNum(ITEM_HORN) <= 0) return helper::pop::message(LANG("STORE_ITEM_OUT"));
    if (helper::pop::tooLong(text, limits::shout)) return;
    // Asked again at the tap, as the button's look is renewed only once a second.
    if (since() <= breath) return helper::pop::message(LANG("STORE_TOO_TIME"));
    // A picked phrase counts only while its text is untouched. The third one sent as it is goes
    // out with 3; with one letter changed it goes out with 0, as the player's own words. The text
    // is sent in both cases.
    const bool unchanged = picked_ && phrases_[picked_ - 1]->doc == text;
    const size_t phrase = unchanged ? std::exchange(picked_, 0) : 0;
    if (app.net.send<BROADCAST_SEND>([&](auto& request) {
          request.set_id(int32_t(phrase));
          request.set_str(text);
        }))
      input_->setText("");
  }

  Ref<Node> window_ = main_node->child("window");
  Ref<Edit> input_ = window_->child<Edit>("input");
  Ref<Button> button_ = window_->child<Button>("btn_send");
  std::vector<const csv::Trumpet*> phrases_;
  size_t picked_ = 0;  // the place of the phrase that was put in last, from 1
};

}  // namespace

WINDOW(doors::horn, BroadCastLayer);
