// A period of the world missions has ended: the player's place, and what it brings.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/rewards.h"
#include "app/module/worldmission/doors.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::WorldTaskCountNotify;

namespace {

class IntegralReward final : public PopupLayer {
 public:
  explicit IntegralReward(const WorldTaskCountNotify& settled)
      : PopupLayer("worldmission/MarkSettlement", {.mask_closable = true, .pop_layer = 3}), rewards_(settled.rewards()) {
    setName("IntegralReward");  // counters that wait for this window look for it by that name
    const bool ranked = settled.index() <= 100;
    setRich(*window_->child<Label>("text1"), LANG(ranked ? "WORLD_MISSION_TASK_REWARD_TIP1" : "WORLD_MISSION_TASK_REWARD_TP1", {{"num", settled.socre()}}));
    setRich(*window_->child<Label>("text2"), LANG(ranked ? "WORLD_MISSION_TASK_REWARD_TIP2" : "WORLD_MISSION_TASK_REWARD_TP2", {{"num", settled.index()}}));
    const auto list = window_->child<List>("reward");
    constexpr int columns = 5;
    const float empty = float(std::max(0, columns - rewards_.list_size())) / columns;  // few stand in the middle, too
    list->setPosition(list->position() + Point{list->size().w * empty / 2, 0});
    list->fill(size_t(rewards_.list_size()), [this](Node& cell, size_t i) {
      const auto& reward = rewards_.list(int(i));
      helper::component::showItem(*cell.child<Sprite>("img_item"), reward.type_id(), {.count = reward.num()});
    });
    window_->child("btn")->onTouch(app.commClickHandler([this] { onPopClose(); }));
    const auto cup = window_->child("cup");
    cup->setScale(2);
    cup->run(scaleTo(1, 0.1f));
    helper::action::panelScaleIn(*main_node);
  }

 private:
  void onPopClose() override {
    removePopFlag();
    after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
    helper::logic::flyRewards(rewards_);
    PopLayerManager::closed(*this);
  }

  ConfigMsg_pb::MissionRewardList rewards_;
  Ref<Node> window_ = main_node->child("img_bg");
};

}  // namespace

WINDOW(doors::integralReward, IntegralReward);
