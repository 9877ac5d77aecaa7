// The company takes another name, for a rename card or for points.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/item.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/pop.h"
#include "app/module/profile/doors.h"
#include "app/module/profile/trimmed.h"
#include "app/net/commands/unopened.h"
#include "app/scenes/hub_scene.h"
#include "app/sdk/sdk.h"
#include "stage/edit.h"

using namespace stage;

namespace {

// Asks for a new company name, has the player confirm its price and sends the wish to the server.
// Whether a rename card or points will pay is settled for the texts when the window opens, by the
// number of cards then held. Nothing changes on the client until PLAYER_CHANGE_NAME comes back;
// onNamed() then stores the name, refreshes the hub and closes the window.
constexpr int in_the_game = 1;  // to the channel

class ChangeNameLayer final : public PopupLayer {
 public:
  ChangeNameLayer() : PopupLayer("profile/ChangeName", {.opacity = 90, .mask_closable = true, .pop_layer = 3}) {
    const bool card = global->item.getItemNum(ITEM_RENAME_CARD) > 0;
    // Completes a text key by the way of paying: AVATOR_NAME_COST_ becomes AVATOR_NAME_COST_ITEM
    // with a card, and AVATOR_NAME_COST_DIAMOND without one.
    const auto say = [card](const std::string& key) {
      return card ? LANG(key + "ITEM", {{"name", csv::item(ITEM_RENAME_CARD)->name}}) : LANG(key + "DIAMOND", {{"num", prices::rename}});
    };
    question_ = say("AVATOR_NAME_COST_");
    input_->setText(global->player.name());
    const auto sure = main_node->child("img_bg/btn_ok");
    setRich(*sure->child<Label>("label_price"), say("AVATOR_NAME_PRICE_"));
    sure->onTouch(app.commClickHandler([this] { confirm(); }));
    listen<PLAYER_CHANGE_NAME>([this](const Base_pb::StringKey& name) { onNamed(name.key()); });
    main_node->setScale(0.8f);
    main_node->run(scaleTo(1, 0.2f).ease(backOut));
  }

 private:
  void confirm() {
    const std::string name = input_->text();
    // Trimming serves only this test; the name is compared and sent as it was typed.
    if (trimmed(name).empty() || name == global->player.name()) return helper::pop::message(LANG("AVATOR_CHANGE_NAME_HINT"));
    // Holds its own copy of the name, so what is sent is what stood there when the question was
    // asked.
    const auto send = [name] { app.net.send<PLAYER_CHANGE_NAME>([&](auto& wish) { wish.set_key(name); }); };
    helper::pop::alert({.title = question_, .first = {LANG("OK"), send}, .second = {LANG("CANCEL")}});
  }

  void onNamed(const std::string& name) {
    // Written before the top bar is refreshed, since setNameFields() is given no name.
    global->player.getPlayerInfo().set_name(name);
    // In another scene the cast gives null, and there is no bar to refresh.
    if (auto* hub = dynamic_cast<HubScene*>(app.getCurScene())) hub->top_bar->setNameFields();
    helper::sdk().onLog(in_the_game);
    helper::pop::message(LANG("AVATOR_CHANGE_NAME_SUCCESS"));
    removePopSelf();
  }

  Ref<Edit> input_ = main_node->child<Edit>("img_bg/input_name");
  std::string question_;  // with its price
};

WINDOW(doors::changeName, ChangeNameLayer);

}  // namespace
