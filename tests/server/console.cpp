// What a person, or a test, can tell the server. "help" lists it all.
#include <fmt/format.h>
#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <algorithm>
#include <charconv>

#include "app/csv/tables/company_exp.h"
#include "app/net/command_table.h"
#include "app/net/packet.h"
#include "proto/game_cmd.pb.h"
#include "server/serve.h"
#include "stage/loop.h"

namespace serving {

// Relies on refuse never returning, since the next line follows the pointer.
Player& Order::me() const {
  if (!Server::one().chosen) refuse("nobody has logged in yet; choose with: as ACCOUNT [ZONE]");
  return *Server::one().chosen;
}
std::string Order::word() {
  // With nothing but blanks left, the search gives npos, and removing more than there is would be
  // undefined; the minimum empties the view instead. A word at the end of the line is then simply
  // empty.
  rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size()));
  const auto found = rest_.substr(0, rest_.find(' '));
  rest_.remove_prefix(found.size());
  return std::string(found);
}
int64_t Order::number(int64_t otherwise) {
  const auto text = word();
  if (text.empty()) return otherwise;
  int64_t value = 0;
  // The whole word must be read: "12x" stops at the x and is refused, and so is "+5", because
  // from_chars knows only the minus sign.
  if (std::from_chars(text.data(), text.data() + text.size(), value).ptr != text.data() + text.size()) refuse(text + " is no number");
  return value;
}
std::string Order::rest() {
  rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size()));
  // Takes everything, so words and numbers must be read before it; afterwards the order is empty.
  return std::string(std::exchange(rest_, {}));
}

}  // namespace serving

namespace {

GameCmd command(const std::string& name) {
  GameCmd cmd;
  if (!GameCmd_pb::GameCmd_Parse(name, &cmd)) refuse(name + " is no command");
  return cmd;
}

bool parse(const std::string& text, google::protobuf::Message& into) {
  // Failed parses are ordinary here, as set tries two messages in turn, so the parser's complaints
  // are swallowed instead of logged.
  struct Quiet : google::protobuf::io::ErrorCollector {
    void AddError(int, int, const std::string&) override {}
  } quiet;
  google::protobuf::TextFormat::Parser parser;
  parser.RecordErrorsTo(&quiet);
  return parser.ParseFromString(text, &into);
}

}  // namespace

std::string Server::tell(std::string_view text) {
  serving::Order order(text);
  const auto name = order.word();
  const auto known = serving::orders().find(name);
  if (known == serving::orders().end()) return name.empty() ? "" : name + " is unknown, see: help";
  try {
    // A refusal anywhere inside the order arrives below as an exception, and its text becomes the
    // whole reply.
    act([&] { known->second.obey(order); });
  } catch (const std::exception& no) {
    return no.what();
  }
  return order.reply.empty() ? "done" : order.reply;
}

void Server::onConsole(Caller& caller) {
  // Only complete lines are obeyed. After "help\nas m" the "as m" stays in the buffer until its
  // line break comes.
  for (size_t end; (end = caller.in.find('\n')) != std::string::npos; caller.in.erase(0, end + 1)) {
    auto line = caller.in.substr(0, end);
    if (line.ends_with('\r')) line.pop_back();
    caller.say(tell(line) + "\n");
  }
}

ORDER(help, "lists these") {
  for (const auto& [name, known] : serving::orders()) {
    const std::string_view help = known.help;
    // Two blanks part the arguments from the explanation: "KIND  an employee" splits there, while
    // "lists these" has no gap and is all explanation. A new order with arguments must keep to
    // this.
    const size_t gap = help.find("  ");
    const std::string_view words = gap == help.npos ? "" : help.substr(0, gap), what = gap == help.npos ? help : help.substr(gap + 2);
    order.reply += fmt::format("{:34}{}\n", fmt::format("{} {}", name, words), what);
  }
}
ORDER(unserved, "[DOMAIN]  what the client may ask for and nobody serves yet") {
  const auto domain = order.word();
  for (const auto& row : commandTable())
    if (!row.requests.empty() && row.domain != "login" && !serving::handlers().contains(row.command) && (domain.empty() || row.domain == domain))
      order.reply += fmt::format("{}: {}\n", row.domain, row.name);
}
ORDER(as, "ACCOUNT [ZONE]  the orders after this one mean this player") {
  const auto account = order.word();
  auto& player = Server::one().player(account, int(order.number(1)));
  // Checked before the choice is made, so a refused order leaves the earlier player chosen.
  if (!player.exists()) refuse(account + " has no role there");
  Server::one().chosen = &player;
}

// ---- What a player has ----
ORDER(give, "ITEM [COUNT]  an item or a resource by its item id: 1 money, 2 points, 6 experience") {
  // Read in a statement of its own, because C++ doesn't fix the order in which arguments are
  // evaluated, and item and count could change places.
  const int item = int(order.number());
  order.me().give(item, order.number(1));
}
ORDER(take, "ITEM [COUNT]  as give, but it goes") {
  const int item = int(order.number());
  order.me().take(item, order.number(1));
}
ORDER(hire, "KIND  an employee") { order.me().hire(int(order.number())); }
ORDER(live, "a hundred days go by for the company; log in again to see them") {
  // Counts from the company's creation: refused when that lies Player::lived or more in the past.
  if (order.me().info().create_time() <= Server::one().now() - Player::lived) refuse("it has lived as long already");
  order.me().live();
}
ORDER(set, "FIELD: VALUE ...  of the player's record or flags: set level: 20 fame: 300") {
  const auto text = order.rest();
  LogicMsg_pb::PlayerInfo info;
  LogicMsg_pb::PlayerFlag flags;
  // The whole text must fit one of the two messages, so fields of both in one order are refused.
  // Merging then touches only the fields named.
  if (parse(text, info))
    order.me().info().MergeFrom(info);
  else if (parse(text, flags))
    order.me().flags().MergeFrom(flags);
  else
    refuse("neither the record nor the flags have all of this");
  // The experience needed next depends on the level, so it must follow when the level is set.
  if (info.has_level()) order.me().info().set_next_exp(experienceFrom(info.level()));
}
ORDER(push, "COMMAND [FIELD: VALUE ...]  any notice, its message written as text") {
  const auto name = order.word();
  const auto* row = commandRow(name);
  if (!row || !row->answer) refuse(name + " is nothing that the client hears");
  // The factory owns the prototype, but New makes an object for the caller, which the pointer
  // frees.
  const std::unique_ptr<google::protobuf::Message> message(google::protobuf::MessageFactory::generated_factory()->GetPrototype(row->answer)->New());
  if (!parse(order.rest(), *message)) refuse("a " + row->answer->name() + " has no such field or value");
  order.me().say(row->command, message->SerializeAsString());
}

// ---- Troubles ----
ORDER(refuse, "COMMAND [CODE] [TEXT]  the next request of this command") {
  const int cmd = command(order.word());
  // The code comes before the text, as rest would swallow it: "refuse COMPANY_CREATE 14 too poor"
  // gives 14 and "too poor".
  const int code = int(order.number(1));
  Server::one().refuse_next[cmd] = {order.rest(), code};
}
ORDER(lose, "COMMAND  the next request of this command gets no answer") { Server::one().lose_next.insert(command(order.word())); }
ORDER(delay, "MILLISECONDS  every word takes so long; 0 ends it") { Server::one().line().delay = double(order.number()) / 1000; }
ORDER(slow, "BYTES  a second go over the line; 0 ends it") { Server::one().line().rate = double(std::max<int64_t>(0, order.number())); }
// A negative number would turn into a huge size_t, so it counts as 0.
ORDER(split, "BYTES  go out at once; 0 ends it") { Server::one().line().piece = size_t(std::max<int64_t>(0, order.number())); }
ORDER(cut, "[BYTES]  the line breaks after so many more") {
  const auto bytes = order.number();
  // Zero or less breaks the line at once instead of later.
  if (bytes > 0)
    Server::one().line().cut_after = long(bytes);
  else
    Server::one().line().drop();
}
// An absolute time, so a second order replaces the first rather than adding to it.
ORDER(silence, "SECONDS  nobody is heard or answered") { Server::one().line().silent_until = stage::now() + double(order.number(60)); }
ORDER(close, "SECONDS  nobody can call") { Server::one().line().closed_until = stage::now() + double(order.number(10)); }
ORDER(garbage, "COMMAND_ID LENGTH  a packet's head with these numbers") {
  auto* caller = order.me().caller();
  if (!caller) refuse("the player is not here");
  // Only the head goes out, straight to the caller: whatever length it claims, no body follows.
  std::string head;
  packet::append(head, uint32_t(order.number(9999)));
  packet::append(head, uint32_t(order.number()));
  packet::append(head, 0);
  caller->say(head);
}
ORDER(queue, "PLACE  of the next login") { Server::one().queue = int(order.number(3)); }
ORDER(result, "RESULT  of the next login: 2 and 3 bad signature, 5 bad account, 6 full, others forbidden") { Server::one().result = int(order.number(6)); }
// Adds up over several orders.
ORDER(jump, "SECONDS  the server's clock goes ahead; above 200 the client logs out") { Server::one().jumped += order.number(); }
ORDER(web, "PATH STATUS|JSON  the web service's next answer there: web user/reg {\"code\": 200, \"msg\": \"\"}") {
  const auto path = order.word();
  // With exceptions off, bad text gives a discarded value that can be refused in plain words. A
  // bare status such as 503 is valid JSON too, so it needs no case of its own.
  const auto answer = nlohmann::json::parse(order.rest(), nullptr, false);
  if (answer.is_discarded()) refuse("that is no JSON");
  // Answers for one path line up, so several can be prepared in advance.
  Server::one().web_answers[path].push_back(answer);
}
