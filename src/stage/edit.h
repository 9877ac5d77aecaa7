// One line to type in, with the system's input method.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "stage/kinds.h"

namespace stage {

class Edit : public Node {
 public:
  enum Event : uint8_t { opened, changed, confirmed, closed };
  Edit();
  void setText(std::string_view text);
  const std::string& text() const { return text_; }
  void setHint(std::string_view text);  // shown while it is empty
  const std::string& hint() const { return hint_; }
  void setPassword(bool on);                            // shows dots
  void setMost(size_t letters) { most_ = letters; }     // 0: as many as one likes
  void setPictures(std::function<Frame(char32_t)> of);  // letters that are seen as pictures
  void setAllowed(std::function<bool(char32_t)> test) { allowed_ = std::move(test); }
  Label& label() { return *label_; }  // font, colour, alignment
  void setHintColor(Color color) { hint_label_->setTextColor(color); }
  void open();  // a tap does the same; one box is open at a time
  void close();
  bool isOpen() const { return open_; }
  void type(std::string_view text);  // as the keyboard does
  void key(int code);                // SDL key codes: backspace, arrows, return ...
  void onEvent(std::function<void(Edit&, Event)> listener) { event_ = std::move(listener); }
  Ref<Node> clone() const override;

 protected:
  void detached() override { close(); }
  void draw(Canvas&) override;  // puts the line and its cursor where they belong

 private:
  void show();
  void put(std::u32string letters);
  void tell(Event event);
  std::u32string shown() const;       // the letters as one sees them
  float width(size_t letters) const;  // of the first ones
  std::vector<Run> runs(std::u32string_view letters) const;
  std::string text_, hint_, composing_;
  Ref<Node> line_;  // shows nothing beyond itself of what follows
  Ref<Label> label_, hint_label_;
  Ref<Panel> cursor_;
  std::function<bool(char32_t)> allowed_;
  std::function<Frame(char32_t)> pictures_;
  std::function<void(Edit&, Event)> event_;
  size_t most_ = 0, at_ = 0;  // the cursor stands before the letter `at_`
  bool password_ = false, open_ = false;
  int typed_ = 0, composed_ = 0, keys_ = 0, touches_ = 0;
};

}  // namespace stage
