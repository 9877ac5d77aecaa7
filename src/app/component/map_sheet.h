// The things of a map, as its sheets hold them: each picture with the room that it takes up around the point where the thing stands.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "stage/kinds.h"

struct MapPicture {
  stage::Frame frame;
  stage::Rect room;
};
stage::Ref<stage::Sprite> standing(const MapPicture& picture);  // its position is that point

class MapSheet {
 public:
  MapSheet() = default;
  using Open = stage::Frame (*)(std::string_view name, int w, int h);  // opens the whole of it
  MapSheet(const std::string& name, Open open, float zoom = 1);        // throws if it is damaged
  const MapPicture* find(std::string_view name) const;                 // null: it has none of that name
  stage::Ref<stage::Sprite> thing(std::string_view name) const;        // throws then

 private:
  std::map<std::string, MapPicture, std::less<>> pictures_;
};
