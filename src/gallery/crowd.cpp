// A crowd that walks about and works. Whoever is tapped cheers, and then goes on.
#include <algorithm>

#include "gallery/gallery.h"
#include "stage/figure.h"
#include "stage/sound.h"

using namespace stage;

namespace {

// Fills one page with small figures and another with three large ones. In the crowd, walkers are
// kept going by stroll, which starts itself again at the end of each walk, while the others work
// beside a box. A tap goes to cheer, and the event at the end of a movement brings back the idle
// one.
constexpr const char* names[] = {"Coder",  "Artist", "Writer", "Musician", "Producer", "Chef",   "Pilot",  "Astronaut", "Wizard", "Panda", "Robot",
                                 "Pirate", "Ninja",  "Knight", "Princess", "Viking",   "Dragon", "Singer", "Explorer",  "Witch",  "Cat",   "Dog"};

// Goes to and fro on its row, turned the way it goes.
void stroll(Figure& figure, float left, float right) {
  // Within 1 of the right end it turns back; from anywhere else it heads right. The slack absorbs
  // rounding in the position.
  const bool back = figure.position().x >= right - 1;
  const float way = (back ? left : right) - figure.position().x, size = std::abs(figure.scale().y);
  // The size is read from y, because x may already be mirrored. A walk to the right gets the
  // negative x.
  figure.setScale(Point{way > 0 ? -size : size, size});
  // Dividing by 60 keeps the speed equal for all lengths: 640 takes about 10.7 seconds.
  figure.run(moveBy({way, 0}, std::abs(way) / 60).then(call([&figure, left, right] { stroll(figure, left, right); })).tagged(1));
}

void cheer(Figure& figure) {
  const auto all = figure.movements();
  const char* joy = std::find(all.begin(), all.end(), "front_cheer") != all.end() ? "front_cheer" : "front_stand_02";  // animals sit up
  // A second tap during the cheer ends here, so confetti doesn't pile up.
  if (figure.movement() == joy || !figure.play(joy, false)) return;
  auto party = make<Particles>("confetti");
  party->setPosition(figure.joint("head"));
  party->setScale(0.5f);
  figure.add(party);
  sound::effect("reward_burst", false, float(random(0.9, 1.2)));
}

}  // namespace

PAGE("crowd", [](Node& page) {
  const float w = page.size().w, h = page.size().h;
  int n = 0;
  for (const char* name : names) {
    // Names fill the rows in turn: number 7 stands in row 2, place 1.
    const int row = n % 5, place = n / 5;
    auto figure = make<Figure>(name);
    // Every third figure works, but Dog, number 21, would be among them without the exception.
    const bool works = n % 3 == 0 && name != std::string_view("Cat") && name != std::string_view("Dog"), animal = figure->movement() == "front_stand_01";
    const std::string idle = works ? "front_work" : animal ? "front_run_01" : "front_walk";
    figure->setScale(1.4f);
    figure->setPosition(w * (0.1f + 0.2f * float(place)) + float(row % 2) * 40, h * 0.84f - float(row) * h * 0.19f);
    if (works) {
      auto stool = make<Sprite>("#ui/box");
      stool->setScale(0.6f);
      stool->setPosition(figure->position() + Point{3, 12});
      page.add(stool, row);
    }
    page.add(figure, row);
    figure->play(idle);
    if (!works) stroll(*figure, 40, w - 40);
    // The cheer is played with false and ends; without this handler nothing would return the
    // figure to its idle movement.
    figure->onEvent([idle](Figure& self, Figure::Event event) {
      if (event == Figure::completed) self.play(idle);
    });
    figure->onTouch([](Node& self, const Touch& touch) {
      if (touch.phase == Touch::ended) cheer(static_cast<Figure&>(self));
    });
    ++n;
  }
});

PAGE("portraits", [](Node& page) {
  // The tighter side decides: a page of 720 by 1200 gives min(4, 1.29), so the width counts.
  const float w = page.size().w, scale = std::min(page.size().h / 300, w / 560);
  int n = 0;
  for (const char* name : {"Producer", "Astronaut", "Witch"}) {
    auto figure = make<Figure>(name, true);
    figure->setScale(scale);
    figure->setPosition(w * (0.2f + 0.3f * float(n)), 60);
    // Raised only here, after the position has used it; the three start with movements 0, 1 and 2.
    figure->play(n++);
    figure->onTouch([](Node& self, const Touch& touch) {
      auto& one = static_cast<Figure&>(self);
      if (touch.phase == Touch::ended) one.play(one.movement() == "front_wave" ? "front_talk" : "front_wave");
    });
    page.add(figure);
  }
});
