/*
 * Shows one team of a duel on nodes that the window already has, found by the prefix in who_.
 * Actions come in as protocol values, and the table in moveOf() turns them into a button,
 * animations and faces. What is seen at the badge goes through play(), and what is said through
 * say(). Health is counted here by change() and replaced by the server's number in settle();
 * rest() and then free() decide which buttons can be used.
 */
#include "app/module/gamecontest/duel_side.h"

#include <algorithm>

#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/pass_dialog.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/music.h"
#include "stage/bars.h"
#include "stage/one_of.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// They begin after the last move in the table, 4, so that one number can look up either kind in
// pass_dialog.
enum Lines : uint8_t { cry = 5, relief };  // those of an action have its value

}  // namespace

const Move& moveOf(int action) {
  // The action is the index, and the order of the buttons differs from it: action 1 has slot 3,
  // action 3 has slot 1. The table is built once and lives on, so references to its rows stay
  // valid.
  static const std::array<Move, 5> moves{{
      {},
      {3, "tui_gongji", {-50, 0}, {"tui_biao_xionghen", "tui_biao_xingfeng"}, "tui_te_dao"},
      {2, "tui_fangshou", {5, 0}, {"tui_biao_fadai", "tui_biao_miaoshi"}, nullptr},
      {1, "tui_jineng", {-29, 0}, {"tui_biao_miaoshi", "tui_biao_xionghen"}, "tui_te_luoshi"},
      {4, "tui_te_guang", {}, {"tui_biao_manzu", "tui_biao_xingfeng"}, "tui_te_huixue"},
  }};
  return moves.at(size_t(action));
}
// Searches the table backwards from button to action: slot 1 gives action 3. The slot must be from
// 1 to 4; for 5 the search runs past the last row, and at() throws.
int actionOf(int slot) {
  int action = PASS_ACTION_ATK;
  while (moveOf(action).slot != slot) ++action;
  return action;
}

// Keeps a reference to the window, which must therefore outlive this object.
DuelSide::DuelSide(Node& window, const std::string& who, const char* bar, int health)
    : window_(window),
      who_(who),
      head_(window.child(who + "_head")),
      health_(window.child(bar)),
      talk_(window.child<Sprite>(who + "_talk")),
      most_(health),
      hp_(health) {
  showHealth(most_);
}

// A tag "Abc" gives "#GameContest/head_abc".
std::string DuelSide::badge(std::string_view tag) {
  std::string file(tag);
  std::ranges::transform(file, file.begin(), [](char c) { return char(std::tolower(c)); });
  return "#GameContest/head_" + file;
}

void DuelSide::join(std::string_view tag) {
  name_ = std::string(tag) + LANG("PASS_TEAM_NAME");
  const auto picture = head_->child<Sprite>("head");
  picture->setPicture(badge(tag));
  picture->setVisible(true);
  window_.child<Label>("name_" + who_ + "/name")->setText(name_);
}

// ---- What it does, and what is done to it ----

void DuelSide::act(int action) {
  const auto& move = moveOf(action);
  play("anim_act", move.pose, move.offset, 1, false);
  face(move.faces);
  say(action, calm);
  if (action == PASS_ACTION_DEF) helper::music::playSound("blow_guarded");
}

void DuelSide::cheer() {
  face(moveOf(PASS_ACTION_HEAL).faces);
  say(relief, loud);
}

void DuelSide::meet(int action) {
  const float height = action != PASS_ACTION_SKILL ? 0 : who_ == "my" ? 130 : 150;  // it falls from above
  play("anim_shou", moveOf(action).effect, {0, height}, 2, false);
  helper::music::playSound(action == PASS_ACTION_HEAL ? "health_gained" : "blow_landed");
}

void DuelSide::suffer() {
  face({"tui_biao_ku", "tui_biao_yun", "tui_biao_jingya"});
  say(cry, loud);
  helper::action::shakeNode(*head_);
}

// The slot is a name under which one animation at a time hangs on the badge: a new face replaces
// the old one but leaves a pose alone. Unless it stays, the animation removes itself at its end.
// By z, faces lie lowest, then poses, then effects.
void DuelSide::play(const char* slot, const char* animation, Point offset, int z, bool stays) {
  if (const auto before = head_->find(slot)) before->remove();
  const auto end = stays ? std::optional<Action>() : removeSelf();
  helper::component::addAnimation(*head_, animation, end, offset, z)->setName(slot);
}

void DuelSide::face(const std::vector<const char*>& some) { play("anim_biao", oneOf(some), {}, 0, true); }

void DuelSide::say(int about, Mood mood) {
  std::vector<std::string_view> lines;
  for (const auto& row : csv::pass_dialog)
    if (row.tournament == about) lines.push_back(row.doc);
  // Without a line for this occasion, the bubble is left as it is.
  if (lines.empty()) return;
  constexpr int fade = 9990;
  const auto text = talk_->child<Label>("txt");
  setRich(*text, "<bb>" + std::string(oneOf(lines)));
  text->setPosition(mood == calm ? 124 : 90, 65);
  text->setSize(mood == calm ? Size{160, 98} : Size{142, 82});
  talk_->setPicture(mood == calm ? "#GameContest/talk_2" : "#GameContest/talk_1");
  talk_->setZ(3);
  // An earlier bubble may still be fading out and would take the new words with it. The tag finds
  // that action; the new one lasts 0.9 seconds in all.
  talk_->stop(fade);
  talk_->run(fadeIn(0.2f).then(wait(0.5f)).then(fadeOut(0.2f)).tagged(fade));
}

// ---- Health ----

void DuelSide::showHealth(int most) { health_->child<Label>("txt")->setText(LANG("PASS_HP", {{"now", hp_}, {"max", most}})); }

// Takes a difference, not a total: with 30 of 100 left, -50 gives 0, not -20, and the bar runs
// from 30 to 0 percent.
void DuelSide::change(int health) {
  const auto percent = [this] { return most_ > 0 ? 100 * float(hp_) / float(most_) : 0; };
  // Has to be read before hp_ changes, since percent() works from hp_.
  const float before = percent();
  hp_ = std::clamp(hp_ + health, 0, most_);
  showHealth(most_);
  helper::action::changePercent(*health_->child<Bar>("percent"), before, percent(), 0.3f);
}

// Sets the bar at once, without the run that change() gives it. Only the bar is clamped; the text
// shows the server's numbers as they are. The maximum serves this display alone, and most_ stays.
void DuelSide::settle(int health, int most) {
  hp_ = health;
  showHealth(most);
  health_->child<Bar>("percent")->setPercent(most > 0 ? std::clamp(100 * float(health) / float(most), 0.f, 100.f) : 0);
}

// ---- Moves ----

void DuelSide::rest(const google::protobuf::RepeatedField<int32_t>& turns) {
  // The list is indexed by action, not by slot: a 2 in entry 1 disables the button in slot 3.
  // Entry 0 belongs to no move, and buttons beyond the end of a short list keep their state.
  for (int action = PASS_ACTION_ATK; action < std::min(turns.size(), int(PassAciton_ARRAYSIZE)); ++action)
    button(moveOf(action).slot)->setEnabled(turns[action] <= 0);
}

// Call it after rest(): a button takes touches only if it is enabled at this moment.
void DuelSide::free(bool on) {
  for (int slot = 1; slot <= slots; ++slot) button(slot)->setTouchable(on && button(slot)->enabled());
}
