#include "app/component/staff_cards.h"

#include <algorithm>

using namespace stage;

void placeStaffCards(Node& window, size_t count) {
  constexpr float card = 268, around = 32;  // with the gap to the next
  const auto list = window.child<List>("list_all");
  const float scale = list->scale().x, whole = window.size().w, width = std::min(whole, (float(count) * card + around) * scale);
  list->setSize({width / scale, list->size().h});
  list->setPosition((whole - width) / 2, list->position().y);
  showStaffArrows(window);
}

void showStaffArrows(Node& window) {
  const auto list = window.child<List>("list_all");
  const bool more = !list->items().empty() && list->inner().size().w > list->size().w;
  window.child("img_left")->setVisible(more && list->percent() > 1);
  window.child("img_right")->setVisible(more && list->percent() < 99);
}
