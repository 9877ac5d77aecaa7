// How one scene gives way to another.
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;

// Each button enters a night scene by its own transition, and a tap there opens this page again by
// the same one, so every way is seen in both directions.
PAGE("transitions", [](Node& page) {
  const auto layout = gallery::lay(page, "transitions");
  constexpr std::pair<const char*, Transition> ways[] = {{"cut", {}},
                                                         {"fade", {Transition::fade, 0.8f}},
                                                         {"light", {Transition::fade, 0.8f, {255, 246, 226, 255}}},
                                                         {"cross", {Transition::crossFade, 0.8f}},
                                                         {"shrink", {Transition::shrinkGrow, 0.8f}}};
  // The handlers run long after ways is gone, so each keeps a copy of its transition.
  for (const auto& [name, how] : ways)
    gallery::onTap(*layout->child(name), [how = how] {
      auto night = make<Scene>();
      loadLayout("gallery/night", *night);
      // The tap is heard by the first node of the night layout, so that layout must have one.
      gallery::onTap(*night->children()[0], [how] { gallery::open("transitions", how); });
      enter(night, how);
    });
});
