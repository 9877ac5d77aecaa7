// The small windows that ask.
#include "app/app.h"
#include "app/config/lang.h"
#include "app/helper/pop.h"
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;
namespace pop = helper::pop;

PAGE("dialogs", [](Node& page) {
  const auto layout = loadLayout("gallery/dialogs", page);
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  tap("btn_note", [] { pop::alert({.title = "服务器正在休息，半小时后再来。 The server takes a nap. Come back in half an hour."}); });
  tap("btn_ask", [] {
    pop::alert({.title = "新版本 News",
                .subtitle = "有新内容！ There is more to play!",
                .text = "新增十二种题材，城区也变大了。 Twelve new subjects and a bigger district wait for you.",
                .first = {"去看看 Get it", [] { pop::message("<g>好！ Here we go!"); }},
                .second = {"以后再说 Later"}});
  });
  tap("btn_chain", [] {
    pop::alert({.title = "第一个问题 The first question",
                .first = {"继续 Next", [] { pop::alert({.title = "第二个问题 The second question"}); }},
                .second = {LANG("CANCEL")}});
  });
  tap("btn_exit", [] { app.exitAlert(); });
});
