#include "app/net/listens.h"

#include "app/net/msg_center.h"

void Listens::listenTo(int cmd, std::function<void(int cmd, std::string_view body, int error)> call) {
  wishes_.push_back({cmd, std::move(call)});
  if (hearing_ && MsgCenter::one()) MsgCenter::one()->addListen(cmd, this, wishes_.back().call, int(wishes_.size() - 1));
}

void Listens::hear() {
  if (hearing_ || !MsgCenter::one()) return;
  hearing_ = true;
  for (size_t i = 0; i < wishes_.size(); ++i) MsgCenter::one()->addListen(wishes_[i].cmd, this, wishes_[i].call, int(i));
}

void Listens::hush() {
  if (std::exchange(hearing_, false) && MsgCenter::one()) MsgCenter::one()->removeListenByObj(this);
}
