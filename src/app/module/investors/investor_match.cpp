// The investors' contest: the company's place, three rivals, and the three of the staff who are sent to win over the investors.
#include <array>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/staff_picker.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/go_to.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/investors/company.h"
#include "app/module/investors/doors.h"
#include "app/net/commands/investors.h"
#include "app/net/commands/player.h"
#include "proto/logic.pb.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Buttons send requests and the listeners redraw from the answers. team_ is filled by
// ARENA_LIST_GET and changed ahead of the server only by a drop; place_ is what showPlace last
// showed. Choosing staff removes this window, and the picker's answer opens a new one, which asks
// the server for the team again.
class InvestorMatch final : public PopupLayer {
 public:
  InvestorMatch() : PopupLayer("investors/InvestorMatch", {.mask_closable = true}) {
    const auto on = [this](std::string_view name, auto what) { window_->child(name)->onTouch(app.commClickHandler(what)); };
    on("staff_bg/btn", [this] { pickTeam(); });
    on("my_bg/change_btn", [] { app.net.send<ARENA_REFRESH>(); });
    on("my_bg/add", [] { buyFight(); });
    on("my_bg/reward", [this] { hold_.send<COMM_COUNT_NOTIFY_GET>([](auto& request) { request.set_id(COUNT_NOTIFY_TYPE_ARENA); }); });
    on("my_btn", [] { doors::investorRecord(); });
    on("top", [] { doors::investorTop(); });
    on("shop", [this] { goShopping(); });
    on("rule", [] { helper::pop::rule({.title = LANG("INVESTORS_MATCH_TITLE"), .content = LANG("INVESTORS_MATCH_RULE"), .table = Rule::arena}); });
    for (int i = 1; i <= 3; ++i) window_->child("icon" + std::to_string(i))->setVisible(false);  // until the rivals are known
    showPlace();
    showReward();
    showTeam();
    helper::action::panelComeIn(*main_node);

    listen<ARENA_LIST_GET>([this](const Base_pb::Int64Array& team) {
      // The answer holds ids by place. If it is shorter than the team, the places that are left
      // get id 0, so nobody from an earlier answer stays there.
      for (size_t i = 0; i < team_.size(); ++i) team_[i] = global->employee.getEmployee(int(i) < team.array_size() ? team.array(int(i)) : 0);
      showTeam();
    });
    // The new team is fetched again rather than taken for granted, so team_ ends up as the server
    // has it.
    listen<ARENA_LIST_SET>([](const auto&) { app.net.send<ARENA_LIST_GET>(); }, [this] { seats_.letGo(); });
    listen<ARENA_REFRESH>([this](const ArenaPlayerInfoList& rivals) { showRivals(rivals); });
    listen<ARENA_CHALLENGE>([this](const ArenaChallengeResult& fight) {
      // Opened before showPlace runs, as place_ still holds the rank from before the fight. Were
      // it refreshed first, the fight would compare the new rank with itself and show no rise.
      doors::investorFight(fight, place_);
      after(1, [this] {
        showPlace();
        app.net.send<ARENA_REFRESH>();
      });
    });
    listen<ARENA_TIMES_BUY>([this](const auto&) { showPlace(); }, quietly);
    listen<COMM_COUNT_NOTIFY_GET>([this](const CommCountNotifyInfoList& settled) {
      window_->child("my_bg/reward")->setVisible(false);
      // The list may be empty, and then the button just disappears. Otherwise its first entry is
      // shown.
      if (settled.list_size()) doors::investorReward(settled.list(0));
    });
    listen<PLAYER_FLAG_CHANGE_NOTIFY>([this](const auto&) { showReward(); });
    afterLostLink([this] {
      showPlace();
      showReward();
    });
  }

 private:
  // The first answer fills the three seats, the second the cards of the rivals.
  void askServer() override {
    app.net.send<ARENA_LIST_GET>();
    app.net.send<ARENA_REFRESH>();
  }
  void onEnter() override { global->done("investors.opened"); }

  // ---- The company ----
  void showPlace() {
    // Keeps the rank as well as showing it, for the next fight. At 0 or below there is none, and
    // noTop takes the place of the number.
    place_ = global->player.arena_rank();
    const auto number = window_->child<Label>("my_bg/num");
    number->setText(helper::mystring::grouped(place_));
    number->setVisible(place_ > 0);
    window_->child("my_bg/noTop")->setVisible(place_ <= 0);
    setRich(*window_->child<Label>("my_bg/today_times"), LANG("INVESTORS_MATCH_TODAY_TIME", {{"num", global->player.flag_arena_times()}}));
  }
  void showReward() {
    const auto reward = window_->child("my_bg/reward");
    reward->setVisible(global->player.flag_arnea_reward_red() == 1);
    global->red.checkRed(reward.get(), RedTypes::Investor, {}, {.offset = {-12, -12}, .corner = 2});
  }

  static void buyFight() {
    const auto& player = global->player;
    // The limit comes first, so that nobody is asked to confirm or to find points for a fight he
    // can't buy.
    if (player.flag_arena_buy_times() >= player.flag_arena_buy_times_max()) return helper::pop::message(LANG("INVESTORS_MATCH_BUY_TIMES_OVER"));
    const int fee = player.flag_arena_buy_times_fee();
    const auto send = [] { app.net.send<ARENA_TIMES_BUY>(); };
    // Without enough points there is nothing to confirm, so spend gets the case at once, with the
    // way back to this window. With enough, the question comes first, and a yes sends the request.
    if (!missing({{ITEM_POINT, fee}}).empty()) return void(spend({{ITEM_POINT, fee}}, send, {.lack = {.back = doors::investorMatch.back(), .pop_layer = 2}}));
    helper::pop::goldconfirm({.title = LANG("INVESTORS_MATCH_BUY_TIMES_TITLE"),
                              .text = LANG("INVESTORS_MATCH_BUY_TEXT", {{"num", fee}}),
                              .sure = LANG("GOLD_CONFIRM_BTN2_NAME"),
                              .func = send,
                              .hide = true});
  }

  void goShopping() {
    if (!helper::logic::levelOpens(feature::shops)) return;
    // Set while the window still exists; the shop isn't opened by a call of its own here.
    back = doors::investorShop.back();
    removePopSelf();
  }

  // ---- The rivals ----
  void showRivals(const ArenaPlayerInfoList& rivals) {
    for (int i = 0; i < rivals.list_size(); ++i) {
      const auto card = window_->find("icon" + std::to_string(i + 1));
      // The layout decides how many rivals can be shown, and entries beyond its cards are left
      // out.
      if (!card) return;
      card->setVisible(true);
      const auto& rival = rivals.list(i);
      // Copied out, because the touch handlers run long after the answer has gone.
      const int64_t id = rival.account_id();
      showHead(*card->child("head"), rival);
      card->child("head")->onTouch(app.tintClickHandler([id] { doors::investorSee(id); }));
      setRich(*card->child<Label>("company_name"), "<bb>" + withoutTags(rival.name()));
      card->child<Label>("num")->setText(helper::mystring::grouped(rival.rank()));
      card->child("btn")->onTouch(app.commClickHandler([this, id] { challenge(id); }));
    }
  }

  void challenge(int64_t rival) {
    if (global->player.flag_arena_times() < 1) return helper::pop::message(LANG("INVESTORS_MATCH_TIMES_OVER"));
    // One of the three is enough. An incomplete team may fight, an empty one is stopped here
    // before anything is sent.
    if (std::ranges::none_of(team_, [](const auto& who) { return bool(who); })) return helper::pop::message(LANG("INVESTORS_MATCH_CHOSE_EMPLOYEE"));
    app.net.send<ARENA_CHALLENGE>([rival](auto& request) { request.set_id(rival); });
  }

  // ---- The team ----
  Ref<Node> seat(size_t at) { return places_->child("staff_" + std::to_string(at + 1)); }

  void showTeam() {
    // An answer from the server can arrive in the middle of a drag. The carried copy goes first,
    // as the card it was made from is about to be cleared.
    putDown();
    for (size_t at = 0; at < team_.size(); ++at) {
      const auto place = seat(at);
      place->clear();
      place->setTouchable(bool(team_[at]));
      if (!team_[at]) continue;
      const auto card = helper::component::createStaffIcon(team_[at]->employee_id(), {.scale = 0.74f});
      card->setName("staff");
      // The touch has to reach the place beneath, which carries the drag handler.
      card->setTouchable(false);
      card->setPosition(place->centre());
      place->add(card);
      helper::layout::stayInMiddle(*card);
      place->onTouch([this, at](Node&, const Touch& touch) { drag(at, touch); });
    }
  }

  void drag(size_t from, const Touch& touch) {
    // Looked up at each touch and not kept, since showTeam may have built a new card since the
    // last one. It can also be missing.
    const auto card = seat(from)->find("staff");
    if (touch.phase == Touch::began && card) {
      // A copy hangs from the window above the seats and follows the finger, while the real card
      // stays hidden in its seat.
      carried_ = card->clone();
      carried_->setName("img_staff");
      carried_->setPosition(window_->toLocal(card->worldCentre()));
      window_->add(carried_, 10);
      card->setVisible(false);
    } else if (touch.phase == Touch::moved && carried_) {
      carried_->setPosition(window_->toLocal(touch.at));
    } else if (touch.phase != Touch::moved && carried_) {
      putDown();
      // Shown again even if the touch was broken off; then nothing is dropped and the team stays
      // as it was.
      if (card) card->setVisible(true);
      // Turned into the coordinates of places_, in which drop compares it with the boxes of the
      // seats.
      if (touch.phase == Touch::ended || touch.lifted) drop(from, places_->toLocal(touch.at));
    }
  }
  void putDown() {
    if (carried_) carried_->remove();
    // Empty means that no drag is going on, and drag then ignores moves and releases until a new
    // one begins.
    carried_ = {};
  }

  // Whoever stands there changes places with him.
  void drop(size_t from, Point at) {
    for (size_t to = 0; to < team_.size(); ++to) {
      const Rect box = seat(to)->box();
      // Only a point inside the box counts, not one on its edge: with x 100 and width 80, 100 and
      // 180 miss. Outside all seats the team is left alone.
      if (at.x <= box.x || at.x >= box.x + box.w || at.y <= box.y || at.y >= box.y + box.h) continue;
      std::swap(team_[from], team_[to]);
      // Shows the swap at once, without waiting for the server.
      showTeam();
      seats_.send<ARENA_LIST_SET>([this](Base_pb::Int64Array& team) {
        // An empty place is sent as 0 and not left out, since the position in the list is the
        // seat.
        for (const auto& who : team_) team.add_array(who ? who->id() : 0);
      });
      return;
    }
  }

  void pickTeam() {
    Staff team;
    // Gaps close up here: with the first and third seats filled, the picker gets two people, and
    // confirming them puts them in the first and second.
    for (const auto& who : team_)
      if (who) team.push_back(*who);
    removePopSelf();
    // Takes only the size along, because this window is gone by the time the picker closes.
    popUp<StaffPicker>(StaffChoice{.most = team_.size(), .picked = team, .closed = [size = team_.size()](const Staff& picked, bool) {
                                     Base_pb::Int64Array chosen;
                                     // Filled up to three entries, so two people picked give two
                                     // ids and a 0, which empties the third seat.
                                     for (size_t i = 0; i < size; ++i) chosen.add_array(i < picked.size() ? picked[i].id() : 0);
                                     // An empty choice sends nothing and so leaves the old team in
                                     // place. The window opens again in both cases.
                                     if (!picked.empty()) app.net.send(ARENA_LIST_SET, chosen.SerializeAsString(), MsgCenter::until_answered);
                                     doors::investorMatch();
                                   }});
  }

  Ref<Node> window_ = main_node->child("img_bg"), places_ = window_->child("staff_bg");
  Ref<Node> carried_;  // a card, while a finger moves it
  // One entry for each seat, from the left; one without an employee is an empty seat.
  std::array<EmployeeManager::Employee, 3> team_;
  int place_ = 0;  // as it was last shown: the one before a fight
  Hold hold_{*this, {COMM_COUNT_NOTIFY_GET}, {.level = true}};
  Hold seats_{*this, {ARENA_LIST_SET}, ARENA_LIST_GET};
};

}  // namespace

WINDOW(doors::investorMatch, InvestorMatch);
