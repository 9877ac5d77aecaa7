// Buttons of every tone, from a layout.
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;

PAGE("buttons", [](Node& page) {
  const auto layout = loadLayout("gallery/buttons");
  layout->setPosition(page.centre());
  page.add(layout);
  auto told = layout->child<Label>("txt_told");
  for (const auto& node : layout->children())
    if (auto* button = dynamic_cast<Button*>(node.get()))
      button->onTouch([told = told.get()](Node& self, const Touch& touch) {
        auto& pressed = static_cast<Button&>(self);
        pressed.setPressed(touch.phase == Touch::began);
        if (touch.phase == Touch::ended) told->setText(pressed.title());
      });
});
