// Ready-made movements, numbers that count, and great words.
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "gallery/gallery.h"

using namespace stage;
using namespace helper::action;

PAGE("moves", [](Node& page) {
  const auto layout = gallery::lay(page, "moves");
  const auto box = layout->child("box").get();
  const auto number = layout->child("number").get();
  const auto bar = layout->child<Bar>("bar").get();
  // Refers to the layout only while the page is being built; what the button keeps is a copy of
  // the action.
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  // Each begins with the box in its place.
  const auto move = [&](const char* name, auto what) {
    tap(name, [box, what, place = box->position()] {
      // Stops first, or the movement still running would overwrite the position and scale set
      // next.
      box->stop();
      box->setPosition(place);
      box->setScale(1);
      what(*box);
    });
  };
  move("btn_shake", [](Node& node) { shakeNode(node, 16); });
  move("btn_beat", [](Node& node) { shakeNodeScale(node); });
  move("btn_stamp", [](Node& node) { bigToSmall(node); });
  move("btn_pop", [](Node& node) { scalePop(node); });
  move("btn_slide", [](Node& node) { panelComeIn(node); });
  move("btn_value", [](Node& node) { popValue(node, random(1, 99), Side(random(0, 2))); });
  tap("btn_count", [=] {
    // One number drives both: 12,345 rolls up from 0, while the bar goes from where it stands to
    // 12,345 % 101 = 23, which always falls within 0 to 100.
    const int end = random(1'000, 99'999);
    rollNum(*number, 0, end);
    changePercent(*bar, bar->percent(), float(end % 101));
  });
  tap("btn_power", [] { helper::pop::power(gallery::say("工作热情"), 100, random(50, 900)); });
  tap("btn_word", [] { helper::pop::success(gallery::say("太棒了！")); });
  addStarEffect(*box);
  // The same roll to a fixed end, so that the number already moves when the page opens.
  rollNum(*number, 0, 12'345);
});
