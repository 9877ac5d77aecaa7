// Gift codes and questionnaires.
#include "app/net/commands/promotion.h"

#include "app/csv/tables/ask.h"
#include "app/net/commands/mail.h"
#include "server/mail.h"
#include "server/rewards.h"
#include "server/serve.h"

using LogicMsg_pb::PlayerFlag;

namespace {

// In the questionnaire table, a row of this type holds the prizes and not a question.
constexpr int reward_row = 4;

// Looks through rows 1 to 50 and takes the first reward row. Slots whose item is 0 or less are
// left out, so a questionnaire may have fewer than four prizes. With no such row it ends in
// refuse, which does not come back; that is why no return follows.
Rewards worth(int questionnaire) {
  for (int row = 1; row <= 50; ++row)
    if (const auto ask = csv::ask(questionnaire, row); ask && ask->type == reward_row) {
      Rewards rewards;
      for (const auto& [item, count] : {std::pair{ask->reward_1, ask->reward_count_1},
                                        {ask->reward_2, ask->reward_count_2},
                                        {ask->reward_3, ask->reward_count_3},
                                        {ask->reward_4, ask->reward_count_4}})
        if (item > 0) rewards.emplace_back(item, count);
      return rewards;
    }
  refuse("没有这份问卷");
}

}  // namespace

SERVE(ASK_REWARD_LIST) { answer = shown(worth(request.id())); }

SERVE(ASK_FINISH) {
  auto& flags = me.flags();
  if (flags.ask_id() != request.id() || flags.ask_status()) refuse("这份问卷已经交过了");
  flags.set_ask_status(1);
  reward(me, worth(request.id()));
}

LIVED(promotion) {
  me.flags().set_ask_open_status(1);
  me.flags().set_ask_id(1);
  me.flags().set_ask_status(0);
}

PAGE(questionnaire, "feedback/questionnaire_survey") { json = {{"code", 0}, {"msg", wording("谢谢，我们会认真读的")}}; }

// Whoever runs the server makes the codes up; each player may use each once.
SERVE(CARD_REARD_GET) {
  auto& codes = Server::one().world().notes("codes");
  if (!codes.contains(request.key())) refuse("没有这个兑换码");
  // The lookup puts a null entry under a code that this player has not used yet, so null means
  // unused. It is a reference, and setting it to true below marks the code in the player's own
  // notes.
  auto& used = me.notes("codes")[request.key()];
  if (!used.is_null()) refuse("这个兑换码已经用过了");
  used = true;
  // A pair of item and count, in the order in which the code order below stores them.
  const auto& code = codes[request.key()];
  // Things for the bag would come without a word.
  sendMail(me, "兑换成功", "街道办", "<bb>这是兑换码带来的礼物。", {{code.at(0).get<int>(), code.at(1).get<int64_t>()}});
  say(me, wording("兑换成功，礼物在邮箱里"));
}

ORDER(code, "WORD ITEM [COUNT]  a gift code that brings this") {
  const auto word = order.word();
  const auto item = order.number(MONEY);
  Server::one().world().notes("codes")[word] = {item, order.number(1)};
}
