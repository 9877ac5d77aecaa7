/*
 * Ties listening, layout and the cleaning of sheets and figures to a scene's coming and going.
 * Entering subscribes before the layout calls, and leaving unsubscribes before the cleaning is
 * planned.
 */
#include "app/system/game_scene.h"

#include "app/system/log.h"
#include "app/system/plist.h"
#include "stage/figure.h"

using namespace stage;

GameScene::GameScene(Options options) : options_(options) {
  printft("GameScene:ctor ...");
  if (!options_.keep_sheets) helper::plist::sceneStart();
}

void GameScene::attached() {
  printft("GameScene:onEnter ...");
  hear();
  // A square view is neither, and gets no layout call.
  const bool lying = view().size.w > view().size.h, standing = view().size.w < view().size.h;
  const auto layOut = [&](Node& node) {
    if (auto* laid = dynamic_cast<Orientable*>(&node)) {
      if (lying) laid->landScapeLayoutInit();
      if (standing) laid->portraitLayoutInit();
    }
  };
  layOut(*this);
  // A copy, since a layout call may add or remove children.
  const auto walk = children();
  for (const auto& child : walk) layOut(*child);
}

// The next scene has had the time to ask for what it shares with this one.
void GameScene::detached() {
  printft("GameScene:onExit ...");
  hush();
  if (options_.keep_sheets && options_.keep_armatures) return;
  // The options are copied because the scene may be gone a second later.
  stage::after(1, [options = options_] {
    if (!options.keep_armatures) dropFigures();
    if (!options.keep_sheets) helper::plist::doClear();
  });
}
