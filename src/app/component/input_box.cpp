/*
 * Builds both question windows through one function that loads the layout, sets the text and wires
 * the buttons. A tap first takes the window away and then runs the answer. InputBox wraps its
 * answers so that they fetch the typed words at that moment, while TestRord passes them on as they
 * are.
 */
#include "app/component/input_box.h"

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

// The window of both: what is asked, and one or two buttons.
void ask(PopupLayer& box, std::string_view layout, const std::string& content, std::pair<std::string, std::function<void()>> first,
         std::pair<std::string, std::function<void()>> second) {
  box.main_node = app.loadJson(&box, layout);
  box.main_node->setScale(0.8f);
  box.main_node->run(scaleTo(1, 0.2f).ease(backOut));
  const auto window = box.main_node->child("img_bg");
  setEven(*window->child<Label>("label_content"), content);
  const auto one = window->child<Button>("btn_1"), two = window->child<Button>("btn_2");
  const auto wire = [&box](Button& button, auto& answer) {
    button.setTitle(answer.first.empty() ? LANG("OK") : answer.first);
    stroke(button);
    button.onTouch(app.commClickHandler([&box, press = answer.second] {
      const Ref<PopupLayer> kept(&box);  // what it answers may ask for the text, and open the next one
      box.removePopFlag();
      box.remove();
      if (press) press();
    }));
  };
  wire(*one, first);
  // An empty caption here means that there is no second answer: its button goes, and the first one
  // moves to the middle.
  if (!second.first.empty()) return wire(*two, second);
  two->remove();
  one->setPosition(window->size().w / 2, one->position().y);
}

template <class Answer>
std::string captionOfSecond(const Answer& answer) {
  // A second answer that does something but has no caption becomes "CANCEL". One with neither
  // stays empty, and so ask() removes its button. A first answer without a caption gets "OK" in
  // ask() instead.
  return answer.press && answer.caption.empty() ? LANG("CANCEL") : answer.caption;
}

}  // namespace

InputBox::InputBox(const std::string& content, const TypedAnswer& first, const TypedAnswer& second, const std::string& text) {
  const auto typed = [&](const std::string& caption, const TypedAnswer& answer) {
    return std::pair(caption, std::function<void()>([this, press = answer.press] {
                       // Read at the tap, when the player has finished typing. The window is
                       // already removed then, but the reference kept in ask() still holds it and
                       // its field.
                       const std::string words = main_node->child<Edit>("img_bg/img_input_bg/textField")->text();
                       if (press) press(words);
                     }));
  };
  ask(*this, "InputBox", content, typed(first.caption, first), typed(captionOfSecond(second), second));
  // Comes after ask(), which loads the layout and sets main_node; before that there is no field to
  // fill.
  main_node->child<Edit>("img_bg/img_input_bg/textField")->setText(text);
}

TestRord::TestRord(const std::string& content, const upward::Choice& first, const upward::Choice& second) {
  ask(*this, "TestRord", content, {first.caption, first.press}, {captionOfSecond(second), second.press});
}
