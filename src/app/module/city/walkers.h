// Who is to be seen on the company's map: the staff at their desks and on their ways, visitors, the founder, animals.
//
// Everybody looks twice a second where the model wants him to be, and goes there. So nobody is lost, whatever order the
// server's words come in.
#pragma once

#include <vector>

#include "app/module/city/house.h"
#include "app/module/city/pets.h"
#include "app/module/city/staff_walker.h"
#include "app/module/city/visitors.h"
#include "proto/studio.pb.h"

class MainCityNew;

class Walkers {
 public:
  explicit Walkers(MainCityNew& map);
  ~Walkers();

  void initDecorate();  // those who are there from the first moment on

  // Its office has just been drawn. Nobody is part of one: who sits there sits down anew, and who walks there walks on.
  void showStuioEmployee(const LogicMsg_pb::CompanyInfo& studio);

  bool onTouchLocation(stage::Point on_map);  // a tap on somebody; who sits at his desk belongs to his plot
  void tap(Walker& who);                      // or what does the same
  bool cheakMoveIn(int studio);               // somebody who works there is busy; says so to the player

  // ---- For projects, booths and the protest ----
  stage::Ref<StaffWalker> figure(int64_t id) const;
  bool walks(int64_t id) const;
  void say(int64_t id, int situation);  // a line; of the kinds in StaffWalker::Talk

 private:
  struct Ears;
  void look();
  void startMoveCeo();
  void lookForStaff();
  stage::Ref<Walker> meant(stage::Point on_map) const;
  void press(const stage::Touch& touch);  // whom it is for turns grey under the finger
  void onBtnStaff(StaffWalker& who);

  MainCityNew& map_;
  Town& town_;
  Visitors visitors_;
  std::vector<stage::Weak<StaffWalker>> staff_;
  stage::Weak<Founder> founder_;
  stage::Weak<Walker> papa_, pressed_;
  stage::Ref<Ears> ears_;
  bool settled_ = false;  // they are all there
};
