// One line to type in, with the system's input method.
#pragma once

#include <functional>
#include <string>

#include "stage/kinds.h"

namespace stage {

class Edit : public Node {
 public:
  enum Event : uint8_t { opened, changed, confirmed, closed };
  Edit();
  void setText(std::string_view text);
  const std::string& text() const { return text_; }
  void setHint(std::string_view text);                     // shown while it is empty
  const std::string& hint() const { return hint_; }
  void setPassword(bool on);                               // shows dots
  void setMost(size_t letters) { most_ = letters; }        // 0: as many as one likes
  void setAllowed(std::function<bool(char32_t)> test) { allowed_ = std::move(test); }
  Label& label() { return *label_; }                       // font, colour, alignment
  void setHintColor(Color color);
  void open();                                             // a tap does the same; one box is open at a time
  void close();
  bool isOpen() const { return open_; }
  void type(std::string_view text);                        // as the keyboard does
  void key(int code);                                      // SDL key codes: backspace, arrows, return ...
  void onEvent(std::function<void(Edit&, Event)> listener) { event_ = std::move(listener); }
  void setSize(Size) override;
  Ref<Node> clone() const override;

 protected:
  void onExit() override;

 private:
  void show();
  std::string text_, hint_;
  Ref<Label> label_;
  Ref<Panel> cursor_;
  std::function<bool(char32_t)> allowed_;
  std::function<void(Edit&, Event)> event_;
  Color color_, hint_color_{150, 130, 110, 255};
  size_t most_ = 0, at_ = 0;
  bool password_ = false, open_ = false;
  int typed_ = 0, keys_ = 0, touches_ = 0;
};

}  // namespace stage
