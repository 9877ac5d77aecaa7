#include "app/module/login/backdrop.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/town.h"
#include "app/config/lang.h"
#include "app/system/upward.h"
#include "stage/figure.h"
#include "stage/layout.h"

using namespace stage;

namespace {

constexpr float zoom = 0.4f;
constexpr Point lying{2500, 1500}, standing{2900, 1800};  // of the town, in the middle of the view
constexpr Point drift{140, 70};                           // how far one looks around
constexpr float lower = 246;                              // the height of the login panel's upper edge, for their feet
constexpr float waving = 6;                               // seconds between two who wave

struct Stroll {
  Point from, to;
};
constexpr Stroll strolls[] = {
    {{-235, 1193}, {2075, 38}}, {{6323, 2139}, {2123, 39}}, {{2928, 2136}, {2088, 1716}}, {{3998, 1601}, {3158, 1181}}, {{1458, 2049}, {3198, 1179}}};
constexpr const char* passers[] = {"Tourist", "Student", "Pilot", "Chef", "Ninja", "Panda",  "Explorer",
                                   "Racer",   "Fairy",   "Nurse", "Frog", "King",  "Sailor", "Elf"};

void stroll(Figure& figure, const Stroll& way, bool back) {
  const Point to = back ? way.from : way.to, from = figure.position();
  figure.play(to.y > from.y ? "back_walk" : "front_walk");
  figure.setScale(Point{to.x > from.x ? -Town::tall : Town::tall, Town::tall});
  figure.run(moveTo(to, distance(from, to) / 70).then(call([&figure, &way, back] { stroll(figure, way, !back); })));
}

}  // namespace

LoginBackdrop::LoginBackdrop() {
  setAnchor({0, 0});
  people_ = app.loadJson(this, "AnimaLogin");
  people_->child<Sprite>("img_title")->setPicture(LANG("LOGIN_TITLE"));
  for (const auto& hero : people_->child("crew")->children()) {
    auto& figure = static_cast<Figure&>(*hero);
    figure.skip(float(random(0., 3.)));
    figure.onEvent([](Figure& self, Figure::Event event) {
      if (event == Figure::completed) self.play("front_stand");
    });
    figure.onTouch([](Node& self, const Touch& touch) {
      if (touch.phase == Touch::began) static_cast<Figure&>(self).play("front_wave", false);
    });
  }
  every(waving, [this] { greet(); });
  after(1.2f, [this] { greet(); });
  after(0, [this] { build(); });
  layOut();
}

// It takes a moment, so the sky and the title are seen first.
void LoginBackdrop::build() {
  const auto town = make<Town>();
  int n = 0;
  for (const char* name : passers) {
    const Stroll& way = strolls[size_t(n) % std::size(strolls)];
    auto figure = make<Figure>(name);
    figure->setPosition(way.from + (way.to - way.from) * float(random(0.1, 0.9)));
    figure->skip(float(n) * 0.1f);
    stroll(*figure, way, n++ % 2);
    town->addWalker(figure);
  }
  town_ = town;
  town_->setScale(zoom);
  add(town_, -1);
  layOut();
  people_->child("meadow")->run(fadeOut(0.3f).then(removeSelf()));
  settle();
}

void LoginBackdrop::layOut() {
  setSize(view().size);
  people_->setSize(view().size);
  people_->setPosition(view().centre());
  reviseLayout(*people_);
  people_->child("crew")->setPosition(place());
  if (!town_) return;
  town_->stop();
  town_->setPosition(view().centre() - ((view().lying() ? lying : standing) - drift * 0.5f) * zoom);
  const Point way = drift * -zoom;
  town_->run(moveBy(way, 16).ease(sineInOut).then(moveBy(way * -1, 16).ease(sineInOut)).forever());
}

void LoginBackdrop::makeRoom(bool on) {
  panel_ = on;
  people_->child("crew")->run(moveTo(place(), 0.3f).ease(backOut));
}
Point LoginBackdrop::place() const { return view().centre() - Point{0, panel_ || view().lying() ? 0.f : lower}; }

void LoginBackdrop::greet() {
  const auto& crew = people_->child("crew")->children();
  static_cast<Figure&>(*crew[size_t(random(0, int(crew.size()) - 1))]).play("front_wave", false);
}
