// The one link to the game server: framing, both checks, sequence numbers, and who hears what.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/net/command.h"
#include "stage/web.h"

class MsgListener;
class MsgControl;
class MsgMonitor;

using Heard = std::function<void(int cmd, std::string_view body, int error)>;

class MsgCenter {
 public:
  MsgCenter();
  ~MsgCenter();

  // ---- The link ----
  void connect(std::string ip = "", int port = 0, std::function<void()> callback = {});  // absent: as the last time
  void disconnect();
  void reconnect();                              // the connected event then logs in again
  bool isConnected() const;
  void reset();                                  // new registry, monitor and gate: all listeners are dropped
  void login(std::string_view account, int server_id, bool is_reconnect);
  void heartBeat(bool stamp = false);

  // ---- Requests ----
  // Dropped in silence while the link is down or the same command awaits its answer.
  template <GameCmd C, class Fill>
    requires std::invocable<Fill, typename Command<C>::Request&>
  void send(Fill&& fill) {
    typename Command<C>::Request request;
    fill(request);
    send(C, request.SerializeAsString());
  }
  template <GameCmd C>
  void send() { send(C); }
  void send(int cmd, std::string body = {}, bool monitor = false);

  // ---- Answers and pushes ----
  // A registration is known by command, owner and key. The same one again brings a removed one back in its old place.
  void addListen(int cmd, const void* owner, Heard call, int key = 0);
  void removeListen(int cmd, const void* owner);
  void removeListenByObj(const void* owner);
  void setGlobalListen(const void* owner, Heard call);
  void clearRemovedListens();

  bool is_running = false;                       // from a successful login to the queue's cancel or the account switch
  std::string login_token;                       // never logged

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};
