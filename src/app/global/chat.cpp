/*
 * Sorts incoming chat lines by channel or private partner, after dropping those from blacklisted
 * senders.
 */
#include "app/global/chat.h"

#include "app/app.h"
#include "app/config/config.h"
#include "app/global/friend.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/net/commands/chat.h"
#include "proto/logic.pb.h"

using LogicMsg_pb::ChatReceiveMsg;

namespace {

// Lines come one at a time, so dropping one is enough to keep the limit.
void keep(ChatManager::Lines& lines, const ChatReceiveMsg& line) {
  lines.push_back(line);
  if (int(lines.size()) > app.config.game.MAX_CHAT_ROWS) lines.pop_front();
}

// A lookup adds no entry; unknown keys share one empty list, so the reference stays valid.
template <class Map, class Key>
const ChatManager::Lines& linesOf(const Map& map, const Key& key) {
  static const ChatManager::Lines none;
  const auto found = map.find(key);
  return found == map.end() ? none : found->second;
}

}  // namespace

void ChatManager::addMessage(const ChatReceiveMsg& line) {
  if (line.channel() != LogicMsg_pb::CHAT_CHANNEL_PRIVATE) return keep(channel_msgs[line.channel()], line);
  // The player's own lines go under the name of the one addressed, so both sides of a talk share a
  // list.
  const auto& partner = line.from_id() == global->player.account_id() ? line.target_name() : line.from_name();
  const auto [lines, is_new] = private_msgs.try_emplace(partner);
  keep(lines->second, line);
  // Only a first line puts a partner in front; later ones don't move him.
  if (is_new) private_targets.insert(private_targets.begin(), partner);
}

const ChatManager::Lines& ChatManager::getChannelMsgs(int channel) const { return linesOf(channel_msgs, channel); }
const ChatManager::Lines& ChatManager::getPrivateMsgs(std::string_view partner) const { return linesOf(private_msgs, partner); }

IN_GAME(CHAT_RECEIVE_MSG) {
  if (!global->friend_.isBlack(answer.from_id())) global->chat.addMessage(answer);
}
