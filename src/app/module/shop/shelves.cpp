/*
 * Fetches the lists of the shops one at a time and turns each into a shelf of offers to tap.
 * want() queues shop numbers, ask() sends for the front one, and hear() takes the answer, drops
 * the front and sends for the next. wanted_ and sent_ hold that state between the calls, so the
 * owner has to pass the ITEM_SHOP_LIST answers through hear() or the queue stands still.
 */
#include "app/module/shop/shelves.h"

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/net/commands/store.h"
#include "app/system/node_ext.h"

using namespace stage;
using ConfigMsg_pb::ConfigShop, ConfigMsg_pb::ConfigShopList;
using shop_type::goods, shop_type::points;

void Shelves::select(int chosen) {
  for (const int shop : shops) {
    const auto button = tab(shop);
    button->setPressed(shop == chosen);
    setRich(button->label(), LANG("SHOP_TAB_NAME", shop, {{"tag", shop == chosen ? "gb" : "w"}}));
    shelf(shop)->setVisible(shop == chosen);
  }
}

// The front entry stays, since its request may be under way, and the rest of the queue is
// replaced. It counts up to points, so a call with points adds just that one.
void Shelves::want(int first) {
  if (!wanted_.empty()) wanted_.resize(1);
  for (int shop = first; shop <= points; ++shop) wanted_.push_back(shop);
}

void Shelves::ask() {
  if (!wanted_.empty() && app.net.send<ITEM_SHOP_LIST>([this](auto& request) { request.set_id(wanted_.front()); })) sent_ = true;
}

bool Shelves::hear(ConfigShopList& shop, std::string_view body, int error) {
  const bool told = readAnswer(shop, body, error);
  // The front is dropped only if ask() had sent for it and the type isn't above points. The flag
  // has to be cleared here, before ask() sets it for the next request.
  if (std::exchange(sent_, false) && shop.type() <= points) wanted_.pop_front();  // else another shop has asked
  ask();
  return told && hold(shop.type());
}

void Shelves::show(const ConfigShopList& shop) {
  const auto list = shelf(shop.type());
  list->removeItems();
  list->fill(size_t(shop.list_size()), [this, shop](Node& cell, size_t i) { showOffer(cell, shop.list(int(i)), shop.type()); });
}

void Shelves::showOffer(Node& cell, const ConfigShop& offer, int shop) {
  cell.setName("offer_" + std::to_string(offer.id()));
  const auto row = csv::item(offer.item_id());
  if (!row) helper::pop::alert({.text = LANG("TOO_NEW")});
  const auto frame = cell.child<Sprite>("img_item");
  helper::component::showItem(*frame, offer.item_id(), {.count = shop == goods ? std::optional<int64_t>(offer.item_num()) : std::nullopt});
  cell.child<Label>("txt_name")->setText(std::string(row->name) + (shop == goods ? "" : " x" + helper::mystring::grouped(offer.item_num())));
  const bool sold_out = offer.max_buy() <= 0;
  // Type 2 gives 200000, or 200001 when sold out.
  const std::string coin = std::to_string(std::clamp(std::atoi(offer.price_type().c_str()), 0, 9) * 100000 + sold_out);
  setRich(*cell.child<Label>("price/txt_price"), "<*" + coin + "> " + (sold_out ? "<gr>" : "") + helper::mystring::grouped(std::atoll(offer.price().c_str())));
  cell.child("sold")->setVisible(sold_out);
  cell.child<Label>("sold/txt_sold")->setText(LANG("SHOP_NOONE"));
  cell.child<Sprite>("price")->setGrey(sold_out);
  if (sold_out) return gray(*frame->child("img_icon"));
  cell.onTouch(app.commClickHandler([this, offer, shop] { tapped_(offer, shop); }));
}
