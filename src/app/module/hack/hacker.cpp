// Attacks another company with one of the player's hackers.
#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/hack.h"
#include "app/global/player.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/hack/doors.h"
#include "app/module/hack/hack_window.h"
#include "app/net/commands/hack.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// The one type whose place shows an extra line of text, and whose record counts seconds() where
// the other types count value().
constexpr int slowdown = 3;

// Two tabs share this window: slots, the places that can be attacked, and log, the player's past
// attacks. ask() sends the request for a tab and the listeners draw the answer when it comes.
// plan_ says who is attacked and which hacker was picked. The picker replaces this window, so the
// choice comes back through the door in a new plan.
class Hacker final : public HackWindow {
 public:
  explicit Hacker(HackPlan plan) : HackWindow("HACK_TITLE_1", "HACK_ATTACK_NAME_"), plan_(std::move(plan)) {
    listen<HACK_INFO_LIST>([this](const HackInfoList& answer) {
      // An answer can arrive after the player has turned to the other tab; drawing it then would
      // put places into the log.
      if (tabs_.selected() != slots) return;
      // An empty list names no account, so it is taken as this company's. Otherwise the first
      // entry decides, and a list of another account is answered by asking again with the plan's
      // own id.
      const bool theirs = !answer.list_size() || answer.list(0).account_id() == plan_.account_id;
      theirs ? drawSlots(answer) : ask(slots);  // after a lost link the player's own list comes first
    });
    listen<HACK_RECORD_LIST>([this](const HackRecordList& answer) {
      if (tabs_.selected() == log) drawLog(answer);
    });
    listen<HACK_ATK>([this](const HackInfo& attack) {
      // The hacker is spent with the attack. With the list empty, the next drawSlots shows no
      // preview and onBtnStart does nothing.
      plan_.staff_list.clear();
      if (auto* place = slot(attack.type())) {
        begun(*place, LANG("HACK_ATTACKING"));
        showTime(*place, LANG("HACK_ATTACK_TIME"), attack.expire_time(), [this] { again(); });
      }
    });
  }

 private:
  void ask(int tab) override {
    if (tab == slots)
      app.net.send<HACK_INFO_LIST>([this](auto& request) { request.set_id(plan_.account_id); });
    else
      app.net.send<HACK_RECORD_LIST>();
  }
  void again() {
    // Given to the countdowns as what to do at their end. The tab is checked after the second's
    // wait, not before it, because the player may change tabs meanwhile.
    after(1, [this] {
      if (tabs_.selected() == slots) ask(slots);
    });
  }

  // ---- The places ----
  void drawSlots(const HackInfoList& answer) {
    clearSlots();
    for (const HackInfo& hack : answer.list()) {
      const int type = hack.type();
      if (!knows(type)) continue;
      Node& place = addSlot(type, LANG("HACK_TYPE_NAME_", type), LANG("HACK_TYPE_DES_", type), type == slowdown ? LANG("HACH_TYPE_DES_ADD_", type) : "");
      // An attacker outranks everything else, then the protection time decides. With buff_expire
      // 500 the place is still protected at server time 500 and open from 501.
      if (hack.from_id())
        showAttack(place, hack);
      else if (hack.buff_expire() < global->comm.server_time)
        showEmpty(place, [this, hack] { choose(hack); });
      else
        showProtected(place, hack);
      // The preview goes on top of the open or protected place that the hacker was picked for. A
      // place that somebody attacks gets none. Types count from 1 and prices from 0, so type 3
      // reads the third price at index 2.
      if (type == plan_.attack_type && !plan_.staff_list.empty() && !hack.from_id())
        showPreview(place,
                    {.who = plan_.staff_list[0],
                     .start = LANG("HACK_ATTACK_DES"),
                     .caption = LANG("HACK_ATTACK_TIME"),
                     .price = prices::hack.at(size_t(type) - 1),
                     .seconds = hackSeconds(plan_.staff_list[0])},
                    [this, type] { onBtnStart(type); });
    }
  }
  void showAttack(Node& place, const HackInfo& hack) {
    // Only the player's own attack shows which employee is at work; for an attack by others a
    // plain text stands there.
    if (hack.from_id() == global->player.account_id())
      showStaff(place, hack.employee_id());
    else
      setRich(*place.child<Label>("txt_attack"), LANG("HACK_IS_ATTACK"));
    showState(place, LANG("HACK_ATTACKING"));
    showTime(place, LANG("HACK_ATTACK_TIME"), hack.expire_time(), [this] { again(); });
  }
  void showProtected(Node& place, const HackInfo& hack) {
    place.child("img_protect")->setVisible(true);
    showState(place, LANG("HACK_ATTACHEND"));
    showTime(place, LANG("HACK_DEFEND_TME_END"), hack.buff_expire(), [this] { again(); });
  }

  void choose(const HackInfo& hack) {
    // The exact opposite of the test in drawSlots, so that both agree on the second in which the
    // protection ends.
    if (global->comm.server_time <= hack.buff_expire()) return helper::pop::message(LANG("HACK_CANNOT_ATTACK"));
    // Holds a copy of the plan and not the window, which is removed before the picker opens. The
    // door then opens a new window with the type and the hacker filled in; after an empty choice
    // that window has no preview.
    const auto closed = [plan = plan_, type = hack.type()](const Staff& picked, bool) mutable {
      plan.attack_type = type;
      plan.staff_list = picked;
      doors::hacker(plan);
    };
    removePopSelf();
    popUp<StaffPicker>(StaffChoice{.errand = StaffChoice::hack, .closed = closed});
  }
  void onBtnStart(int type) {
    // The first of the list is read below, so an empty list must end here.
    if (plan_.staff_list.empty()) return;
    HackAtkReq attack;
    attack.set_target_id(plan_.account_id);
    attack.set_type(type);
    attack.set_id_employee(plan_.staff_list[0].id());
    attack.set_revenge_id(plan_.is_revenge);
    // The request is complete before spend gets it and is captured by value, so sending needs
    // neither the window nor plan_ any more.
    const auto send = [attack] { app.net.send<HACK_ATK>([&](auto& request) { request = attack; }); };
    spend({{ITEM_MONEY, prices::hack.at(size_t(type) - 1)}}, send, {.lack = {.back = doors::hacker.back(plan_), .pop_layer = 2}});
  }

  // ---- What the player has done, the last first ----
  void drawLog(const HackRecordList& answer) {
    clearLog();
    // Read from the end, so a list of three is shown as 2, 1, 0. Entries that aren't attacks by
    // the player, or whose type isn't known, are passed over.
    for (int i = answer.list_size() - 1; i >= 0; --i) {
      const HackRecord& one = answer.list(i);
      if (!one.is_atk() || !knows(one.type())) continue;
      // The cost is looked up by type in the price table and not read from the record, so a change
      // of the table also changes what old records say.
      const auto cost = helper::mystring::grouped(prices::hack.at(size_t(one.type()) - 1));
      const std::string result = one.type() == slowdown
                                     ? LANG("HACK_RECORD_DES_T_2", {{"tb", 1}, {"cost", cost}, {"name", withoutTags(one.vs_name())}, {"num", one.seconds()}})
                                     : LANG("HACK_RECORD_DES2", {{"tb", 1},
                                                                 {"cost", cost},
                                                                 {"name", withoutTags(one.vs_name())},
                                                                 {"tag", pictureOf(one.type())},
                                                                 {"num", helper::mystring::grouped(one.value())}});
      addRecord(LANG("HACK_RECORD_ATTACK1", {{"name", withoutTags(one.vs_name())}, {"attack_name", LANG("HACK_TYPE_NAME_", one.type())}}), result);
    }
    logDone();
  }

  // Set by whoever opens the window. After that only the answer to an attack changes it, by
  // emptying staff_list.
  HackPlan plan_;
};
WINDOW(doors::hacker, Hacker);

}  // namespace
