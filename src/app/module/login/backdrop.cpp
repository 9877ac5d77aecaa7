#include "app/module/login/backdrop.h"

#include "app/app.h"
#include "app/component/street_life.h"
#include "app/config/lang.h"
#include "stage/figure.h"
#include "stage/layout.h"
#include "stage/one_of.h"
#include "stage/steps.h"

using namespace stage;

namespace {

constexpr float zoom = 0.4f;
constexpr Point lying{2500, 1500}, standing{2900, 1800};  // of the town, in the middle of the view
constexpr Point drift{140, 70};                           // how far one looks around
constexpr float lower = 246;                              // the height of the login panel's upper edge, for their feet
constexpr float waving = 6;                               // seconds between two who wave

}  // namespace

LoginBackdrop::LoginBackdrop() {
  setAnchor({0, 0});
  people_ = app.loadJson(this, "login/AnimaLogin");
  people_->child<Sprite>("img_title")->setPicture(LANG("LOGIN_TITLE"));
  for (const auto& hero : people_->child("crew")->children()) {
    auto* figure = dynamic_cast<Figure*>(hero.get());
    if (!figure) continue;
    crew_.push_back(figure);
    figure->skip(float(random(0., 3.)));
    figure->onEvent([](Figure& self, Figure::Event event) {
      if (event == Figure::completed) self.play("front_stand");
    });
    figure->onTouch([](Node& self, const Touch& touch) {
      if (touch.phase == Touch::began) static_cast<Figure&>(self).play("front_wave", false);
    });
  }
  people_->child("crew")->setVisible(false);  // they rise once the town is there
  every(waving, [this] { wave(); });
  after(1.2f, [this] { wave(); });
  after(0.05f, [this] {
    bySteps([self = Weak<LoginBackdrop>(this), town = Town::ahead(true)] {
      if (!self) return false;
      if (town()) return true;
      self.get()->build();
      return false;
    });
  });
  layOut();
}

// What takes long in it is done by then, in steps: the sky and the title are seen first, and keep moving.
void LoginBackdrop::build() {
  const auto town = make<Town>();
  enliven(*town, 24);
  town_ = town;
  town_->setScale(zoom);
  add(town_, -1);
  layOut();
  after(0.1f, [this] { people_->child("crew")->setVisible(true); });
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

void LoginBackdrop::wave() {
  if (!crew_.empty()) oneOf(crew_)->play("front_wave", false);
}
