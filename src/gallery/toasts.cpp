// Short messages, the spinner, and what a player has just got.
#include "app/helper/pop.h"
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;
namespace pop = helper::pop;

PAGE("toasts", [](Node& page) {
  const auto layout = loadLayout("gallery/toasts", page);
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  tap("btn_short", [] { pop::message("这个工作室需要一张空桌子 <j>Needs a desk"); });
  tap("btn_long", [] {
    pop::message(
        "服务器将在十分钟后重新启动，请先把手上的游戏做完，别让大家白忙一场。 <j>The server restarts in ten minutes. Finish what you are working on first!");
  });
  tap("btn_gain", [] { pop::message({.item_id = random(0, 1) ? 1 : 22006, .num = random(1, 500)}); });
  tap("btn_many", [] {
    for (int i = 1; i <= 5; ++i) running()->after(float(i) * 0.15f, [i] { pop::message("<g>+" + std::to_string(i * 100) + "<=> 粉丝 fans"); });
  });
  tap("btn_wait", [] {
    pop::waiting();
    running()->after(2, [] { pop::waiting(false); });
  });
  pop::message("欢迎！ Welcome!");
});
