// What appears above every scene: banners, rolling lines, and gains of fame and fans.
#include "app/helper/pop.h"
#include "gallery/gallery.h"

using namespace stage;
namespace pop = helper::pop;
using gallery::say;

constexpr const char* lines[] = {"<j>米娅:<w>我们的游戏得了五颗星！", "<j>老王:<w>谁有多余的刷新券？拿猫粮换。", "<j>汤姆:<w>找一个半夜下棋的联盟。"};

PAGE("news", [](Node& page) {
  const auto layout = gallery::lay(page, "news");
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  tap("btn_banner", [] {
    // Static, so the round goes on where it stopped even when the page is built again. The very
    // first tap repeats the line the page opened with, then come the second and third, and the
    // first again.
    static size_t next = 0;
    pop::broadcast(say(lines[next++ % std::size(lines)]));
  });
  tap("btn_roll", [] { pop::rollcommmsg(say("<j>今晚八点<w> 游戏展开幕，请带上最好的作品和最舒服的鞋。")); });
  tap("btn_top", [] { pop::rollmsg(say("所有服务器心情都很好。")); });
  tap("btn_fame", [] { pop::showFame(random(5, 60)); });
  // The last number is drawn in whole steps of 250, never something in between.
  tap("btn_fans", [] { pop::showFans(random(100, 9000), false, random(0, 1) * 250); });
  pop::broadcast(say(lines[0]));
});
