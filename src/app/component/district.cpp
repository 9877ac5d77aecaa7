#include "app/component/district.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/system/node_ext.h"
#include "stage/figure.h"
#include "stage/files.h"
#include "stage/large.h"
#include "stage/layout.h"

using namespace stage;
using nlohmann::json;

namespace {

constexpr Size whole{6400, 3500};
constexpr float tall = 1.35f;                    // people, against their own measure
constexpr Color evening{0xe3, 0xdc, 0xf5, 255};  // on their clothes

// `box`: the picture's room around the point where it stands.
Ref<Sprite> standing(const Frame& frame, Rect box) {
  auto made = make<Sprite>(frame);
  made->setSize({box.w, box.h});
  made->setAnchor({-box.x / box.w, -box.y / box.h});
  return made;
}

struct Sheet {
  Sheet(const std::string& name, float scale) : made(json::parse(readFile(name + ".json").value_or("{}"))), zoom(scale) {
    w = made.at("size").at(0);
    h = made.at("size").at(1);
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

Point pointOf(const json& pair) { return {pair.at(0), pair.at(1)}; }

// To and fro on his street.
void stroll(Figure& figure, Point way) {
  figure.play(way.y < 0 ? "front_walk" : "back_walk");
  const float size = std::abs(figure.scale().y);
  figure.setScale(Point{way.x > 0 ? -size : size, size});
  figure.run(moveBy(way, 4).then(call([&figure, way] { stroll(figure, {-way.x, -way.y}); })));
}

}  // namespace

struct District::Art {
  json places = json::parse(readFile("district/places.json").value_or("{}"));
  float scale = places.at("scale");
  Sheet stands{"district", scale}, dark{"district_shadow", scale};

  const json& panel(std::string_view house) const { return places.at("panels").at(std::string(house)); }
  // A picture of the folder, where it stands.
  Ref<Sprite> open(const std::string& file, Point at) const {
    const Sprite picture("district/" + file + ".png");
    if (picture.frame()) soften(picture.frame().sheet);
    const auto& box = places.at("frames").at(file);
    auto sprite = standing(picture.frame(), {box.at(0), box.at(1), box.at(2), box.at(3)});
    sprite->setPosition(at);
    return sprite;
  }
};

District::District() {
  setSize(whole);
  setAnchor({0, 0});
  try {
    art_ = std::make_shared<Art>();
    const auto layout = loadLayout("ZoneScene");
    plate_ = layout->child("name");
    const auto parts = layout->child("panel_build")->children();
    for (const auto& part : parts) add(part);
    for (const auto& [name, panel] : art_->places.at("panels").items()) names_.push_back(name);
    std::ranges::sort(names_, {}, [this](const auto& name) { return idOf(name); });
    layGround();
    furnish();
  } catch (const std::exception& error) {
    log(std::string("the district is damaged: ") + error.what());
  }
}

int District::idOf(std::string_view house) const { return art_->panel(house).at("id"); }
int District::levelsOf(std::string_view house) const { return int(art_->panel(house).at("levels").size()); }

void District::layGround() {
  std::vector<std::string> tiles;
  for (int i = 0; i < 8; ++i) tiles.push_back("district/ground_" + std::to_string(i) + ".png");
  int n = 0;
  for (const auto& ground : openFilms(tiles)) {
    const Size size{whole.w / 4, whole.h / 2};
    auto tile = make<Sprite>(Frame{ground, {0, 0, 1, 1}, size});
    tile->setAnchor({0, 0});
    tile->setPosition({float(n % 4) * size.w, float(1 - n / 4) * size.h});
    if (ground) soften(ground);
    add(tile, -2);
    ++n;
  }
}

// In drawing order: what stands further back comes first.
void District::furnish() {
  const auto streets = child("panel_studio");
  std::vector<std::string> people;
  for (const auto& place : art_->places.at("map"))
    if (place.contains("figure")) people.push_back(place["figure"]);
  openFigures(people);
  int z = 0;
  for (const auto& place : art_->places.at("map")) {
    ++z;
    if (place.contains("plot")) {
      streets->child(place["plot"].get<std::string>())->setZ(z);
      continue;
    }
    const Point at{place.at("x"), place.at("y")};
    Ref<Node> node;
    if (place.contains("figure")) {
      auto person = make<Figure>(place["figure"].get<std::string>());
      const std::string move = place.at("move");
      const bool flip = place.value("flip", false);
      person->setScale(Point{flip ? -tall * art_->scale : tall * art_->scale, tall * art_->scale});
      person->play(move);
      person->skip(float(random(0., 4.)));
      person->setColor(evening);
      if (move.ends_with("_walk")) stroll(*person, {flip ? 280.f : -280.f, move.starts_with("front") ? -140.f : 140.f});
      node = person;
    } else {
      const std::string picture = place.at("picture");
      auto shadow = art_->dark.picture(picture);
      shadow->setPosition(at);
      add(shadow, -1);
      node = art_->stands.picture(picture);
    }
    node->setPosition(at);
    streets->add(node, z);
  }
  for (const auto& fountain : art_->places.at("fountains")) {
    const auto node = child("panel_decorate_up/" + fountain.at("name").get<std::string>());
    auto water = make<Node>();
    node->parent()->add(water);
    play(*water, fountain.at("art"), node->position(), 0.12f);
    node->remove();
  }
}

// Four pictures in turn.
void District::play(Node& parent, const std::string& picture, Point at, float seconds) const {
  std::vector<Ref<Node>> steps;
  for (int i = 1; i <= 4; ++i) parent.add(steps.emplace_back(art_->open(picture + "_" + std::to_string(i), at)));
  parent.run(call([steps, i = size_t(0)]() mutable {
               for (size_t n = 0; n < steps.size(); ++n) steps[n]->setVisible(n == i % 4);
               ++i;
             })
                 .then(wait(seconds))
                 .forever());
}

// ---- Houses ----

void District::show(std::string_view name, const House& state) {
  if (!art_) return;
  const auto node = house(name);
  if (const auto old = node->find("shown")) old->remove();
  auto shown = make<Node>();
  shown->setName("shown");
  const json& panel = art_->panel(name);
  const Point back = pointOf(panel.at("back"));
  const auto put = [&](const std::string& file, int z = 0) { shown->add(art_->open(file, back), z); };
  const int levels = levelsOf(name), level = std::min(state.level, levels);
  if (const auto empty = node->find("panel_0"))
    for (const char* sign : {"img_wall", "name", "des_bg", "txt_des"}) empty->child(sign)->setVisible(!level && !state.at_work);
  if (level) {
    const auto& art = panel.at("levels");
    const auto exact = art.find("panel_" + std::to_string(level));
    put((exact == art.end() ? art.begin() : exact)->at("picture"));
    if (state.at_work) {
      put("done_02", -1);
      put("done_01", 1);
    } else {
      shown->add(plate(name), 2);
    }
  } else if (state.at_work) {
    play(*shown, "wajueji", back, 0.3f);
  }
  if (state.closed) put("event_2", 1);
  node->add(shown, 1);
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
  sign->setSize({text->size().w + 80, sign->size().h});
  text->setPosition({sign->size().w / 2, sign->size().h / 2 + 4});
  sign->setPosition(pointOf(art_->panel(house).at("plate")));
  sign->setVisible(true);
  return sign;
}

std::string District::houseAt(Point on_map) const {
  for (const auto& name : names_) {
    const auto &box = art_->panel(name).at("box"), &floor = art_->panel(name).at("floor");
    const float w = floor.at(2), h = floor.at(3);
    const float x = on_map.x - box.at(0).get<float>() - floor.at(0).get<float>(), y = on_map.y - box.at(1).get<float>() - floor.at(1).get<float>();
    if (std::abs(x - w / 2) * h + std::abs(y - h / 2) * w < w * h / 2) return name;
  }
  return "";
}
