// The contest tour: countries, their cities and stages, and the star chests.
#pragma once

#include <utility>
#include <vector>

#include "app/comm/item_counts.h"
#include "app/global/record.h"
#include "proto/gamecontest.pb.h"

// One of a country's three chests: how many stars open it, and what lies in it, as items and counts.
struct StarChest {
  int64_t need = 0;
  ItemCounts rewards = {};
};
StarChest starChest(int map, int chest);  // from 1

// What a country, a city or a stage has in place of stars, until it is played.
namespace pass_star {
enum : int { locked = -2, invited = -1 };
}

class PassManager {
 public:
  // A country stands at the place of its id, from 1; so does a city in its country, and a stage in its city.
  const Record<LogicMsg_pb::PassMapInfo>& getPassMapInfoById(int map) const;
  const LogicMsg_pb::PassCityInfo* getPassCityInfoById(int map, int city) const;
  const LogicMsg_pb::PassNodeInfo* getPassNodeInfoById(int map, int city, int node) const;

  int getIndex() const;             // the country to play next; the last one when all are passed
  int getCityIndex(int map) const;  // the city to play next; 0 when all are passed
  bool passMapIsPass(int map) const;
  bool passNodeCanGetBox(int map, int chest) const;
  bool passNodeIsRed(int map) const;  // one of its chests can be opened
  bool passIsRed() const;

  void setPassDate(const LogicMsg_pb::PassMapInfoList&);
  void changeInfo(const google::protobuf::RepeatedPtrField<LogicMsg_pb::PassMapInfo>&);  // of the countries that are there

  // The invitation that came last, and whether it is still to be read.
  struct {
    int map = 1;
    bool waits = false;
  } letter;

 private:
  void invite();
  Records<LogicMsg_pb::PassMapInfo> pass_list;
};
