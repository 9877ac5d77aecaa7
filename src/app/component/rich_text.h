// The game's inline markup, and the widgets that show it.
//
//   "<r>late<=> again"   red, then plain
//   "<w+5>Title"         white and five points larger; "<bb-2>" is smaller
//   "<*1>100<|>"         a picture, a number, a new line
//
// Players' names pass through here as well: any text is safe, and no size or number in it can do harm.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/config/color.h"
#include "stage/kinds.h"

struct RichLook {
  float font = 20;
  stage::Color color = COLOR_WHITE;  // until a tag sets another one, and after "<=>"
  float line = 0;                    // height of each line in points; 0: as the letters need
  float width = 0;                   // wraps there; 0: breaks only at "<|>"
  stage::Outline outline{};
};

std::vector<stage::Run> richRuns(std::string_view text, const RichLook& look = {});
stage::Frame richPicture(int number);  // empty if there is none

// Text that grows: each piece begins in its own plain look, right behind what is there.
class RichText : public stage::Label {
 public:
  explicit RichText(std::string_view text = "", const RichLook& look = {});
  void pushText(std::string_view text, const RichLook& look = {});  // the last width holds for the whole
  void pushNode(stage::Ref<stage::Node> node);                      // stands among the letters

 private:
  void lay();
  std::vector<stage::Run> runs_;
  std::vector<stage::Ref<stage::Node>> nodes_;
  float width_ = 0;
};

// Markup on a label: in its own font, colour, outline and box.
void setRich(stage::Label& label, std::string_view text, float line = 0);
std::string richOf(const stage::Label& label);  // the markup it shows, or its plain text
