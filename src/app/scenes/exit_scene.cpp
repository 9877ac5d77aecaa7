// The client can't start: one message, and one way out.
#include "app/app.h"
#include "app/config/lang.h"
#include "app/system/log.h"
#include "app/system/upward.h"

// The message comes as the scene's argument and serves twice, in the log and as the window's
// title.
class ExitScene final : public GameScene {
 public:
  explicit ExitScene(std::string message) : message_(std::move(message)) {}

 private:
  void onEnter() override {
    printft("ExitScene:onEnter ... the client can't go on: {}", message_);
    // Not closable, so that OK, which ends the game, is the only answer.
    upward::ask({.title = message_, .first = {LANG("OK"), [] { app.exitGame(); }}, .closable = false});
  }
  std::string message_;
};
SCENE("ExitScene", ExitScene, std::string);
