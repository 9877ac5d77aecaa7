#include "app/component/town.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <nlohmann/json.hpp>

#include "stage/files.h"

using namespace stage;

namespace {

constexpr Size whole{6400, 3500};
constexpr int room = 1000;  // of z between two places, for those who walk there

// Many pictures that never move, drawn in one go.
class Lot final : public Node {
 public:
  Lot() {
    setAnchor({0, 0});
    setSize(whole);
  }
  void put(const Frame& frame, Rect place) { pictures_.push_back({frame, place}); }

 private:
  void draw(Canvas& canvas) override {
    const Matrix& world = this->world();
    for (const auto& [frame, place] : pictures_)
      if (canvas.sees(world.bounds(place))) canvas.picture(frame, world, place, shade());
  }
  std::vector<std::pair<Frame, Rect>> pictures_;
};

class LastOnMap final : public Node {
 public:
  LastOnMap() {
    setAnchor({0, 0});
    setSize(whole);
  }

 private:
  void draw(Canvas& canvas) override { canvas.regroup(false); }
};

// A sheet of the map: each picture with its place, seen from the point where it stands.
struct Sheet {
  explicit Sheet(const std::string& name) {
    const auto json = nlohmann::json::parse(readFile(name + ".json").value_or(""));
    const float w = json.at("size").at(0), h = json.at("size").at(1);
    if (!(w >= 1 && h >= 1 && w <= 4096 && h <= 4096)) throw std::runtime_error(fmt::format("{} is {} x {}", name, w, h));
    texture = openStrips(name, int(w), int(h));
    if (!texture) throw std::runtime_error("no picture of the sheet " + name);
    soften(texture);
    for (const auto& [key, frame] : json.at("frames").items()) {
      const auto &cut = frame.at("place"), &at = frame.at("at");
      const float scale = frame.value("scale", 1.f), fw = cut.at(2), fh = cut.at(3);
      const Size size{fw * scale, fh * scale};
      pictures[key] = {{texture, {cut.at(0).get<float>() / w, cut.at(1).get<float>() / h, fw / w, fh / h}, size},
                       {at.at(0), -at.at(1).get<float>() - size.h, size.w, size.h}};
    }
  }
  Ref<Texture> texture;
  std::map<std::string, std::pair<Frame, Rect>> pictures;
};
Rect moved(Rect r, Point by) { return {r.x + by.x, r.y + by.y, r.w, r.h}; }

Ref<Sprite> standing(const std::pair<Frame, Rect>& picture) {
  const auto& [frame, box] = picture;
  auto made = make<Sprite>(frame);
  made->setAnchor({-box.x / box.w, -box.y / box.h});
  return made;
}

// In place of a picture, or over it, a figure that plays.
Ref<Node> enlivened(const Ref<Sprite>& thing, const nlohmann::json& alive) {
  Ref<Node> room = thing;
  if (!alive.contains("over")) {
    room = make<Node>();
    room->setName(thing->name());
    room->setSize(thing->size());
    room->setAnchor(thing->anchor());
  }
  auto figure = make<Figure>(alive.value("figure", ""));
  figure->play(alive.value("move", ""));
  figure->skip(float(random(0., 4.)));
  if (alive.contains("flip")) figure->setScale(Point{-1, 1});
  figure->setPosition(Point{thing->anchor().x * thing->size().w, thing->anchor().y * thing->size().h});
  room->add(figure);
  return room;
}

}  // namespace

struct Town::Art {
  static std::shared_ptr<const Art> get() {
    static std::weak_ptr<const Art> known;
    auto art = known.lock();
    if (!art) known = art = std::make_shared<const Art>();
    return art;
  }
  Sheet stands{"map"}, flat{"floor"}, dark{"shadow"};
  nlohmann::json places = nlohmann::json::parse(readFile("places.json").value_or(""));

  // Flat things and shadows go to their lots. Whatever stands is given back, with the room that its picture takes.
  Ref<Node> put(const nlohmann::json& place, Point at, Lot& floor, Lot& shadow, Rect& box) const {
    const std::string picture = place.value("picture", "");
    if (const auto found = flat.pictures.find(picture); found != flat.pictures.end()) {
      floor.put(found->second.first, moved(found->second.second, at));
      return {};
    }
    if (const auto found = stands.pictures.find(picture); found != stands.pictures.end()) {
      if (const auto under = dark.pictures.find(picture); under != dark.pictures.end()) shadow.put(under->second.first, moved(under->second.second, at));
      box = found->second.second;
      auto thing = standing(found->second);
      thing->setName(picture);
      return place.contains("alive") ? enlivened(thing, place["alive"]) : thing;
    }
    auto person = make<Figure>(place.value("figure", ""));
    person->setName(place.value("figure", ""));
    person->play(place.value("move", "front_stand"));
    person->skip(float(random(0., 4.)));
    person->setScale(Point{place.value("flip", false) ? -tall : tall, tall});
    box = {-person->size().w * tall / 2, 0, person->size().w * tall, person->size().h * tall};
    return person;
  }
};

Town::Town(Options options) : open_(options.upper_lobby) {
  setAnchor({0, 0});
  setSize(whole);
  const auto lot = [this](int z) {
    auto made = make<Lot>();
    add(made, z);
    return made;
  };
  const auto floor = lot(-4), upper_floor = lot(-4), shadow = lot(-2), upper_shadow = lot(-2);
  upper_ = {upper_floor, upper_shadow};
  layGround();
  add(make<LastOnMap>(), INT_MAX);
  plots_.resize(plots);
  for (Plot& plot : plots_) plot.node = make<Node>();
  try {
    art_ = Art::get();
    const auto& list = art_->places.at("map");
    std::vector<std::string> people;
    for (const auto& place : list) {
      if (!open_ && place.contains("upper")) continue;
      if (place.contains("figure")) people.push_back(place["figure"]);
      if (place.contains("alive")) people.push_back(place["alive"]["figure"]);
    }
    openFigures(people);
    for (const auto& place : list) {
      const Point at{place.at("x"), place.at("y")};
      const int number = place.value("studio", 0), z = int(places_.size() + 1) * room;
      const bool upper = place.contains("upper") || number > 4;
      Rect box{-470, -490, 940, 690};
      Ref<Node> node;
      if (number) {
        Plot& plot = plots_.at(size_t(number) - 1);
        plot.walls = place.value("walls", "00");
        node = plot.node;
        node->setName("studio_" + std::to_string(number));
        plot.floor = lot(-3), plot.shadow = lot(-1);
        if (upper) upper_.insert(upper_.end(), {plot.floor, plot.shadow});
      } else {
        node = art_->put(place, at, upper ? *upper_floor : *floor, upper ? *upper_shadow : *shadow, box);
      }
      if (!node) continue;
      node->setPosition(at);
      add(node, z);
      if (upper) upper_.push_back(node);
      const auto line = place.value("line", std::vector<float>{at.x, at.y, at.x, at.y});
      places_.push_back({moved(box, at), {line.at(0), line.at(1), line.at(2), line.at(3)}});
    }
    for (const auto& node : upper_) node->setVisible(open_);
    constexpr const char* styles[] = {"gamer", "japan", "pirate", "basic", "space", "closed", "free", "site", "japan", "gamer"};
    for (int plot = 1; options.furnished && plot <= plots; ++plot)
      furnish(plot, styles[plot - 1], {"Coder", "Artist", plot % 2 ? "Robot" : "Panda", plot % 3 ? "Pirate" : "Astronaut"});
  } catch (const std::exception& error) {
    log(std::string("the map is damaged: ") + error.what());
  }
}

Town::~Town() {
  if (poller_) cancel(poller_);
}
void Town::attached() {
  poller_ = poll([this] { slotIn(); });
}
void Town::detached() { cancel(std::exchange(poller_, 0)); }

// Everything that stands is drawn from here to LastOnMap.
void Town::draw(Canvas& canvas) { canvas.regroup(true); }

// The ground has the upper lobby painted on, or doesn't.
void Town::layGround() {
  if (ground_) ground_->remove();
  const auto ground = make<Lot>();
  std::vector<std::string> tiles;
  for (int i = 0; i < 8; ++i) tiles.push_back("ground/" + std::to_string(open_ ? i : i + 8) + ".png");
  static std::vector<Weak<Texture>> known[2];  // as the art
  auto& shared = known[open_];
  std::vector<Ref<Texture>> opened;
  for (const auto& tile : shared) opened.push_back(tile.lock());
  if (opened.empty() || !std::ranges::all_of(opened, [](const auto& tile) { return bool(tile); })) {
    opened = openFilms(tiles);
    shared.assign(opened.begin(), opened.end());
    for (const auto& tile : opened)
      if (tile) soften(tile);
  }
  int n = 0;
  for (const auto& tile : opened) {
    const Size size{whole.w / 4, whole.h / 2};
    if (tile) ground->put({tile, {0, 0, 1, 1}, size}, {float(n % 4) * size.w, float(1 - n / 4) * size.h, size.w, size.h});
    ++n;
  }
  add(ground_ = ground, -5);
}

void Town::openUpperLobby(bool open) {
  if (std::exchange(open_, open) == open) return;
  layGround();
  for (const auto& node : upper_) node->setVisible(open);
}

Node& Town::furnish(int number, std::string_view what, const std::vector<std::string>& staff) {
  Plot& plot = plots_.at(size_t(number) - 1);
  if (!art_) return *plot.node;  // without a screen, or with a damaged map, there is nothing to put there
  plot.node->clear();
  const bool upper = number > 4;
  for (Ref<Node>* lot : {&plot.floor, &plot.shadow}) {
    const int z = (*lot)->z();
    (*lot)->remove();
    if (upper) std::erase(upper_, *lot);
    add(*lot = make<Lot>(), z);
    (*lot)->setVisible(plot.node->visible());
    if (upper) upper_.push_back(*lot);
  }
  const auto& offices = art_->places.at("offices");
  const std::string style(what);
  openFigures(staff);
  for (auto place : offices.at(offices.contains(style) ? style : style + plot.walls)) {
    const size_t seat = place.value("seat", 0u);
    if (seat && (seat > staff.size() || staff[seat - 1].empty())) continue;
    if (seat) place["figure"] = staff[seat - 1];
    Rect box;
    const Point at{place.at("x"), place.at("y")};
    const auto node = art_->put(place, at + plot.node->position(), static_cast<Lot&>(*plot.floor), static_cast<Lot&>(*plot.shadow), box);
    if (!node) continue;
    node->setPosition(at);
    if (seat) node->setName("seat_" + std::to_string(seat));
    plot.node->add(node);
  }
  return *plot.node;
}

Ref<Sprite> Town::thing(const std::string& name) const {
  if (!art_) return make<Sprite>();
  const auto found = art_->stands.pictures.find(name);
  if (found == art_->stands.pictures.end()) {
    missing("picture of the map", name);
    return make<Sprite>(white());
  }
  auto made = standing(found->second);
  if (const auto under = art_->dark.pictures.find(name); under != art_->dark.pictures.end()) {
    auto shadow = standing(under->second);
    shadow->setPosition(Point{made->anchor().x * made->size().w, made->anchor().y * made->size().h});
    made->add(shadow, -1);
  }
  return made;
}

void Town::addWalker(Ref<Node> walker) {
  walkers_.push_back({Weak<Node>(walker.get()), {-1e9f, 0}});
  add(std::move(walker), 1);
  slotIn();
}

// The nearest one, if several stand there.
const Node* Town::walkerAt(Point on_map) const {
  const Node* found = nullptr;
  for (const Walker& walker : walkers_)
    if (const Node* node = walker.node.get(); node && node->box().holds(on_map) && (!found || node->z() > found->z())) found = node;
  return found;
}

// One is drawn right after the last place that he stands before and whose picture touches his.
int Town::depth(Point feet, Rect picture) const {
  const auto before = [feet](const float(&line)[4]) {
    const float wide = line[2] - line[0], part = wide > 0 ? std::clamp((feet.x - line[0]) / wide, 0.f, 1.f) : 0;
    return feet.y < line[1] + (line[3] - line[1]) * part;
  };
  size_t i = places_.size();
  while (i > 0 && !(places_[i - 1].picture.meets(picture) && before(places_[i - 1].line))) --i;
  return int(i) * room + 1 + int(std::clamp((whole.h - feet.y) / 4, 0.f, float(room - 2)));  // the nearer one last
}

void Town::slotIn() {
  std::erase_if(walkers_, [this](const Walker& walker) { return !walker.node || walker.node.get()->parent() != this; });
  for (Walker& walker : walkers_) {
    Node& node = *walker.node.get();
    if (distance(node.position(), walker.seen) < 2) continue;
    walker.seen = node.position();
    if (const int z = depth(node.position(), node.box()); z != node.z()) node.setZ(z);
  }
}
