#include "stage/action.h"

#include <algorithm>
#include <cmath>

#include "stage/node.h"

namespace stage {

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
    case elasticOut: return t <= 0 || t >= 1 ? std::clamp(t, 0.f, 1.f) : std::pow(2.f, -10 * t) * std::sin((t - 0.075f) * 2 * pi / 0.3f) + 1;
    case bounceOut: {
      if (t < 1 / 2.75f) return 7.5625f * t * t;
      if (t < 2 / 2.75f) return t -= 1.5f / 2.75f, 7.5625f * t * t + 0.75f;
      if (t < 2.5f / 2.75f) return t -= 2.25f / 2.75f, 7.5625f * t * t + 0.9375f;
      return t -= 2.625f / 2.75f, 7.5625f * t * t + 0.984375f;
    }
  }
  return t;
}

namespace {

using Steps = std::vector<std::unique_ptr<Step>>;

Steps copies(const Steps& steps) {
  Steps made;
  for (const auto& step : steps) made.push_back(step->clone());
  return made;
}

// Lasts some seconds. `at` hears how far it is, eased, from 0 to 1.
class Timed : public Step {
 public:
  explicit Timed(float seconds) : seconds_(std::max(0.f, seconds)) {}
  void start(Node& node) override {
    passed_ = 0;
    begin(node);
  }
  float run(Node& node, float seconds) override {
    passed_ += seconds;
    const bool over = passed_ >= seconds_ - 1e-5f;  // ten tenths make a whole
    const float part = over ? 1 : passed_ / seconds_;
    at(node, ease_.kind == Ease::linear ? part : ease_(part));
    return over ? std::max(0.f, passed_ - seconds_) : -1;
  }
  void ease(Ease ease) override { ease_ = ease; }

 protected:
  virtual void begin(Node&) {}
  virtual void at(Node&, float) {}

 private:
  float seconds_, passed_ = 0;
  Ease ease_;
};

class Wait final : public Timed {
 public:
  using Timed::Timed;
  std::unique_ptr<Step> clone() const override { return std::make_unique<Wait>(*this); }
};

// From what the node has now to an end, or by a way: the differences are added, so two at once add up.
template <class V, V (*Read)(Node&), void (*Write)(Node&, V)>
class Change final : public Timed {
 public:
  Change(V value, bool by, float seconds) : Timed(seconds), value_(value), by_(by) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Change>(*this); }

 private:
  void begin(Node& node) override {
    from_ = done_ = by_ ? V{} : Read(node);
  }
  void at(Node& node, float part) override {
    const V next = part == 1 ? value_ : from_ + (value_ - from_) * part;
    Write(node, Read(node) + (next - done_));
    done_ = next;
  }
  V value_, from_{}, done_{};
  bool by_;
};
Point place(Node& n) { return n.position(); }
void setPlace(Node& n, Point p) { n.setPosition(p); }
Point scale(Node& n) { return n.scale(); }
void setScale(Node& n, Point s) { n.setScale(s); }
float turn(Node& n) { return n.rotation(); }
void setTurn(Node& n, float r) { n.setRotation(r); }
using Move = Change<Point, place, setPlace>;
using Scale = Change<Point, scale, setScale>;
using Turn = Change<float, turn, setTurn>;

class Fade final : public Timed {
 public:
  Fade(float to, float seconds) : Timed(seconds), to_(to) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Fade>(*this); }

 private:
  void begin(Node& node) override { from_ = node.opacity(); }
  void at(Node& node, float part) override { node.setOpacity(from_ + (to_ - from_) * part); }
  float to_, from_ = 0;
};

class Tint final : public Timed {
 public:
  Tint(Color to, float seconds) : Timed(seconds), to_(to) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Tint>(*this); }

 private:
  void begin(Node& node) override { from_ = node.color(); }
  void at(Node& node, float part) override {
    const auto mix = [=](uint8_t a, uint8_t b) { return uint8_t(std::clamp(a + (b - a) * part + 0.5f, 0.f, 255.f)); };
    node.setColor({mix(from_.r, to_.r), mix(from_.g, to_.g), mix(from_.b, to_.b), mix(from_.a, to_.a)});
  }
  Color to_, from_;
};

class Number final : public Timed {
 public:
  using Read = std::function<float(Node&)>;
  using Write = std::function<void(Node&, float)>;
  Number(float to, float seconds, Read read, Write write) : Timed(seconds), to_(to), read_(std::move(read)), write_(std::move(write)) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Number>(*this); }

 private:
  void begin(Node& node) override {
    guarded("number", [&] { from_ = read_(node); });
  }
  void at(Node& node, float part) override { guarded("number", write_, node, part == 1 ? to_ : from_ + (to_ - from_) * part); }
  float to_, from_ = 0;
  Read read_;
  Write write_;
};

class Grow final : public Timed {
 public:
  Grow(float factor, float seconds) : Timed(seconds), factor_(factor) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Grow>(*this); }

 private:
  void begin(Node& node) override { from_ = node.scale(); }
  void at(Node& node, float part) override { node.setScale(from_ * (1 + (factor_ - 1) * part)); }
  float factor_;
  Point from_;
};

// A way through space; as with moves, only differences are added.
class Way final : public Timed {
 public:
  using Where = std::function<Point(float part)>;
  Way(Where where, float seconds, bool absolute) : Timed(seconds), where_(std::move(where)), absolute_(absolute) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Way>(*this); }

 private:
  void begin(Node& node) override { start_ = done_ = absolute_ ? node.position() : Point{}; }
  void at(Node& node, float part) override {
    // An absolute way is drawn for a start at 0, 0 of its first point: the start is blended in, so there is no jump.
    const Point next = absolute_ ? where_(part) + start_ * ((1 - part) * (1 - part) * (1 - part)) : where_(part);
    node.setPosition(node.position() + (next - done_));
    done_ = next;
  }
  Where where_;
  Point start_, done_;
  bool absolute_;
};

class Tween final : public Timed {
 public:
  using Call = std::function<void(Node&, float)>;
  Tween(Call call, float seconds) : Timed(seconds), call_(std::make_shared<Call>(std::move(call))) {}
  std::unique_ptr<Step> clone() const override { return std::make_unique<Tween>(*this); }

 private:
  void at(Node& node, float part) override { guarded("tween", *call_, node, part); }
  std::shared_ptr<Call> call_;
};

class Do final : public Step {
 public:
  using Call = std::function<void(Node&)>;
  explicit Do(Call call) : call_(std::make_shared<Call>(std::move(call))) {}
  float run(Node& node, float seconds) override {
    const auto call = call_;
    guarded("action", *call, node);
    return seconds;
  }
  std::unique_ptr<Step> clone() const override { return std::make_unique<Do>(*this); }

 private:
  std::shared_ptr<Call> call_;
};

class Sequence final : public Step {
 public:
  explicit Sequence(Steps steps) : steps_(std::move(steps)) {}
  void append(std::unique_ptr<Step> step) { steps_.push_back(std::move(step)); }
  void start(Node& node) override {
    now_ = 0;
    steps_[0]->start(node);
  }
  float run(Node& node, float seconds) override {
    for (;;) {
      seconds = steps_[now_]->run(node, seconds);
      if (seconds < 0) return -1;
      if (++now_ == steps_.size()) return seconds;
      steps_[now_]->start(node);
    }
  }
  void ease(Ease ease) override {
    for (auto& step : steps_) step->ease(ease);
  }
  std::unique_ptr<Step> clone() const override { return std::make_unique<Sequence>(copies(steps_)); }

 private:
  Steps steps_;
  size_t now_ = 0;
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
  float run(Node& node, float seconds) override {
    float left = seconds;
    bool on = false;
    for (size_t i = 0; i < steps_.size(); ++i) {
      if (over_[i]) continue;
      const float rest = steps_[i]->run(node, seconds);
      over_[i] = rest >= 0;
      if (over_[i]) left = std::min(left, rest);
      else on = true;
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

class Rounds final : public Step {
 public:
  Rounds(std::unique_ptr<Step> step, int rounds) : step_(std::move(step)), rounds_(rounds) {}
  void start(Node& node) override {
    left_ = rounds_;
    if (left_ != 0) step_->start(node);
  }
  float run(Node& node, float seconds) override {
    while (left_ != 0) {
      const float rest = step_->run(node, seconds);
      if (rest < 0) return -1;
      if (left_ > 0 && --left_ == 0) return rest;
      step_->start(node);
      if (left_ < 0 && rest >= seconds) return -1;
      seconds = rest;
    }
    return seconds;
  }
  void ease(Ease ease) override { step_->ease(ease); }
  std::unique_ptr<Step> clone() const override { return std::make_unique<Rounds>(step_->clone(), rounds_); }

 private:
  std::unique_ptr<Step> step_;
  int rounds_, left_ = 0;
};

template <class T, class... A>
Action action(A&&... args) {
  return Action(std::make_unique<T>(std::forward<A>(args)...));
}

template <class Group>
std::unique_ptr<Step> join(std::unique_ptr<Step> first, std::unique_ptr<Step> next) {
  if (auto* group = dynamic_cast<Group*>(first.get())) {
    group->append(std::move(next));
    return first;
  }
  Steps steps;
  steps.push_back(std::move(first));
  steps.push_back(std::move(next));
  return std::make_unique<Group>(std::move(steps));
}

Point cubic(Point a, Point b, Point c, float t) {
  const float s = 1 - t;
  return a * (3 * s * s * t) + b * (3 * s * t * t) + c * (t * t * t);
}

}  // namespace

Action Action::then(Action next) && {
  step_ = join<Sequence>(std::move(step_), std::move(next.step_));
  return std::move(*this);
}
Action Action::with(Action other) && {
  step_ = join<Together>(std::move(step_), std::move(other.step_));
  return std::move(*this);
}
Action Action::times(int rounds) && {
  step_ = std::make_unique<Rounds>(std::move(step_), std::max(0, rounds));
  return std::move(*this);
}
Action Action::forever() && {
  step_ = std::make_unique<Rounds>(std::move(step_), -1);
  return std::move(*this);
}
Action Action::ease(Ease ease) && {
  step_->ease(ease);
  return std::move(*this);
}

Action moveBy(Point way, float seconds) { return action<Move>(way, true, seconds); }
Action moveTo(Point target, float seconds) { return action<Move>(target, false, seconds); }
Action scaleTo(Point scale, float seconds) { return action<Scale>(scale, false, seconds); }
Action scaleTo(float scale, float seconds) { return scaleTo(Point{scale, scale}, seconds); }
Action scaleBy(float factor, float seconds) { return action<Grow>(factor, seconds); }
Action rotateBy(float degrees, float seconds) { return action<Turn>(degrees, true, seconds); }
Action rotateTo(float degrees, float seconds) { return action<Turn>(degrees, false, seconds); }
Action fadeTo(float opacity, float seconds) { return action<Fade>(opacity, seconds); }
Action tintTo(Color color, float seconds) { return action<Tint>(color, seconds); }
Action curveBy(Point first, Point second, Point end, float seconds) {
  return action<Way>([=](float t) { return cubic(first, second, end, t); }, seconds, false);
}
Action curveTo(Point first, Point second, Point end, float seconds) {
  return action<Way>([=](float t) { return cubic(first, second, end, t); }, seconds, true);
}
Action jumpBy(Point way, float height, int jumps, float seconds) {
  return action<Way>([=](float t) {
    const float hop = std::fmod(t * float(jumps), 1.f);
    return way * t + Point{0, height * 4 * hop * (1 - hop)};
  }, seconds, false);
}
Action numberTo(float to, float seconds, std::function<float(Node&)> read, std::function<void(Node&, float)> write) {
  return action<Number>(to, seconds, std::move(read), std::move(write));
}
Action tween(float seconds, std::function<void(Node&, float)> call) { return action<Tween>(std::move(call), seconds); }
Action wait(float seconds) { return action<Wait>(seconds); }
Action call(std::function<void()> what) {
  return action<Do>([what = std::move(what)](Node&) { what(); });
}
Action show() { return action<Do>([](Node& node) { node.setVisible(true); }); }
Action hide() { return action<Do>([](Node& node) { node.setVisible(false); }); }
Action removeSelf() { return action<Do>([](Node& node) { node.remove(); }); }

// ---- Whose turn it is ----

struct Node::Running {
  int id, tag;
  bool timer, fresh;
  std::unique_ptr<Step> step;
};
struct Node::Actions {
  std::vector<Running> list;
};

namespace {
std::vector<Node*> busy;  // nodes with actions; an emptied place is swept after the round
int last_run = 0;
}  // namespace

Node::Node() = default;

Node::~Node() {
  for (auto& child : children_) {
    child->parent_ = nullptr;
    if (on_stage_) guarded("exit", [&] { child->setOnStage(false); });
  }
  if (actions_) std::replace(busy.begin(), busy.end(), this, static_cast<Node*>(nullptr));
}

int Node::start(std::unique_ptr<Step> step, int tag, bool timer) {
  if (!actions_) {
    actions_ = std::make_unique<Actions>();
    busy.push_back(this);
  }
  actions_->list.push_back({++last_run, tag, timer, true, std::move(step)});
  return last_run;
}

template <class Test>
void Node::end(Test test) {
  if (actions_) std::erase_if(actions_->list, test);
}

void Node::endAll() {
  end([](const Running&) { return true; });
  for (const auto& child : children_) child->endAll();
}
void Node::run(Action action) { start(std::move(action.step_), action.tag_, false); }
void Node::stop() { end([](const Running& r) { return !r.timer; }); }
void Node::stop(int tag) { end([=](const Running& r) { return !r.timer && r.tag == tag; }); }
void Node::stopExcept(int tag) { end([=](const Running& r) { return !r.timer && r.tag != tag; }); }
bool Node::running(int tag) const {
  return actions_ && std::any_of(actions_->list.begin(), actions_->list.end(), [=](const Running& r) { return !r.timer && r.tag == tag; });
}
int Node::after(float seconds, Callback callback) { return start(wait(seconds).then(stage::call(std::move(callback))).step_, 0, true); }
int Node::every(float seconds, Callback callback) {
  return start(wait(std::max(seconds, 0.001f)).then(stage::call(std::move(callback))).forever().step_, 0, true);
}
void Node::unschedule(int timer) { end([=](const Running& r) { return r.timer && r.id == timer; }); }

// A step may end any action, this one too, or the node: it is taken out while it runs, and put back if it is still wanted.
void stepActions(float seconds) {
  for (size_t n = 0, count = busy.size(); n < count; ++n) {
    if (!busy[n] || !busy[n]->on_stage_) continue;
    const Ref<Node> node(busy[n]);
    const int newest = last_run;
    for (size_t i = 0; i < node->actions_->list.size();) {
      auto& running = node->actions_->list[i];
      if (running.id > newest) break;
      const int id = running.id;
      auto step = std::move(running.step);
      if (std::exchange(running.fresh, false)) step->start(*node);
      const bool over = step->run(*node, seconds) >= 0;
      auto& list = node->actions_->list;
      const auto place = i < list.size() && list[i].id == id ? list.begin() + ptrdiff_t(i)
                                                               : std::find_if(list.begin(), list.end(), [=](const auto& r) { return r.id == id; });
      if (place == list.end()) {
        i = size_t(std::find_if(list.begin(), list.end(), [=](const auto& r) { return r.id > id; }) - list.begin());
      } else if (over) {
        i = size_t(list.erase(place) - list.begin());
      } else {
        place->step = std::move(step);
        i = size_t(place - list.begin()) + 1;
      }
      if (!node->on_stage_) break;
    }
    if (node->actions_->list.empty() && busy[n]) {
      node->actions_.reset();
      busy[n] = nullptr;
    }
  }
  std::erase(busy, nullptr);
}

}  // namespace stage
