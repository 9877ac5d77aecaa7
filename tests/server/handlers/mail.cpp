// Mails with presents.
#include "app/net/commands/mail.h"

#include <algorithm>

#include "app/net/commands/chat.h"
#include "server/economy.h"
#include "server/mail.h"
#include "server/rewards.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

namespace {

// Gives the place in the stored list, not a copy, so callers can change the mail through it or
// hand it to erase. An unknown id is refused.
auto mailOf(Player& me, int64_t id) { return me.row<RewardQueryList>(&ConfigMsg_pb::MissionRewardList::id, id, "没有这封信"); }

// The red dot of the mailbox.
void look(Player& me) {
  // In these rows is_delete means that no present is waiting, either because it was taken or
  // because there was none. The mail itself stays until it is erased. The dot is lit by a mail
  // unread or a present untaken.
  const auto& list = me.of<RewardQueryList>().list();
  me.flags().set_temp_item_red(std::ranges::any_of(list, [](const auto& mail) { return !mail.is_read() || !mail.is_delete(); }));
}

}  // namespace

void sendMail(Player& me, const char* title, const char* sender, const char* text, const Rewards& rewards) {
  // This assignment replaces the whole row, so it has to come before the other fields are set.
  auto& mail = *me.of<RewardQueryList>().add_list() = shown(rewards);
  mail.set_id(Server::one().newId());
  mail.set_title(wording(title));
  mail.set_sender(wording(sender));
  mail.set_description(wording(text));
  mail.set_reward_time(int32_t(Server::one().now()));
  mail.set_is_read(0);
  mail.set_is_delete(rewards.empty());  // nothing waits in it
  look(me);
}

void say(Player& me, const std::string& words) {
  Command<SYSTEM_NOTIFY>::Answer told;
  told.set_msg(words);
  me.push<SYSTEM_NOTIFY>(told);
}

SERVE_LIST(REWARDS_QUERY)

SERVE(MAIL_READ) {
  mailOf(me, request.id())->set_is_read(1);
  look(me);
  answer = request;
}

SERVE(REWARD_GET) {
  const auto mail = mailOf(me, request.id());
  if (mail->is_delete()) refuse("已经领取过了");
  // Marked before the presents are handed over; a second request for the same mail then ends at
  // the refusal above.
  mail->set_is_delete(1);
  mail->set_is_read(1);
  for (const auto& row : mail->list()) me.give(row.type_id(), row.num());
  look(me);
  answer.set_id(request.id());
}

SERVE(REWARD_LOG_REMOVE) {
  me.of<RewardQueryList>().mutable_list()->erase(mailOf(me, request.id()));
  // Looked at after the erasing, or the dot would still count the mail that is gone.
  look(me);
  answer = request;
}

BORN(mail) { sendMail(me, "欢迎入住游戏街", "街道办", "<bb>一点见面礼。前一位房客留下半袋薯片，请当古董看待。", {{MONEY, economy::welcome_money}}); }

LIVED(mail) {
  sendMail(me, "昨天的颁奖礼", "世界游戏展", "<bb>您忘了带走奖品。我们帮您擦过了。", {{POINT, 20}, {22021, 3}});
  sendMail(me, "电梯检修通知", "物业", "<bb>周三中午停一小时。楼梯间有灯，偶尔亮。", {});
}

ORDER(mail, "ITEM [COUNT]  a mail with a present comes") {
  // The numbers are read in the order they were typed, so the item has to be read before the
  // count.
  const auto item = order.number(MONEY);
  sendMail(order.me(), "一份礼物", "朋友", "<bb>打开看看吧。", {{item, order.number(1)}});
}
