// Web requests, served by the one thread of the frame loop.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace stage {

struct WebAnswer {
  int status = 0;  // 0: no answer at all
  std::string body, error;
  int code = 0;       // of the error; 0: none
  bool full = false;  // there was no room for the file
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
void fetch(WebRequest request, std::function<void(const WebAnswer&)> done);
std::string escaped(std::string_view text);  // for a query
size_t fetching();                           // how many are under way

// Of these requests, of sockets or of aside(): a test moves its clock only when there are none.
bool bytesUnderWay();

}  // namespace stage
