/*
 * Lets the player choose the leads and share out the talent points for a stage, on top of a
 * StageTeam copied from the caller. leads_ holds the choice while the window is up, and everything
 * handed back is read from it. A tap on the pay button passes the choice to team_.begin and leaves
 * the window open; it is PASS_START that closes it, through onPopClose, so team_.chosen gets the
 * choice on that way too.
 */
#include "app/app.h"
#include "app/component/leads.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/pass.h"
#include "app/csv/tables/pass_detail_4.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/module/gamecontest/stage_team.h"
#include "app/net/commands/gamecontest.h"

using namespace stage;

namespace {

class GameCarnivalParam final : public PopupLayer {
 public:
  explicit GameCarnivalParam(const StageTeam& team) : PopupLayer("studio/StudioDistribution", {.mask_closable = true, .pop_layer = 4}), team_(team) {
    window_->child("btn_begin")->setVisible(false);
    const auto begin = window_->child("btn_pay");
    begin->setVisible(true);
    begin->setName("StudioBeginYanFa");
    begin->onTouch(app.commClickHandler([this] { team_.begin(leads_.ids(), points()); }));
    setRich(*begin->child<Label>("need"), "<*1>" + helper::mystring::grouped(detail_->cost));
    window_->child<Label>("title")->setText(title());
    for (const char* copies : {"chose_develop_num", "chose_num_bg"}) window_->child(copies)->setVisible(false);
    helper::action::panelScaleIn(*main_node, team_.call.start_pos);
    listen<PASS_START>([this](const auto&) { onPopClose(); }, quietly);  // the stage tells of a refusal
  }

 private:
  std::string title() const {
    return std::string(csv::game_subject(detail_->game_subject)->name) + " / " + std::string(csv::game_type(detail_->game_type)->name) + " / " +
           LANG("STUDIO_WORK_GUI_NAME", int(detail_->scope)) + LANG("STUDIO_WORK_GUI_NAME_ADD");
  }
  Leads::Start start() const {
    // The picked leads go in by id, and find looks each id up in global->employee when it is
    // needed.
    Leads::Start now{
        .talent = int(global->player.flag_dev_point()), .points = team_.points, .find = [](int64_t id) { return global->employee.getEmployee(id); }};
    for (const auto& who : team_.call.picked) now.ids.push_back(who.id());
    return now;
  }
  std::vector<int> points() const { return {leads_.points().begin(), leads_.points().end()}; }
  void onPopClose() override {
    // The choice is read out of leads_, a member of this window, so this comes before the window
    // removes itself.
    team_.chosen(leads_.ids(), points());
    removePopSelf();
  }

  // The order of these members counts, since they are initialised from top to bottom: detail_
  // reads team_, and leads_ takes window_ and calls start(), which reads team_ again.
  const StageTeam team_;
  const csv::Row<csv::PassDetail4> detail_ = csv::pass_detail_4(csv::pass(team_.call.info.pass_id())->detail_id);
  const Ref<Node> window_ = main_node->child("img_bg");
  Leads leads_{*window_, start()};
};
WINDOW(doors::stageTeam, GameCarnivalParam);

}  // namespace
