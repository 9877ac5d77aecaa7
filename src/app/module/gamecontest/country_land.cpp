/*
 * Fills a list with the map of one country and marks its cities there. The constructor does all
 * the work: it scales the layout to cover the list, makes it the only item, and then adds the
 * cities, the road and the light. The light must come last, since showNextCity() tells by the
 * touch that showCity() has set whether a city is already open. Cities are found by their marker
 * nodes, counted from 1, and one without a marker is passed over.
 */
#include "app/module/gamecontest/country_land.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/csv/tables/pass.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/math.h"
#include "app/helper/pop.h"
#include "app/system/node_ext.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

using pass_star::locked;
constexpr Point foot{0, -29};  // of a marker, from its middle

const std::map<int, const char*> layouts{{1, "Germany_1"}, {2, "Canada"}, {3, "Russia"},  {4, "Australia"}, {5, "Korea"},   {6, "China"},
                                         {7, "Japan"},     {8, "Brazil"}, {9, "Germany"}, {10, "China_2"},  {11, "America"}};

auto firstStageOf(const PassCityInfo& city) { return csv::pass(city.nodes_size() ? city.nodes(0).pass_id() : 0); }  // none: it came after this client

// The level goes first: fame is mentioned only to a player whose level is high enough. If both
// suffice, nothing pops up.
void tellWhatIsMissing(const csv::Pass& stage) {
  if (global->player.level() < stage.player_lv) return helper::pop::message(LANG("PASS_LEVEL_D", {{"num", stage.player_lv}}));
  if (global->player.fame() < stage.prestige) helper::pop::message(LANG("PASS_FAME_D", {{"num", stage.prestige}}));
}

}  // namespace

// To be asked before a CountryLand is made, since the constructor looks the map up with at(),
// which throws for an unknown number.
bool CountryLand::knows(int map) { return layouts.contains(map); }

CountryLand::CountryLand(List& place, const Record<PassMapInfo>& country, const Node& dot, Tap tap) : country_(country), tap_(std::move(tap)) {
  const auto land = app.loadJson(nullptr, layouts.at(country->map_id()));
  // The larger ratio wins, so no edge of the place stays bare. A land of 1000 x 500 in a place of
  // 900 x 600 gives 0.9 and 1.2; scaled by 1.2 it is 1200 x 600, and 300 of its width is hidden.
  const float scale = std::max(place.size().w / land->size().w, place.size().h / land->size().h);
  const auto room = make<Node>();
  room->setSize(land->size() * scale);
  land->setScale(scale);
  land->setPosition(room->centre());
  room->add(land);
  place.removeItems();
  place.append(room);
  map_ = land->child("map");
  for (const auto& city : country_->citys()) showCity(city);
  showRoad(dot);
  showNextCity(place);
}

Ref<Button> CountryLand::marker(int city) const { return map_->find<Button>("node_" + std::to_string(city)); }

const char* CountryLand::openPicture(int city) const { return city == country_->citys_size() ? "#GameContest/math_point3" : "#GameContest/math_point1"; }

void CountryLand::showCity(const PassCityInfo& city) {
  const auto mark = marker(city.index());
  const auto first = firstStageOf(city);
  if (!mark || !first) return;
  mark->setZ(layer::on_top);
  mark->child<Label>("name")->setText(first->index_name);
  // A locked city shows its name but gets no touch, which showNextCity() relies on.
  if (city.star() == locked) return;
  mark->setPicture(openPicture(city.index()));
  mark->onTouch(app.commClickHandler([tap = tap_, city] { tap(city); }));
  for (int i = 1; i <= 3; ++i) {
    const auto sun = mark->child<Sprite>("star_" + std::to_string(i));
    sun->setVisible(true);
    // With 2 stars, suns 1 and 2 get this picture and the third keeps the one from the layout.
    if (i <= city.star()) sun->setPicture("#GameContest/img_sun_1");
  }
}

void CountryLand::showRoad(const Node& dot) {
  constexpr float step = 20;
  for (int city = 2; city <= country_->citys_size(); ++city) {
    if (!marker(city) || !marker(city - 1)) continue;
    const Point from = marker(city - 1)->position() + foot, way = marker(city)->position() + foot - from;
    // Rounded down: cities 110 apart get 5 stones. Dividing by count + 1 sets them about 18 apart
    // and keeps both ends free for the markers. Below 20 there is no stone.
    const int count = int(std::hypot(way.x, way.y) / step);
    for (int i = 1; i <= count; ++i) {
      const auto stone = copyOf(dot);
      stone->setPosition(from + way * (float(i) / float(count + 1)));
      stone->setRotation(360 - float(helper::math::getAngle(from, from + way)));
      map_->add(stone);
    }
  }
}

// Perhaps nobody there has invited the company yet: a tap tells why.
void CountryLand::showNextCity(List& place) {
  // 0 means that there is no city to go on to.
  const int next = global->pass.getCityIndex(country_->map_id());
  const auto mark = next ? marker(next) : Ref<Button>();
  if (!mark) return;
  const auto light = make<Sprite>("#GameContest/img_light_1");
  light->setPosition(mark->position() + foot);
  map_->add(light, 8);
  // The light owns this timer, so it is captured as a plain pointer; a Ref would make the light
  // keep itself alive.
  light->every(0.2f, [light = light.get(), on = true]() mutable {
    on = !on;
    light->setPicture(on ? "#GameContest/img_light_1" : "#GameContest/img_light_2");
  });
  mark->run(jumpBy({0, 0}, 9, 1, 0.5f).then(wait(1.5f)).forever());
  const float wide = place.items()[0]->size().w, hidden = wide - place.size().w;
  // Puts the marker in the middle of the view, as far as the edges allow. With 1200 wide and 900
  // seen, a marker halfway along gives 600 - 450 = 150 of the 300 hidden, so 50 percent; one at a
  // quarter gives -150, clamped to 0.
  const float wanted = wide * mark->position().x / map_->size().w - place.size().w / 2;
  // A land no wider than its place has nothing to scroll, and hidden would be a divisor of 0.
  if (hidden > 1) place.jumpTo(std::clamp(100 * wanted / hidden, 0.f, 100.f));
  const auto stage = firstStageOf(country_->citys(next - 1));
  // A marker with a touch was opened by showCity(), and its tap must go on leading into the city.
  if (mark->hasTouch() || !stage) return;
  mark->setPicture(openPicture(next));
  mark->onTouch(app.commClickHandler([stage] { tellWhatIsMissing(*stage); }));
}
