// Lines that the secretary says outside any lesson, one after another:
//
//   global->dialog.start_dialog("<say:1>Good morning.</say><say:2>There is mail.</say>");
//   global->dialog.showDailog();
//   global->dialog.delete_cur_content();  // the next one's turn
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>

#include "stage/node.h"

class DialogManager {
 public:
  struct Say {
    std::string id, content;
  };
  void start_dialog(std::string_view text);  // forgets what was left
  const Say* cur_hero_content() const { return half_say_list_.empty() ? nullptr : &half_say_list_.front(); }
  void delete_cur_content() {
    if (!half_say_list_.empty()) half_say_list_.pop_front();
  }
  void showDailog();
  void cleanDialogLayer();

 private:
  std::deque<Say> half_say_list_;
  stage::Weak<stage::Node> box_;
};

// The secretary with one line; a tap lets her go.
extern std::function<stage::Ref<stage::Node>(std::string_view content)> dialog_look;
