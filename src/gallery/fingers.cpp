// Two fingers at once: drag the town, pinch it. With a mouse, hold Ctrl for the second finger.
#include "app/config/color.h"
#include "gallery/gallery.h"

using namespace stage;

PAGE("fingers", [](Node& page) {
  auto town = make<Node>();
  town->setPosition(page.centre());
  town->setScale(1.6f);
  constexpr const char* icons[] = {"#ui/town", "#ui/tasks", "#ui/cup", "#ui/gift", "#ui/town", "#ui/rocket", "#ui/pc", "#ui/pad", "#ui/town"};
  // Three by three around the town's own origin, at -90, 0 and 90 each way, so that pinching
  // scales about the middle house. Number 5 lands at 90, 0.
  for (size_t i = 0; i < std::size(icons); ++i) {
    auto house = make<Sprite>(icons[i]);
    house->setPosition(float(i % 3) * 90 - 90, float(i / 3) * 90 - 90);
    town->add(house);
  }
  page.add(town);
  auto hint = make<Label>(gallery::say("拖一拖，或者用两根手指捏一捏（按住 Ctrl 也行）"), 22.f, COLOR_INK);
  hint->setPosition(page.size().w / 2, 50);
  page.add(hint);
  // One finger moves the town by its own step since the last call. Two scale it by how their
  // distance changed: from 100 to 150 apart turns 1.6 into 2.4, held between 0.5 and 4. Fingers
  // that were no more than 1 apart are passed over, since dividing by so little would make the
  // town leap.
  page.onFingers([town = town.get()](std::span<const Touch> fingers) {
    if (fingers.size() == 1)
      town->setPosition(town->position() + fingers[0].at - fingers[0].last);
    else if (const float before = distance(fingers[0].last, fingers[1].last); before > 1)
      town->setScale(std::clamp(town->scale().x * distance(fingers[0].at, fingers[1].at) / before, 0.5f, 4.f));
    return true;
  });
});
