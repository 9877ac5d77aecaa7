// The buttons of a hub: where they stand in either shape of the view, how they fly in, which of them have something to say.
// What a button does is up to the hub.
#pragma once

#include <functional>
#include <string_view>

#include "stage/kinds.h"

class MainLayout {
 public:
  MainLayout(stage::Node& buttons, std::function<void(std::string_view name)> press);

  void baseLayout(bool first = false);       // `first`: they fly in
  void reflashZoneInfor(int64_t friend_id);  // in whose district nearly all of them are gone; 0: they come back
  void onBtnMore();                          // opens the drawer, or closes it
  bool drawerOpen() const { return open_; }
  void move_effect(std::string_view name);  // something has landed there

  // ---- What comes and goes ----
  void isOpenSoon();  // the feature that the next levels bring
  void emailOpenEvent(bool hide);
  void btnQuestion(int open_status, int ask_id, int ask_status);
  void btnStateChange(int event_id, int old_event_id);
  void showStaffEvent(int64_t employee = 0);         // he first, if he needs something
  int64_t staffWithEvent() const { return staff_; }  // whom the button speaks of; 0: nobody; below 0: the story's messenger

 private:
  struct Group;
  void place(const Group& group, bool first);
  bool bind(stage::Node& button);  // false: it is already
  void setDrawer(float seconds);
  stage::Node& main_node;
  std::function<void(std::string_view)> press_;
  bool open_ = false, visiting_ = false;
  int64_t staff_ = 0;
};
