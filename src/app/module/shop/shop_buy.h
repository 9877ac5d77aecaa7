// One offer of a shop: what it is, and the button that buys it.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/config.pb.h"

void describe(stage::Node& window, const ConfigMsg_pb::ConfigShop& offer);  // in the window of the layout "shop/ShopBuy"
void buyOffer(const ConfigMsg_pb::ConfigShop& offer, int shop);             // asks the server for it

class ShopBuy final : public PopupLayer {
 public:
  ShopBuy(const ConfigMsg_pb::ConfigShop& offer, int shop, int group);

 private:
  void buy();
  ConfigMsg_pb::ConfigShop offer_;
  int shop_;
};
