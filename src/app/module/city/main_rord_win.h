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

class MainCityNew;

class MainRordWin final : public stage::Node {
 public:
  explicit MainRordWin(MainCityNew& map);
  ~MainRordWin() override;
  void toggle();  // shows its buttons, or hides them

 private:
  struct Click {
    stage::Point start_pos, end_pos;  // on the map
    RouteSegment segment;
    stage::Ref<stage::Node> line;
  };
  void touchlord();   // begins a leg, or saves it
  void touchTouch();  // the next click tells the thing that is passed
  void touchParent();
  void touchDir();
  void touchTime();
  void touchReset();
  void touchlayer();
  void writeRord(stage::Point on_map);
  void chooseLevel(stage::Point on_map);
  void save();
  void tryOut(stage::Point from, stage::Point to);
  stage::Point inSpace(stage::Point on_map) const;
  std::string_view space() const;
  int plot() const { return write_parent < 3 ? write_parent : 0; }
  void show(std::string_view button, const std::string& text);

  Town& town_;
  stage::Ref<stage::Node> buttons_, panel_rord_;
  stage::Ref<Walker> test_staff;
  std::string recode_name, choose_level_name;
  int rord_dir = 1, rord_time = 1, write_parent = 1, choose_level_add = 0;
  bool recording_ = false, touch_di = false;
  std::optional<stage::Point> last_point;
  std::vector<Click> write_rord;
};
