// Games of famous kinds that the company has made, and what each is worth.
#include <algorithm>

#include "app/app.h"
#include "app/comm/item_counts.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/csv/tables/achievements.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/rewards.h"
#include "app/net/commands/achieve.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::AchievementInfo, LogicMsg_pb::AchievementInfoList;

namespace {

// Compared with the status that the server sends, so the numbers can't be changed on this side
// alone.
enum Status { missing = 0, reached = 1, claimed = 2 };

// The wall draws what the server's list says: askServer requests it, and each answer sorts it and
// fills all rows anew. A notice of a change isn't applied to the rows itself but only asks for the
// list again.
class AchieveWall final : public PopupLayer {
 public:
  AchieveWall() : PopupLayer("achieve/AchieveWall", {.mask_closable = true}) {
    helper::component::addAnimation(*main_node->child("window/ribbon"), "zi", {}, {2, 6});
    helper::action::panelComeIn(*main_node);
    listen<ACHIEVEMENT_LIST>([this](const AchievementInfoList& all) { show(all); });
    listen<ACHIEVEMENT_CHANGE_NOTIFY>([](const auto&) { app.net.send<ACHIEVEMENT_LIST>(); });
    listen<ACHIEVEMENT_REWARD_GET>([](const ConfigMsg_pb::MissionRewardList& rewards) { helper::logic::flyRewards(rewards); });
  }

 private:
  void askServer() override { app.net.send<ACHIEVEMENT_LIST>(); }

  void show(const AchievementInfoList& all) {
    shown_.assign(all.list().begin(), all.list().end());
    // Sorts by rank and then by id: with 5 claimed, 9 reached and 3 missing, the order is 9, 3, 5.
    const auto order = [](const AchievementInfo& one) { return std::pair(one.status() == reached ? 0 : one.status() == missing ? 1 : 2, one.id()); };
    std::ranges::sort(shown_, {}, order);
    // After the sort the first entry alone tells whether there is anything to claim.
    if (!shown_.empty() && shown_[0].status() == reached) helper::component::addAnimation(*main_node, "caizi", removeSelf(), {}, layer::on_top)->setScale(3.5f);
    // The callback reads shown_ whenever it runs, which is why the entries are copied into a
    // member and don't stay with the message.
    helper::component::fillInTurn(*list_, shown_.size(), 1 / 30.f, [this](Node& row, size_t i) { showRow(row, shown_[i]); });
  }

  void showRow(Node& row, const AchievementInfo& one) {
    const auto kind = csv::achievements(one.id());
    // An id that the table doesn't know leaves its row as it is.
    if (!kind) return;
    row.setName("achieve_" + std::to_string(one.id()));
    const bool done = one.status() == claimed;
    row.child<Sprite>("icon")->setPicture("#achievements/" + std::string(kind->icon) + (one.status() == missing ? "_gray" : ""));
    row.child<Label>("name")->setText(kind->name);
    setRich(*row.child<Label>("des"), done ? "<gb>" + std::string(kind->desc) : "<bb>" + std::string(kind->condition_desc));
    row.child("get")->setVisible(one.status() == reached);
    row.child("done")->setVisible(done);
    // What has been claimed needs neither a list of rewards nor a handler.
    if (done) return;
    // The table has three places for rewards; one whose type is 0 or less is unused and skipped.
    ItemCounts rewards;
    for (const auto& [item, count] :
         {std::pair{kind->reward_type1, kind->reward_count1}, {kind->reward_type2, kind->reward_count2}, {kind->reward_type3, kind->reward_count3}})
      if (item > 0) rewards.emplace_back(item, count);
    const auto panel = row.child("rewards");
    helper::logic::addRewardLeft(*panel, rewards);
    // A missing achievement shows its rewards but gets no handler, so a tap on it sends no claim.
    if (one.status() != reached) return;
    helper::component::addAnimation(*row.child("get"), "klqxx");
    // The id is copied, because one refers to an entry of shown_, and the next list replaces those
    // while the row may still be tapped.
    row.onTouch(app.commClickHandler([this, id = one.id()] { hold_.send<ACHIEVEMENT_REWARD_GET>([=](auto& request) { request.set_id(id); }); }));
  }

  // main_node belongs to the base class, which is built before the members, so it can be searched
  // here.
  Ref<List> list_ = main_node->child<List>("window/list");
  Hold hold_{*this, {ACHIEVEMENT_REWARD_GET}, {.spinner = true, .no_dim = true}};
  Hold stale_{*this, {ACHIEVEMENT_REWARD_GET}, ACHIEVEMENT_LIST};
  std::vector<AchievementInfo> shown_;  // what can be claimed comes first, what has been comes last
};

}  // namespace

WINDOW(doors::awards, AchieveWall);
