/*
 * Fills a bar by a fifth for each star, and lets newly won stars drop onto it as sprites that
 * remove themselves.
 */
#include "app/component/star_row.h"

#include "app/helper/music.h"

using namespace stage;

namespace {
constexpr int stars = 5;
constexpr float apart = 0.3f;
}  // namespace

void showStars(Bar& row, float count) { row.setPercent(count * 100 / stars); }

void winStars(Bar& row, int before, int now) {
  showStars(row, float(before));
  const Size size = row.size();
  // From 1 to 3, the stars with index 1 and 2 fall, the second 0.3 s later; each fills the bar as
  // it lands. Nothing falls if `now` isn't above `before`.
  for (int i = before; i < std::min(now, stars); ++i) {
    const auto star = make<Sprite>("#ui/star");
    star->setSize({size.h * 1.2f, size.h * 1.2f});
    star->setPosition(size.w * (float(i) + 0.5f) / stars, size.h / 2);
    star->setScale(3);
    star->setOpacity(0);
    row.add(star);
    star->run(wait(float(i - before) * apart)
                  .then(fadeTo(255, 0.1f).with(scaleTo(1, 0.2f).ease(easeIn())))
                  .then(call([&row, i] {
                    showStars(row, float(i + 1));
                    helper::music::playSound("star_gained");
                  }))
                  .then(scaleTo(1.3f, 0.08f))
                  .then(fadeTo(0, 0.15f))
                  .then(removeSelf()));
  }
}
