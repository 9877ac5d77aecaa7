/*
 * Shows one person at a time out of a list, with a page below for the chosen tab. The list, the
 * position in it and the tab are the shared state: arrows move the position, tab buttons build a
 * new page, and show() redraws after either. Both, like closing, pass through leave(), which asks
 * first if the page holds something unsaved. Server answers swap in the new record and keep the
 * previous one, so that a new level or star can be compared with it. A page must exist before
 * show() runs.
 */
#include "app/module/staff/staff_detail.h"

#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/employee.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/go_to.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/staff/results.h"
#include "app/net/commands/staff.h"
#include "app/system/node_ext.h"
#include "stage/layout.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

namespace {

struct Tab {
  const char* button;
  // 0 leaves the tab open at any level.
  int feature;  // whose level opens it
  // 0 means that showRed() passes the tab over.
  int red;
  std::unique_ptr<StaffPage> (*page)(StaffDetail&);
};
// The order matters: a StaffCards::Tab is used as index into this array, and the button loop casts
// its index back to a Tab.
constexpr std::array tabs{Tab{"btn_deail", 0, red_type::card, profilePage}, Tab{"btn_train", feature::training, red_type::training, trainingPage},
                          Tab{"btn_further_study", feature::study, red_type::study, studyPage}, Tab{"btn_train_more", feature::training, 0, groupPage}};

}  // namespace

// The layout is put into the card's own place and taken out by the destructor, so the page's
// lifetime is also that of what is seen.
StaffPage::StaffPage(StaffDetail& card, std::string_view layout) : card_(card), layout_(loadLayout(layout, *card.place())) { translate(*layout_); }
StaffPage::~StaffPage() { layout_->remove(); }
// Asked afresh at each call, so a page follows the arrows by itself. Don't keep the reference
// across a change of person or record.
const EmployeeInfo& StaffPage::who() const { return *card_.info(); }

StaffDetail::StaffDetail(const StaffCards& choice)
    : PopupLayer("staff/Staff_detail", {.mask_closable = true, .pop_layer = pop_group::detail}), seated_(choice.seated), tab_(choice.tab) {
  // Ids that are no longer known are passed over. If nobody is left, or no ids were given, the
  // card goes through the whole staff.
  for (const int64_t id : choice.staff)
    if (const auto& who = global->employee.getEmployee(id)) staff_.push_back({who, {}});
  if (staff_.empty())
    for (const auto& who : global->employee.getEmployeeList()) staff_.push_back({who, {}});
  // The person may be given by either of two ids; if nobody matches, the first in the list is
  // shown.
  const auto shown = std::ranges::find_if(staff_, [&](const Entry& one) { return one.now->id() == choice.shown || one.now->employee_id() == choice.shown; });
  at_ = shown == staff_.end() ? 0 : size_t(shown - staff_.begin());
  back = doors::staffList.back(0);
  for (size_t i = 0; i < tabs.size(); ++i)
    window_->child(tabs[i].button)->onTouch(app.commClickHandler([this, i] { onTabClick(StaffCards::Tab(i)); }, ClientApp::each_tap));
  window_->child("img_left")->onTouch(app.commClickHandler([this] { turn(-1); }, ClientApp::each_tap));
  window_->child("img_right")->onTouch(app.commClickHandler([this] { turn(1); }, ClientApp::each_tap));
  // With nobody to show, no page is built, and onEnter() closes the card.
  if (!staff_.empty()) select(tab_);
  helper::action::panelComeIn(*main_node);

  listen<EMPLOYEE_CHANGE_NOTIFY>([this](const EmployeeInfo& who) { onEmployeeChangeResp(who.id()); });
  for (const auto change : {EMPLOYEE_CULTURE, EMPLOYEE_CULTURE_SAVE, EMPLOYEE_ENERGY_RECOVER})
    listenTo(change, [this](int, std::string_view body, int error) {
      if (EmployeeInfo who; readAnswer(who, body, error)) onEmployeeChangeResp(who.id());
    });
  listen<EMPLOYEE_LV_UP>([this](const EmployeeInfo& who) {
    // This has to run before before() is asked, because it is what sets the old record aside. For
    // a rise from level 4 to 5, the attributes passed on are then those of level 4.
    onEmployeeChangeResp(who.id());
    showLevelUp(who, before(who).attrs());
  });
  listen<EMPLOYEE_STAR_UP>([this](const EmployeeInfo& who) {
    onEmployeeChangeResp(who.id());
    showStarUp(who, before(who));
  });
  listen<EMPLOYEE_TRAIN>([](const auto& trained) {
    if (trained.id() < 1 || trained.id() > 6) return helper::pop::message(LANG("STAFF_TRAIN_HERO_SAY2"));  // he has learnt nothing
    // Id 3 with value 5 gives the tag <*777777773> and the text "<g>+5".
    helper::pop::message(fmt::format("<*77777777{}>", trained.id()) + LANG("STAFF_UP_TEX", trained.id(), {{"num1", fmt::format("<g>+{}", trained.value())}}));
  });
  listen<EMPLOYEE_TRAIN_MULTI>([this](const auto& trained) {
    // Taken while the card still has its list and position. Its own way back is then emptied, and
    // the result gets this one to return by.
    const Back again = reopen();
    back = {};
    removePopSelf();
    showGroupResult(trained, again);
  });
  listen<EMPLOYEE_DISMISS>([this](const EmployeeInfo& who) {
    const auto row = csv::employee(EmployeeManager::kindOf(who.employee_id()));
    helper::pop::message(LANG("STAFF_FIRE_SUCCEED", {{"num", helper::logic::getQualityRichTag(who.quality())}, {"text1", row->name}}));
    lookAgain();
  });
  afterLostLink([this] { lookAgain(); });
}

// A group that was sent off as the link broke may have been paid for: it isn't chosen any more.
void StaffDetail::askServer() {
  // Selecting the open tab again isn't idle: the page is destroyed and built anew, and its choice
  // goes with it.
  if (tab_ == StaffCards::group && lost()) select(tab_);
}

void StaffDetail::onEnter() {
  if (staff_.empty()) return removePopSelf();  // the last one has left meanwhile
  global->done("colleague.opened");
}

// ---- Who is shown ----

StaffDetail::Entry* StaffDetail::entry(int64_t id) {
  const auto found = std::ranges::find_if(staff_, [=](const Entry& one) { return one.now->id() == id; });
  return found == staff_.end() ? nullptr : &*found;
}

// What he was when the request went out, whoever is shown by now.
const EmployeeInfo& StaffDetail::before(const EmployeeInfo& now) {
  const auto* his = entry(now.id());
  // Somebody not on this card gets the record passed in; without an earlier change the current one
  // is returned, otherwise the one before it. The reference should be used before the next change.
  return !his ? now : his->before ? *his->before : *his->now;
}

Records<EmployeeInfo> StaffDetail::staff() const {
  Records<EmployeeInfo> all;
  for (const Entry& one : staff_) all.push_back(one.now);
  return all;
}

bool StaffDetail::seatedHere() const { return std::ranges::count(seated_, info()->id()); }

Back StaffDetail::reopen() const {
  std::vector<int64_t> ids;
  for (const Entry& one : staff_) ids.push_back(one.now->id());
  return doors::staffCard.back({ids, info()->id(), seated_, tab_});
}

void StaffDetail::turn(int way) {
  leave(LANG("STAFF_DEVELOP_QIE"), [this, way] {
    // Signed, so that a step left from 0 gives -1 and is clamped to 0 instead of wrapping round.
    // It is worked out after the question, against the list as it is by then.
    at_ = size_t(std::clamp(int(at_) + way, 0, int(staff_.size()) - 1));
    show();
  });
}

void StaffDetail::show() {
  const bool pages = tab_ != StaffCards::group;
  window_->child("spot")->setVisible(pages);
  window_->child("img_left")->setVisible(pages && at_ > 0);
  // With three people this arrow disappears at position 2.
  window_->child("img_right")->setVisible(pages && at_ + 1 < staff_.size());
  page_->show();
  showRed();
}

void StaffDetail::showRed() {
  for (const Tab& tab : tabs)
    if (tab.red)
      global->red.checkRed(window_->child(tab.button).get(), RedTypes::Employee, {.red_type = tab.red, .id = info()->employee_id()},
                           {.offset = {-11, -10}, .corner = 2});
}

// ---- Tabs ----

void StaffDetail::onTabClick(StaffCards::Tab tab) {
  if (tab == tab_) return;
  leave(LANG("STAFF_DEVELOP_QIE"), [this, tab] {
    // The level is looked at only once leave() has let go.
    if (const int feature = tabs[tab].feature; !feature || helper::logic::levelOpens(feature)) select(tab);
  });
}

void StaffDetail::select(StaffCards::Tab tab) {
  tab_ = tab;
  for (size_t i = 0; i < tabs.size(); ++i) window_->child<Button>(tabs[i].button)->setPressed(i == size_t(tab));
  // Reset first, as a plain assignment would build the new page while the old layout still sits in
  // the same place.
  page_.reset();
  page_ = tabs[tab].page(*this);
  page_->hear();
  show();
}

// What somebody has learnt and not kept is lost by leaving him.
void StaffDetail::leave(const std::string& question, std::function<void()> then) {
  if (!page_ || !page_->unsaved()) return then();
  helper::pop::goldconfirm({.title = LANG("STAFF_DEVELOP_SAVE"),
                            .text = question,
                            .sure = LANG("GOLD_CONFIRM_BTN2_NAME"),
                            .func =
                                [self = Weak<StaffDetail>(this), then = std::move(then)] {
                                  const auto card = self.lock();
                                  if (!card) return;
                                  card->page_->forget();
                                  then();
                                },
                            .hide = true});
}

void StaffDetail::onPopClose() {
  leave(LANG("STAFF_DEVELOP_EXIT"), [this] { removePopSelf(); });
}

// ---- What the server says ----

void StaffDetail::onEmployeeChangeResp(int64_t id) {
  const auto& now = global->employee.getEmployee(id);
  // Handles are compared, so a second notice with the same record leaves before as it was.
  // Otherwise a celebration would compare somebody with himself.
  if (auto* his = entry(id); his && his->now != now) his->before = std::exchange(his->now, now);
  if (!staff_.empty()) show();
}

// Who is still here, and what he is by now.
void StaffDetail::lookAgain() {
  // Kept by id because erasing shifts positions: when the first of three leaves, the one at 2 is
  // found again at 1.
  const int64_t shown = info()->id();
  std::erase_if(staff_, [](const Entry& one) { return !global->employee.getEmployee(one.now->id()); });
  if (staff_.empty()) return removePopSelf();
  // Follows the erasure, so that each lookup here finds somebody.
  for (Entry& one : staff_) one.now = global->employee.getEmployee(one.now->id());
  if (const auto* still = entry(shown)) at_ = size_t(still - staff_.data());
  // If the shown one has left, whoever moved up into his position is shown, or the last one if
  // there is nobody behind him.
  at_ = std::min(at_, staff_.size() - 1);
  show();
}

WINDOW(doors::staffCard, StaffDetail);

namespace {

// Straight to school, and from there to the card.
class StaffDevelop final : public StaffDetail {
 public:
  // Replaces the way to the staff list set by the base. cards itself is unaltered, so closing
  // leads to the tab that was first asked for.
  explicit StaffDevelop(StaffCards cards) : StaffDetail(atSchool(cards)) { back = doors::staffCard.back(cards); }

 private:
  static StaffCards atSchool(StaffCards cards) {
    cards.tab = StaffCards::study;
    return cards;
  }
};
WINDOW(doors::study, StaffDevelop);

}  // namespace
