// The run for freedom: over whatever stands in the way, past the wall, and into the town.
#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "app/app.h"
#include "app/component/net_status.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/interest_event.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/module/breakout/doors.h"
#include "app/module/breakout/escape.h"
#include "app/module/policestation/doors.h"
#include "app/net/commands/policestation.h"
#include "app/system/calm.h"
#include "stage/figure.h"
#include "stage/loop.h"

using namespace stage;
using LogicMsg_pb::CriminalInfo, LogicMsg_pb::CriminalBreakFinishReq;

namespace {

constexpr float piece = 780, far_away = 0.12f;  // how long the scenery is before it repeats; how slowly the town goes by
constexpr double longest_frame = 0.1;           // seconds that he runs in one: after a phone has slept, nobody could have jumped
constexpr int coin_worth = 10;

// A price of zero or less is shown as a text instead of a number.
std::string price(int64_t money) { return money > 0 ? "<*1>" + helper::mystring::grouped(money) : LANG("POLICESTATION_BAIL2"); }

// The server stands at both ends of a game: a tap only asks for a run, its answer calls
// startGame(), and GameOver() sends a report whose answer brings the buttons. In between frame()
// moves an Escape on and draws what it holds.
class BreakOutLayer final : public PopupLayer {
 public:
  // The goal is ten times the event's time, so 30 gives a distance of 300. It stays the same for
  // all runs in this window.
  BreakOutLayer(const CriminalInfo& info, int64_t money)
      : PopupLayer("breakout/BreakeOut", {.mask_closable = true}), info_(info), money_(money), win_mark_(int(csv::interest_event(info.event_id())->time) * 10) {
    back = doors::suspect.back(info_);
    click_->onTouch([this](Node& all, const Touch& touch) {
      // Before the first run a touch that slid away is ignored; once there has been a run, every
      // touch that ends counts, so that no jump is lost.
      if (touch.phase != Touch::ended || (!run_ && meantElse(all, touch.at))) return;  // a run costs
      ::tapped(all);                                                                   // and so do the buttons that come as it ends
      tapped();
    });
    window_->child("img_back")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    result_->child("btn1")->onTouch(app.commClickHandler([this] { onBaoShi(); }));
    result_->child("btn2")->onTouch(app.commClickHandler([this] { again(); }));
    showDistance();
    helper::action::panelComeIn(*main_node);
    listen<CRIMINAL_BREAKOUT_START>([this](const CriminalInfo& info) {
      info_ = info;
      // The way back carries a copy of the info, so it has to be made again whenever info_
      // changes.
      back = doors::suspect.back(info_);
      startGame();
    });
    listen<CRIMINAL_BREAKOUT_FINISH>([this](const CriminalBreakFinishReq&) { offerAgain(); });
    // Bail is settled only when this answer comes; then there is no suspect to go back to, and the
    // way leads to the station.
    listen<CRIMINAL_BAIL>([this](const auto&) {
      back = doors::policeStation.back();
      removePopSelf();
    });
  }

 private:
  void askServer() override {
    if (lost()) back = doors::policeStation.back();  // it knows whether he is free, and what the next run costs
    PopupLayer::askServer();
  }

  // Whoever is arrested runs himself, in what the prisoner of the layout wears.
  Ref<Figure> runner() {
    const auto any = panel_->child<Figure>("pane_man");
    const auto& who = global->employee.getEmployee(info_.id());
    // Without a known employee the figure of the layout runs itself.
    if (!who) return any;
    auto his = make<Figure>("prison/" + helper::armature::figureOf(csv::employee(EmployeeManager::kindOf(who->employee_id()))->action));
    // The new figure takes over name, place, scale and depth, all of which must be read before the
    // old one is removed.
    his->setName(any->name());
    his->setPosition(any->position());
    his->setScale(any->scale());
    his->play("stand");
    panel_->add(his, any->z());
    any->remove();
    return his;
  }

  static void start(int64_t id) {
    app.net.send<CRIMINAL_BREAKOUT_START>([=](auto& request) { request.set_id(id); });
  }

  void tapped() {
    if (!run_) return start(info_.id());
    if (run_->over()) return;
    // Asked before the jump, because the jump uses one up and the answer could be different
    // afterwards. A tap that is one too many makes neither a sound nor a movement.
    const bool can = run_->canJump();
    run_->jump();
    if (!can) return;
    man_->play("jump", false);
    helper::music::playSound("item_click");
  }

  // ---- A game ----
  void startGame() {
    // Has to come before the new Escape replaces the old one, whose track would otherwise be lost
    // and the scenery would leap.
    if (run_) track_ += run_->track();
    run_.emplace([](int from, int to) { return stage::random(from, to); });
    for (const auto& [id, thing] : shown_) thing->remove();
    shown_.clear();
    window_->child("img_ready")->setVisible(false);
    showResult(false);
    man_->play("run");
    // Otherwise the first frame would count the time since the last game as running time.
    frame_ = now();
    // Two timers would call frame() twice as often and leave one that nobody can stop.
    unschedule(timer_);
    timer_ = every(0, [this] { frame(); });
  }

  void frame() {
    // While this holds, the run stands still. frame_ moves along, so that the time spent waiting
    // isn't run through afterwards.
    if (NetStatus::nobodyTaps()) return void(frame_ = now());
    // Coins and flight are noted before the step, for only the difference afterwards shows that he
    // has gained something or landed.
    const int coins = run_->coins();
    const bool flew = run_->flies();
    // After a pause of five seconds he runs on for just 0.1, which is ten steps of the Escape.
    run_->advance(std::min(now() - std::exchange(frame_, now()), longest_frame));
    if (flew && !run_->flies()) man_->play("run");
    // The sounds go round in eight: the 7th coin plays coin_8, the 8th coin_1. Several coins in
    // one frame make one sound.
    if (run_->coins() > coins) helper::music::playSound("coin_" + std::to_string(run_->coins() % 8 + 1));
    showTrack();
    showThings();
    showDistance();
    if (run_->over()) GameOver();
  }

  void showTrack() {
    const double gone = track_ + run_->track();
    // The wall slides by one length and starts again, which can't be seen because it repeats. At
    // 1700 gone it stands at -140, while the town, at 204, stands at -204.
    panel_->child("panel_wall")->setPosition(float(-std::fmod(gone, piece)), 0);
    panel_->child("town")->setPosition(float(-std::fmod(gone * far_away, piece)), panel_->child("town")->position().y);
    man_->setPosition(Escape::runner_x, run_->height());
  }
  void showThings() {
    // Nodes are matched by id: those still there are moved over, new ones are made, and what
    // remains in the old map has left the road or been collected and is removed at the end.
    auto before = std::exchange(shown_, {});
    for (const auto& thing : run_->things()) {
      auto& node = shown_[thing.id];
      if (const auto found = before.find(thing.id); found != before.end()) {
        node = found->second;
        before.erase(found);
      } else {
        node = make<Sprite>(thing.kind ? "#breakout/img_obstacle_" + std::to_string(thing.kind) : "#ui/coin");
        node->setAnchor({0.5f, 0});
        // Makes the picture as wide as the width that Escape reckons with, so that what is seen
        // and what is hit agree.
        node->setScale(Escape::thing_wide[thing.kind] / node->size().w);
        panel_->child("things")->add(node);
      }
      node->setPosition(float(thing.x), thing.y);
    }
    for (const auto& [id, node] : before) node->remove();
  }
  // Past the goal he is free, and runs on for the coins.
  void showDistance() {
    // The constructor calls this before there is a run, and then the distance is 0.
    const int run = run_ ? run_->distance() : 0;
    const bool free = run >= win_mark_;
    setRich(*panel_->child<Label>("aim/txt_aim"), (free ? "<g>" : "") + LANG("RANK_MARKET_DES11", {{"num", win_mark_}}));
    setRich(*panel_->child<Label>("now/txt_now"), LANG("RANK_MARKET_DES12", {{"num", run}}));
    // Goes on only in the frame in which the goal is passed. A new run starts below the goal,
    // which sets free_ back to false, so the next passing is celebrated again.
    if (std::exchange(free_, free) || !free) return;
    helper::action::scalePop(*panel_->child("aim"));
    helper::music::playSound("star_gained");
  }

  // ---- Its end ----
  void GameOver() {
    unschedule(std::exchange(timer_, 0));
    const bool won = run_->distance() >= win_mark_;
    if (won) back = doors::policeStation.back();
    man_->play("stand");
    // He may have been hit in the air, so he is put back on the ground.
    man_->setPosition(Escape::runner_x, Escape::ground);
    for (const auto& [id, thing] : std::exchange(shown_, {})) thing->remove();
    helper::music::playSound(won ? "celebration" : "loss");
    const auto text = [this](const char* name, const std::string& words) { setRich(*result_->child<Label>(name), words); };
    text("txt5", LANG(won ? "RANK_MARKET_DES17" : "RANK_MARKET_DES15"));
    text("aim/txt3", std::to_string(win_mark_));
    text("now/txt4", (won ? "<g>" : "<r>") + std::to_string(run_->distance()));
    text("bg_3/txt8", "<*1>" + helper::mystring::grouped(run_->coins() * coin_worth));
    for (const auto& prize : {result_->child("bg_3"), result_->child("img_cup"), panel_->child("img_rays")}) prize->setVisible(won);
    // They stay hidden until the server has answered the report; offerAgain() shows them then.
    for (const char* button : {"btn1", "btn2"}) result_->child(button)->setVisible(false);
    showResult(true);
    helper::action::shakeNode(*panel_);
    helper::action::scalePop(*result_);
    if (won) {
      panel_->child("img_rays")->run(rotateBy(360, 30).forever());
      helper::action::addStarEffect(*result_);
    }
    CriminalBreakFinishReq report;
    report.set_id(info_.id());
    report.set_success(won);
    // The same product as in the text above: 23 coins make 230. It is reported after a lost run
    // too, together with success as false.
    report.set_money(run_->coins() * coin_worth);
    report.set_distance(run_->distance());
    app.net.send(CRIMINAL_BREAKOUT_FINISH, report.SerializeAsString(), MsgCenter::until_answered);
  }

  void showResult(bool on) {
    result_->setVisible(on);
    // The touch area goes away with the result's coming, so no tap can reach tapped() while the
    // result is shown.
    for (const auto& other : {click_, panel_->child("aim"), panel_->child("now")}) other->setVisible(!on);
  }

  void offerAgain() {
    // After a won run neither bail nor another try is offered.
    if (!run_ || run_->distance() >= win_mark_) return;
    for (const char* button : {"btn1", "btn2"}) result_->child(button)->setVisible(true);
    setRich(*result_->child<Label>("btn1/need"), price(money_));
    setRich(*result_->child<Label>("btn2/need"), price(info_.breakout_fee()));
  }
  void again() {
    // This only pays and asks; the next game begins when the server's answer reaches startGame().
    // The id is captured by value, so the request needs nothing of this window.
    spend({{ITEM_MONEY, info_.breakout_fee()}}, [id = info_.id()] { start(id); }, {.lack = {.pop_layer = 2}});
  }
  void onBaoShi() {
    spend({{ITEM_MONEY, money_}}, [id = info_.id()] { app.net.send<CRIMINAL_BAIL>([=](auto& request) { request.set_id(id); }); }, {.lack = {.pop_layer = 2}});
  }

  CriminalInfo info_;
  int64_t money_;  // of the bail
  int win_mark_;
  Ref<Node> window_ = main_node->child("img_bg"), panel_ = window_->child("panel"), result_ = window_->child("img_result"),
            click_ = window_->child("panel_click");
  // runner() reads info_ and panel_, so both have to be declared before this.
  Ref<Figure> man_ = runner();
  // Empty until the first game. A finished run is kept, as its distance is needed for the offer
  // and its track for the next game.
  std::optional<Escape> run_;
  std::map<int, Ref<Sprite>> shown_;
  double frame_ = 0, track_ = 0;  // the scenery goes on where the last game ended
  int timer_ = 0;
  bool free_ = false;  // the goal lies behind him
};

WINDOW(doors::breakOut, BreakOutLayer);

}  // namespace
