// What the player lacks: where it is to be had, and what it costs in points to have all of it at once.
//
//   popUp<ShopEnter>(Lack{.need = {{MONEY, price - held}}, .back_fun = [=] { app.net.send<COMPANY_LV_UP>(...); }});
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "app/system/popup_layer.h"
#include "stage/list.h"

struct Lack {
  std::vector<std::pair<int, int64_t>> need;  // items and how many are missing. Points alone lead to the shop that sells them
  std::string pre_layer = {};                 // who asks, as a module path
  Args arg1 = {};                             // and what he is opened with
  int pop_layer = 1;                          // a window that stays open gives another group than its own
  bool go_back = false;                       // opens him again at the end
  std::function<void()> back_fun = {};        // sends the request again. It outlives the window: capture values
};

class ShopEnter final : public PopupLayer {
 public:
  explicit ShopEnter(const Lack& lack);
  void timeOutRemove() { remove(); }  // the offer has ended

 private:
  void onPopClose() override { close(lack_.go_back); }
  void close(bool back);
  void showGold();
  void showCard(int id);
  void showItems();
  void choose(size_t at);
  void showWays(const std::vector<int64_t>& codes);
  void go(int code, int64_t level);
  void buyAll();
  void toShop(bool back);
  int64_t thousandths() const;  // of a point: the price of all that is missing
  bool forSale() const;

  Lack lack_;
  stage::Ref<stage::Node> window_;
};
