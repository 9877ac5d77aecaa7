// The company's grounds: a wide picture with houses, trees, studios and people on it, and whoever walks between them.
//
//   auto town = make<Town>();
//   town->furnish(1, "gamer", {"Coder", "Artist"});      an office on the first plot, with two people at its desks
//   town->addWalker(figure);                             moves by its own actions; what he passes behind hides him
//   town->sit(*figure, 1, 3);                            at the third desk of the first office
//
// Points of the map: 6400 x 3500, y up. Whatever stands is a child of the town, desks and people in offices too, with its
// standing point as position; so somebody walks from his desk to the street without changing his parent.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/component/lot.h"
#include "stage/figure.h"
#include "stage/large.h"

class Town final : public stage::Node {
 public:
  struct Options {
    bool upper_lobby = true;  // the second zone is open
    bool furnished = true;    // with an office and its staff on every plot, and people in the lobbies
  };
  Town() : Town(Options{}) {}
  explicit Town(Options);
  ~Town() override;
  // What takes long in making one: a step at each call; false: nothing is left. A town made while somebody holds this finds it done.
  static std::function<bool()> ahead(bool upper_lobby);

  static constexpr int plots = 10;  // 1 to 4 on the lower lobby, the others on the upper one
  // An office of a style ("gamer", "pirate", "japan", "space", "basic"), or "free" ground, a building "site", a "closed" office.
  // Staff by their figures, desk by desk; "" leaves one empty. They go with the office; whoever else is in it stays.
  // With the levels comes more to look at.
  static constexpr int most_level = 10;
  void furnish(int plot, std::string_view what, const std::vector<std::string>& staff = {}, int level = most_level);
  stage::Node& plot(int number) { return *plots_.at(size_t(number) - 1).node; }  // "studio_3", at its back corner: what hangs over it
  void rest(int plot);                                                           // its machines stand still
  void openUpperLobby(bool open);

  struct Seat {
    stage::Point chair, feet;  // where the chair stands, and where who works there
    bool back, flip;           // one sees his back; he looks to the right
  };
  std::optional<Seat> seat(int plot, int number) const;  // 1 to 4
  // A walker stays there until he moves: at a desk (false: there is none), or on a bench, drawn as one who stands at `ground`.
  bool sit(stage::Node& walker, int plot, int number);
  void place(stage::Node& walker, stage::Point feet, stage::Point ground);
  void showBooth(int number, bool show);  // 1 to 10
  stage::Point booth(int number) const;
  int boothAt(stage::Point on_map) const;  // 0: none stands there

  stage::Ref<stage::Sprite> thing(const std::string& name) const;  // a picture of the map, "car/coral", with its shadow
  void addWalker(stage::Ref<stage::Node> walker);                  // by his feet
  const stage::Node* walkerAt(stage::Point on_map) const;
  int depth(stage::Point feet, stage::Rect picture) const;  // the z that lets one stand there
  static constexpr float tall = 1.35f;                      // people, against their own measure
  // a runs to the lower right and b to the lower left, as paths, streets and walls do.
  static stage::Point at(float a, float b) { return {a - b, 3500 - (a + b) / 2}; }
  static bool within(stage::Point on_map, stage::Point corner, float a, float b);  // of an area, from its back corner

 private:
  struct Art;
  struct Line {
    float left, left_y, right, right_y;  // on the ground, from a thing's left corner to its right one
  };
  struct Place {
    stage::Rect picture;
    Line line;
    stage::Node* node;
  };
  struct Thing {
    stage::Ref<stage::Node> node;
    stage::Rect picture;
    Line line;
  };
  struct Plot {
    stage::Ref<stage::Node> node;
    stage::Ref<Lot> floor, shadow;
    std::string walls;                                         // which of its back walls are its own: "10"
    int z = 0;                                                 // of its first thing
    std::vector<Thing> things;                                 // as they are drawn
    std::array<std::pair<std::optional<Seat>, int>, 4> seats;  // with the z of who sits there
  };
  struct Walker {
    stage::Weak<stage::Node> node;
    stage::Point seen;
  };
  void attached() override;
  void detached() override;
  void draw(stage::Canvas&) override;
  void slotIn();
  void build();
  void showZones();
  void stay(stage::Node& walker, stage::Point feet, int z);
  static bool indoors(stage::Point on_map);
  void layGround();
  static bool before(stage::Point feet, const Line&);
  static int depthIn(const Plot&, stage::Point feet, stage::Rect picture);
  std::shared_ptr<const Art> art_;  // one for all towns: the hub's comes while the login's still stands
  std::vector<Plot> plots_;
  std::vector<Place> places_;
  std::vector<Walker> walkers_;
  std::vector<stage::Ref<stage::Node>> upper_, closed_;            // all that comes with the second zone, and what stands there before
  std::array<std::array<stage::Ref<stage::Node>, 2>, 10> booths_;  // and their shadows
  stage::Ref<stage::Node> ground_;
  int poller_ = 0;
  bool open_, furnished_;
};
