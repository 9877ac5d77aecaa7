/*
 * Moves people and vehicles through the streets and sorts them among the things that stand there,
 * so that the nearer one hides the other. Places are counted on two slanting axes, a and b, and
 * at() turns them into points on the map. walk() and drive() choose a line and gather the things
 * near it once; step() then moves everybody along and asks depth() for the drawing order. The
 * gathered lists are indexes into things_, so things_ must have its final order before anybody is
 * added.
 */
#include "app/component/streets.h"

#include <algorithm>
#include <cmath>

using namespace stage;

namespace {

constexpr Rect whole{-350, -450, 7100, 4400};     // the map, and some more
constexpr float farthest = 1600, shortest = 100;  // ways to walk
constexpr float body = 14, side = 11;             // of somebody on foot: his half, and how far he keeps to the right

// On a street one is seen from the front when he comes nearer, and from behind when he leaves.
void face(Figure& figure, bool along_a, int way) {
  // The height gives the size, since the sign of x says which way he is mirrored.
  const float size = std::abs(figure.scale().y);
  figure.setScale(Point{along_a == (way > 0) ? -size : size, size});
}

void rest(Figure& figure) {
  if (std::ranges::count(figure.movements(), "front_stand")) figure.play("front_stand");
}

}  // namespace

// To the right a grows and b shrinks, so each corner gives the least of one axis and the most of
// the other. From (0, 1000) to (200, 1000), a runs from 2500 to 2600 and b from 2400 to 2500.
Streets::Ground Streets::Ground::between(Point left, Point right) {
  const auto a = [](Point p) { return 3500 - p.y + p.x / 2; };
  const auto b = [](Point p) { return 3500 - p.y - p.x / 2; };
  return {a(left), b(right), a(right), b(left)};
}

// ---- Who hides whom ----

std::vector<int> Streets::around(const Ground& way, float far) const {
  // Goes from the last thing to the first: depth() takes the first match and needs it to be the
  // one with the highest index.
  std::vector<int> near;
  for (int i = int(things_.size()) - 1; i >= 0; --i)
    if (const Ground& thing = things_[size_t(i)].ground;
        thing.a1 > way.a0 - far && thing.a0 < way.a1 + far && thing.b1 > way.b0 - far && thing.b0 < way.b1 + far)
      near.push_back(i);
  return near;
}

// Right after the last thing that stands behind him and that his picture touches.
int Streets::depth(const Ground& own, Rect picture, const std::vector<int>& near) const {
  const auto behind = [&](const Thing& thing) {
    // The 2 forgives grounds that just touch or overlap slightly. When both hold, the two stand
    // diagonally apart, and the thing doesn't count as behind.
    const bool first = thing.ground.a1 <= own.a0 + 2 || thing.ground.b1 <= own.b0 + 2, last = own.a1 <= thing.ground.a0 + 2 || own.b1 <= thing.ground.b0 + 2;
    return first && !last;
  };
  const auto found = std::ranges::find_if(near, [&](int i) { return things_[size_t(i)].picture.meets(picture) && behind(things_[size_t(i)]); });
  // Each index has a band of `room` depths. Within it, whoever has the greater a + b is drawn
  // later: a sum of 3500 lands in the middle of the band.
  const float nearer = std::clamp((own.a1 + own.b1) / 7000, 0.f, 1.f);
  return (found == near.end() ? 0 : *found + 1) * room + 1 + int(nearer * float(room - 2));
}

// ---- On foot ----

bool Streets::barred(Point on_map, const std::vector<int>& near) const {
  // Things are kept `side` further off than barred ground, 25 instead of 14, because he walks that
  // far beside the line tested here.
  const Ground own = Ground::between(on_map, on_map);
  return !whole.holds(on_map) || std::ranges::any_of(barred_, [=](const Ground& ground) { return ground.holds(own.a0, own.b0, body); }) ||
         std::ranges::any_of(near, [=, this](int i) { return things_[size_t(i)].ground.holds(own.a0, own.b0, body + side); });
}

void Streets::walk(const Ref<Figure>& who) {
  const Ground own = Ground::between(who->position(), who->position());
  const std::string movement = who->movement();
  // Reads back what face() sets: seen from the front and mirrored, or from behind and not
  // mirrored, means along a.
  const bool front = movement.starts_with("front"), along_a = front == (who->scale().x < 0);
  const float start = along_a ? own.a0 : own.b0, street = along_a ? own.b0 : own.a0;
  const std::string gait = movement.substr(movement.find('_') + 1);
  Walker best{who, along_a, street, start, start, start, gait == "walk" ? 62.f + float(random(-6., 6.)) : 130, gait, front ? 1 : -1};
  // 72 is the furthest line tried below; the rest is the clearance that barred() asks for.
  const auto solid = around(Ground::along(along_a, start - farthest, start + farthest, street), 72 + body + side);
  // Where his line soon ends at a bench or a stall, he takes the one beside it.
  for (const float beside : {0.f, 24.f, -24.f, 48.f, -48.f, 72.f, -72.f}) {
    // Feels its way in steps of 12 and returns the last free place, at most 1596 away. The start
    // itself isn't tested.
    const auto reach = [&](float step) {
      float end = start;
      while (std::abs(end + step - start) < farthest && !barred(at(along_a, end + step, street + beside), solid)) end += step;
      return end;
    };
    const float from = reach(-12), to = reach(12);
    // Another line must be at least 60 longer to be worth leaving the first: against 300, 350 is
    // refused and 360 taken.
    if (to - from < best.to - best.from + 60) continue;
    best.from = from;
    best.to = to;
    best.beside = street + beside;
  }
  // step() skips whoever has so short a way, so he stays where he was put.
  if (best.to - best.from < shortest) rest(*who);
  best.near = around(Ground::along(along_a, best.from, best.to, best.beside), 420);
  walkers_.push_back(std::move(best));
}

void Streets::step(Walker& walker, float seconds) {
  if (walker.to - walker.from < shortest) return;
  if (walker.rests > 0) {
    walker.rests -= seconds;
    if (walker.rests > 0) return;
    face(*walker.figure, walker.along_a, walker.way);
    walker.figure->play((walker.way > 0 ? "front_" : "back_") + walker.gait);
  }
  walker.at += float(walker.way) * walker.pace * seconds;
  if (walker.at < walker.from || walker.at > walker.to) {
    walker.at = std::clamp(walker.at, walker.from, walker.to);
    walker.way = -walker.way;
    walker.rests = float(random(0.3, 4.));
    // In a shorter pause the walking movement simply goes on.
    if (walker.rests > 1) rest(*walker.figure);
  }
  // The side changes with the direction, so two who meet on the same line pass 22 apart.
  const float line = walker.beside + (walker.along_a ? side : -side) * float(walker.way);
  walker.figure->setPosition(at(walker.along_a, walker.at, line));
  // The search for the depth is made only after 5 units of way, as it is the costly part.
  if (std::abs(walker.at - walker.seen) < 5) return;
  walker.seen = walker.at;
  const Ground own = Ground::along(walker.along_a, walker.at - body, walker.at + body, line, body);
  if (const int z = depth(own, walker.figure->box(), walker.near); z != walker.figure->z()) walker.figure->setZ(z);
}

// ---- On wheels, and on the water ----

void Streets::drive(const Lane& lane, int count) {
  // Needs a count of at least 1, since free() and step() read the first vehicle of a lane without
  // asking.
  const float least = std::min(lane.from, lane.to), most = std::max(lane.from, lane.to);
  Traffic traffic{lane, {}, around(Ground::along(lane.along_a, least, most, lane.beside), 500)};
  const float way = lane.to > lane.from ? 1 : -1, length = std::abs(lane.to - lane.from);
  for (int i = 0; i < count; ++i) {
    // The first stands furthest along, as free() takes the one before in the list for the one
    // ahead. With four, they start around 7/8, 5/8, 3/8 and 1/8 of the way.
    const float start = lane.tram ? lane.stop : lane.from + way * length * (float(count - i) - float(random(0.3, 0.7))) / float(count);
    traffic.vehicles.push_back({lane.next(way > 0), start, lane.tram ? 0 : lane.speed});
  }
  traffic_.push_back(std::move(traffic));
}

// How far this vehicle may still go: to its stop, to the one ahead, or to the rails when a tram is
// near. It can be negative.
float Streets::free(const Traffic& traffic, size_t number) const {
  const Lane& lane = traffic.lane;
  const float way = lane.to > lane.from ? 1 : -1, nose = traffic.vehicles[number].at + way * lane.half;
  const float stop = (lane.stop - traffic.vehicles[number].at) * way;
  float room = stop > -20 && traffic.vehicles[number].stops > 0 ? stop : 1e6f;
  // From nose to tail, less a gap of 60: with half = 50, one at 300 behind one at 500 has 40 left.
  if (number > 0) room = (traffic.vehicles[number - 1].at - way * lane.half - nose) * way - 60;
  for (const Traffic& other : traffic_) {
    if (!other.lane.tram || lane.tram || other.lane.along_a == lane.along_a) continue;
    const float line = (other.lane.beside - nose) * way - 130;  // before the rails
    const Vehicle& tram = other.vehicles.front();
    const float ahead = (lane.beside - tram.at) * (other.lane.to > other.lane.from ? 1.f : -1.f);  // of the tram's middle
    // Whoever is more than 30 past the waiting line drives on rather than halt on the rails. The
    // others wait from when the tram's front is 700 away until its tail is 120 past.
    if (line > -30 && ahead > -other.lane.half - 120 && ahead < other.lane.half + 700) room = std::min(room, std::max(0.f, line));
  }
  return room;
}

void Streets::step(Traffic& traffic, float seconds) {
  constexpr float brake = 190, start = 110;
  Lane& lane = traffic.lane;
  const float way = lane.to > lane.from ? 1 : -1;
  for (size_t i = 0; i < traffic.vehicles.size(); ++i) {
    Vehicle& one = traffic.vehicles[i];
    // The highest speed from which `brake` still stops it 4 short of the obstacle: 99 free allow
    // the root of 2 * 190 * 95, which is 190. Speed grows gradually but drops to this limit at
    // once.
    const float most = std::min(lane.speed, std::sqrt(2 * brake * std::max(0.f, free(traffic, i) - 4)));
    one.speed = std::min(most, one.speed + start * seconds);
    one.at += way * one.speed * seconds;
    // Time at the stop runs out only close to it; 12 covers the 4 by which it halts short. After
    // that free() no longer heeds the stop.
    if (std::abs(one.at - lane.stop) < 12) one.stops -= seconds;
    const Point middle = at(lane.along_a, one.at, lane.beside);
    one.node->setPosition(middle);
    const float wide = 50, reach = lane.half + wide;
    if (!lane.sails)
      one.node->setZ(depth(Ground::along(lane.along_a, one.at - lane.half, one.at + lane.half, lane.beside, wide),
                           {middle.x - reach, middle.y - 200, 2 * reach, 500}, traffic.near));
  }
  // Only the first can reach the end, as the others follow it.
  if ((traffic.vehicles.front().at - lane.to) * way < 0) return;
  // It has left the map: another one comes from the other side, the tram on the same rails.
  traffic.vehicles.front().node->remove();
  // The new one joins at the back, which keeps the list in driving order. The swap has to come
  // before it, so that its picture and its start fit the new direction.
  traffic.vehicles.erase(traffic.vehicles.begin());
  if (lane.tram) std::swap(lane.from, lane.to);
  traffic.vehicles.push_back({lane.next(lane.to > lane.from), lane.from, lane.speed});
}

void Streets::step(float seconds) {
  for (Walker& walker : walkers_) step(walker, seconds);
  for (Traffic& traffic : traffic_) step(traffic, seconds);
}
