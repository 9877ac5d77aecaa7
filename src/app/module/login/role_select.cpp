// A choice of three founders for a new role. The login makes the role by itself, so nothing opens this yet.
#include <array>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/helper/pop.h"
#include "app/module/login/doors.h"
#include "app/net/commands/login.h"
#include "app/net/msg.h"

using namespace stage;

// A tap on a panel only marks the choice; start sends it, and the answer leads to the login with
// the new role.
class RoleSelect final : public PopupLayer {
 public:
  RoleSelect(std::string account, int zone_id) : PopupLayer("login/RoleSelect"), account_(std::move(account)), zone_id_(zone_id) {
    for (int panel = 1; panel <= 3; ++panel) this->panel(panel)->onTouch(app.tintClickHandler([this, panel] { choose(panel); }, ClientApp::each_tap));
    start_->onTouch(app.commClickHandler([this] { start(); }));
    listenTo(CREATE_PLAYER_RESP, [this](int, std::string_view body, int error) {
      helper::pop::waiting(false);
      // After an error the window stays open with the choice kept, so start can be pressed again.
      if (!helper::msg::errorCheck(body, error)) return;
      app.net.login(account_, zone_id_, false);
      removePopSelf();
    });
  }

 private:
  void onEnter() override { helper::pop::waiting(false); }
  Ref<Node> panel(int number) { return main_node->child("img_bg/panel" + std::to_string(number)); }
  void choose(int number) {
    // The old choice turns grey before the new one gets its colour. In this order a second tap on
    // the same panel leaves it coloured.
    if (cur_index_) panel(cur_index_)->child<Sprite>("half")->setGrey(true);
    panel(cur_index_ = number)->child<Sprite>("half")->setGrey(false);
  }
  void start() {
    // In the order of the panels: the first stands for 1201, the second for 1001 and the third for
    // 1101.
    constexpr std::array heroes = {1201, 1001, 1101};
    // Without a choice nothing is sent, and the index below, cur_index_ less one, stays within 0
    // to 2.
    if (!cur_index_) return helper::pop::message(LANG("SELECT_HERO_FIRST"));
    app.net.send<CREATE_PLAYER>([&](auto& role) {
      role.set_hero_id(heroes.at(size_t(cur_index_) - 1));
      role.set_account(account_);
      role.set_partner_id(1);
      role.set_name("");
    });
    helper::pop::waiting();
  }

  Ref<Node> start_ = main_node->child("img_bg/btn_start");
  std::string account_;
  int zone_id_, cur_index_ = 0;  // 0: none yet
};
WINDOW(doors::chooseFounder, RoleSelect);
