// What moves by itself: frame animations, and particles that follow the finger.
#include <set>

#include "app/csv/csv.h"
#include "gallery/gallery.h"
#include "stage/figure.h"

using namespace stage;

PAGE("animations", [](Node& page) {
  std::vector<const csv::Animation*> drawn;
  std::set<std::string_view> seen;
  for (const auto& row : csv::animation)
    if (hasPicture("#" + std::string(row.path) + "_0") && seen.insert(row.name).second) drawn.push_back(&row);
  const int columns = page.size().w > page.size().h ? 7 : 4;
  const float cell = page.size().w / float(columns), row = page.size().h / float((drawn.size() + size_t(columns) - 1) / size_t(columns));
  int n = 0;
  for (const auto* one : drawn) {
    const Point at{(float(n % columns) + 0.5f) * cell, page.size().h - (float(n / columns) + 0.5f) * row};
    auto ground = make<Panel>(Color{52, 84, 60, 255});
    ground->setSize({cell - 12, row - 12});
    ground->setPosition(at);
    page.add(ground);
    auto sprite = make<Sprite>("#" + std::string(one->path) + "_0");
    sprite->setScale(std::min(1.f, std::min(cell - 20, row - 50) / std::max(sprite->size().w, sprite->size().h)));
    sprite->setPosition(at + Point{0, 10});
    sprite->run(frames(one->path, int(one->frames), float(one->duration)).then(wait(one->repeat < 0 ? 0 : 0.5f)).forever());
    page.add(sprite);
    auto label = make<Label>(one->name, 16.f);
    label->setLines(1);
    label->setSize({cell - 20, 24});
    label->setPosition(at - Point{0, row / 2 - 20});
    page.add(label);
    ++n;
  }
});

PAGE("particles", [](Node& page) {
  const Size all = page.size();
  auto night = make<Panel>(Color{40, 52, 84, 255});
  night->setSize(all);
  night->setPosition(page.centre());
  page.add(night);
  const int columns = all.w > all.h ? 6 : 3;
  for (int i = 0; i < 11; ++i) {
    const Point at{all.w * (float(i % columns) + 0.5f) / float(columns), all.h * 0.82f - float(i / columns) * 150};
    auto cell = make<Sprite>(i == 10 ? "#ui/gift" : "#ui/quality_" + std::to_string(i % 5));
    cell->setPosition(at);
    page.add(cell);
    auto light = make<Particles>(i == 10 ? "comm_star_light" : "item_quality_light_" + std::string(i > 4 ? "strong_" : "") + std::to_string(i % 5));
    light->leaveBehind(i != 10);
    light->setPosition(at);
    page.add(light, 1);
    const float r = 40;                        // round the cell
    if (i != 10)
      light->run(moveTo(at + Point{-r, -r}, 0).then(moveBy({0, 2 * r}, 0.5f)).then(moveBy({2 * r, 0}, 0.5f)).then(moveBy({0, -2 * r}, 0.5f)).then(moveBy({-2 * r, 0}, 0.5f)).forever());
  }
  auto told = make<Label>("Tap or draw anywhere", 24.f);
  told->setPosition(all.w / 2, 40);
  page.add(told);
  night->onTouch([page = &page](Node& self, const Touch& touch) {
    auto& trail = self.data<Weak<Node>>();
    if (touch.phase == Touch::began) {
      auto made = make<Particles>("item_quality_light_strong_4");
      made->leaveBehind(true);
      made->setPosition(page->toLocal(touch.at));
      page->add(made, 2);
      trail = Weak<Node>(made.get());
    }
    auto* light = static_cast<Particles*>(trail.get());
    if (!light) return;
    light->setPosition(page->toLocal(touch.at));
    if (touch.phase == Touch::moved || touch.phase == Touch::began) return;
    light->stopMaking();
    auto party = make<Particles>("confetti");
    party->setPosition(light->position());
    page->add(party, 2);
  });
});
