// A column of texts, each perhaps with a value at the right, that tells by an arrow when there is more below.
//
//   view->pushText({"<o>Income"}, {"1,200"});
#pragma once

#include <string>

#include "app/component/more_below.h"
#include "app/component/rich_text.h"

class PropertyView : public stage::List {
 public:
  struct Text {  // markup
    std::string text = {};
    float size = 20;
    stage::Color color = COLOR_ORANGE;  // reads well on the cream of windows
    stage::Point offset = {};
    float line = 0;   // height of a line; 0: as the letters need
    int64_t pop = 0;  // what a value has grown by: rises beside it, and fades
  };
  explicit PropertyView(stage::Size size);
  void pushText(const Text& text) { pushText(text, Text()); }
  void pushText(const Text& text, const Text& value);
  void pushSpace(float height = 22);
  void pushCenterNode(stage::Ref<stage::Node> node);
  void pushLine();

 protected:
  void onEnter() override;

 private:
  stage::Ref<stage::Node> row(float height);
  MoreBelow more_;
};
