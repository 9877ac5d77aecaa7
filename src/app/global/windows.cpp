#include "app/global/windows.h"

#include "app/system/popup_layer.h"

PopupLayer* openWindow(std::string_view name, const Args& args) {
  for (const auto& [path, make] : Registry<PopupLayer>::all())
    if (path.ends_with(name) && path[path.size() - name.size() - 1] == '.') return &ADD_TO_SCENE(make(args));
  return nullptr;
}
