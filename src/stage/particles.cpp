// The particles of figure.h.
#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "stage/figure.h"
#include "stage/files.h"
#include "stage/layout.h"

namespace stage {

using nlohmann::json;

// What a particle file says. It is read once and held by a shared pointer, so clones work from the
// same one. A wrong type or an empty list throws here; the constructor of Particles catches that
// and goes on without a form.
struct Particles::Form {
  struct Span {
    float from, to;
    // The ends may stand in either order: [5, 2] gives a value between 2 and 5.
    float any() const { return from == to ? from : float(stage::random(double(std::min(from, to)), double(std::max(from, to)))); }
  };
  explicit Form(const json& file) {
    picture = stage::picture(file.at("picture").get<std::string>());
    each_second = number(file, "each_second", 0, 1000);
    burst = int(number(file, "burst", 0, 1000));
    seconds = number(file, "seconds", 0, 3600);
    most = size_t(number(file, "most", 100, 1000));
    glow = number(file, "glow", 0, 1);
    life = span(file, "life", {1, 1});
    // draw() divides the age by the life, so zero must not get through.
    life = {std::max(life.from, 0.01f), std::max(life.to, 0.01f)};
    speed = span(file, "speed", {0, 0});
    direction = span(file, "direction", {0, 360});
    turn = span(file, "turn", {0, 0});
    scale = span(file, "scale", {1, 1});
    area = span(file, "area", {0, 0});
    fall = span(file, "fall", {0, 0});
    grow = file.value("grow", std::vector<float>{1});
    opacity = file.value("opacity", std::vector<float>{255});
    for (const auto& hex : file.value("color", std::vector<std::string>{"#ffffff"})) colors.push_back(stage::color(hex));
    for (const auto& hex : file.value("tint", std::vector<std::string>{"#ffffff"})) tints.push_back(stage::color(hex));
    // along() needs at least one entry: size() - 1 of an empty list would wrap round to a huge
    // index.
    if (grow.empty() || tints.empty() || opacity.empty() || colors.empty()) throw std::runtime_error("an empty list");
  }
  static float number(const json& file, const char* key, float otherwise, float most) { return std::clamp(file.value(key, otherwise), 0.f, most); }
  static Span span(const json& file, const char* key, Span otherwise) {
    const auto found = file.find(key);
    // A plain number sets both ends: 3 becomes {3, 3}, while [1, 3] becomes {1, 3}. For area and
    // fall the two are no range but the x and the y part.
    return found == file.end() ? otherwise : found->is_number() ? Span{found->get<float>(), found->get<float>()} : Span{found->at(0), found->at(1)};
  }
  Frame picture;
  float each_second, seconds, glow;
  int burst;
  size_t most;
  Span life{}, speed{}, direction{}, turn{}, scale{}, area{}, fall{};
  std::vector<float> grow, opacity;
  std::vector<Color> colors, tints;
};

namespace {

// What a list holds at a part of the way through it.
template <class V, class Mix>
auto along(const std::vector<V>& list, float part, Mix mix) {
  // With three values and a part of 0.75, at is 1.5, so the second and third are mixed half and
  // half. At a part of 1 both indices stop at the last entry.
  const float at = part * float(list.size() - 1);
  const size_t i = std::min(size_t(at), list.size() - 1), next = std::min(i + 1, list.size() - 1);
  return mix(list[i], list[next], at - float(i));
}
float between(float a, float b, float t) { return a + (b - a) * t; }
Shade light(Color a, Color b, float t) {
  return {between(a.r, b.r, t) / 255, between(a.g, b.g, t) / 255, between(a.b, b.b, t) / 255, between(a.a, b.a, t) / 255};
}
constexpr float degree = 3.14159265f / 180;

}  // namespace

// Without a readable file form_ stays empty, and attached(), advance() and draw() then make and
// show nothing.
Particles::Particles(std::string_view name) : name_(name) {
  reachChanged();
  const auto text = readFile("particle/" + name_ + ".json");
  if (!text) {
    missing("particles", name);
    return;
  }
  try {
    form_ = std::make_shared<Form>(json::parse(*text));
    parts_.reserve(form_->most);
  } catch (const std::exception& error) {
    log("particle/" + name_ + ".json: " + error.what());
  }
}

Particles::~Particles() {
  if (polling_) cancel(polling_);
}

// Time and place start anew, so the time spent detached makes no particles. The burst needs an
// age_ of 0; advance() raises that, so a later return brings no second one.
void Particles::attached() {
  then_ = now();
  last_ = position();
  polling_ = poll([this] { advance(); });
  if (form_ && age_ == 0)
    for (int i = 0; i < form_->burst; ++i) makeOne(0);
}
// The zero tells the destructor that nothing is left to cancel.
void Particles::detached() { cancel(std::exchange(polling_, 0)); }

void Particles::stopMaking() { making_ = false; }

// With behind_ the parts live in the parent's space, and back tells how far toward last_ one is
// born: 0 is here, 1 is there. Otherwise they are kept in this node's own space. A direction of 0
// goes along y, 90 along x.
void Particles::makeOne(float back) {
  const Form& form = *form_;
  if (parts_.size() >= form.most) return;
  const float angle = form.direction.any() * degree, speed = form.speed.any();
  const Point spread{float(random(-0.5, 0.5)) * form.area.from, float(random(-0.5, 0.5)) * form.area.to};
  const Point from = behind_ ? position() + (last_ - position()) * back : centre();
  // The first angle is random if turn has two different ends; with a single number the factor is 0
  // and the part starts upright.
  parts_.push_back({from + spread,
                    {std::sin(angle) * speed, std::cos(angle) * speed},
                    0,
                    form.life.any(),
                    float(random(0., 360.)) * float(form.turn.to != form.turn.from),
                    form.turn.any(),
                    form.scale.any(),
                    form.tints[size_t(random(0, int(form.tints.size()) - 1))]});
}

void Particles::advance() {
  // remove() may give back the last other share, and this one keeps the object alive until the end
  // of the call.
  const Ref<Node> keep(this);
  const float seconds = float(now() - std::exchange(then_, now()));
  if (!form_) return;
  age_ += double(seconds);
  for (Part& part : parts_) {
    part.age += seconds;
    part.way = part.way + Point{form_->fall.from, form_->fall.to} * seconds;
    part.at = part.at + part.way * seconds;
    part.turn += part.spin * seconds;
  }
  // The dead go before new ones are made, because makeOne() refuses once most is reached.
  std::erase_if(parts_, [](const Part& part) { return part.age >= part.life; });
  if (making_) {
    // due_ carries fractions over to the next call. With 4 wanted and nothing carried over, back
    // runs through 0.75, 0.5, 0.25 and 0, which spreads them along the way just moved. The cap
    // keeps a long pause from asking for more than most.
    const float wanted = std::min(form_->each_second * seconds, float(form_->most));
    for (due_ += wanted; due_ >= 1; --due_) makeOne(std::min(1.f, (due_ - 1) / std::max(wanted, 1.f)));
  }
  // This has to follow makeOne(), which still needs the previous position.
  last_ = position();
  // A rate of zero leaves just the burst, and seconds of zero set no end.
  if (form_->each_second == 0 || (form_->seconds > 0 && age_ >= double(form_->seconds))) making_ = false;
  if (!making_ && parts_.empty() && remove_) remove();
}

void Particles::draw(Canvas& canvas) {
  if (!form_ || !form_->picture) return;
  const Form& form = *form_;
  // This must match the space that makeOne() chose for the parts.
  const Matrix& space = behind_ && parent() ? parent()->world() : placed();
  for (const Part& part : parts_) {
    const float gone = part.age / part.life, size = part.scale * along(form.grow, gone, between);
    const float w = form.picture.size.w * size / 2, h = form.picture.size.h * size / 2, sin = std::sin(-part.turn * degree),
                cos = std::cos(-part.turn * degree);
    Shade tint = along(form.colors, gone, light);
    const float k = 1 / 255.f;
    tint = {tint.r * shade().r * k * float(part.tint.r), tint.g * shade().g * k * float(part.tint.g), tint.b * shade().b * k * float(part.tint.b),
            std::clamp(tint.a * shade().a * along(form.opacity, gone, between) / 255, 0.f, 1.f)};
    SDL_Color color = Canvas::blend(tint);
    color.a = Uint8(float(color.a) * (1 - form.glow));  // colour without cover is light
    const Rect& uv = form.picture.uv;
    const auto corner = [&](float x, float y, float u, float v) {
      return SDL_Vertex{canvas.pixel(space(part.at + Point{x * w * cos - y * h * sin, x * w * sin + y * h * cos})), color, {uv.x + u * uv.w, uv.y + v * uv.h}};
    };
    SDL_Vertex* quad = canvas.quads(*form.picture.sheet, 1);
    // v runs against y, so the corners at y = -1 take the lower edge of the picture.
    quad[0] = corner(-1, -1, 0, 1);
    quad[1] = corner(1, -1, 1, 1);
    quad[2] = corner(1, 1, 1, 0);
    quad[3] = corner(-1, 1, 0, 0);
  }
}

// They may fly far, and a moving one leaves them behind.
Rect Particles::reach() const { return {-600, -600, 1200 + size().w, 1200 + size().h}; }

// The parts in flight are not copied: the clone begins with none and an age of 0, so it has its
// own burst when attached.
Ref<Node> Particles::clone() const {
  auto made = make<Particles>();
  made->name_ = name_;
  made->form_ = form_;
  made->remove_ = remove_;
  made->behind_ = behind_;
  copyTo(*made);
  return made;
}

}  // namespace stage
