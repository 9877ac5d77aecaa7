// What the tutorial lays over a whole scene.
#pragma once

#include <string_view>

#include "app/system/game_scene.h"
#include "stage/kinds.h"

class GuideSheet : public stage::Node, public Orientable {
 public:
  explicit GuideSheet(std::string_view layout);

 protected:
  virtual void arrange() {}  // after the layout: also whenever the view has turned
  stage::Ref<stage::Node> main_node;

 private:
  void layoutRevise() override;
};

// Its tip stands where the node does. "80;-20" lets it slide there, again and again; without, it taps.
stage::Ref<stage::Node> pointingFinger(std::string_view way = "");

// Stands a few points outside of what is meant, and breathes.
stage::Ref<stage::Sprite> breathingFrame();
void surround(stage::Sprite& frame, const stage::Rect& what, const stage::Node* node);  // the node that is there

// "h,v;80,-150": 80 points right of the middle of the view and 150 below it. The letters are those of helper::layout::align().
void alignAs(stage::Node& node, std::string_view place);
