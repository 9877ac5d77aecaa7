/*
 * Cuts one sheet into named pictures with the help of a JSON file, and makes sprites of them. The
 * constructor checks the size, opens the whole sheet and fills pictures_, which find() and thing()
 * then only read. Each room is measured from the point where the thing stands, and standing()
 * turns it into an anchor.
 */
#include "app/component/map_sheet.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "stage/files.h"

using namespace stage;

Ref<Sprite> standing(const MapPicture& picture) {
  const Rect& room = picture.room;
  auto made = make<Sprite>(picture.frame);
  made->setSize({room.w, room.h});
  // The anchor is the standing point as a share of the room: {-20, 0, 40, 80} gives {0.5, 0}, the
  // middle of the lower edge.
  made->setAnchor({-room.x / room.w, -room.y / room.h});
  return made;
}

MapSheet::MapSheet(const std::string& name, Open open, float zoom) {
  const auto json = nlohmann::json::parse(readFile(name + ".json").value_or(""));
  const float w = json.at("size").at(0), h = json.at("size").at(1);
  if (!(w >= 1 && h >= 1 && w <= 4096 && h <= 4096)) throw std::runtime_error(fmt::format("{} is {} x {}", name, w, h));
  const Frame whole = open(name, int(w), int(h));
  if (!whole) throw std::runtime_error("no picture of the sheet " + name);
  const float across = whole.uv.w / w, down = whole.uv.h / h;
  for (const auto& [key, frame] : json.at("frames").items()) {
    const auto &cut = frame.at("place"), &at = frame.at("at");
    const float x = cut.at(0), y = cut.at(1), cut_w = cut.at(2), cut_h = cut.at(3), scale = zoom * frame.value("scale", 1.f);
    const Size size{cut_w * scale, cut_h * scale};
    // "at" counts downwards and takes zoom but not the frame's own scale. With zoom 1, a y of -80
    // and a height of 80, the room begins at 0.
    pictures_[key] = {{whole.sheet, {whole.uv.x + x * across, whole.uv.y + y * down, cut_w * across, cut_h * down}, size},
                      {at.at(0).get<float>() * zoom, -at.at(1).get<float>() * zoom - size.h, size.w, size.h}};
  }
}

const MapPicture* MapSheet::find(std::string_view name) const {
  const auto found = pictures_.find(name);
  return found == pictures_.end() ? nullptr : &found->second;
}

Ref<Sprite> MapSheet::thing(std::string_view name) const {
  const MapPicture* found = find(name);
  if (!found) throw std::out_of_range(fmt::format("the map has no picture {}", name));
  return standing(*found);
}
