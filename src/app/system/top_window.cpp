/*
 * Walks the running scene's children and keeps the last window that isn't closing, so one sliding
 * out is passed over.
 */
#include "app/system/top_window.h"

#include "app/system/popup_layer.h"
#include "stage/scene.h"

using namespace stage;

PopupLayer* topWindow() {
  PopupLayer* top = nullptr;
  if (running())
    for (const auto& child : running()->children())
      if (auto* window = dynamic_cast<PopupLayer*>(child.get()); window && !window->closing()) top = window;
  return top;
}
