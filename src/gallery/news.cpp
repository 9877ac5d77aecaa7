// What appears above every scene: banners, rolling lines, and gains of fame and fans.
#include "app/helper/pop.h"
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;
namespace pop = helper::pop;

PAGE("news", [](Node& page) {
  const auto layout = loadLayout("gallery/news", page);
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  tap("btn_banner", [] {
    constexpr std::string_view lines[] = {"<j>Mia:<w>我们的游戏得了五颗星！ Five stars!", "<j>老王:<w>谁有多余的刷新券？",
                                          "<j>Tom:<w>Looking for a league that plays chess at night."};
    static size_t next = 0;
    pop::broadcast(lines[next++ % 3]);
  });
  tap("btn_roll", [] { pop::rollcommmsg("<j>今晚八点 Tonight at eight<w> 游戏展开幕，带上最好的作品。 The game fair opens. Bring your best work."); });
  tap("btn_top", [] { pop::rollmsg("服务器一切正常。 All servers are happy."); });
  tap("btn_fame", [] { pop::showFame(random(5, 60)); });
  tap("btn_fans", [] { pop::showFans(random(100, 9000), false, random(0, 1) * 250); });
  pop::broadcast("<j>Mia:<w>我们的游戏得了五颗星！ Five stars!");
});
