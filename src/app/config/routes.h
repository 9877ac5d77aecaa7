// Where people walk on the company's map: legs from door to door, things to pass or to sit on, spots to stand at.
// res/map/routes.txt holds them and says how it is written.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "stage/geometry.h"

struct RouteSegment {
  stage::Point res_pos1, res_pos2;  // in the points of its leg's space
  std::string level_name;           // a thing that is passed
  int level_add = 1;                // in front of it, or -1: behind
};

struct RoutePoint {
  stage::Point res_pos;
  std::string level_name;
  int level_add = 1;
  std::string parent_name;  // the space
  int direction = 1;        // 1 and 2 look at us, 3 and 4 away, even ones to the right
};

class Routes {
 public:
  struct Leg {
    std::string space;
    std::vector<RouteSegment> segments;
  };
  struct Space {
    stage::Point origin;  // on the map; of "office" from the back corner of the plot
    std::map<std::string, stage::Point, std::less<>> things;
  };

  static const Routes& get();              // the table that ships
  explicit Routes(std::string_view text);  // throws with the number of a line that says nothing

  const Leg* leg(std::string_view name) const;  // null: there is none
  const RoutePoint* spot(std::string_view name) const;
  const stage::Point* thing(std::string_view space, std::string_view name) const;
  const std::map<std::string, Space, std::less<>>& spaces() const { return spaces_; }
  const std::map<std::string, Leg, std::less<>>& legs() const { return legs_; }
  const std::map<std::string, RoutePoint, std::less<>>& spots() const { return spots_; }

  // The text with this leg in place of the one of its name, or at the end of its space. All other lines stay as they are.
  static std::string withLeg(std::string_view text, std::string_view name, const Leg& leg);

 private:
  std::map<std::string, Space, std::less<>> spaces_;
  std::map<std::string, Leg, std::less<>> legs_;
  std::map<std::string, RoutePoint, std::less<>> spots_;
};
