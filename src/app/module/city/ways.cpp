/*
 * Builds the named legs somebody walks from his desk to an event, a booth or the street door, and
 * home again. Outward ways are joined from single stretches; a way home is such a list turned
 * round by back(), or for a travel event a journey off the map first. Ways to events and booths
 * pass through whole(), so one leg missing from the route table empties the entire way and callers
 * must expect an empty list.
 */
#include "app/module/city/ways.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/config/routes.h"
#include "stage/loop.h"

namespace routes {

namespace {

enum Zone { lower_lobby = 1, upper_lobby, behind, in_front };  // where an event takes place
constexpr int travel = 5;                                      // a kind of event

// Plot 5 is the first upstairs; plot 0, no office at all, counts as downstairs.
bool upstairs(const Desk& desk) { return desk.plot > 4; }

Way operator+(Way way, const Way& more) {
  way.insert(way.end(), more.begin(), more.end());
  return way;
}

// Nobody sets out on a way that breaks off.
Way whole(Way way) {
  const auto known = [](const Stretch& stretch) { return Routes::get().leg(stretch.leg) != nullptr; };
  return std::ranges::all_of(way, known) ? way : Way();
}

// Style 2, seat 3 on plot 5 gives "fg2chair3_1"; an even plot ends in 2.
Stretch fromChair(const Desk& desk) { return {.leg = fmt::format("fg{}chair{}_{}", desk.style, desk.seat, desk.plot % 2 ? 1 : 2), .plot = desk.plot}; }
Stretch toDoor(const Desk& desk, std::string_view door) { return {.leg = fmt::format("stu{}_{}", desk.plot, door)}; }
Stretch outside() { return {.leg = fmt::format("door3_door2_{}", stage::random(1, 2))}; }  // one of two ways round

// Off the map, from where the event was, and in again at the street door.
Way journey(const Desk& desk, const csv::EmployeeRandomEvent& event) {
  // Drawn once, because he leaves and comes back over the same edge, except from an event in
  // front.
  const std::string edge = fmt::format("door1_view{}", stage::random(1, 4));
  Way way;
  if (event.zone == in_front)
    way = {{.leg = fmt::format("{}_out", event.point)}};
  else if (event.zone == behind)
    way = {{.leg = fmt::format("door2_{}", event.point), .back = true}, {.leg = "door2_door1"}, {.leg = edge}};
  else
    way = {{.leg = toDoor(desk, event.point).leg, .back = true}, toDoor(desk, "door1"), {.leg = edge}};
  way = way + Way{{.leg = edge, .back = true, .pause = 2, .away = true}} + back(toStreet(desk));
  for (Stretch& stretch : way) stretch.move = "travel";
  return way;
}

}  // namespace

Way toStreet(const Desk& desk) {
  if (!desk.plot) return {{.leg = "born_door1"}};
  if (upstairs(desk)) return {fromChair(desk), toDoor(desk, "door3"), outside(), {.leg = "door2_door1"}};
  return {fromChair(desk), toDoor(desk, "door1")};
}

Way back(Way way) {
  std::ranges::reverse(way);
  // Turning the order alone would leave each leg walked the wrong way. Pause and away stay with
  // their stretch.
  for (Stretch& stretch : way) stretch.back = !stretch.back;
  return way;
}

Way toEvent(const Desk& desk, const csv::EmployeeRandomEvent& event) {
  const std::string spot(event.point);
  switch (event.zone) {
    case lower_lobby: return upstairs(desk) ? Way() : whole({fromChair(desk), toDoor(desk, spot)});
    case behind: {
      const std::string door = upstairs(desk) ? "door3" : "door2";
      return whole({fromChair(desk), toDoor(desk, door), {.leg = door + "_" + spot}});
    }
    case in_front: return whole(toStreet(desk) + Way{{.leg = "door1_" + spot}});
    default: return {};
  }
}

Way fromEvent(const Desk& desk, const csv::EmployeeRandomEvent& event) {
  // The way is built anew, so outside() may draw the other way round than on the way there.
  return event.mission_type == travel ? whole(journey(desk, event)) : back(toEvent(desk, event));
}

Way toBooth(const Desk& desk, int booth) { return whole(toStreet(desk) + Way{{.leg = fmt::format("door1_booth{}", booth)}}); }

}  // namespace routes
