/*
 * Lays a slider with three stops over the screen and turns its position into a zoom of the map. A
 * pinch or double tap on the map brings the panel up, dragging keeps it there, and other slider
 * events go to snap(), which picks the nearest stop, zooms around the middle and starts the fade.
 */
#include "app/component/map_zoom.h"

#include <fmt/format.h>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "stage/scene.h"

using namespace stage;

MapZoom::MapZoom(MapView& map) : map_(map) {
  const auto layout = app.loadJson(nullptr, "zone/MapZone");
  layout->setPosition(0, 0);
  add(layout);
  panel_ = layout->child("img_map_zone");
  slider_ = panel_->child<Slider>("slider");
  panel_->onTouch(app.commClickHandler([this] { mapSliderHide(true); }));
  slider_->onChange([this](Slider&, Slider::Event event) {
    if (event == Slider::pressed || event == Slider::moved) return mapSliderHide(false);
    snap();
  });
  map_.onPinch = [this] { mapSliderHide(true); };
  show(0);
  place();
  panel_->setVisible(false);  // until somebody asks
}

void MapZoom::place() { setPosition(view().centre() - Point{0, 200}); }

void MapZoom::layoutRevise() {
  place();
  mapSliderHide(true);
}

void MapZoom::mapSliderHide(bool fade) {
  constexpr int fading = 1;
  // An earlier fade would otherwise run on and hide the panel under the finger.
  panel_->stop(fading);
  panel_->setVisible(true);
  panel_->setOpacity(255);
  if (fade) panel_->run(wait(1.5f).then(fadeOut(1)).then(hide()).tagged(fading));
}

// The first stop is asked for anew, since the least zoom depends on the view's shape.
float MapZoom::zoomOf(int step) const { return step == 0 ? map_.limits().least : step == 1 ? 0.35f : 0.5f; }

void MapZoom::show(int step) {
  for (int i = 0; i < 3; ++i)
    setRich(*panel_->child<Label>("num" + std::to_string(i + 1)), fmt::format("<{}>{:.1f}", i == step ? "y+3" : "w", 1 + 0.5f * float(i)));
  slider_->setPercent(float(step) * 50);
}

void MapZoom::snap() {
  app.clickProtect(*slider_, 0.3f);
  // The borders lie halfway between the stops, so 60 percent goes to step 1 and back to 50.
  const int step = slider_->percent() <= 25 ? 0 : slider_->percent() <= 75 ? 1 : 2;
  show(step);
  map_.scaleByPoint(map_.centre(), zoomOf(step), true);
  mapSliderHide(true);
}
