/*
 * Plays the review of one finished game as a timed sequence and then reports the knowledge it
 * brought. The constructor fills the card and the critics' rows, hides what is to appear later and
 * starts the timers. reveal() rolls up one critic's score; finishReveal() puts everything into its
 * final state, called by the last timer or by an early tap. They share the flag revealed_: once it
 * is set, timers that are still pending change nothing. Closing runs the caller's callback before
 * the window is removed.
 */
#include "app/module/main/game_mark.h"

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/item.h"
#include "app/global/dev_match.h"
#include "app/global/global.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/ground.h"
#include "app/helper/icons.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/helper/review.h"
#include "app/system/calm.h"
#include "app/system/profile.h"

using namespace stage;

namespace {

// The number of critics must agree with the array of four in the header and with the rows img_1 to
// img_4 in the layout.
constexpr int critics = 4, legend = 101, great = 80;
// The critics start at 0.01, 0.51, 1.01 and 1.51 s, and each needs 0.75 s at most. The last is
// therefore done at about 2.26 s, just before the card fades in at 2.3 s, and that fade is over
// before all_at.
constexpr float between = 0.5f, card_at = 2.3f, all_at = 3;  // seconds
constexpr Point aside{-30, 0};

// 1 to 5; 0: no word for it
int tier(int score) { return score <= 0 ? 0 : score < 20 ? 1 : score < 60 ? 2 : score < 80 ? 3 : score < legend ? 4 : 5; }

}  // namespace

GameMark::GameMark(const LogicMsg_pb::DevelopInfo& game, bool is_legend, std::function<void()> closed)
    : PopupLayer("main/GameMark", {.mask_closable = true}),
      card_(main_node->child("panel_bg")),
      panel_(main_node->child("panel")),
      scores_(helper::review::scores(game.score())),
      score_(game.score()),
      subject_(game.subject()),
      type_(game.type()),
      closed_(std::move(closed)) {
  setName("special_gamemark");
  layoutRevise();
  showCard(game, is_legend);
  showCritics();
  const auto box = panel_->child("panel_click/img_h/img_g");
  box->setVisible(app.profile.getMarkOn());
  // The setting is flipped first and the box then reads it back, so the box shows the stored
  // state. The plain pointer is enough because the box sits below the node that carries the
  // handler.
  panel_->child("panel_click")->onTouch(app.commClickHandler([box = box.get()] {
    app.profile.setMarkOn(!app.profile.getMarkOn());
    box->setVisible(app.profile.getMarkOn());
  }));
  tapAnywhere(*main_node->child("game_mark_close"), [this] { onPopClose(); });
}

void GameMark::onEnter() { global->done("review.opened"); }

void GameMark::layoutRevise() { helper::logic::celebrate(*main_node->child<Sprite>("game_mark_close")); }

void GameMark::showCard(const LogicMsg_pb::DevelopInfo& game, bool is_legend) {
  const auto exposure = panel_->child("percent_bg");
  exposure->setVisible(game.exposure() > 0);
  setRich(*exposure->child<Label>("txt"), LANG("GAME_MARK_LIGHT", {{"num", game.exposure()}}));
  // A score of 59 gives tier 2, 60 gives 3 and 80 gives 4. With tier 0 the label is hidden and no
  // text is looked up.
  const int word = tier(game.score());
  card_->child("legend")->setVisible(is_legend);
  card_->child("txt_level")->setVisible(word && !is_legend);
  if (word) card_->child<Label>("txt_level")->setText(LANG("MARK_LEVEL_", word));
  card_->child<Label>("all_mark")->setText(std::to_string(game.score()));
  card_->child("all_mark")->setVisible(!is_legend);
  const auto icon = helper::logic::getItemIcon(game.item_id());
  const auto spot = card_->child("spot");
  // The icon starts 20 below the centre, rises to it and sinks back, two seconds a round.
  icon->setPosition(spot->centre() - Point{0, 20});
  icon->setScale(icon->scale() * 0.8f);  // it stays below the name
  icon->run(moveBy({0, 20}, 1).ease(sineInOut).then(moveBy({0, -20}, 1).ease(sineInOut)).forever());
  spot->add(icon);
  const auto item = csv::item(game.item_id());
  helper::logic::setQualityName(*card_->child<Label>("txt_name"), game.custom_name(), item ? int(item->quality) : 0);
  const auto values = abilities(game.attrs());
  // The values are shown as rounded hundredths, 0.256 as 26. The layout needs a label text1, text2
  // and so on for each value.
  for (size_t i = 0; i < values.size(); ++i)
    setRich(*card_->child<Label>("game_value_bg/text" + std::to_string(i + 1)), LANG("MARK_GAME_VALUE", int(i) + 1, {{"num1", std::lround(values[i] * 100)}}));
  card_->setOpacity(0);
}

void GameMark::showCritics() {
  using namespace helper::review;
  // A place that gets no line stays null, and its row then has an empty picture and text. The
  // experts take rows 1 and 2, the general critics rows 3 and 4.
  std::array<const csv::GameFullScore*, critics> said{};
  std::ranges::copy(lines(score_, type_, expert, 2), said.begin());
  std::ranges::copy(lines(score_, type_, general, 2), said.begin() + 2);
  for (int critic = 0; critic < critics; ++critic) {
    const auto row = panel_->child("img_" + std::to_string(critic + 1));
    const auto* line = said[size_t(critic)];
    row->child<Sprite>("img_head")->setPicture(line ? "#avator/" + std::string(line->icon) : "");
    setEven(*row->child<Label>("Text_3"), line ? "<bb>" + std::string(line->doc) : "");
    row->child<Label>("mark")->setText("0");
    for (const char* part : {"img_head", "Text_3"}) {
      const auto node = row->child(part);
      node->setOpacity(0);
      // The resting place is kept in the node itself, so that finishReveal() can restore it even
      // when the slide is cut off halfway.
      node->data<Point>() = node->position();
      node->setPosition(node->position() + aside);
    }
    after(0.01f + between * float(critic), [this, critic] { reveal(critic); });
  }
  after(card_at, [this] {
    if (!revealed_) card_->run(fadeIn(0.3f));
  });
  after(all_at, [this] { finishReveal(); });
}

// His score rolls up, and he says why.
void GameMark::reveal(int critic) {
  // Without this check a timer that fires after the tap would roll the number again over the final
  // one.
  if (revealed_) return;
  const auto row = panel_->child("img_" + std::to_string(critic + 1));
  // The first quarter of a second covers three quarters of the score, the second one the rest, so
  // the roll slows down: 85 runs from 0 to 63, then from 63 to 85. The 0.01 added further down
  // keeps a product just below a whole number from being cut to one less.
  const int score = scores_[size_t(critic)], most = score * 3 / 4;
  const auto mark = row->child<Label>("mark");
  mark->run(tween(0.25f, [most](Node& node, float part) { static_cast<Label&>(node).setText(std::to_string(int(float(most) * part))); })
                .then(tween(0.25f,
                            [=](Node& node, float part) { static_cast<Label&>(node).setText(std::to_string(most + int(float(score - most) * part + 0.01f))); }))
                .then(scaleTo(1.35f, 0.08f))
                .then(scaleTo(1, 0.12f).ease(backOut)));
  helper::music::playSound("number_tick");
  for (const char* part : {"img_head", "Text_3"}) row->child(part)->run(wait(0.45f).then(fadeIn(0.3f).with(moveBy(aside * -1, 0.3f).ease(easeOut()))));
}

void GameMark::finishReveal() {
  // Both the tap and the last timer come here; the exchange lets only the first of them through.
  if (std::exchange(revealed_, true)) return;
  card_->run(fadeIn(0.3f));
  for (int critic = 0; critic < critics; ++critic) {
    const auto row = panel_->child("img_" + std::to_string(critic + 1));
    const auto mark = row->child<Label>("mark");
    // The running actions are stopped before the final values are set, or they would go on
    // overwriting them. The scale is reset too, since the number may be caught in the middle of
    // its jump to 1.35.
    mark->stop();
    mark->setScale(1);
    mark->setText(std::to_string(scores_[size_t(critic)]));
    for (const char* part : {"img_head", "Text_3"}) {
      const auto node = row->child(part);
      node->stop();
      node->setPosition(node->data<Point>());
      node->run(fadeIn(0.3f));
    }
  }
  helper::music::playSound(score_ >= great ? "celebration" : "prize_shown");
  for (const char* part : {"all_mark", "legend/score"}) card_->child(part)->run(scaleTo(1.5f, 0.08f).then(scaleTo(1, 0.2f).ease(backOut)));
  if (score_ >= great) {
    const auto paper = make<Particles>("shower");
    paper->setPosition({main_node->size().w / 2, main_node->size().h + 60});
    main_node->child("game_mark_close")->add(paper);
  }
  helper::pop::showFans();
  tellNewPiece(subject_, type_);
}

// The first tap shows everything, the next one closes.
void GameMark::onPopClose() {
  if (!revealed_) return finishReveal();
  removePopFlag();
  // The callback is taken out of the member before it runs, so a second call finds nothing to run.
  if (const auto closed = std::exchange(closed_, {})) guarded("closed", closed);
  remove();
  global->done("review.closed");
}

void tellNewPiece(int subject, int type) {
  const auto [before, now] = global->devMatch.getPieceNum(subject, type);
  // Only a changed count is told, and only if it was below 6 before: from 2 to 3 gives a message,
  // from 6 to 7 none. The table rows are read only in that case and must exist then.
  if (now != before && before < 6)
    helper::pop::message(LANG("GAME_MARK_NEW_PIECE", {{"text1", csv::game_subject(subject)->name}, {"text2", csv::game_type(type)->name}, {"num", now}}));
}
