/*
 * Builds the table of commands on first use and finds its rows by number or by name. The included
 * list gives messages by name, and these become protobuf descriptors on the way. Both lookups
 * return pointers into the one static table, which doesn't change after it is built, so they stay
 * valid while the program runs.
 */
#include "app/net/command_table.h"

#include <algorithm>
#include <unordered_map>

#include "proto/game_cmd.pb.h"

using google::protobuf::Descriptor;
using google::protobuf::DescriptorPool;

namespace {

// A row as table.inc writes it, so the order of these members has to fit the rows there.
struct Written {
  GameCmd command;
  const char *name, *domain;
  bool push;
  std::vector<const char*> requests;
  const char* answer;
  GameCmd answered_by;
};

}  // namespace

const std::vector<CommandRow>& commandTable() {
  static const std::vector<CommandRow> table = [] {
    using enum GameCmd_pb::GameCmd;
    const Written written[] = {
#include "app/net/commands/table.inc"
    };
    const auto type = [](const char* name) { return DescriptorPool::generated_pool()->FindMessageTypeByName(name); };
    std::vector<CommandRow> rows;
    for (const Written& row : written) {
      std::vector<const Descriptor*> requests;
      for (const char* name : row.requests) requests.push_back(type(name));
      rows.push_back({row.command, row.name, row.domain, row.push, std::move(requests), type(row.answer), row.answered_by});
    }
    return rows;
  }();
  return table;
}

// The index is built once from the table. If two rows had the same number, the later one would
// win.
const CommandRow* commandRow(int command) {
  static const std::unordered_map<int, const CommandRow*> rows = [] {
    std::unordered_map<int, const CommandRow*> found;
    for (const CommandRow& row : commandTable()) found[row.command] = &row;
    return found;
  }();
  const auto found = rows.find(command);
  return found == rows.end() ? nullptr : found->second;
}

// Goes through the rows one by one and takes the first with this name.
const CommandRow* commandRow(std::string_view name) {
  const auto found = std::ranges::find(commandTable(), name, &CommandRow::name);
  return found == commandTable().end() ? nullptr : &*found;
}
