// What was said, by channel.
#pragma once

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "proto/chat.pb.h"

class ChatManager {
 public:
  using Lines = std::deque<LogicMsg_pb::ChatReceiveMsg>;

  void addMessage(const LogicMsg_pb::ChatReceiveMsg&);  // the oldest line goes when there are too many
  const Lines& getChannelMsgs(int channel) const;
  const Lines& getPrivateMsgs(std::string_view partner) const;
  const std::vector<std::string>& getPrivateTargets() const { return private_targets; }  // the newest partner first

 private:
  std::map<int, Lines> channel_msgs;
  std::map<std::string, Lines, std::less<>> private_msgs;
  std::vector<std::string> private_targets;
};
