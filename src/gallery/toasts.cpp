// Short messages, the spinner, and what a player has just got.
#include "app/helper/pop.h"
#include "gallery/gallery.h"

using namespace stage;
namespace pop = helper::pop;
using gallery::say;

// Ties each button to one kind of message, and greets with one as the page opens.
PAGE("toasts", [](Node& page) {
  const auto layout = gallery::lay(page, "toasts");
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  tap("btn_short", [] { pop::message(say("这个工作室需要一张<j>空桌子")); });
  tap("btn_long", [] { pop::message(say("服务器将在十分钟后重新启动。<j>请先把手上的游戏做完，别让大家白忙一场，也别把猫关在机房里。")); });
  tap("btn_gain", [] { pop::message({.item_id = random(0, 1) ? 1 : 22006, .num = random(1, 500)}); });
  tap("btn_many", [] {
    // The five are spread out by timers: "+100" after 0.15 seconds, "+500" after 0.75. Each takes
    // its own copy of i, as the loop is long over by then.
    for (int i = 1; i <= 5; ++i) running()->after(float(i) * 0.15f, [i] { pop::message("<g>+" + std::to_string(i * 100) + say("<=> 位粉丝")); });
  });
  tap("btn_wait", [] {
    pop::waiting();
    // The spinner has no end of its own here; this second call takes it away after two seconds.
    running()->after(2, [] { pop::waiting(false); });
  });
  pop::message(say("你好呀！"));
});
