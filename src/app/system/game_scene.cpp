#include "app/system/game_scene.h"

#include "app/system/log.h"

using namespace stage;

namespace {

double newest = 0;                               // when the last scene was made: what it shows is loaded from then on

// Shared by all scenes, or by both hubs.
bool stays(std::string_view sheet) {
  const auto main = sheet.find("Main");
  return sheet == "ui" || sheet.find("font") != sheet.npos || sheet.find("public") != sheet.npos ||
         (main != sheet.npos && main + 5 == sheet.size() && isdigit(uint8_t(sheet.back())));
}

}  // namespace

GameScene::GameScene(Options options) : options_(options) {
  if (!options_.keep_sheets) newest = now();
}

void GameScene::attached() {
  hear();
  const bool lying = view().size.w > view().size.h, standing = view().size.w < view().size.h;
  const auto layOut = [&](Node& node) {
    if (auto* laid = dynamic_cast<Orientable*>(&node)) {
      if (lying) laid->landScapeLayoutInit();
      if (standing) laid->portraitLayoutInit();
    }
  };
  layOut(*this);
  const auto walk = children();
  for (const auto& child : walk) layOut(*child);
}

// The next scene has had the time to ask for what it shares with this one.
void GameScene::detached() {
  hush();
  if (!options_.keep_sheets) stage::after(1, [] { dropSheets(newest, stays); });
}
