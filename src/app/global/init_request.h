// Fills the model after a login: 23 lists, each asked for when the answer before it has come.
#pragma once

#include <functional>
#include <set>

class InitRequest {
 public:
  InitRequest() = default;
  InitRequest(const InitRequest&) = delete;
  ~InitRequest() { stop(); }

  void go(std::function<void()> done, std::function<void()> failed);

 private:
  void oneSend();
  void oneResp(int cmd);
  void watch();
  void stop();
  std::function<void()> done_handler, failed_handler;
  std::set<int> awaited_;  // asked for, and not here yet
  int response_count = 0, silent_ = 0, watch_ = 0;
};
