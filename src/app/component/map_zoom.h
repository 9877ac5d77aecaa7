// How near a map is: three steps on a slider. It shows itself when the player would like to change that, and fades.
#pragma once

#include "app/component/map_view.h"
#include "app/system/game_scene.h"
#include "stage/bars.h"

class MapZoom final : public stage::Node, public Orientable {
 public:
  explicit MapZoom(MapView& map);
  void mapSliderHide(bool fade);  // shows it, for a moment or until the next call

 private:
  void layoutRevise() override;
  void place();
  float zoomOf(int step) const;
  void show(int step);
  void snap();
  MapView& map_;
  stage::Ref<stage::Node> panel_;
  stage::Ref<stage::Slider> slider_;
};
