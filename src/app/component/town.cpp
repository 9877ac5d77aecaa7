#include "app/component/town.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <nlohmann/json.hpp>

#include "stage/files.h"

using namespace stage;

namespace {

constexpr Size whole{6400, 3500};
constexpr int room = 1000;                           // of z between two places, for those who walk there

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

// A sheet of the map: each picture with its place, seen from the point where it stands.
struct Sheet {
  explicit Sheet(const std::string& name) {
    const auto json = nlohmann::json::parse(readFile(name + ".json").value_or(""));
    const int w = json.at("size").at(0), h = json.at("size").at(1);
    texture = openStrips(name, w, h);
    if (!texture) throw std::runtime_error("no picture of the sheet " + name);
    soften(texture);
    for (const auto& [key, frame] : json.at("frames").items()) {
      const auto &cut = frame.at("place"), &at = frame.at("at");
      const float scale = frame.value("scale", 1.f), fw = cut.at(2), fh = cut.at(3);
      const Size size{fw * scale, fh * scale};
      pictures[key] = {{texture, {cut.at(0).get<float>() / float(w), cut.at(1).get<float>() / float(h), fw / float(w), fh / float(h)}, size},
                       {at.at(0), -at.at(1).get<float>() - size.h, size.w, size.h}};
    }
  }
  Ref<Texture> texture;
  std::map<std::string, std::pair<Frame, Rect>> pictures;
};
Rect moved(Rect r, Point by) { return {r.x + by.x, r.y + by.y, r.w, r.h}; }

}  // namespace

Town::Town(bool upper_lobby_open) {
  setAnchor({0, 0});
  setSize(whole);
  auto ground = make<Lot>(), floors = make<Lot>(), shadows = make<Lot>();
  add(ground, -3), add(floors, -2), add(shadows, -1);
  std::vector<std::string> tiles;
  for (int i = 0; i < 8; ++i) tiles.push_back("ground/" + std::to_string(upper_lobby_open ? i : i + 8) + ".png");
  int n = 0;
  for (const auto& tile : openFilms(tiles)) {
    const Size size{whole.w / 4, whole.h / 2};
    if (tile) ground->put({tile, {0, 0, 1, 1}, size}, {float(n % 4) * size.w, float(1 - n / 4) * size.h, size.w, size.h}), soften(tile);
    ++n;
  }
  try {
    const auto list = nlohmann::json::parse(readFile("places.json").value_or("")).at("map");
    const Sheet stands("map"), flat("floor"), dark("shadow");
    std::vector<std::string> people;
    for (const auto& place : list)
      if (place.contains("figure")) people.push_back(place["figure"]);
    openFigures(people);
    for (const auto& place : list) {
      const Point at{place.at("x"), place.at("y")};
      const std::string picture = place.value("picture", "");
      if (const auto found = flat.pictures.find(picture); found != flat.pictures.end()) {
        floors->put(found->second.first, moved(found->second.second, at));
        continue;
      }
      const int z = int(places_.size() + 1) * room;
      Ref<Node> node;
      Rect box;
      if (const auto found = stands.pictures.find(picture); found != stands.pictures.end()) {
        node = make<Sprite>(found->second.first);
        box = found->second.second;
        node->setAnchor({-box.x / box.w, -box.y / box.h});
        if (const auto under = dark.pictures.find(picture); under != dark.pictures.end()) shadows->put(under->second.first, moved(under->second.second, at));
      } else {
        auto person = make<Figure>(place.value("figure", ""));
        person->play(place.value("move", "front_stand"));
        person->skip(float(random(0., 4.)));
        person->setScale(Point{place.value("flip", false) ? -tall : tall, tall});
        box = {-person->size().w * tall / 2, 0, person->size().w * tall, person->size().h * tall};
        node = person;
      }
      node->setName(place.value("figure", picture));
      node->setPosition(at);
      add(node, z);
      const auto line = place.value("line", std::vector<float>{at.x, at.y, at.x, at.y});
      places_.push_back({moved(box, at), {line.at(0), line.at(1), line.at(2), line.at(3)}});
    }
  } catch (const std::exception& error) {
    log(std::string("the map is damaged: ") + error.what());
  }
}

Town::~Town() {
  if (poller_) cancel(poller_);
}
void Town::attached() { poller_ = poll([this] { slotIn(); }); }
void Town::detached() { cancel(std::exchange(poller_, 0)); }

void Town::addWalker(Ref<Node> walker) {
  walkers_.push_back({Weak<Node>(walker.get()), {-1e9f, 0}});
  add(std::move(walker), 1);
  slotIn();
}

// One is drawn right after the last place that he stands before and whose picture touches his.
int Town::depth(Point feet, Rect picture) const {
  const auto before = [feet](const float (&line)[4]) {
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
