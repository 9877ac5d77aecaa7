/*
 * Keeps a screen's wishes and has them registered with MsgCenter only between hear() and hush().
 * The wishes themselves outlast hush(), so that the next hear() registers them again.
 */
#include "app/net/listens.h"

#include <algorithm>

#include "app/net/commands/login.h"
#include "app/net/msg_center.h"
#include "proto/game_cmd.pb.h"

constexpr int all_known = GameCmd_pb::PLAYER_FLAG_GET;  // the last list that the model asks for then

void Listens::listenTo(int cmd, std::function<void(int cmd, std::string_view body, int error)> call) {
  wishes_.push_back({cmd, std::move(call)});
  // The last argument is the wish's place in the list, the same that hear() would give it.
  if (hearing_ && MsgCenter::one()) MsgCenter::one()->addListen(cmd, this, wishes_.back().call, int(wishes_.size() - 1));
}

void Listens::hear() {
  if (hearing_ || !MsgCenter::one()) return;
  hearing_ = true;
  for (size_t i = 0; i < wishes_.size(); ++i) MsgCenter::one()->addListen(wishes_[i].cmd, this, wishes_[i].call, int(i));
  const auto linkBack = [this](int, std::string_view body, int error) {
    LogicMsg_pb::LoginResp answer;
    if (readAnswer(answer, body, error, true) && !answer.result()) askServer();
  };
  // -1 keeps this listener apart from the wishes, which count from 0. A login answer with result 0
  // means that the link is back, and askServer runs again.
  MsgCenter::one()->addListen(LOGIN_RESP, this, linkBack, -1);
  askServer();
  // Set after the first askServer, so that lost() stays false while the screen is entering.
  entered_ = true;
}

void Listens::afterLostLink(std::function<void()> call) {
  listenTo(all_known, [call = std::move(call)](int, std::string_view, int) { call(); });
}
bool Listens::drawsAnew() const { return std::ranges::count(wishes_, all_known, &Wish::cmd) > 0; }
bool Listens::lost() const {
  return entered_ && MsgCenter::one() && std::ranges::any_of(wishes_, [](const Wish& wish) { return MsgCenter::one()->lost(wish.cmd); });
}

void Listens::hush() {
  entered_ = false;
  // The exchange lets a second call, such as the destructor's, do nothing.
  if (std::exchange(hearing_, false) && MsgCenter::one()) MsgCenter::one()->removeListenByObj(this);
}
