// The missions: what has been done and pays, then what is under way, and the way to where it goes on.
#include "app/net/commands/task.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/rows_window.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/mission.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/rewards.h"
#include "app/module/task/mission_ways.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::MissionInfo, LogicMsg_pb::MissionInfoList;

namespace {

// Whole division drops the rest and does not round: 25,999 becomes 2 with the WAN sign and
// 199,999,999 becomes 1 with the YI sign.
std::string shortened(int64_t number) {
  if (number >= 100'000'000) return std::to_string(number / 100'000'000) + LANG("MISSION_NUM_YI");
  return number >= 10'000 ? std::to_string(number / 10'000) + LANG("MISSION_NUM_WAN") : helper::mystring::grouped(number);
}

// The server's list drives everything: sort() splits it into two tabs and build() fills the rows
// of the current one. A change notice does not touch the rows but asks for the list again, and so
// does a claimed reward.
class Task final : public PopupLayer {
 public:
  explicit Task(bool daily) : PopupLayer("task/Task", {.mask_closable = true}), is_main_(!daily) {
    tab(true)->onTouch(app.commClickHandler([this] { select(true); }, ClientApp::each_tap));
    tab(false)->onTouch(app.commClickHandler([this] { select(false); }, ClientApp::each_tap));
    showTabs();
    bg_->child("all_complete")->setVisible(false);
    helper::action::panelComeIn(*main_node);
    listen<MISSION_GET_LIST>([this](const MissionInfoList& missions) { sort(missions); });
    listen<MISSION_CHANGE_NOTIFY>([](const auto&) { app.net.send<MISSION_GET_LIST>(); });
    listen<MISSION_COMPLETE>([this](const MissionInfo& mission) { claimed(mission); });
  }

 private:
  void askServer() override { app.net.send<MISSION_GET_LIST>(); }
  void layoutRevise() override { fit(); }
  void fit() {
    // Before the first list the number of rows is unknown, so only the names are fitted.
    if (known_) fitRows(*bg_, *list_, rows_, room_for_nobody);
    for (const auto& place : list_->items()) fitName(*place->children().front());
  }
  // Its progress stands behind it.
  static void fitName(Node& row) {
    const auto name = row.child("panel/name");
    name->setSize({row.child("panel")->size().w - row.child("panel/progress")->size().w - 10, name->size().h});
  }

  // ---- What there is ----
  void sort(const MissionInfoList& missions) {
    known_ = true;
    for (const bool main : {true, false}) {
      auto& shown = main ? main_ : daily_;
      shown.clear();
      // Takes missions of this kind that are under way or claimable and known to the table;
      // showRow() uses the table entry unchecked and relies on this.
      for (const auto& mission : missions.list())
        if (mission.mission_type() == (main ? MissionManager::main_line : MissionManager::daily) &&
            (mission.status() == MissionManager::under_way || mission.status() == MissionManager::claimable) && csv::mission(mission.mission_id()))
          shown.push_back(mission);
      // The complement reverses the order of the status: 1 and 2 become -2 and -3, so 2 comes
      // first. Equal ones follow by ascending id.
      std::ranges::sort(shown, {}, [](const MissionInfo& one) { return std::pair(~one.status(), one.mission_id()); });
    }
    // Includes its own old value, so it can grow but not shrink.
    rows_ = std::max({rows_, main_.size(), daily_.size()});
    tab(false)->setVisible(global->player.flag_daily_mission_open() != 0);
    constexpr RedLook dot{.offset = {-10, -10}, .corner = 2};
    global->red.checkRed(tab(false).get(), RedTypes::Mission, {.red_type = MissionManager::daily}, dot);
    global->red.checkRed(tab(true).get(), RedTypes::Mission, {.red_type = MissionManager::main_line}, dot);
    build();
  }

  // ---- Tabs ----
  Ref<Button> tab(bool main) { return bg_->child<Button>(main ? "main_tab" : "daily_tab"); }
  void select(bool main) {
    // Until the list is known there is nothing to build, and a tap on the current tab must not
    // make its rows come in again.
    if (!known_ || main == is_main_) return;
    is_main_ = main;
    // The old tab's rows go first, so that build() fills an empty list.
    list_->removeItems();
    showTabs();
    build();
  }
  void showTabs() {
    for (const bool main : {true, false}) {
      const bool on = main == is_main_;
      tab(main)->setPressed(on);
      const auto name = tab(main)->child<Label>("name");
      name->setOutline(on ? Outline{} : Outline{{122, 71, 24}, 2.5f});
      setRich(*name, LANG(std::string(main ? "MISSION_TAB_NAME1" : "MISSION_TAB_NAME2") + (on ? "" : "_COPY")));
    }
  }

  // ---- Rows ----
  void build() {
    const auto& shown = is_main_ ? main_ : daily_;
    const auto all_done = bg_->child<Label>("all_complete");
    all_done->setVisible(shown.empty());
    // The main tab has two texts for being empty, chosen by whether next_exp is zero; the daily
    // tab has one.
    all_done->setText(LANG(!is_main_ ? "MISSION_COPLETE_DAILY" : global->player.next_exp() ? "MISSION_COPLETE_MAIN" : "MISSION_COPLETE_STORY"));
    fit();
    // The rows come in over time, so the handler keeps its own copy of the missions; a new list
    // from the server may replace main_ or daily_ meanwhile.
    helper::component::fillInTurn(*list_, shown.size(), 0.2f, [this, shown](Node& row, size_t i) {
      row.setName("Task_mission_" + std::to_string(i + 1));
      showRow(row, shown[i]);
      // Reported with the first row, so an empty tab does not report it.
      if (i == 0) global->done("missions.shown");
    });
  }

  void showRow(Node& row, const MissionInfo& mission) {
    const auto kind = csv::mission(mission.mission_id());
    const bool done = mission.status() == MissionManager::claimable;
    setRich(*row.child<Label>("conditions"), kind->notice);
    row.child<Sprite>("icon")->setPicture("#mission/" + std::string(kind->icon));
    // Stays empty for a mission without goals. With t_display at 1 it is just 0 or 1 of 1;
    // otherwise the last goal in the list counts, so 12,000 of 30,000 shows as 1 and 3, each with
    // the WAN sign.
    std::string progress;
    if (kind->t_display == 1)
      progress = done ? "(1/1)" : "(0/1)";
    else if (const auto& goals = mission.complete_list(); goals.list_size())
      progress = fmt::format("({}/{})", shortened(goals.list().rbegin()->current()), shortened(goals.list().rbegin()->num()));
    row.child<Label>("panel/progress")->setText(progress);
    fitName(row);
    setRich(*row.child<Label>("panel/name"), "<bb>" + std::string(kind->name));
    helper::logic::addRewardLeft(*row.child("reward_panel"), csv::pairs(kind->text_rewards));

    const auto button = row.child<Button>("btn");
    setTone(*button, done ? "go" : "calm");
    button->child<Label>("name")->setText(LANG(done ? "MISSION_CANGET" : "MISSION_GOTO"));
    // A mission under way without a position has nowhere to lead, so its button is hidden; a
    // finished one keeps it for the reward.
    button->setVisible(done || kind->position > 0);
    button->onTouch(app.commClickHandler([this, id = mission.mission_id(), done, kind] {
      if (done) return claim(id);
      // Closing is handed over and not done here, because goToMission() decides when, or whether,
      // this window ends.
      goToMission(int(kind->position), [this] { removePopSelf(); });
    }));
  }

  // ---- Rewards ----
  void claim(int id) {
    const bool sent = hold_.send<MISSION_COMPLETE>([=](auto& request) {
      request.set_id(id);
      request.set_value(0);
    });
    // The guide moves on only if the request really went out; a tap that hold_ did not send leaves
    // it where it was.
    if (sent) global->guide.slg_GuideOver(FunGuideType::MISSION);
  }
  void claimed(const MissionInfo& mission) {
    list_->removeItems();  // what is left comes in anew
    app.net.send<MISSION_GET_LIST>();
    helper::logic::flyRewards(mission.reward_list());
    global->pop.showPopLayer();
  }

  Ref<Node> bg_ = main_node->child("bg");
  Ref<List> list_ = bg_->child<List>("list");
  Hold hold_{*this, {MISSION_COMPLETE}, {.level = true, .queue = true}};
  std::vector<MissionInfo> main_, daily_;  // those with a reward first
  // is_main_ is set by the constructor from the door's argument; known_ turns true with the first
  // list and stays so.
  bool is_main_, known_ = false;
  size_t rows_ = 0;  // the most that it has had: nothing moves from under a finger as tasks are done
};

}  // namespace

WINDOW(doors::missions, Task);
