// The land of a country: its cities along a road, as far as they are open, and a light where the tour goes on.
#pragma once

#include <functional>

#include "app/global/pass.h"
#include "stage/list.h"

class CountryLand {
 public:
  using Tap = std::function<void(const LogicMsg_pb::PassCityInfo&)>;
  // Standing, it is as high as its place, and can be pushed aside.
  CountryLand(stage::List& place, const Record<LogicMsg_pb::PassMapInfo>& country, const stage::Node& dot, Tap tap);
  stage::Ref<stage::Button> marker(int city) const;  // empty if the land has none for it

  static bool knows(int map);

 private:
  const char* openPicture(int city) const;  // the last one has its own
  void showCity(const LogicMsg_pb::PassCityInfo& city);
  void showRoad(const stage::Node& dot);
  void showNextCity(stage::List& place);

  const Record<LogicMsg_pb::PassMapInfo> country_;
  const Tap tap_;
  stage::Ref<stage::Node> map_;
};
