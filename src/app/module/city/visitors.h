// Guests of the company: those who bring an order and wait on a sofa, and the spy. Who should be there follows from the
// orders and from the company's event; who should no longer, leaves.
#pragma once

#include <vector>

#include "app/module/city/walker.h"
#include "proto/task.pb.h"

class Customer final : public Walker {
 public:
  Customer(Town& town, const LogicMsg_pb::MissionInfo& order, int sofa);
  void come(bool at_once);
  void leave();
  stage::Point seat() const;  // on the map, where he waits
  const LogicMsg_pb::MissionInfo misson;
  const int safa_index;
  bool is_going_out = false;

 private:
  void sitDown(float rest);
  int resting_ = 0;
};

// A guest of a company's event: he goes to see the chief. The spy is already somewhere, with his camera.
class EventGuest final : public Walker {
 public:
  EventGuest(Town& town, std::string_view armature, int64_t event) : Walker(town, armature), event(event) {}
  void come();
  void leave();
  const int64_t event;

 private:
  void spyOut();
  bool spy() const { return armature() == "syjd"; }
  int direction_ = 1;
};

class Visitors {
 public:
  explicit Visitors(Town& town) : town_(town) {}
  void look();                                        // who is to come, and who to leave; the first time they are there already
  static std::vector<stage::Rect> seats(Town& town);  // with whoever sits there

  std::function<void(EventGuest&)> onEventGuest;  // tapped

 private:
  void lookForOrders();
  void lookForEvent();
  int searchSafa() const;
  Town& town_;
  std::vector<stage::Weak<Customer>> customers_;
  std::vector<stage::Weak<EventGuest>> guests_;
  int64_t event_ = 0;
  bool first_ = true;
};
