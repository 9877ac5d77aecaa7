// The last page of an employee's card: several are trained in one ability at once.
#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/staff/staff_detail.h"
#include "app/module/staff/staff_sheet.h"
#include "app/net/commands/staff.h"
#include "app/system/calm.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Filter f stands for qualities[f - 1]: filter 1 lets quality 40 pass, filter 5 quality 0.
constexpr std::array qualities{40, 30, 20, 10, 0};  // of the first five filters
// The sixth filter has no entry in qualities, so passes() has to test for it before it reads the
// array.
constexpr int everybody = 6;

// One row of the list. The cell stays empty until the list has built it, so whoever draws on it
// must test it first.
struct Candidate {
  EmployeeManager::Employee who;
  bool is_chose = false;
  Ref<Node> cell = {};

  bool timesLeft() const { return who->train_times() < who->train_times_max(); }
  // Both are needed: a training left, and at least one ability below the maximum.
  bool learns() const { return timesLeft() && canLearn(0); }
  // In that ability, or, without one, in any.
  bool canLearn(int ability) const {
    // Abilities count from 1, the array from 0. With 0 the lowest value is compared, which is
    // below the maximum exactly when some ability still has room. If just the sixth has room,
    // canLearn(0) and canLearn(6) hold, and canLearn(1) does not.
    const auto has = abilities(who->attrs());
    return (ability ? has[size_t(ability) - 1] : std::ranges::min(has)) < float(who->attr_max());
  }
};

// Keeps a candidate for each of the card's staff, and two choices beside them: the ability to
// train and the filter tapped last. Taps change these, then end in initTrainMoreBtn(), which drops
// those who can't learn the ability and counts heads and price anew. trainMoreBtnClick() relies on
// that price, so whatever changes a choice has to call initTrainMoreBtn() afterwards.
class GroupPage final : public StaffPage {
 public:
  explicit GroupPage(StaffDetail& card) : StaffPage(card, "staff/trian_more_panel") {
    for (int filter = 1; filter <= everybody; ++filter)
      check(filter)->onTouch(app.commClickHandler([this, filter] { onQuailtyClick(filter); }, ClientApp::each_tap));
    for (int ability = 1; ability <= 6; ++ability)
      button(ability)->onTouch([this, ability](Node&, const Touch& touch) {
        if (touch.phase == Touch::ended) trainMoreProClick(ability);
      });
    layout_->child("btn_begin")->onTouch(app.commClickHandler([this] { trainMoreBtnClick(); }));
    showProject();
  }

  // Somebody changes at every hour. Whoever was chosen stays so, as long as he has something to learn.
  void show() override {
    // The old list is moved out and the new one built in the order of card_.staff(), so those who
    // left fall away by themselves.
    const auto before = std::exchange(train_staff_list_, {});
    for (const auto& who : card_.staff()) {
      const auto was = std::ranges::find(before, who->id(), [](const Candidate& one) { return one.who->id(); });
      // Found by id, a candidate keeps his choice and his cell; a newcomer starts unchosen and
      // without a cell.
      auto& one = train_staff_list_.emplace_back(was == before.end() ? Candidate{who} : *was);
      // Puts the new record in and compares it with the old one. For a newcomer both are the same,
      // so he is skipped here too and gets his portrait in fill().
      if (std::exchange(one.who, who) == who) continue;
      // A training may have used up his last time or filled his last ability; then the choice is
      // dropped, but nobody becomes chosen here.
      one.is_chose = one.is_chose && one.learns();
      if (one.cell) showPortrait(*one.cell->child("card"), *who);
    }
    if (before.size() != train_staff_list_.size()) fill();
    initTrainMoreBtn();
  }

 private:
  void fill() {
    // The cells come one after another, so each reads its candidate by index when its turn comes.
    // The tap handler keeps the index as well: show() rebuilds the vector, and a reference into it
    // would dangle.
    helper::component::fillInTurn(*layout_->child<List>("staff"), train_staff_list_.size(), 0.05f, [this](Node& cell, size_t i) {
      auto& one = train_staff_list_.at(i);
      one.cell = Ref<Node>(&cell);
      showPortrait(*cell.child("card"), *one.who);
      cell.child("select")->setVisible(one.is_chose);
      cell.onTouch(app.commClickHandler([this, i] { itemStaffClick(train_staff_list_.at(i)); }, ClientApp::each_tap));
    });
  }
  Ref<Button> check(int filter) { return layout_->child<Button>("qualities/quality_" + std::to_string(filter)); }
  Ref<Button> button(int ability) { return layout_->child<Button>("abilities/ability_" + std::to_string(ability)); }

  // ---- What ----
  void trainMoreProClick(int ability) {
    train_more_project_ = ability;
    showProject();
    // The last filter is applied again, because somebody dropped for the former ability may be
    // able to learn this one.
    onQuailtyRefresh();
  }
  void showProject() {
    for (int ability = 1; ability <= 6; ++ability) {
      const bool chosen = ability == train_more_project_;
      button(ability)->setPressed(chosen);
      setRich(*button(ability)->child<Label>("txt"), LANG("STAFF_TRAIN_STAFF_VALUE", ability, {{"num1", ""}, {"color", chosen ? "gb" : "bb"}}));
    }
  }

  // ---- Who: by quality, or one by one ----
  static bool passes(int filter, int64_t quality) { return filter == everybody || quality == qualities[size_t(filter) - 1]; }

  void onQuailtyClick(int filter) {
    const auto kindPasses = [=](const Candidate& one) { return passes(filter, csv::employee(EmployeeManager::kindOf(one.who->employee_id()))->quality); };
    // Refusals come before the boxes are touched, so a filter that can choose nobody keeps its
    // look.
    if (std::ranges::none_of(train_staff_list_, kindPasses)) return helper::pop::message(LANG("STAFF_TRAIN_MORE_NO_QUAILTY"));
    if (filter != everybody && std::ranges::none_of(train_staff_list_, [&](const Candidate& one) { return kindPasses(one) && one.learns(); }))
      return helper::pop::message(LANG("STAFF_TRAIN_MORE_QUAL_OVER"));
    // Read before the loop changes it. Tapping filter 2 turns over only its own box, while tapping
    // the sixth sets all six boxes to its own new state.
    const bool on = !check(filter)->pressed();
    for (int each = 1; each <= everybody; ++each)
      if (each == filter || filter == everybody) check(each)->setPressed(on);
    // The boxes and filter_ must be set before the refresh, which reads both.
    filter_ = filter;
    onQuailtyRefresh();
  }

  void onQuailtyRefresh() {
    // Those outside the filter, or without a training left, keep the choice they had. The chosen
    // ability is not looked at here; initTrainMoreBtn() sorts out those who are full in it.
    if (filter_)
      for (auto& one : train_staff_list_)
        if (one.timesLeft() && passes(filter_, one.who->quality())) one.is_chose = check(filter_)->pressed() && one.canLearn(0);
    initTrainMoreBtn();
  }

  void itemStaffClick(Candidate& one) {
    if (tappedTwice(*one.cell)) return;
    // The most particular reason is told first: full in the chosen ability, then full in every
    // one, then no training left. A tap that is refused leaves the choice as it was.
    if (train_more_project_ && !one.canLearn(train_more_project_))
      return helper::pop::message(LANG("STAFF_TRAIN_ONE_HAVE_MAX", {{"text", LANG("STAFF_TRAIN_MORE_END_TYPE", train_more_project_)}}));
    if (!one.canLearn(0)) return helper::pop::message(LANG("STAFF_TRAIN_SIX_HAVE_MAX"));
    if (!one.timesLeft()) return helper::pop::message(LANG("STAFF_TRAIN_TIMES_OVER"));
    one.is_chose = !one.is_chose;
    initTrainMoreBtn();
  }

  // ---- How many, and for how much ----
  void initTrainMoreBtn() {
    int count = 0;
    // Counted from zero each time rather than adjusted, so the price can't drift from the choices.
    price_ = 0;
    for (auto& one : train_staff_list_) {
      // This must come before the mark is drawn and the heads are counted, or somebody who can't
      // learn the ability would be shown and paid for.
      if (train_more_project_ && !one.canLearn(train_more_project_)) one.is_chose = false;
      if (one.cell) one.cell->child("select")->setVisible(one.is_chose);
      if (!one.is_chose) continue;
      ++count;
      // The price of one depends on how often he was trained already, so two chosen people may
      // cost different sums.
      price_ += EmployeeManager::trainingPrice(one.who->train_times());
    }
    setRich(*layout_->child<Label>("txt_chosen"), LANG("STAFF_TRAIN_MORE_HAVE_CHOSE", {{"num", count}}));
    const bool priced = count && train_more_project_;
    const auto need = layout_->child<Label>("btn_begin/need");
    // A price above the player's money turns red but does not gray the button; what is lacking is
    // left to spend().
    setRich(*need, (price_ <= global->player.money() ? "<*1>" : "<*1><r>") + helper::mystring::grouped(price_));
    need->setVisible(priced);
    gray(*layout_->child("btn_begin"), !priced);
  }

  void trainMoreBtnClick() {
    // The button is gray without people or an ability, yet both are tested again here, each with a
    // message of its own.
    std::vector<int64_t> ids;
    for (const auto& one : train_staff_list_)
      if (one.is_chose) ids.push_back(one.who->id());
    if (ids.empty()) return helper::pop::message(LANG("STAFF_TRAIN_MORE_CHOSE_STAFF"));
    if (!train_more_project_) return helper::pop::message(LANG("STAFF_TRAIN_NO_TRAINTYPE"));
    // The command takes one flat array with the ability in front: ability 3 for employees 11 and
    // 12 goes out as 3, 11, 12.
    ids.insert(ids.begin(), train_more_project_);
    // The ids are copied into the callback, so later taps or a rebuilt list don't change what is
    // sent.
    spend({{ITEM_MONEY, price_}},
          [ids] { app.net.send<EMPLOYEE_TRAIN_MULTI>([&](auto& request) { request.mutable_array()->Assign(ids.begin(), ids.end()); }); },
          {.lack = {.back = card_.reopen(), .pop_layer = 2}});
  }

  std::vector<Candidate> train_staff_list_;
  int train_more_project_ = 0, filter_ = 0;  // the ability, and the filter that was tapped last; 0: none
  // The sum for those chosen, as initTrainMoreBtn() left it.
  int64_t price_ = 0;
};

}  // namespace

std::unique_ptr<StaffPage> groupPage(StaffDetail& card) { return std::make_unique<GroupPage>(card); }
