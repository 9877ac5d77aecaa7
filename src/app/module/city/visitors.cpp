/*
 * Compares the guests on the map with the open orders and the company's event, creates those who
 * are wanted and sends the others away. Visitors::look does this again and again; in between a
 * guest runs himself, from come, which brings him to his place, to leave, which takes him off the
 * map. A later look drops him from its list. Until then leave may reach him more than once, so it
 * has to bear repetition.
 */
#include "app/module/city/visitors.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/csv/csv.h"
#include "app/csv/tables/company_random_event.h"
#include "app/csv/tables/npc_mission_dialog.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/module/city/overhead.h"
#include "app/module/npc/doors.h"
#include "stage/one_of.h"

using namespace stage;
using LogicMsg_pb::MissionInfo;

namespace {

constexpr int spy_events = 2, sofas = 4;

const RoutePoint* placeOn(int sofa) { return Routes::get().spot(fmt::format("safa_{}", sofa)); }

template <class T>
void sweep(std::vector<Weak<T>>& people) {
  std::erase_if(people, [](const auto& one) { return !one || !one.get()->parent(); });
}

}  // namespace

// ---- Orders ----

Customer::Customer(Town& town, const MissionInfo& order, int sofa)
    : Walker(town, csv::npc_mission_dialog(order.dialog_id())->npc), misson(order), safa_index(sofa) {}

void Customer::come(bool at_once) {
  if (at_once) return sitDown(5);
  // The legs are named from the inside out, so he comes in along them backwards; leave takes them
  // in the opposite order without `back`.
  walk({{.leg = "door1_view3", .back = true}, {.leg = fmt::format("safa{}_door1", safa_index), .back = true}}, [this] { sitDown(3); });
}

Point Customer::seat() const {
  const RoutePoint* sofa = placeOn(safa_index);
  return sofa ? routes::onMap(town(), sofa->parent_name, sofa->res_pos) : position();
}

// Every few seconds he either moves or sits still.
void Customer::sitDown(float rest) {
  const RoutePoint* sofa = placeOn(safa_index);
  if (!sofa) return;
  act("sit", {.right = sofa->direction == 2});
  stay(seat(), 21);
  resting_ = every(rest, [this] { pause(random(0, 1)); });
  const auto& wanted = misson.complete_list();
  const float beside = safa_index == 3 ? -16.f : safa_index == 4 ? 16.f : 0;  // two share a sofa
  overhead::wish(*this, wanted.list_size() ? wanted.list(0).type_id() : 0, misson.rare(), beside);
  onTap = [this] {
    const auto row = csv::npc_mission_dialog(misson.dialog_id());
    doors::visitorsOrder(std::string(row->npc_action), misson);
  };
}

void Customer::leave() {
  // Visitors calls this at each look while he is on his way out; unguarded, the walk would start
  // over from the sofa every time. The flag also frees his sofa for searchSafa at once.
  if (std::exchange(is_going_out, true)) return;
  onTap = {};
  // The timer may have frozen him just now, or would do so on his way: first it goes, then he is
  // set moving again.
  unschedule(resting_);
  pause(false);
  overhead::wish(*this, 0);
  overhead::say(*this, csv::npc_mission_dialog(misson.dialog_id())->npc_say, 2);
  if (const auto arrow = stage::running()->find("fun_guide_node"); arrow && arrow->tag()) {  // it points at a visitor
    global->guide.deleteTouchLayer(true);
    global->guide.checkFunGuide();
  }
  walk({{.leg = fmt::format("safa{}_door1", safa_index)}, {.leg = "door1_view3"}}, [this] { remove(); });
}

// ---- The company's event ----

void EventGuest::come() {
  if (spy()) return spyOut();
  walk({{.leg = "door1_view2", .back = true}, {.leg = "door2_door1", .back = true}, {.leg = "door4_door2", .back = true}, {.leg = "door4_desk"}},
       [this] { act("stand", facing()); });
}

// One hiding place for the whole event. Now and then he takes a picture.
void EventGuest::spyOut() {
  const RoutePoint* place = Routes::get().spot(fmt::format("syjd_{}", random(1, 4)));
  if (!place) return;
  // Kept for leave, which needs the same facing: 1 and 3 mean back and left, 4 back and right, 2
  // front and right.
  direction_ = place->direction;
  stay(routes::onMap(town(), place->parent_name, place->res_pos));
  // At 5 in 100 every 2 seconds, a picture comes about every 40 seconds. act sets the speed back
  // to 1, hence setSpeed after it.
  const auto look = [this] {
    act(random(1, 100) <= 5 ? "photo" : "stand", {.back = direction_ != 2, .right = direction_ % 2 == 0});
    setSpeed(1.5f);
  };
  look();
  every(2, look);
}

void EventGuest::leave() {
  // Who is still walking in is left alone until a look after his arrival. The spy doesn't walk, so
  // the flag set below is what stops a second call for him.
  if (state_move) return;
  onTap = {};
  state_move = true;
  if (!spy())
    return void(walk({{.leg = "door4_desk", .back = true}, {.leg = "door4_door2"}, {.leg = "door2_door1"}, {.leg = "door1_view2"}}, [this] { remove(); }));
  act("run", {.back = direction_ != 2, .right = direction_ % 2 == 0}, false);
  setSpeed(1.5f);
  run(wait(1.25f / 1.5f).then(removeSelf()));
}

// ---- Who is to be there ----

void Visitors::look() {
  // Swept first, because the passes below use the entries without asking whether they are alive.
  sweep(customers_);
  sweep(guests_);
  lookForOrders();
  lookForEvent();
  first_ = false;
}

std::vector<Rect> Visitors::seats(Town& town) {
  constexpr Size someone{80, 100};
  std::vector<Rect> all;
  for (int i = 1; i <= sofas; ++i)
    if (const RoutePoint* sofa = placeOn(i)) {
      const Point at = routes::onMap(town, sofa->parent_name, sofa->res_pos);
      all.push_back({at.x - someone.w / 2, at.y, someone.w, someone.h});
    }
  return all;
}

// Draws at random and strikes out taken sofas until one is free. With all four taken it answers 1,
// so a fifth customer shares that one.
int Visitors::searchSafa() const {
  for (std::vector<int> free{1, 2, 3, 4}; !free.empty();) {
    const int sofa = oneOf(free);
    const auto taken = [sofa](const auto& one) { return one.get()->safa_index == sofa && !one.get()->is_going_out; };
    if (std::ranges::none_of(customers_, taken)) return sofa;
    std::erase(free, sofa);
  }
  return 1;
}

void Visitors::lookForOrders() {
  const auto open = global->mission.getUnCompleteMission(MissionManager::order);
  // -1 means no end. An order that expires at 1000 is already over when the server's time is 1000.
  const auto current = [](const auto& order) { return order->expire_time() == -1 || order->expire_time() > global->comm.server_time; };
  const auto visits = [](const Weak<Customer>& one, int id) { return one.get()->misson.mission_id() == id; };
  for (const auto& customer : customers_)
    if (std::ranges::none_of(open, [&](const auto& order) { return current(order) && visits(customer, order->mission_id()); })) customer.get()->leave();
  for (const auto& order : open) {
    if (!current(order) || std::ranges::any_of(customers_, [&](const auto& one) { return visits(one, order->mission_id()); })) continue;
    const auto customer = walkOn<Customer>(town_, *order, searchSafa());
    customer->come(first_);
    customers_.emplace_back(customer);
  }
}

void Visitors::lookForEvent() {
  const int64_t event = global->player.flag_event_id();
  // event_ changes before the table is read, so an event that brings no guests isn't tried again
  // at the next look.
  if (event != event_) {
    event_ = event;
    const auto row = csv::company_random_event(event);
    if (event && row && row->mission_type == spy_events)
      for (const auto name : csv::texts(row->npc, ',')) {
        const auto guest = walkOn<EventGuest>(town_, name, event);
        // A bare pointer: a counted one would let the guest own himself through his onTap.
        guest->onTap = [this, who = guest.get()] {
          if (!who->state_move) onEventGuest(*who);
        };
        guest->come();
        guests_.emplace_back(guest);
      }
  }
  for (const auto& guest : guests_)
    if (guest.get()->event != event_) guest.get()->leave();
}
