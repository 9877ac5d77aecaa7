// The player's card: who he is, how far he has come, and the ways to all that concerns his account.
#include <fmt/format.h>

#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"
#include "app/helper/icons.h"
#include "app/helper/links.h"
#include "app/helper/mystring.h"
#include "app/module/profile/doors.h"
#include "app/net/commands/unopened.h"
#include "app/sdk/sdk.h"
#include "stage/bars.h"

using namespace stage;

namespace {

// Fills a card from the player's data when it opens and leads on to renaming, bug reports,
// account, notices, shop and settings. show() writes the fields once; after that only the name is
// kept up to date, by the PLAYER_CHANGE_NAME listener. The buttons are hooked up through wire(),
// which looks them up below img_bg. The ways to notices, shop, bug report and settings remove the
// card before they open the next window, while renaming leaves it open beneath.
class Avator final : public PopupLayer {
 public:
  Avator() : PopupLayer("profile/Avator", {.mask_closable = true}) {
    show();
    wire("card/btn_change_name", [] { doors::changeName(); });
    wire("panel_bug", [this] {
      removePopSelf();
      doors::bugReport();
    });
    wire("panel_account", [] { helper::sdk().switchAccount(); });
    wire("panel_notice", [this] {
      removePopSelf();
      helper::links::toNotice();
    });
    wire("btn_vip", [this] {
      // Below the level that the shops need, the press ends here and the card stays open.
      if (!helper::logic::levelOpens(feature::shops)) return;
      removePopSelf();
      helper::links::toPayMent(shop_type::coins);
    });
    wire("panel_setting", [this] {
      removePopSelf();
      doors::settings(doors::profile.back());
    });
    window_->child("panel_notice")->setVisible(!app.isFunctionClose("NOTICE"));
    listen<PLAYER_CHANGE_NAME>([this](const Base_pb::StringKey& name) { showName(name.key()); }, quietly);
    main_node->setScale(0.7f);
    main_node->run(scaleTo(1, 0.2f).ease(backOut));
  }

 private:
  // The path is taken from img_bg, so a button inside another node is named with its parents, as
  // in card/btn_change_name.
  void wire(std::string_view button, std::function<void()> press) { window_->child(button)->onTouch(app.commClickHandler(std::move(press))); }
  void showName(const std::string& name) { window_->child<Label>("card/txt_name")->setText(name + "   "); }

  void show() {
    const auto& me = global->player;
    window_->child<Sprite>("card/img_head")->setPicture(helper::logic::getCeoPath(me.hero_id()));
    showName(me.name());
    window_->child<Label>("card/txt_uid")->setText(fmt::format("UID:{}", me.account_id()));
    window_->child<Label>("txt_level_num")->setText(fmt::format("Lv{}   ", me.level()));
    window_->child<Label>("txt_combat_num")->setText(helper::mystring::grouped(me.power()));
    window_->child<Label>("btn_vip/vip_level")->setText(fmt::format("VIP {}", me.vip()));
    const auto bar = window_->child<Bar>("rate_exp");
    // A next_exp of 0 means that no level follows: the bar is full, and nothing is divided by
    // zero. Otherwise 50 of 200 gives 25, and experience beyond the goal is held at 100.
    bar->setPercent(me.next_exp() ? std::min(100.f, 100.f * float(me.exp()) / float(me.next_exp())) : 100);
    using helper::mystring::grouped;
    setRich(*bar->child<Label>("txt_num"), me.next_exp() ? fmt::format("<g>{}/<w>{}", grouped(me.exp()), grouped(me.next_exp())) : LANG("HIGHEST_LEVEL"));
  }

  Ref<Node> window_ = main_node->child("img_bg");
};

WINDOW(doors::profile, Avator);

}  // namespace
