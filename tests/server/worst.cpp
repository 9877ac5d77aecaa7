/*
 * Fills a company with the widest and largest content, to show how the client copes with it. fill
 * puts real staff, things and letters into the player's store. said works on the way out: it
 * parses an answer, lets swell put long names and huge sums into it, and packs it again. That
 * changes only the copy being sent, so the server goes on reckoning with the true values.
 */
#include "server/worst.h"

#include <algorithm>
#include <array>

#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/net/command_table.h"
#include "proto/rank.pb.h"
#include "server/mail.h"

using google::protobuf::FieldDescriptor, google::protobuf::Message;

namespace {

constexpr const char *own = "MAMMOTH WOMBAT", *other = "WOMBAT MAMMOTH";  // fourteen wide letters are the most that a name may have
constexpr const char* nobodys = "Midnight Lighthouse Factory";            // unless no player has given it
// `most` has to fit into an int32, whose limit is 2,147,483,647, since swell writes it into such
// fields too.
constexpr int most = 999'999'999, letters = 30, copies = 6, game = 1;

bool isName(std::string_view field) {
  constexpr std::array names{"name",  "ceo_name",    "vs_name", "from_name", "target_name",  "game_name",         "custom_name",
                             "buyer", "seller_name", "seller",  "head_name", "impeach_name", "will_account_name", "league_name"};
  return std::ranges::find(names, field) != names.end();
}
bool isSum(std::string_view field) {
  constexpr std::array sums{"money", "point", "fans", "assets", "recall_money", "fame", "amount", "sale_price", "collect_amount", "my_value"};
  return std::ranges::find(sums, field) != sums.end();
}

struct Names {
  std::string mine, others;
};

void swell(Message& message, const Names& names) {
  const auto& has = *message.GetReflection();
  std::vector<const FieldDescriptor*> fields;
  // Lists only the fields that are set, so a part that the answer lacks isn't created by the walk.
  has.ListFields(message, &fields);
  // isSum doesn't know the word "value", so a rank's is set here, even if it was 0 or absent.
  if (auto* row = dynamic_cast<LogicMsg_pb::RankInfo*>(&message)) row->set_value(most);
  for (const auto* field : fields) {
    const bool many = field->is_repeated();
    if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
      for (int i = 0; many && i < has.FieldSize(message, field); ++i) swell(*has.MutableRepeatedMessage(&message, field, i), names);
      if (!many) swell(*has.MutableMessage(&message, field), names);
    } else if (many) {
      // Lists of plain numbers or texts stay as they are: the getters and setters below are for
      // single fields, and protobuf aborts when they are used on a repeated one.
      continue;
    } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING && isName(field->name())) {
      // The player is recognised by his present name, so anybody with the same name is shown as
      // him. An empty name stays empty.
      if (const auto name = has.GetString(message, field); !name.empty()) has.SetString(&message, field, name == names.mine ? own : names.others);
    } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT32 && isSum(field->name())) {
      // Zero and negative amounts are kept: 5 becomes 999,999,999, but 0 and -1 stay.
      if (has.GetInt32(message, field) > 0) has.SetInt32(&message, field, most);
    } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT64 && isSum(field->name())) {
      if (has.GetInt64(message, field) > 0) has.SetInt64(&message, field, most);
    }
  }
}

}  // namespace

bool worst::is(const Player* player) { return player && player->account.starts_with("worst"); }

void worst::fill(Player& me) {
  // Asked before each hiring, so that a kind already in the company isn't hired a second time.
  const auto works = [&](int kind) { return std::ranges::count(me.employees().list(), kind, &LogicMsg_pb::EmployeeInfo::employee_id) > 0; };
  for (const auto& person : csv::employee)
    if (!works(int(person.employee_id))) me.hire(int(person.employee_id));
  for (const auto& item : csv::item)
    if (item.item_id > 1000 && item.tab_type != game) me.give(int(item.item_id), 999);
  // A copy, because add() puts more into the player's things while the loop runs over them.
  const auto bag = me.items();
  for (const auto& item : bag.list())
    for (int i = 0; item.score() > 0 && i < copies; ++i) me.add(item);
  for (int i = 0; i < letters; ++i) sendMail(me, "欢迎入住游戏街", "街道办", "<bb>一点见面礼。前一位房客留下半袋薯片，请当古董看待。", {{MONEY, most}});
}

std::string worst::said(const Player& to, int command, std::string_view body) {
  const auto* row = commandRow(command);
  // Goes out unchanged if the command is unknown or has no type for its answer, as does an answer
  // that can't be parsed below.
  if (!row || !row->answer || row->domain == "promotion") return std::string(body);  // these names are keys
  // Builds an empty message of the type that the command table names. New() leaves it to the
  // caller to delete, hence the unique_ptr.
  const std::unique_ptr<Message> message(google::protobuf::MessageFactory::generated_factory()->GetPrototype(row->answer)->New());
  if (!message->ParseFromArray(body.data(), int(body.size()))) return std::string(body);
  const bool against_robots = row->domain == "rank" || row->domain == "match" || row->domain == "investors";
  // The name has to be the stored one, since swell compares it with the names in the answer.
  swell(*message, {const_cast<Player&>(to).see<LogicMsg_pb::PlayerInfo>().name(), against_robots ? nobodys : other});
  return message->SerializeAsString();
}
