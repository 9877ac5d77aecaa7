// The one link to the game server: framing, both checks, sequence numbers, and who hears what.
#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/net/command.h"
#include "app/net/msg_listener.h"
#include "stage/socket.h"

class MsgCenter {
 public:
  MsgCenter();
  ~MsgCenter();
  MsgCenter(const MsgCenter&) = delete;
  static MsgCenter* one();  // the application's; empty before it and after its end

  // ---- The link ----
  void connect(std::string ip = "", int port = 0, std::function<void()> callback = {});  // absent: as the last time
  void disconnect();
  void reconnect();  // the connected event then logs in again
  bool isConnected() const;
  void reset();  // new registry, monitor and gate: all listeners are dropped
  void login(std::string_view account, int server_id, bool is_reconnect);
  void heartBeat(bool stamp = false);  // with `stamp` the server has shown itself; else a silent link is opened anew

  // ---- Requests ----
  // Dropped in silence while the link is down or the same command awaits its answer: false then.
  template <GameCmd C, class Fill>
  requires std::invocable<Fill, typename Command<C>::Request&> bool send(Fill&& fill) {
    typename Command<C>::Request request;
    fill(request);
    return send(C, request.SerializeAsString());
  }
  template <GameCmd C>
  requires(Command<C>::bare) bool send() { return send(C); }
  enum Sending : bool { once, until_answered };
  bool send(int cmd, std::string body = {}, Sending how = once);
  bool lost(int cmd) const;  // the answer to the last one, with the link: nobody knows what the server did

  // ---- Answers and pushes ----
  // A registration is known by command, owner and key: the line it stands on, unless you say otherwise.
  // The same one again brings a removed one back in its old place.
  void addListen(int cmd, const void* owner, Heard call, int key = __builtin_LINE());
  void removeListen(int cmd, const void* owner);
  void removeListenByObj(const void* owner);
  void setGlobalListen(Heard call = {});
  void clearRemovedListens();

  void onData(std::string_view bytes);  // what the link brings

  bool is_running = false;                                                 // from a successful login to the queue's cancel or the account switch
  std::string login_token;                                                 // never logged
  int heartbeat_time = 30;                                                 // seconds of silence that the check allows
  static std::function<void(bool sent, std::string_view bytes)> onPacket;  // for whoever reads along

 private:
  void init();
  void onEvent(stage::Socket::Event event);
  void dropBad();
  struct Parts;
  std::unique_ptr<Parts> parts_;
};
