// One task of all companies, in stages: whoever has enough of what it collects does one of them alone.
#include <algorithm>

#include "app/app.h"
#include "app/comm/world_marks.h"
#include "app/component/countdown.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/world_task.h"
#include "app/csv/tables/world_task_need.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/rewards.h"
#include "app/helper/time.h"
#include "app/module/worldmission/doors.h"
#include "app/net/commands/worldmission.h"
#include "stage/bars.h"

using namespace stage;
using LogicMsg_pb::WorldTaskInfo, LogicMsg_pb::WorldTaskInfoList;

namespace {

// Shows one world task as a bar of the common progress and a list of its stages, and hands in the
// stage whose button is tapped. All drawing reads staged_, which the window is opened with and
// which the answers then change: a submit adds its stage to done, and a task list replaces the
// task. After a submit the rows are redrawn only when the list it asks for comes back through
// take. A tap runs through handIn, where spend gets the items and the function that sends the
// request.
class WorldMissionNode final : public PopupLayer {
 public:
  explicit WorldMissionNode(StagedTask staged)
      : PopupLayer("worldmission/WorldMissionNode", {.mask_closable = true, .pop_layer = 2}), staged_(std::move(staged)) {
    window_->child("rule")->onTouch(
        app.commClickHandler([] { helper::pop::rule({.title = LANG("WORLD_MISSION_TITLE"), .content = LANG("WORLD_MISSION_RULE")}); }));
    helper::action::panelComeIn(*main_node);
    listen<WORLD_TASK_LIST>([this](const WorldTaskInfoList& tasks) { take(tasks); });
    listen<WORLD_TASK_SUBMIT>([this](const ConfigMsg_pb::MissionRewardList& rewards) {
      // The handler takes the stage from given_, since the answer is just a list of rewards. It
      // has to be in done before the list comes back, because drawStages sorts and marks the rows
      // by it.
      staged_.done.push_back(given_);
      app.net.send<WORLD_TASK_LIST>();
      helper::logic::flyRewards(rewards);
    });
    drawMarks();
    drawStages();
  }

 private:
  bool isDone(int64_t stage) const { return std::ranges::count(staged_.done, stage) > 0; }

  // Replaces only the task; the stages in done stay as they are. If the task is no longer in the
  // list, nothing is left to show and the window closes.
  void take(const WorldTaskInfoList& tasks) {
    const auto mine = std::ranges::find(tasks.list(), staged_.task.task_id(), &WorldTaskInfo::task_id);
    if (mine == tasks.list().end()) return removePopSelf();
    staged_.task = *mine;
    drawStages();
  }

  // Along the bar: how far all companies have to come, and what everybody gets at its end.
  void drawMarks() {
    const auto bar = window_->child("progress");
    for (size_t i = 0; i < world_marks::places.size(); ++i) {
      const auto mark = bar->child("reward_" + std::to_string(i + 1));
      // A place is a percentage of the bar's width, so 50 puts the mark in the middle; the height
      // stays as the layout has it.
      mark->setPosition(bar->size().w * float(world_marks::places[i]) / 100, mark->position().y);
    }
    const auto gift = bar->child("reward_3");
    gift->onTouch(app.commClickHandler(
        [this, gift = gift.get()] { helper::pop::showBubble(gift->worldCentre(), {.content = [this] { return prizes(); }}, {.click_mask = true}); }));
  }
  Ref<Node> prizes() const {
    auto box = make<Node>();
    box->setSize({300, 96});
    const auto title = make<Label>(LANG("WORLD_MISSION_REWARD"), 22, COLOR_WHITE);
    title->setPosition(150, 76);
    box->add(title);
    const auto row = make<Node>();
    row->setSize({300, 56});
    row->setPosition(150, 30);
    helper::logic::addReward(*row, world_marks::gift(staged_.task.group()), true);
    box->add(row);
    return box;
  }

  void drawStages() {
    const auto kind = csv::world_task(staged_.task.task_id());
    // Multiplied in 64 bits before dividing, then cut off, not rounded: 999 of 1000 gives 99, so
    // 100 appears only once the total is reached. The cap holds it there beyond the total, and a
    // total of 0 divides by 1.
    const int percent = int(std::min<int64_t>(100, 100 * int64_t(staged_.task.current()) / std::max(1, staged_.task.total())));
    setRich(*window_->child<Label>("doc"), kind ? kind->doc : "");
    window_->child<Bar>("progress")->setPercent(float(percent));
    setRich(*window_->child<Label>("progress_text"), LANG("WORLD_MISSION_NODE_PERCENT", {{"num1", percent}}));
    countdown(*window_->child<Label>("time"), staged_.count_time, {.say = [](int64_t left) {
      return LANG("WORLD_MISSION_OVER", {{"text", helper::time::intToCountDown(left, {.color = "w"})}});
    }});
    std::vector<const csv::WorldTaskNeed*> stages;
    // Without a row for the task, or with a need_id of 0, nothing matches and the list stays
    // empty.
    for (const auto& stage : csv::world_task_need)
      if (kind && kind->need_id && stage.need_item == kind->need_id) stages.push_back(&stage);
    // False sorts before true, so open stages come first and each group goes by id: of 1, 2 and 3
    // with 1 done, the order is 2, 3, 1.
    std::ranges::sort(stages, {}, [this](const auto* stage) { return std::pair(isDone(stage->id), stage->id); });
    const auto list = window_->child<List>("list");
    list->removeItems();
    // The callback owns a copy of stages, so it can fill rows after this method has returned.
    helper::component::fillInTurn(*list, stages.size(), 0.01f, [this, stages](Node& row, size_t i) { showStage(row, *stages[i]); });
  }

  void showStage(Node& row, const csv::WorldTaskNeed& stage) {
    row.setName("stage_" + std::to_string(stage.id));
    setRich(*row.child<Label>("panel/name"), stage.doc);
    helper::logic::addRewardLeft(*row.child("reward_panel"), csv::pairs(stage.rewards_id, stage.rewards_count));
    const auto icon = helper::component::createItemIcon(stage.need_item, {.tip = true});
    icon->setScale(0.8f);
    icon->setPosition(row.child("ground")->position());
    row.add(icon);
    for (int64_t star = 0; star < stage.star; ++star) {
      const auto mark = make<Sprite>("#ui/star");
      mark->setScale(0.5f);
      // Stars stand 22 apart, centred on the icon: two at -11 and 11, three at -22, 0 and 22.
      mark->setPosition(icon->position() + Point{22 * (float(star) - float(stage.star - 1) / 2), 34});
      row.add(mark);
    }
    const bool done = isDone(stage.id);
    const int64_t have = global->item.getItemNum(stage.need_item);
    const auto button = row.child("btn");
    button->setVisible(!done);
    row.child("img")->setVisible(done);
    button->child<Label>("name")->setText(LANG("WORLD_MISSION_SUBMIT"));
    setRich(*button->child<Label>("jindu"), fmt::format("<w>({}/{})", helper::mystring::grouped(have), stage.need_count));
    // The button works even when too little is in store; spend deals with the lack.
    button->onTouch(app.commClickHandler([this, &stage] { handIn(stage); }));
  }

  void handIn(const csv::WorldTaskNeed& stage) {
    if (hold_.holds()) return;  // another one is under way
    // Set only past the hold, so a second tap can't change the stage that the awaited answer is
    // credited to.
    given_ = stage.id;
    Base_pb::Int64Array request;
    // The array goes by position: first the task, then the stage.
    request.add_array(staged_.task.task_id());
    request.add_array(stage.id);
    const auto send = [request] { app.net.send<WORLD_TASK_SUBMIT>([&](Base_pb::Int64Array& wish) { wish = request; }); };
    // The hold is taken only if spend says yes; otherwise the buttons stay free for another try.
    if (spend({{stage.need_item, stage.need_count}}, send, {.lack = {.back = doors::taskStages.back(staged_), .pop_layer = 3}})) hold_.take();
  }

  StagedTask staged_;
  int64_t given_ = 0;  // the stage that was handed in last
  Ref<Node> window_ = main_node->child("img_bg");
  Hold hold_{*this, {WORLD_TASK_SUBMIT}, {.level = true}};
  Hold stale_{*this, {WORLD_TASK_SUBMIT}, WORLD_TASK_LIST};
};
WINDOW(doors::taskStages, WorldMissionNode);

}  // namespace
