/*
 * Builds the district's map and keeps its figures in drawing order. Art holds the pictures and the
 * list of places, opened step by step, either through ahead() before the map is made or by the
 * constructor. build() turns the list into nodes with a z of `room` between them, and furnish()
 * fills a plot with things inside the range that belongs to that plot. While the map is attached,
 * slotIn() is polled and gives each walker who has moved a z between places or things, found by
 * depth(); place() and sit() set it directly.
 */
#include "app/component/town.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "app/component/map_art.h"
#include "app/component/map_sheet.h"
#include "stage/files.h"

using namespace stage;

namespace {

constexpr Size whole{6400, 3500};
// Z between two places. In a plot each thing has a step of its own, with room for those who walk behind it; above them is what
// hangs over the plot, and then who stands before it.
constexpr int room = 1000, gap = 15, over = 599, front = 600;
constexpr float side = 460;  // of a plot, along its walls

Frame openSheet(std::string_view name, int w, int h) {
  const auto texture = openStrips(name, w, h);
  if (texture) soften(texture);
  return {texture, {0, 0, 1, 1}, {float(w), float(h)}};
}

Rect moved(Rect r, Point by) { return {r.x + by.x, r.y + by.y, r.w, r.h}; }

// In place of a picture, or over it, a figure that plays.
Ref<Node> enlivened(const Ref<Sprite>& thing, const nlohmann::json& alive) {
  Ref<Node> room = thing;
  // With "over" the figure becomes a child of the picture. Otherwise an empty node takes its
  // place, with the same name, size and anchor, so that position and box come out as for the
  // picture.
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

struct Town::Art : MapArt<Art> {
  MapSheet outdoors, offices, flat, dark;
  nlohmann::json places;
  std::vector<std::string> figures;
  int made = 0;

  // One step of it; false: all is there.
  bool next() {
    // made counts the steps that are done. Step 6 is repeated until openSome() returns false, as
    // it leaves made alone until then. The order matters: step 5 reads places, and step 6 needs
    // the names it collects.
    switch (made) {
      case 0: places = nlohmann::json::parse(readFile("places.json").value_or("")); break;
      case 1: outdoors = {"map", openSheet}; break;
      case 2: offices = {"offices", openSheet}; break;
      case 3: flat = {"floor", openSheet}; break;
      case 4: dark = {"shadow", openSheet}; break;
      case 5: everybody(); break;
      case 6:
        if (openSome(figures)) return true;
        break;
      default: return false;
    }
    ++made;
    return true;
  }
  // Also what plays in the offices: whoever is drawn first would open it all at once.
  void everybody() {
    std::set<std::string> all;
    const auto note = [&](const nlohmann::json& place) {
      if (place.contains("alive")) all.insert(place["alive"]["figure"]);
    };
    for (const auto& place : places.at("map")) {
      if (place.contains("figure")) all.insert(place["figure"]);
      note(place);
    }
    for (const auto& office : places.at("offices")) std::ranges::for_each(office, note);
    figures.assign(all.begin(), all.end());
    dropFigures(true);  // or they would keep the page of the scene before alive
  }
  const MapPicture* standing(std::string_view name) const {
    const MapPicture* found = outdoors.find(name);
    return found ? found : offices.find(name);
  }

  static Line lineOf(const nlohmann::json& place, Point corner) {
    // Without a line the thing is sorted by its foot alone: a line of no width, which before()
    // allows for.
    const auto found = place.find("line");
    if (found == place.end()) {
      const Point at = corner + Point{place.at("x"), place.at("y")};
      return {at.x, at.y, at.x, at.y};
    }
    return {corner.x + float(found->at(0)), corner.y + float(found->at(1)), corner.x + float(found->at(2)), corner.y + float(found->at(3))};
  }

  // Flat things and shadows go to their lots. Whatever stands is given back, with the room that its picture takes.
  Ref<Node> put(const nlohmann::json& place, Point at, Lot& floor, Lot& shadow, Rect& box) const {
    const std::string picture = place.value("picture", "");
    // Nothing is returned for a flat thing, so the callers give it neither a node nor a z of its
    // own.
    if (const auto* lies = flat.find(picture)) {
      floor.put(lies->frame, moved(lies->room, at));
      return {};
    }
    if (const auto* found = standing(picture)) {
      if (const auto* under = dark.find(picture)) shadow.put(under->frame, moved(under->room, at));
      box = found->room;
      auto thing = ::standing(*found);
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

// The ground has the upper lobby painted on, or doesn't.
static std::vector<Ref<Texture>> groundTiles(bool upper_lobby) {
  static std::vector<Weak<Texture>> known[2];  // as the art
  auto& shared = known[upper_lobby];
  std::vector<Ref<Texture>> opened;
  for (const auto& tile : shared) opened.push_back(tile.lock());
  // all_of is true for an empty list, hence the first test. If even one tile is gone, the whole
  // set is opened anew.
  if (!opened.empty() && std::ranges::all_of(opened, [](const auto& tile) { return bool(tile); })) return opened;
  opened = openGround("ground/", upper_lobby ? 0 : 8);
  shared.assign(opened.begin(), opened.end());
  return opened;
}

Town::Town(Options options) : open_(options.upper_lobby), furnished_(options.furnished) {
  setAnchor({0, 0});
  setSize(whole);
  layGround();
  plots_.resize(plots);
  // Made outside the try, so that each plot has its node even when the art can't be opened.
  for (Plot& plot : plots_) plot.node = make<Node>();
  try {
    art_ = Art::whole();
    build();
    constexpr const char* styles[] = {"gamer", "japan", "pirate", "basic", "space", "closed", "free", "site", "japan", "gamer"};
    for (int plot = 1; furnished_ && plot <= plots; ++plot)
      furnish(plot, styles[plot - 1], {"Coder", "Artist", plot % 2 ? "Robot" : "Panda", plot % 3 ? "Pirate" : "Astronaut"});
  } catch (const std::exception& error) {
    log(std::string("the map is damaged: ") + error.what());
  }
}

std::function<bool()> Town::ahead(bool upper_lobby) {
  // The first call opens the ground, later ones hand over to the art. The tiles are captured
  // because groundTiles() keeps only weak references, which could expire before the map is made.
  return [upper_lobby, art = Art::ahead(), ground = std::vector<Ref<Texture>>()]() mutable {
    if (!ground.empty()) return art();
    ground = groundTiles(upper_lobby);
    return true;
  };
}

// As wide and high as a plot, for whoever points at one: the plot is the diamond in it.
static Ref<Node> floorOf() {
  const auto floor = make<Node>();
  floor->setName("img_floor");
  floor->setSize({912, 456});
  floor->setAnchor({0.5f, 1});
  return floor;
}

void Town::build() {
  // Flat things have a z below 0: the ground -5, floors outdoors -4, floors of plots -3, then
  // shadows outdoors -2 and in plots -1.
  const auto lot = [this](int z) {
    auto made = make<Lot>(whole);
    add(made, z);
    return made;
  };
  // What is always there, comes with the second zone, or goes with its opening.
  struct {
    Ref<Lot> floor, shadow;
  } always{lot(-4), lot(-2)}, upper{lot(-4), lot(-2)}, closed{lot(-4), lot(-2)};
  upper_ = {upper.floor, upper.shadow};
  closed_ = {closed.floor, closed.shadow};
  const auto& list = art_->places.at("map");
  for (const auto& place : list) {
    const Point at{place.at("x"), place.at("y")};
    if (!furnished_ && place.contains("figure") && (indoors(at) || place["figure"] == "Pigeon" || place["figure"] == "Dog")) continue;
    // Flat things don't enter places_, so they use up no z: the first plot or standing thing gets
    // 1000, the next 2000.
    const int number = place.value("studio", 0), booth = place.value("booth", 0), z = int(places_.size() + 1) * room;
    const bool later = place.contains("upper") || number > 4, before = place.contains("closed");
    // This box is for a plot, whose diamond reaches 460 to each side and downwards; put() replaces
    // it for whatever else stands.
    Rect box{-470, -490, 940, 690};
    Ref<Node> node;
    if (number) {
      Plot& plot = plots_.at(size_t(number) - 1);
      plot.walls = place.value("walls", "00");
      plot.z = z;
      plot.floor = lot(-3);
      plot.shadow = lot(-1);
      if (later) upper_.insert(upper_.end(), {plot.floor, plot.shadow});
      node = plot.node;
      node->setName("studio_" + std::to_string(number));
      node->add(floorOf());
    } else {
      const auto& on = later ? upper : before ? closed : always;
      // A booth has a shadow lot to itself, so that showBooth() can hide both.
      const auto shadow = booth ? lot(-2) : on.shadow;
      node = art_->put(place, at, *on.floor, *shadow, box);
      if (booth && node) booths_.at(size_t(booth) - 1) = {node, shadow};
    }
    if (!node) continue;
    node->setPosition(at);
    add(node, number ? z + over : z);
    if (later) upper_.push_back(node);
    if (before) closed_.push_back(node);
    // The entry's index must match its z, (index + 1) * room, because depth() counts back from the
    // one to the other.
    places_.push_back({moved(box, at), Art::lineOf(place, {}), node.get()});
  }
  showZones();
}

void Town::showZones() {
  for (const auto& node : upper_) node->setVisible(open_);
  for (const auto& node : closed_) node->setVisible(!open_);
  for (size_t i = 4; i < plots_.size(); ++i)
    for (const Thing& thing : plots_[i].things) thing.node->setVisible(open_);
}

Town::~Town() {
  if (poller_) cancel(poller_);
}
void Town::attached() {
  poller_ = poll([this] { slotIn(); });
}
// The handle is zeroed so that the destructor doesn't cancel it a second time.
void Town::detached() { cancel(std::exchange(poller_, 0)); }

// From here on pictures of a kind are drawn together, those of the buttons over the map, too.
void Town::draw(Canvas& canvas) { canvas.regroup(true); }

void Town::layGround() {
  if (ground_) ground_->remove();
  const auto ground = make<Lot>(whole);
  int n = 0;
  for (const auto& tile : groundTiles(open_)) {
    const Size size{whole.w / 4, whole.h / 2};
    // Four tiles to a row, the upper row first: n = 5 gives x 1600 and y 0. n also counts tiles
    // that failed to open, so the others keep their places.
    if (tile) ground->put({tile, {0, 0, 1, 1}, size}, {float(n % 4) * size.w, float(1 - n / 4) * size.h, size.w, size.h});
    ++n;
  }
  add(ground_ = ground, -5);
}

void Town::openUpperLobby(bool open) {
  if (std::exchange(open_, open) == open) return;
  layGround();
  showZones();
}

// Whoever opens one brings goods of his own.
void Town::showBooth(int number, bool show) {
  const auto& booth = booths_.at(size_t(number) - 1);
  // Only a booth that was hidden gets another movement, so this has to come before setVisible().
  if (show && booth[0] && !booth[0]->visible())
    for (const auto& part : booth[0]->children())
      if (auto* stall = dynamic_cast<Figure*>(part.get())) stall->play(random(0, int(stall->movements().size()) - 1));
  for (const auto& node : booth)
    if (node) node->setVisible(show);
}

Point Town::booth(int number) const {
  const auto& stall = booths_.at(size_t(number) - 1)[0];
  return stall ? stall->position() : Point();
}

int Town::boothAt(Point on_map) const {
  const auto at = std::ranges::find_if(booths_, [&](const auto& booth) { return booth[0] && booth[0]->visible() && booth[0]->box().holds(on_map); });
  return at == booths_.end() ? 0 : int(at - booths_.begin()) + 1;
}

// ---- Offices ----

void Town::furnish(int number, std::string_view what, const std::vector<std::string>& staff, int level) {
  Plot& plot = plots_.at(size_t(number) - 1);
  if (!art_) return;  // without a screen, or with a damaged map, there is nothing to put there
  for (const Thing& thing : plot.things) thing.node->remove();
  plot.things.clear();
  plot.seats = {};
  plot.floor->empty();
  plot.shadow->empty();
  openFigures(staff);
  const Point corner = plot.node->position();
  const auto& offices = art_->places.at("offices");
  const std::string style(what);
  // A copy of each place, because a seat's figure is written into it and the art is shared.
  // Offices are looked up by style, or else by style and walls: "basic" and "00" give "basic00".
  for (auto place : offices.at(offices.contains(style) ? style : style + plot.walls)) {
    if (place.value("level", 1) > level) continue;
    const Point at = corner + Point{place.at("x"), place.at("y")};
    // The first thing gets plot.z + 15. Up to 39 fit: the last has 585, still below `over`.
    const int z = plot.z + int(plot.things.size() + 1) * gap;
    if (const size_t seat = place.value("seat", 0u)) {
      const auto& chair = place.at("chair");
      const bool back = place.value("move", "").starts_with("back"), flip = place.value("flip", false);
      // A seat is noted even if nobody is hired for it. Its z - 1 is a step that depthIn() leaves
      // free.
      plot.seats.at(seat - 1) = {Seat{corner + Point{chair.at(0), chair.at(1)}, at, back, flip}, z - 1};
      if (seat > staff.size() || staff[seat - 1].empty()) continue;
      place["figure"] = staff[seat - 1];
    } else if (!furnished_ && place.contains("figure")) {
      continue;
    }
    Rect box;
    const auto node = art_->put(place, at, *plot.floor, *plot.shadow, box);
    if (!node) continue;
    node->setPosition(at);
    node->setVisible(number <= 4 || open_);
    add(node, z);
    plot.things.push_back({node, moved(box, at), Art::lineOf(place, corner)});
  }
}

void Town::rest(int plot) {
  for (const Thing& thing : plots_.at(size_t(plot) - 1).things)
    for (const auto& part : thing.node->children())
      if (auto* machine = dynamic_cast<Figure*>(part.get())) machine->pause(true);
}

std::optional<Town::Seat> Town::seat(int plot, int number) const { return plots_.at(size_t(plot) - 1).seats.at(size_t(number) - 1).first; }

bool Town::sit(Node& walker, int plot, int number) {
  const auto& [seat, z] = plots_.at(size_t(plot) - 1).seats.at(size_t(number) - 1);
  if (seat) stay(walker, seat->feet, z);
  return seat.has_value();
}

void Town::place(Node& walker, Point feet, Point ground) {
  const Rect picture = walker.box();
  // He is drawn at feet but sorted as if he stood at ground, so his box is moved there before
  // depth() compares it.
  stay(walker, feet, depth(ground, moved(picture, ground - walker.position())));
}

void Town::stay(Node& walker, Point feet, int z) {
  walker.setPosition(feet);
  walker.setZ(z);
  // slotIn() would sort him anew at once; with seen at his feet it leaves this z until he has gone
  // 2 points.
  for (Walker& known : walkers_)
    if (known.node.get() == &walker) known.seen = feet;
}

Ref<Sprite> Town::thing(const std::string& name) const {
  if (!art_) return make<Sprite>();
  const auto* found = art_->standing(name);
  if (!found) {
    missing("picture of the map", name);
    return make<Sprite>(white());
  }
  auto made = standing(*found);
  if (const auto* under = art_->dark.find(name)) {
    auto shadow = standing(*under);
    shadow->setPosition(Point{made->anchor().x * made->size().w, made->anchor().y * made->size().h});
    made->add(shadow, -1);
  }
  return made;
}

void Town::addWalker(Ref<Node> walker) {
  // A point far outside the map, so that slotIn() sorts him right away.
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

bool Town::before(Point feet, const Line& line) {
  // Smaller y is nearer. A line from (0, 100) to (200, 200) is 125 high at x = 50, so feet at y
  // 110 are before it; beyond its ends the height of the end counts.
  const float wide = line.right - line.left, part = wide > 0 ? std::clamp((feet.x - line.left) / wide, 0.f, 1.f) : 0;
  return feet.y < line.left_y + (line.right_y - line.left_y) * part;
}

// One is drawn right after the last place that he stands before and whose picture touches his.
int Town::depth(Point feet, Rect picture) const {
  // On a visible plot with things in it only those are compared, not the places around.
  for (const Plot& plot : plots_)
    if (!plot.things.empty() && plot.node->visible() && within(feet, plot.node->position(), side, side)) return depthIn(plot, feet, picture);
  size_t i = places_.size();
  const auto hidesBehind = [&](const Place& place) { return place.node->visible() && place.picture.meets(picture) && before(feet, place.line); };
  while (i > 0 && !hidesBehind(places_[i - 1])) --i;
  const float near = std::clamp(1 - feet.y / whole.h, 0.f, 1.f);  // the nearer one last
  // Between place i and the next: with i = 2 and feet at half height the result is 2000 + 600 +
  // 199 = 2799. It can't reach 3000, where the next place begins.
  return int(i) * room + front + int(near * float(room - front - 1));
}

int Town::depthIn(const Plot& plot, Point feet, Rect picture) {
  size_t i = plot.things.size();
  while (i > 0 && !(plot.things[i - 1].picture.meets(picture) && before(feet, plot.things[i - 1].line))) --i;
  const float near = std::clamp((plot.node->position().y - feet.y) / side, 0.f, 1.f);
  // As in depth(), on a smaller scale: i = 2 and half the depth of the plot give plot.z + 30 + 1 +
  // 6. At most i * gap + 13 is reached, one below the step of a seat.
  return plot.z + int(i) * gap + 1 + int(near * float(gap - 3));
}

bool Town::within(Point on_map, Point corner, float a, float b) {
  const Point from = on_map - corner;
  // Turns the distance from the back corner into lengths along the two walls: (100, -150) gives
  // 200 to the right and 100 to the left, inside a plot; (200, -50) gives -50 to the left,
  // outside.
  const float to_right = from.x / 2 - from.y, to_left = -from.x / 2 - from.y;
  return to_right >= 0 && to_right <= a && to_left >= 0 && to_left <= b;
}

// In one of the lobbies, or at the chief's.
bool Town::indoors(Point on_map) {
  return within(on_map, at(2947, 862), 758, 1256) || within(on_map, at(2985, 34), 690, 590) || within(on_map, at(2947, -1822), 758, 1690);
}

void Town::slotIn() {
  std::erase_if(walkers_, [this](const Walker& walker) { return !walker.node || walker.node.get()->parent() != this; });
  for (Walker& walker : walkers_) {
    Node& node = *walker.node.get();
    // seen isn't updated here, so small steps add up until they amount to 2 points.
    if (distance(node.position(), walker.seen) < 2) continue;
    walker.seen = node.position();
    if (const int z = depth(node.position(), node.box()); z != node.z()) node.setZ(z);
  }
}
