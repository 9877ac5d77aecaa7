#include "app/net/msg_control.h"

#include "app/net/msg_center.h"
#include "app/net/pause.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "proto/game_cmd.pb.h"
#include "stage/loop.h"

namespace {

constexpr double late_after = 1, given_up_after = 10;  // seconds without an answer
constexpr double dead_after = 7;                       // without a word: the server is asked for its time every six

bool alwaysPasses(int cmd) {
  using enum GameCmd_pb::GameCmd;
  return cmd == TOPTEN_GET_LIST || cmd == CLIENT_LOGIN_OK || cmd == GUIDE_SET || cmd == GET_SERVER_TIME || cmd == CHAT_SEND_MSG || cmd == DEVELOP_TIPS_SET;
}

int answerOf(int cmd) {
  if (cmd == GameCmd_pb::LOGIN) return GameCmd_pb::LOGIN_RESP;
  if (cmd == GameCmd_pb::CREATE_PLAYER) return GameCmd_pb::CREATE_PLAYER_RESP;
  return cmd;
}

}  // namespace

MsgControl::MsgControl(MsgCenter& net) : net_(net), timer_(stage::every(1, [this] { tick(); })) {}
MsgControl::~MsgControl() {
  stage::cancel(timer_);
  upward::waiting("msg_control", false);
}

bool MsgControl::checkIn(int cmd) {
  lost_.erase(answerOf(cmd));
  return alwaysPasses(cmd) || waiting_map_.emplace(answerOf(cmd), stage::now()).second;
}
void MsgControl::checkOut(int cmd) {
  heard_at_ = stage::now();
  waiting_map_.erase(cmd);
  lost_.erase(cmd);
  if (cmd == GameCmd_pb::PLAYER_FLAG_GET) lost_.clear();  // the end of a login: what it has changed is known
}
void MsgControl::clear() {
  for (const auto& waiting : waiting_map_) lost_.insert(waiting.first);
  waiting_map_.clear();
}

void MsgControl::tick() {
  if (!net_.isConnected() || net::paused() || !upward::logined()) return;
  const double now = stage::now();
  const auto given_up = std::erase_if(waiting_map_, [=, this](const auto& waiting) {
    const bool old = now - waiting.second >= given_up_after;
    if (old) lost_.insert(waiting.first);
    return old;
  });
  bool late = false;
  for (const auto& [cmd, since] : waiting_map_) {
    if (now - since <= late_after) continue;
    late = true;
    printft("msg_control commend response timeout: {}", cmd);
    break;
  }
  upward::waiting("msg_control", late);
  if (!given_up || now - heard_at_ < dead_after) return;
  printft("msg_control hears nothing any more, force disconnect...");
  net_.reconnect();  // whoever asked again here would pay twice, once the line lets both through
}
