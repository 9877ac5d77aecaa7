// A small panel that rises from the lower edge of the screen, over a hub. A second one may stand above it.
//
//   struct BoxPanel final : LowPanel { BoxPanel() : LowPanel("box/BoxPanel") {} };
#pragma once

#include "app/system/popup_layer.h"

class LowPanel : public PopupLayer {
 public:
  enum Row : uint8_t { first, second };

 protected:
  explicit LowPanel(std::string_view layout, Row row = first);
  void onPopClose() override { remove(); }
  void pointDown(float x);  // from the second panel at what it belongs to, so far from the middle
  static void removeAll();  // both

 private:
  void layoutRevise() override { place(); }
  void place();
  Row row_;
};
