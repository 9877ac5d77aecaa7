// Lets one request of a command out at a time, so that a second tap does no harm, and shows the spinner while an answer is late.
// When it gives up and nothing else is heard either, a new link takes the old one's place.
#pragma once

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
  double heard_at_ = 0;                          // anything at all, by stage::now()
  int timer_;
};
