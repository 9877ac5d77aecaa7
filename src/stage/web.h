// Web requests and a TCP link, served by the one thread of the frame loop.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace stage {

struct WebAnswer {
  int status = 0;  // 0: no answer at all
  std::string body, error;
  bool good() const { return status == 200; }
};
struct WebRequest {
  std::string url;
  std::vector<std::pair<std::string, std::string>> form = {};  // with fields it is a POST
  std::string file = {};                                       // the body goes there instead
  float seconds = 10;                                          // to connect, and without progress; without a file, 12 s in all
  size_t most = 64 << 20;                                      // bytes of an answer; without a file never more than a megabyte
  std::function<void(double now, double total)> progress = {};
};
int fetch(WebRequest request, std::function<void(const WebAnswer&)> done);
void cancelFetch(int request);               // `done` is not called
std::string escaped(std::string_view text);  // for a query
size_t fetching();                           // how many are under way

// Tries again every second after a failure or a loss, until close(). Sends nothing while it isn't connected.
class Socket {
 public:
  enum Event : uint8_t { connected, closing, closed, failed };
  Socket();
  ~Socket();
  Socket(const Socket&) = delete;
  void connect(std::string host, int port);
  void close();  // the events come before it returns
  bool isConnected() const;
  void send(std::string_view bytes);
  void setRetry(float after_loss, float after_failure);
  std::function<void(std::string_view bytes)> onData;
  std::function<void(Event)> onEvent;

 private:
  friend bool bytesUnderWay();
  struct Link;
  std::shared_ptr<Link> link_;
};
bool bytesUnderWay();  // a test moves its clock only when there are none

}  // namespace stage
