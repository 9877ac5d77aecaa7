// What was gained, side by side, below a title and a line.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/pop_group.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/outline/doors.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Draws everything in its constructor from the rewards it is given and asks the server for
// nothing.
class CommRewardLayer final : public PopupLayer {
 public:
  CommRewardLayer(const ConfigMsg_pb::MissionRewardList& rewards, const std::string& title, const std::string& text)
      : PopupLayer("outline/CommRewardLayer", {.mask_closable = true, .pop_layer = pop_group::rewards}) {
    const auto window = main_node->child("window");
    setRich(*window->child<Label>("txt_title"), title);
    setRich(*window->child<Label>("txt_tip"), text);
    const auto list = window->child<List>("list");
    // Must come before fill(), as it sets the columns and margins and yields the scale that each
    // cell takes.
    const float scale = fewInTheMiddle(*list, rewards.list_size());
    list->fill(size_t(rewards.list_size()), [rewards, scale](Node& cell, size_t i) {
      const auto& reward = rewards.list(int(i));
      cell.setScale(scale);
      helper::component::showItem(*cell.child<Sprite>("img_item"), reward.type_id(), {.count = reward.num(), .tip = true});
    });
    window->child("btn_ok")->onTouch(app.commClickHandler([this] { onPopClose(); }));
    helper::action::panelScaleIn(*main_node);
  }

 private:
  // What doesn't fill a row stands in the middle, and larger.
  static float fewInTheMiddle(List& list, int count) {
    // None, or five and more, leave the list as the layout has it, at scale 1. The early return
    // also keeps count from dividing by zero.
    constexpr int in_a_row = 5;
    if (count < 1 || count >= in_a_row) return 1;
    constexpr float between = 8, largest = 1.5f;
    const auto [w, h] = list.itemTemplate()->size();
    // The gaps are one more than the cells. In a list 500 wide with cells of 100, four get (500 -
    // 40) / 4 = 115 and scale 1.15, while two would get 2.38 and are held at 1.5.
    const float room = (list.size().w - between * float(count + 1)) / float(count), scale = std::min(largest, room / w);
    list.setColumns(count);
    // Half of the height left over goes above the row, which centres it.
    list.setMargin(between, (list.size().h - h * scale) / 2);
    return scale;
  }
  void onPopClose() override {
    // The flag goes at once, the window itself only when the closing movement has ended.
    removePopFlag();
    after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
  }
};

}  // namespace

WINDOW(doors::rewards, CommRewardLayer);
