/*
 * Opens a window that grows into place and gives its buttons their answers. A tap locks the window
 * unless it is to stay open, and half a second later the window is removed and the answer runs.
 */
#include "app/component/asking.h"

#include "app/app.h"
#include "app/config/lang.h"
#include "app/helper/animation.h"
#include "app/system/node_ext.h"

using namespace stage;

Node& Asking::open(std::string_view layout) {
  main_node = app.loadJson(this, layout);
  main_node->setScale(0.8f);
  main_node->run(scaleTo(1, 0.2f).ease(backOut));
  return *main_node;
}

void Asking::answers(Button& button, const upward::Choice& choice, bool cheers) {
  button.setTitle(choice.caption.empty() ? LANG("OK") : choice.caption);
  stroke(button);
  button.onTouch(app.commClickHandler([this, &button, choice, cheers] {
    if (answered_) return;
    if (cheers) {
      const auto burst = helper::animation::createByName("start_game", removeSelf());
      burst->setPosition(button.centre() + Point{0, 50});
      button.add(burst, 1);
    }
    answered_ = !choice.keep_open;
    after(0.5f, [this, choice] {
      // Copied first, because remove() may destroy the window and this closure with it.
      const auto press = choice.press;  // it may open the next window
      if (!choice.keep_open) {
        removePopFlag();
        remove();
      }
      if (press) press();
    });
  }));
}

void Asking::onPopClose() {
  // After an answer the timer removes the window; doing it here could lose the answer that is
  // still waiting.
  if (!answered_) remove();
}
