/*
 * Prepares a row of staff cards once, then fits the list, its frame and the close button to the
 * number of cards. placeStaffCards() may run again whenever that number or the window's size
 * changes.
 */
#include "app/component/staff_cards.h"

#include <algorithm>

#include "app/helper/component.h"
#include "stage/list.h"

using namespace stage;

void openStaffCards(Node& window) {
  const auto list = window.child<List>("list_all");
  list->setTemplate(window.child("card_panel"));
  helper::component::arrowsBeside(*list, *window.child("img_left"), *window.child("img_right"));
}

void placeStaffCards(Node& window, size_t count) {
  constexpr float card = 268, around = 32, rim = 32, least = 580;  // a card with the gap to the next
  const auto list = window.child<List>("list_all");
  const auto frame = window.child("img_bg"), close = window.child("btn_close");
  // Measured on the screen: two cards at scale 1 take 2 * 268 + 32 = 568, if the window has room.
  // The list's own size is unscaled, hence the division below.
  const float scale = list->scale().x, whole = window.size().w, width = std::min(whole - 2 * rim, (float(count) * card + around) * scale);
  list->setSize({width / scale, list->size().h});
  list->setPosition((whole - width) / 2, list->position().y);
  frame->setSize({std::max(least, width + 48), frame->size().h});
  close->setPosition((whole + frame->size().w) / 2 - 22, close->position().y);
}
