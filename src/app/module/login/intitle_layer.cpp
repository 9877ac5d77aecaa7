// A new role with a founder of the player's choice, and both their names. The login makes the role by itself, so no button leads here.
#include "app/app.h"
#include "app/component/carousel.h"
#include "app/config/lang.h"
#include "app/csv/tables/ceo.h"
#include "app/helper/armature.h"
#include "app/helper/pop.h"
#include "app/module/login/doors.h"
#include "app/net/commands/login.h"
#include "app/net/msg.h"
#include "app/sdk/sdk.h"
#include "app/system/game_scene.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "stage/edit.h"

using namespace stage;

namespace {

// The player picks a founder from a strip, types two names, and create sends them. The answer
// either logs in with the new role and closes the window, or gives the button back for another
// try.
class IntitleLayer final : public PopupLayer {
 public:
  IntitleLayer(std::string account, int zone_id) : PopupLayer("login/IntitleLayer"), account_(std::move(account)), zone_id_(zone_id) {
    // The node in the layout only marks the place: the strip takes over its size and position.
    founders_->setSize({left_->child("founders")->size()});
    founders_->setPosition(left_->child("founders")->position());
    left_->add(founders_);
    ok_->onTouch(app.commClickHandler([this] { create(); }));
    listenTo(CREATE_PLAYER_RESP, [this](int, std::string_view body, int error) {
      // The waiting sign goes before the error is looked at, so it ends in either case.
      helper::pop::waiting(false);
      if (!helper::msg::errorCheck(body, error)) return gray(*ok_, false, true);
      app.net.login(account_, zone_id_, false);
      helper::sdk().onLog(1);
      helper::sdk().onLog(2);
      removePopSelf();
    });
    speak_->setZ(1);
  }

 private:
  void onEnter() override {
    int count = 0;
    for (const auto& founder : csv::ceo) {
      if (founder.id <= 0) continue;
      const auto item = founders_->pushItem();
      // Kept in step with the strip: create finds the id by the item's tag, so every item pushed
      // needs its entry here, in the same order.
      ids_.push_back(int(founder.id));
      // The figures come one after the other, the first after 0.1 seconds, the next after 0.15 and
      // then 0.2.
      item->after(0.1f + 0.05f * float(count++),
                  [item = item.get(), action = founder.ui_action] { helper::armature::createHalf(action, *item->child("view"))->play(0); });
    }
    founders_->scrollToItem(1);
    after(0.5f, [this] { speak(); });
  }

  // A bubble with one dot after the other, for two seconds.
  void speak() {
    speak_->setVisible(true);
    showDots(0);
    // An earlier count is stopped first; otherwise two would change the same dots, and the older
    // one would hide the bubble too early.
    unschedule(counting_);
    counting_ = every(0.2f, [this, step = 0]() mutable {
      // The remainder makes the dots go 1, 2, 3, none and round again; the tenth step, after two
      // seconds, ends it.
      showDots(++step % 4);
      if (step < 10) return;
      speak_->setVisible(false);
      unschedule(counting_);
    });
  }
  void showDots(int count) {
    for (int dot = 1; dot <= 3; ++dot) speak_->child("dian" + std::to_string(dot))->setVisible(dot <= count);
  }

  void create() {
    const std::string ceo = main_node->child<Edit>("panel_content/ceo_name")->text(), company = main_node->child<Edit>("panel_content/company_name")->text();
    if (ceo.empty()) return helper::pop::message(LANG("MAIN_INIT_CEO"));
    if (company.empty()) return helper::pop::message(LANG("MAIN_INIT_COMPANY"));
    const auto chosen = founders_->getGoodItem();
    app.net.send<CREATE_PLAYER>([&](auto& role) {
      // Tags count from 1 and the list from 0, so tag 3 takes the third id. If the strip names no
      // item, founder 1 is sent.
      role.set_hero_id(chosen ? ids_.at(size_t(chosen->tag()) - 1) : 1);
      role.set_account(account_);
      role.set_partner_id(1);
      role.set_ceo_name(ceo);
      role.set_name(company);
    });
    helper::pop::waiting();
    // No second role can be asked for while the answer is awaited; the listener turns the button
    // on again after an error.
    gray(*ok_, true, false);
  }

  std::string account_;
  int zone_id_;
  std::vector<int> ids_;  // of the founders, as they stand in the strip
  // The strip below is built from left_, as speak_ is here, so left_ must stay declared before
  // them.
  Ref<Node> left_ = main_node->child("panle_left"), speak_ = left_->child("speak"), ok_ = main_node->child("panel_content/btn_ok");
  Ref<RepeatListView> founders_ = make<RepeatListView>(left_->child("boss_half"), [this](Node&) { speak(); });
  int counting_ = 0;
};

// The room in which it would stand.
class IntitleScene final : public GameScene {
 public:
  IntitleScene() { main_node = app.loadJson(this, "login/IntitleScene"); }

 private:
  // The scene opens the window with an empty account and zone 0.
  void onEnter() override { popUp<IntitleLayer>("", 0); }
};

}  // namespace

WINDOW(doors::founderTitle, IntitleLayer);
SCENE("IntitleScene", IntitleScene);
