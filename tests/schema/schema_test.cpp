// The schema itself: whatever is new, nothing of the old is missing, and the numbers on which both sides rely are what they must be.
#include <google/protobuf/text_format.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <map>

#include "app/net/command_table.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/login.h"
#include "app/net/message.h"
#include "app/net/msg_center.h"
#include "proto/game_cmd.pb.h"

using namespace google::protobuf;

namespace {

// A value in every field, three levels deep.
void fill(Message& message, int depth = 0) {
  const Reflection& reflection = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const FieldDescriptor* field = message.GetDescriptor()->field(i);
    // V is deduced from both setters and from the value, so all three must agree exactly. That is
    // why the calls below spell out int64_t and std::string.
    const auto put = [&]<class V>(void (Reflection::*set)(Message*, const FieldDescriptor*, V) const,
                                  void (Reflection::*add)(Message*, const FieldDescriptor*, V) const, V value) {
      // Runs once for a single field and twice for a repeated one, so that lists hold more than
      // one element.
      for (int n = 0; n < 2 && (n == 0 || field->is_repeated()); ++n) (reflection.*(field->is_repeated() ? add : set))(&message, field, value);
    };
    switch (field->cpp_type()) {
      // Never zero: the first field gets -1, the second -2. Negative numbers also try the longest
      // form on the wire.
      case FieldDescriptor::CPPTYPE_INT32: put(&Reflection::SetInt32, &Reflection::AddInt32, -i - 1); break;
      // Above 32 bits, so a field that is cut down to an int on its way would show.
      case FieldDescriptor::CPPTYPE_INT64: put(&Reflection::SetInt64, &Reflection::AddInt64, (int64_t(1) << 40) + i); break;
      case FieldDescriptor::CPPTYPE_BOOL: put(&Reflection::SetBool, &Reflection::AddBool, true); break;
      // 12.3 has no exact binary form, so the text must carry enough digits to give the same float
      // back.
      case FieldDescriptor::CPPTYPE_FLOAT: put(&Reflection::SetFloat, &Reflection::AddFloat, 12.3f); break;
      case FieldDescriptor::CPPTYPE_DOUBLE: put(&Reflection::SetDouble, &Reflection::AddDouble, 0.5); break;
      // Letters beyond ASCII and a line break make the text form escape and restore them.
      case FieldDescriptor::CPPTYPE_STRING: put(&Reflection::SetString, &Reflection::AddString, std::string("工作室\n")); break;
      case FieldDescriptor::CPPTYPE_MESSAGE:
        // Messages may contain their own kind, and without this end the recursion would never
        // stop. At depth 3 plain fields are still filled, but message fields stay unset.
        if (depth == 3) break;
        for (int n = 0; n < 2 && (n == 0 || field->is_repeated()); ++n)
          fill(field->is_repeated() ? *reflection.AddMessage(&message, field) : *reflection.MutableMessage(&message, field), depth + 1);
        break;
      // Enum and unsigned fields end here too, so a schema that brings one in fails until somebody
      // handles it.
      default: ADD_FAILURE() << field->full_name() << " has a type that nobody reads";
    }
  }
}

}  // namespace

TEST(Schema, IsWhole) {
  struct {
    const char* module;
    int messages, constants;
  } const modules[] = {{"Base_pb", 25, 107},      {"ClientMsg_pb", 13, 9},  {"ConfigMsg_pb", 179, 130},
                       {"LogicMsg_pb", 265, 103}, {"GameError_pb", 0, 245}, {"GameCmd_pb", 0, 560}};
  // The counts are lower bounds: the schema may grow, but a lost message or constant fails. One
  // list of names holds both kinds, and create and member sort them out.
  for (const auto& [module, messages, constants] : modules) {
    const auto names = message::names(module);
    EXPECT_GE(std::ranges::count_if(names, [](const auto& name) { return message::create(name) != nullptr; }), messages) << module;
    EXPECT_GE(std::ranges::count_if(names, [module = module](const auto& name) { return message::member(module, name).has_value(); }), constants) << module;
  }
  const std::map<std::string, int> fields = {{"PlayerInfo", 71},   {"PlayerFlag", 174}, {"PlayerSimpleInfo", 35}, {"CompanyInfo", 49},
                                             {"EmployeeInfo", 46}, {"ConsoleInfo", 29}, {"DevelopInfo", 30},      {"SaleInfo", 23}};
  for (const auto& [name, count] : fields) EXPECT_GE(message::create(name)->GetDescriptor()->field_count(), count) << name;
}

TEST(Schema, EveryMessageTravelsPrintsAndMerges) {
  for (const char* module : {"Base_pb", "ClientMsg_pb", "ConfigMsg_pb", "LogicMsg_pb"}) {
    for (const std::string& name : message::names(module)) {
      const auto full = message::create(name), copy = message::create(name);
      if (!full) continue;  // a constant
      fill(*full);
      // First the wire: the copy starts empty, so whatever it holds has come through the bytes.
      ASSERT_TRUE(copy->ParseFromString(full->SerializeAsString())) << name;
      EXPECT_TRUE(util::MessageDifferencer::Equals(*full, *copy)) << name;
      std::string text;
      TextFormat::PrintToString(*full, &text);
      // Parsing clears the copy first, so nothing left from the wire can hide a field that the
      // text lost.
      ASSERT_TRUE(TextFormat::ParseFromString(text, copy.get())) << name;
      // The copy already equals the source, so a merge that appended lists would leave four
      // elements where there were two.
      message::merge(*copy, *full);
      EXPECT_TRUE(util::MessageDifferencer::Equals(*full, *copy)) << name;
    }
  }
}

// A closed enum would start at its first listed value and put an unknown number aside when parsed.
// These fields must start at 0 and keep any number.
TEST(Schema, NumbersThatStandForNamesReadZeroAndSurvive) {
  for (const char* path : {"PlayerSimpleInfo.league_pos", "LeagueMemberInfo.pos", "SaleInfo.tag", "CompanyOpInfo.type", "TimeBoxInfo.type",
                           "ChatSendMsg.channel", "ChatReceiveMsg.channel", "PointChangeNotify.type", "MoneyChangeNotify.type", "GameMatchInfo.type"}) {
    // Splits at the dot: "SaleInfo.tag" gives the message "SaleInfo" and the field "tag".
    const std::string name(path, strchr(path, '.')), field = strchr(path, '.') + 1;
    const auto sent = message::create(name), got = message::create(name);
    EXPECT_EQ(message::read(*sent, field), message::Value(int64_t(0))) << path;
    ASSERT_TRUE(TextFormat::ParseFromString(field + ": 77", sent.get())) << path;
    ASSERT_TRUE(got->ParseFromString(sent->SerializeAsString()));
    EXPECT_EQ(message::read(*got, field), message::Value(int64_t(77))) << path;
  }
}

TEST(Commands, KeepTheirFamiliesAndNumbers) {
  const EnumDescriptor& all = *GameCmd_pb::GameCmd_descriptor();
  // Strictly rising numbers rule out duplicates and make the order of declaration the order of
  // numbers, on which the count of each family below relies.
  for (int i = 1; i < all.value_count(); ++i) EXPECT_LT(all.value(i - 1)->number(), all.value(i)->number()) << all.value(i)->name();
  const std::map<std::string, int> fixed = {
      {"GET_GAME_ZONE", 8888},       {"TO_LOGIC_CMD_MIN", 9999},  {"LOGIN_CMD_MIN", 10000},           {"LOGIN", 10001},
      {"LOGIN_RESP", 10002},         {"CHECK_NAME", 10003},       {"CHECK_NAME_RESP", 10004},         {"CREATE_PLAYER", 10005},
      {"CREATE_PLAYER_RESP", 10006}, {"OFF_LINE", 10008},         {"LA_CLOSE_CLIENT_CONNECT", 10009}, {"LA_PLAYER_LOGIN_OK", 10010},
      {"LA_SET_FILTER_FLAG", 10011}, {"CHECK_HAS_PLAYER", 10013}, {"WORLD_TASK_SUBMIT", 13062}};
  for (const auto& [name, number] : fixed) EXPECT_EQ(message::member("GameCmd_pb", name), number) << name;
  const std::map<std::string, int> families = {
      {"LOGIN", 14},       {"PLAYER_TO_AGENT", 0}, {"PLAYER", 113}, {"ITEM", 17},  {"CEO", 6},        {"SALON", 4},   {"COMPANY", 28}, {"EMPLOYEE", 25},
      {"CONSOLE", 10},     {"DEVELOP", 28},        {"TRAVEL", 5},   {"MARKET", 8}, {"BUILDING", 14},  {"SOCIAL", 41}, {"LEAGUE", 36},  {"MISSION", 9},
      {"PAPA_MISSION", 5}, {"STALL", 5},           {"PASS", 10},    {"HACK", 10},  {"WORLD_TASK", 5}, {"ARENA", 13},  {"CENTER", 95},  {"INTER_SERVER", 5}};
  for (const auto& [family, members] : families) {
    // Members are whatever is declared between the two marks: marks at index 10 and 25 leave 25 -
    // 10 - 1 = 14. Marks next to each other give 0, as for PLAYER_TO_AGENT.
    const int first = all.FindValueByName(family + "_CMD_MIN")->index(), last = all.FindValueByName(family + "_CMD_MAX")->index();
    EXPECT_GE(last - first - 1, members) << family;
  }
}

// What can't be sent so must not compile.
template <GameCmd C, class Request>
concept CanSend = requires(MsgCenter& net) {
  // The lambda names its message type, and Clear exists on every message, so only the constraints
  // of send decide whether this compiles.
  net.send<C>([](Request& request) { request.Clear(); });
};
template <GameCmd C>
concept CanSendBare = requires(MsgCenter& net) {
  net.send<C>();
};
// A command with a request takes just its own message and can't be sent without one.
static_assert(CanSend<DEVELOP_COST, LogicMsg_pb::DevelopCostReq> && !CanSend<DEVELOP_COST, LogicMsg_pb::DevelopStart> && !CanSendBare<DEVELOP_COST>);
// A command that carries nothing is sent bare, and giving it a message is an error.
static_assert(CanSendBare<DEVELOP_LIST> && !CanSend<DEVELOP_LIST, Base_pb::Int32ID>);
// A notice comes from the server only, so neither way of sending it may compile.
static_assert(!CanSendBare<DEVELOP_CHANGE_NOTIFY> && !CanSend<DEVELOP_CHANGE_NOTIFY, LogicMsg_pb::DevelopInfo>);

TEST(Commands, SayWhatTheyCarry) {
  const auto& table = commandTable();
  EXPECT_GE(table.size(), 313u);
  for (const CommandRow& row : table) {
    EXPECT_TRUE(row.push || !row.requests.empty()) << row.name << " is never on the wire";
    // A row without an answer of its own must point to another command that answers it.
    EXPECT_TRUE(row.answer || row.answered_by != row.command) << row.name;
    EXPECT_TRUE(row.command >= 10000 && row.command <= 1000000) << row.name << " would end the connection";
    EXPECT_EQ(std::ranges::count(row.requests, nullptr), 0) << row.name;
  }
  // The answer to a login comes under a number of its own, not under that of the request.
  EXPECT_EQ(commandRow(LOGIN)->answered_by, LOGIN_RESP);
  // The same command can be sent with either of two messages.
  EXPECT_EQ(commandRow("WORLD_TASK_SUBMIT")->requests.size(), 2u);
  // The mark's number, 10000, lies within the range checked above, so only its missing row shows
  // that it is no command.
  EXPECT_EQ(commandRow(GameCmd_pb::LOGIN_CMD_MIN), nullptr);
}
