// proto/commands.txt at run time: for whoever handles commands without knowing them one by one.
#pragma once

#include <google/protobuf/message.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/net/command.h"

struct CommandRow {
  GameCmd command;
  std::string_view name, domain;
  bool push;                                                  // the server sends it unasked
  std::vector<const google::protobuf::Descriptor*> requests;  // the forms it can be sent in; google.protobuf.Empty: without a body
  const google::protobuf::Descriptor* answer;                 // null if the answer comes under another command
  GameCmd answered_by;
};

const std::vector<CommandRow>& commandTable();
const CommandRow* commandRow(int command);  // null: neither sent nor heard
const CommandRow* commandRow(std::string_view name);
