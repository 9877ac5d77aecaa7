// A TCP link, served by the one thread of the frame loop. Tries again every second after a failure or a loss, until close().
// Sends nothing while it isn't connected.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace stage {

class Socket {
 public:
  enum Event : uint8_t { connected, closing, closed, failed };
  Socket();
  ~Socket();
  Socket(const Socket&) = delete;
  void connect(std::string host, int port);
  void close();  // the events come before it returns
  void drop();   // the same, and what is still under way never arrives
  bool isConnected() const;
  void send(std::string_view bytes);
  void setRetry(float after_loss, float after_failure);
  std::function<void(std::string_view bytes)> onData;
  std::function<void(Event)> onEvent;

  static bool anyBusy();  // bytes are under way on one of them
  // How many polls in a row may bring nothing before a wait counts as the peer's silence and no more as bytes under way.
  static constexpr int patience = 50;

 private:
  struct Link;
  std::shared_ptr<Link> link_;
};

}  // namespace stage
