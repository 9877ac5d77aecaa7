// What moves by itself: frame animations, and particles that follow the finger.
#include <set>

#include "app/csv/tables/animation.h"
#include "gallery/gallery.h"
#include "stage/figure.h"
#include "stage/list.h"

using namespace stage;

PAGE("animations", [](Node& page) {
  const auto list = gallery::lay(page, "animations")->child<List>("list");
  list->setColumns(view().lying() ? 7 : 4);
  // Holds views, not copies, of the names, which is enough while the table stays in place.
  std::set<std::string_view> seen;
  for (const auto& row : csv::animation) {
    // A name may stand in several rows; only the first of them gets a cell.
    if (!seen.insert(row.name).second) continue;
    const auto cell = list->append();
    const auto sprite = make<Sprite>("#" + std::string(row.path) + "_0");
    // Shrinks to fit 110 by 96 but never enlarges: a picture of 220 by 96 gets 0.5, one of 50 by
    // 50 stays at 1.
    sprite->setScale(std::min({1.f, 110 / sprite->size().w, 96 / sprite->size().h}));
    sprite->setPosition(cell->centre() + Point{0, 12});
    // A negative repeat runs on without a gap; the others rest half a second between rounds, so
    // that one sees where they end. Here all of them go on forever.
    sprite->run(frames(row.path, int(row.frames), float(row.duration)).then(wait(row.repeat < 0 ? 0 : 0.5f)).forever());
    cell->add(sprite);
    cell->child<Label>("txt")->setText(row.name);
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
    // Cells fill row by row, each in the middle of its column. With six columns, number 7 is in
    // column 1 of row 1, a quarter of the way across; with three it is in column 1 of row 2, 360
    // below the first row.
    const Point at{all.w * (float(i % columns) + 0.5f) / float(columns), all.h * 0.76f - float(i / columns) * 180};
    auto cell = make<Sprite>(i == 10 ? "#ui/gift" : "#ui/quality_" + std::to_string(i % 5));
    cell->setPosition(at);
    page.add(cell);
    // Numbers 0 to 4 take the plain lights, 5 to 9 the strong ones of the same five qualities, so
    // 7 becomes "item_quality_light_strong_2" on the frame "quality_2". The last is the gift with
    // its own light, which stands still.
    auto light = make<Particles>(i == 10 ? "comm_star_light" : "item_quality_light_" + std::string(i > 4 ? "strong_" : "") + std::to_string(i % 5));
    light->leaveBehind(i != 10);
    light->setPosition(at);
    page.add(light, 1);
    const float r = 40;  // round the cell
    // Jumps to a corner and goes round a square of 80, half a second to a side. The lap ends where
    // it began, so the jump at the start of the next one is not seen.
    if (i != 10)
      light->run(moveTo(at + Point{-r, -r}, 0)
                     .then(moveBy({0, 2 * r}, 0.5f))
                     .then(moveBy({2 * r, 0}, 0.5f))
                     .then(moveBy({0, -2 * r}, 0.5f))
                     .then(moveBy({-2 * r, 0}, 0.5f))
                     .forever());
  }
  auto told = make<Label>(gallery::say("随便点，随便画"), 24.f);
  told->setPosition(all.w / 2, 40);
  page.add(told);
  // One touch makes one trail: it is born when the finger comes down and kept in the node's data
  // for the later calls. The reference is weak because the page owns the particles, and a touch
  // that finds them gone is ignored.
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
    // Whatever is neither a beginning nor a move counts as the end: the trail makes no more
    // particles, and confetti goes off where it last was.
    if (touch.phase == Touch::moved || touch.phase == Touch::began) return;
    light->stopMaking();
    auto party = make<Particles>("confetti");
    party->setPosition(light->position());
    page->add(party, 2);
  });
});
