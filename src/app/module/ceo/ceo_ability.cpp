// The founder's talents: each rises for aptitude, and all of it comes back for a pill of regret.

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/ceo_attr.h"
#include "app/global/ceo.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/module/ceo/doors.h"
#include "app/net/commands/ceo.h"
#include "app/net/commands/unopened.h"
#include "stage/list.h"

using namespace stage;

namespace {

// What is on show is read from global by redraw(), so a founder that comes with a reply has to be
// stored there before it is called. The rows are built anew each time.
class CeoAbility final : public PopupLayer {
 public:
  explicit CeoAbility(Back from) : PopupLayer("ceo/CeoAbility", {.mask_closable = true}) {
    back = std::move(from);
    window_->child("btn_reset")->onTouch(app.commClickHandler([this] { reset(); }));
    redraw();
    helper::action::panelComeIn(*main_node);
    listen<CEO_TALENT_LV_UP>([this](const auto& founder) {
      global->ceo.ChangeCeoInfor(founder);
      redraw();
    });
    listen<CEO_TALENT_RESET>([this](auto&) { redraw(); });
    afterLostLink([this] { redraw(); });
  }

 private:
  // Goes by how often the talents were reset before. The label and reset() both ask here, so they
  // name the same price.
  static int price() { return prices::forgetTalents(global->player.flag_ceo_talent_reset_times()); }

  void redraw() {
    setRich(*window_->child<Label>("price_1"), LANG("CEO_ABILITY_PRICE1", {{"num", global->player.flag_aptitude_cost()}}));
    setRich(*window_->child<Label>("price_2"), LANG("CEO_ABILITY_PRICE2", {{"num", global->player.flag_aptitude()}}));
    setRich(*window_->child<Label>("btn_reset/price"), fmt::format("<*{}>{}", ITEM_REGRET, price()));
    window_->child<Button>("btn_reset")->setEnabled(global->player.flag_aptitude_cost() > 0);
    // A copy, which the row callback holds as well: a row filled later doesn't depend on a list
    // that a reply has since replaced.
    const auto talents = global->ceo.getCeoInfor().talents();
    const auto list = window_->child<List>("img_list");
    list->removeItems();
    helper::component::fillInTurn(*list, size_t(talents.list_size()), 0.1f, [this, talents](Node& row, size_t i) { showTalent(row, talents.list(int(i))); });
  }

  void showTalent(Node& row, const LogicMsg_pb::CeoTalentInfo& talent) {
    const auto about = csv::ceo_attr(talent.talent_id());
    const bool locked = about->unlock_lv > global->player.level(), highest = talent.lv() >= about->lv_max;
    row.child<Sprite>("img_icon")->setPicture("#ceo_genius/" + std::string(about->icon));
    setRich(*row.child<Label>("title"), LANG("CEO_ABILITY_NAME", {{"txt", about->name}, {"num", talent.lv()}}));
    // The format drops idle zeros: 2.50 becomes 2.5%, 3.0 becomes 3%.
    setRich(*row.child<Label>("content"), std::string(about->desc) + fmt::format("{:g}%", talent.value()));
    // The price of the next level: cost_value at level 1, and cost_up more for each level above
    // it. With 10 and 5, a talent at level 3 asks for 10 + 2 * 5 = 20.
    setRich(*row.child<Label>("img_btn/price"), fmt::format("<*99995>{}", about->cost_value + (int64_t(talent.lv()) - 1) * about->cost_up));
    // The button and the words take turns; where a talent is both locked and at its highest, the
    // words speak of the highest level.
    row.child("img_btn")->setVisible(!locked && !highest);
    row.child("need_lv")->setVisible(locked || highest);
    setRich(*row.child<Label>("need_lv"), highest ? LANG("HIGHEST_LEVEL") : LANG("CEO_NEED", {{"level", about->unlock_lv}}));
    // A locked row has no button, so the whole row takes the tap and names the level that is
    // needed. The level is compared again on the tap, as it may have risen since the row was
    // drawn.
    const auto tapped = app.tintClickHandler([id = talent.talent_id(), need = about->unlock_lv] {
      if (need > global->player.level()) return helper::pop::message(LANG("CEO_TIP", {{"level", need}}));
      app.net.send<CEO_TALENT_LV_UP>([=](auto& request) { request.set_id(id); });
    });
    (locked ? Ref<Node>(&row) : row.child("img_btn"))->onTouch(tapped);
  }

  void reset() {
    // If there are too few pills, the way back leads to this window, which then has none of its
    // own.
    spend({{ITEM_REGRET, price()}}, [] { app.net.send<CEO_TALENT_RESET>(); }, {.lack = {.back = doors::founderTalents.back({}), .pop_layer = 2}});
  }

  Ref<Node> window_ = main_node->child("img_skill");
};
WINDOW(doors::founderTalents, CeoAbility);

}  // namespace
