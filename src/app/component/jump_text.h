// A text whose pieces jump one after another, in a wave: "Load;ing; ..."
#pragma once

#include <string_view>
#include <vector>

#include "stage/kinds.h"

class JumpText : public stage::Node {
 public:
  struct Look {
    float font_size = 20;
    stage::Color font_color{255, 255, 255};
    float speed = 0.2f;  // seconds up, and as many down
    float jump_height = 10;
    std::string_view spliter = ";";
  };
  explicit JumpText(std::string_view text) : JumpText(text, Look()) {}
  JumpText(std::string_view text, const Look& look);

 private:
  std::vector<stage::Ref<stage::Node>> pieces_;
  size_t next_ = 0;
};
