/*
 * Changes nodes over time, along keys read from a spec. `readTracks` stores the tracks as data of
 * the holder, `playTrack` runs one as a tagged step, and on each run the step sets the nodes it
 * found to the values for the time passed. The step owns the list of starting places and the
 * holder's data only points to it weakly, so a replay and `placeTracked` reach it while the track
 * plays. A track must be read before it is played.
 */
#include "stage/track.h"

#include <map>

#include "stage/spec.h"

namespace stage {

namespace {

enum What : uint8_t { at, by, scale, turn, opacity, shown };
// The ease shapes the way from the key before to this one; that of the first key has no effect.
struct Key {
  float time;
  Point value;
  Ease ease;
};
// Holds at least one key, in order of time, equal times allowed; `valueAt` relies on it.
struct Line {
  std::string path;
  What what;
  std::vector<Key> keys;
};
struct Track {
  std::vector<Line> lines;
  float seconds = 0;
  bool loop = false;
};
struct Moved {
  Weak<Node> node;
  Point from;
};
struct Kept {
  std::shared_ptr<const Track> track;
  std::weak_ptr<std::vector<Moved>> moved;  // while it plays: begun anew, it begins from the same places
};
using Tracks = std::map<std::string, Kept, std::less<>>;

// Above all tags that people choose by hand.
int tagOf(std::string_view name) { return int(0x60000000u | (std::hash<std::string_view>{}(name)&0xffffff)); }

// It looks for a key later than `time`, not equal to it, so the span it divides by is above zero,
// and two keys at one time make a jump. Outside the keys the nearest one holds. With 10 at 0 s and
// 30 at 2 s, an ease that returns its argument gives 15 at 0.5 s.
Point valueAt(const Line& line, float time) {
  const auto next = std::find_if(line.keys.begin(), line.keys.end(), [=](const Key& k) { return k.time > time; });
  if (next == line.keys.begin()) return next->value;
  const Key& before = *std::prev(next);
  if (next == line.keys.end() || line.what == shown) return before.value;
  return before.value + (next->value - before.value) * next->ease((time - before.time) / (next->time - before.time));
}

class Playing final : public Step {
 public:
  // The lower bound keeps the division by `speed_` defined; a speed of zero or less creeps
  // forward.
  Playing(const Kept& kept, Callback done, float speed) : track_(kept.track), moved_(kept.moved), done_(std::move(done)), speed_(std::max(0.001f, speed)) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Playing>(*this); }
  void start(Node& holder) override {
    passed_ = 0;
    moved_->resize(track_->lines.size());
    // Entry i belongs to line i of the track. A node that is already in its entry keeps its old
    // start, which is what a replay midway needs.
    for (size_t i = 0; i < moved_->size(); ++i) {
      const auto node = holder.find(track_->lines[i].path);
      if (!node)
        missing("node of a track", track_->lines[i].path);
      else if (Moved& moved = (*moved_)[i]; !(node == moved.node.get()))
        moved = {Weak<Node>(node), node->position()};
    }
  }
  float run(Node&, float seconds) override {
    passed_ += seconds * speed_;
    const float length = track_->seconds, left = passed_ - length;
    // In a loop of 2 s, 2.5 s become 0.5 s. One without length stays at 0, as `fmod` by zero gives
    // no number.
    if (track_->loop && left >= 0) passed_ = length > 0 ? std::fmod(passed_, length) : 0;
    for (size_t i = 0; i < moved_->size(); ++i)
      if (const auto node = (*moved_)[i].node.lock()) apply(*node, track_->lines[i], valueAt(track_->lines[i], passed_), (*moved_)[i].from);
    if (track_->loop || left < 0) return -1;
    // Emptied before the callback, so that playing the track again from there measures from where
    // the nodes stand now.
    moved_->clear();
    if (done_) guarded("track", Callback(done_));
    // The unused time, outside the track's own speed: 1.2 s passed of 1 s at double speed leave
    // 0.1 s.
    return left / speed_;
  }

 private:
  static void apply(Node& node, const Line& line, Point value, Point from) {
    switch (line.what) {
      case at: return node.setPosition(value);
      // Counted from the start, not from the present position, or the offsets would add up from
      // run to run.
      case by: return node.setPosition(from + value);
      case scale: return node.setScale(value);
      case turn: return node.setRotation(value.x);
      case opacity: return node.setOpacity(value.x);
      case shown: return node.setVisible(value.x > 0);
    }
  }
  std::shared_ptr<const Track> track_;
  std::shared_ptr<std::vector<Moved>> moved_;
  Callback done_;
  float speed_, passed_ = 0;
};

}  // namespace

void readTracks(Node& holder, const Spec& tracks) {
  static const std::map<std::string, What> known{{"at", at}, {"by", by}, {"scale", scale}, {"turn", turn}, {"opacity", opacity}, {"show", shown}};
  std::vector<std::string> begin;
  for (const auto& [name, lines] : tracks.items()) {
    if (!lines.is_object()) continue;
    auto track = std::make_shared<Track>();
    track->loop = spec::flag(lines, "loop", false);
    if (spec::flag(lines, "start", false)) begin.push_back(name);
    for (const auto& [path, changes] : lines.items())
      if (changes.is_object())
        for (const auto& [what, keys] : changes.items()) {
          const auto kind = known.find(what);
          if (kind == known.end() || !keys.is_array()) {
            log("track " + name + ": there is no \"" + what + "\" to change");
            continue;
          }
          const auto around = path.find('/') == path.npos ? Ref<Node>(&holder) : holder.find(path.substr(0, path.rfind('/')));
          Line line{path, kind->second, {}};
          for (const Spec& key : keys) {
            if (!key.is_array() || key.size() < 2) continue;
            const Point value = key[1].is_boolean() ? Point{float(key[1].get<bool>()), 0} : spec::pair(key[1], around ? around->size() : Size{});
            // Times never go back: 0, 2, 1 become 0, 2, 2.
            const float time = std::max(spec::length(key[0], 0), line.keys.empty() ? 0.f : line.keys.back().time);
            line.keys.push_back({time, value, key.size() > 2 && key[2].is_string() ? spec::ease(key[2].get<std::string>()) : Ease{}});
            track->seconds = std::max(track->seconds, time);
          }
          if (!line.keys.empty()) track->lines.push_back(std::move(line));
        }
    // A step that plays the old track shares its ownership and goes on with it.
    holder.data<Tracks>()[name].track = std::move(track);
  }
  for (const auto& name : begin) playTrack(holder, name);
}

bool playTrack(Node& holder, std::string_view name, Callback done, float speed) {
  Tracks* tracks = holder.hasData<Tracks>();
  const auto found = tracks ? tracks->find(name) : Tracks::iterator();
  if (!tracks || found == tracks->end()) {
    missing("track", name);
    return false;
  }
  Kept& kept = found->second;
  const auto moved = holder.running(tagOf(name)) ? kept.moved.lock() : std::make_shared<std::vector<Moved>>();  // a clone has its own
  kept.moved = moved;
  // Only now, since `moved` must hold the list before the old step lets go of it.
  stopTrack(holder, name);
  holder.run(Action(std::make_unique<Playing>(kept, std::move(done), speed)).tagged(tagOf(name)));
  return true;
}

void stopTrack(Node& holder, std::string_view name) { holder.stop(tagOf(name)); }

// Lets `place` see the nodes without their offsets, then takes the new positions as starts. With a
// start of 100 and an offset of 20, a node moved to 140 goes on at 160. `place` must not stop or
// replay these tracks, as `moving` points into their lists.
void placeTracked(Node& holder, const Callback& place) {
  std::vector<std::pair<Ref<Node>, Point*>> moving;
  if (Tracks* tracks = holder.hasData<Tracks>())
    for (const auto& [name, kept] : *tracks)
      if (const auto moved = holder.running(tagOf(name)) ? kept.moved.lock() : nullptr)
        for (size_t i = 0; i < moved->size(); ++i)
          if (const auto node = (*moved)[i].node.lock(); node && kept.track->lines[i].what == by) moving.emplace_back(node, &(*moved)[i].from);
  for (const auto& [node, from] : moving) node->setPosition(*from);
  place();
  for (const auto& [node, from] : moving) *from = node->position();
}

}  // namespace stage
