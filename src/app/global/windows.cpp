#include "app/global/windows.h"

#include "app/system/popup_layer.h"

PopupLayer* openWindow(std::string_view path, const Args& args) {
  const auto maker = Registry<PopupLayer>::all().find(path);
  return maker == Registry<PopupLayer>::all().end() ? nullptr : &ADD_TO_SCENE(maker->second(args));
}
