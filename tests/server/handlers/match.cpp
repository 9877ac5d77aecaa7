// The best and the worst games of a season.
#include "app/net/commands/match.h"

#include <algorithm>

#include "app/csv/csv.h"
#include "proto/logic.pb.h"
#include "server/games.h"
#include "server/mail.h"
#include "server/ranking.h"
#include "server/serve.h"
#include "server/tables/match_rewards.h"
#include "server/tasks.h"

using namespace LogicMsg_pb;
using ranking::Sold;

namespace {

constexpr int titles[] = {GAME_MATCH_SCORE_BEST, GAME_MATCH_SCORE_WORST, GAME_MATCH_SALE_BEST, GAME_MATCH_SALE_WORST};

// Nobody has sold worst before the sale is over.
const Sold* holder(const std::vector<Sold>& games, int title) {
  const bool sales = title == GAME_MATCH_SALE_BEST || title == GAME_MATCH_SALE_WORST;
  // The worst is found as the best of the negated values: scores of 7 and 4 become -7 and -4, and
  // the 4 wins.
  const int sign = title == GAME_MATCH_SCORE_WORST || title == GAME_MATCH_SALE_WORST ? -1 : 1;
  const Sold* found = nullptr;
  const auto worth = [&](const Sold& one) { return sign * (sales ? one.money : one.game.score()); };
  for (const auto& game : games) {
    if (title == GAME_MATCH_SALE_WORST && game.until > Server::one().now()) continue;
    // Only a greater worth takes over, so of equal games the earlier in the list holds the title.
    // If no game qualifies, the result is null.
    if (!found || worth(game) > worth(*found)) found = &game;
  }
  return found;
}

Rewards titlePrizes(int tier, int title) {
  const auto row = csv::match_rewards(tier, title);
  return csv::pairs(row->str_item, row->str_count);
}

}  // namespace

SERVE(GAME_MATCH_LIST) {
  // A player whose rank_id is still 0 sees the first tier.
  const int tier = std::max(1, me.info().rank_id());
  const auto games = ranking::games(tier);
  for (const int title : titles) {
    auto& entry = *answer.add_list();
    entry.set_type(title);
    *entry.mutable_rewards() = shown(titlePrizes(tier, title));
    const auto* best = holder(games, title);
    // The title and its prizes are already in the entry, so a title nobody holds yet is still
    // listed with what it would bring.
    if (!best) continue;
    entry.set_account_id(best->game.account_id());
    entry.set_name(best->company);
    entry.set_item_id(gameItem(best->game.type(), best->game.subject(), best->platform, best->game.score()));
    entry.set_game_name(best->game.name());
    entry.set_score(best->game.score());
    entry.set_amount(int32_t(best->money));
    entry.set_expect(best->game.score() * 10);
    entry.set_time(int32_t(best->from));
  }
  answer.set_count_time(int32_t(ranking::ends()));

  // Whoever has a game on the market takes part as he comes to look.
  auto& last = me.notes("match")["season"];
  // The note keeps the start of the season last counted, and last refers to the note itself, so
  // setting it below also stores it. However often he looks, match_num grows once a season. A
  // player never counted has a null note, which differs from any start.
  if (last == ranking::begun() || std::ranges::none_of(games, [&](const Sold& one) { return one.game.account_id() == me.id(); })) return;
  last = ranking::begun();
  count(me, "match_num");
}

// One mail for each title, and a game can hold several. A game alone in its tier has both the best
// and the worst score, and the best sale too; the worst sale follows once its sale is over.
void ranking::awardTitles(Player& me) {
  const auto games = ranking::games(me.info().rank_id());
  for (const int title : titles)
    if (const auto* best = holder(games, title); best && best->game.account_id() == me.id())
      sendMail(me, "你的游戏上榜了！", "大赛组委会", "<bb>评委们还在讨论你的游戏。奖品请收好。", titlePrizes(me.info().rank_id(), title));
}
