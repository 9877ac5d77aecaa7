// The district in the evening, as the art build makes it. A tap on a house shows what becomes of it next.
#include <nlohmann/json.hpp>

#include "app/component/map_view.h"
#include "app/csv/csv.h"
#include "gallery/gallery.h"
#include "stage/figure.h"
#include "stage/files.h"
#include "stage/large.h"
#include "stage/layout.h"

using namespace stage;
using nlohmann::json;

namespace {

constexpr Size whole{6400, 3500};
constexpr float tall = 1.35f;  // people, against their own measure

Ref<Sprite> standing(const Frame& frame, Rect box) {  // `box`: the picture's room around the point where it stands
  auto made = make<Sprite>(frame);
  made->setSize({box.w, box.h});
  made->setAnchor({-box.x / box.w, -box.y / box.h});
  return made;
}
struct Sheet {
  Sheet(const std::string& name, float scale) : made(json::parse(readFile(name + ".json").value_or(""))), zoom(scale) {
    w = made.at("size").at(0), h = made.at("size").at(1);
    texture = openStrips(name, int(w), int(h));
    if (texture) soften(texture);
  }
  Ref<Sprite> picture(const std::string& name) const {
    const auto& frame = made.at("frames").at(name);
    const auto &cut = frame.at("place"), &at = frame.at("at");
    const float k = zoom * frame.value("scale", 1.f), cw = cut.at(2), ch = cut.at(3);
    return standing({texture, {cut.at(0).get<float>() / w, cut.at(1).get<float>() / h, cw / w, ch / h}, {cw, ch}},
                    {at.at(0).get<float>() * zoom, -at.at(1).get<float>() * zoom - ch * k, cw * k, ch * k});
  }
  json made;
  Ref<Texture> texture;
  float zoom, w = 1, h = 1;
};

// The picture of a file of district/ that stands at this point.
Ref<Sprite> open(const std::string& file, const json& frames, Point at) {
  const Sprite picture("district/" + file + ".png");
  if (picture.frame()) soften(picture.frame().sheet);
  const auto& box = frames.at(file);
  auto sprite = standing(picture.frame(), {box.at(0), box.at(1), box.at(2), box.at(3)});
  sprite->setPosition(at);
  return sprite;
}
// Four pictures in turn.
void play(Node& parent, const std::string& name, const json& frames, Point at, float seconds) {
  std::vector<Ref<Node>> steps;
  for (int i = 1; i <= 4; ++i) parent.add(steps.emplace_back(open(name + "_" + std::to_string(i), frames, at)));
  parent.run(call([steps, i = size_t(0)]() mutable {
               for (size_t n = 0; n < steps.size(); ++n) steps[n]->setVisible(n == i % 4);
               ++i;
             })
                 .then(wait(seconds))
                 .forever());
}

// A plot goes through all that can become of it.
struct Plot {
  json panel;
  Ref<Node> plate;
  std::vector<std::string> states;
  size_t now = 0;
};
void show(Node& node, const json& frames) {
  const auto& [panel, plate, states, now] = node.data<Plot>();
  const std::string& state = states.at(now);
  const auto old = node.find("shown");
  if (old) old->remove();
  auto shown = make<Node>();
  shown->setName("shown");
  const std::string name(csv::garden_building(panel.at("id").get<int>(), 1)->name);
  const Point back{panel.at("back").at(0), panel.at("back").at(1)};
  const auto put = [&](const std::string& file, int z = 0) { shown->add(open(file, frames, back), z); };
  const bool free = state == "free", site = state == "site";
  if (const auto empty = node.find("panel_0")) {
    empty->setVisible(free || site);
    for (const char* child : {"img_wall", "name", "des_bg", "txt_des"}) empty->child(child)->setVisible(free);
    empty->child<Label>("name")->setText(name);
    empty->child<Label>("txt_des")->setText(gallery::say("可以建造"));
  }
  if (site) play(*shown, "wajueji", frames, back, 0.3f);
  if (!free && !site) put(state == "upgrade" || state == "closed" ? panel.at("levels").begin()->at("picture").get<std::string>() : state);
  if (state == "upgrade") put("done_02", -1), put("done_01", 1);
  if (state == "closed") put("event_2", 1);
  if (!free && !site && state != "upgrade") {
    const auto sign = plate->clone();
    const auto text = sign->child<Label>("txt_name");
    text->setText(name);
    text->setSize({});
    sign->setSize({text->size().w + 80, sign->size().h});
    text->setPosition({sign->size().w / 2, sign->size().h / 2 + 4});
    sign->setPosition({panel.at("plate").at(0), panel.at("plate").at(1)});
    sign->setVisible(true);
    shown->add(sign, 2);
  }
  node.add(shown, 1);
}

// To and fro on his street.
void stroll(Figure& figure, Point way) {
  figure.play(way.y < 0 ? "front_walk" : "back_walk");
  const float size = std::abs(figure.scale().y);
  figure.setScale(Point{way.x > 0 ? -size : size, size});
  figure.run(moveBy(way, 4).then(call([&figure, way] { stroll(figure, {-way.x, -way.y}); })));
}

}  // namespace

PAGE("district", [](Node& page) {
  const auto art = json::parse(readFile("district/places.json").value_or(""));
  const float scale = art.at("scale");
  const Sheet stands("district", scale), dark("district_shadow", scale);
  const auto layout = loadLayout("ZoneScene");
  const Ref<Node> map(layout->child("panel_build")), streets(map->child("panel_studio"));
  map->remove();
  map->setPosition({0, 0});
  std::vector<std::string> tiles, people;
  for (int i = 0; i < 8; ++i) tiles.push_back("district/ground_" + std::to_string(i) + ".png");
  const auto ground = openFilms(tiles);
  for (int i = 0; i < 8; ++i) {
    const Size size{whole.w / 4, whole.h / 2};
    auto tile = make<Sprite>(Frame{ground[size_t(i)], {0, 0, 1, 1}, size});
    tile->setAnchor({0, 0});
    tile->setPosition({float(i % 4) * size.w, float(1 - i / 4) * size.h});
    if (ground[size_t(i)]) soften(ground[size_t(i)]);
    map->add(tile, -2);
  }
  for (const auto& place : art.at("map"))
    if (place.contains("figure")) people.push_back(place["figure"]);
  openFigures(people);
  int z = 0;
  for (const auto& place : art.at("map")) {
    const Point at{place.at("x"), place.at("y")};
    Ref<Node> node;
    if (place.contains("plot")) {
      Node& house = *streets->child(place["plot"].get<std::string>());
      Plot& plot = house.data<Plot>();
      plot.panel = art.at("panels").at(house.name());
      plot.plate = Ref<Node>(layout->child("name"));
      for (const auto& level : plot.panel.at("levels")) plot.states.push_back(level.at("picture"));
      plot.now = plot.states.size() / 2;
      if (plot.panel.at("id") == 4 || plot.panel.at("id") > 7 || plot.panel.at("id") == 6)
        plot.states.insert(plot.states.end(), {"upgrade", "closed", "free", "site"});
      show(house, art.at("frames"));
      house.setZ(++z);
      continue;
    } else if (place.contains("figure")) {
      auto person = make<Figure>(place["figure"].get<std::string>());
      const std::string move = place.at("move");
      const bool front = move.starts_with("front"), flip = place.value("flip", false);
      person->setScale(Point{flip ? -tall * scale : tall * scale, tall * scale});
      person->play(move);
      person->skip(float(random(0., 4.)));
      person->setColor({0xe3, 0xdc, 0xf5, 255});
      if (move.ends_with("_walk")) stroll(*person, {flip ? 280.f : -280.f, front ? -140.f : 140.f});
      node = person;
    } else {
      const std::string picture = place.at("picture");
      auto shadow = dark.picture(picture);
      shadow->setPosition(at);
      map->add(shadow, -1);
      node = stands.picture(picture);
    }
    node->setPosition(at);
    streets->add(node, ++z);
  }
  for (const auto& fountain : art.at("fountains")) {
    Node& node = *map->child("panel_decorate_up/" + fountain.at("name").get<std::string>());
    auto water = make<Node>();
    node.parent()->add(water);
    play(*water, fountain.at("art"), art.at("frames"), node.position(), 0.12f);
    node.remove();
  }
  auto view = make<MapView>(map, page.size());
  view->setClipping(true);
  view->setLimits({0.15f, 0.5f});
  view->scaleByPoint({}, 0.5f);
  view->scrollToCenter({2900, 1900}, 0);
  view->onTouchLocation = [map = map.get(), art](Point at) {
    for (const auto& [name, panel] : art.at("panels").items()) {
      const auto &box = panel.at("box"), &floor = panel.at("floor");
      const float w = floor.at(2), h = floor.at(3), x = at.x - box.at(0).get<float>() - floor.at(0).get<float>(),
                  y = at.y - box.at(1).get<float>() - floor.at(1).get<float>();
      if (std::abs(x - w / 2) * h + std::abs(y - h / 2) * w >= w * h / 2) continue;
      Node& house = *map->child("panel_studio/" + name);
      Plot& plot = house.data<Plot>();
      plot.now = (plot.now + 1) % plot.states.size();
      show(house, art.at("frames"));
      return true;
    }
    return false;
  };
  page.add(view);
});
