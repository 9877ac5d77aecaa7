/*
 * Turns the byte stream of one socket into packets for registered listeners, and sends numbered
 * requests the other way. Received bytes go through onData, which joins them to what was left in
 * buf, frames them, tells the gate (MsgControl) that an answer came and triggers the MsgListener.
 * Requests go through send, which asks the same gate first. A pause stops the dispatch but not the
 * link, so what arrives meanwhile piles up in buf. Listeners may call back into this class during
 * a dispatch, and much of the order below exists for that.
 */
#include "app/net/msg_center.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>

#include "app/comm/md5.h"
#include "app/config/keys.h"
#include "app/net/commands/login.h"
#include "app/net/msg_control.h"
#include "app/net/msg_monitor.h"
#include "app/net/packet.h"
#include "app/net/pause.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "proto/game_cmd.pb.h"
#include "stage/loop.h"

struct MsgCenter::Parts {
  stage::Socket socket;
  std::string buf;    // received, and not yet heard: a cut packet, behind all that wait for a scene
  unsigned link = 0;  // changes with every end of a link
  // Raised before each request goes out and set to 0 by init(), so the first request on a new link
  // carries 1.
  int send_sequence = 0;
  int64_t last_at = 0;  // when the server last told its time
  std::function<void()> onConnected;
  std::string last_ip;
  int last_port = 0, again = 0;
  std::shared_ptr<MsgListener> listen_manager;
  std::unique_ptr<MsgMonitor> msg_monitor;
  std::unique_ptr<MsgControl> msg_control;
};

namespace {
MsgCenter* last = nullptr;
int pauses = 0;      // so far
bool waits = false;  // what the link brings

// With its link a cut packet is worth nothing. Those that came whole before it are still heard.
void dropCut(std::string& received) {
  size_t whole = 0;
  // Stops at the first packet that isn't whole. With a 5-byte body and then 6 stray bytes, the
  // first packet takes 12 + 5 = 17, the rest is cut, and 17 bytes stay.
  for (auto next = packet::reply(received); next.state == packet::Reply::whole; next = packet::reply(std::string_view(received).substr(whole)))
    whole += packet::reply_head + next.body.size();
  received.resize(whole);
}

}  // namespace

std::function<void(bool, std::string_view)> MsgCenter::onPacket;

MsgCenter::MsgCenter() : parts_(std::make_unique<Parts>()) {
  last = this;
  // Must come before the socket's handlers can run, since they use the registry and the gate
  // without a check.
  reset();
  parts_->socket.setRetry(1, 1);
  parts_->socket.onData = [this](std::string_view bytes) { onData(bytes); };
  parts_->socket.onEvent = [this](stage::Socket::Event event) { onEvent(event); };
}
MsgCenter::~MsgCenter() {
  // The timer's callback holds `this`, so it must not outlive the object.
  stage::cancel(parts_->again);
  if (last == this) last = nullptr;
}
MsgCenter* MsgCenter::one() { return last; }

// ---- The link ----

void MsgCenter::connect(std::string ip, int port, std::function<void()> callback) {
  if (ip.empty()) ip = parts_->last_ip;
  if (!port) port = parts_->last_port;
  if (ip.empty() || !port) return printft("No ip or port: {} {}", ip, port);
  // Clears the old callback and closes the old link, so the new callback may be stored only after
  // it.
  init();
  parts_->onConnected = std::move(callback);
  parts_->last_ip = ip;
  parts_->last_port = port;
  parts_->socket.connect(std::move(ip), port);
}

void MsgCenter::init() {
  disconnect();
  parts_->send_sequence = 0;
  parts_->onConnected = nullptr;
  dropCut(parts_->buf);
}

void MsgCenter::disconnect() {
  // A reconnect that dropBad() has planned would otherwise tear down a link opened in the
  // meantime.
  stage::cancel(std::exchange(parts_->again, 0));
  parts_->socket.close();
}

// What was asked for on a dead link must not arrive after the new login: by then it may have been asked for again.
void MsgCenter::reconnect() {
  parts_->socket.drop();
  connect();
}

bool MsgCenter::isConnected() const { return parts_->socket.isConnected(); }

void MsgCenter::reset() {
  // Lifts a pause as well. A later resume() with its number then finds nothing waiting and does
  // nothing.
  waits = false;
  parts_->buf.clear();
  // The old registry may be in the middle of a dispatch. Retiring it keeps its remaining
  // listeners, the old monitor's among them, from being called after their owners are gone.
  if (parts_->listen_manager) parts_->listen_manager->retire();
  parts_->msg_monitor.reset();
  parts_->msg_control.reset();
  // The registry comes first because the monitor's constructor registers itself in it, ahead of
  // other listeners.
  parts_->listen_manager = std::make_shared<MsgListener>();
  parts_->msg_monitor = std::make_unique<MsgMonitor>(*this);
  parts_->msg_control = std::make_unique<MsgControl>(*this);
}

void MsgCenter::onEvent(stage::Socket::Event event) {
  static constexpr const char* names[] = {"connected", "close", "closed", "connect failure"};
  printft("--- socket status: {}", names[event]);
  switch (event) {
    case stage::Socket::connected:
      // Taken out before it runs, so it runs once, and a callback that calls connect() can store a
      // new one without losing it.
      if (const auto callback = std::exchange(parts_->onConnected, nullptr))
        stage::guarded("connected", callback);
      else
        upward::linkStatus("login");
      parts_->msg_control->clear();  // after the callback: its own request is held by nobody
      break;
    case stage::Socket::closing: break;
    case stage::Socket::closed:
      // Zero switches the silence check off until the next stamp, so a new link isn't judged by
      // the old one's time.
      parts_->last_at = 0;
      dropCut(parts_->buf);
      // Tells an onData() still on the stack that its bytes came from a link that has ended.
      ++parts_->link;
      parts_->msg_control->clear();
      if (is_running) upward::linkStatus("closed");
      break;
    case stage::Socket::failed:
      if (is_running) upward::linkStatus("failure");
      break;
  }
}

// With 30 seconds allowed, a difference of 30 still passes and 31 reconnects. The check rests
// while the client isn't running, has no link or has had no stamp on this link.
void MsgCenter::heartBeat(bool stamp) {
  const int64_t now = stage::deviceTime();
  if (stamp) {
    parts_->last_at = now;
  } else if (is_running && isConnected() && parts_->last_at > 0 && std::abs(now - parts_->last_at) > heartbeat_time) {  // also when the clock was set back
    printft("Heartbeat timeout, force disconnect...");
    reconnect();
  }
}

// ---- Requests ----

bool MsgCenter::send(int cmd, std::string body, Sending how) {
  // Noted before the link is checked, so a request made while the link is down still goes out
  // after the next login.
  if (how == until_answered) parts_->msg_monitor->addCmd(cmd, body);
  // The gate is asked last because asking it marks the command as awaited, which must not happen
  // for a request that can't go.
  if (!isConnected() || !parts_->msg_control->checkIn(cmd)) return false;
  const auto bytes = packet::request(cmd, ++parts_->send_sequence, body);
  parts_->socket.send(bytes);
  if (onPacket) onPacket(true, bytes);
  return true;
}

bool MsgCenter::lost(int cmd) const { return parts_->msg_control->lost(cmd); }

void MsgCenter::login(std::string_view account, int server_id, bool is_reconnect) {
  // Taken once, in milliseconds, because the signature covers the same value that the message
  // carries.
  const int64_t timestamp = stage::deviceTime() * 1000;
  auto sign = md5(fmt::format("{}{}{}{}", keys().login_key, keys().login_tag, account, timestamp));
  // The parameter is unsigned because toupper is undefined for negative values other than EOF.
  std::ranges::transform(sign, sign.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  send<LOGIN>([&](auto& login) {
    login.set_account(std::string(account));
    login.set_sign(sign);
    login.set_timestamp(timestamp);
    login.set_partner_id(1);
    login.set_server_id(server_id);
    login.set_version("3.0");
    login.set_is_reconnect(is_reconnect);
    login.set_token(login_token);
  });
  upward::loggingIn();
}

// ---- Answers and pushes ----

// A listener may send, connect, disconnect or reset in here. What the chunk still holds goes out all the same.
void MsgCenter::onData(std::string_view bytes) {
  // Taken out of buf so that a nested call can't hear the same packets twice. `held` also has to
  // live to the end, since `bytes` and the packet bodies may point into it.
  std::string held = std::exchange(parts_->buf, {});
  if (!held.empty()) bytes = held.append(bytes);
  const unsigned link = parts_->link;
  const auto listeners = parts_->listen_manager;
  size_t at = 0;
  // A listener may call net::pause(), and the packets after its own then stay for resume().
  while (at < bytes.size() && !waits) {
    const auto packet = packet::reply(bytes.substr(at));
    if (packet.state == packet::Reply::bad_length) {
      printft("--- body length invalidate!!! {}", packet.length);
      return dropBad();
    }
    if (packet.state == packet::Reply::bad_command) {
      printft("--- command invalidate!!!");
      return dropBad();
    }
    if (packet.state == packet::Reply::cut) {
      printft("--- {} length no enough!!!", bytes.size() - at < packet::reply_head ? "head" : "body");
      break;
    }
    const auto whole = bytes.substr(at, packet::reply_head + packet.body.size());
    at += whole.size();
    printft("--- receive message: cmd={} len={} error_code={} {}", packet.cmd, packet.length, packet.error, GameCmd_Name(GameCmd(packet.cmd)));
    // Before the listeners, so that one of them can send the same command again right away.
    parts_->msg_control->checkOut(packet.cmd);
    if (onPacket) onPacket(false, whole);
    // Fetched for each packet, since a listener may have called reset(). The local copy keeps the
    // registry alive while it is walking its lists.
    const auto manager = parts_->listen_manager;
    manager->trigger(packet.cmd, packet.body, packet.error);
  }
  if (listeners != parts_->listen_manager) return;  // what still waits was for the account before
  // Nothing was consumed, so the joined string goes back as it is, without a copy.
  if (at == 0 && !held.empty())
    parts_->buf = std::move(held);
  else
    parts_->buf = bytes.substr(at);
  // The closed event found buf empty while this call held the bytes, so the cut packet is dropped
  // here.
  if (link != parts_->link) dropCut(parts_->buf);
}

int net::pause() {
  waits = true;
  // The number belongs to the latest pause. After pauses 1 and 2, resume(1) does nothing and
  // resume(2) lets the packets through.
  return ++pauses;
}
void net::resume(int pause) {
  // `waits` is cleared before onData(), whose loop would otherwise stop at once. The empty chunk
  // makes it work through what buf holds.
  if (pause == pauses && std::exchange(waits, false) && last) last->onData({});
}
bool net::paused() { return waits; }

// The stream makes no sense any more. In the game, a new link soon takes its place.
void MsgCenter::dropBad() {
  parts_->socket.drop();
  // Kept in `again`, so that disconnect() or the destructor can call it off within the second.
  if (is_running) parts_->again = stage::after(1, [this] { reconnect(); });
}

void MsgCenter::addListen(int cmd, const void* owner, Heard call, int key) { parts_->listen_manager->addListen(cmd, owner, std::move(call), key); }
void MsgCenter::removeListen(int cmd, const void* owner) { parts_->listen_manager->removeListen(cmd, owner, true); }
void MsgCenter::removeListenByObj(const void* owner) { parts_->listen_manager->removeListenByObj(owner); }
void MsgCenter::setGlobalListen(Heard call) { parts_->listen_manager->setGlobalListen(std::move(call)); }
void MsgCenter::clearRemovedListens() { parts_->listen_manager->clearRemovedListens(); }
