// The company's own hackers stand guard; whoever has attacked it can be paid back.
#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/hack/doors.h"
#include "app/module/hack/hack_window.h"
#include "app/net/commands/hack.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

constexpr int slowdown = 3;

// ask() requests what the selected tab shows, and the listeners draw the answer only if that tab
// is still selected, as it may arrive late. Picking staff closes this window; the choice comes
// back as the plan of a new one.
class DefendLayer final : public HackWindow {
 public:
  explicit DefendLayer(GuardPlan plan) : HackWindow("HACK_DEFEND_TITLE", "HACK_CHANGE_NAME_"), plan_(std::move(plan)) {
    listen<HACK_DEF_LIST>([this](const HackDefInfoList& answer) {
      guards_ = answer;
      if (tabs_.selected() == slots) drawSlots();
    });
    listen<HACK_RECORD_LIST>([this](const HackRecordList& answer) {
      if (tabs_.selected() == log) drawLog(answer);
    });
    listen<HACK_DEF_SET>([this](const HackDefInfo& guard) {
      // Cleared first, so that a later drawSlots() doesn't offer the same start again.
      plan_ = {};
      keep(guard);
      // Null while the log is shown; the guard is then only kept for the next drawing.
      if (auto* place = slot(guard.type())) {
        begun(*place, LANG("HACK_DEFENDING"));
        showGuard(*place, guard, {});
      }
    });
    listen<HACK_DEF_CHANGE_NOTIFY>([this](const HackDefInfo& guard) {
      if (keep(guard) && tabs_.selected() == slots) drawSlots();
    });
  }

 private:
  void ask(int tab) override { app.net.send(tab == slots ? HACK_DEF_LIST : HACK_RECORD_LIST); }
  // Replaces the guard of the same type and never adds one. False means the list hasn't come yet
  // or lacks that type, so there is nothing to redraw.
  bool keep(const HackDefInfo& changed) {
    for (auto& guard : *guards_.mutable_list())
      if (guard.type() == changed.type()) {
        guard = changed;
        return true;
      }
    return false;
  }

  // ---- The places ----
  void drawSlots() {
    clearSlots();
    for (const HackDefInfo& guard : guards_.list()) {
      const int type = guard.type();
      // Has to come before the price is looked up: types 1 to 3 become indices 0 to 2, and at()
      // throws beyond the table.
      if (!knows(type)) continue;
      Node& place = addSlot(type, LANG("HACK_DEFEND_NAME_", type), LANG("HACK_DEFEND_TYPE_", type));
      if (!guard.id_employee()) {
        showEmpty(place, [this, type] { choose(type); });
      } else {
        // An employee who can't be found leaves the card out, but state and time are still shown.
        if (global->employee.getEmployee(guard.id_employee())) showStaff(place, guard.id_employee());
        showState(place, LANG("HACK_DEFENDING"));
        showGuard(place, guard, [] { helper::pop::message(LANG("HACK_DEFEND_DONE")); });
      }
      // Comes after showEmpty(), because showPreview() hides again what that has made visible. The
      // tap on the place stays, so somebody else can still be picked.
      if (type == plan_.attack_type && !plan_.staff_list.empty() && !guard.id_employee())
        showPreview(place,
                    {.who = plan_.staff_list[0],
                     .start = LANG("HACK_DEFEND_DES"),
                     .caption = LANG("HACK_DEFEND_TIME"),
                     .price = prices::hack_guard.at(size_t(type) - 1),
                     .seconds = prices::guard_seconds},
                    [this, type] { onBtnStart(type); });
    }
  }
  // The number shown is what is left: guard_blocks less the attacks counted in def_times().
  void showGuard(Node& place, const HackDefInfo& guard, std::function<void()> ended) {
    place.child("img_times")->setVisible(true);
    setRich(*place.child<Label>("img_times/txt"), LANG("HACK_DEFEND_TIMES", {{"now", prices::guard_blocks - int64_t(guard.def_times())}}));
    showTime(place, LANG("HACK_DEFEND_TIME"), guard.expire_time(), std::move(ended));
  }

  void choose(int type) {
    // Asked before the window closes; after removePopSelf() only type and locals are used. The
    // picker's callback likewise captures type and not this, since it runs when this window is
    // gone.
    const bool have = global->employee.isHaveHacker();
    removePopSelf();
    if (!have) return void(doors::noHacker(doors::defend.back({})));
    popUp<StaffPicker>(StaffChoice{.errand = StaffChoice::hack, .closed = [type](const Staff& picked, bool) { doors::defend({type, picked}); }});
  }
  void onBtnStart(int type) {
    // The plan may have been cleared by an answer since the button was drawn.
    if (plan_.staff_list.empty()) return;
    // Takes copies of type and id instead of this, so sending doesn't depend on the window or on
    // plan_ staying as it is.
    const auto send = [type, id = plan_.staff_list[0].id()] {
      app.net.send<HACK_DEF_SET>([&](auto& request) {
        request.set_id(id);
        request.set_value(type);
      });
    };
    // If money is lacking, the way back carries the plan, so the same preview appears again.
    spend({{ITEM_MONEY, prices::hack_guard.at(size_t(type) - 1)}}, send, {.lack = {.back = doors::defend.back(plan_), .pop_layer = 2}});
  }

  // ---- What others have done ----
  void drawLog(const HackRecordList& answer) {
    clearLog();
    for (const HackRecord& one : answer.list()) {
      // Leaves out the company's own attacks, and kinds this window has no texts for.
      if (one.is_atk() || !knows(one.type())) continue;
      // A slowdown is told as a rate and its seconds, the other kinds as an amount with the
      // picture of what was taken.
      const std::string result = one.type() == slowdown
                                     ? LANG("HACK_RECORD_DES_T", {{"rate", one.value()}, {"num", one.seconds()}})
                                     : LANG("HACK_RECORD_DES3", {{"tag", pictureOf(one.type())}, {"num", helper::mystring::grouped(one.value())}});
      Node& record = addRecord(LANG("HACK_RECORD_DES1", {{"name", withoutTags(one.vs_name())}, {"attack_name", LANG("HACK_TYPE_NAME_", one.type())}}), result);
      // Either this mark or the button below is visible, never both: a revenge that is taken can't
      // be started again.
      record.child("already")->setVisible(one.revenged() == 1);
      const auto revenge = record.child("img_attack");
      revenge->setVisible(one.revenged() != 1);
      revenge->onTouch(app.commClickHandler([this, id = one.vs_id()] {
        removePopSelf();
        doors::hacker({.account_id = id, .is_revenge = true});
      }));
    }
    logDone();
  }

  // Who is meant to guard which place, but not yet sent; without staff no preview is drawn.
  GuardPlan plan_;
  // The last list from the server, patched by keep(), so that a change can be drawn without asking
  // again.
  HackDefInfoList guards_;
};
WINDOW(doors::defend, DefendLayer);

}  // namespace
