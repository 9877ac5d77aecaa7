// An employee on the map. He goes where the model wants him to be, to his desk, to an event or to a booth, and is never lost:
// whatever changes while he is on his way, he looks again when he has arrived.
#pragma once

#include "app/global/stall.h"
#include "app/module/city/walker.h"
#include "proto/staff.pb.h"

class StaffWalker final : public Walker {
 public:
  StaffWalker(Town& town, const LogicMsg_pb::EmployeeInfo& employee);
  const int64_t id_employee;
  const int employee_id;  // his kind

  void look();     // sets out if he is wanted elsewhere, and shows himself or not
  void thank();    // his event was dealt with: he has a word to say before he leaves
  void redrawn();  // his office was: he sits down anew
  bool seated() const { return place_.kind == desk; }
  int booth() const { return place_.kind == at_booth ? StallManager::boothOf(place_.where) : 0; }  // where he sits, 0: at none

  enum Talk { at_work = 1, idle, waiting, selling, hired, begun, brilliant };
  void StaffSay(int situation);       // one line
  void staffSayState(int situation);  // and from now on one every now and then

  int say_state = 0;
  bool state_baoji = false;  // he is brilliant right now: nobody stops his hands

 private:
  enum Kind { desk, at_event, at_booth, gone };
  struct Place {
    Kind kind = desk;
    int where = 0;  // the plot, the row of the event, or the position of the stall
    bool operator==(const Place&) const = default;
  };
  Place wanted() const;
  routes::Desk home() const;
  routes::Way wayTo(const Place& place) const;
  void setOut(const Place& place);
  void goHome();
  void leave(const Place& place);
  void arrive(const Place& place);
  void sitDown();
  void takePose(const Place& place);
  void sell(const Place& place);
  void work();  // types, or rests
  void talkOf();
  bool wasThere() const;
  void remember(bool there) const;

  Place place_;
  int working_ = 0, talking_ = 0;  // timers
  bool thanks_ = false;
  stage::Ref<stage::Node> stool_;  // at a booth
};
