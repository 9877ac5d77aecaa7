/*
 * Finds a place's picture and fills a list with item icons from ids written as text.
 */
#include "app/module/outline/places.h"

#include <algorithm>
#include <array>

#include "app/csv/csv.h"
#include "app/helper/component.h"

using namespace stage;

std::string pictureOf(int place) {
  constexpr std::array islands{"Germany_1", "Canada", "Russia", "Australia", "Korea", "China", "Japan", "Brazil", "Germany", "China_2", "America"};
  // Out of range falls to the nearest end: 0 gives the first island, 12 the eleventh.
  return "tour/island_" + std::string(islands[size_t(std::clamp(place, 1, int(islands.size()))) - 1]) + ".png";
}

void showItems(List& list, std::string_view first, std::string_view second) {
  auto items = csv::numbers(first);
  for (const int64_t item : csv::numbers(second)) items.push_back(item);
  list.removeItems();
  list.fill(items.size(), [items](Node& cell, size_t i) { helper::component::showItem(*cell.child<Sprite>("img_item"), items[i], {.tip = true}); });
}
