// A shop that takes its own coins: six offers, each to be had once, until the next ones come or somebody pays for that.
//
//   class WorldShop final : public CoinShop {
//    public:
//     WorldShop() : CoinShop({.shop = shop_type::world, .self = doors::worldShop.back(), ...
#pragma once

#include <array>
#include <functional>

#include "app/component/spend.h"
#include "app/global/doors.h"
#include "proto/config.pb.h"
#include "stage/list.h"

class CoinShop : public PopupLayer {
 public:
  struct About {
    int shop;
    Back self;                          // for the way back from the gold
    std::function<int()> fee, renewed;  // points for new offers; how often they have been paid today
    Back owner = {};                    // the window that it belongs to
    int also = 0;                       // a coin that it doesn't take, but counts as well
  };
  explicit CoinShop(About about);

 private:
  void layoutRevise() override { showCoins(); }
  void askServer() override;
  void onPopClose() override { giveWay(about_.owner); }
  void show(const ConfigMsg_pb::ConfigShopList& offers);
  void showOffer(stage::Node& cell, size_t at);
  void showCoins();
  void select(size_t at);
  void renew();
  void buy();
  Cost costOf(size_t at) const;
  bool gone(size_t at) const;

  About about_;
  stage::Ref<stage::Node> window_ = main_node->child("img_bg"), detail_ = window_->child("detail");
  stage::Ref<stage::List> list_ = window_->child<stage::List>("list");
  ConfigMsg_pb::ConfigShopList offers_;
  std::array<bool, 6> bought_{};
  bool owed_ = false;  // another shop was asking, so its own request has yet to leave
  size_t chosen_ = 0;
  int watch_ = 0;
};
