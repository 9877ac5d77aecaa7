/*
 * Tells the player how to come by what he lacks, with a face for points, one for a staff card and
 * one for other items. The constructor picks the face from lack_.need; choosing an item then fills
 * the list of ways from its csv row, and a tap on a way ends in go(). Buying all at once runs from
 * buyAll() through spend() to the caller's back_fun, or to toShop() when the points don't suffice.
 * close() ends the window and, if told to, opens lack_.back.
 */
#include "app/module/shop/shop_enter.h"

#include <algorithm>
#include <cmath>

#include "app/app.h"
#include "app/component/every_good_list.h"
#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/channels.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/go_to.h"
#include "app/helper/layout.h"
#include "app/helper/logic.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "stage/layout.h"

using namespace stage;

// A lone need for points gets a layout of its own and returns early, so the common layout and
// fit() are left out. For the rest the face has to be filled before fit(), which looks at whether
// btn_all is visible.
ShopEnter::ShopEnter(const Lack& lack) : PopupLayer({.mask_closable = true, .pop_layer = lack.pop_layer}), lack_(lack) {
  setName("Shop_Enter");
  const bool lone = lack_.need.size() == 1;
  if (lone && lack_.need[0].first == ITEM_POINT) {
    showGold();
    return;
  }
  // Of several needs those with nothing missing go: counts of 2 and 0 leave the first alone. A
  // single need is kept whatever its count, so that there is something to show.
  if (!lone) std::erase_if(lack_.need, [](const auto& one) { return one.second <= 0; });
  main_node = app.loadJson(this, "shop/LoseItemLayer");
  window_ = main_node->child("window");
  window_->child("btn_close")->onTouch(app.commClickHandler([this] { onPopClose(); }));
  window_->child<Plaque>("ribbon")->setText(LANG("SHOP_ENTER_TITLE"));
  window_->child<Label>("txt_ways")->setText(LANG("SHOP_ENTER_TIP_LUJING"));
  // One staff card among the needs is enough for the card's face, which then shows that card and
  // none of the other needs.
  const auto card = std::ranges::find_if(lack_.need, [](const auto& one) { return csv::item(one.first)->item_type == item_type::staff_card; });
  if (card != lack_.need.end())
    showCard(card->first, card->second);
  else
    showItems();
  fit();
  helper::action::panelComeIn(*main_node);
}

// Standing, it is shorter when no button stands at its foot.
void ShopEnter::fit() {
  const auto all = window_->seek("btn_all");
  // The button is sought, not assumed, because this also runs on a new layout of the gold face.
  // The size changes before reviseLayout(), so that the parts are placed by the new height.
  if (!all || all->visible() || view().lying()) return;
  constexpr float strip = 80;
  main_node->setSize({main_node->size().w, main_node->size().h - strip});
  reviseLayout(*window_);
}

void ShopEnter::close(bool back) {
  removePopSelf();
  if (back) lack_.back.open();
}

// ---- Its three faces ----

void ShopEnter::showGold() {
  main_node = app.loadJson(this, "shop/ShopEnter");
  window_ = main_node->child("window");
  window_->child("btn_close")->onTouch(app.commClickHandler([this] { onPopClose(); }));
  window_->child<Plaque>("ribbon")->setText(LANG("SHOP_ENTER_TITLE2"));
  window_->child<Label>("txt_info")->setText(LANG("SHOP_ENTER_TXT2"));
  const auto button = window_->child<Button>("btn_shop");
  button->setTitle(LANG("SHOP_ENTER_BTN1"));
  button->onTouch(app.commClickHandler([this] { toShop(false); }));
  helper::action::panelComeIn(*main_node);
}

// The count appears only for somebody who is already employed. The list gets one fixed way here,
// not those of a csv row.
void ShopEnter::showCard(int id, int64_t count) {
  const bool works_here = bool(global->employee.getEmployeeBy32ID(id));  // then it is pieces of his card that are missing
  window_->child<Label>("txt_tip")->setText(works_here ? LANG("SHOP_ENTER_PIECES", {{"num", count}}) : LANG("SHOP_ENTER_STAFF_NOT_HAVE"));
  window_->child("btn_all")->setVisible(false);
  window_->child("big")->setVisible(false);
  const auto card = helper::component::createStaffIcon(id);
  card->setPosition(window_->child("card")->centre());
  window_->child("card")->add(card);
  window_->child<List>("list")->fill(1, [this](Node& row, size_t) {
    row.child<Sprite>("img_icon")->setPicture("#lose_path/employee");
    row.child<Label>("txt_name")->setText(LANG("SHOP_ENTER_RENCAISHICHANG"));
    row.child("lock")->setVisible(false);
    row.onTouch(app.commClickHandler([this] { go(3, 1); }));
  });
}

void ShopEnter::showItems() {
  window_->child<Label>("txt_tip")->setText(LANG("SHOP_ENTER_ITEM_NOT_HAVE"));
  const auto place = window_->child("strip");
  const auto strip = make<EveryGoodList>([this](Node& item) { choose(size_t(item.tag())); });
  // A cell takes a third of the place. With a place 300 wide, two cells need a strip of 200, which
  // is then centred; with other numbers the strip takes the full 300.
  const float cell_wide = place->size().w / 3;
  strip->setSize({lack_.need.size() == 2 ? 2 * cell_wide : place->size().w, place->size().h});  // two stand in the middle, too
  strip->setPosition(place->centre());
  place->add(strip);
  for (size_t i = 0; i < lack_.need.size(); ++i) {
    const auto& [id, count] = lack_.need[i];
    if (count <= 0) continue;
    const auto cell = make<Node>();
    const auto icon = helper::component::createItemIcon(id, {.count = count});
    const auto number = icon->child<Label>("label_num");
    number->setText(helper::logic::inShort(count));
    number->setFont(29);  // on a small frame
    cell->setSize({cell_wide, place->size().h});
    // The tag is the index in lack_.need, not the position in the strip, since entries without a
    // count are skipped. The strip's own callback and the tap below both pass that index to
    // choose().
    cell->setTag(int(i));
    icon->setScale(0.72f);
    helper::layout::addChildCenter(*cell, icon);
    cell->onTouch(app.tintClickHandler([this, i] { choose(i); }, ClientApp::each_tap));
    strip->pushItem(cell);
  }
  const auto all = window_->child<Button>("btn_all");
  all->setVisible(forSale());
  setRich(all->label(), LANG("SHOP_ENTER_BUY_ALL_ITEM") + "  <*2>" + helper::mystring::grouped(price()));
  all->onTouch(app.commClickHandler([this] { buyAll(); }));
  // Of several the second is chosen, which is the middle one of three cells. A lone one has index
  // 0, and after everything was erased nothing is chosen.
  if (!lack_.need.empty()) choose(lack_.need.size() > 1 ? 1 : 0);
}

void ShopEnter::choose(size_t at) {
  const auto& [id, count] = lack_.need.at(at);
  const auto row = csv::item(id);
  const auto frame = window_->child<Sprite>("big/img_item");
  helper::component::showItem(*frame, id);
  helper::action::scalePop(*frame);
  window_->child<Label>("big/txt_name")->setText(std::string(row->name) + " x" + helper::logic::inShort(count));
  showWays(csv::numbers(row->habitat));
}

// ---- Where to get it ----

void ShopEnter::showWays(const std::vector<int64_t>& codes) {
  std::vector<const csv::Channels*> ways;
  // Codes without a row in the table are passed over. The list keeps pointers to the rows, so the
  // table's rows must outlive the handlers made below.
  for (const auto code : codes)
    if (const auto row = csv::channels(code)) ways.push_back(&*row);
  const auto list = window_->child<List>("list");
  list->removeItems();
  helper::component::fillInTurn(*list, ways.size(), 0.05f, [this, ways](Node& row, size_t i) {
    const auto& way = *ways[i];
    row.child<Sprite>("img_icon")->setPicture("#lose_path/" + std::string(way.icon));
    row.child<Label>("txt_name")->setText(way.name);
    // The lock is only a picture: the row can still be tapped, and go() then names the level that
    // is needed.
    row.child("lock")->setVisible(global->player.level() < way.lv);
    row.onTouch(app.commClickHandler([this, &way] { go(int(way.point), way.lv); }));
  });
}

void ShopEnter::go(int code, int64_t level) {
  constexpr int rankings = 9, making_games = 19, friends = 21;
  if (global->player.level() < level) return helper::pop::message(LANG("SHOP_ENTER_MESSAGE_TAN", {{"num", level}}));
  if (code == rankings && !helper::logic::rankOpens()) return;
  if (code == friends) return helper::pop::message(LANG("SHOP_ENTER_MESSAGE_TAN21"));
  // The player came from making a game, so closing this window is enough, and lack_.back isn't
  // opened.
  if (code == making_games && lack_.making) return close(false);
  helper::logic::openNewLayer(code);
}

// ---- All at once ----

int64_t ShopEnter::thousandths() const {
  int64_t sum = 0;
  for (const auto& [id, count] : lack_.need)
    if (const auto row = csv::item(id); row->fill_price > 0) sum += std::max<int64_t>(0, count) * std::llround(row->fill_price * 1000);
  return sum;
}

// A single item without a price rules out buying, since the button promises all of them.
bool ShopEnter::forSale() const {
  return lack_.for_sale && std::ranges::none_of(lack_.need, [](const auto& one) { return csv::item(one.first)->fill_price <= 0; });
}

void ShopEnter::buyAll() {
  if (!lack_.back_fun) return;
  // Compared in thousandths, before price() drops the fraction: for 7500 a player with 7 points is
  // sent to the shop, and one with 8 goes on.
  if (thousandths() > global->player.point() * int64_t(1000)) return toShop(true);
  // The player may confirm after this window has gone, and then back_fun isn't called. The locked
  // handle keeps the window while close() still reads lack_.
  const auto pay = [window = Weak<ShopEnter>(this)] {
    const auto open = window.lock();
    if (!open) return;
    open->lack_.back_fun();
    open->close(open->lack_.go_back);
  };
  spend({{ITEM_POINT, price()}}, pay, {.ask = {.title = LANG("SHOP_ENTER_BUY_ALL_ITEM"), .text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price()}})}});
}

// To the shelf with the gold. An open shop turns to it; else one opens, and leads back here, or to the caller, when it closes.
void ShopEnter::toShop(bool back) {
  const auto shop = stage::running()->find<OpenShop>("ShopListLayout");
  // Below the level for shops the new shop is told to ask for points first, which leaves the other
  // lists out of its first round. The way back then is the caller's, not this window.
  const bool small = global->player.level() < csv::system_unlock(feature::shops)->lv;
  // Without an open shop nothing is opened again here, because the way back is handed to the new
  // shop below.
  close(shop && back && lack_.go_back);
  if (shop) return shop->onShopSwitchBtn(shop_type::points);
  doors::shop(shop_type::points, back && !small ? doors::shortfall.back(lack_) : lack_.back, lack_.pop_layer, small ? shop_type::points : 0);
}

WINDOW(doors::shortfall, ShopEnter);
