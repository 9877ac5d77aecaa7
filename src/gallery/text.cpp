// Letters in two languages: outlines, shadows, wrapping, pictures among them, and words that hear a tap.
#include "app/config/color.h"
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;
using gallery::say;

// Sets a label from runs that differ in colour, size and picture, and answers taps on two of them.
// The ids given to the runs here are what the touch handler gets back from runAt, so both must
// change together.
PAGE("text", [](Node& page) {
  const auto layout = gallery::lay(page, "text");
  const Color ink = COLOR_INK, link = color("#1c66b6");
  auto* mixed = layout->child<Label>("txt_mixed").get();
  mixed->setRuns({{.text = say("热门游戏能赚 "), .color = ink},
                  {.size = 34, .picture = picture("#ui/coin")},
                  {.text = "1,250", .color = color("#a35200"), .size = 34},
                  {.text = say("，每天都有。不信去问"), .color = ink},
                  {.text = say("米娅"), .color = link, .underlined = true, .id = 1},
                  {.text = say("，或者"), .color = ink},
                  {.text = say("整个团队"), .color = link, .underlined = true, .id = 2}},
                 360);
  // The touch is turned into the label's own coordinates before it is looked up. Only a lifted
  // finger changes the answer, and whatever is neither word 1 nor word 2 brings the hint.
  mixed->onTouch([told = layout->child<Label>("txt_told").get()](Node& self, const Touch& touch) {
    const int word = static_cast<Label&>(self).runAt(self.toLocal(touch.at));
    if (touch.phase == Touch::ended) told->setText(word == 1 ? say("米娅：“是真的！”") : word == 2 ? say("大家：“是真的！”") : say("点一点蓝色的字"));
  });
});
