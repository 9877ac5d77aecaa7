/*
 * Plays the end of a decided fight on a panel. showFightEnd sets out all the times at once: the
 * company's cards pop up in turn, each gets its mark from stamp, and then the title comes, with
 * the rise in place or the ways to get stronger. It returns at once with the length of the whole.
 * What is played later holds copies of the numbers, so the data in FightEnd is needed only during
 * the call, while the panel has to stay.
 */
#include "app/module/investors/fight_end.h"

#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/music.h"
#include "app/module/investors/company.h"
#include "stage/kinds.h"

using namespace stage;

namespace {

void showRise(Node& panel, int before, int place) {
  const auto rise = panel.child("win");
  rise->setVisible(true);
  // Starts without width but at full height, so that it unfolds sideways, a little too far, and
  // settles.
  rise->setScale(Point{0, 1});
  rise->run(scaleTo(Point{1.3f, 1}, 0.15f).then(scaleTo(1, 0.05f)));
  helper::component::addAnimation(*rise, "paimingtisheng", removeSelf(), {}, 5);
  helper::action::rollNum(*rise->child("win_num"), before, place, {.time = 1});
}

// What makes people stronger.
void showWays(Node& panel) {
  constexpr float from_below = 647;
  const auto line = panel.child("line"), ways = line->child("up_way");
  line->setVisible(true);
  // Put down by the same distance that it then climbs, so it ends where the layout has it. The
  // ways fade in when it has arrived.
  line->setPosition(line->position() - Point{0, from_below});
  line->run(moveBy({0, from_below}, 0.2f));
  ways->setOpacity(0);
  ways->run(wait(0.2f).then(fadeIn(0.2f)));
}

enum Outcome { lost, won, drawn };

void showTitle(Node& panel, Outcome outcome) {
  const auto title = panel.child<Label>("end_title");
  title->setText(LANG(outcome == won ? "INVESTORS_MATCH_WON" : outcome == lost ? "INVESTORS_MATCH_LOST" : "INVESTORS_MATCH_DRAW"));
  helper::action::bigToSmall(*title);
  helper::music::playSound(outcome == won ? "celebration" : outcome == lost ? "loss" : "star_gained");
  if (outcome == lost) helper::component::addAnimation(*title, "duijueshibai", removeSelf(), {}, -2)->setScale(2);
  if (outcome != won) return;
  helper::component::addAnimation(*title, "tui_baoxiang", {}, {}, -2)->setScale(2);
  panel.child("light")->setVisible(true);
  panel.child("light")->run(rotateBy(360, 40).forever());
}

}  // namespace

void stamp(Node& card, int power, int against) {
  // Compares the two powers of one pair and knows nothing of the winner of the fight.
  const auto mark = make<Sprite>(power == against ? "#parts/handshake" : power > against ? "#ui/crown" : "#duel/tui_biao_ku_3");
  mark->setName("mark");
  mark->setPosition(card.size().w * 0.84f, card.size().h * 0.9f);
  mark->setScale(0);
  // The mark ends up half as wide as the card, whatever its picture measures: a card of 100 and a
  // mark of 40 give a scale of 1.25.
  mark->run(scaleTo(card.size().w * 0.5f / mark->size().w, 0.1f));
  card.add(mark, 60);
}

float showFightEnd(Node& panel, const FightEnd& end) {
  panel.setVisible(true);
  float seconds = 0;
  for (const auto& [card, who, at] : showTeam(*panel.child("staff_panel"), end.ours, 0.95f)) {
    card->setScale(0);
    card->run(wait(seconds / 2).then(scaleTo(1.2f, 0.1f)).then(scaleTo(1, 0.1f)));
    // The rival is found by the place and not by the count of cards shown, so theirs needs an
    // entry at each place that ours fills. For three cards the marks come at 0.2, 0.4 and 0.6
    // seconds, and the title at 1.2.
    card->after(seconds / 2 + 0.2f, [card = card.get(), power = who.power(), against = end.theirs.employees(at).power()] { stamp(*card, power, against); });
    seconds += 0.4f;
  }
  const Outcome outcome = !end.winner ? drawn : end.winner == global->player.account_id() ? won : lost;
  const int place = global->player.arena_rank();
  // A place of 0 before the fight means none, and any win counts as a rise from there. From 12 to
  // 9 is a rise, from 9 to 9 isn't, and an old fight without a place before never shows one.
  const bool rises = outcome == won && end.place_before && (!*end.place_before || *end.place_before > place);
  panel.after(seconds, [&panel, outcome, rises, place, before = end.place_before.value_or(0)] {
    showTitle(panel, outcome);
    if (rises) showRise(panel, before, place);
    if (outcome != won) showWays(panel);
  });
  // With three cards that makes 4.2 seconds for a rise, 3.2 for a plain win and 3.6 for a defeat
  // or a draw.
  return seconds + (rises ? 3 : outcome == won ? 2 : 2.4f);
}
