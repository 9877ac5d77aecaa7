/*
 * Runs the game's server inside the process: three ports, for the web, the game and the console,
 * are served from a poll of the stage's loop. A request is cut out of the caller's bytes by
 * onRequest and passed by answer to the handler registered for its command. What it changed is
 * then written and told by hold, or taken back by undo if it was refused. Players are kept under
 * zone and account, each with a file of his own if there is a folder.
 */
#include "server/server.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "app/config/keys.h"
#include "app/net/commands/login.h"
#include "app/net/packet.h"
#include "proto/base.pb.h"
#include "proto/game_cmd.pb.h"
#include "server/serve.h"
#include "server/worst.h"
#include "stage/large.h"
#include "stage/loop.h"
#include "stage/web.h"

using GameCmd_pb::GameCmd_Name;

namespace {
Server* last = nullptr;
constexpr size_t longest_request = 1 << 20;
}  // namespace

namespace serving {
// Made at the first question: whoever registers does so before main.
struct Registered {
  std::map<int, Handler> handlers;
  std::map<std::string, Timer> timers;
  std::vector<Born> births, lives, crownings, days, growths;
  std::vector<Open> openings;
  std::map<std::string, Known> orders;
  std::map<std::string, Page> pages;
};
static Registered& all() {
  // Built at the first call, so registrations from other files work in whatever order their
  // statics are initialised.
  static Registered registered;
  return registered;
}
std::map<int, Handler>& handlers() { return all().handlers; }
std::map<std::string, Timer>& timers() { return all().timers; }
std::vector<Born>& births() { return all().births; }
std::vector<Born>& lives() { return all().lives; }
std::vector<Born>& crownings() { return all().crownings; }
std::vector<Born>& days() { return all().days; }
std::vector<Born>& growths() { return all().growths; }
std::vector<Open>& openings() { return all().openings; }
std::map<std::string, Known>& orders() { return all().orders; }
std::map<std::string, Page>& pages() { return all().pages; }
}  // namespace serving

Server::Server(Options options) : options_(std::move(options)), web_(options_.web), game_(options_.game), console_(options_.console) {
  // Set before anything else, since code that runs during the start may reach the server through
  // one().
  last = this;
  if (!options_.folder.empty()) std::filesystem::create_directories(options_.folder);
  world_ = std::make_unique<Keep>(options_.folder.empty() ? "" : options_.folder + "/world.txt");
  game_.onData = [this](Caller& caller) { onRequest(caller); };
  game_.onGone = [](Caller& caller) {
    if (caller.player) caller.player->leave();
  };
  web_.onData = [this](Caller& caller) { onWeb(caller); };
  console_.onData = [this](Caller& caller) { onConsole(caller); };
  if (!options_.folder.empty())
    for (const auto& file : std::filesystem::directory_iterator(options_.folder)) {
      const auto name = file.path().stem().string();
      const auto at = name.find('@');
      if (at != std::string::npos && file.path().extension() == ".txt") player(serving::unescaped(name.substr(at + 1)), std::stoi(name));
    }
  // Robots come before the openings, which count on them, and after the files, so that robots read
  // back aren't made again.
  act([&] {
    peopled();
    for (const auto& open : serving::openings()) open();
  });
  poller_ = stage::poll([this] { serve(); });
}
Server::~Server() {
  // The poll's function holds this server, so it must not run any more.
  stage::cancel(poller_);
  game_.drop();
  // If a newer server has taken the place, it stays.
  if (last == this) last = nullptr;
}
Server& Server::one() {
  if (!last) throw std::logic_error("no server runs");
  return *last;
}
std::string Server::url() const { return fmt::format("http://127.0.0.1:{}", web_.number()); }

int64_t Server::now() const { return stage::deviceTime() + jumped; }
// Rounded, but at least one second: at speed 60, 600 seconds become 10, and 10 become 1.
int64_t Server::lasting(double seconds) const { return std::max<int64_t>(1, int64_t(seconds / options_.speed + 0.5)); }
// The first question fixes the time; later ones read it from the notes.
int64_t Server::openTime() {
  auto& opened = world().notes("opened");
  if (opened.is_null()) opened = now();
  return opened;
}
int64_t Server::newId() {
  auto& last_id = world().notes("ids")["last"];
  last_id = (last_id.is_null() ? 1'000'000'000 : last_id.get<int64_t>()) + 1;
  return last_id;
}

// Makes the player at the first mention, even if he has no role yet; exists tells the difference.
// The account is escaped because the key also names the file.
Player& Server::player(std::string_view account, int zone) {
  const auto key = fmt::format("{}@{}", zone, stage::escaped(account));
  auto& player = players_[key];
  if (!player) player = std::make_unique<Player>(std::string(account), zone, options_.folder.empty() ? "" : fmt::format("{}/{}.txt", options_.folder, key));
  return *player;
}
std::vector<Player*> Server::players() {
  std::vector<Player*> all;
  for (const auto& [key, player] : players_)
    if (player->exists()) all.push_back(player.get());
  return all;
}
std::vector<Player*> Server::robots() {
  auto all = players();
  std::erase_if(all, [](const Player* player) { return !player->account.starts_with("robot"); });
  std::ranges::sort(all, {}, &Player::id);
  return all;
}
Player* Server::playerById(int64_t id) {
  for (auto* player : players())
    if (player->id() == id) return player;
  return nullptr;
}

// ---- A change is whole, or there is none ----

void Server::hold(Player* asking, const Player::Word* answer) {
  // Emptied first, so that whatever is touched while settling gathers in a new list, which the
  // last line writes.
  const auto keeps = std::exchange(touched_, {});
  for (auto* keep : keeps) keep->hold();  // written before anybody hears of it
  for (auto* keep : keeps)
    if (auto* player = dynamic_cast<Player*>(keep); player && player != asking) player->settle(nullptr);
  // The asker comes last, after the others who were changed by his request.
  if (asking) asking->settle(answer);
  for (auto* keep : std::exchange(touched_, {})) keep->hold();  // what was counted for it: no later refusal takes that back
}
void Server::undo() {
  for (auto* keep : std::exchange(touched_, {})) {
    keep->undo();
    if (auto* player = dynamic_cast<Player*>(keep)) player->forget();
  }
}

// ---- The game's link ----

void Server::serve() {
  web_.serve();
  game_.serve();
  console_.serve();
  // Timers run for players who aren't connected, too.
  for (const auto& [key, player] : players_) player->runTimers();
  if (!touched_.empty()) hold();  // a test has changed something by hand
}

void Server::send(Caller& caller, int cmd, std::string_view body, int error) {
  std::string swollen;
  // body is only a view: swollen and twisted own the bytes and have to live until say. Errors go
  // out unchanged.
  if (!error && worst::is(caller.player)) body = swollen = worst::said(*caller.player, cmd, body);
  std::string twisted;
  if (!error && twist) body = twisted = twist(cmd, body);
  if (body.size() > size_t(packet::longest_reply))
    stage::log(fmt::format("server: the client can't take {} bytes of {}", body.size(), GameCmd_Name(GameCmd(cmd))));
  std::string bytes;
  // The head has the command, the body's length and the error, in this order; the body follows.
  packet::append(bytes, uint32_t(cmd));
  packet::append(bytes, uint32_t(body.size()));
  packet::append(bytes, uint32_t(error));
  caller.say(bytes.append(body));
}

void Server::onRequest(Caller& caller) {
  const auto bad = [&](std::string_view why) {
    stage::log(fmt::format("server: hangs up, {}", why));
    caller.in.clear();
    caller.hangUp();
  };
  size_t at = 0;
  // The bytes may hold several requests or a part of one. at moves past those that are used, and
  // what is left waits for the next call.
  while (caller.in.size() - at >= packet::request_head && !caller.leaving) {
    const auto bytes = std::string_view(caller.in).substr(at);
    const int cmd = packet::number(bytes, 0), sequence = packet::number(bytes, 8);
    const auto length = uint32_t(packet::number(bytes, 4));
    // The sum covers the first 16 bytes, among them the length, so it is checked before the length
    // is used.
    if (uint32_t(packet::number(bytes, 16)) != packet::check(keys().head_check, bytes.substr(0, 16))) return bad("the head's sum is wrong");
    if (length > longest_request) return bad("a request is too long");
    // The body isn't all there yet; the head is read again when more has come.
    if (bytes.size() - packet::request_head < length) break;
    const std::string body(bytes.substr(packet::request_head, length));
    if (uint32_t(packet::number(bytes, 12)) != packet::check(keys().body_check, body)) return bad("the body's sum is wrong");
    // The first request may have any number; after 7 only 8 will do.
    if (caller.sequence && sequence != caller.sequence + 1) return bad(fmt::format("request {} came after {}", sequence, caller.sequence));
    caller.sequence = sequence;
    at += packet::request_head + length;
    heard.push_back({cmd, sequence, body});
    if (heard.size() > 1000) heard.pop_front();
    answer(caller, cmd, body);
  }
  caller.in.erase(0, at);
}

void Server::answer(Caller& caller, int cmd, std::string_view body) {
  // Dropped without any reply, though its sequence number has been used.
  if (lose_next.erase(cmd)) return;
  Player* me = caller.player;
  const auto refused = [&](const std::string& why, int code) {
    // First of all, so that nothing of a refused request stays behind when the error goes out.
    undo();
    Base_pb::StringMsg text;
    text.set_msg(why);
    send(caller, cmd == LOGIN ? LOGIN_RESP : cmd == CREATE_PLAYER ? CREATE_PLAYER_RESP : cmd, text.SerializeAsString(), code);
  };
  try {
    // Taken out as it is used, so the same wish doesn't refuse twice.
    if (const auto wish = refuse_next.extract(cmd)) refuse(wish.mapped().why, wish.mapped().code);
    if (greet(caller, cmd, body)) return hold();
    if (!me) refuse("请先登录");
    Player::Word word{cmd, ""};
    const auto handler = serving::handlers().find(cmd);
    // A command without a handler still gets an answer, with an empty body, and is logged the
    // first time only.
    if (handler != serving::handlers().end())
      word.body = handler->second(*me, body);
    else if (unserved_.emplace(cmd, true).second)
      stage::log(fmt::format("server: nothing serves {} yet", GameCmd_Name(GameCmd(cmd))));
    hold(me, &word);
  } catch (const Refusal& no) {
    refused(no.what(), no.code);
  } catch (const std::exception& error) {
    // An unexpected failure is undone like a refusal, and the player gets code 500 instead of its
    // text.
    stage::log(fmt::format("server: {} in {}", error.what(), GameCmd_Name(GameCmd(cmd))));
    refused(wording("服务器打了个盹，请再试一次"), 500);
  }
}

// ---- For tests ----

void Server::play(double seconds, double frame) {
  const auto settled = [this] {
    // Steps of no length move bytes without letting time pass. The limit turns an endless exchange
    // into an error.
    for (int i = 0; i < 1'000'000; ++i) {
      stage::finishPictures();
      stage::step(0);
      if (!stage::bytesUnderWay() && !game_.busy() && !web_.busy() && !console_.busy()) return;
    }
    throw std::runtime_error("the bytes never come to rest");
  };
  settled();
  // The last step is cut to fit: 1 second in frames of 0.4 runs 0.4, 0.4 and 0.2. The small bound
  // ignores what rounding leaves over.
  for (double left = seconds; left > 1e-9; left -= frame) {
    stage::step(std::min(frame, left));
    settled();
  }
}
