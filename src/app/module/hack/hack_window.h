// What hacking and its defence have in common: one place for each of the three kinds, and the log of what has happened.
#pragma once

#include <functional>
#include <string>

#include "app/component/tabs.h"
#include "app/system/popup_layer.h"
#include "proto/hack.pb.h"
#include "proto/staff.pb.h"
#include "stage/list.h"

class HackWindow : public PopupLayer {
 protected:
  enum Tab { slots = 1, log = 2 };
  HackWindow(const std::string& title, const std::string& tabs);  // keys of texts; the second with the tab's number behind it
  virtual void ask(int tab) = 0;                                  // for what the tab shows
  void onEnter() override { tabs_.select(slots); }
  void askServer() override {
    if (tabs_.selected()) ask(tabs_.selected());
  }

  static bool knows(int type) { return type >= 1 && type <= 3; }  // a newer server may have more

  // ---- The places ----
  void clearSlots();
  stage::Node& addSlot(int type, const std::string& name, const std::string& about, const std::string& more = "");
  stage::Node* slot(int type) const;
  void showEmpty(stage::Node& slot, std::function<void()> press);  // a tap finds somebody for it
  void showStaff(stage::Node& slot, int64_t employee);
  void showState(stage::Node& slot, const std::string& state);
  void showTime(stage::Node& slot, const std::string& caption, int64_t end, std::function<void()> ended);
  struct Preview {
    const LogicMsg_pb::EmployeeInfo& who;
    std::string start, caption;  // on the button, and above the time
    int64_t price, seconds;
  };
  void showPreview(stage::Node& slot, const Preview& preview, std::function<void()> start);
  void begun(stage::Node& slot, const std::string& state);  // nothing can be tapped there any more

  // ---- The log ----
  void clearLog();
  stage::Node& addRecord(const std::string& what, const std::string& result);  // without a button
  void logDone();                                                              // all of it is there: says so if that is nothing
  static int pictureOf(int type);                                              // what is taken: coins or fans

  Tabs tabs_;

 private:
  void layoutRevise() override { turn(); }
  void turn();  // the places stand side by side, or one below the other
  stage::Ref<stage::Node> window_;
  stage::Ref<stage::List> list_;
};
