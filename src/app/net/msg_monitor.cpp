/*
 * Holds requests until their answer comes and sends them again after a login or a long silence.
 * addCmd stores the body and listens for the answer, which ends the watch. A one-second tick
 * counts the silence while the client is connected and logged in.
 */
#include "app/net/msg_monitor.h"

#include <fmt/format.h>

#include "app/net/commands/login.h"
#include "app/net/msg_center.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "stage/loop.h"

namespace {
constexpr int spinner_after = 3, reconnect_after = 10;  // seconds without an answer
void spin(int cmd, bool on) { upward::waiting(fmt::format("msg_monitor_{}", cmd), on); }
}  // namespace

MsgMonitor::MsgMonitor(MsgCenter& net) : net_(net), timer_(stage::every(1, [this] { tick(); })) {
  net_.addListen(LOGIN_RESP, this, [this](int, std::string_view, int) { onLoginResp(); });
}
MsgMonitor::~MsgMonitor() {
  stage::cancel(timer_);
  for (const auto& [cmd, watched] : cmd_map_) spin(cmd, false);
}

void MsgMonitor::addCmd(int cmd, const std::string& body) {
  // A command already watched keeps its first body, and a different one passed later is not
  // stored.
  if (!cmd_map_.try_emplace(cmd, Watched{0, body}).second) return;
  net_.addListen(cmd, this, [this](int answered, std::string_view, int) { onCmdResp(answered); });
}

void MsgMonitor::onCmdResp(int cmd) {
  spin(cmd, false);
  cmd_map_.erase(cmd);
  net_.removeListen(cmd, this);
}

void MsgMonitor::onLoginResp() {
  for (auto& [cmd, watched] : cmd_map_) {
    // Starts the count afresh, so the new link gets its full ten seconds.
    watched.seconds = 0;
    net_.send(cmd, watched.body);
  }
}

// Unanswered, a request shows the spinner at 3 seconds and forces a new link at 10. If no login
// has reset the count, it is tried again at 12, 14 and so on.
void MsgMonitor::tick() {
  if (!net_.isConnected() || !upward::logined()) return;
  for (auto& [cmd, watched] : cmd_map_) {
    const int seconds = ++watched.seconds;
    if (seconds == spinner_after) spin(cmd, true);
    if (seconds == reconnect_after) {
      printft("Message monitor timeout({}), force disconnect...", cmd);
      return net_.reconnect();
    }
    if (seconds > reconnect_after && seconds % 2 == 0) net_.send(cmd, watched.body);
  }
}
