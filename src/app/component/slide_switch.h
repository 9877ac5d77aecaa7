// On or off: a knob on a track, to tap or to drag.
#pragma once

#include <functional>

#include "stage/kinds.h"

class SlideSwitch final : public stage::Node {
 public:
  using Turned = std::function<void(SlideSwitch&, bool on)>;
  struct Pictures {
    std::string_view knob = "#ui/knob", on = "#ui/bar_go", off = "#ui/bar";
    stage::Size track = {};     // as large as the pictures
    bool knob_on_ends = false;  // its middle reaches the ends of the track
  };
  SlideSwitch(bool on, Turned turned) : SlideSwitch(on, std::move(turned), Pictures{}) {}
  SlideSwitch(bool on, Turned turned, const Pictures& pictures);
  void setOn(bool on);
  bool isOn() const { return is_on_; }

 private:
  void drag(const stage::Touch& touch);
  stage::Point place(bool on) const;
  bool is_on_;
  Turned turned_;
  stage::Ref<stage::Sprite> knob_, on_, off_;
  float end_;  // how far its middle stays from the ends
};
