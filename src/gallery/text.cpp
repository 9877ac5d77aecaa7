// Letters in two languages: outlines, shadows, wrapping, pictures among them, and words that hear a tap.
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;

PAGE("text", [](Node& page) {
  const auto layout = loadLayout("gallery/text", page);
  const Color ink = color("#4d2a10"), link = color("#1c66b6");
  auto* mixed = layout->child<Label>("txt_mixed").get();
  mixed->setRuns({{.text = "A hit sells ", .color = ink},
                  {.size = 34, .picture = picture("#ui/coin")},
                  {.text = "1,250", .color = color("#a35200"), .size = 34},
                  {.text = " a day. 热门游戏每天卖出很多份。 Ask ", .color = ink},
                  {.text = "Mia 米娅", .color = link, .underlined = true, .id = 1},
                  {.text = " or ", .color = ink},
                  {.text = "the whole team 全队", .color = link, .underlined = true, .id = 2}},
                 360);
  mixed->onTouch([told = layout->child<Label>("txt_told").get()](Node& self, const Touch& touch) {
    const int word = static_cast<Label&>(self).runAt(self.toLocal(touch.at));
    if (touch.phase == Touch::ended) told->setText(word == 1 ? "Mia 米娅 !" : word == 2 ? "Everybody 大家 !" : "Tap a blue word 点蓝色的字");
  });
});
