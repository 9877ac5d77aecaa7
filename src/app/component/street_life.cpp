#include "app/component/street_life.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/system/upward.h"

using namespace stage;

namespace {

struct Spot {
  float a, b;
};
struct Edge {
  int from, to;
};
// The company's own paths hang together; the pavements along the streets end where they leave the picture.
constexpr std::array spots = {Spot{2190, 2425},  Spot{4523, 2425}, Spot{4523, -1850}, Spot{2190, 722},  Spot{2828, 722},   Spot{3898, 722},
                              Spot{2828, -72},   Spot{3898, -72},  Spot{2090, -1700}, Spot{2090, 2050}, Spot{4780, -1500}, Spot{4780, 1900},
                              Spot{5293, -1300}, Spot{5293, 1600}, Spot{1592, -1500}, Spot{1592, 1500}};
constexpr std::array edges = {Edge{0, 1}, Edge{1, 2}, Edge{3, 4},   Edge{4, 5},   Edge{4, 6},  Edge{5, 7},
                              Edge{6, 7}, Edge{8, 9}, Edge{10, 11}, Edge{12, 13}, Edge{14, 15}};
// People keep to the right, so those who meet don't walk through each other.
constexpr float right = 15, pace = 66;
constexpr const char* names[] = {"Tourist", "Student", "Pilot",  "Chef", "Ninja", "Panda",  "Robot",       "Explorer",
                                 "Racer",   "Fairy",   "Wizard", "Frog", "King",  "Sailor", "Grandmother", "Bunny"};

struct Way {
  int from = 0, to = 0;
};

bool alongA(Way way) { return spots[size_t(way.from)].b == spots[size_t(way.to)].b; }
bool nearer(Way way) {  // it leads towards whoever looks at the map
  const Spot from = spots[size_t(way.from)], to = spots[size_t(way.to)];
  return to.a + to.b > from.a + from.b;
}
Point pointOn(Way way, float part) {
  const Spot from = spots[size_t(way.from)], to = spots[size_t(way.to)];
  const float side = nearer(way) ? right : -right;
  return Town::at(from.a + (to.a - from.a) * part + (alongA(way) ? 0 : -side), from.b + (to.b - from.b) * part + (alongA(way) ? side : 0));
}

void face(Figure& figure, Way way) { figure.setScale(Point{alongA(way) == nearer(way) ? -Town::tall : Town::tall, Town::tall}); }

void next(Figure& figure);
void go(Figure& figure) {
  const Way way = figure.data<Way>();
  const Point to = pointOn(way, 1);
  figure.play(nearer(way) ? "front_walk" : "back_walk");
  face(figure, way);
  figure.run(moveTo(to, distance(figure.position(), to) / pace).then(call([&figure] { next(figure); })).tagged(1));
}

// On along another path, or back where there is none; now and then somebody stops to look around.
void next(Figure& figure) {
  Way& way = figure.data<Way>();
  std::vector<int> ways;
  for (const Edge edge : edges) {
    if (edge.from == way.to && edge.to != way.from) ways.push_back(edge.to);
    if (edge.to == way.to && edge.from != way.from) ways.push_back(edge.from);
  }
  way = {way.to, ways.empty() ? way.from : ways[size_t(random(0, int(ways.size()) - 1))]};
  if (random(0, 2)) return go(figure);
  figure.play("front_stand");
  figure.run(wait(float(random(1., 4.))).then(call([&figure] { go(figure); })).tagged(1));
}

// ---- Cars ----

struct Lane {
  bool along_a;
  float beside, from, to;  // on the other axis; from one end of the picture to the other
  int least, most;         // seconds between two cars
};
constexpr std::array lanes = {Lane{false, 1709, -2000, 2000, 5, 10}, Lane{false, 1970, 2300, -2300, 5, 10}, Lane{false, 4900, -1800, 2400, 5, 10},
                              Lane{false, 5173, 2200, -1500, 5, 10}, Lane{true, 3007, 2700, 4300, 3, 6},    Lane{true, 2731, 4600, 2400, 5, 10},
                              Lane{true, -2390, 2100, 4300, 5, 10},  Lane{true, -2655, 4000, 2350, 3, 6}};
constexpr const char* cars[] = {"coral", "sun/taxi", "mint", "mint/mini"};
constexpr float speeds[] = {250, 300, 350, 400, 450, 500};

std::string pictureOf(const char* car, const Lane& lane) { return std::string(lane.along_a ? "car*/" : "car/") + car + (lane.to > lane.from ? "" : "/rear"); }
Point pointOn(const Lane& lane, float part) {
  const float along = lane.from + (lane.to - lane.from) * part;
  return lane.along_a ? Town::at(along, lane.beside) : Town::at(lane.beside, along);
}

// One car at a time on each lane; `part` of its way lies behind it.
void drive(Town& town, const Lane& lane, float part) {
  const auto car = town.thing(pictureOf(cars[random(0, int(std::size(cars)) - 1)], lane));
  const Point from = pointOn(lane, part), to = pointOn(lane, 1);
  car->setName("car");
  car->setPosition(from);
  const float pause = float(random(lane.least, lane.most));
  car->run(moveTo(to, distance(from, to) / speeds[random(0, int(std::size(speeds)) - 1)])
               .then(hide())
               .then(wait(pause))
               .then(call([&town, &lane] { drive(town, lane, 0); }))
               .then(removeSelf()));
  town.addWalker(car);
}

void celebrate(Figure& figure) {
  auto party = make<Particles>("confetti");
  party->setPosition(figure.joint("head"));
  party->setScale(0.5f);
  figure.add(party);
  upward::sound("reward_burst");
}

}  // namespace

void enliven(Town& town, int people) {
  openFigures({std::begin(names), std::end(names)});
  float all = 0;
  const auto length = [](Edge edge) { return distance(pointOn(Way{edge.from, edge.to}, 0), pointOn(Way{edge.from, edge.to}, 1)); };
  for (const Edge edge : edges) all += length(edge);
  // Spread evenly over all paths, a little out of step.
  float at = 0;
  size_t edge = 0;
  for (int i = 0; i < people; ++i) {
    float here = all * (float(i) + float(random(0.1, 0.9))) / float(people);
    while (edge + 1 < edges.size() && here - at > length(edges[edge])) at += length(edges[edge++]);
    here = std::clamp((here - at) / length(edges[edge]), 0.f, 1.f);
    auto figure = make<Figure>(names[i % int(std::size(names))]);
    const Way there{edges[edge].from, edges[edge].to}, back{there.to, there.from};
    figure->data<Way>() = i % 2 ? there : back;
    figure->setName("walker");
    figure->setPosition(pointOn(figure->data<Way>(), i % 2 ? here : 1 - here));
    figure->skip(float(i) * 0.1f);
    go(*figure);
    town.addWalker(figure);
  }
  for (const Lane& lane : lanes) drive(town, lane, float(random(0.1, 0.8)));
}

bool greet(const Town& town, Point on_map) {
  auto* figure = dynamic_cast<Figure*>(const_cast<Node*>(town.walkerAt(on_map)));
  if (!figure || !figure->hasData<Way>()) return false;
  if (figure->movement() == "front_cheer") return true;
  figure->stop(1);
  figure->play("front_cheer", false);
  figure->run(wait(figure->seconds()).then(call([figure] { go(*figure); })).tagged(1));
  celebrate(*figure);
  return true;
}

bool nudge(const Town& town, Point on_map) {
  Figure* nearest = nullptr;
  for (const auto& child : town.children())
    if (auto* figure = dynamic_cast<Figure*>(child.get()); figure && !figure->hasData<Way>() && figure->visible() && figure->box().holds(on_map)) nearest = figure;
  if (!nearest) return false;
  if (nearest->running(1)) return true;
  nearest->run(jumpBy({}, 24, 2, 0.5f).tagged(1));
  celebrate(*nearest);
  return true;
}
