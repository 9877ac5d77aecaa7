// A fight for the investors that the server has decided: three pairs boast at each other, then the result. Who speaks first, what
// he says and what he boasts of is drawn by chance, and says nothing about the end.
#include <algorithm>
#include <array>
#include <cmath>
#include <functional>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/component/speaker.h"
#include "app/component/versus.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/ground.h"
#include "app/helper/music.h"
#include "app/helper/quality.h"
#include "app/module/investors/company.h"
#include "app/module/investors/doors.h"
#include "app/module/investors/fight_end.h"
#include "app/module/investors/talk.h"
#include "stage/scene.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

constexpr int pairs = 3, turns = 3;
// The values index sides_, and one more than the value is the number in the node names, so theirs
// is 1 and ours is 2.
enum Side : size_t { theirs, ours };
Side other(Side side) { return side == ours ? theirs : ours; }

// Runs as a chain of delayed calls. The constructor shows both companies, pkStart brings in the
// teams, and setDuelInfo sets up a pair and schedules its turns. Each turn goes through step,
// which lets one or both boast; the last boast of a pair leads to judge and next. next starts
// another pair or calls showEnd, which the skip button can also reach at any moment before.
class InvestorFightLayer final : public PopupLayer {
 public:
  InvestorFightLayer(const ArenaChallengeResult& fight, std::optional<int> place_before)
      : PopupLayer("investors/InvestorFightLayer", {.mask_closable = true, .pop_layer = 3}), winner_(fight.winner()), place_before_(place_before) {
    // The player may be either of the two in the fight. If he is neither, the first one is shown
    // as ours.
    const bool second = fight.player_2().account_id() == global->player.account_id();
    sides_[ours].company = second ? fight.player_2() : fight.player_1();
    sides_[theirs].company = second ? fight.player_1() : fight.player_2();
    for (const Side side : {theirs, ours}) {
      // Filled up with empty entries or cut to exactly three, since the pairs are read by index on
      // both sides without further checks.
      auto& company = sides_[side].company;
      while (company.employees_size() < pairs) company.add_employees();
      while (company.employees_size() > pairs) company.mutable_employees()->RemoveLast();
      const auto visitor = part("wan_", side);
      showHead(*visitor->child("head"), company);
      setRich(*visitor->child<Label>("name"), withoutTags(company.name()));
      visitor->setOpacity(0);
      visitor->run(fadeIn(0.2f));
      setRich(*board_->child<Label>(side == ours ? "name_right" : "name_left"), "<bb>" + withoutTags(company.name()));
      showHead(*board_->child(side == ours ? "icon_right" : "icon_left"), company);
    }
    // showEnd removes this button with the rest, so it can't be pressed a second time.
    main_node->child("skip")->onTouch(app.commClickHandler([this] { showEnd(); }));
    ground();
    later(0.2f, [this] {
      helper::action::bigToSmall(*main_node->child("vs"));
      helper::music::playSound("reward_burst");
    });
    later(0.8f, [this] { pkStart(); });
  }

 private:
  void onPopClose() override {
    // A touch outside does nothing until showEnd has let the result be seen.
    if (can_close_) remove();
  }
  void layoutRevise() override { ground(); }
  void ground() { helper::logic::celebrate(*main_node->child<Sprite>("img_bg")); }

  // All that is still to come is an action of the window, so that it can be called off together.
  static constexpr int turn_tag = 1;
  // The tag separates the scheduled turns from the rest: stop(turn_tag) drops the turns to come
  // but keeps boasts that are under way, while a plain stop() drops everything.
  void later(float seconds, std::function<void()> what, int tag = 0) { run(wait(seconds).then(call(std::move(what))).tagged(tag)); }

  Ref<Node> part(const char* name, Side side) { return main_node->child(name + std::to_string(side + 1)); }
  Ref<Node> speaker(Side side) { return part("panel_", side)->child("man"); }
  // pair_ counts from 1, the employees from 0.
  const ArenaEmployeeInfo& fighter(Side side) const { return sides_[side].company.employees(pair_ - 1); }
  bool stands(Side side) const { return fighter(side).empl_id() > 0; }

  // ---- The teams come in ----
  void pkStart() {
    main_node->child("vs")->run(scaleTo(0, 0.1f).then(removeSelf()));
    const auto comeUp = [](Node& node) {
      node.setOpacity(0);
      node.setVisible(true);
      node.run(fadeIn(0.25f));
    };
    for (const Side side : {theirs, ours}) {
      const Point outwards{side == ours ? 1000.f : -1000.f, 0};
      part("wan_", side)->run(moveBy(outwards, 0.2f).then(removeSelf()));
      const auto stand = part("panel_", side);  // follows those who have made room
      // Moved 200 outwards first and then back by the same distance, so the stand comes to rest
      // where the layout has it.
      stand->setPosition(stand->position() + outwards * 0.2f);
      stand->run(moveBy(outwards * -0.2f, 0.3f).ease(easeOut(3)));
      comeUp(*stand);
      for (int i = 1; i <= pairs; ++i) enterSeat(side, i);
    }
    for (const char* name : {"dsj", "pk_bg"}) comeUp(*main_node->child(name));
    setDuelInfo(1);
  }
  void enterSeat(Side side, int number) {
    constexpr float from_below = 255;
    const auto seat = part("team_", side)->child("seat_" + std::to_string(number));
    const auto& who = sides_[side].company.employees(number - 1);
    const Ref<Node> icon = who.empl_id() > 0 ? Ref<Node>(helper::component::getStaffFightIcon(who.empl_id(), who.quality(), who.lv(), who.star(), 0.5f))
                                             : Ref<Node>(make<Sprite>("#parts/seat"));
    if (who.empl_id() <= 0) icon->setSize({80, 80});
    // The empty seat's picture gets this name too, because judge stamps whatever is called staff
    // on the seat of each side.
    icon->setName("staff");
    icon->setPosition(seat->centre() - Point{0, from_below});
    // The delay grows with the number, so the three rise one after another at 0.1, 0.2 and 0.3
    // seconds.
    icon->run(wait(0.1f * float(number)).then(moveBy({0, from_below}, 0.2f)));
    seat->add(icon);
  }

  // ---- A pair ----
  void setDuelInfo(int pair) {
    // Must come first: fighter() and stands() read it, and so does nearly everything below.
    pair_ = pair;
    for (const Side side : {theirs, ours}) {
      sides_[side].left = {1, 2, 3, 4, 5, 6};
      sides_[side].sum = 0;
      showFighter(side);
      for (int i = 1; i <= pairs; ++i) part("team_", side)->child("seat_" + std::to_string(i))->run(scaleTo(i == pair ? 1.1f : 0.9f, 0.2f));
    }
    showVersus(*board_, 0, 0, 0);
    // Leaves time for what a turn plays. With two speakers the turns come at 1, 6 and 11 seconds,
    // as the second one starts 2 seconds after the first and his skills land 1.5 seconds later.
    // With one they would come at 1, 4 and 7, with none at 1, 2 and 3.
    const float between = stands(ours) && stands(theirs) ? 5 : stands(ours) || stands(theirs) ? 3 : 1;
    for (int turn = 1; turn <= turns; ++turn) {
      const float at = 1 + float(turn - 1) * between;
      later(at, std::bind_front(&InvestorFightLayer::step, this, turn), turn_tag);
    }
  }
  void showFighter(Side side) {
    const auto desk = part("panel_", side)->child("zantai"), man = speaker(side);
    // The figure of the pair before has to go even if nobody takes the place now.
    if (const auto before = man->find("figure")) before->remove();
    say(*man, "");
    desk->child("name")->setVisible(stands(side));
    const auto& who = fighter(side);
    const auto values = abilities(who.attrs());
    for (int i = 1; i <= 6; ++i) {
      const auto skill = desk->child("skill_" + std::to_string(i));
      // A fade from the last pair may still be running or have left the skill invisible, so it is
      // stopped before the opacity is put back.
      skill->stop();
      skill->setOpacity(225);
      skill->setVisible(stands(side));
      skill->child<Label>("num_" + std::to_string(i))->setText(fmt::format("{:g}", std::round(values[size_t(i) - 1])));
    }
    // An empty place has no employee to look up in the table.
    if (!stands(side)) return;
    const auto row = csv::employee(EmployeeManager::kindOf(who.empl_id()));
    setRich(*desk->child<Label>("name"), helper::logic::getQualityRichTag(who.quality(), true) + std::string(row->name));
    helper::armature::createHalf(row->ui_action, *man)->setName("figure");
  }

  void step(int turn) {
    if (stands(ours) && stands(theirs)) return argue(turn);
    if (!stands(ours) && !stands(theirs)) {
      // With nobody on either side the turns pass in silence, and only the last one moves on.
      if (turn == turns) later(1, [this] { next(); });
      return;
    }
    const Side side = stands(ours) ? ours : theirs;
    say(*speaker(side), "<bb>" + talk::alone(fighter(side)));
    // Who stands alone boasts of all six skills at once. As this is marked as the last boast, it
    // brings on judge after 2 seconds and next after 3.
    boast(side, sides_[side].left, true);
    // Only the turns that are left go. The boast just started carries no turn tag and plays on.
    stop(turn_tag);
  }

  void argue(int turn) {
    const Side first = random(0, 1) ? ours : theirs, second = other(first);
    // Both get the skills they haven't used yet in this pair. The answer holds a line and the
    // skills for each, and whether the argument ends here, which may be before the third turn.
    const auto words = talk::between({fighter(first), sides_[first].left}, {fighter(second), sides_[second].left}, turn);
    if (words.last) stop(turn_tag);
    say(*speaker(first), "<bb>" + words.first.line);
    boast(first, words.first.skills, false);
    // words is copied, since it is needed 2 seconds after this call has returned. Only the second
    // speaker passes on last, because he is the one who ends the turn.
    later(2, [this, second, words] {
      say(*speaker(second), "<bb>" + words.second.line);
      boast(second, words.second.skills, words.last);
    });
  }

  // What he boasts of fades, and flies to his side of the board. After the last of a pair the next one comes.
  void boast(Side side, std::vector<int> skills, bool last) {
    const auto panel = part("panel_", side);
    for (const int skill : skills) {
      // skills has to be a copy: step passes the very list that is being shortened here.
      std::erase(sides_[side].left, skill);
      panel->child("zantai/skill_" + std::to_string(skill))->run(fadeOut(1));
    }
    later(1, [this, side, skills, last] {
      say(*speaker(side), "");
      for (const int skill : skills) fly(side, skill);
      // The sound is numbered one above the count of skills, so two skills play coin_3.
      if (!skills.empty()) later(0.5f, [much = skills.size()] { helper::music::playSound("coin_" + std::to_string(much + 1)); });
      if (!last) return;
      later(1, [this] { judge(); });
      later(2, [this] { next(); });
    });
  }
  void fly(Side side, int skill) {
    const auto from = part("panel_", side)->child("zantai/skill_" + std::to_string(skill));
    const auto target = board_->child(side == ours ? "num_right" : "num_left");
    const auto light = make<Sprite>("#light/star");
    light->setColor({255, 210, 74});
    // Makes the star between 22 and 44 wide, whatever its picture measures: for a picture of 88, a
    // draw of 5 gives a scale of 0.25.
    light->setScale(float(random(5, 10)) / 10 * 44 / light->size().w);
    // The skill and the board hang from different parents, so both places go through world
    // coordinates into those of main_node.
    light->setPosition(main_node->toLocal(from->worldCentre()) + Point{float(random(-10, 10)), float(random(-10, 10))});
    light->run(moveTo(main_node->toLocal(target->worldCentre()), 0.5f).then(removeSelf()));
    main_node->add(light, 10);
    // Each value is rounded before it is added, as showFighter rounds it, so the sum fits the
    // numbers on screen: 10.4 and 10.4 show as 10 and 10 and make 20.
    sides_[side].sum += std::lround(abilities(fighter(side).attrs())[size_t(skill) - 1]);
    showVersus(*board_, sides_[theirs].sum, sides_[ours].sum);
  }

  void judge() {
    helper::music::playSound("prize_shown");
    // Each side is stamped from its own point of view, so one gets the crown and the other the
    // loser's mark, or both the handshake.
    for (const Side side : {theirs, ours})
      stamp(*part("team_", side)->child("seat_" + std::to_string(pair_) + "/staff"), fighter(side).power(), fighter(other(side)).power());
  }
  void next() {
    // Clears whatever is still scheduled for this pair, so that no late turn plays into the next
    // one.
    stop();
    pair_ < pairs ? setDuelInfo(pair_ + 1) : showEnd();
  }

  void showEnd() {
    // Stops first, because the calls still waiting would reach for nodes that are removed below.
    stop();
    main_node->stop();
    // Goes through a copy of the list, as remove() changes the original during the loop.
    for (const auto& child : std::vector(main_node->children()))
      if (child->name() != "img_bg" && child->name() != "end_panel") child->remove();
    // Scheduled after the stop above, so it survives. The companies are passed by reference and
    // live on in sides_.
    later(showFightEnd(*main_node->child("end_panel"), {sides_[ours].company, sides_[theirs].company, winner_, place_before_}), [this] {
      can_close_ = true;
      main_node->child("end_panel/txt_touch")->setVisible(true);
    });
  }

  struct Company {
    ArenaPlayerInfo company;
    std::vector<int> left;  // the skills that this pair's one hasn't boasted of yet, from 1
    int64_t sum = 0;        // of the others
  };
  // Indexed by Side. Copies of the server's data, so the result passed to the constructor needn't
  // be kept.
  std::array<Company, 2> sides_;
  int64_t winner_;  // 0: nobody
  std::optional<int> place_before_;
  int pair_ = 1;
  bool can_close_ = false;
  Ref<Node> board_ = main_node->child("dsj/versus");
};

}  // namespace

WINDOW(doors::investorFight, InvestorFightLayer);
