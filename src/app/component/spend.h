// To pay for something: with enough of it the request leaves, else the player sees what is missing, where it is to be had, and
// can pay points for all of it, which sends the same request.
//
//   const auto send = [no = no_] { app.net.send<COMPANY_LV_UP>([=](auto& request) { request.set_id(no); }); };
//   spend({{MONEY, price}}, send, {.leave = [this] { removePopSelf(); }, .lack = {.back = doors::studioLevel.back(no_)}});
//
// The request outlives its window: it captures values, never `this`.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "app/comm/item_counts.h"
#include "app/component/gold_confirm.h"
#include "app/config/ids.h"
#include "app/system/popup_layer.h"

struct Lack {
  ItemCounts need = {};                 // items and how many are missing. Points alone lead to the shop that sells them
  Back back = {};                       // who asks
  int pop_layer = 1;                    // a window that stays open gives another group than its own
  bool go_back = false;                 // opens him again at the end
  bool for_sale = true;                 // false: points don't buy it here
  bool making = false;                  // a game is being made: the way to make one leads back to it
  std::function<void()> back_fun = {};  // sends the request again
};
namespace doors {
inline constexpr Door<Lack> shortfall{"app.module.shop.ShopEnter"};
}

using Cost = ItemCounts;
Cost missing(const Cost& cost);  // what the player lacks of it

std::string priceTag(int64_t type, int64_t amount);  // "<*1>1,500", for a price's type and amount in a table

// Small pictures with their amounts, side by side, in the place of what stood there. The words are keys with a $num.
void showCost(stage::Node& place, const Cost& cost, std::string_view words, std::string_view words_if_missing = "");

struct Spending {
  GoldConfirm::Offer ask = {};       // its text is shown before points go, unless the player wants no more such questions
  std::function<void()> leave = {};  // closes the window that asks, before the one that tells what is missing opens
  Lack lack = {};                    // the way back from there; `need` and `back_fun` are filled in
};
bool spend(const Cost& cost, std::function<void()> request, Spending how = {});  // false: something is missing
