// The district: streets along a canal, fifteen houses, and people on their ways. How far each house has come is
// up to its owner.
//
//   auto district = make<District>();
//   district->show("panel_bar", {.level = 1});
//   const std::string tapped = district->houseAt(on_map);       "" where none with a door stands
//
// Points of the map: 6400 x 3500, y up. A house is the node "panel_studio/panel_bar"; its ground is "panel_0/img_floor" in it.
// What hangs over it stands in signs(), in the same points.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/component/streets.h"

class District final : public stage::Node {
 public:
  struct House {
    int level = 0;         // 0: a free plot
    bool at_work = false;  // somebody builds, or raises it
    bool closed = false;
  };
  District();
  static std::function<bool()> ahead();                                      // as Town::ahead()
  stage::Ref<stage::Node> show(std::string_view house, const House& state);  // gives back where its signs go: they go with the next change
  void showAll();                                                            // each at its highest level, as a picture
  void unveil(std::string_view house, float seconds);                        // the scaffolding around it comes down
  stage::Ref<stage::Node> plate(std::string_view house) const;               // its name, over its roof
  std::string houseAt(stage::Point on_map) const;
  static float roofOf(const stage::Node& house);  // how high it stands; 0: a free plot, or none of these
  stage::Ref<stage::Node> house(std::string_view name) { return child("panel_studio/" + std::string(name)); }
  stage::Ref<stage::Node> signs(std::string_view house) { return child("panel_signs/over_" + std::string(house)); }
  const std::vector<std::string>& houses() const { return names_; }
  int idOf(std::string_view house) const;                                                                               // its rows in "garden_building"
  bool hasDoor(std::string_view house) const { return bool(find("panel_studio/" + std::string(house) + "/panel_0")); }  // ten have; the others never change
  int levelsOf(std::string_view house) const;

 private:
  struct Art;
  void attached() override;
  void detached() override;
  void draw(stage::Canvas&) override;
  void layGround();
  void hangSigns();
  void furnish();
  void enliven();
  stage::Ref<stage::Node> bigWheel(stage::Point at) const;
  void play(stage::Node& parent, const std::string& picture, stage::Point at, float seconds) const;
  std::shared_ptr<const Art> art_;
  std::vector<std::string> names_;
  stage::Ref<stage::Node> plate_;
  Streets streets_;
  int poller_ = 0;
};
