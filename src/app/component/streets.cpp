#include "app/component/streets.h"

#include <algorithm>
#include <cmath>

using namespace stage;

namespace {

constexpr Rect whole{-350, -450, 7100, 4400};  // the map, and some more
constexpr float farthest = 1600;               // that somebody walks before he turns round
constexpr float body = 14, side = 11;          // of somebody on foot: his half, and how far he keeps to the right

// On a street one is seen from the front when he comes nearer, and from behind when he leaves.
void face(Figure& figure, bool along_a, int way) {
  const float size = std::abs(figure.scale().y);
  figure.setScale(Point{along_a == (way > 0) ? -size : size, size});
}

}  // namespace

Streets::Ground Streets::Ground::between(Point left, Point right) {
  const auto a = [](Point p) { return 3500 - p.y + p.x / 2; };
  const auto b = [](Point p) { return 3500 - p.y - p.x / 2; };
  return {a(left), b(right), a(right), b(left)};
}

// ---- Who hides whom ----

std::vector<int> Streets::around(const Ground& way, float far) const {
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
    const bool first = thing.ground.a1 <= own.a0 + 2 || thing.ground.b1 <= own.b0 + 2, last = own.a1 <= thing.ground.a0 + 2 || own.b1 <= thing.ground.b0 + 2;
    return first && !last;
  };
  const auto found = std::ranges::find_if(near, [&](int i) { return things_[size_t(i)].picture.meets(picture) && behind(things_[size_t(i)]); });
  const float nearer = std::clamp((own.a1 + own.b1) / 7000, 0.f, 1.f);
  return (found == near.end() ? 0 : *found + 1) * room + 1 + int(nearer * float(room - 2));
}

// ---- On foot ----

bool Streets::barred(float a, float b, const std::vector<int>& near) const {
  return !whole.holds(at(a, b)) || std::ranges::any_of(barred_, [&](const Ground& ground) { return ground.holds(a, b, body); }) ||
         std::ranges::any_of(near, [&](int i) { return things_[size_t(i)].ground.holds(a, b, body + side); });
}

void Streets::walk(const Ref<Figure>& who) {
  const Ground own = Ground::between(who->position(), who->position());
  const bool front = who->movement().starts_with("front"), along_a = front == (who->scale().x < 0);
  const float start = along_a ? own.a0 : own.b0, street = along_a ? own.b0 : own.a0;
  Walker best{who, along_a, street, start, start, start, who->movement().ends_with("run") ? 130.f : 62.f + float(random(-6., 6.)), front ? 1 : -1};
  const auto way = [&](float from, float to, float beside) { return along_a ? Ground{from, beside, to, beside} : Ground{beside, from, beside, to}; };
  const auto solid = around(way(start - farthest, start + farthest, street), 72 + body + side);
  // Where his line soon ends at a bench or a stall, he takes the one beside it.
  for (const float beside : {0.f, 24.f, -24.f, 48.f, -48.f, 72.f, -72.f}) {
    const auto reach = [&](float step) {
      float at = start;
      while (std::abs(at + step - start) < farthest && !(along_a ? barred(at + step, street + beside, solid) : barred(street + beside, at + step, solid)))
        at += step;
      return at;
    };
    const float from = reach(-12), to = reach(12);
    if (to - from > best.to - best.from + 60) {
      best.from = from;
      best.to = to;
      best.beside = street + beside;
    }
  }
  if (best.to - best.from < 100) who->play(front ? "front_stand" : "back_stand");
  best.near = around(way(best.from, best.to, best.beside), 420);
  walkers_.push_back(std::move(best));
}

void Streets::step(Walker& walker, float seconds) {
  if (walker.to - walker.from < 100) return;
  if (walker.rests > 0) {
    walker.rests -= seconds;
    if (walker.rests > 0) return;
    face(*walker.figure, walker.along_a, walker.way);
    walker.figure->play(std::string(walker.way > 0 ? "front_" : "back_") + (walker.pace > 100 ? "run" : "walk"));
  }
  walker.at += float(walker.way) * walker.pace * seconds;
  if (walker.at < walker.from || walker.at > walker.to) {
    walker.at = std::clamp(walker.at, walker.from, walker.to);
    walker.way = -walker.way;
    walker.rests = float(random(0.3, 4.));
    if (walker.rests > 1) walker.figure->play("front_stand");
  }
  const float right = (walker.along_a ? 1.f : -1.f) * float(walker.way) * side, a = walker.along_a ? walker.at : walker.beside + right,
              b = walker.along_a ? walker.beside + right : walker.at;
  walker.figure->setPosition(at(a, b));
  if (std::abs(walker.at - walker.seen) < 5) return;
  walker.seen = walker.at;
  if (const int z = depth({a - body, b - body, a + body, b + body}, walker.figure->box(), walker.near); z != walker.figure->z()) walker.figure->setZ(z);
}

// ---- On wheels, and on the water ----

void Streets::drive(const Lane& lane, int count) {
  const float least = std::min(lane.from, lane.to), most = std::max(lane.from, lane.to);
  Traffic traffic{lane, {}, around(lane.along_a ? Ground{least, lane.beside, most, lane.beside} : Ground{lane.beside, least, lane.beside, most}, 500)};
  const float way = lane.to > lane.from ? 1 : -1, length = std::abs(lane.to - lane.from);
  for (int i = 0; i < count; ++i) {
    const float start = lane.tram ? lane.stop : lane.from + way * length * (float(count - i) - float(random(0.3, 0.7))) / float(count);
    traffic.vehicles.push_back({lane.next(way > 0), start, lane.tram ? 0 : lane.speed});
  }
  traffic_.push_back(std::move(traffic));
}

float Streets::free(const Traffic& traffic, size_t number) const {
  const Lane& lane = traffic.lane;
  const float way = lane.to > lane.from ? 1 : -1, nose = traffic.vehicles[number].at + way * lane.half;
  const float stop = (lane.stop - traffic.vehicles[number].at) * way;
  float room = stop > -20 && traffic.vehicles[number].stops > 0 ? stop : 1e6f;
  if (number > 0) room = (traffic.vehicles[number - 1].at - way * lane.half - nose) * way - 60;
  for (const Traffic& other : traffic_) {
    if (!other.lane.tram || lane.tram || other.lane.along_a == lane.along_a) continue;
    const float line = (other.lane.beside - nose) * way - 130;  // before the rails
    const Vehicle& tram = other.vehicles.front();
    const float ahead = (lane.beside - tram.at) * (other.lane.to > other.lane.from ? 1.f : -1.f);  // of the tram's middle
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
    const float most = std::min(lane.speed, std::sqrt(2 * brake * std::max(0.f, free(traffic, i) - 4)));
    one.speed = std::min(most, one.speed + start * seconds);
    one.at += way * one.speed * seconds;
    if (std::abs(one.at - lane.stop) < 12) one.stops -= seconds;
    const float a = lane.along_a ? one.at : lane.beside, b = lane.along_a ? lane.beside : one.at, long_a = lane.along_a ? lane.half : 50,
                long_b = lane.along_a ? 50 : lane.half;
    one.node->setPosition(at(a, b));
    if (!lane.sails)
      one.node->setZ(
          depth({a - long_a, b - long_b, a + long_a, b + long_b}, {a - b - long_a - long_b, at(a, b).y - 200, 2 * (long_a + long_b), 500}, traffic.near));
  }
  if ((traffic.vehicles.front().at - lane.to) * way < 0) return;
  // It has left the map: another one comes from the other side, the tram on the same rails.
  traffic.vehicles.front().node->remove();
  traffic.vehicles.erase(traffic.vehicles.begin());
  if (lane.tram) std::swap(lane.from, lane.to);
  traffic.vehicles.push_back({lane.next(lane.to > lane.from), lane.from, lane.speed});
}

void Streets::step(float seconds) {
  for (Walker& walker : walkers_) step(walker, seconds);
  for (Traffic& traffic : traffic_) step(traffic, seconds);
}
