// The title, until the login has its screen.
#include "app/app.h"
#include "stage/layout.h"
#include "stage/scene.h"

class LoginScene final : public GameScene {
  void onEnter() override { main_node = app.loadJson(this, "Title"); }
};
SCENE("LoginScene", LoginScene);
