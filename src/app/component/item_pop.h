// What the player has got, with a light behind it.
#pragma once

#include <functional>

#include "app/system/popup_layer.h"
#include "proto/config.pb.h"

class ItemPop final : public PopupLayer {
 public:
  // `on_close` runs at the close button; with `close_early`, once the rewards have come in.
  explicit ItemPop(const config_msg::MissionRewardList& rewards, std::function<void()> on_close = {}, bool close_early = false);
};
