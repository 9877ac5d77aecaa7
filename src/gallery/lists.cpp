// Lists that bounce, snap and grow; pages that turn. Throw them.
#include "app/config/lang.h"
#include "gallery/gallery.h"
#include "stage/list.h"

using namespace stage;

PAGE("lists", [](Node& page) {
  const auto layout = gallery::lay(page, "lists");
  auto* told = layout->child<Label>("txt_told").get();

  // A thousand rows: the first are there at once, the rest come while you look.
  auto* rows = layout->child<List>("rows").get();
  // Called for each row as it comes into being; the index counts from 0, the number shown from 1.
  rows->fill(1000, [=](Node& row, size_t i) {
    row.child<Label>("txt_name")->setText(LANG("GALLERY_ROW", {{"num", i + 1}}));
    // The index is asked for at the tap and not taken from i, because removals shift the rows.
    // Once row 3 is gone, the row that says 4 stands at index 2.
    gallery::onTap(*row.child("btn_drop"), [=, row = &row] { rows->removeItem(size_t(rows->indexOf(*row))); });
  });
  // Takes the text from the row itself, as the index no longer matches the number shown once rows
  // have been dropped.
  rows->onItem([=](Node& row, size_t) { told->setText(row.child<Label>("txt_name")->text()); });
  rows->onEvent([=](List&, List::Event event) {
    if (event == List::bouncedAtEnd) told->setText(gallery::say("到底了"));
    if (event == List::bouncedAtStart) told->setText(gallery::say("到顶了"));
  });

  constexpr const char* icons[] = {"#ui/gem", "#ui/gift", "#ui/cup", "#ui/crown", "#ui/rocket", "#ui/bulb", "#ui/pad", "#ui/clock"};
  // Serves both the strip and the grid, whose cells must be sprites with a child "img_icon".
  // Frames go round by five and icons by eight: cell 13 gets "quality_3" and the bulb.
  const auto dress = [=](Node& cell, size_t i) {
    static_cast<Sprite&>(cell).setPicture("#ui/quality_" + std::to_string(i % 5));
    cell.child<Sprite>("img_icon")->setPicture(icons[i % std::size(icons)]);
  };
  auto* strip = layout->child<List>("strip").get();
  strip->fill(20, dress);
  layout->child<List>("grid")->fill(60, dress);
  gallery::onTap(*layout->child("btn_back"), [=] { strip->showItem(0, 0.5f); });
  gallery::onTap(*layout->child("btn_on"), [=] { strip->scrollTo(100, 0.5f); });

  auto* pages = layout->child<Pages>("pages").get();
  // Pages count from 0, the text from 1.
  pages->onTurn([=](size_t turned) { told->setText(LANG("GALLERY_PAGE", {{"num", turned + 1}})); });
});
