// Asks the friends for something that a visitor wants.
#include "app/app.h"
#include "app/component/amount.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/friend.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/npc/doors.h"
#include "app/net/commands/friend.h"
#include "app/system/popup_layer.h"

using namespace stage;

namespace {

// Lets the player choose how many of one item to ask friends for, and sends that wish. The chooser
// writes each change into count_, the button's handler reads it at the tap, and an incoming
// FRIEND_ASSIST_ASK closes the window. A deadline above zero closes it too, once the server time
// has reached it.
class FriendRequest final : public PopupLayer {
 public:
  FriendRequest(int mission, int item, int wanted, int64_t deadline) : PopupLayer("npc/FriendRequest", {.mask_closable = true}) {
    const auto row = csv::item(item);
    setRich(*window_->child<Label>("name"), helper::logic::getQualityRichTag(row ? int(row->quality) : 0, true) + std::string(row ? row->name : ""));
    const auto icon = helper::component::createItemIcon(item, {.tip = true});
    icon->setScale(1.15f);
    icon->setPosition(window_->child("thing")->centre());
    window_->child("thing")->add(icon);
    const int64_t left = int64_t(global->player.flag_friend_assist_ask_max()) - global->player.flag_friend_assist_ask_times();
    setRich(*window_->child<Label>("tip"), LANG("NPC_FRIEND_AID_TIP", {{"num", left}}));
    // With 5 requests left and 3 wanted the most is 3. With none left it is still 1, so the
    // chooser never gets an empty range.
    chooseAmount(*window_->child("amount"),
                 {.most = std::max<int64_t>(1, std::min<int64_t>(left, wanted)), .changed = [this](int64_t count) { count_ = int(count); }});
    window_->child("request_btn")->onTouch(app.commClickHandler([this, mission, item] {
      if (global->friend_.getFriendList().empty()) return helper::pop::message(LANG("NPC_FRIEND_AID_NOT_FRIEND"));
      // The numbers are told apart by position alone: order, item, amount.
      app.net.send<FRIEND_ASSIST_ASK>([&](auto& wish) {
        wish.add_array(mission);
        wish.add_array(item);
        wish.add_array(count_);
      });
    }));
    helper::action::panelComeIn(*main_node);
    listen<FRIEND_ASSIST_ASK>([this](const auto&) { removePopSelf(); });
    // Without a deadline above zero no timer is started.
    if (deadline > 0)
      every(1, [this, deadline] {
        if (deadline <= global->comm.server_time) removePopSelf();
      });
  }

 private:
  Ref<Node> window_ = main_node->child("img_bg");
  // One is asked for unless the chooser reports another amount.
  int count_ = 1;
};

}  // namespace

WINDOW(doors::askFriends, FriendRequest);
