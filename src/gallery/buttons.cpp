// Buttons of every tone, from a layout.
#include "gallery/gallery.h"

using namespace stage;

// Gives each direct child of the layout that is a Button a tap that writes its title into
// txt_told.
PAGE("buttons", [](Node& page) {
  const auto layout = gallery::lay(page, "buttons");
  auto* told = layout->child<Label>("txt_told").get();
  for (const auto& node : layout->children())
    if (auto* button = dynamic_cast<Button*>(node.get())) gallery::onTap(*button, [=] { told->setText(button->title()); });
});
