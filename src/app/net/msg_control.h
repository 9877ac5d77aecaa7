// Lets one request of a command out at a time, so that a second tap does no harm, and shows the spinner while an answer is late.
// It gives none up that may still be under way: whoever asked again would pay twice. Answers come in order, so that one to a later
// question shows it; the clock is asked for every six seconds.
#pragma once

#include <deque>
#include <unordered_map>
#include <unordered_set>

class MsgCenter;

class MsgControl {
 public:
  explicit MsgControl(MsgCenter& net);
  ~MsgControl();
  MsgControl(const MsgControl&) = delete;

  bool checkIn(int cmd);   // may this request go?
  void checkOut(int cmd);  // a packet of this command has come
  void clear();            // the link has gone, and with it what was awaited
  bool lost(int cmd) const { return lost_.contains(cmd); }

 private:
  void tick();
  MsgCenter& net_;
  std::unordered_map<int, double> waiting_map_;  // the command that answers, and when the request went, by stage::now()
  std::unordered_set<int> lost_;                 // until they are asked for again
  std::deque<double> clock_asked_;               // when, and it hasn't been told yet
  double settled_ = 0;                           // what was asked for before is answered, or never will be
  int timer_;
};
