// The shop in a small panel: what it sells is paid at once, or not at all.
#pragma once

#include "app/component/low_panel.h"
#include "app/module/shop/shelves.h"

class ShopPanel final : public LowPanel {
 public:
  ShopPanel();
  void show(const ConfigMsg_pb::ConfigShopList& shop);

 private:
  void askServer() override;
  void select(int shop);
  void buy(const ConfigMsg_pb::ConfigShop& offer);

  stage::Ref<stage::Node> refresh_ = main_node->child("refresh");
  Shelves shelves_{*main_node, [this](const auto& offer, int) { buy(offer); }};
};
