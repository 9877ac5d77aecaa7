// A pair of arrows that lead through pages, bobbing beside them. A held one goes on paging.
#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "app/component/long_toucher.h"
#include "stage/kinds.h"

class PageArrow : public stage::Node {
 public:
  using Turn = std::function<void(bool left, PageArrow&)>;
  PageArrow(float distance, Turn turn, std::string_view picture = "#widgets/page_arrow");  // a picture that points to the right
  void setArrowVisible(std::optional<bool> left, std::optional<bool> right = {});          // on the first page there is no way back
  void setArrowStop(bool left);
  void arrowSpeed(bool left, bool fast);  // how it bobs

 protected:
  void onExit() override { toucher_.stop(); }

 private:
  stage::Button& arrow(bool left) { return *(left ? left_arrow_ : right_arrow_); }
  float x(bool left) const { return (left ? -1 : 1) * (distance_ / 2 + 5); }
  float distance_;
  stage::Ref<stage::Button> left_arrow_, right_arrow_;
  LongToucher toucher_;
};
