#include "app/component/street_life.h"

#include <algorithm>
#include <array>
#include <climits>
#include <cmath>

#include "stage/one_of.h"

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
// Each walks there once; and none of those who stand at the booths, or sit on the sofas as visitors.
constexpr const char* names[] = {"Reporter", "Fan",    "Pilot",    "Chef",   "Ninja",     "Panda", "Elf",     "Explorer", "Boxer",     "Fairy",  "Wizard",
                                 "Frog",     "King",   "Sailor",   "Fisher", "Bunny",     "Fan 2", "Farmer",  "Dancer",   "Skier",     "Pirate", "Surfer",
                                 "Princess", "Cowboy", "Magician", "Nurse",  "Astronaut", "Witch", "Postman", "Snowman",  "Detective", "Alien"};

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
  figure.run(moveTo(to, distance(figure.position(), to) / pace).then(call([&figure] { next(figure); })));
}

// On along another path, or back where there is none; now and then somebody stops to look around.
void next(Figure& figure) {
  Way& way = figure.data<Way>();
  std::vector<int> ways;
  for (const Edge edge : edges) {
    if (edge.from == way.to && edge.to != way.from) ways.push_back(edge.to);
    if (edge.to == way.to && edge.from != way.from) ways.push_back(edge.from);
  }
  way = {way.to, ways.empty() ? way.from : oneOf(ways)};
  if (random(0, 2)) return go(figure);
  figure.play("front_stand");
  figure.run(wait(float(random(1., 4.))).then(call([&figure] { go(figure); })));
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
struct Car {
  const char* name;
  float speed;
};
constexpr Car cars[] = {{"xiaojiaochec", 250}, {"xiaojiaocheb", 350}, {"xiaojiaochea", 450}, {"chuzuche", 300}, {"chuzuchec", 400}, {"chuzucheb", 500}};

Point pointOn(const Lane& lane, float part) {
  const float along = lane.from + (lane.to - lane.from) * part;
  return lane.along_a ? Town::at(along, lane.beside) : Town::at(lane.beside, along);
}

// One car at a time on each lane; `part` of its way lies behind it.
void drive(Town& town, const Lane& lane, float part) {
  const auto& [name, speed] = cars[random(0, int(std::size(cars)) - 1)];
  const auto car = make<Figure>(name);
  car->play(lane.to > lane.from ? "run01" : "run02");
  if (lane.along_a) car->setScale(Point{-1, 1});
  const Point from = pointOn(lane, part), to = pointOn(lane, 1);
  car->setName("car");
  car->setPosition(from);
  const float pause = float(random(lane.least, lane.most));
  const auto next = call([&town, &lane] { drive(town, lane, 0); });
  car->run(moveTo(to, distance(from, to) / speed).then(hide()).then(wait(pause)).then(next).then(removeSelf()));
  town.addWalker(car);
}

// ---- The sky: gulls now and then, and always some clouds, of which only the shadows are seen ----

constexpr int above = INT_MAX - 20;  // of the houses; what somebody says or makes hangs higher

void drift(Town& town, float x, float y, float size) {
  const auto cloud = make<Node>(), shadow = Ref<Node>(make<Figure>("yunying"));
  cloud->setPosition(x, y);
  cloud->setOpacity(95);
  shadow->setScale(size);
  cloud->add(shadow);
  const auto next = call([&town, size] { drift(town, -1000, float(random(200., 3000.)), size); });
  cloud->run(moveTo({7400, y + (7400 - x) * 0.06f}, (7400 - x) / 55).then(next).then(removeSelf()));
  town.add(cloud, above);
}

// A few fly in a wedge, down to the left or to the right, over some place of the company.
void flock(Town& town) {
  const float side = random(0, 1) ? 1.f : -1.f, x = side > 0 ? -100.f : 6500.f, speed = float(random(210., 260.));
  const Point over{float(random(1400., 4200.)), float(random(500., 2300.))}, from{x, over.y + std::abs(over.x - x) / 2};
  for (int i = 0, all = random(2, 5); i < all; ++i) {
    const auto bird = make<Node>();
    const auto gull = make<Figure>("haiou");
    const float behind = float((i + 1) / 2);
    gull->skip(float(random(0., 3.)));
    gull->setScale(Point{-side, 1});
    bird->add(gull);
    bird->setPosition(from + Point{-side * behind * 110, (i % 2 ? 70.f : -70.f) * behind});
    bird->run(moveBy({side * 7200, -3600}, 7200 / speed).then(removeSelf()));
    town.add(bird, above);
  }
  town.run(wait(float(random(8., 15.))).then(call([&town] { flock(town); })));
}

// What swims goes a little way, turns, and comes back.
void swim(Town& town) {
  for (const auto& child : town.children()) {
    const auto& name = child->name();
    if (!name.starts_with("toy/duck") && !name.starts_with("toy/swan")) continue;
    const Point way{float(random(50, 90)), float(random(-16, 16))};
    const float seconds = float(random(7., 11.));
    const auto look = [swimmer = child.get()](float side) { return call([=] { swimmer->setScale(Point{side, 1}); }); };
    child->run(look(-1).then(moveBy(way, seconds)).then(wait(1.5f)).then(look(1)).then(moveBy(way * -1, seconds)).then(wait(2)).forever());
  }
}

}  // namespace

std::vector<std::string> passersBy() {
  std::vector<std::string> figures(std::begin(names), std::end(names));
  figures.insert(figures.end(), {"yunying", "haiou"});
  for (const Car& car : cars) figures.emplace_back(car.name);
  return figures;
}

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
  for (int i = 0; i < 5; ++i) drift(town, float(i) * 1500 - 400, float(random(200., 3000.)), float(random(0.8, 1.3)));
  flock(town);
  swim(town);
}
