/*
 * Plays jointed figures: each draw works out which frame the clock has reached and lays out the
 * rig's parts in that pose. Time is kept as the frames gathered in at_ plus what has run since
 * began_, so nothing is counted per step; only a figure with a listener is polled, to tell it of
 * finished rounds. Figures of one name share a Data with build and picture, which draw() opens
 * late through openFigures() and dropFigures() lets go of.
 */
#include "stage/figure.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "stage/large.h"
#include "stage/rig.h"

namespace stage {

bool draw_figures = true;

// Pictures are opened when a figure is first drawn: one that is never seen costs nothing.
struct Figure::Data : Counted {
  Build build;
  std::string file;
  Frame skin;

  // The key is the file path, so the half and the full figure of one name stay apart. An unknown
  // name gives null and isn't remembered: the next request asks buildOf() again.
  static Ref<Data> of(std::string_view name, bool half) {
    const std::string file = (half ? "half/" : "figure/") + std::string(name) + ".png";
    if (const auto known = all.find(file); known != all.end()) return known->second;
    const Build build = buildOf(name, half);
    if (!build.rig) return {};
    auto made = make<Data>();
    made->build = build;
    made->file = file;
    return all[file] = made;
  }
  const Frame& thing(const std::string& name) {
    Frame& frame = things[name];
    if (!frame) frame = openTogether({"held/" + name + ".png"})[0];
    return frame;
  }
  static inline std::map<std::string, Ref<Data>, std::less<>> all;
  static inline std::map<std::string, Frame, std::less<>> things;  // what they hold
  static inline std::vector<std::string> waiting;                  // on the stage, and not drawn yet
};

Figure::Figure() {
  setAnchor({0.5f, 0});
  reachChanged();
}
Figure::~Figure() {
  if (watching_) cancel(watching_);
}

Figure::Figure(std::string_view name, bool half) : Figure() {
  name_ = name;
  half_ = half;
  data_ = Data::of(name, half);
  if (!data_) {
    missing(half ? "half figure" : "figure", name);
    setSize({44, 72});
    return;
  }
  const Rect box = data_->build.rig->box;
  setSize(Size{box.w, box.h} * (data_->build.size * data_->build.rig->fine));
  play(0);
}

bool Figure::play(std::string_view movement, bool loop) {
  if (!data_) return false;
  const int index = data_->build.rig->find(movement);
  if (index < 0) missing("movement", name_ + "/" + std::string(movement));
  return index >= 0 && play(index, loop);
}

bool Figure::play(int movement, bool loop) {
  if (!data_) return false;
  const auto& list = data_->build.rig->movements;
  if (movement < 0 || size_t(movement) >= list.size()) {
    missing("movement", name_ + "/" + std::to_string(movement));
    return false;
  }
  index_ = movement;
  loop_ = loop;
  movement_ = list[size_t(movement)].name;
  at_ = 0;
  began_ = now();
  rounds_ = 0;
  // Told last, when all state is set, so that the listener may call play() itself.
  tell(started);
  return true;
}

std::vector<std::string> Figure::movements() const {
  std::vector<std::string> names;
  if (data_)
    for (const auto& movement : data_->build.rig->movements) names.push_back(movement.name);
  return names;
}

float Figure::seconds() const { return data_ ? data_->build.rig->movements[size_t(index_)].frames / 60 : 0; }

// With at_ 30 and began_ half a second ago, speed 2 gives 30 + 0.5 * 60 * 2 = 90. The count isn't
// wrapped at the movement's end: tick() gets the rounds from it, within() the frame to show.
double Figure::frame() const { return at_ + (paused_ || !onStage() ? 0 : (now() - began_) * 60 * double(speed_)); }
// Without this, a new speed or a pause would also count for the time already passed since began_.
void Figure::keepTime() {
  at_ = frame();
  began_ = now();
}
void Figure::setSpeed(float speed) {
  keepTime();
  speed_ = std::max(0.f, speed);
}
void Figure::pause(bool on) {
  keepTime();
  paused_ = on;
}

void Figure::skip(float seconds) { at_ += double(seconds) * 60; }

// The stage has just taken it in, or is about to let it go: time stands still outside.
void Figure::attached() {
  began_ = now();
  if (data_ && !data_->skin && !half_) Data::waiting.push_back(name_);
  watch();
}
void Figure::detached() {
  if (!paused_) at_ += (now() - began_) * 60 * double(speed_);
  watch();
}

void Figure::onEvent(std::function<void(Figure&, Event)> listener) {
  event_ = std::move(listener);
  // Rounds that ended before the listener came aren't told to it: 130 frames into a movement of
  // 60, it begins at 2.
  if (data_) rounds_ = int(frame() / double(seconds() * 60));
  watch();
}
void Figure::watch() {
  const bool wanted = event_ && data_ && onStage();
  if (wanted && !watching_) watching_ = poll([this] { tick(); });
  if (!wanted && watching_) cancel(std::exchange(watching_, 0));
}
void Figure::tell(Event event) {
  if (const auto listener = event_) guarded("figure", listener, *this, event);
}
void Figure::tick() {
  // The listener may drop the last reference to this figure; this one holds it until the end.
  const Ref<Node> keep(this);
  const int rounds = int(frame() / double(seconds() * 60));
  if (rounds <= rounds_) return;
  // Several rounds passed within one step make one event. Without a loop only the step away from 0
  // counts, so `completed` comes at most once for each play().
  const bool first = std::exchange(rounds_, rounds) == 0;
  if (loop_)
    tell(looped);
  else if (first)
    tell(completed);
}

// From the rig's units, y down, to own points.
Matrix Figure::toOwn() const {
  const Rig& rig = *data_->build.rig;
  const float k = data_->build.size * rig.fine;
  // Turns y over and puts the rig's x = 0 at half the width. A rig point at y = -box.y lands on
  // own y 0: with k 0.5 and box.y -10, y 10 gives -5 + 5. Mirroring turns x alone.
  return {{rig.movements[size_t(index_)].mirrored ? -k : k, 0}, {0, -k}, {size().w / 2, -rig.box.y * k}};
}

namespace {
// Always before the last frame: a moment before it, rounded, would be beyond all keys.
float within(double frame, float frames, bool loop) { return std::min(float(loop ? std::fmod(frame, double(frames)) : frame), frames - 0.01f); }
}  // namespace

// Takes the same pose as draw(), so what is hung on a joint goes with the picture. An unknown part
// gives the centre.
Point Figure::joint(std::string_view part) const {
  if (!data_) return centre();
  const Rig& rig = *data_->build.rig;
  const auto& movement = rig.movements[size_t(index_)];
  const auto& parts = rig.views[size_t(movement.view)];
  Rig::Pose pose;
  rig.pose(movement, within(frame(), movement.frames, loop_), pose);
  for (size_t i = 0; i < parts.size(); ++i)
    if (parts[i].name == part) return toOwn()(pose[i].at);
  return centre();
}

void Figure::draw(Canvas& canvas) {
  if (!draw_figures) return;
  if (!data_) {
    if (!name_.empty()) canvas.quad(*white().sheet, placed(), {0, 0, size().w, size().h}, white().uv, {1, 0, 0.8f, shade().a});
    return;
  }
  if (!data_->skin && !half_) openFigures(std::exchange(Data::waiting, {}));  // with all who have come with it: a list of staff is a crowd
  // openFigures() fills the Data that the map knows. After dropFigures(true) this figure may still
  // have an older one, which then gets its picture here. Half figures never wait in the list and
  // are opened one by one.
  if (!data_->skin) data_->skin = half_ ? picture(data_->file) : openTogether({data_->file})[0];
  const Rig& rig = *data_->build.rig;
  const auto& movement = rig.movements[size_t(index_)];
  const auto& parts = rig.views[size_t(movement.view)];
  Rig::Pose pose;
  rig.pose(movement, within(frame(), movement.frames, loop_), pose);
  const Matrix own = placed() * toOwn();
  for (const int i : movement.order) {
    const Rig::Part& part = parts[size_t(i)];
    const Frame& from = part.held ? data_->thing(movement.holds) : data_->skin;
    // A part's uv is a share of its picture, which is itself a piece of a sheet: x 0.2 in a
    // picture at 0.5 with width 0.25 becomes 0.55.
    const Rect uv{from.uv.x + part.uv.x * from.uv.w, from.uv.y + part.uv.y * from.uv.h, part.uv.w * from.uv.w, part.uv.h * from.uv.h};
    canvas.quad(*from.sheet, own * pose[size_t(i)].matrix(), part.box, uv, shade());
  }
}

// Arms, hats and jumps reach beyond the box.
Rect Figure::reach() const { return {-size().w, -size().h * 0.3f, size().w * 3, size().h * 1.8f}; }

Ref<Node> Figure::clone() const {
  auto made = make<Figure>(name_, half_);
  copyTo(*made);
  made->speed_ = speed_;
  if (index_ >= 0) made->play(index_, loop_);
  return made;
}

// ---- Pictures one after another ----

Action frames(std::string_view prefix, int count, float seconds) {
  // The pictures are looked up in the first call and kept in the action. With 4 of them, part 0.6
  // shows number 2; part 1 would give 4 and is held at 3.
  return tween(seconds, [prefix = std::string(prefix), count = std::max(1, count), pictures = std::vector<Frame>()](Node& node, float part) mutable {
    auto* sprite = dynamic_cast<Sprite*>(&node);
    if (!sprite) return;
    for (int i = int(pictures.size()); i < count; ++i) pictures.push_back(picture("#" + prefix + "_" + std::to_string(i)));
    const Frame& next = pictures[size_t(std::clamp(int(part * float(count)), 0, count - 1))];
    if (next.uv != sprite->frame().uv || !(next.sheet == sprite->frame().sheet)) sprite->setFrame(next);
  });
}

bool hasFigure(std::string_view name) { return bool(buildOf(name, false).rig); }
// Skins come first in `files`, then held things in the order of the set, and the results are read
// back by the same places: with 3 figures and 2 things, the things are at 3 and 4. A name given
// twice is opened once.
void openFigures(const std::vector<std::string>& names) {
  std::vector<std::string> files;
  std::vector<Ref<Figure::Data>> wanted;
  for (const auto& name : names)
    if (const auto data = Figure::Data::of(name, false); data && !data->skin && std::find(files.begin(), files.end(), data->file) == files.end()) {
      files.push_back(data->file);
      wanted.push_back(data);
    }
  std::set<std::string> things;  // that they will hold
  for (const auto& data : wanted)
    for (const auto& movement : data->build.rig->movements)
      if (!movement.holds.empty() && !Figure::Data::things[movement.holds]) things.insert(movement.holds);
  for (const auto& thing : things) files.push_back("held/" + thing + ".png");
  const auto opened = openTogether(files);
  for (size_t i = 0; i < wanted.size(); ++i) wanted[i]->skin = opened[i];
  for (size_t i = wanted.size(); const auto& thing : things) Figure::Data::things[thing] = opened[i++];
}
void dropFigures(bool used) {
  std::vector<std::pair<std::string, Weak<Figure::Data>>> all;
  for (const auto& [file, data] : Figure::Data::all) all.emplace_back(file, Weak<Figure::Data>(data.get()));
  auto things = std::exchange(Figure::Data::things, {});
  // The map must let go before lock() is asked, or its own references would keep every Data alive.
  // What can still be locked then belongs to a living figure, and goes back unless `used` is set.
  Figure::Data::all.clear();
  beginPage();
  if (used) return;
  for (const auto& [file, data] : all)
    if (auto still = data.lock()) Figure::Data::all[file] = still;
  // What those who go on hold lies beside them.
  std::erase_if(things, [](const auto& thing) {
    // A held picture stays if it shares a sheet with a kept skin; thing() opens the others again
    // when they are needed.
    return std::ranges::none_of(Figure::Data::all, [&](const auto& one) { return one.second->skin.sheet == thing.second.sheet; });
  });
  Figure::Data::things = std::move(things);
}

}  // namespace stage
