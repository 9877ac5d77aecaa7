// The way into the game: is there a role, the login with its queue, making the role.
#include <fmt/format.h>

#include <algorithm>

#include "app/comm/md5.h"
#include "app/config/keys.h"
#include "app/net/commands/login.h"
#include "server/serve.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

// bad_signature also answers a returning player who is turned away because another device holds
// the role.
enum Result { accepted = 0, no_role = 1, bad_signature = 2 };

template <class M>
M parsed(std::string_view body) {
  M message;
  if (!message.ParseFromArray(body.data(), int(body.size()))) refuse("the request doesn't parse");
  return message;
}

// The MD5 runs over key, tag, account and timestamp, joined without separators, and is compared in
// capitals: a sign sent in small letters doesn't match.
bool signedBy(const Login& login) {
  auto sign = md5(fmt::format("{}{}{}{}", keys().login_key, keys().login_tag, login.account(), login.timestamp()));
  std::ranges::transform(sign, sign.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  return sign == login.sign();
}

}  // namespace

// False means that the command is none of these three and nothing was sent. A wrong signature
// still returns true, as it has had its answer.
bool Server::greet(Caller& caller, int cmd, std::string_view body) {
  if (cmd == CHECK_HAS_PLAYER) {
    const auto asked = parsed<Base_pb::StringMsg>(body);
    Base_pb::Int32IDValue has;
    has.set_id(player(asked.msg(), asked.level()).exists());
    send(caller, cmd, has.SerializeAsString());
  } else if (cmd == LOGIN) {
    const auto login = parsed<Login>(body);
    LoginResp answer;
    if (!signedBy(login)) {
      answer.set_result(bad_signature);
      send(caller, LOGIN_RESP, answer.SerializeAsString());
      return true;
    }
    caller.account = login.account();
    caller.zone = login.server_id();
    static unsigned tickets = 0;
    // Each login gets a new number, so a countdown begun for an earlier login of the same caller
    // finds nobody and stops. It must be set before welcome, which looks the caller up by it.
    caller.ticket = ++tickets;
    // The queue holds for one login: the exchange empties it, and the next one goes straight in.
    welcome(caller.ticket, login.is_reconnect(), std::exchange(queue, 0));
  } else if (cmd == CREATE_PLAYER) {
    const auto wish = parsed<CreatePlayer>(body);
    if (caller.account.empty() || wish.account() != caller.account) refuse("请先登录");
    auto& made = player(caller.account, caller.zone);
    if (made.exists()) refuse("这个账号已经有公司了");
    // A hero out of range is moved to the nearest one: 0 becomes 1, and 7 becomes 3.
    made.create(std::clamp(wish.hero_id(), 1, 3));
    send(caller, CREATE_PLAYER_RESP, "");
  } else {
    return false;
  }
  return true;
}

// Tells the place in the queue every second until it is 0, if the caller still waits by then.
void Server::welcome(unsigned ticket, bool again, int place) {
  // Looked up afresh at each step, because the caller may have gone during the second between two
  // of them.
  const auto caller = std::ranges::find(game_.callers, ticket, &Caller::ticket);
  if (caller == game_.callers.end()) return;
  if (place > 0) {
    Base_pb::Int32Value number;
    number.set_value(place);
    send(*caller, LOGIN_QUEUE_NOTIFY, number.SerializeAsString());
    stage::after(1, [=, this] {
      // With place 2 the caller hears 2, a second later 1, and a second after that the answer to
      // his login.
      if (&Server::one() == this) welcome(ticket, again, place - 1);
    });
    return;
  }
  LoginResp answer;
  // A result set beforehand answers a single login and is then cleared. It comes after the queue,
  // so the caller has waited by then.
  if (result) {
    answer.set_result(std::exchange(result, 0));
    return send(*caller, LOGIN_RESP, answer.SerializeAsString());
  }
  auto& player = this->player(caller->account, caller->zone);
  // Who lost his link comes back only while no other device has logged in: else the two would throw each other out for ever.
  const auto* there = player.caller();
  if (again && there && there != &*caller && !there->leaving) {
    answer.set_result(bad_signature);
    return send(*caller, LOGIN_RESP, answer.SerializeAsString());
  }
  answer.set_result(player.exists() ? accepted : no_role);
  if (player.exists()) {
    act([&] { *answer.mutable_player() = player.enter(*caller, again); });
    chosen = &player;
    answer.set_is_reconnect(again);
  }
  send(*caller, LOGIN_RESP, answer.SerializeAsString());
}

SERVE(GET_SERVER_TIME) {
  answer.set_id(request.id());
  answer.set_value(int32_t(Server::one().now()));
}

SERVE(CLIENT_LOGIN_OK) { me.ready(); }
