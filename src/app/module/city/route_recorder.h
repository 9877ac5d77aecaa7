// Records the ways of the company's map, for those who build it: IS_OPEN_ROLD in the settings, then the hub's button "img_rank".
//
// Point by point on the map, after each the thing that is passed there, and on which side. A figure tries the way at once; the
// leg goes into res/map/routes.txt, and people take it when the game starts again.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/config/routes.h"
#include "app/module/city/walker.h"

class MainCity;

class RouteRecorder final : public stage::Node {
 public:
  explicit RouteRecorder(MainCity& map);
  ~RouteRecorder() override;
  void toggle();  // shows its buttons, or hides them

 private:
  struct Click {
    stage::Point from, to;  // on the map
    RouteSegment segment;
    stage::Ref<stage::Node> line;
  };
  void onRecord();  // begins a leg, or saves it
  void onThing();   // the next click tells the thing that is passed
  void onSpace();
  void onPose();
  void onTime();
  void onUndo();
  void onLayer();
  void addPoint(stage::Point on_map);
  void chooseThing(stage::Point on_map);
  void save();
  void tryOut(stage::Point from, stage::Point to);
  stage::Point inSpace(stage::Point on_map) const;
  std::string_view space() const;
  int plot() const { return space_ < 3 ? space_ : 0; }
  void show(std::string_view button, const std::string& text);

  Town& town_;
  stage::Ref<stage::Node> buttons_, ground_;
  stage::Ref<Walker> walker_;
  std::string leg_name_, thing_;
  int pose_ = 1, seconds_ = 1, side_ = 0;
  int space_ = 1;  // counted from 1
  bool recording_ = false, names_thing_ = false;
  std::optional<stage::Point> last_point_;
  std::vector<Click> clicks_;
};
