// What moves by itself: frame animations, and particles that follow the finger.
#include "gallery/gallery.h"
#include "stage/figure.h"

using namespace stage;

PAGE("animations", [](Node& page) {
  struct Round {
    const char* name;
    int count;
    float seconds;
  };
  constexpr Round rounds[] = {{"motion/netbusy", 12, 0.8f},     {"motion/common_arrow", 8, 0.6f}, {"motion/press_arrow", 2, 1},        {"motion/renwutishi", 10, 0.8f},
                              {"motion/pop_two", 2, 1},         {"light/coin_light", 24, 1.2f},    {"light/light_add", 8, 0.5f},        {"light/light_green", 10, 0.8f},
                              {"light/item_select", 12, 1},     {"light/guangquan", 12, 1},        {"light/start_game", 12, 0.6f},      {"light/reward_tx", 12, 0.6f},
                              {"light/win_fireworks", 16, 1}, {"light/stop_kai", 10, 0.5f},     {"light/word_effect_back", 10, 0.8f}, {"light/splash_light", 21, 0.8f}};
  const int columns = page.size().w > page.size().h ? 6 : 4;
  const float cell = page.size().w / float(columns), row = page.size().h / float((std::size(rounds) + size_t(columns) - 1) / size_t(columns));
  int n = 0;
  for (const auto& [name, count, seconds] : rounds) {
    const Point at{(float(n % columns) + 0.5f) * cell, page.size().h - (float(n / columns) + 0.5f) * row};
    auto ground = make<Panel>(Color{52, 84, 60, 255});
    ground->setSize({cell - 12, row - 12});
    ground->setPosition(at);
    page.add(ground);
    auto sprite = make<Sprite>("#" + std::string(name) + "_0");
    sprite->setScale(std::min(1.f, std::min(cell - 20, row - 50) / std::max(sprite->size().w, sprite->size().h)));
    sprite->setPosition(at + Point{0, 10});
    sprite->run(frames(name, count, seconds).then(wait(seconds < 1 && n >= 10 ? 0.5f : 0)).forever());
    page.add(sprite);
    auto label = make<Label>(std::string_view(name).substr(std::string_view(name).find('/') + 1), 16.f);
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
