// A house that makes things to order: what it knows is dragged onto a free place, and collected when it is done.
#include <algorithm>
#include <cmath>

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/zonebuild.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/logic.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/helper/time.h"
#include "app/module/restaurant/doors.h"
#include "app/net/commands/event.h"
#include "app/net/commands/zone.h"
#include "app/system/node_ext.h"

using namespace stage;
using LogicMsg_pb::MakeInfo;

namespace {

// The layout must have a node "pos_1" to "pos_3" for each of these.
constexpr int places = 3;
constexpr const char* machines[] = {"dianfanguo", "tsg", "yysb", "lxssb", "snssb"};  // by the number of the house

// One thing the house can make. cost[0] is the money even if its price is 0, and the inputs start
// at cost[1]; tipOf() and the width of the bubble count on that order.
struct Product {
  int item;
  int64_t count, seconds;
  Cost cost;  // money first, then what goes in
};

// Gathers the five column groups of a building's row. Groups without an item are skipped, so the
// place in the result can differ from the number of the column: with only produce1 and produce3
// filled, the latter comes second.
std::vector<Product> productsOf(const csv::GardenBuilding& row) {
  std::vector<Product> all;
  const auto add = [&](int64_t item, int64_t count, int64_t seconds, int64_t pay, int64_t price, std::string_view types, std::string_view counts) {
    if (item <= 0) return;
    Product made{int(item), count, seconds, {{int(pay), price}}};
    std::ranges::copy(csv::pairs(types, counts), std::back_inserter(made.cost));
    all.push_back(std::move(made));
  };
  add(row.produce1, row.count1, row.time1, row.pay_type1, row.pay_count1, row.item_type1, row.item_count1);
  add(row.produce2, row.count2, row.time2, row.pay_type2, row.pay_count2, row.item_type2, row.item_count2);
  add(row.produce3, row.count3, row.time3, row.pay_type3, row.pay_count3, row.item_type3, row.item_count3);
  add(row.produce4, row.count4, row.time4, row.pay_type4, row.pay_count4, row.item_type4, row.item_count4);
  add(row.produce5, row.count5, row.time5, row.pay_type5, row.pay_count5, row.item_type5, row.item_count5);
  return all;
}

// Fills the text of the bubble. Stocks are read when the text is made, so they are as fresh as the
// last showProducts().
std::string tipOf(const Product& product) {
  const auto row = csv::item(product.item);
  const size_t inputs = product.cost.size() - 1;
  // A missing input becomes a pair of zeros, and held() answers 0 for item 0 without looking it
  // up. Inputs after the second are paid for but have no field in the text.
  const auto [first, first_count] = inputs > 0 ? product.cost[1] : Cost::value_type();
  const auto [second, second_count] = inputs > 1 ? product.cost[2] : Cost::value_type();
  const auto held = [](int item) { return item ? global->item.getItemNum(item) : 0; };
  // The texts with inputs are for products made one at a time. One piece from one input takes
  // ZONE_TIPS_MONEY_ITEM and from two ZONE_TIPS_MONEY_ITEM_THREE; a product with count 5 takes
  // ZONE_TIPS whatever goes in.
  return LANG(product.count > 1 || !inputs ? "ZONE_TIPS"
              : inputs == 1                ? "ZONE_TIPS_MONEY_ITEM"
                                           : "ZONE_TIPS_MONEY_ITEM_THREE",
              {{"tag", helper::logic::getQualityRichTag(int(row->quality))},
               {"name", row->name},
               {"count", product.count},
               {"time", helper::time::intToCountDown(product.seconds, {.words = true, .color = "eg"})},
               {"pay_type", product.cost[0].first == ITEM_MONEY ? 22103 : 200000},
               {"cost", product.cost[0].second},
               {"num", held(product.item)},
               {"item_typ", first},
               {"have_item_count", held(first)},
               {"item_coun", first_count},
               {"item_tya", second},
               {"have_item_couna", held(second)},
               {"item_coua", second_count}});
}

// The window holds no list of makes of its own: each redraw reads them from global->zonebuild, and
// the server's answers only trigger that redraw. A drag runs through drag(), drop() and begin(),
// which pays and sends MAKE_START; a finished make goes through collect(), and hurry() and
// unlock() both pay through pay().
class FoodMakeLayer final : public PopupLayer {
 public:
  explicit FoodMakeLayer(int building) : PopupLayer("restaurant/FoodMakeLayer", {.mask_closable = true}), id_(building) {
    setName("FoodMakeLayer");
    // A house still at level 0 has the row of level 1 shown.
    const auto row = csv::garden_building(id_, std::max(1, house_->lv()));
    window_->child<Label>("title")->setText(row->name);
    window_->child<Sprite>("img_build/icon")->setPicture("#garden_building/" + std::string(row->icon));
    // Filled once and left alone afterwards: the touch handlers of the icons keep references to
    // these elements, which a later change to the vector would break.
    products_ = productsOf(*row);
    for (int pos = 1; pos <= places; ++pos) {
      place(pos).child("btn_add")->onTouch(app.commClickHandler([this, pos] { unlock(pos); }));
      place(pos).child("glow")->run(rotateBy(360, 12).forever());
      place(pos).child("img_icon")->onTouch(app.commClickHandler([this, pos] { collect(pos); }));
    }
    redraw();
    helper::action::panelComeIn(*main_node);
    listenToMakes();
  }

 private:
  void layoutRevise() override { redraw(); }
  void redraw() {
    if (!dragged_) showProducts();  // else it would fall from under the finger
    showPlaces();
  }
  // Nothing is changed on the screen when a request is sent. The places follow only when one of
  // these messages arrives.
  void listenToMakes() {
    listen<MAKE_START>([this](const auto&) { redraw(); });
    listen<MAKE_SPEED_UP>([this](const auto&) { redraw(); });
    listen<MAKE_CHANGE_NOTIFY>([this](const auto&) { redraw(); });
    listen<MAKE_FINISH>([this](const MakeInfo& taken) {
      // An answer with nothing in it is taken without a message, but the place is still redrawn.
      if (taken.num() > 0) helper::pop::message({.item_id = taken.item_id(), .num = taken.num()});
      redraw();
    });
    listen<MAKE_REMOVE_NOTIFY>([this](const auto&) {
      helper::pop::message(LANG("ZONE_MAKE_STEAL"));
      redraw();
    });
    listen<BUILDING_POS_UNLOCK>([this](const auto&) {
      helper::pop::message(LANG("ZONE_FOOF_LOCK"));
      redraw();
    });
    // The list of buildings is asked for anew, and the window closes rather than go on showing
    // this house.
    listen<INTEREST_EVENT_NOTIFY>([this](const auto&) {
      app.net.send<BUILDING_LIST>();
      removePopSelf();
    });
  }
  void onEnter() override { global->done("workbench.opened"); }
  // The sound of the machine loops, so it has to be stopped here or it would outlast the window.
  void onExit() override { hum(false); }

  Node& place(int pos) { return *window_->child("panel_pos/pos_" + std::to_string(pos)); }
  // Null means that nothing lies in the place, which showPlace() and begin() take as free.
  const MakeInfo* makeAt(int pos) const {
    for (const auto& make : global->zonebuild.getMakeList(id_))
      if (make->pos() == pos) return &*make;
    return nullptr;
  }
  // One place is open even if the house reports 0.
  int open() const { return std::max(1, house_->pos_num()); }

  // ---- What it knows ----
  void showProducts() {
    const auto list = window_->child("panel_items/list");
    list->clear();
    // The icons stand 110 apart and the row is centred, hence half a step of 55 for each gap.
    // Three icons in a list 600 wide start at 300 - 2 * 55 = 190 and go on to 300 and 410.
    float x = list->size().w / 2 - float(products_.size() - 1) * 55;
    for (const Product& product : products_) {
      const auto cell = helper::component::createItemIcon(product.item, {});
      // The names count from 1: the first product is FoodMakeLayer_Index1.
      cell->setName("FoodMakeLayer_Index" + std::to_string(&product - products_.data() + 1));
      cell->setPosition(x, list->size().h / 2);
      list->add(cell);
      x += 110;
      const auto icon = cell->child("img_icon");
      // Holding the icon shows the tip, moving hides the icon and lets the copy take its place,
      // and the release brings the icon back before the drop is judged. Two inputs or more get the
      // wider bubble.
      bubble(*cell, {.bubble = {.text = tipOf(product), .size = {product.cost.size() > 2 ? 400.f : 300.f, 250}},
                     .release =
                         [=, this, &product](const Touch& touch, bool) {
                           icon->setVisible(true);
                           drop(product, touch);
                         },
                     .move =
                         [=, this, &product](const Touch& touch) {
                           icon->setVisible(false);
                           drag(product, touch.at);
                         }});
    }
  }

  // A copy follows the finger.
  void drag(const Product& product, Point at) {
    // The copy is made on the first move and only shifted by later ones, so a plain tap never
    // makes one.
    if (!dragged_) {
      dragged_ = make<Sprite>(helper::logic::getItemPath(product.item));
      dragged_->setScale(0.82f);
      add(dragged_, 99);
    }
    dragged_->setPosition(toLocal(at));
  }
  // Without a copy there was no drag, and the release means nothing.
  void drop(const Product& product, const Touch& touch) {
    if (!dragged_) return;
    // Emptying dragged_ first lets redraw() build the product list again, which it leaves alone
    // during a drag.
    std::exchange(dragged_, {})->remove();
    // A touch that was broken off takes the copy away but starts nothing.
    if (touch.phase != Touch::ended && !touch.lifted) return;
    for (int pos = 1; pos <= places; ++pos) {
      // The finger counts, not the picture: 80 to the side and 70 up from the centre still hits a
      // place, 90 to the side misses it. The first place that fits wins.
      const Point off = touch.at - place(pos).worldCentre();
      if (std::abs(off.x) < 85 && std::abs(off.y) < 75) return begin(product, pos);
    }
  }
  // Both refusals come before spend(), so the player isn't asked to pay for a place that can't
  // take the product.
  void begin(const Product& product, int pos) {
    if (pos > open()) return helper::pop::message(LANG("ZONE_NOT_OPEN"));
    if (makeAt(pos)) return helper::pop::message(LANG("ZONE_HAVE_ITEM"));
    // Holds copies of the numbers, not the window or the product, so it doesn't matter whether
    // they still exist when spend() calls it.
    const auto send = [id = id_, pos, item = product.item] {
      app.net.send<MAKE_START>([=](auto& request) {
        request.set_build_id(id);
        request.set_pos(pos);
        request.set_item_id(item);
      });
    };
    spend(product.cost, send, {.lack = {.back = doors::foodMakeLayer.back(id_), .pop_layer = 2}});
  }

  // ---- Its places ----
  void showPlaces() {
    // Only one make gets the clock and the button to hurry it: the first place, counted from the
    // left number up, whose make has started and isn't finished.
    const MakeInfo* busy = nullptr;
    for (int pos = 1; pos <= places; ++pos) {
      const MakeInfo* make = makeAt(pos);
      showPlace(place(pos), pos, make);
      if (make && make->is_start() > 0 && make->is_finish() < 1 && !busy) busy = make;
    }
    const auto time = window_->child("panel_pos/img_time"), speed = window_->child("panel_pos/btn_speed");
    time->setVisible(busy);
    speed->setVisible(busy);
    // Comes before the early return, so that the sound also stops when nothing is in the making
    // any more.
    hum(busy);
    if (!busy) return;
    // The clock and the button are shared by the places: they move sideways to the busy one and
    // keep their height.
    for (const auto& node : {time, speed}) node->setPosition(place(busy->pos()).position().x, node->position().y);
    countdown(*time->child<Label>("txt_time"), busy->end_time());
    // The time is copied, so the handlers below don't hold on to the make. The price is worked out
    // again whenever the countdown writes its text, and so follows the time left.
    const int64_t end = busy->end_time();
    countdown(*speed->child<Label>("price"), end, {.say = [end](int64_t) { return priceTag(ITEM_POINT, priceToEnd(end)); }});
    speed->onTouch(app.commClickHandler([this, end] { hurry(end); }));
  }
  void showPlace(Node& place, int pos, const MakeInfo* make) {
    // The states exclude each other in this order: locked, free, done, working, waiting. Waiting
    // is a make that has neither started nor finished.
    const bool locked = pos > open(), done = make && make->is_finish() > 0, works = make && !done && make->is_start() > 0;
    place.child("btn_add")->setVisible(locked);
    // A waiting or finished make shows its item; while it is worked on, the machine stands there
    // instead.
    place.child("img_icon")->setVisible(make && !works);
    place.child("glow")->setVisible(done);
    if (make) place.child<Sprite>("img_icon")->setPicture(helper::logic::getItemPath(make->item_id()));
    setRich(*place.child<Label>("txt_price"), locked ? "<*500000>" + std::to_string(priceOf(pos)) : "");
    place.child<Label>("txt_state")
        ->setText(locked  ? ""
                  : !make ? LANG("RESTAURANT_NOT_CHOUSE")
                  : done  ? LANG("ZONE_NOW_COMPLETE")
                  : works ? LANG("ZONE_NOW_MAKE")
                          : LANG("ZONE_NOW_WAIT"));
    const auto room = place.child("machine");
    // The machine is built or cleared only when the state changes. Without this each redraw would
    // start its animation from the beginning.
    if (works == !room->children().empty()) return;
    room->clear();
    if (!works) return;
    // House 3 takes entry 2. Numbers outside 1 to 5 take the nearest end of the list, so the index
    // stays in range.
    const auto machine = helper::armature::createHalf(machines[std::clamp(id_, 1, 5) - 1], *room);
    machine->play("born", false);
    // The timer belongs to the machine, so a plain pointer is enough, and the machine doesn't keep
    // itself alive through its own handler.
    machine->after(0.4f, [machine = machine.get()] { machine->play("play"); });
  }
  // Redraws call this again and again; the comparison keeps a second loop from starting over the
  // first. sound_ is 0 while it is silent.
  void hum(bool on) {
    if (on == (sound_ != 0)) return;
    if (on)
      sound_ = helper::music::playSound("machine_working", true);
    else
      helper::music::stopSound(std::exchange(sound_, 0));
  }

  // Pays for what is in the making when the player has said yes.
  static int priceToEnd(int64_t end) { return helper::logic::getPrice(end, global->comm.server_time); }
  // The make is looked up when the payment goes through, not when the button is tapped. If none is
  // in the making by then, no request is sent; once the end has passed, nothing is asked at all.
  void hurry(int64_t end) {
    const auto send = [id = id_] {
      for (const auto& make : global->zonebuild.getMakeList(id))
        if (make->is_start() > 0 && make->is_finish() < 1) return void(app.net.send<MAKE_SPEED_UP>([&](auto& request) { request.set_id(make->id()); }));
    };
    if (global->comm.server_time < end) pay(priceToEnd(end), send, {.title = LANG("RESTAURANT_COMPLETE_NOW"), .close_time = end});
  }
  // Without enough diamonds the house makes room for the way to the shop, and opens again after it.
  void pay(int price, std::function<void()> send, GoldConfirm::Offer ask) {
    ask.text = LANG("GOLD_CONFIRM_TEXT", {{"num1", price}});
    spend({{ITEM_POINT, price}}, std::move(send),
          {.ask = std::move(ask), .leave = [this] { removePopSelf(); }, .lack = {.back = doors::foodMakeLayer.back(id_)}});
  }
  // Only a finished make can be collected. A tap on the icon of a waiting one does nothing.
  void collect(int pos) {
    if (const auto* make = makeAt(pos); make && make->is_finish() > 0) app.net.send<MAKE_FINISH>([=](auto& request) { request.set_id(make->id()); });
  }

  // With one place open, place 2 costs make_slots[0] and place 3 already shows make_slots[1]. With
  // two open, place 3 still costs make_slots[1].
  int priceOf(int pos) const { return prices::make_slots[open() == 1 && pos == 2 ? 0 : 1]; }
  // Places open in order: with one open, a tap on place 3 is refused. The request names only the
  // house, so the place paid for has to be the next one.
  void unlock(int pos) {
    if (pos > open() + 1) return helper::pop::message(LANG("RESTAURANT_LOCK_BEFORE"));
    const auto send = [id = id_] { app.net.send<BUILDING_POS_UNLOCK>([=](auto& request) { request.set_id(id); }); };
    pay(priceOf(pos), send, {.title = LANG("RESTAURANT_LOCK_CONFIRM")});
  }

  int id_;
  // Set from id_, so it must stay declared after it.
  Record<LogicMsg_pb::BuildingInfo> house_ = global->zonebuild.getZone(id_);
  Ref<Node> window_ = main_node->child("img_bg");
  std::vector<Product> products_;
  // Set only during a drag; while it is, redraw() leaves the products alone.
  Ref<Sprite> dragged_;
  int sound_ = 0;
};
WINDOW(doors::foodMakeLayer, FoodMakeLayer);

}  // namespace
