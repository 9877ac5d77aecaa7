// What came of a stage, above everything in its window: its stars, or comfort. A tap takes it away.
#pragma once

#include <functional>
#include <string>

#include "stage/kinds.h"

class ResultView final : public stage::Panel {
 public:
  struct What {
    bool won;
    int stars;
    bool counts;                         // towards the country's
    const char* failed;                  // the text that tells why
    float pause, burst;                  // seconds until a tap counts, and until the animation
    std::string who = "secretary_half";  // cheers, or takes it to heart
    stage::Ref<stage::Node> over = {};   // what it lies on; none: the middle of the screen
  };
  ResultView(const What& what, std::function<void()> tapped);

 private:
  void fit();
  stage::Ref<stage::Node> showStars(int stars, bool count);
  stage::Ref<stage::Node> comfort(const What& what);

  const stage::Ref<stage::Node> over_;
  stage::Ref<stage::Node> layout_, panel_;
};
