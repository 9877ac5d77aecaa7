// What every trading house has: others' offers and one's own shelves in one place, and a button that changes between them.
#pragma once

#include <string_view>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/csv/tables/item.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/net/commands/tradingbank.h"
#include "stage/kinds.h"

class TradingHouse : public PopupLayer {
 protected:
  TradingHouse(std::string_view layout, Back self);
  virtual bool fits(const csv::Item& item) const = 0;  // do the filters leave it
  virtual void unlock(int fee) = 0;                    // asks for another shelf
  void askServer() override;
  static void refresh() { app.net.send<MARKET_ITEM_LIST>(); }

  stage::Ref<stage::Node> window_ = main_node->child("Panel_main");
  stage::Ref<stage::Node> main_panel_ = window_->child("img_bg/Panel_show/main_panel"), sale_panel_ = window_->child("img_bg/Panel_show/sale_panel");
  stage::Ref<stage::Node> filters_ = main_panel_->child("filters");
  float slides_ = 0.3f;  // how long one view takes to make way for the other

 private:
  enum View { offers, shelves };
  void layoutRevise() override { fit(); }
  void fit();
  void checkBack();
  void show(float seconds);  // the view that was chosen slides in
  void showMarket();
  void showShelves(const Offers& own);
  void showOffer(stage::Node& cell, const LogicMsg_pb::MarketItemInfo& offer, Whose whose);

  Back self_;  // for whoever leads back
  stage::Ref<stage::Button> check_ = window_->child<stage::Button>("check_tab"), refresh_ = window_->child<stage::Button>("refresh_tab");
  Hold stale_{*this, {MARKET_GIRD_UNLOCK}, MARKET_MY_ITEM_LIST};
  Offers all_items_;
  View view_ = offers;
};
