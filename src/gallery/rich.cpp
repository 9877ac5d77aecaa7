// Marked-up texts as the game writes them, and a field to write some in.
#include "app/component/rich_text.h"
#include "gallery/gallery.h"
#include "stage/edit.h"

using namespace stage;

PAGE("rich", [](Node& page) {
  const auto layout = gallery::lay(page, "rich");
  auto* shown = layout->child<Label>("txt_shown").get();
  auto* typed = layout->child<Edit>("input").get();
  typed->onEvent([=](Edit& edit, Edit::Event) { setRich(*shown, edit.text()); });
  setRich(*shown, typed->text());
});
