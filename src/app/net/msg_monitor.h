// Requests that must reach the server: sent again after every login, and until they are answered.
#pragma once

#include <map>
#include <string>

class MsgCenter;

class MsgMonitor {
 public:
  explicit MsgMonitor(MsgCenter& net);  // the first to hear of a login
  ~MsgMonitor();
  MsgMonitor(const MsgMonitor&) = delete;

  void addCmd(int cmd, const std::string& body);

 private:
  void onCmdResp(int cmd);
  void onLoginResp();
  void tick();
  struct Watched {
    int seconds;  // since it was last sent
    std::string body;
  };
  MsgCenter& net_;
  std::map<int, Watched> cmd_map_;
  int timer_;
};
