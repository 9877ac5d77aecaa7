// What the booths in the street have taken in: a coin over each that can be emptied.
#pragma once

#include <array>

#include "app/component/hold.h"
#include "app/net/commands/booth.h"
#include "stage/node.h"

class MainCityNew;

class Booths final : private Listens {
 public:
  explicit Booths(MainCityNew& map);
  using Listens::hear, Listens::hush;

 private:
  void look();
  void createBoothPop(int booth);  // 1 to 10
  void onBtnBoothGet(int booth);
  void emptied(int booth, int64_t money);
  MainCityNew& map_;
  std::array<stage::Ref<stage::Node>, 10> coins_;
  Hold hold_{*this, {STALL_COLLECT}};
};
