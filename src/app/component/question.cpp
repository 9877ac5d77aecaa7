#include "app/component/question.h"

#include "app/app.h"
#include "app/config/lang.h"
#include "app/system/node_ext.h"

using namespace stage;

void Question::open(std::string_view layout) {
  main_node = app.loadJson(this, layout);
  main_node->setScale(0.8f);
  main_node->run(scaleTo(1, 0.2f).ease(backOut));
}

void Question::answers(Button& button, const upward::Choice& choice) {
  button.setTitle(choice.caption.empty() ? LANG("OK") : choice.caption);
  stroke(button);
  button.onTouch(app.commClickHandler([this, choice] {
    if (answered_) return;
    answered_ = !choice.keep_open;
    if (answered_) main_node->run(wait(0.35f).then(scaleTo(0.85f, 0.15f).with(fadeOut(0.15f))));
    after(0.5f, [this, choice] {
      const auto press = choice.press;  // it may open the next window
      if (!choice.keep_open) {
        removePopFlag();
        remove();
      }
      if (press) press();
    });
  }));
}

void Question::onPopClose() {
  if (!answered_) removePopSelf();
}
