// The megaphone, and the chat.
#include "app/net/commands/chat.h"

#include <map>

#include "app/comm/md5.h"
#include "app/config/limits.h"
#include "app/helper/mystring.h"
#include "app/net/commands/unopened.h"
#include "proto/logic.pb.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/serve.h"
#include "stage/speech.h"

SERVE(BROADCAST_SEND) {
  constexpr int breath = 10;
  const int64_t now = Server::one().now();
  if (request.str().empty() || helper::mystring::nameWidth(request.str()) > limits::shout) refuse("太长啦，删掉几个字吧");
  // Ten seconds after the last shout is still too early; the eleventh is the first that passes.
  if (now - me.flags().last_broadcast_time() <= breath) refuse("喘口气再喊");
  if (me.has(ITEM_HORN) < 1) refuse("大喇叭用完了");
  me.take(ITEM_HORN);
  me.flags().set_last_broadcast_time(int32_t(now));
  Command<BROADCAST_NOTIFY>::Answer line;
  line.set_name(me.info().name());
  line.set_msg(request.str());
  for (auto* player : Server::one().players())
    if (player != &me && player->caller()) player->push<BROADCAST_NOTIFY>(line);
  me.pushAfter<BROADCAST_NOTIFY>(line);
}

void callOut(Player& me, const char* sender, const char* text) {
  Command<BROADCAST_NOTIFY>::Answer line;
  line.set_name(wording(sender));
  line.set_msg(wording(text));
  if (me.caller()) me.push<BROADCAST_NOTIFY>(line);
}

// ---- The older chat: one line to those who share its channel ----

SERVE(CHAT_SEND_MSG) {
  using namespace LogicMsg_pb;
  constexpr size_t longest = 400;
  // This counts bytes, not characters: 133 Chinese characters of three bytes each make 399 and
  // pass, 134 make 402 and don't.
  if (request.msg().size() > longest) refuse("太长啦，删掉几个字吧");
  ChatReceiveMsg line;
  line.set_channel(request.channel());
  line.set_msg(request.msg());
  line.set_from_name(me.info().name());
  line.set_from_id(me.id());
  line.set_from_level(me.info().level());
  line.set_target_name(request.target_name());
  line.set_send_time(int32_t(Server::one().now()));
  if (request.id_item()) line.set_id_item(request.id_item());
  line.set_quality(request.quality());
  if (request.has_voice_msg()) *line.mutable_voice_msg() = request.voice_msg();
  const bool secret = request.channel() == CHAT_CHANNEL_PRIVATE;
  // Only a private line can miss its receiver, so the others count as heard from the start.
  bool heard = !secret;
  for (auto* player : Server::one().players()) {
    const auto& info = player->see<PlayerInfo>();
    // Who gets the line: in private whoever bears the target's name, in the guild channel those
    // with the sender's league id, and elsewhere everybody.
    const bool meant = secret ? info.name() == request.target_name() : request.channel() != CHAT_CHANNEL_GUILD || info.league_id() == me.info().league_id();
    // Noted before asking whether the player is connected: a private line to a company that is
    // offline isn't refused, though nothing is pushed to it.
    heard |= meant;
    if (meant && player != &me && player->caller()) player->push<CHAT_RECEIVE_MSG>(line);
    if (!secret || !meant || !isRobot(player->id())) continue;
    // The copy keeps the channel and the time; the sender and the target change places.
    ChatReceiveMsg reply = line;  // they are busy people
    reply.set_from_name(info.name());
    reply.set_from_id(player->id());
    reply.set_target_name(me.info().name());
    reply.set_msg(wording("收到！等我把手上的游戏做完"));
    me.pushAfter<CHAT_RECEIVE_MSG>(reply);
  }
  if (!heard) refuse("没有这家公司");
  me.push<CHAT_RECEIVE_MSG>(line);
}

SERVE(GET_ITEM_INFO) {
  auto* owner = Server::one().playerById(request.account_id());
  if (!owner) refuse("没有这家公司");
  answer = *owner->row<LogicMsg_pb::ItemInfoList>(&LogicMsg_pb::ItemInfo::id, request.id(), "这件东西已经不在了");
}

// ---- Voices: whoever has been told a name may hear it ----
namespace {
// Shared by both pages below and held in memory only. The map is created at the first call.
std::map<std::string, std::string>& voices() {
  static std::map<std::string, std::string> all;
  return all;
}
}  // namespace

PAGE(voice_add, "voice/add") {
  constexpr size_t most = 200;
  const std::string& wave = fields.at("voice");
  // A recording without a length is turned away before it takes up room.
  if (!stage::speech::lengthOf(wave)) {
    json["code"] = 1;
    return;
  }
  // At 200 recordings the whole store is emptied before the new one goes in, so names handed out
  // earlier find nothing from then on.
  if (voices().size() >= most) voices().clear();
  // The name comes from the second and the sound itself. The same recording sent twice within a
  // second gets the same name and merely replaces itself.
  const std::string name = md5(std::to_string(Server::one().now()) + wave);
  voices()[name] = wave;
  json["name"] = name;
}

PAGE(voice_get, "voice/get") {
  if (const auto voice = voices().find(fields.at("name")); voice != voices().end())
    json = voice->second;
  else
    json["code"] = 1;
}
