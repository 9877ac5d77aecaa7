// A window with a list, a button that answers, and an icon that flies to a counter.
#include "app/helper/rewards.h"
#include "gallery/gallery.h"
#include "stage/list.h"

using namespace stage;

namespace {

struct Thing {
  const char *icon, *name, *info;
  int quality, price;
};
// Names and descriptions are keys that are translated when a row is filled, and quality picks the
// frame behind the icon.
constexpr Thing things[] = {
    {"#ui/bulb", "好主意", "下一个游戏会自己设计自己", 1, 120},
    {"#ui/bolt", "能量饮料", "员工体力加三十，话也加三十", 0, 40},
    {"#ui/cup", "金杯", "送给畅销游戏", 4, 900},
    {"#ui/rocket", "小火箭", "游戏提前一周上架", 3, 650},
    {"#ui/book", "旧手册", "总得有人读一读", 0, 15},
    {"#ui/chip", "快芯片", "读条时间减半", 2, 300},
    {"#ui/paint", "颜料盒", "光绿色就有十七种", 1, 80},
    {"#ui/horn", "大喇叭", "全城都会听见你", 2, 260},
};

// The label is the only place where the count is kept, so it must hold a plain number. It is read
// on arrival, not at the start: with two icons in the air, 7 becomes 8 and then 9. The counter is
// held by reference and has to outlast the flight.
void fly(Node& counter, const Node& icon) {
  helper::logic::flyTo(icon, counter, [&counter] {
    const auto amount = counter.child<Label>("txt_num");
    amount->setText(std::to_string(std::stoi(amount->text()) + 1));
  });
}

}  // namespace

PAGE("shop", [](Node& page) {
  const auto layout = gallery::lay(page, "shop");
  Node* window = layout->child("window").get();
  // The window is never removed, only shrunk to nothing for half a second, so it comes back with
  // its list as it was.
  gallery::onTap(*window->child("btn_close"), [=] { window->run(scaleTo(0, 0.2f).ease(backIn).then(wait(0.5f)).then(scaleTo(1, 0.25f).ease(backOut))); });
  window->child<List>("list")->fill(std::size(things), [all = layout.get()](Node& row, size_t i) {
    const Thing& thing = things[i];
    const auto cell = row.child<Sprite>("cell"), icon = row.child<Sprite>("cell/img_icon");
    cell->setPicture("#ui/quality_" + std::to_string(thing.quality));
    icon->setPicture(thing.icon);
    row.child<Label>("txt_name")->setText(gallery::say(thing.name));
    row.child<Label>("txt_info")->setText(gallery::say(thing.info));
    row.child<Button>("btn_buy")->setTitle(std::to_string(thing.price));
    // The icon is that of the button's own row, and it flies to the one counter that all rows
    // share.
    gallery::onTap(*row.child("btn_buy"), [all, icon = icon.get()] { fly(*all->child("counter"), *icon); });
  });
});
