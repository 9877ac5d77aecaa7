/*
 * Changes nodes over time and calls back at set moments. The functions at the end of the chain
 * part build trees of steps inside an Action; Node::start puts such a tree, as a Sequence, into
 * one list shared by all nodes, and stepActions walks that list with the seconds of a frame. A
 * step answers with the time it didn't need, or below 0 while it goes on, and the next step gets
 * that rest. Callbacks may end actions or begin some meanwhile, so ended entries keep their place
 * until the round is over, and flags tell the running steps to stop.
 */
#include "stage/action.h"

#include <algorithm>
#include <cmath>

#include "stage/census.h"
#include "stage/node.h"

namespace stage {

// Takes the share of time gone by, 0 to 1, and gives the share of the way. Results may leave that
// range between the ends: backIn at 0.3 gives 0.09 * (0.81 - 1.70), about -0.08, and backOut is
// its mirror image. Whoever uses the result must bear values below 0 and above 1.
float Ease::operator()(float t) const {
  const float pi = 3.14159265f;
  switch (kind) {
    case linear: return t;
    case in: return std::pow(t, rate);
    case out: return std::pow(t, 1 / rate);
    case inOut: return t < 0.5f ? 0.5f * std::pow(2 * t, rate) : 1 - 0.5f * std::pow(2 - 2 * t, rate);
    case backIn: return t * t * (2.70158f * t - 1.70158f);
    case backOut: return 1 + (t - 1) * (t - 1) * (2.70158f * (t - 1) + 1.70158f);
    case sineIn: return 1 - std::cos(t * pi / 2);
    case sineOut: return std::sin(t * pi / 2);
    case sineInOut: return 0.5f - 0.5f * std::cos(t * pi);
    // The ends are set by hand because the formula misses 1: at t = 1 it gives 1 + 0.5 / 1024.
    case elasticOut: return t <= 0 || t >= 1 ? std::clamp(t, 0.f, 1.f) : std::pow(2.f, -10 * t) * std::sin((t - 0.075f) * 2 * pi / 0.3f) + 1;
    // Four arcs of one parabola, each with t shifted to its own lowest point. At 0.5 the second
    // applies: t becomes about -0.045, and the result is 0.0156 + 0.75 = 0.7656.
    case bounceOut: {
      if (t < 1 / 2.75f) return 7.5625f * t * t;
      if (t < 2 / 2.75f) {
        t -= 1.5f / 2.75f;
        return 7.5625f * t * t + 0.75f;
      }
      if (t < 2.5f / 2.75f) {
        t -= 2.25f / 2.75f;
        return 7.5625f * t * t + 0.9375f;
      }
      t -= 2.625f / 2.75f;
      return 7.5625f * t * t + 0.984375f;
    }
  }
  return t;
}

namespace {

using Steps = std::vector<std::unique_ptr<Step>>;

bool ended = false;  // somebody has ended the action whose turn it is: no further step of it runs

Steps copies(const Steps& steps) {
  Steps made;
  for (const auto& step : steps) made.push_back(step->clone());
  return made;
}

// Lasts some seconds. `at` of its kind hears how far it is, eased, from 0 to 1.
template <class Kind>
class Timed : public Step {
 public:
  // With 0 seconds or fewer, end_ is just below 0, so the first run goes straight to the end and
  // the infinite pace_ is never used. The three fields are set in the order they are declared, and
  // the later two need seconds_.
  explicit Timed(float seconds) : seconds_(std::max(0.f, seconds)), end_(seconds_ - 1e-5f), pace_(1 / seconds_) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Kind>(kind()); }
  // A repeated sequence starts the same object again, so time and starting values have to be set
  // anew here. A clone copies them as well, which does no harm for the same reason.
  void start(Node& node) override {
    passed_ = 0;
    kind().begin(node);
  }
  float run(Node& node, float seconds) override {
    passed_ += seconds;
    if (passed_ < end_) {
      const float part = passed_ * pace_;
      kind().at(node, ease_.kind == Ease::linear ? part : ease_(part));
      return -1;
    }
    kind().at(node, ease_(1));
    // A step of 0.3 s that stood at 0.25 and gets 0.1 hands on 0.05. Because it may end up to
    // 0.00001 s early, the difference can be slightly negative, which the caller would read as
    // "goes on"; hence the max.
    return std::max(0.f, passed_ - seconds_);
  }
  void ease(Ease ease) override { ease_ = ease; }
  // Not virtual: run() and start() call these through kind(), so a Kind's own version hides them
  // and Wait makes do with the empty ones. A version with another name or unfit parameters is
  // passed over silently.
  void begin(Node&) {}
  void at(Node&, float) {}

 private:
  Kind& kind() { return static_cast<Kind&>(*this); }
  const Kind& kind() const { return static_cast<const Kind&>(*this); }
  float seconds_, end_, pace_, passed_ = 0;  // ten tenths make a whole, so it ends a little early
  Ease ease_;
};

class Wait final : public Timed<Wait> {
 public:
  using Timed::Timed;
};

// To a place, or by a way or an angle: the differences are added, so two at once add up.
template <class V, V (*Read)(Node&), void (*Write)(Node&, V)>
class Change final : public Timed<Change<V, Read, Write>> {
 public:
  Change(V value, bool by, float seconds) : Change::Timed(seconds), value_(value), by_(by) {}
  void begin(Node& node) { from_ = done_ = by_ ? V{} : Read(node); }
  // Takes back its own last share and adds the new one, leaving what others did. Going from 10 to
  // 50, half way next is 30; if another action has pushed the node from 10 to 15, it lands on 15 -
  // 10 + 30 = 35. At part 1 the exact value is used, free of rounding.
  void at(Node& node, float part) {
    const V next = part == 1 ? value_ : from_ + (value_ - from_) * part;
    Write(node, Read(node) - done_ + next);
    done_ = next;
  }

 private:
  V value_, from_{}, done_{};
  bool by_;
};
Point place(Node& n) { return n.position(); }
void setPlace(Node& n, Point p) { n.setPosition(p); }
float turn(Node& n) { return n.rotation(); }
void setTurn(Node& n, float r) { n.setRotation(r); }
using Move = Change<Point, place, setPlace>;
using Turn = Change<float, turn, setTurn>;

// From what the node has now to an end. Of two at once the later one wins, so a bounce begun anew doesn't leave it too large.
template <class V, V (*Read)(Node&), void (*Write)(Node&, V)>
class Reach final : public Timed<Reach<V, Read, Write>> {
 public:
  Reach(V to, float seconds) : Reach::Timed(seconds), to_(to) {}
  void begin(Node& node) { from_ = Read(node); }
  void at(Node& node, float part) { Write(node, part == 1 ? to_ : from_ + (to_ - from_) * part); }

 private:
  V to_, from_{};
};
Point scale(Node& n) { return n.scale(); }
void setScale(Node& n, Point s) { n.setScale(s); }
float opacity(Node& n) { return n.opacity(); }
void setOpacity(Node& n, float o) { n.setOpacity(o); }
using ScaleTo = Reach<Point, scale, setScale>;
using TurnTo = Reach<float, turn, setTurn>;
using Fade = Reach<float, opacity, setOpacity>;

class Tint final : public Timed<Tint> {
 public:
  Tint(Color to, float seconds) : Timed(seconds), to_(to) {}
  void begin(Node& node) { from_ = node.color(); }
  void at(Node& node, float part) {
    // Eased parts can lie outside 0 to 1, so the sum is clamped before it is cut to a byte. The
    // 0.5 rounds: from 0 to 255 at half way gives 127.5 + 0.5 = 128.
    const auto mix = [=](uint8_t a, uint8_t b) { return uint8_t(std::clamp(a + (b - a) * part + 0.5f, 0.f, 255.f)); };
    node.setColor({mix(from_.r, to_.r), mix(from_.g, to_.g), mix(from_.b, to_.b), mix(from_.a, to_.a)});
  }

 private:
  Color to_, from_;
};

class Number final : public Timed<Number> {
 public:
  using Read = std::function<float(Node&)>;
  using Write = std::function<void(Node&, float)>;
  Number(float to, float seconds, Read read, Write write) : Timed(seconds), to_(to), read_(std::move(read)), write_(std::move(write)) {}
  void begin(Node& node) {
    guarded("number", [&] { from_ = read_(node); });
  }
  void at(Node& node, float part) { guarded("number", write_, node, part == 1 ? to_ : from_ + (to_ - from_) * part); }

 private:
  float to_, from_ = 0;
  Read read_;
  Write write_;
};

// A way through space; as with moves, only differences are added.
class Way final : public Timed<Way> {
 public:
  using Where = std::function<Point(float part)>;
  Way(Where where, float seconds, bool absolute) : Timed(seconds), where_(std::move(where)), absolute_(absolute) {}
  void begin(Node& node) { start_ = done_ = absolute_ ? node.position() : Point{}; }
  // The start weighs (1 - part) cubed, just the term cubic() leaves out, so the whole is a Bézier
  // curve from the node's place. For x from 10 by 20 and 30 to 40, half way is 23.75 + 10 * 0.125
  // = 25.
  void at(Node& node, float part) {
    // An absolute way is drawn for a start at 0, 0 of its first point: the start is blended in, so there is no jump.
    const Point next = absolute_ ? where_(part) + start_ * ((1 - part) * (1 - part) * (1 - part)) : where_(part);
    node.setPosition(node.position() + (next - done_));
    done_ = next;
  }

 private:
  Where where_;
  Point start_, done_;
  bool absolute_;
};

class Tween final : public Timed<Tween> {
 public:
  using Call = std::function<void(Node&, float)>;
  // Clones share one callable through the pointer, so state kept inside it is common to all nodes
  // that run copies of the action.
  Tween(Call call, float seconds) : Timed(seconds), call_(std::make_shared<Call>(std::move(call))) {}
  void at(Node& node, float part) { guarded("tween", *call_, node, part); }

 private:
  std::shared_ptr<Call> call_;
};

class Do final : public Step {
 public:
  using Call = std::function<void(Node&)>;
  explicit Do(Call call) : call_(std::make_shared<Call>(std::move(call))) {}
  float run(Node& node, float seconds) override {
    // The local pointer keeps the callable alive until it returns, whatever becomes of this step
    // meanwhile. The step takes no time: all seconds are handed on.
    const auto call = call_;
    guarded("action", *call, node);
    return seconds;
  }
  std::unique_ptr<Step> clone() const override { return std::make_unique<Do>(*this); }

 private:
  std::shared_ptr<Call> call_;
};

// One after the other, for some rounds; below 0: for ever.
class Sequence final : public Step {
 public:
  explicit Sequence(Steps steps, int rounds = 1) : steps_(std::move(steps)), rounds_(rounds) {}
  int rounds() const { return rounds_; }
  void repeat(int rounds) { rounds_ = rounds; }
  void append(std::unique_ptr<Step> step) { steps_.push_back(std::move(step)); }
  // With 0 rounds nothing is begun, and run() gives all its time back. Otherwise there must be at
  // least one step, as begin() reads the first without a check.
  void start(Node& node) override {
    left_ = rounds_;
    if (left_ != 0) begin(node, 0);
  }
  float run(Node& node, float seconds) override {
    if (left_ == 0) return seconds;
    const float rest = now_->run(node, seconds);
    return rest < 0 ? -1 : goOn(node, rest, seconds);
  }
  void ease(Ease ease) override {
    for (auto& step : steps_) step->ease(ease);
  }
  std::unique_ptr<Step> clone() const override { return std::make_unique<Sequence>(copies(steps_), rounds_); }

  Step* now() const { return now_; }
  // With what the last step left over. `round` is what there was of this frame as the round began, or went on.
  float goOn(Node& node, float rest, float round) {
    while (rest >= 0 && !ended) {
      if (place_ + 1 < steps_.size()) {
        begin(node, place_ + 1);
      } else {
        if (left_ > 0 && --left_ == 0) return rest;
        begin(node, 0);
        // An endless round that used no time would spin here for ever. Its first step is already
        // begun again, so the next frame can run it. Counted rounds need no such stop: three
        // rounds of a call all happen in one frame.
        if (left_ < 0 && rest >= round) return -1;
        round = rest;
      }
      if (!node.onStage()) return -1;  // a callback has taken it off: the rest waits
      rest = now_->run(node, rest);
    }
    return -1;
  }

 private:
  void begin(Node& node, size_t step) {
    place_ = step;
    now_ = steps_[step].get();
    now_->start(node);
  }
  Steps steps_;
  Step* now_ = nullptr;
  size_t place_ = 0;
  int rounds_, left_ = 0;
};

class Together final : public Step {
 public:
  explicit Together(Steps steps) : steps_(std::move(steps)), over_(steps_.size()) {}
  void append(std::unique_ptr<Step> step) {
    steps_.push_back(std::move(step));
    over_.resize(steps_.size());
  }
  void start(Node& node) override {
    std::fill(over_.begin(), over_.end(), false);
    for (auto& step : steps_) step->start(node);
  }
  // Each step gets the whole frame, and those already over are skipped. When the last ones end
  // together with 0.08 and 0.03 left, 0.03 is handed on, as the longer one decides.
  float run(Node& node, float seconds) override {
    float left = seconds;
    bool on = false;
    for (size_t i = 0; i < steps_.size(); ++i) {
      if (over_[i]) continue;
      const float rest = steps_[i]->run(node, seconds);
      if (ended) return -1;
      over_[i] = rest >= 0;
      if (over_[i])
        left = std::min(left, rest);
      else
        on = true;
    }
    return on ? -1 : left;
  }
  void ease(Ease ease) override {
    for (auto& step : steps_) step->ease(ease);
  }
  std::unique_ptr<Step> clone() const override { return std::make_unique<Together>(copies(steps_)); }

 private:
  Steps steps_;
  std::vector<char> over_;
};

template <class T, class... A>
Action action(A&&... args) {
  return Action(std::make_unique<T>(std::forward<A>(args)...));
}

Steps one(std::unique_ptr<Step> step) {
  Steps made;
  made.push_back(std::move(step));
  return made;
}

// The step as a sequence that may still grow, or be repeated.
Sequence& sequence(std::unique_ptr<Step>& step) {
  const auto* there = dynamic_cast<Sequence*>(step.get());
  if (!there || there->rounds() != 1) step = std::make_unique<Sequence>(one(std::move(step)));
  return static_cast<Sequence&>(*step);
}

Point cubic(Point a, Point b, Point c, float t) {
  const float s = 1 - t;
  return a * (3 * s * s * t) + b * (3 * s * t * t) + c * (t * t * t);
}

}  // namespace

// The tag stays that of the action on the left; the tag of `next` is dropped. The same holds in
// with().
Action Action::then(Action next) && {
  sequence(step_).append(std::move(next.step_));
  return std::move(*this);
}
Action Action::with(Action other) && {
  if (!dynamic_cast<Together*>(step_.get())) step_ = std::make_unique<Together>(one(std::move(step_)));
  static_cast<Together&>(*step_).append(std::move(other.step_));
  return std::move(*this);
}
// A negative count becomes 0, as below 0 would mean for ever.
Action Action::times(int rounds) && {
  sequence(step_).repeat(std::max(0, rounds));
  return std::move(*this);
}
Action Action::forever() && {
  sequence(step_).repeat(-1);
  return std::move(*this);
}
// Goes down through nested steps and replaces an ease set earlier on a part of the chain; steps
// added afterwards keep their own.
Action Action::ease(Ease ease) && {
  step_->ease(ease);
  return std::move(*this);
}

Action moveBy(Point way, float seconds) { return action<Move>(way, true, seconds); }
Action moveTo(Point target, float seconds) { return action<Move>(target, false, seconds); }
Action scaleTo(Point scale, float seconds) { return action<ScaleTo>(scale, seconds); }
Action scaleTo(float scale, float seconds) { return scaleTo(Point{scale, scale}, seconds); }
Action rotateBy(float degrees, float seconds) { return action<Turn>(degrees, true, seconds); }
// Unlike rotateBy, this writes the angle itself, so beside another turn of the same node the later
// write wins instead of adding up.
Action rotateTo(float degrees, float seconds) { return action<TurnTo>(degrees, seconds); }
Action fadeTo(float opacity, float seconds) { return action<Fade>(opacity, seconds); }
Action tintTo(Color color, float seconds) { return action<Tint>(color, seconds); }
Action curveBy(Point first, Point second, Point end, float seconds) {
  return action<Way>([=](float t) { return cubic(first, second, end, t); }, seconds, false);
}
Action curveTo(Point first, Point second, Point end, float seconds) {
  return action<Way>([=](float t) { return cubic(first, second, end, t); }, seconds, true);
}
Action jumpBy(Point way, float height, int jumps, float seconds) {
  return action<Way>(
      [=](float t) {
        // hop is the share of the current jump. With 2 jumps, t = 0.25 gives hop 0.5 and 4 * 0.5 *
        // 0.5 = 1, the full height; t = 0.5 gives hop 0, back on the line.
        const float hop = std::fmod(t * float(jumps), 1.f);
        return way * t + Point{0, height * 4 * hop * (1 - hop)};
      },
      seconds, false);
}
Action numberTo(float to, float seconds, std::function<float(Node&)> read, std::function<void(Node&, float)> write) {
  return action<Number>(to, seconds, std::move(read), std::move(write));
}
Action tween(float seconds, std::function<void(Node&, float)> call) { return action<Tween>(std::move(call), seconds); }
Action wait(float seconds) { return action<Wait>(seconds); }
Action call(std::function<void()> what) {
  return action<Do>([what = std::move(what)](Node&) { what(); });
}
Action show() {
  return action<Do>([](Node& node) { node.setVisible(true); });
}
Action hide() {
  return action<Do>([](Node& node) { node.setVisible(false); });
}
Action removeSelf() {
  return action<Do>([](Node& node) { node.remove(); });
}

// ---- Whose turn it is ----

struct Node::Running {
  Node* node;  // null: it is over, and its place is swept after the round
  Step* now;   // which of its steps it is at; null: it has not begun
  // Null while stepActions() has taken it out to go from one step to the next; Node::end() relies
  // on that.
  std::unique_ptr<Sequence> steps;
  int id, tag;
  bool timer;
};

// Of all nodes, side by side: a round reads them in one go. The list stays to the end, as some nodes do.
std::vector<Node::Running>& Node::all() {
  static auto& list = *new std::vector<Running>();
  return list;
}

Node::Node() = default;

Node::~Node() {
  for (auto& child : children_) {
    child->parent_ = nullptr;
    if (on_stage_) guarded("exit", [&] { child->setOnStage(false); });
  }
  // The list holds bare pointers to nodes, so no entry may outlive this one. It comes last to
  // catch also what the exits of the children began here.
  end([](const Running&) { return true; });
}

static size_t living = 0;  // actions that haven't ended, after the last step

int Node::start(std::unique_ptr<Step> step, int tag, bool timer) {
  static int last = 0;
  // The list holds sequences only, so that stepActions() can call goOn() on each. Nothing runs
  // yet: now is null until the next round begins the action.
  if (!dynamic_cast<Sequence*>(step.get())) step = std::make_unique<Sequence>(one(std::move(step)));
  all().push_back({this, nullptr, std::unique_ptr<Sequence>(static_cast<Sequence*>(step.release())), ++last, tag, timer});
  ++actions_;
  return last;
}

size_t runningActions() { return living; }

namespace {
const Step* stepping = nullptr;  // the one whose turn it is; null while an action goes from one to the next
std::unique_ptr<Step> parted;    // an ended action waits here until its step has returned
bool gaps = false;               // in the list
}  // namespace

// What an action holds may end others, or begin some, as it goes.
template <class Test>
void Node::end(Test test) {
  auto& list = all();
  for (size_t i = 0; actions_ > 0 && i < list.size(); ++i) {
    if (list[i].node != this || !test(list[i])) continue;
    --actions_;
    gaps = true;
    list[i].node = nullptr;
    auto gone = std::move(list[i].steps);
    if (!gone)
      ended = true;  // stepActions() holds it
    else if (stepping && list[i].now == stepping) {
      ended = true;
      parted = std::move(gone);
    }
  }
}

void Node::endAll() {
  end([](const Running&) { return true; });
  for (const auto& child : children_) child->endAll();
}
void Node::run(Action action) { start(std::move(action.step_), action.tag_, false); }
void Node::stop() {
  end([](const Running& r) { return !r.timer; });
}
void Node::stop(int tag) {
  end([=](const Running& r) { return !r.timer && r.tag == tag; });
}
void Node::stopExcept(int tag) {
  end([=](const Running& r) { return !r.timer && r.tag != tag; });
}
bool Node::running(int tag) const {
  return actions_ > 0 && std::any_of(all().begin(), all().end(), [=, this](const Running& r) { return r.node == this && !r.timer && r.tag == tag; });
}
// The timer flag shields it from stop(), stop(tag) and stopExcept(); unschedule() with the
// returned id ends it, and so does endAll().
int Node::after(float seconds, Callback callback) { return start(wait(seconds).then(stage::call(std::move(callback))).step_, 0, true); }
int Node::every(float seconds, Callback callback) {
  // The lower limit makes each round take some time, so goOn() doesn't hold it to one call a
  // frame.
  return start(wait(std::max(seconds, 0.001f)).then(stage::call(std::move(callback))).forever().step_, 0, true);
}
void Node::unschedule(int timer) {
  end([=](const Running& r) { return r.timer && r.id == timer; });
}

void finishActions(int tag) {
  auto& list = Node::all();
  // The count is taken beforehand, so actions begun by the callbacks aren't finished too. Each
  // entry is emptied before its steps run, and list[i] is looked up anew each time because the
  // list may grow and move.
  for (size_t i = 0, count = list.size(); i < count; ++i) {
    if (!list[i].node || list[i].timer || list[i].tag != tag || !list[i].steps) continue;
    const Ref<Node> node(std::exchange(list[i].node, nullptr));
    const auto steps = std::move(list[i].steps);
    --node->actions_;
    gaps = true;
    if (!list[i].now) steps->start(*node);
    // A single run with 1000 seconds stands for "to the end"; an endless action with rounds of 0.5
    // s goes through 2000 of them on a node that stays on the stage.
    constexpr float long_enough = 1000;
    steps->run(*node, long_enough);
  }
}

// A step may end any action, this one too, or the node; and begin some, so that the list grows.
void stepActions(float seconds) {
  auto& list = Node::all();
  // Actions begun during the round lie beyond count and wait for the next one.
  for (size_t i = 0, count = list.size(); i < count; ++i) {
    const auto& running = list.data()[i];
    if (i + 16 < count) {
      prefetch((&running)[16].node, 128);
      prefetch((&running)[16].now, 64);
    }
    Node* const node = running.node;
    // Actions of a node off the stage keep their place and their progress until it is back.
    if (!node || !node->on_stage_) continue;
    const Ref<Node> keep(node);
    float rest = seconds;
    if (Step* const now = running.now) {  // mostly it just goes on
      // The current step is run directly, past its sequence. Setting stepping lets end() see that
      // this one is in use; once it has returned, parted can be let go.
      stepping = now;
      rest = now->run(*node, seconds);
      stepping = nullptr;
      if (ended) {
        ended = false;
        parted = nullptr;
      }
      if (rest < 0 || !list[i].node) continue;
    }
    // Held in a local while callbacks run, so neither a growing list nor end() can destroy it. A
    // null now means it hasn't begun, so it starts and gets the whole frame; otherwise goOn()
    // passes the rest to the next step.
    auto steps = std::move(list[i].steps);
    if (list[i].now)
      rest = steps->goOn(*node, rest, seconds);
    else {
      steps->start(*node);
      rest = steps->run(*node, seconds);
    }
    // end() has already emptied the entry and lowered actions_, so the steps are just dropped
    // here.
    if (std::exchange(ended, false)) continue;
    list[i].now = steps->now();
    if (rest < 0)
      list[i].steps = std::move(steps);
    else {
      --node->actions_;
      gaps = true;
      list[i].node = nullptr;
    }
  }
  // Swept after the loop, as removing entries earlier would shift the places that the indexes of
  // this round count on.
  if (std::exchange(gaps, false)) std::erase_if(list, [](const auto& running) { return !running.node; });
  living = list.size();
}

}  // namespace stage
