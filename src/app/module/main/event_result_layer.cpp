// How a protest went, and what the company got out of it.

#include "app/app.h"
#include "app/component/property_view.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/protest.h"
#include "app/global/global.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/helper/rewards.h"
#include "app/module/main/protest_doors.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

// Tells how a protest ended and sends the rewards on their way when the player closes it. The
// constructor keeps a copy of the rewards, fills the money into the protest's text and sets a
// moving figure beside it. The button goes through onPopClose like any other closing, so the
// waiting counters are released in either case, before the rewards start to fly.
class EventResultLayer final : public PopupLayer {
 public:
  explicit EventResultLayer(const LogicMsg_pb::ProtestSolveResp& outcome)
      : PopupLayer("Rule", {.mask_closable = true, .pop_layer = pop_group::protest}), rewards_(outcome.rewards()) {
    const auto window = main_node->child("img_bg");
    window->child<Plaque>("img_title/title")->setText(LANG("EVENT_TITLE_2"));
    // The text comes from the protest's row in the table, so the id has to exist there. money()
    // already works here, because rewards_ is set before the constructor's body runs.
    story_->pushText({.text = "<bb>" + helper::mystring::format(csv::protest(outcome.id())->result, helper::mystring::grouped(money())), .size = 25});
    const auto content = window->child("panel_content");
    helper::layout::addChildCenter(*content, story_);
    const auto player = helper::armature::createByName("huanhuhejushang");
    player->setScale(2);
    player->setPosition(content->size().w / 2, 24);
    player->play(1);  // he is happy again
    content->add(player);
    const auto button = window->child<Button>("btn");
    button->setTitle(LANG("SHOP_RULE_BTN"));
    stroke(*button);
    button->onTouch(app.commClickHandler([this] { onPopClose(); }));
    helper::action::panelComeIn(*main_node);
  }

 private:
  // Needs story_ to have a parent, which it has once the constructor has added it to the panel.
  void layoutRevise() override { story_->setPosition(story_->parent()->centre()); }
  int64_t money() const {
    // Stays 0 when the rewards hold no money, and the text then shows 0.
    int64_t money = 0;
    for (const auto& reward : rewards_.list())
      if (reward.type_id() == ITEM_MONEY) money = reward.num();
    return money;
  }

  // The counters that have waited go on, and the rewards fly to them.
  void onPopClose() override {
    global->pop.runLayerFunc(PlayerEvent);
    removePopSelf();
    helper::logic::flyRewards(rewards_);
  }

  // A copy, since the popup reads it again on closing, when the outcome it was given may be gone.
  ConfigMsg_pb::MissionRewardList rewards_;
  Ref<PropertyView> story_ = make<PropertyView>(Size{505, 292});
};

WINDOW(doors::eventResult, EventResultLayer);

}  // namespace
