// An amount to choose: tap for one, hold for many, or type it.
#include "app/app.h"
#include "app/component/long_toucher.h"
#include "app/config/lang.h"
#include "gallery/gallery.h"
#include "stage/edit.h"

using namespace stage;

namespace {

// Keeps four things in step with one amount: the number typed, the cups on the shelf, the price
// and the room left. Every change, by button or by keyboard, goes through set, which holds the
// amount between 1 and most, so the shelf gets no more than 40 cups.
constexpr int most = 40, price = 12, columns = 10;

// One cup for each, which drops onto the shelf, or goes.
void fill(Node& shelf, int amount) {
  while (int(shelf.children().size()) > amount) shelf.children().back()->remove();
  // The count of children is the only record of the amount shown, so nothing else may be put on
  // the shelf.
  while (int(shelf.children().size()) < amount) {
    const int n = int(shelf.children().size());
    auto cup = make<Sprite>("#items/iced_coffee");
    cup->setSize({56, 56});
    // Cup 13 stands in column 3 of row 1, at 179, 77. It starts 60 higher and falls there.
    const Point place{38 + float(n % columns) * 47, 36 + float(n / columns) * 41};
    cup->setPosition(place + Point{0, 60});
    cup->setOpacity(0);
    cup->run(moveTo(place, 0.35f).ease(bounceOut).with(fadeIn(0.1f)));
    // The division cuts toward zero: cups 0 to 9 get order 10, cups 10 to 19 get 9, so each
    // further row lies behind the one before.
    shelf.add(cup, -n / columns + 10);
  }
}

}  // namespace

PAGE("stepper", [](Node& page) {
  const auto layout = gallery::lay(page, "stepper");
  auto* number = layout->child<Edit>("txt_num").get();
  const auto set = [number, all = layout.get()](int amount) {
    amount = std::clamp(amount, 1, most);
    if (number->text() != std::to_string(amount)) number->setText(std::to_string(amount));
    fill(*all->child("shelf"), amount);
    all->child<Label>("price/txt_num")->setText(std::to_string(amount * price));
    all->child<Label>("txt_room")->setText(amount == most ? LANG("GALLERY_FULL") : LANG("GALLERY_ROOM", {{"num", most - amount}}));
    return amount;
  };
  // The answer is false once the end is reached, 40 going up or 1 going down. An empty field
  // counts as 0, and either button then gives 1.
  const auto step = [=](int by) { return [=](Node&, int) { return set(std::atoi(number->text().c_str()) + by) != (by > 0 ? most : 1); }; };
  onHold(*layout->child("btn_more"), step(1));
  onHold(*layout->child("btn_less"), step(-1));
  number->setAllowed([](char32_t letter) { return letter >= '0' && letter <= '9'; });
  number->onEvent([=](Edit& edit, Edit::Event event) {
    // A field that is empty while somebody types is left so, or he could not clear it to write
    // another number. Only closing it empty puts 1 there.
    if (event != Edit::opened && !edit.text().empty()) set(std::atoi(edit.text().c_str()));
    if (event == Edit::closed && edit.text().empty()) set(1);
  });
  set(17);
});
