// What the player lacks: where it is to be had, and what it costs in points to have all of it at once. spend() opens it.
#pragma once

#include <algorithm>

#include "app/component/spend.h"
#include "stage/list.h"

// The shop, while it is open.
class OpenShop : public PopupLayer {
 public:
  using PopupLayer::PopupLayer;
  virtual void onShopSwitchBtn(int shop_type) = 0;  // turns to another shelf, if the company is large enough for it
};

class ShopEnter final : public PopupLayer {
 public:
  explicit ShopEnter(const Lack& lack);

 private:
  void onPopClose() override { close(lack_.go_back); }
  void layoutRevise() override { fit(); }
  void fit();
  void close(bool back);
  void showGold();
  void showCard(int id, int64_t count);
  void showItems();
  void choose(size_t at);
  void showWays(const std::vector<int64_t>& codes);
  void go(int code, int64_t level);
  void buyAll();
  void toShop(bool back);
  int64_t thousandths() const;  // of a point: the price of all that is missing
  int64_t price() const { return std::max<int64_t>(1, thousandths() / 1000); }
  bool forSale() const;

  Lack lack_;
  stage::Ref<stage::Node> window_;
};
