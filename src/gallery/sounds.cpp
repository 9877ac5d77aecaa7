// Every sound to press, and the tunes, which fade into each other.
#include "gallery/gallery.h"
#include "stage/sound.h"

using namespace stage;

PAGE("sounds", [](Node& page) {
  constexpr const char* tunes[] = {"login", "company", "district", "guide"};
  constexpr const char* effects[] = {"button_click", "item_click",       "panel_open",  "panel_close", "warning",  "error",
                                     "coins_added",  "experience_added", "items_added", "number_tick", "level_up", "reward_burst", "list_tick", "key_pressed", "1", "6"};
  const float w = page.size().w, h = page.size().h;
  const int columns = w > h ? 4 : 3;
  const auto button = [&](const char* picture, const std::string& title, float room, Point at, std::function<void()> play) {
    auto made = make<Button>(picture, title);
    made->setSize({room - 16, 64});
    made->label().setFont(20);
    made->setPosition(at);
    made->onTouch([play](Node& self, const Touch& touch) {
      static_cast<Button&>(self).setPressed(touch.phase == Touch::began);
      if (touch.phase == Touch::began) play();
    });
    page.add(made);
  };
  int n = 0;
  for (const char* name : tunes) {
    button("#ui/button_go", name, w / 5, {w * (float(n) + 0.5f) / 5, h * 0.86f}, [name] { sound::play(name); });
    ++n;
  }
  button("#ui/button_warn", "silence", w / 5, {w * 4.5f / 5, h * 0.86f}, [] { sound::stop(); });
  n = 0;
  for (const char* name : effects) {
    button("#ui/button_calm", isdigit(uint8_t(*name)) ? "voice " + std::string(name) : name, w / float(columns), {w * (float(n % columns) + 0.5f) / float(columns), h * 0.64f - float(n / columns) * 84}, [name] { sound::effect(name); });
    ++n;
  }
});
