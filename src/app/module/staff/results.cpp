/*
 * Shows what training or a rise has brought: one window for a new level, one for a new star or
 * quality, and one for a group. The first two share Celebration, which writes the gains but leaves
 * their sheet transparent; each subclass fades it in at the end of its own show. That show is a
 * row of delayed steps started in the constructor, which read who_ because the arguments may be
 * gone by then. The three functions at the end open the windows.
 */
#include "app/module/staff/results.h"

#include <algorithm>
#include <array>
#include <utility>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_star.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/ground.h"
#include "app/helper/icons.h"
#include "app/helper/music.h"
#include "app/helper/quality.h"
#include "stage/bars.h"
#include "stage/layout.h"
#include "stage/list.h"
#include "stage/scene.h"
#include "stage/track.h"

using namespace stage;
using LogicMsg_pb::Attributes, LogicMsg_pb::EmployeeInfo;

namespace {

// The kind is worked out from the employee's own id and must have a row in the table, since the
// result is used without a test.
const csv::Employee& rowOf(const EmployeeInfo& who) { return *csv::employee(EmployeeManager::kindOf(who.employee_id())); }
std::string coloured(const EmployeeInfo& who) { return helper::logic::getQualityRichTag(who.quality(), true) + std::string(rowOf(who).name); }

// Bright ground, the gains of each ability on a sheet of their own, and a tap anywhere to go on.
class Celebration : public PopupLayer {
 protected:
  Celebration(const EmployeeInfo& now, const Attributes& before) : PopupLayer("staff/StarUpLayer", {.mask_closable = true, .pop_layer = 2}), who_(now) {
    // Both arrays follow the same order, and index 0 belongs to "row_1". An ability that went from
    // 12 to 15 shows 12 and +3; one that hasn't grown gets an empty gain, which clears the
    // layout's text.
    const auto has = abilities(now.attrs()), had = abilities(before);
    for (size_t i = 0; i < has.size(); ++i) {
      const std::string n = std::to_string(i + 1), row = "row_" + n + "/";
      setRich(*detail_->child<Label>(row + "tex_" + n), LANG("STAFF_UP_TEX", int(i) + 1, {{"num1", double(had[i])}}));
      setRich(*detail_->child<Label>(row + "add" + n), has[i] > had[i] ? fmt::format("<g>+{:g}", has[i] - had[i]) : "");
    }
    detail_->setOpacity(0);
    ground();
  }
  void onPopClose() override { remove(); }
  void layoutRevise() override { ground(); }
  void ground() { helper::logic::celebrate(*main_node->child<Sprite>("img_bg")); }

  void showStars(Node& staff, int last_new = 0) {
    for (int i = 1; i <= 5; ++i) {
      // The visible stars are centred, 42 apart: three stand at -42, 0 and 42 from the middle, two
      // at -21 and 21. A last_new of 0 matches none, so nothing bounces.
      const auto star = staff.child("star_" + std::to_string(i));
      star->setVisible(i <= who_.star());
      star->setPosition(staff.size().w / 2 + (float(i) - float(who_.star() + 1) / 2) * 42, star->position().y);
      if (i == last_new) helper::action::bigToSmall(*star);
    }
  }

  EmployeeInfo who_;
  Ref<Node> detail_ = main_node->child("img_detail"), staff_ = main_node->child("panel_staff");
};

class StaffLevelUpSuccess final : public Celebration {
 public:
  StaffLevelUpSuccess(const EmployeeInfo& now, const Attributes& before) : Celebration(now, before) {
    // 56 / 60, about 0.93 seconds. The name, the stars and the gains wait for that long while the
    // track "up" plays.
    constexpr float card_turned = 2 * 28 / 60.f;
    helper::music::playSound("star_gained");
    main_node->child<Label>("title_bg/name_lv_up")->setText(LANG("STAFF_LEVEL_UP_POP_TITLE"));
    const auto card = loadLayout("staff/yuangongchengjiParent", *staff_->child("card"));
    card->child<Sprite>("kapai_panel/kapai")->setPicture("#quality/card_" + std::to_string(now.quality()));
    card->child<Sprite>("xjs_panel/xjs")->setPicture(helper::logic::getStaffPath(rowOf(now).head));
    card->child<Label>("num_panel/num")->setText(std::to_string(now.level()));
    playTrack(*card, "up");
    // These would otherwise show beside the turning card. The name and the stars come back in the
    // step below; "process" and "man" stay hidden.
    for (const char* later : {"name", "process", "man"}) staff_->child(later)->setVisible(false);
    for (int i = 1; i <= 5; ++i) staff_->child("star_" + std::to_string(i))->setVisible(false);
    after(card_turned, [this] {
      const auto name = staff_->child<Label>("name");
      setRich(*name, coloured(who_));
      name->setVisible(true);
      name->setOpacity(0);
      name->run(fadeIn(2));
      showStars(*staff_);
      detail_->run(fadeIn(1));
    });
  }
};

class StaffUpSuccess final : public Celebration {
 public:
  StaffUpSuccess(const EmployeeInfo& now, const EmployeeInfo& before) : Celebration(now, before.attrs()) {
    // A higher quality decides the title; without one the rise counts as a star.
    const bool promoted = before.quality() < now.quality();
    main_node->child<Label>("title_bg/name_lv_up")->setText(LANG(promoted ? "STAFF_QUAILTY_UP_POP_TITLE" : "STAFF_STAR_UP_POP_TITLE"));
    staff_->child("name")->setVisible(false);
    for (int i = 1; i <= 5; ++i) staff_->child("star_" + std::to_string(i))->setVisible(false);
    spendPieces();
    const auto man = staff_->child("man");
    const auto figure = helper::armature::createByName(rowOf(now).action);
    figure->play("front_stand");
    figure->setScale(figure->scale().y * 4);
    figure->setPosition(man->size().w / 2, 0);
    man->add(figure);
    man->run(wait(0.5f).then(fadeTo(60, 0.5f)).then(wait(0.1f)).then(fadeIn(0.3f)));
    // The steps hang together by their times. At 0.5 the light bursts while the figure dims, at
    // 1.3 the name and stars appear as he brightens again, at 1.8 he moves aside for 0.8 seconds,
    // and at 2.6, when he has arrived, the gains fade in. A change to one time has to be carried
    // through the others.
    after(0.5f, [this] { helper::component::addAnimation(*staff_, "staff_level", removeSelf(), {}, 5)->setScale(2); });
    after(1.3f, [this] { changeLyaer(); });
    // Both start in the middle; where they belong was stored in aside_ before this.
    for (auto& [node, place] : aside_) node->setPosition(view().centre());
    after(1.8f, [this] {
      for (auto& [node, place] : aside_) node->run(moveTo(place, 0.8f).ease(sineInOut).tagged(moves));
    });
    after(2.6f, [this] { detail_->run(fadeIn(0.5f)); });
  }

 private:
  // A running move would end at the old place, so it is stopped. The new place is stored as well,
  // because the step at 1.8 seconds may still be to come and reads it then.
  void layoutRevise() override {  // the turn has put him where he ends
    for (auto& [node, place] : aside_) {
      node->stop(moves);
      place = node->position();
    }
    ground();
  }

  void spendPieces() {
    // The cost is looked up by the star and quality that he has now. Without a row, or with no
    // pieces to pay, the bar stays hidden.
    const auto cost = csv::employee_star(EmployeeManager::kindOf(who_.employee_id()), who_.star(), who_.quality());
    const auto group = staff_->child("process");
    group->setVisible(cost && cost->piece_count > 0);
    if (!group->visible()) return;
    helper::action::changePercent(*group->child<Bar>("bar"), 100, 0, 0.5f);
    const auto count = group->child<Label>("bar/txt_num");
    // Counts down in step with the bar: of 40 pieces, 30 are left when a quarter of the time has
    // passed. The number is copied, as the row's handle ends with this method.
    count->run(tween(0.5f, [most = cost->piece_count](Node& node, float part) {
      static_cast<Label&>(node).setText(fmt::format("{}/{}", int64_t(float(most) * (1 - part)), most));
    }));
  }

  void changeLyaer() {
    staff_->child("process")->setVisible(false);
    const auto name = staff_->child<Label>("name");
    name->setVisible(true);
    setRich(*name, coloured(who_));
    showStars(*staff_, who_.star());
    const auto confetti = make<Particles>("confetti");
    confetti->setPosition(staff_->centre());
    staff_->add(confetti, 6);
  }

  // He and his light make room for what he has gained.
  static constexpr int moves = 1;
  // The places are read here, before the constructor's body moves both nodes to the middle. staff_
  // belongs to the base class and is therefore ready.
  std::array<std::pair<Ref<Node>, Point>, 2> aside_{std::pair{staff_, staff_->position()}, {main_node->child("glow"), main_node->child("glow")->position()}};
};

class TrainMoreEnd final : public PopupLayer {
 public:
  TrainMoreEnd(const LogicMsg_pb::TrainMultiResp& trained, const Back& again) : PopupLayer("staff/TrainMoreEnd", {.mask_closable = true}) {
    back = again;
    const auto text = [&](std::string_view name, std::string_view words) { setRich(*main_node->child<Label>("window/" + std::string(name)), words); };
    constexpr std::array icons{"book", "paint", "note", "bulb", "target", "chip"};
    // Six abilities and six icons: 0 becomes 1 and 9 becomes 6, so the index below stays within
    // the array.
    const int ability = std::clamp(trained.attr_type(), 1, 6);
    text("txt_tip", LANG("STAFF_TRAIN_MORE_END_TIP1", {{"num", trained.rows().array_size()}}));
    text("txt_type", LANG("STAFF_TRAIN_MORE_END_TYPE", ability));
    main_node->child<Sprite>("window/img_type")->setPicture("#ui/" + std::string(icons[size_t(ability) - 1]));
    // The rows appear one after another, so the answer is copied for those still to be made.
    helper::component::fillInTurn(*main_node->child<List>("window/list"), size_t(trained.rows().array_size()), 0.05f, [trained, ability](Node& row, size_t i) {
      const auto& gain = trained.rows().array(int(i));
      const auto& who = global->employee.getEmployee(gain.id());
      // Somebody who is no longer in the company leaves his row as the layout has it.
      if (!who) return;
      row.child<Sprite>("img")->setPicture("#avator/" + std::string(rowOf(*who).avator));
      setRich(*row.child<Label>("name"), coloured(*who));
      // The employee's record has to include the gain already, for the old value is worked back
      // from it: 57 with a gain of 4 shows 53 and +4.
      const double now = abilities(who->attrs())[size_t(ability) - 1];
      setRich(*row.child<Label>("value"), fmt::format("<bb>{:g} <g>+{}", now - double(gain.value()), gain.value()));
    });
    helper::action::panelComeIn(*main_node);
    helper::music::playSound("staff_trained");
  }
};

}  // namespace

void showLevelUp(const EmployeeInfo& now, const Attributes& before) { popUp<StaffLevelUpSuccess>(now, before); }
void showStarUp(const EmployeeInfo& now, const EmployeeInfo& before) { popUp<StaffUpSuccess>(now, before); }
void showGroupResult(const LogicMsg_pb::TrainMultiResp& trained, const Back& back) { popUp<TrainMoreEnd>(trained, back); }
