// What the chairman wants now: many small things, each with its reward, and a large one for all of them.
#include <algorithm>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/csv/tables/papa_mission_detail.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/mission.h"
#include "app/global/papa.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/reward_pairs.h"
#include "app/helper/rewards.h"
#include "app/module/npc/papa_doors.h"
#include "app/module/task/mission_ways.h"
#include "app/net/commands/task.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::PapaMissionInfo, LogicMsg_pb::PapaMissionInfoList, LogicMsg_pb::PapaMissionSubInfo;

namespace {

using enum MissionManager::Status;

// Shows the chairman's mission as a list of small goals with their rewards and one large reward.
// show builds all of it from a mission, on opening and again at each change notice; a notice with
// an empty list closes the window. A tap on a goal either claims its reward or leads to the place
// where it can be done. Claims go through claim, which notes where the tapped button stands, so
// that the rewards fly from there when PAPA_MISSION_COMPLETE comes in.
class PapaMission final : public PopupLayer {
 public:
  PapaMission() : PopupLayer("npc/PapaMission", {.mask_closable = true, .pop_layer = 2}) {
    setName("PapaMissionLyaer");  // a new mission takes its place by that name
    if (const auto& mission = global->papa.getPapaMission()) show(*mission);
    helper::action::panelComeIn(*main_node);
    listen<PAPA_MISSION_COMPLETE>([this](const ConfigMsg_pb::MissionRewardList& rewards) {
      helper::logic::flyRewards(rewards, start_pos_);
      if (!global->papa.getPapaMission()) showBig(claimed);  // the next letter is on its way
    });
    listen<PAPA_MISSION_CHANGE_NOTIFY>([this](const PapaMissionInfoList& changed) {
      if (changed.list_size()) return show(changed.list(0));
      removePopSelf();
      helper::pop::message(LANG("NPC_MISSION_OUT"));
    });
  }

 private:
  void onEnter() override { endLesson(); }

  void show(const PapaMissionInfo& mission) {
    window_->child<List>("big/list_big")->removeItems();
    // The mission is captured by value, so the cells do not depend on the caller's object staying
    // alive.
    window_->child<List>("big/list_big")->fill(size_t(mission.reward_list().list_size()), [mission](Node& cell, size_t i) {
      const auto& reward = mission.reward_list().list(int(i));
      helper::component::showItem(*cell.child<Sprite>("img_item"), reward.type_id(), {.count = reward.num(), .tip = true});
    });
    const auto big = showBig(mission.status());
    // A sub of 0 stands for the large reward; the small ones send their own id.
    big->onTouch(app.commClickHandler([this, big = big.get(), id = mission.id()] { claim(*big, id, 0); }));

    std::vector<PapaMissionSubInfo> subs(mission.subs().begin(), mission.subs().end());
    // Goals without a table row are dropped here, which is why showSub can read the row without a
    // test.
    std::erase_if(subs, [](const auto& sub) { return !csv::papa_mission_detail(sub.id()); });
    // Claimable goals come first, then those under way, then the rest, each by id. Goal 1 claimed,
    // 3 under way and 5 claimable are listed as 5, 3, 1.
    std::ranges::sort(subs, {}, [](const auto& sub) { return std::pair(sub.status() == claimable ? 0 : sub.status() == under_way ? 1 : 2, sub.id()); });
    const auto list = window_->child<List>("list_mission");
    // Read before the list is filled and restored afterwards, so a change notice does not throw
    // the reader back to the top.
    const float scrolled = list->percent();
    list->fill(subs.size(), [this, subs, id = mission.id()](Node& row, size_t i) { showSub(row, subs[i], id); });
    list->jumpTo(scrolled);
  }

  void layoutRevise() override {
    // The width of the words is worked out from the width of the row, so it has to be done again
    // for a new layout.
    for (const auto& row : window_->child<List>("list_mission")->items()) widen(*row);
  }
  // Where no button stands, the words take its room.
  static void widen(Node& row) {
    // Looks at what is visible, so the button and reward_down must be set before the call. In a
    // row 600 wide the words get 360 beside reward_down and 470 without it.
    if (row.child("btn")->visible()) return;
    const auto words = row.child("des");
    words->setSize({row.size().w - (row.child("reward_down")->visible() ? 240 : 130), words->size().h});
  }

  Ref<Button> showBig(int status) {
    const auto big = window_->child<Button>("big/btn_get_big");
    // While the mission is under way the button has the same title as when claimable, but it is
    // disabled.
    big->setEnabled(status == claimable);
    big->setTitle(LANG(status == under_way || status == claimable ? "NPC_GET" : "PASS_CAN_GET_1"));
    return big;
  }

  void showSub(Node& row, const PapaMissionSubInfo& sub, int mission) {
    const auto kind = csv::papa_mission_detail(sub.id());
    row.setName("sub_" + std::to_string(sub.id()));
    std::string progress;
    // Only the first entry of the list is shown as progress; with an empty list there is none.
    if (sub.complete_list().list_size()) {
      const auto& goal = sub.complete_list().list(0);
      const bool done = goal.current() >= goal.num();
      using helper::mystring::grouped;
      // The current number is capped at the goal, so 12 of 10 reads as 10 of 10.
      progress = (done ? "" : "<r>") + LANG("NPC_CONDITION", {{"num1", grouped(std::min<int64_t>(goal.current(), goal.num()))}, {"num2", grouped(goal.num())}});
    }
    setRich(*row.child<Label>("des"), "<bb>" + std::string(kind->content) + " " + progress);
    row.child<Sprite>("icon")->setPicture("#mission/" + std::string(kind->icon));
    helper::logic::addRewardLeft(*row.child("reward_node"), pairsOf(sub.reward_list()));

    // A goal under way gets a button only if its row has a position above zero, since goToMission
    // needs one to lead to.
    const bool open = sub.status() == claimable || (sub.status() == under_way && kind->position > 0);
    const auto button = row.child<Button>("btn");
    button->setVisible(open);
    row.child("reward_down")->setVisible(sub.status() != claimable && sub.status() != under_way);
    widen(row);
    if (!open) return;
    setTone(*button, sub.status() == claimable ? "go" : "calm");
    button->child<Label>("name")->setText(LANG(sub.status() == claimable ? "NPC_GET" : "NPC_GO"));
    // Status and position are captured as they were when the row was built; a change notice builds
    // the rows anew with fresh values.
    button->onTouch(app.commClickHandler([this, button = button.get(), mission, id = sub.id(), status = sub.status(), position = int(kind->position)] {
      if (status == claimable) return claim(*button, mission, id);
      goToMission(position, [this] { removePopSelf(); });
    }));
  }

  void claim(Node& button, int mission, int sub) {
    // Stored before sending, because the listener for the answer reads it.
    start_pos_ = button.worldCentre();
    hold_.send<PAPA_MISSION_COMPLETE>([=](auto& request) {
      request.set_id(mission);
      request.set_value(sub);
    });
  }

  Ref<Node> window_ = main_node->child("window");
  Hold hold_{*this, {PAPA_MISSION_COMPLETE}, {.level = true, .data = true}};
  Point start_pos_ = view().centre();
};

}  // namespace

// Whoever has found the story needs no lesson about it.
void endLesson() {
  auto& guide = global->guide;
  // Both windows call this each time they are entered, so a lesson that is already over must be
  // left alone.
  if (guide.isGuideOver(FunGuideType::PapaMission)) return;
  // slg_stopGuide takes no argument, so the lesson is set as the current one first.
  guide.now_guide = FunGuideType::PapaMission;
  guide.slg_stopGuide();
}

WINDOW(doors::papaMission, PapaMission);
