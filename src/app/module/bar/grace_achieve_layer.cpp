// What it brings when more and more of the staff like the company.
#include <algorithm>
#include <array>
#include <tuple>
#include <vector>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/like_achieve.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/rewards.h"
#include "app/module/bar/doors.h"
#include "app/net/commands/staff.h"
#include "stage/bars.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::LikeAchieveInfo, LogicMsg_pb::LikeAchieveInfoList;

namespace {

// Lists the awards for being liked, with the progress of each, and lets the player claim those
// that are ready. The server's list goes through show(), which sorts it, to showRow(), which looks
// up the text, rewards and goal in the table. claim() notes where the button was and sends the
// request; the reply lets the rewards fly from that point and asks for the list again, so the new
// state of the row comes from the server and isn't guessed here.
enum Status { open = 0, ready = 1, claimed = 2 };

class GraceAchieveLayer final : public PopupLayer {
 public:
  GraceAchieveLayer() : PopupLayer("bar/GraceAchieveLayer", {.mask_closable = true}) {
    helper::action::panelComeIn(*main_node);
    listen<LIKE_ACHIEVE_LIST>([this](const LikeAchieveInfoList& awards) { show(awards); });
    listen<LIKE_ACHIEVE_REWARD>([this](const auto& rewards) {
      helper::logic::flyRewards(rewards, from_);
      app.net.send<LIKE_ACHIEVE_LIST>();
    });
  }

 private:
  void askServer() override { app.net.send<LIKE_ACHIEVE_LIST>(); }

  void show(const LikeAchieveInfoList& awards) {
    std::vector<LikeAchieveInfo> sorted(awards.list().begin(), awards.list().end());
    // Ready awards come first, then open ones, then claimed ones, and equal ones by id. The array
    // turns status 1 into rank 0, 0 into 1 and 2 into 2; the clamp keeps an unknown status such as
    // 7 inside it.
    std::ranges::sort(sorted, {}, [](const LikeAchieveInfo& one) {
      return std::tuple(std::array{1, 0, 2}.at(size_t(std::clamp(one.status(), 0, 2))), one.id());
    });
    list_->removeItems();
    // The rows are filled in turn, so the callback owns a copy of the sorted list that outlasts
    // this call.
    helper::component::fillInTurn(*list_, sorted.size(), 0.1f, [this, sorted](Node& row, size_t i) { showRow(row, sorted[i]); });
  }

  void showRow(Node& row, const LikeAchieveInfo& award) {
    const auto about = csv::like_achieve(award.id());
    // An award that the table doesn't know leaves its row unfilled, and the player gets a message.
    if (!about) return helper::pop::message(LANG("TOO_NEW"));
    row.setName("award_" + std::to_string(award.id()));
    row.child<Label>("txt_doc")->setText(about->doc);
    helper::logic::addRewardLeft(*row.child("rewards"), csv::pairs(about->rewards_type, about->rewards_count));
    // Capped at the goal: 12 friends where 10 are needed read as 10 of 10.
    const int64_t now = std::min<int64_t>(global->employee.getGraceNumByLevel(int(about->like_lv)), about->count);
    row.child<Label>("bar/txt_num")->setText(LANG("BAR_ACHIEVE_PROGRESS", {{"now", now}, {"max", about->count}}));
    // 3 of 12 gives 25. A goal of 0 counts as reached, which also avoids dividing by it.
    row.child<stage::Bar>("bar")->setPercent(about->count > 0 ? 100 * float(now) / float(about->count) : 100);
    const auto button = row.child<Button>("btn_get");
    button->setVisible(award.status() != claimed);
    row.child("get")->setVisible(award.status() == claimed);
    setTone(*button, award.status() == ready ? "go" : "off");
    button->setTitle(LANG("BAR_ACHIEVE_DES_", award.status() == ready ? 2 : 1));
    button->setEnabled(award.status() == ready);
    // A plain pointer, so that the button's own callback holds no Ref to the button.
    button->onTouch(app.commClickHandler([this, id = award.id(), button = button.get()] { claim(id, *button); }));
    // While the award is still open, a tap on the row explains why nothing can be claimed.
    if (award.status() != ready && award.status() != claimed) row.onTouch(app.commClickHandler([] { helper::pop::message(LANG("BAR_ACHIEVE_FIRST")); }));
  }

  void claim(int id, const Node& button) {
    // Taken now, because the reply that uses it comes later.
    from_ = button.worldCentre();
    hold_.send<LIKE_ACHIEVE_REWARD>([=](auto& request) { request.set_id(id); });
  }

  Ref<List> list_ = main_node->child<List>("window/list");
  Hold hold_{*this, {LIKE_ACHIEVE_REWARD}, {.level = true, .spinner = true}};
  Hold stale_{*this, {LIKE_ACHIEVE_REWARD}, LIKE_ACHIEVE_LIST};
  Point from_;  // the button that was tapped
};

}  // namespace

WINDOW(doors::graceAchieve, GraceAchieveLayer);
