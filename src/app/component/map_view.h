// A window onto something large: one finger moves it, two or the wheel zoom, and it glides on when let go.
#pragma once

#include <functional>
#include <map>

#include "stage/node.h"

class MapView : public stage::Node {
 public:
  MapView(stage::Ref<stage::Node> map, stage::Size view);

  stage::Node& map() { return *map_; }
  float zoom() const { return map_->scale().x; }
  void setZoom(float zoom, stage::Point about);      // `about` stays where it is, in own points
  void centre(stage::Point on_map, float seconds = 0);
  void setLimits(float least, float most);           // never so small that one sees beyond the map
  std::function<void(float zoom)> onZoom;

 private:
  bool wheel(float lines) override;
  bool follow(std::span<const stage::Touch> fingers);
  stage::Point kept(stage::Point position) const;    // within the map
  void move(stage::Point by) { map_->setPosition(kept(map_->position() + by)); }
  stage::Ref<stage::Node> map_;
  std::map<int, stage::Point> fingers_;
  stage::Point speed_;
  double moved_ = 0;
  float least_ = 0.18f, most_ = 3;
};
