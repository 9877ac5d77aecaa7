// The three shops that share a window: each has its shelf behind a tab, "tab_1" and "list_1" in the layout.
#pragma once

#include <algorithm>
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "app/config/ids.h"
#include "proto/config.pb.h"
#include "stage/list.h"

class Shelves {
 public:
  static constexpr int shops[] = {shop_type::goods, shop_type::coins, shop_type::points};
  static bool hold(int shop) { return std::ranges::count(shops, shop) > 0; }

  Shelves(stage::Node& window, std::function<void(const ConfigMsg_pb::ConfigShop& offer, int shop)> tapped) : window_(&window), tapped_(std::move(tapped)) {}
  stage::Ref<stage::Button> tab(int shop) const { return window_->child<stage::Button>("tab_" + std::to_string(shop)); }
  stage::Ref<stage::List> shelf(int shop) const { return window_->child<stage::List>("list_" + std::to_string(shop)); }
  void select(int shop);
  void show(const ConfigMsg_pb::ConfigShopList& shop);

  // They are asked for one after another: the link takes no second request until the first is answered.
  void want(int first);  // from this shop on
  void ask();            // for the next of them
  bool complete() const { return wanted_.empty(); }
  bool hear(ConfigMsg_pb::ConfigShopList& shop, std::string_view body, int error);  // any ITEM_SHOP_LIST; true: one of theirs, to be shown

 private:
  void showOffer(stage::Node& cell, const ConfigMsg_pb::ConfigShop& offer, int shop);
  stage::Ref<stage::Node> window_;
  std::function<void(const ConfigMsg_pb::ConfigShop&, int)> tapped_;
  std::deque<int> wanted_;
  bool sent_ = false;  // the first of them, so that the next answer is for this window
};
