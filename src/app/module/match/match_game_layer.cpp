// The game that holds a title of the match, and what the title brings.
#include <charconv>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/helper/reward_pairs.h"
#include "app/helper/rewards.h"
#include "app/helper/time.h"
#include "app/module/match/doors.h"
#include "proto/logic.pb.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

constexpr int perfect = 101;
// The clock is shifted by eight hours and wrapped at midnight: a time of 0 is shown as 8 hours,
// and 60000 becomes 88800 % 86400 = 2400, which is 40 minutes past midnight.
constexpr int64_t match_clock = 8 * 3600, day = 86'400;  // the match goes by its own time of day

// An item that is a game is called "genre,subject,platform".
std::string kindOf(csv::Text name) {
  std::string kind;
  // The parts are joined with slashes, and a number is replaced by its text: "a,b,3" becomes
  // "a/b/" and the text SCOPE_NAME_3. A part counts as a number as soon as it begins with one.
  for (const auto part : csv::texts(name, ',')) {
    int platform = 0;
    const bool number = std::from_chars(part.data(), part.data() + part.size(), platform).ec == std::errc();
    kind += (kind.empty() ? "" : "/") + (number ? LANG("SCOPE_NAME_", platform) : std::string(part));
  }
  return kind;
}

// Works on its own copy of the title's data, because the rewards are drawn from it again whenever
// the layout is revised. The details of the game are filled in once, and only if somebody holds
// the title.
class MatchGameLayer final : public PopupLayer {
 public:
  MatchGameLayer(GameMatchInfo info, int64_t end_time)
      : PopupLayer("match/MatchGameLayer", {.mask_closable = true, .pop_layer = 2}), info_(std::move(info)), end_time_(end_time) {
    const bool held = info_.account_id() != 0;
    // The type is kept within 1 to 4, so that a picture and a text are named for any number the
    // server sends: 0 becomes 1, and 9 becomes 4.
    window_->child<Sprite>("img")->setPicture("#match/title_" + std::to_string(std::clamp(info_.type(), 1, 4)));
    text("caption", LANG("MATCH_TITLE_", std::clamp(info_.type(), 1, 4)));
    text("name", held ? withoutTags(info_.name()) : LANG("MATCH_NOT_MAN"));
    window_->child("txt_no")->setVisible(!held);
    window_->child("held")->setVisible(held);
    if (held) showGame();
    showRewards();
    helper::action::panelComeIn(*main_node);
  }

 private:
  void layoutRevise() override { showRewards(); }
  void showRewards() {
    const auto panel = window_->child("reward_des/reward_panel");
    // The panel is emptied first, because this runs from the constructor and again from
    // layoutRevise().
    panel->clear();
    helper::logic::addReward(*panel, pairsOf(info_.rewards()), true, "<w>");
  }
  void text(std::string_view name, const std::string& words) { setRich(*window_->child<Label>(name), words); }

  void showGame() {
    // The item may be missing from the table; the quality then counts as 0 and the kind is made
    // from an empty name.
    const auto item = csv::item(info_.item_id());
    const auto place = window_->child("held/panel_game");
    const auto card = helper::component::createItemIcon(info_.item_id());
    card->setScale(1.5f);
    card->setPosition(place->centre());
    place->add(card);
    const bool best = info_.type() == GAME_MATCH_SCORE_BEST || info_.type() == GAME_MATCH_SALE_BEST;
    const bool sales = info_.type() == GAME_MATCH_SALE_BEST || info_.type() == GAME_MATCH_SALE_WORST;
    // The title counts as won only when the server's time is past the end; at the very second of
    // the end it is still shown as the best or worst so far.
    window_->child<Plaque>("held/img_state")
        ->setText(LANG(global->comm.server_time > end_time_ ? "MATCH_STATE_WON"
                       : best                               ? "MATCH_STATE_BEST"
                                                            : "MATCH_STATE_WORST"));
    // The quality gives the tag that opens the line. The game's own name is stripped of tags, so
    // it cannot change that style.
    text("held/game_name", "<" + std::string(helper::logic::getQualityRichTag(item ? int(item->quality) : 0)) + ">" + withoutTags(info_.game_name()));
    text("held/txt1", LANG("MATCH_COMPANY", {{"name", withoutTags(info_.name())}}));
    text("held/txt2", kindOf(item ? item->name : ""));
    text("held/txt3", LANG("MATCH_GAME_TIME", {{"time", helper::time::intToCountDown((match_clock + info_.time()) % day)}}));
    text("held/txt4", LANG("MATCH_GAME_QI", {{"num", helper::mystring::grouped(info_.expect())}}));
    // Sales titles show the amount and ignore the score. For the others a score of 101 is replaced
    // by a text of its own, while 100 still appears as a number.
    text("held/score_bg/score", sales                      ? LANG("MATCH_MONEY", {{"num", helper::mystring::grouped(info_.amount())}})
                                : info_.score() == perfect ? LANG("MATCH_MAX")
                                                           : LANG("MATCH_SCORE", {{"num", info_.score()}}));
  }

  GameMatchInfo info_;
  int64_t end_time_;
  Ref<Node> window_ = main_node->child("img_bg");
};
WINDOW(doors::matchGame, MatchGameLayer);

}  // namespace
