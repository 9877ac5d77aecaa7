// What nodes do over time. Icons race by their easings; tap a tile to see its action.
#include "app/config/color.h"
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;

namespace {

// Two tables drive the page. Each row of the first becomes a lane whose runner loops for as long
// as it lives, eased on the way out by that row's curve. Each row of the second becomes a tile,
// and a tap puts its icon back to rest and runs the row's action from there.
const std::pair<const char*, Ease> eases[] = {{"linear", {}},           {"easeIn", easeIn(3)}, {"easeOut", easeOut(3)}, {"easeInOut", easeInOut(3)},
                                              {"sineInOut", sineInOut}, {"backIn", backIn},    {"backOut", backOut},    {"elasticOut", elasticOut},
                                              {"bounceOut", bounceOut}};

struct Tile {
  const char *icon, *name;
  Action action;
};
const Tile tiles[] = {
    {"#ui/pad", "蹦一蹦", jumpBy({0, 0}, 50, 2, 0.7f)},
    {"#ui/gear", "转一圈", rotateBy(360, 0.8f).ease(sineInOut)},
    {"#ui/heart", "长个子", scaleTo(1.5f, 0.2f).ease(backOut).then(scaleTo(1, 0.3f)).times(2)},
    {"#ui/bulb", "隐个身", fadeOut(0.3f).then(fadeIn(0.3f)).times(2)},
    {"#ui/cup", "变个色", tintTo({90, 160, 255, 255}, 0.3f).then(tintTo({255, 255, 255, 255}, 0.5f))},
    {"#ui/rocket", "绕个弯", curveBy({120, 40}, {60, 140}, {0, 0}, 1).ease(sineInOut)},
};

}  // namespace

PAGE("actions", [](Node& page) {
  const bool lying = page.size().w > page.size().h;
  const float w = lying ? page.size().w * 0.6f : page.size().w - 20, top = page.size().h - 36;
  for (size_t i = 0; i < std::size(eases); ++i) {
    const float y = top - float(i) * 58;
    auto lane = make<Sprite>("#ui/inset");
    lane->setSize({w - 20, 50});
    lane->setPosition(10 + w / 2, y);
    page.add(lane);
    auto name = make<Label>(eases[i].first, 22.f, color("#7b5430"));
    name->setPosition(90, 26);
    lane->add(name);
    auto runner = make<Sprite>("#ui/stick");
    runner->setScale(0.7f);
    runner->setPosition(210, 25);
    // The runner starts at 210 and stops 60 short of the lane's right edge. With w = 700 the lane
    // is 680 wide, so the way is 410 and ends at 620.
    const float way = w - 20 - 210 - 60;
    // The way back undoes the way out, so repeating never drifts. Every lane's round takes 1.6 +
    // 0.5 + 0.4 + 0.3 = 2.8 seconds, which keeps the runners comparable.
    runner->run(moveBy({way, 0}, 1.6f).ease(eases[i].second).then(wait(0.5f)).then(moveBy({-way, 0}, 0.4f).ease(sineInOut)).then(wait(0.3f)).forever());
    lane->add(runner);
  }
  for (size_t i = 0; i < std::size(tiles); ++i) {
    auto tile = make<Sprite>("#ui/sheet");
    tile->setSize({150, 150});
    // The division is done in integers before the cast: tile 3 of three columns lands in column 0,
    // row 1.
    const float column = float(i % (lying ? 2 : 3)), row = float(i / (lying ? 2 : 3));
    tile->setPosition(lying ? Point{w + 100 + column * 170, page.size().h - 110 - row * 170} : Point{130 + column * 190, 250 - row * 165});
    auto icon = make<Sprite>(tiles[i].icon);
    icon->setPosition(75, 90);
    tile->add(icon, 1);
    auto name = make<Label>(gallery::say(tiles[i].name), 20.f, COLOR_INK);
    name->setPosition(75, 32);
    tile->add(name);
    // A tap may interrupt a running action halfway, so whatever the actions change is reset first;
    // otherwise relative ones would start from a crooked state.
    gallery::onTap(*tile, [icon = icon.get(), home = icon->position(), i] {
      icon->stop();
      icon->setPosition(home);
      icon->setRotation(0);
      icon->setScale(1);
      icon->setOpacity(255);
      icon->setColor({});
      icon->run(tiles[i].action);
    });
    page.add(tile);
  }
});
