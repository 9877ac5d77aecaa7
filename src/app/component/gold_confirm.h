// Asks before points are spent.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "app/system/popup_layer.h"
#include "stage/kinds.h"

class GoldConfirm final : public PopupLayer {
 public:
  struct Offer {
    std::string title, text, sure;  // the caption of the button that spends
    std::function<void()> func;     // what it does
    std::string cancel = {};
    bool hide = false;                 // without "don't ask again"
    std::optional<int64_t> cost = {};  // 0: there is nothing to ask
    int64_t close_time = 0;            // server time when the offer ends, and the question with it
  };
  explicit GoldConfirm(const Offer& offer);
  static inline bool asks = true;  // until the player wants no more such questions; again at every start

 private:
  void onChoseClick();
  stage::Ref<stage::Node> window_;
  stage::Ref<stage::Button> chose_;
};
