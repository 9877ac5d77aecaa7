// The company's grounds: a wide picture with houses, trees, studios and people on it, and whoever walks between them.
//
//   auto town = make<Town>();
//   town->furnish(1, "gamer", {"Coder", "Artist"});      an office on the first plot, with two people at its desks
//   town->addWalker(figure);                             moves by its own actions; what he passes behind hides him
//
// Points of the map: 6400 x 3500, y up. What stands is a child of its own, in drawing order, with its standing point as position.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "stage/figure.h"
#include "stage/large.h"

class Town final : public stage::Node {
 public:
  struct Options {
    bool upper_lobby = true;  // the second zone is open
    bool furnished = true;    // with an office and its staff on every plot
  };
  Town() : Town(Options{}) {}
  explicit Town(Options);
  ~Town() override;

  static constexpr int plots = 10;  // 1 to 4 on the lower lobby, the others on the upper one
  // An office of a style ("gamer", "pirate", "japan", "space", "basic"), or "free" ground, a building "site", a "closed" office.
  // Staff by their figures, desk by desk; "" leaves one empty. They are called seat_1 to seat_4.
  stage::Node& furnish(int plot, std::string_view what, const std::vector<std::string>& staff = {});
  stage::Node& plot(int number) { return *plots_.at(size_t(number) - 1).node; }
  void openUpperLobby(bool open);

  stage::Ref<stage::Sprite> thing(const std::string& name) const;  // a picture of the map, "car/coral", with its shadow
  void addWalker(stage::Ref<stage::Node> walker);                  // by his feet
  const stage::Node* walkerAt(stage::Point on_map) const;
  int depth(stage::Point feet, stage::Rect picture) const;  // the z that lets one stand there
  static constexpr float tall = 1.35f;                      // people, against their own measure
  // a runs to the lower right and b to the lower left, as paths, streets and walls do.
  static stage::Point at(float a, float b) { return {a - b, 3500 - (a + b) / 2}; }

 private:
  struct Art;
  struct Place {
    stage::Rect picture;
    float line[4];  // on the ground, from its left corner to the right one
  };
  struct Plot {
    stage::Ref<stage::Node> node, floor, shadow;
    std::string walls;  // which of its back walls are its own: "10"
  };
  struct Walker {
    stage::Weak<stage::Node> node;
    stage::Point seen;
  };
  void attached() override;
  void detached() override;
  void draw(stage::Canvas&) override;
  void slotIn();
  void layGround();
  std::shared_ptr<const Art> art_;  // one for all towns: the hub's comes while the login's still stands
  std::vector<Plot> plots_;
  std::vector<Place> places_;
  std::vector<Walker> walkers_;
  std::vector<stage::Ref<stage::Node>> upper_;  // all that comes with the upper lobby
  stage::Ref<stage::Node> ground_;
  int poller_ = 0;
  bool open_;
};
