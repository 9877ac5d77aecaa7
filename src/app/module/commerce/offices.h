// The page on which a league names its positions, puts them in order, and says what each of them may do.
#pragma once

#include <deque>
#include <vector>

#include "app/component/tabs.h"
#include "proto/commerce.pb.h"
#include "stage/edit.h"

class Offices {
 public:
  using Position = LogicMsg_pb::LeaguePositionInfo;
  using Ladder = std::vector<Position>;  // the highest first

  Offices(stage::Node& page, const Ladder& ladder) : page_(&page), ladder_(ladder) { wire(); }
  void draw(const Position& own, bool anew);  // anew: as whoever comes to the page finds it
  void answered();                            // a name, or what a position may do; refused or not
  void tell();                                // what is still wished for, once more after a lost link

 private:
  enum Tab { names = 1, rights };
  void wire();
  void show(int tab);
  void drawNames();
  void drawRights();
  void drawTicks();
  const Position* held(int id) const;
  void rename(stage::Edit& edit, const Position& position);
  void wish(const Position& request);
  void move(const Position& drawn, int step);
  void flip(size_t right);

  stage::Ref<stage::Node> page_;
  stage::Ref<stage::Button> add_ = page_->child<stage::Button>("names/btn_add");
  const Ladder& ladder_;
  Tabs tabs_{*page_->child("sub_tabs"), [this](int tab) { show(tab); }};
  std::deque<Position> wishes_;  // the first is being asked for
  int own_index_ = 0;            // where the player himself stands
  int chosen_ = 1;               // whose rights are shown
};
