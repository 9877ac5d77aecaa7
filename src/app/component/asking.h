// The base of windows that ask: the answer is heard half a second after the tap, when the window has gone.
#pragma once

#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/kinds.h"

class Asking : public PopupLayer {
 protected:
  using PopupLayer::PopupLayer;
  stage::Node& open(std::string_view layout);  // its window grows onto the screen
  // `cheers`: a burst of light on the button, as it is pressed.
  void answers(stage::Button& button, const upward::Choice& choice, bool cheers = false);

 private:
  void onPopClose() override;
  bool answered_ = false;
};
