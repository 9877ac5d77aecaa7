#include "app/component/staff_cards.h"

#include <algorithm>

#include "app/app.h"
#include "app/helper/component.h"
#include "stage/list.h"

using namespace stage;

static void showArrows(Node& window) {
  const auto list = window.child<List>("list_all");
  const bool more = !list->items().empty() && list->inner().size().w > list->size().w;
  window.child("img_left")->setVisible(more && list->percent() > 1);
  window.child("img_right")->setVisible(more && list->percent() < 99);
}

void openStaffCards(Node& window) {
  const auto list = window.child<List>("list_all");
  list->setTemplate(window.child("card_panel"));
  for (const auto& [arrow, back] : {std::pair("img_left", true), {"img_right", false}})
    window.child(arrow)->onTouch(app.commClickHandler([list = list.get(), back = back] { helper::component::changeListViewIndexHorizontal(*list, back); }));
  window.every(0.1f, [&window] { showArrows(window); });
}

void placeStaffCards(Node& window, size_t count) {
  constexpr float card = 268, around = 32, rim = 32, least = 580;  // a card with the gap to the next
  const auto list = window.child<List>("list_all");
  const auto frame = window.child("img_bg"), close = window.child("btn_close");
  const float scale = list->scale().x, whole = window.size().w, width = std::min(whole - 2 * rim, (float(count) * card + around) * scale);
  list->setSize({width / scale, list->size().h});
  list->setPosition((whole - width) / 2, list->position().y);
  frame->setSize({std::max(least, width + 48), frame->size().h});
  close->setPosition((whole + frame->size().w) / 2 - 22, close->position().y);
  showArrows(window);
}
