// Lines to type in: a name, a number, a secret.
#include "gallery/gallery.h"
#include "stage/edit.h"

using namespace stage;

// Lets three fields be typed in and repeats each change in one shared label; the number field
// takes digits only.
PAGE("typing", [](Node& page) {
  const auto layout = gallery::lay(page, "typing");
  auto* told = layout->child<Label>("txt_told").get();
  layout->child<Edit>("number")->setAllowed([](char32_t c) { return c >= '0' && c <= '9'; });
  for (const char* name : {"name", "number", "secret"})
    layout->child<Edit>(name)->onEvent([told](Edit& edit, Edit::Event event) {
      // Other events, such as opening and closing, leave the label as it was.
      if (event == Edit::changed) told->setText(gallery::say("你写了：") + edit.text());
    });
});
