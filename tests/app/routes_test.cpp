// The company map's ways: every walk that the game can ask for is there, holds together, and leads round what stands there.
#include "app/config/routes.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "app/csv/tables/employee_random_event.h"
#include "app/module/city/ways.h"
#include "stage/files.h"

using namespace stage;
using routes::Stretch;
using routes::Way;

namespace {

// The two lists go by the same index: style 31 is "basic".
constexpr int styles[] = {1, 2, 3, 4, 31};
constexpr const char* style_names[] = {"gamer", "pirate", "japan", "space", "basic"};

// Along the slanting ground: a to the lower right, b to the lower left.
struct Spot {
  float a, b;
};
Spot spotOf(Point p, float up) {
  // Going right raises a and lowers b by half the distance; going down raises both. (100, 3400)
  // with `up` 12 gives down 112, so a is 162 and b is 62.
  const float down = 3500 - p.y + up;
  return {down + p.x / 2, down - p.x / 2};
}

// What stands on the map and in the offices, as the map's pictures tell.
struct Solid {
  std::string name;
  Spot back, front;
};
class Ground {
 public:
  // Without places.json, at("map") throws, so no test can pass on an empty map.
  Ground() {
    const auto all = nlohmann::json::parse(readFile("places.json").value_or("{}"));
    for (const auto& place : all.at("map"))
      if (place.contains("studio"))
        corners_[place["studio"]] = {place.at("x"), place.at("y")};
      else if (!place.contains("closed"))  // what stands there before the second zone is bought
        add(place, {}, {});
    // Runs after the map is read, since offices are placed from their plot's corner. Keys are
    // "plot/style", such as "3/31"; what stands on the map itself has an empty one.
    for (const auto& [no, corner] : corners_)
      for (size_t i = 0; i < std::size(styles); ++i)
        for (const auto& place : all.at("offices").at(fmt::format("{}00", style_names[i]))) add(place, corner, fmt::format("{}/{}", no, styles[i]));
  }
  Point corner(int plot) const { return corners_.at(plot); }

  // What a step leads through. The office counts only in its own style.
  std::string through(Point from, Point to, const std::string& office) const {
    // Looks at both ends and at points less than 16 apart: 20 points of way make 2 parts of 10. At
    // least one part, or a step of no length would divide zero by zero.
    const int parts = std::max(1, int(distance(from, to) / 8));
    for (int i = 0; i <= parts; ++i) {
      const Spot at = spotOf(from + (to - from) * (float(i) / float(parts)), 12);
      for (const auto& [where, solid] : solids_)
        if ((where.empty() || where == office) && at.a > solid.back.a && at.a < solid.front.a && at.b > solid.back.b && at.b < solid.front.b) return solid.name;
    }
    return {};
  }

 private:
  void add(const nlohmann::json& place, Point corner, const std::string& where) {
    const std::string name = place.value("picture", "");
    if (name.empty() || !place.contains("line") || name == "arch" || name.starts_with("rail") || name.starts_with("lights")) return;
    const auto& line = place["line"];
    // A level line from (0, 3400) to (100, 3400) gives a from 112 to 162 and b from 62 to 112, a
    // square on the slanting ground.
    const Spot left = spotOf(Point{line[0], line[1]} + corner, 12), right = spotOf(Point{line[2], line[3]} + corner, 12);
    solids_.push_back({where, {name, {left.a, right.b}, {right.a, left.b}}});
  }
  std::map<int, Point> corners_;
  std::vector<std::pair<std::string, Solid>> solids_;
};

struct Ways : testing::Test {
  const Routes& routes = Routes::get();
  const Ground ground;

  Point onMap(const Routes::Leg& leg, Point point, int plot) const {
    // A leg's points count from its space's origin. Plot 0 means no plot, and adds no corner.
    return point + routes.spaces().at(leg.space).origin + (plot ? ground.corner(plot) : Point());
  }

  // As somebody walks it: whole, without a jump, and not through the furniture. The first and last steps lead to a seat.
  void walk(const Way& way, const std::string& name, const std::string& office = {}) {
    // A failed ASSERT leaves walk, not the calling test, which goes on with its next way.
    ASSERT_FALSE(way.empty()) << name;
    std::vector<Point> points;
    for (const Stretch& stretch : way) {
      const Routes::Leg* leg = routes.leg(stretch.leg);
      ASSERT_TRUE(leg) << name << " takes " << stretch.leg;
      // n segments make n + 1 points: the start of the first, then the end of each.
      std::vector<Point> own{onMap(*leg, leg->segments.front().res_pos1, stretch.plot)};
      for (const auto& segment : leg->segments) own.push_back(onMap(*leg, segment.res_pos2, stretch.plot));
      if (stretch.back) std::ranges::reverse(own);
      // Legs needn't meet exactly: less than 235 points between them is taken as joined. An `away`
      // stretch starts anew, with no step across the gap.
      if (!points.empty() && !stretch.away) EXPECT_LT(distance(points.back(), own.front()), 235) << name << " jumps to " << stretch.leg;
      if (stretch.away) points.clear();
      points.insert(points.end(), own.begin(), own.end());
    }
    // Step i leads from point i - 1 to i. With six points, i runs from 2 to 4, which leaves out 0
    // to 1 and 4 to 5.
    for (size_t i = 2; i + 1 < points.size(); ++i) {
      const Point from = points[i - 1], to = points[i];
      // The office is part of the key, because the same step can be free in one style and blocked
      // in another.
      if (!walked.insert(fmt::format("{},{} {},{} {}", from.x, from.y, to.x, to.y, office)).second) continue;
      EXPECT_EQ(ground.through(from, to, office), "") << name << ", step " << i << " to " << to.x << "," << to.y;
    }
  }
  std::set<std::string> walked;  // steps that many share
};

}  // namespace

TEST_F(Ways, LeadFromEveryDeskToEveryEventAndBooth) {
  for (int plot = 1; plot <= 10; ++plot)
    for (const int style : styles)
      for (int seat = 1; seat <= 4; ++seat) {
        const routes::Desk desk{plot, seat, style};
        const std::string office = fmt::format("{}/{}", plot, style);
        for (const auto& event : csv::employee_random_event) {
          if (event.zone == 1 && plot > 4) continue;  // who sits upstairs is there at once
          walk(routes::toEvent(desk, event), fmt::format("desk {} of {} to {}", seat, office, event.point), office);
          walk(routes::fromEvent(desk, event), fmt::format("desk {} of {} from {}", seat, office, event.point), office);
        }
        for (int booth = 1; booth <= 10; ++booth) walk(routes::toBooth(desk, booth), fmt::format("desk {} of {} to booth {}", seat, office, booth), office);
      }
  for (int booth = 1; booth <= 10; ++booth) walk(routes::toBooth({}, booth), fmt::format("the lobby to booth {}", booth));
}

TEST_F(Ways, LeadGuestsTheFounderAndTheCatThroughTheHouse) {
  for (int sofa = 1; sofa <= 4; ++sofa) walk({{.leg = fmt::format("safa{}_door1", sofa)}, {.leg = "door1_view3"}}, fmt::format("sofa {}", sofa));
  // `back` walks a leg from its end to its start, so one leg serves both directions.
  walk({{.leg = "door1_view2", .back = true}, {.leg = "door2_door1", .back = true}, {.leg = "door4_door2", .back = true}, {.leg = "door4_desk"}},
       "to the chief");
  for (const char* round : {"door3_door2_1", "door3_door2_2"})
    walk({{.leg = "fg1000_door4"},
          {.leg = "door4_door2"},
          {.leg = "door2_stop1"},
          {.leg = "stop1_stop2"},
          {.leg = "stop2_door2"},
          {.leg = round, .back = true},
          {.leg = "door3_stop3"},
          {.leg = "stop3_stop4"},
          {.leg = "stop4_door3"},
          {.leg = "door4_door3", .back = true},
          {.leg = "fg1000_door4", .back = true}},
         "the founder's round");
  const Way cat = {{.leg = "maoB_door4"}, {.leg = "door4_door2"}, {.leg = "door2_maoC"}};
  walk(cat, "the cat");
  float length = 0;
  for (const Stretch& stretch : cat)
    for (const auto& segment : routes.leg(stretch.leg)->segments) length += distance(segment.res_pos1, segment.res_pos2);
  EXPECT_LT(length, 1500);  // it trots 150 points a second, and thinks again after ten
}

// What the table says of each step is how the map draws it.
TEST_F(Ways, PassTheRightSideOfThings) {
  // Finds how high the step is at the thing's x and compares. For (0, 0) to (100, 50) and a thing
  // at (50, 30), that is 25, below 30: side 1. Equal heights count as -1. Beyond either end the
  // nearer end counts, and an upright step counts by its first point.
  const auto passes = [&](const std::string& name, std::string_view space, Point from, Point to, std::string_view thing, int side) {
    const Point* at = routes.thing(space, thing);
    ASSERT_TRUE(at) << name << " passes " << thing << ", which isn't in " << space;
    if (from.x > to.x) std::swap(from, to);
    const float part = to.x > from.x ? std::clamp((at->x - from.x) / (to.x - from.x), 0.f, 1.f) : 0;
    const float y = from.y + (to.y - from.y) * part;
    EXPECT_EQ(y < at->y ? 1 : -1, side) << name << " and " << thing;
  };
  for (const auto& [name, leg] : routes.legs())
    for (size_t i = 0; i < leg.segments.size(); ++i) {
      const auto& segment = leg.segments[i];
      passes(name, leg.space, segment.res_pos1, segment.res_pos2, segment.level_name, segment.level_add);
      // Inside a leg no gap is allowed, unlike between legs.
      if (i) EXPECT_EQ(segment.res_pos1, leg.segments[i - 1].res_pos2) << name;
    }
  // A spot is checked as a step of no length.
  for (const auto& [name, spot] : routes.spots()) passes(name, spot.parent_name, spot.res_pos, spot.res_pos, spot.level_name, spot.level_add);
}

TEST(Routes, TakeANewLegAndKeepTheRest) {
  const std::string text = "# The way out\nspace hall 10,20\nthing door 1,5\nleg door1_booth10  0,0  +door 9,9\n\nspace street 0,0\nthing lamp 3,3\n";
  const Routes::Leg leg{"hall", {{{1, 2}, {3, 4}, "door", 1}, {{3, 4}, {5, -6}, "door", -1}}};
  // booth10 begins with the new leg's name and must stay as it is. The new leg goes to the end of
  // its space, before the empty line, with sides 1 and -1 written as + and -.
  const std::string more = Routes::withLeg(text, "door1_booth1", leg);
  EXPECT_EQ(more,
            "# The way out\nspace hall 10,20\nthing door 1,5\nleg door1_booth10  0,0  +door 9,9\nleg door1_booth1  1,2  +door 3,4  -door 5,-6\n"
            "\nspace street 0,0\nthing lamp 3,3\n");
  const Routes read(more);
  ASSERT_TRUE(read.leg("door1_booth1") && read.leg("door1_booth10"));
  EXPECT_EQ(read.leg("door1_booth1")->segments.back().res_pos2, (Point{5, -6}));
  EXPECT_EQ(Routes::withLeg(more, "door1_booth1", leg), more);
  // A leg is known by its name alone: given again with another space, it moves there.
  const std::string moved = Routes::withLeg(more, "door1_booth1", {"street", {{{0, 0}, {1, 1}, "lamp", 1}}});
  EXPECT_EQ(Routes(moved).leg("door1_booth1")->space, "street");

  // In turn: a leg before any space, a step without its sign, a thing with half a position, an
  // unknown word.
  for (const char* wrong : {"leg a 0,0 +b 1,1", "space a 0,0\nleg b 0,0 c 1,1", "space a 0,0\nthing b 1", "space a 0,0\nroad b 1,1"})
    EXPECT_THROW(Routes{wrong}, std::runtime_error) << wrong;
}
