// A visitor's order: what he wants, what he pays, and the ways to answer him.
#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/npc_mission_dialog.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/reward_pairs.h"
#include "app/helper/rewards.h"
#include "app/helper/time.h"
#include "app/module/npc/doors.h"
#include "app/module/npc/order.h"
#include "app/module/npc/ways.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/player.h"
#include "app/net/commands/task.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::MissionInfo;

namespace {

// Shows one visitor's order, with the things he wants, his pay and the ways to answer. Entering
// fills the window from order_, a copy that stays the same while it is open, whereas the owned
// counts and the refusal fee come from the global state. A tap on a slot passes that item to
// ways_. The buttons lead to deal or sendAway, which look at what is lacking or what it costs
// before MISSION_COMPLETE is sent. That message coming back, or MISSION_NPC_COMPLETE from the
// hand-in window, closes this one.
constexpr int timed = 1, shown = 4;
// These go out as the value of MISSION_COMPLETE.
constexpr int hand_over = 0, refuse = 1;
constexpr int first_sale = 10;  // the guide that asks to hand over a game
constexpr std::array lessons = {FunGuideType::NpcBuy, FunGuideType::FriendHelp};

class NPCBuy final : public PopupLayer {
 public:
  NPCBuy(const std::string& figure, const MissionInfo& order)
      : PopupLayer("npc/NPCTask", {.mask_closable = true, .pop_layer = 2}), figure_(figure), order_(order) {
    npc_bg_->child<Label>("btn_sale/des1")->setText(LANG("NPC_BTN_NAME1"));
    setRich(*npc_bg_->child<Label>("des2"), LANG("NPC_BTN_NAME2"));
    npc_bg_->child<Label>("item_panel/reword_des")->setText(LANG("NPC_REWORD"));
    helper::armature::createHalf(figure, *main_node->child("xiaofan"));
    npc_bg_->child("btn_sale")->onTouch(app.commClickHandler([this] { deal(hand_over); }));
    npc_bg_->child("btn_no_sale")->onTouch(app.commClickHandler([this] { deal(refuse); }));
    npc_bg_->child("get_out")->onTouch(app.commClickHandler([this] { sendAway(); }));
    helper::action::panelComeIn(*main_node);

    listen<MISSION_COMPLETE>([this](const MissionInfo& done) { onAnswered(done); });
    // The hand-in window listens to the same message and shows the pay itself, so here it is
    // enough to close.
    listen<MISSION_NPC_COMPLETE>([this](auto&) { removePopSelf(); }, quietly);
    listen<FRIEND_ASSIST_ASK>([this](auto&) { ways_.showRequests(); }, quietly);
    // The number of refusals used and their fee are player flags, so the label has to be drawn
    // again when flags change.
    listen<PLAYER_FLAG_CHANGE_NOTIFY>(
        [this](auto&) {
          showFee();
          ways_.showRequests();
        },
        quietly);
  }

 private:
  void onEnter() override {
    showKind();
    showWanted();
    helper::logic::addReward(*npc_bg_->child("item_panel/r_panel"), pairsOf(order_.reward_list()));
    showFee();
    teach();
  }

  void layoutRevise() override { ways_.fitList(); }

  // ---- What is shown ----
  void showKind() {
    // An order with a src_id above zero cannot be sent away. It gets the refusal button and its
    // text instead, unless it is a timed one.
    const bool waits = order_.subtype() == timed, can_go = order_.src_id() <= 0;
    const auto time = npc_bg_->child("time_bg");
    npc_bg_->child("get_out")->setVisible(can_go);
    for (const char* offer : {"btn_no_sale", "des2"}) npc_bg_->child(offer)->setVisible(!waits && !can_go);  // two buttons would do the same
    // An expire time of -1 keeps the clock hidden, and the return further down then starts no
    // timer.
    time->setVisible(waits && order_.expire_time() != -1);
    time->child<Label>("txt")->setText(LANG("NPC_BTN_TIME"));
    setEven(*npc_bg_->child<Label>("log_bg/log"), csv::npc_mission_dialog(order_.dialog_id())->notice);
    if (!time->visible()) return;
    showTime();
    every(0.1f, [this] { showTime(); });
  }
  void showTime() {
    const int64_t left = order_.expire_time() - global->comm.server_time;
    setRich(*npc_bg_->child<Label>("time_bg/time"), "<*99999><gr>" + helper::time::intToCountDown(left, {.color = "g", .hours = true}));
    // Passed once at most: over_ turns true on the first tick without time left, and the ticks
    // after that return here.
    if (left > 0 || order_.expire_time() <= 0 || std::exchange(over_, true)) return;
    // A window of this name can lead back to the order, so it must not outlast it.
    if (const auto shortfall = stage::running()->find("Shop_Enter")) shortfall->remove();
    endGuide();
  }

  // Anything else can be had at once, for money or from friends.
  bool lacksGame() const {
    // Friend aid is left out. Holding 1 of 2 wanted games gives true, while an order that lacks
    // nothing but friend aid gives false.
    return std::ranges::any_of(order_.complete_list().list(),
                               [](const auto& wanted) { return !MissionManager::isFriendAid(wanted.type_id()) && owned(wanted.type_id()) < wanted.num(); });
  }

  void showWanted() {
    setTone(*npc_bg_->child<Button>("btn_sale"), lacksGame() ? "off" : "go");
    const auto list = npc_bg_->child<List>("item_panel/game_list");
    const auto model = main_node->child("icon_bg");
    list->removeItems();
    // An order of two things leaves the last two slots without a number, a light or a tap handler.
    for (int i = 0; i < shown; ++i) {
      const auto slot = copyOf(*model);
      list->append(slot);
      const auto number = slot->child<Label>("num");
      if (i >= order_.complete_list().list_size()) {
        number->setText("");
        continue;
      }
      const auto& wanted = order_.complete_list().list(i);
      const bool friends = MissionManager::isFriendAid(wanted.type_id());
      // Slot names count from 1 and tell friend aid from the rest: the first slot is
      // NPCBuy_Friend1 or NPCBuy_Index1.
      slot->setName((friends ? "NPCBuy_Friend" : "NPCBuy_Index") + std::to_string(i + 1));
      if (auto* frame = dynamic_cast<Sprite*>(slot.get())) helper::component::showItem(*frame, wanted.type_id());
      const int64_t held = owned(wanted.type_id());
      // Holding 1 of 3 picks the style r, holding 3 of 3 picks g.
      setRich(*number, fmt::format("<{}>{} / {}", held < wanted.num() ? "r" : "g", held, wanted.num()));
      slot->onTouch(app.commClickHandler([this, i] { showWays(i); }));
      const auto light = helper::component::createItemSelect();
      // showWays finds the light by this name. Blank slots have none, which is why it tests for
      // it.
      light->setName("selc");
      light->setSize({slot->size().w + 18, slot->size().h + 18});
      light->setPosition(slot->centre());
      light->setVisible(false);
      slot->add(light, 8);
    }
  }

  void showFee() {
    const auto& flags = global->player;
    // The same bound decides in sendAway whether a fee is due, so label and charge must change
    // together.
    const int64_t left = prices::free_refusals - int64_t(flags.flag_npc_mission_refuse_times());
    npc_bg_->child<Label>("get_out/title")->setText(LANG("NPC_OUT"));
    setRich(*npc_bg_->child<Label>("get_out/percent"),
            left > 0 ? fmt::format("({}/{})", left, prices::free_refusals) : fmt::format("<*500000>{}", flags.flag_npc_mission_refuse_fee()));
  }

  // The index lies within the order's list, because only filled slots get the handler that calls
  // this.
  void showWays(int index) {
    const auto slots = npc_bg_->child<List>("item_panel/game_list")->items();
    for (size_t i = 0; i < slots.size(); ++i)
      if (const auto light = slots[i]->find("selc")) light->setVisible(int(i) == index);
    ways_.show(order_.complete_list().list(index));
    main_node->child("xiaofan")->setVisible(false);  // they take his place
    global->done("order.item_opened");
  }

  // ---- Answers ----
  static std::function<void()> request(int order, int value) {
    // Captures two numbers and nothing of the window, so it can still run from another window
    // after this one is gone.
    return [=] {
      app.net.send<MISSION_COMPLETE>([=](auto& request) {
        request.set_id(order);
        request.set_value(value);
      });
    };
  }
  void send(int value) {
    // Uses the member hold_ and so needs the living window, unlike request.
    hold_.send<MISSION_COMPLETE>([&](auto& request) {
      request.set_id(order_.mission_id());
      request.set_value(value);
    });
  }

  // Missing friend aid comes first, whichever answer was given. After that a refusal is sent at
  // once, while handing over needs all other things in full. If the first thing is a game card,
  // the hand-in window takes over, since the player must pick the games there; other orders are
  // sent from here.
  void deal(int answer) {
    const auto& all = order_.complete_list().list();
    Lack lack{.back = doors::visitorsOrder.back(figure_, order_), .back_fun = request(order_.mission_id(), answer)};
    for (const auto& wanted : all)
      if (const int64_t missing = wanted.num() - owned(wanted.type_id()); missing > 0 && MissionManager::isFriendAid(wanted.type_id()))
        lack.need.emplace_back(wanted.type_id(), missing);
    if (!lack.need.empty()) return void(doors::shortfall(lack));
    if (answer == refuse) return send(refuse);
    if (lacksGame()) return helper::pop::message(LANG("NPC_BTN_SALE"));
    // The list may be empty, so that is tested before its first entry is read.
    if (!all.empty() && isGameCard(all[0].type_id())) return void(doors::handIn(order_));
    send(hand_over);
  }

  void sendAway() {
    const auto& player = global->player;
    // The fee is zero while free refusals last, and then the refusal goes out without a question.
    // Otherwise spend gets the fee, the request to run and the way back to this order.
    const int64_t fee = player.flag_npc_mission_refuse_times() < prices::free_refusals ? 0 : player.flag_npc_mission_refuse_fee();
    if (!fee) return send(refuse);
    spend({{ITEM_POINT, fee}}, request(order_.mission_id(), refuse),
          {.ask = {.title = LANG("NPC_OUT"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", fee}}), .sure = LANG("GOLD_CONFIRM_BTN2_NAME")},
           .lack = {.back = doors::visitorsOrder.back(figure_, order_), .pop_layer = 3}});
  }

  void onAnswered(const MissionInfo& done) {
    flyPay(done.reward_list());
    removePopSelf();
  }

  // ---- The tutorial ----
  void endGuide() {
    if (global->guide.slg_getGuideStep()) global->guide.slg_stopGuide();
    removePopSelf();
  }

  void teach() {
    auto& guide = global->guide;
    const auto there = [](const auto& wanted) { return isGameCard(wanted.type_id()) && owned(wanted.type_id()) >= wanted.num(); };
    // This guide needs each wanted thing to be a game card that is held in full. A single thing of
    // another kind ends the guide and closes the window; an empty list passes.
    if (guide.now_guide == first_sale && !std::ranges::all_of(order_.complete_list().list(), there)) {  // she would wait for ever
      helper::pop::message(LANG("NPC_BTN_SALE"));
      return endGuide();
    }
    global->done("order.opened");
    if (!guide.isForceOver()) return;
    // What friends can give is shown at the first thing that he wants.
    const auto& wanted = order_.complete_list().list();
    const bool help = !wanted.empty() && MissionManager::isFriendAid(wanted[0].type_id());
    const auto fits = [=](int lesson) { return lesson != FunGuideType::FriendHelp || help; };
    // A lesson that was announced as the next is tried first. If it does not fit or does not
    // start, the lessons are tried in their order, and the first one that fits, is not over and
    // passes its check is started.
    const bool announced = std::ranges::count(lessons, guide.next_guide) > 0;
    if (announced && fits(guide.next_guide) && guide.slg_FunStart(guide.next_guide)) return;
    for (const int lesson : lessons)
      if (fits(lesson) && !guide.isGuideOver(lesson) && guide.slg_checkGuideStart(lesson)) return guide.slg_startGuide(lesson);
  }

  const std::string figure_;
  const MissionInfo order_;
  Ref<Node> npc_bg_ = main_node->child("npc_bg");
  // Built with order_, so it must be declared after it: members are constructed in the order of
  // their declaration.
  Ways ways_{*main_node, order_, [this] { removePopSelf(); }};
  Hold hold_{*this, {MISSION_COMPLETE}};
  bool over_ = false;
};

WINDOW(doors::visitorsOrder, NPCBuy);

}  // namespace
