// Everything that can lie in the bag, as all windows show it. A tap tells what it is.
#include "app/component/rich_text.h"
#include "app/config/ids.h"
#include "app/csv/tables/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "app/helper/tip.h"
#include "gallery/gallery.h"
#include "stage/list.h"

using namespace stage;
using namespace helper;

PAGE("items", [](Node& page) {
  const auto layout = gallery::lay(page, "items");
  auto* list = layout->child<List>("list").get();
  auto* told = layout->child<Label>("txt_tip").get();
  auto* big = layout->child("big").get();
  // Clears the large icon before adding the new one, or they would pile up. The id must be in the
  // item table, as its row is used unchecked.
  const auto show = [=](int64_t id) {
    const auto row = csv::item(id);
    setRich(*told, tip::item(*row, {gallery::say("魔法赛车手"), 87}));
    big->clear();
    const auto icon = component::createItemIcon(id);
    layout::addChildCenter(*big, icon);
    action::scalePop(*icon);
  };
  // The cell carries its own copy of show and of the id, so it still works after the page function
  // has returned.
  const auto add = [=](int64_t id, int64_t count) {
    auto cell = component::createItemIcon(id, {.count = count});
    gallery::onTap(*cell, [=] { show(id); });
    list->append(cell);
  };
  for (const int64_t game : {1001, 1012, 3168, 6014, 12225}) add(game, 1);
  for (const int64_t id : {50001, 50002, 50005, 111, 121}) add(id, 7);
  // These are appended directly instead of through add, so a tap on them shows nothing.
  for (const auto& wanted : {std::array{20, 0, 2, 0}, {45, 4, 0, 3}, {75, 11, 7, 5}, {85, 2, 13, 9}, {100, 15, 15, 7}})
    list->append(logic::getGameIconUnknew(wanted[0], wanted[1], wanted[2], wanted[3]));
  // Gives each item a different-looking count without chance: 7, 49, 343, then 2401 % 1999 = 402,
  // then 815. As 1999 is prime, the count never becomes 0.
  int64_t count = 1;
  for (const auto& row : csv::item)
    if (row.item_type != item_type::game && row.item_type != item_type::staff_card && row.item_type != item_type::piece)
      add(row.item_id, count = count * 7 % 1999);
  // Fills the tip and the large icon before anyone has tapped.
  show(12225);
});
