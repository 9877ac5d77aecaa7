// A window with a list, a button that answers, and an icon that flies to a counter.
#include "gallery/gallery.h"
#include "stage/layout.h"
#include "stage/list.h"

using namespace stage;

namespace {

struct Thing {
  const char *icon, *name, *info;
  int quality, price;
};
constexpr Thing things[] = {
    {"#ui/bulb", "Bright idea 好主意", "Your next game designs itself", 1, 120},  {"#ui/bolt", "Energy drink 能量饮料", "Gives one employee 30 energy", 0, 40},
    {"#ui/cup", "Golden cup 金杯", "For a best seller", 4, 900},                   {"#ui/rocket", "Rocket 火箭", "Ships a game a week early", 3, 650},
    {"#ui/book", "Old manual 旧手册", "Somebody must read it", 0, 15},             {"#ui/chip", "Fast chip 快速芯片", "Half the loading time", 2, 300},
    {"#ui/paint", "Paint box 颜料盒", "Seventeen greens", 1, 80},                  {"#ui/horn", "Megaphone 扩音器", "Everybody hears of you", 2, 260},
};

void fly(Node& layout, const Node& icon) {
  Node& counter = *layout.child("counter");
  const auto flying = icon.clone();
  const Point from = layout.toLocal(icon.toWorld(icon.centre())), to = layout.toLocal(counter.toWorld({23, 23}));
  flying->setPosition(from);
  layout.add(flying, 10);
  flying->run(curveTo(from + Point{-60, 160}, {to.x - 200, to.y}, to, 0.7f).ease(sineIn).with(scaleTo(0.6f, 0.7f)).then(call([&counter] {
    const auto amount = counter.child<Label>("txt_num");
    amount->setText(std::to_string(std::stoi(amount->text()) + 1));
    counter.run(scaleTo(1.15f, 0.08f).then(scaleTo(1, 0.15f)));
  })).then(removeSelf()));
}

}  // namespace

PAGE("shop", [](Node& page) {
  const auto layout = loadLayout("gallery/shop", page);
  Node* window = layout->child("window").get();
  gallery::onTap(*window->child("btn_close"), [=] { window->run(scaleTo(0, 0.2f).ease(backIn).then(wait(0.5f)).then(scaleTo(1, 0.25f).ease(backOut))); });
  window->child<List>("list")->fill(std::size(things), [all = layout.get()](Node& row, size_t i) {
    const Thing& thing = things[i];
    const auto cell = row.child<Sprite>("cell"), icon = row.child<Sprite>("cell/img_icon");
    cell->setPicture("#ui/quality_" + std::to_string(thing.quality));
    icon->setPicture(thing.icon);
    row.child<Label>("txt_name")->setText(thing.name);
    row.child<Label>("txt_info")->setText(thing.info);
    row.child<Button>("btn_buy")->setTitle(std::to_string(thing.price));
    gallery::onTap(*row.child("btn_buy"), [all, icon = icon.get()] { fly(*all, *icon); });
  });
});
