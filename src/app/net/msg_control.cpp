/*
 * Tracks which commands await an answer and refuses a second request until the first is settled.
 * checkIn notes the time a request goes, checkOut removes it when its answer comes, and clear
 * moves what is still open to the lost ones when the link changes. A one-second tick gives up on
 * old entries and switches the spinner on or off.
 */
#include "app/net/msg_control.h"

#include "app/net/msg_center.h"
#include "app/net/pause.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "proto/game_cmd.pb.h"
#include "stage/loop.h"

namespace {

constexpr double late_after = 1, given_up_after = 10;  // seconds without an answer

bool alwaysPasses(int cmd) {
  using enum GameCmd_pb::GameCmd;
  return cmd == TOPTEN_GET_LIST || cmd == CLIENT_LOGIN_OK || cmd == GUIDE_SET || cmd == GET_SERVER_TIME || cmd == CHAT_SEND_MSG || cmd == DEVELOP_TIPS_SET;
}

// LOGIN and CREATE_PLAYER are answered under another command, so the map is keyed by the answer,
// which is what checkOut() gets to see.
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
  if (cmd == GameCmd_pb::GET_SERVER_TIME) clock_asked_.push_back(stage::now());
  // emplace fails if the answer is already awaited, which refuses the request. Commands that
  // always pass are not entered at all.
  return alwaysPasses(cmd) || waiting_map_.emplace(answerOf(cmd), stage::now()).second;
}
void MsgControl::checkOut(int cmd) {
  if (cmd == GameCmd_pb::GET_SERVER_TIME && !clock_asked_.empty()) {
    // This is when the question was asked, not when it was answered: only requests older than the
    // question are settled by its answer.
    settled_ = clock_asked_.front();
    clock_asked_.pop_front();
  }
  waiting_map_.erase(cmd);
  lost_.erase(cmd);
  if (cmd == GameCmd_pb::PLAYER_FLAG_GET) lost_.clear();  // the end of a login: what it has changed is known
}
void MsgControl::clear() {
  for (const auto& waiting : waiting_map_) lost_.insert(waiting.first);
  waiting_map_.clear();
  clock_asked_.clear();
}

void MsgControl::tick() {
  if (!net_.isConnected() || net::paused() || !upward::logined()) return;
  const double now = stage::now();
  std::erase_if(waiting_map_, [=, this](const auto& waiting) {
    const auto& [cmd, since] = waiting;
    // A request sent at 100 s, with the clock asked for at 106 and answered, is given up at 110.
    // If the last answered question dates from 96, it stays.
    const bool given_up = now - since >= given_up_after && since < settled_;
    if (given_up) lost_.insert(cmd);
    return given_up;
  });
  bool late = false;
  for (const auto& [cmd, since] : waiting_map_) {
    if (now - since <= late_after) continue;
    late = true;
    printft("msg_control commend response timeout: {}", cmd);
    break;
  }
  upward::waiting("msg_control", late);
}
