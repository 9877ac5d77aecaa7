/*
 * Turns figures.json into rigs and works out where each part of a figure stands at a given frame.
 * readRigs starts the parsing on another thread, and the first buildOf fetches the result through
 * open, which keeps it in `book` for later calls. pose then mixes the keys of each part and hangs
 * it on its parent, going through the parts in the order in which parse stored them. dropRigs
 * forgets both the book and a parse under way, after which the next request reads anew.
 */
#include "stage/rig.h"

#include <cmath>
#include <future>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <sstream>

#include "stage/files.h"
#include "stage/loop.h"

namespace stage {

namespace {

using nlohmann::ordered_json;  // movements are also known by their place in the list

constexpr std::array<float, 5> rest{0, 0, 0, 1, 1};

// The keys form a loop of `frames`. With keys at 0 and 20 of 28 frames, frame 22 lies between the
// last and the first: way is -20 + 28 = 8, gone is 2, t is 0.25 and soft about 0.16, so that
// movement starts and ends gently. A single key is both a and b, and way becomes `frames`, never
// zero.
std::array<float, 5> value(const std::vector<Rig::Key>& track, float frame, float frames) {
  if (track.empty()) return rest;
  size_t next = 0;
  while (next < track.size() && track[next].frame <= frame) ++next;
  const Rig::Key &a = track[next ? next - 1 : track.size() - 1], &b = track[next < track.size() ? next : 0];
  float way = b.frame - a.frame, gone = frame - a.frame;  // the last key leads back to the first
  if (way <= 0) way += frames;
  if (gone < 0) gone += frames;
  const float t = gone / way, soft = t * t * (3 - 2 * t);
  std::array<float, 5> mixed;
  for (size_t i = 0; i < 5; ++i) mixed[i] = a.value[i] + (b.value[i] - a.value[i]) * soft;
  return mixed;
}

// While parse is still filling the list it holds just the earlier parts, so a part that hangs on a
// later one throws here. pose relies on that order.
int indexOf(const std::vector<Rig::Part>& parts, const std::string& name) {
  for (size_t i = 0; i < parts.size(); ++i)
    if (parts[i].name == name) return int(i);
  throw std::runtime_error("no part " + name);
}

Ref<const Rig> parse(const ordered_json& json) {
  auto rig = make<Rig>();
  const float px = json.at("px"), w = json.at("sheet").at(0), h = json.at("sheet").at(1);
  if (!(px > 0 && w > 0 && h > 0)) throw std::runtime_error("a sheet without a size");
  const auto& box = json.at("box");
  rig->fine = px / 2;
  rig->box = {box.at(0), box.at(1), box.at(2), box.at(3)};
  std::vector<std::string> views;
  for (const auto& [view, list] : json.at("parts").items()) {
    views.push_back(view);
    auto& parts = rig->views.emplace_back();
    for (const auto& [name, part] : list.items()) {
      const std::string on = part.at("on");
      const float x = part.at("cut").at(0), y = part.at("cut").at(1), cw = part.at("cut").at(2), ch = part.at("cut").at(3);
      const bool held = name == "held";
      const float sheet_w = held ? 2 * cw : w, sheet_h = held ? ch : h;  // a thing's front and back lie side by side
      // The texture's rectangle starts at the lower edge of the cut and has a negative height: y
      // 20 and ch 30 on a sheet 100 high give 0.5 and -0.3.
      parts.push_back({name,
                       on.empty() ? -1 : indexOf(parts, on),
                       {part.at("at").at(0), part.at("at").at(1)},
                       {-part.at("pivot").at(0).get<float>() / px, -part.at("pivot").at(1).get<float>() / px, cw / px, ch / px},
                       {x / sheet_w, (y + ch) / sheet_h, cw / sheet_w, -ch / sheet_h},
                       held});
    }
    // A Pose is an array of this fixed size, and pose writes to it without checking.
    if (parts.size() > Rig::most_parts) throw std::runtime_error("too many parts");
  }
  for (const auto& [name, move] : json.at("movements").items()) {
    const auto source = move.find("mirrors");
    // A mirrored movement takes everything but its name from its source. One step is followed, no
    // chain.
    const ordered_json& played = source == move.end() ? move : json.at("movements").at(source->get<std::string>());
    Rig::Movement made{.name = name, .holds = played.value("holds", ""), .frames = played.at("frames"), .mirrored = source != move.end()};
    // value() divides by a span that may be made up of this length.
    if (!(made.frames > 0)) throw std::runtime_error("a movement without a length: " + name);
    // An unknown view gives the index one past the end, and at() on the next line throws for it.
    made.view = int(std::find(views.begin(), views.end(), played.at("view").get<std::string>()) - views.begin());
    const auto& parts = rig->views.at(size_t(made.view));
    std::istringstream order(played.at("order").get<std::string>());
    for (std::string part; order >> part;) made.order.push_back(indexOf(parts, part));
    // One track for each part, in the same order, as pose uses one index for both. A part without
    // keys gets an empty track, which means rest.
    for (const auto& part : parts) {
      auto& track = made.tracks.emplace_back();
      if (const auto keys = played.find(part.name); keys != played.end())
        for (const auto& key : *keys) {
          // A key may stop early: [4, 10] is x = 10 at frame 4, and the others stay at rest. More
          // than five values throw.
          track.push_back({key.at(0), rest});
          for (size_t i = 1; i < key.size(); ++i) track.back().value.at(i - 1) = key[i];
        }
    }
    rig->movements.push_back(std::move(made));
  }
  if (rig->movements.empty()) throw std::runtime_error("a rig without movements");
  return rig;
}

struct Book {
  std::map<std::string, std::pair<std::string, float>, std::less<>> figures;
  std::map<std::string, Ref<const Rig>, std::less<>> rigs;
  std::string damage;
};
std::optional<Book> book;
std::future<Book> ahead;

// Errors end up in `damage` instead of leaving the thread. Figures are read after all rigs, so a
// damaged rig leaves no figures at all.
Book parseBook(const std::string& text) {
  Book made;
  try {
    const auto json = ordered_json::parse(text);
    for (const auto& [name, rig] : json.at("rigs").items()) made.rigs[name] = parse(rig);
    for (const auto& [name, figure] : json.at("figures").items()) made.figures[name] = {figure.at("rig"), figure.at("size")};
  } catch (const std::exception& error) {
    made.damage = error.what();
  }
  return made;
}

const Book& open() {
  if (book) return *book;
  readRigs();
  // get() waits for the thread and can be called once for each parse; from here on `book` answers.
  book = ahead.get();
  if (!book->damage.empty()) log("figures.json is damaged: " + book->damage);
  return *book;
}

}  // namespace

void Rig::pose(const Movement& movement, float frame, Pose& out) const {
  constexpr Joint ground{{0, 0}, 0, 1, 1, 0, 1};
  const auto& parts = views[size_t(movement.view)];
  for (size_t i = 0; i < parts.size(); ++i) {
    const Part& part = parts[i];
    const Joint& up = part.on < 0 ? ground : out[size_t(part.on)];
    const auto [x, y, turn, width, height] = value(movement.tracks[i], frame, movement.frames);
    Joint& joint = out[i];
    // The parent's matrix moves the joint, but its width and height are not handed on; its turn
    // is. x and y are added afterwards, so they do not turn with the parent.
    joint = {up.matrix()(part.at) + Point{x, y}, up.turn + turn, width, height, up.sin, up.cos};
    // Without a turn of its own the part has the parent's angle, whose sine and cosine are already
    // in place.
    if (turn == 0) continue;
    const float angle = joint.turn * 3.14159265f / 180;
    joint.sin = std::sin(angle);
    joint.cos = std::cos(angle);
  }
}

int Rig::find(std::string_view movement) const {
  for (size_t i = 0; i < movements.size(); ++i)
    if (movements[i].name == movement) return int(i);
  return -1;
}

// The half build exists just for figures on the rig "person"; it takes the rig "half" and size 1
// instead of the figure's own.
Build buildOf(std::string_view figure, bool half) {
  const auto& all = open();
  const auto found = all.figures.find(figure);
  if (found == all.figures.end() || (half && found->second.first != "person")) return {{}, 1};
  const auto rig = all.rigs.find(half ? "half" : found->second.first);
  return rig == all.rigs.end() ? Build{{}, 1} : Build{rig->second, half ? 1 : found->second.second};
}

void readRigs() {
  // The file is read on the calling thread, before the other one starts; only the parsing runs
  // beside it.
  if (!book && !ahead.valid()) ahead = std::async(std::launch::async, parseBook, readFile("figures.json").value_or(""));
}
void dropRigs() {
  book = {};
  // Letting go of a future from std::async waits until its thread has ended.
  ahead = {};
}

}  // namespace stage
