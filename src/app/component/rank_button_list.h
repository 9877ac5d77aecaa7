// Captions one below the other, of which one is chosen. They pop in one by one; an arrow says that there are more below.
//
//   auto titles = make<RankButtonManager>([this](Node& button) { show(button.data<NoticeInfo>()); }, 20);
//   titles->addButton("欢迎", notice);
//   titles->selectButton(1, true);
#pragma once

#include <functional>
#include <string_view>

#include "app/component/more_below.h"

class RankButtonManager final : public stage::List {
 public:
  using Chosen = std::function<void(stage::Node& button)>;
  explicit RankButtonManager(Chosen chosen, float font = 0);
  // `more` is kept on the button, as its side data of that type.
  template <class T>
  void addButton(std::string_view caption, T more, int index = 0) {
    auto& button = addButton(caption);
    button.template data<T>() = std::move(more);
    button.setTag(index);
  }
  stage::Node& addButton(std::string_view caption);
  void selectButton(size_t i, bool silent = false);  // from 1
  const stage::Ref<stage::Node>& chosen() const { return cur_btn_; }

 private:
  void select(stage::Node& button, bool silent);
  Chosen chosen_;
  stage::Ref<stage::Node> cur_btn_;
  MoreBelow more_;
  int telling_ = 0;  // the timer that will tell of the choice
};
