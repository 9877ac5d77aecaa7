// What was gained, side by side, below a title and a line.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/outline/doors.h"
#include "stage/list.h"

using namespace stage;

namespace {

class CommRewardLayer final : public PopupLayer {
 public:
  CommRewardLayer(const ConfigMsg_pb::MissionRewardList& rewards, const std::string& title, const std::string& text)
      : PopupLayer("outline/CommRewardLayer", {.mask_closable = true, .pop_layer = 453}) {
    const auto window = main_node->child("window");
    setRich(*window->child<Label>("txt_title"), title);
    setRich(*window->child<Label>("txt_tip"), text);
    window->child<List>("list")->fill(size_t(rewards.list_size()), [&](Node& cell, size_t i) {
      const auto& reward = rewards.list(int(i));
      helper::component::showItem(*cell.child<Sprite>("img_item"), reward.type_id(), {.count = reward.num(), .tip = true});
    });
    window->child("btn_ok")->onTouch(app.commClickHandler([this] { onPopClose(); }));
    helper::action::panelScaleIn(*main_node);
  }

 private:
  void onPopClose() override {
    removePopFlag();
    after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
  }
};

}  // namespace

WINDOW(doors::rewards, CommRewardLayer);
