/*
 * Finds the window's maker by its path, calls it with the arguments and puts the result into the
 * scene.
 */
#include "app/global/windows.h"

#include "app/system/popup_layer.h"

PopupLayer* openWindow(const Back& way) {
  const auto maker = Registry<PopupLayer>::all().find(way.path);
  return maker == Registry<PopupLayer>::all().end() ? nullptr : &ADD_TO_SCENE(maker->second(way.args));
}
