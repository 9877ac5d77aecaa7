#include <algorithm>

#include "app/app.h"
#include "app/module/restaurant/doors.h"
#include "app/net/commands/restaurant.h"
#include "app/net/message.h"

bool enterTalentMarket(const Guests& guests) {
  if (!guests.list_size()) {
    doors::fairs();
    return true;
  }
  Guests free;
  std::ranges::copy_if(guests.list(), google::protobuf::RepeatedFieldBackInserter(free.mutable_list()), [](const auto& guest) { return guest.item_num() > 0; });
  if (!free.list_size()) return false;
  doors::interview(free);
  return true;
}

void visitTalentMarket() {
  static int visit;
  app.net.addListen(SALON_ITEM_LIST, &visit, [](int, std::string_view body, int error) {
    app.net.removeListenByObj(&visit);
    if (Guests guests; readAnswer(guests, body, error) && !enterTalentMarket(guests)) doors::fairs();
  });
  app.net.send<SALON_ITEM_LIST>();
}
