// The company's ten plots: free, being built on, at work or growing; with all that hangs over them.
#pragma once

#include <array>
#include <string_view>

#include "app/component/town.h"
#include "proto/studio.pb.h"

class MainCityNew;

std::string_view styleOf(int decorate);  // what the town calls an office

class Plots {
 public:
  enum class State : uint8_t { free, site, works, grows };
  enum Why : uint8_t { told, created, levelled, restyled };  // the last three: the player has just asked for it
  explicit Plots(MainCityNew& map);

  void refalshStudio(int no, Why why = told);  // as the model knows it now
  void resetStudio();                          // can one build on the free ones? After a new level, or new fame
  void sleepLater(int no);                     // unless somebody works there by then
  State state(int no) const { return no >= 1 && no <= Town::plots ? plots_[size_t(no) - 1].state : State::free; }

  bool hasSign(int no, stage::Point world) const;  // over it, where the finger is

 private:
  struct Plot {
    State state = State::free;
    bool opens = false, rises = false;  // to be celebrated once it is done, if nothing draws it anew before
    stage::Ref<stage::Node> notice, clock, panel, idle, level;
    std::vector<stage::Ref<stage::Node>> builders;
  };
  void clear(int no);
  void notice(int no);
  void build(int no);
  void clock(int no);
  void closed(const LogicMsg_pb::CompanyInfo& studio);
  void level(int no, int lv);
  void celebrate(int no, Why why);
  stage::Ref<stage::Node> hang(int no, std::string_view layout, stage::Point at);
  stage::Ref<stage::Node> hang(int no, stage::Ref<stage::Node> made, stage::Point at);
  MainCityNew& map_;
  Town& town_;
  std::array<Plot, Town::plots> plots_;
};
