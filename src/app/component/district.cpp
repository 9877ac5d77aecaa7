/*
 * Builds the map as a tree of nodes from a layout and "district/places.json", and keeps its
 * traffic moving by a poll while it is attached. Art gets pictures and data in steps; the
 * constructor takes it whole, hangs the signs, lays the ground and furnishes the streets.
 * Afterwards show() swaps the child "shown" of a house and of its signs, and roofOf(), plate() and
 * houseAt() measure what stands there at that moment.
 */
#include "app/component/district.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>
#include <set>

#include "app/component/lot.h"
#include "app/component/map_art.h"
#include "app/component/map_sheet.h"
#include "app/config/lang.h"
#include "app/csv/tables/garden_building.h"
#include "app/system/node_ext.h"
#include "stage/figure.h"
#include "stage/files.h"
#include "stage/large.h"
#include "stage/layout.h"
#include "stage/one_of.h"
#include "stage/page.h"

using namespace stage;
using nlohmann::json;

namespace {

constexpr Size whole{6400, 3500};
constexpr float tall = 1.35f;  // people, against their own measure
constexpr float over_roof = 90;

Point pointOf(const json& pair) { return {pair.at(0), pair.at(1)}; }

Ref<Figure> passer(const json& place, float size) {
  auto person = make<Figure>(place.at("figure").get<std::string>());
  person->setPosition(place.at("x"), place.at("y"));
  person->setScale(Point{place.value("flip", false) ? -size : size, size});
  person->play(place.at("move").get<std::string>());
  // Starts somewhere in the first four seconds, so that people with the same movement don't go in
  // step.
  person->skip(float(random(0., 4.)));
  return person;
}

// The texts on a free plot's hoarding, in one node: they grow together when the map gets smaller.
Ref<Node> signOf(Node& plot) {
  auto sign = make<Node>();
  sign->setName("sign");
  sign->setPosition(plot.child("des_bg")->position());
  sign->setAnchor({0, 0});
  sign->setSize(plot.child("des_bg")->size());
  for (const char* part : {"des_bg", "txt_des", "name"}) {
    const auto node = plot.child(part);
    // The sign takes over the position of "des_bg", so each part gives up that much: "des_bg"
    // itself lands at 0, 0 and the others keep their distance from it.
    node->setPosition(node->position() - sign->position());
    sign->add(node);
  }
  return sign;
}

}  // namespace

struct District::Art : MapArt<Art> {
  json places;
  float scale = 1;
  MapSheet stands, dark;
  std::vector<Ref<Texture>> ground;
  std::vector<std::string> figures;
  Ref<Node> layout;
  int made = 0;

  // One step of it; false: all is there.
  bool next() {
    // The order matters: 3 and 4 need the scale from 0, and 8 needs the list that 7 makes. A step
    // that returns early, as 8 does while openSome() has more to do, leaves `made` alone and is
    // taken again.
    switch (made) {
      case 0:
        places = json::parse(readFile("district/places.json").value_or("{}"));
        scale = places.at("scale");
        ground = openGround("district/ground_");
        break;
      case 1: dropFigures(true); break;
      case 2: addPage(2810, 1994); break;  // for the things on the streets
      case 3: stands = {"district", openStripsOnPage, scale}; break;
      case 4: dark = {"district_shadow", openStripsOnPage, scale}; break;
      case 5: layout = loadLayout("ZoneScene"); break;
      case 6: addPage(2890, 2076); break;  // for everybody between them
      case 7: people(); break;
      case 8:
        if (openSome(figures)) return true;
        break;
      default: return false;
    }
    ++made;
    return true;
  }
  void people() {
    // A set, so that a figure that several people share is opened once.
    std::set<std::string> all;
    for (const auto& place : places.at("map"))
      if (place.contains("figure")) all.insert(place["figure"]);
    figures.assign(all.begin(), all.end());
  }

  const json& panel(std::string_view house) const { return places.at("panels").at(std::string(house)); }
  // A picture of the folder, where it stands.
  Ref<Sprite> open(const std::string& file, Point at) const {
    const Sprite picture("district/" + file + ".png");
    if (picture.frame()) soften(picture.frame().sheet);
    const auto& box = places.at("frames").at(file);
    auto sprite = standing({picture.frame(), {box.at(0), box.at(1), box.at(2), box.at(3)}});
    sprite->setPosition(at);
    return sprite;
  }
};

District::District() {
  setSize(whole);
  setAnchor({0, 0});
  try {
    const auto art = Art::whole();
    art_ = art;
    // The nodes of a layout move into the tree, so it serves one district. The first takes the one
    // loaded ahead, and a later one finds none and loads its own.
    const auto layout = art->layout ? std::exchange(art->layout, {}) : loadLayout("ZoneScene");
    plate_ = layout->child("name");
    const auto parts = layout->child("panel_build")->children();
    for (const auto& part : parts) add(part);
    // Must come before furnish(), which adds people and things to "panel_studio"; they would get
    // signs like the houses.
    hangSigns();
    for (const auto& [name, panel] : art_->places.at("panels").items()) names_.push_back(name);
    std::ranges::sort(names_, {}, [this](const auto& name) { return idOf(name); });
    layGround();
    furnish();
  } catch (const std::exception& error) {
    // What was built so far stays. If Art itself failed, art_ is null, which show() checks for.
    log(std::string("the district is damaged: ") + error.what());
  }
}

std::function<bool()> District::ahead() { return Art::ahead(); }

// Above all houses: none hides another one's name, and the letters are drawn together.
void District::hangSigns() {
  const auto all = make<Node>();
  all->setName("panel_signs");
  add(all, 1);
  for (const auto& plot : child("panel_studio")->children()) {
    const auto over = make<Node>();
    over->setName("over_" + plot->name());  // whoever looks for a house finds the house
    // With the plot's anchor, size and position, a point inside the house is the same point inside
    // this node.
    over->setAnchor(plot->anchor());
    over->setSize(plot->size());
    over->setPosition(plot->position());
    // The lower on the map, the further in front: y 500 gives 3000, y 2000 gives 1500.
    all->add(over, int(whole.h - plot->position().y));
    if (const auto empty = plot->find("panel_0")) over->add(signOf(*empty));
  }
}

int District::idOf(std::string_view house) const { return art_->panel(house).at("id"); }
int District::levelsOf(std::string_view house) const { return int(art_->panel(house).at("levels").size()); }

void District::layGround() {
  const auto land = make<Lot>(whole);
  int n = 0;
  for (const auto& tile : art_->ground) {
    // Four tiles by two, each 1600 x 1750, counted from the upper left: number 5 lies at x 1600, y
    // 0. A missing tile is counted, too, so that the others keep their places.
    const Size size{whole.w / 4, whole.h / 2};
    if (tile) land->put({tile, {0, 0, 1, 1}, size}, {float(n % 4) * size.w, float(1 - n / 4) * size.h, size.w, size.h});
    ++n;
  }
  add(land, -4);
}

// In drawing order: what stands further back comes first.
void District::furnish() {
  const auto streets = child("panel_studio");
  const auto shadows = make<Lot>(whole);
  add(shadows, -1);
  int z = 0;
  std::vector<Ref<Figure>> walkers;
  for (const auto& place : art_->places.at("map")) {
    const Point at{place.at("x"), place.at("y")};
    Ref<Node> node;
    Rect picture;
    if (place.contains("plot")) {
      node = streets->child(place["plot"].get<std::string>());
      picture = node->box();
    } else if (place.contains("figure")) {
      const auto person = passer(place, tall * art_->scale);
      const std::string& move = person->movement();
      if (move.ends_with("_walk") || move.find("_run") != move.npos) walkers.push_back(person);
      node = person;
      picture = person->box();
    } else {
      const std::string name = place.at("picture");
      const auto shadow = art_->dark.thing(name);
      shadow->setPosition(at);
      shadows->put(shadow->frame(), shadow->box());
      node = name == "wheel" ? bigWheel(at) : Ref<Node>(art_->stands.thing(name));
      // The box of a thing not yet placed is relative to its own position, so `at` is added; plots
      // and people have theirs on the map already. The wheel is measured by its plain picture.
      picture = art_->stands.thing(name)->box();
      picture.x += at.x;
      picture.y += at.y;
    }
    // Plots are in "panel_studio" from the layout, at their places.
    if (!place.contains("plot")) {
      node->setPosition(at);
      streets->add(node);
    }
    // True just for a walker added in this round. Walkers take no z and no stand here; they go to
    // streets_.walk() below, once the stands, lanes and bars are known.
    if (!walkers.empty() && walkers.back() == node) continue;
    node->setZ(z += Streets::room);
    const auto& line = place.at("line");
    streets_.stand(Streets::Ground::between({line[0], line[1]}, {line[2], line[3]}), picture);
  }
  enliven();
  for (const auto& walker : walkers) streets_.walk(walker);
  for (const auto& fountain : art_->places.at("fountains")) {
    const auto node = child("panel_decorate_up/" + fountain.at("name").get<std::string>());
    // The moving water takes the place of the layout's still node, whose position is read before
    // it goes.
    auto water = make<Node>();
    node->parent()->add(water);
    play(*water, fountain.at("art"), node->position(), 0.12f);
    node->remove();
  }
}

// Cars on the road, a tram, and boats, with the bridges over them.
void District::enliven() {
  const auto streets = child("panel_studio");
  const auto& ways = art_->places.at("ways");
  const auto lane = [&](Node& parent, const json& line, float speed, float half, std::vector<std::string> nearer, std::vector<std::string> leaving) {
    Point from{line[0], line[1]}, to{line[2], line[3]};
    // A step of 40 points along the line: from 0, 0 to 30, 40 it is 24, 32. Both ends are pushed
    // outwards by it until they leave `seen`, so that vehicles come and go beyond the map. The two
    // ends must differ, as their distance divides.
    const Point step = (to - from) * (40 / distance(from, to));
    constexpr Rect seen{-600, -500, 7600, 4500};  // with room for a tram that has just left
    while (!seen.holds(from)) from = from + step;
    while (!seen.holds(to)) to = to - step;
    const auto first = Streets::Ground::between(from, from), last = Streets::Ground::between(to, to);
    // The lane runs along the ground axis that changes more, and the other coordinate, taken at
    // its start, is `beside`. From a 100, b 200 to a 900, b 210 it goes along a from 100 to 900,
    // beside 200.
    const bool along_a = std::abs(last.a0 - first.a0) > std::abs(last.b0 - first.b0);
    const auto next = [this, &parent, nearer = std::move(nearer), leaving = std::move(leaving)](bool comes) {
      const auto& names = comes ? nearer : leaving;
      const std::string& name = oneOf(names);
      const auto vehicle = make<Node>();
      vehicle->setName("vehicle");
      vehicle->add(art_->dark.thing(name));
      vehicle->add(art_->stands.thing(name));
      // For the boats, whose parent is the district, -3 lies over the ground at -4 and under the
      // bridges at -2.
      parent.add(vehicle, -3);
      return vehicle;
    };
    return Streets::Lane{along_a, along_a ? first.b0 : first.a0, along_a ? first.a0 : first.b0, along_a ? last.a0 : last.b0, speed, half, next};
  };
  auto tram = lane(*streets, ways.at("tram")[0], 300, 230, {"tram/coral", "tram/sun"}, {"tram/teal/rear", "tram/coral/rear"});
  tram.tram = true;
  tram.stop = -80;  // between the road and the market
  streets_.drive(tram, 1);
  streets_.drive(lane(*streets, ways.at("auto")[0], 250, 125, {"auto*/coral", "auto*/sun/taxi", "auto*/mint", "auto*/azure/van"}, {}), 5);
  auto back = lane(*streets, ways.at("auto")[1], 250, 125, {}, {"auto*/sun/taxi/rear", "auto*/milk/mini/rear", "auto*/lilac/mini/rear"});
  // Turns the direction alone; the axis and `beside` stay.
  std::swap(back.from, back.to);
  streets_.drive(back, 4);
  auto boats = lane(*this, ways.at("barge")[0], 34, 150, {"barge/coral", "barge/teal", "barge/honey", "barge/azure"}, {});
  boats.sails = true;
  streets_.drive(boats, 5);
  for (const Streets::Lane* way : {&tram, &back}) {
    // Bars a strip along the whole lane. With `beside` at 1000 it reaches from 880 to 1120 for the
    // tram and from 910 to 1260 for the cars. The ends are sorted because those of `back` were
    // swapped.
    const float wide = way->tram ? 120 : 260, least = std::min(way->from, way->to), most = std::max(way->from, way->to);
    const float near = way->beside - (way->tram ? wide : 90);
    streets_.bar(way->along_a ? Streets::Ground{least, near, most, way->beside + wide} : Streets::Ground{near, least, way->beside + wide, most});
  }
  for (int i = 0; i < 5; ++i) add(art_->open("bridge_" + std::to_string(i), {}), -2);
}

// The gondolas hang straight, whatever the wheel does.
Ref<Node> District::bigWheel(Point at) const {
  constexpr float radius = 158, up = 216, high = 1.2247f;  // as it was modelled
  constexpr int gondolas = 10;
  const auto whole = make<Node>(), spokes = make<Node>(), cabins = make<Node>();
  whole->setPosition(at);
  // Added from back to front: the stand, the spokes, the gondolas, and the front part over them
  // all.
  whole->add(art_->stands.thing("wheel"));
  whole->add(spokes);
  whole->add(cabins);
  whole->add(art_->stands.thing("wheel/front"));
  const Point hub = Point{0, up} * art_->scale;
  for (int i = 0; i < gondolas; ++i) {
    const auto spoke = make<Panel>(Color{0xb8, 0xa8, 0xd8, 255});
    // Anchored at the middle of its left edge, a spoke grows and turns around the hub.
    spoke->setAnchor({0, 0.5f});
    spoke->setPosition(hub);
    spokes->add(spoke);
    constexpr const char* colours[] = {"coral", "sun", "mint", "azure", "pink"};
    // Five colours for ten gondolas: those half a turn apart share one.
    cabins->add(art_->stands.thing(std::string("gondola/") + colours[i % 5]));
  }
  // One turn a minute. Plain pointers will do, as both nodes are children of the one that runs
  // this. Spokes and gondolas are found by their index, so nothing else may be added to either
  // node.
  whole->run(tween(60, [spokes = spokes.get(), cabins = cabins.get(), hub, scale = art_->scale](Node&, float part) {
               for (int i = 0; i < gondolas; ++i) {
                 const float turn = (part + float(i) / gondolas) * 2 * 3.14159265f, a = std::sin(turn) * radius;
                 // The wheel is seen at an angle, so its circle is drawn slanted. Before scaling,
                 // a gondola at the top is about 193.5 above the hub; a quarter turn later it is
                 // 158 to the right and 79 below.
                 const Point end = Point{a, up + std::cos(turn) * radius * high - a / 2} * scale, way = end - hub;
                 cabins->children()[size_t(i)]->setPosition(end);
                 spokes->children()[size_t(i)]->setSize({distance(way, {}), 8});
                 spokes->children()[size_t(i)]->setRotation(-std::atan2(way.y, way.x) * 180 / 3.14159265f);
               }
             }).forever());
  return whole;
}

// Pictures of a kind are drawn together from here on, as on the company's map.
void District::draw(Canvas& canvas) { canvas.regroup(true); }

void District::attached() {
  // A step lasts 0.1 s at most: after a pause of 3 s the traffic goes on from where it was instead
  // of leaping.
  poller_ = poll([this, last = now()]() mutable { streets_.step(float(std::min(0.1, now() - std::exchange(last, now())))); });
}
// The poll holds `this`, so it ends here; attached() starts a new one.
void District::detached() { cancel(std::exchange(poller_, 0)); }

// Four pictures in turn.
void District::play(Node& parent, const std::string& picture, Point at, float seconds) const {
  std::vector<Ref<Node>> steps;
  for (int i = 1; i <= 4; ++i) parent.add(steps.emplace_back(art_->open(picture + "_" + std::to_string(i), at)));
  // Shows one picture and hides the other three, then waits: round 0 shows "_1", round 5 shows
  // "_2". Both the pictures and the loop belong to `parent`, which show() can therefore drop as
  // one.
  parent.run(call([steps, i = size_t(0)]() mutable {
               for (size_t n = 0; n < steps.size(); ++n) steps[n]->setVisible(n == i % 4);
               ++i;
             })
                 .then(wait(seconds))
                 .forever());
}

// ---- Houses ----

Ref<Node> District::show(std::string_view name, const House& state) {
  const auto shown = make<Node>(), above = make<Node>();
  // Without art there is nothing to draw, but the caller still gets a node for its signs, one that
  // hangs nowhere.
  if (!art_) return above;
  const auto node = house(name), over = signs(name);
  for (const auto& old : {node->find("shown"), over->find("shown")})
    if (old) old->remove();
  shown->setName("shown");
  above->setName("shown");
  const json& panel = art_->panel(name);
  const Point back = pointOf(panel.at("back"));
  const auto put = [&](const std::string& file, int z = 0) {
    const auto picture = art_->open(file, back);
    // unveil() finds the scaffolding by these names.
    picture->setName(file);
    shown->add(picture, z);
  };
  // A level above the highest is drawn as the highest: 7 of 3 becomes 3.
  const int level = std::min(state.level, levelsOf(name));
  // The wall and the sign of a free plot go as soon as somebody builds there.
  for (const auto& part : {node->find("panel_0/img_wall"), over->find("sign")})
    if (part) part->setVisible(!level && !state.at_work);
  if (level) {
    const auto& art = panel.at("levels");
    const auto exact = art.find("panel_" + std::to_string(level));
    // A level without an entry of its own gets the first picture in the table.
    put((exact == art.end() ? art.begin() : exact)->at("picture"));
    if (state.at_work) {
      // One half of the scaffolding stands behind the house, the other before it.
      put("done_02", -1);
      put("done_01", 1);
    }
  } else if (state.at_work) {
    play(*shown, "wajueji", back, 0.3f);
  }
  if (state.closed) put("event_2", 1);
  node->add(shown, 1);
  over->add(above, 1);
  return above;
}

void District::unveil(std::string_view name, float seconds) {
  // Without a scaffold from show() nothing happens. With 2 seconds it waits 0.6 and then sinks and
  // fades for 1.2. The pictures stay in the tree, unseen, until the next show().
  const auto shown = house(name)->find("shown");
  for (const char* scaffold : {"done_01", "done_02"})
    if (const auto part = shown ? shown->find(scaffold) : nullptr)
      part->run(wait(seconds * 0.3f).then(scaleTo(Point{1, 0.05f}, seconds * 0.6f).ease(sineIn).with(fadeTo(0, seconds * 0.6f).ease(easeIn(3)))));
}

void District::showAll() {
  for (const auto& name : names_) show(name, {.level = levelsOf(name)});
}

Ref<Node> District::plate(std::string_view house) const {
  const auto sign = plate_->clone();
  const auto text = sign->child<Label>("txt_name");
  text->setText(csv::garden_building(idOf(house), 1)->name);
  text->fitText();
  sign->setName("title_name");
  // Read after fitText(), since the plate follows the fitted width: a text of 200 gets a plate of
  // 280.
  sign->setSize({text->size().w + 80, sign->size().h});
  text->setPosition({sign->size().w / 2, sign->size().h / 2 + 4});
  const Point place = pointOf(art_->panel(house).at("plate"));  // over the highest that it will be
  const float roof = roofOf(*find("panel_studio/" + std::string(house)));
  // The place in the table is the upper limit. If that is 900, a roof at 500 puts the plate at
  // 590, and a roof at 870, or none, at 900. The roof is measured now, so call show() first.
  sign->setPosition(place.x, std::min(place.y, roof > 0 ? roof + over_roof : place.y));
  sign->setVisible(true);
  return sign;
}

float District::roofOf(const Node& house) {
  float top = 0;
  if (const auto shown = house.find("shown"))
    for (const auto& part : shown->children()) top = std::max(top, part->box().top());
  return top;
}

// On its ground, or on the walls and the roof over it. Those without a door are part of the town.
std::string District::houseAt(Point on_map) const {
  constexpr float built = 0.8f;  // of the ground
  // The walls of several houses may cover the point; the last in the order of ids wins. A hit on
  // the ground returns at once and beats them all.
  std::string above;
  for (const auto& name : names_) {
    if (!hasDoor(name)) continue;
    const auto &box = art_->panel(name).at("box"), &floor = art_->panel(name).at("floor");
    const float w = floor.at(2), h = floor.at(3);
    // From here on the point is measured from the lower left corner of the floor, which is itself
    // given relative to the box.
    const float x = on_map.x - box.at(0).get<float>() - floor.at(0).get<float>(), y = on_map.y - box.at(1).get<float>() - floor.at(1).get<float>();
    // Inside a diamond that fills `part` of the floor and is lifted by `up`. With a floor of 400 x
    // 200 the limit is 40000: 300, 100 gives 20000 and is in, 390, 190 gives 74000 and is out.
    const auto covers = [=](float up, float part) { return std::abs(x - w / 2) * h + std::abs(y - up - h / 2) * w < w * h / 2 * part; };
    if (covers(0, 1)) return name;
    // How far the smaller diamond can rise until its tip touches the roof: roof 500, floor at 40
    // and 200 high give 500 - 40 - 180 = 280. The clamp below lifts it towards the finger within
    // that range, so together the diamonds cover the body of the house. A free plot gives 0.
    const float high = std::max(0.f, roofOf(*find("panel_studio/" + name)) - floor.at(1).get<float>() - h * (1 + built) / 2);
    if (covers(std::clamp(y - h / 2, 0.f, high), built)) above = name;
  }
  return above;
}
