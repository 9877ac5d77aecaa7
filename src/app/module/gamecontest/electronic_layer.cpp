// A duel of two teams, turn by turn. The player chooses a move within five seconds, the server tells what came of both sides' moves,
// and the arena shows it.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/pass_detail_3.h"
#include "app/helper/action.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/module/gamecontest/contest_stage.h"
#include "app/module/gamecontest/duel_side.h"
#include "app/module/gamecontest/stage_log.h"
#include "app/net/commands/gamecontest.h"
#include "app/system/node_ext.h"
#include "stage/list.h"
#include "stage/track.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Runs the duel as a loop: count starts the clock, send passes a move to the server, and turned
// plays the answer and settles both sides before the next count. The health shown in the end is
// the server's; the arena only fills the time until then. In an answer the fields numbered 2
// belong to the player and those numbered 1 to the rival. last_ keeps the previous answer, so that
// the log can tell what has changed.
constexpr int my_health = 10, seconds = 5;
constexpr int countdown = 9992, playback = 9993;  // actions
constexpr float phase = 2;                        // seconds: the moves, and a second later what they do
constexpr const char* chooser = "click_panel_1";
constexpr size_t stars = 3;

class ElectronicLayer final : public ContestStage {
 public:
  explicit ElectronicLayer(const StageCall& call) : ContestStage("gamecontest/ElectronicLayer", call, {.failed = "PASS_FAILED_1"}) {
    window_->child<Label>("title")->setText(row_->name);
    // Capped at the three stars used here: a count of 5 lights star_1 to star_3, and 0 lights
    // none.
    for (int star = 1; star <= std::min(int(stars), call.info.star()); ++star)
      window_->child<Sprite>("star_" + std::to_string(star))->setPicture("#GameContest/img_star_light");
    // The rival joins before his entry is erased, as erasing invalidates the iterator. Of six
    // names five are left for the chooser, so both sides never get the same team.
    const auto rival = teams_.begin() + random(0, int(teams_.size()) - 1);
    enemy_.join(*rival);
    teams_.erase(rival);
    setRich(*start_->child<Label>("need"), "<*100000>" + std::to_string(detail_->cost));
    placeMarks();
    log_.write("<*99998> " + LANG("PASS_CONDITION"));
    wire();
    listen<PASS_DO>([this](const PassDetailInfo& turn) { turned(turn); }, [this] { refused(); });
  }

 private:
  void wire() {
    head_->onTouch(app.tintClickHandler([this] { chooseTeam(); }));
    start_->onTouch(app.commClickHandler([this] {
      if (my_.name().empty()) return helper::pop::message(LANG("PASS_CHOSE_TEAM"));
      begin(detail_->cost);
      // Once begin has taken the stage out of idle, the team is fixed. If it is still idle, he may
      // go on choosing.
      if (!idle()) head_->setTouchable(false);
    }));
    gray(*start_, true);  // until he has a team
    window_->child("rule")->onTouch(
        app.commClickHandler([] { helper::pop::rule({.title = LANG("PASS_RULE_TITLE"), .content = LANG("PASS_RULE_DES"), .scale_in = true}); }));
    // Slots count from 1, and each handler keeps its own copy of the number. The buttons stay shut
    // until started opens them.
    for (int slot = 1; slot <= DuelSide::slots; ++slot) {
      my_.button(slot)->onTouch(app.commClickHandler([this, slot] { send(actionOf(slot)); }));
      my_.button(slot)->setEnabled(false);
    }
    around_->setSwallow(false);  // a tap anywhere closes the chooser, and does what it would do there
    around_->setTouchable(false);
    around_->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase == Touch::ended) closeChooser();
    });
  }

  // ---- Before ----

  void layoutRevise() override {
    closeChooser();
    placeMarks();
    log_.refit();
  }
  void placeMarks() {
    const float end = window_->child("small_3")->position().x + 10, width = window_->child("img_x_bg_2")->size().w;
    for (size_t i = 0; i < stars; ++i) {
      const std::string number = std::to_string(i + 1);
      const auto mark = window_->child("small_" + number), text = window_->child("txt_" + number);
      // The more health a mark asks for, the further left it stands: with a bar 300 wide, a mark
      // of 4 lies 300 * 4 / 10 = 120 to the left of end.
      mark->setPosition(end - width * float(marks_[i]) / my_health, mark->position().y);
      text->setPosition(mark->position().x - 8, text->position().y);
      setRich(*window_->child<Label>("txt_" + number), "<r>" + std::to_string(marks_[i]));
    }
  }

  void chooseTeam() {
    // The panel's name serves as the flag for open. It is also found during the 0.1 seconds in
    // which a closed panel shrinks, so two never overlap.
    if (main_node->find(chooser)) return;
    const auto panel = app.loadJson(main_node.get(), "gamecontest/ChoseHead");
    panel->setName(chooser);
    panel->setPosition(main_node->toLocal(head_->toWorld({head_->size().w * 2 / 3, head_->size().h / 2})));
    panel->setScale(0);
    panel->run(scaleTo(1, 0.1f));
    panel->setZ(2);
    panel->child<List>("bg/list")->fill(teams_.size(), [this](Node& row, size_t at) {
      row.setName("team_" + teams_[at]);
      row.child<Sprite>("head")->setPicture(DuelSide::badge(teams_[at]));
      row.child<Label>("name")->setText(teams_[at]);
      row.child<Label>("des")->setText(LANG("PASS_TEAM_NAME"));
      // The index stays good because teams_ is changed only in the constructor. A later choice
      // simply joins another team, until the head is locked.
      row.onTouch(app.commClickHandler([this, at] {
        head_->child("add")->setVisible(false);
        my_.join(teams_[at]);
        gray(*start_, false);
        closeChooser();
      }));
    });
    around_->setTouchable(true);
  }
  void closeChooser() {
    around_->setTouchable(false);
    if (const auto panel = main_node->find(chooser)) panel->run(scaleTo(0, 0.1f).then(removeSelf()));
  }

  // ---- A turn ----

  void started(const PassDetailInfo& play) override {
    head_->setTouchable(false);
    start_->setVisible(false);
    helper::music::playSound("duel_started");
    last_ = play;
    for (int slot = 1; slot <= DuelSide::slots; ++slot) my_.button(slot)->setEnabled(true);
    my_.free(true);
    count();
  }

  void count() {
    move_ = PASS_ACTION_NULL;
    left_ = seconds;
    time_->setText(std::to_string(left_));
    run(wait(1).then(call([this] { tick(); })).forever().tagged(countdown));
  }
  // At the end it is nobody's move, or the one that a broken link has swallowed. It leaves as soon as it can.
  void tick() {
    // Five ticks take the display from 5 to 0, so the sixth is the first to send. The action
    // repeats forever, so from then on the move goes out again each second until an answer stops
    // it: the chosen one if there is one, else PASS_ACTION_NULL.
    if (left_ == 0) return send(move_);
    time_->setText(std::to_string(--left_));
    helper::action::scalePop(*time_);
    helper::music::playSound("number_tick");
  }
  void send(int action) {
    move_ = action;
    my_.free(false);
    app.net.send<PASS_DO>([=](auto& request) { request.set_value(action); });
  }
  void refused() {
    if (result()) return over();  // the answer that ended it was lost
    my_.free(true);
    // The refused move is forgotten, or tick would repeat it. With time left the running clock
    // goes on; at zero it would send a null move each second, so he gets a fresh five seconds.
    move_ = PASS_ACTION_NULL;
    if (left_ > 0) return;
    stop(countdown);
    count();
  }

  void turned(const PassDetailInfo& turn) {
    stop(countdown);
    // Should an answer come while an earlier one is still being played, the old steps must not run
    // into the new ones.
    stop(playback);
    left_ = seconds;
    time_->setText(std::to_string(left_));
    for (const auto& node : clock_) node->run(fadeOut(0.2f));
    // fightOnece schedules the moves while the wait is worked out, and this step follows their
    // last phase. Two phases make 2 * 2 = 4 seconds; with none it runs at once. The turn is copied
    // because the reference may be gone by then.
    later(phase * float(fightOnece(turn)), [this, turn] {
      my_.rest(turn.cds2().array());
      enemy_.rest(turn.cds1().array());
      enemy_.free(false);  // its buttons only show what it can do
      freshPanel(turn);
      if (turn.hp1() <= 0 || turn.hp2() <= 0) {
        my_.free(false);
        return over();
      }
      for (const auto& node : clock_) node->run(fadeIn(0.2f));
      count();
    });
  }
  void later(float wait_for, Callback what) { wait_for > 0 ? run(wait(wait_for).then(call(std::move(what))).tagged(playback)) : what(); }

  // Cures come first, then blows and shields, and each takes its phase. The answer is how many there are.
  int fightOnece(const PassDetailInfo& turn) {
    int phases = 0;
    // A cure against a blow gives two phases, beginning at 0 and 2 seconds; two blows share one. A
    // pass in which nobody moves is skipped and costs no time.
    for (const bool cures : {true, false}) {
      const auto now = [cures](int action) { return action != PASS_ACTION_NULL && (action == PASS_ACTION_HEAL) == cures; };
      if (!now(turn.act1()) && !now(turn.act2())) continue;
      const float begins = phase * float(phases++);
      if (now(turn.act2())) play(my_, enemy_, {turn.act2(), turn.act2_res(), turn.act1() == PASS_ACTION_DEF}, begins);
      if (now(turn.act1())) play(enemy_, my_, {turn.act1(), turn.act1_res(), turn.act2() == PASS_ACTION_DEF}, begins);
    }
    return phases;
  }

  struct Deed {
    int action, result;
    bool guarded;  // by the other side
  };
  void play(DuelSide& who, DuelSide& other, const Deed& deed, float begins) {
    const bool guards = deed.action == PASS_ACTION_DEF;
    // A blow starts with its phase and lands a second later; a shield goes up at that later
    // second, just as the blow lands.
    later(begins + (guards ? 1 : 0), [&who, deed] { who.act(deed.action); });
    if (guards) return;
    later(begins + 1, [this, &who, &other, deed] {
      const bool cures = deed.action == PASS_ACTION_HEAL;
      (cures ? who : other).meet(deed.action);
      // The cure is tested before the guard, as Deed marks it guarded too when the other side
      // defends. A guarded blow ends here, with no loss, track or sound.
      if (cures)
        who.cheer();
      else if (deed.guarded)
        return;
      else
        other.suffer();
      (cures ? who : other).change(deed.result);
      playTrack(*window_->child("arena"), "cheer");
      helper::music::playSound("crowd_cheers");
    });
  }

  // ---- What the server counts ----

  void freshPanel(const PassDetailInfo& turn) {
    enemy_.settle(turn.hp1(), turn.hp1_max());
    my_.settle(turn.hp2(), turn.hp2_max());
    log_.write(told(turn.act2(), my_.name(), enemy_.name()));
    log_.write(told(turn.act1(), enemy_.name(), my_.name()));
    // Must come before last_ is replaced: 8 health after 10 is logged as -2.
    log_.write(changed(my_.name(), turn.hp2() - last_.hp2()) + LANG("COMMA") + changed(enemy_.name(), turn.hp1() - last_.hp1()));
    log_.follow();
    // Goes by what is left of the player's health, so a star can go dark and light up again: marks
    // of 2, 5 and 8 with 6 left light two.
    for (size_t i = 0; i < stars; ++i)
      window_->child<Sprite>("small_" + std::to_string(i + 1))
          ->setPicture(turn.hp2() >= marks_[i] ? "#GameContest/img_star_light" : "#GameContest/img_star_darck");
    last_ = turn;
  }

  static std::string told(int action, const std::string& who, const std::string& other) {
    if (action == PASS_ACTION_NULL) return LANG("PASS_ONE_CONDITION_0", {{"atack", who}});
    const std::string skill = LANG("PASS_SKILL_NAME", moveOf(action).slot);
    if (action == PASS_ACTION_DEF || action == PASS_ACTION_HEAL) return LANG("PASS_ONE_CONDITION_1", {{"atack", who}, {"skill", skill}});
    return LANG("PASS_ONE_CONDITION", {{"atack", who}, {"name", other}, {"skill", skill}});
  }
  static std::string changed(const std::string& who, int health) {
    return LANG(health < 0 ? "PASS_ONE_CONDITION_3" : health > 0 ? "PASS_ONE_CONDITION_2" : "PASS_ONE_CONDITION_4", {{"name", who}, {"hp", health}});
  }

  // ---- The end ----

  void closedWhileRunning() override { askToLeave(LANG("PASS_EXIT_TITLE")); }
  void finished(bool heard) override {
    if (heard) leave();
  }

  // Fields are built in this order: marks_ and enemy_ read detail_, and the nodes below are looked
  // up in window_.
  const csv::Row<csv::PassDetail3> detail_ = csv::pass_detail_3(row_->detail_id);
  const std::array<int64_t, stars> marks_{detail_->star1_hp, detail_->star2_hp, detail_->star3_hp};
  const Ref<Node> window_ = main_node->child("img_bg"), head_ = window_->child("my_head"), around_ = main_node->child("click_panel");
  const Ref<Button> start_ = window_->child<Button>("btn_start");
  const Ref<Label> time_ = window_->child<Label>("time");
  const std::array<Ref<Node>, 2> clock_{time_, window_->child("time_bg_1")};
  StageLog log_{window_->child<List>("log/list")};
  std::vector<std::string> teams_{"NAP", "BZZ", "BUN", "YUM", "BOO", "OOF"};
  DuelSide my_{*window_, "my", "img_x_bg_2", my_health}, enemy_{*window_, "enemy", "img_x_bg_1", int(detail_->enemy_hp)};
  PassDetailInfo last_;
  int left_ = seconds, move_ = PASS_ACTION_NULL;  // the player's, until it is answered
};
WINDOW(doors::duelStage, ElectronicLayer);

}  // namespace
