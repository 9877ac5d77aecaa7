// A scene whose layout has a "background", which fills the view however it is turned.
#pragma once

#include "app/helper/layout.h"
#include "app/system/game_scene.h"

class BackdropScene : public GameScene {
 protected:
  void landScapeLayoutInit() override { helper::layout::cover(*main_node->child("background")); }
  void portraitLayoutInit() override { landScapeLayoutInit(); }
  void layoutRevise() override { landScapeLayoutInit(); }
};
