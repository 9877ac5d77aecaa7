/*
 * Offers sharing and shows the reward when the server grants it. The constructor fills the window
 * from the table row of the share type and listens for the answer; while the box is on stage,
 * `ShareDesk::open` points to it and the sdk is set up for sharing.
 */
#include "app/component/share_box.h"

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/partake_rewards.h"
#include "app/helper/pop.h"
#include "app/net/commands/promotion.h"
#include "app/sdk/sdk.h"

using namespace stage;

ShareBox::ShareBox(int type) : PopupLayer({.mask_closable = true}) {
  share_type = type;
  const auto row = csv::partake_rewards(share_type);
  // For an unknown type nothing is loaded, no button is wired and no answer is listened for.
  if (!row) return;
  share_text = row->content;
  main_node = app.loadJson(this, "ShareBox");
  main_node->setScale(0.8f);
  main_node->run(scaleTo(1, 0.2f).ease(backOut));
  const auto window = main_node->child("img_bg");
  setEven(*window->child<Label>("label_content"), row->suggest);
  setRich(*window->child<Label>("label_reward"), LANG("SHARE_REWARD", {{"num", row->diamond}}));
  const auto share = window->child<Button>("btn_share");
  share->setTitle(LANG("SHARE_BTN"));
  share->onTouch(app.commClickHandler([this] { helper::sdk().share(share_type); }));
  listenTo(SHARE_REWARD_GET, [this](int, std::string_view body, int error) {
    config_msg::MissionRewardList rewards;
    const bool given = readAnswer(rewards, body, error);
    // Closes whatever the answer was. `rewards` and `given` are locals, so they can still be used
    // once the box is removed.
    close();
    if (given) helper::pop::item(rewards);
  });
}

void ShareBox::close() {
  removePopFlag();
  remove();
}

void ShareBox::onEnter() {
  ShareDesk::open = this;
  helper::sdk().shareInit(*this);
}
void ShareBox::onExit() {
  // The pointer must not outlast the box's time on stage.
  ShareDesk::open = nullptr;
  helper::sdk().shareExit();
}
