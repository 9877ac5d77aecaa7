// What developers use, and no player ever sees.
#include "app/app.h"
#include "app/system/loading.h"
#include "gallery/gallery.h"
#include "proto/policestation.pb.h"

using namespace stage;

// Opens the developers' scenes from buttons, and plays the loading screen without loading
// anything. Each scene is handed leave, the way back to this page, as its last argument.
PAGE("tools", [](Node& page) {
  const auto layout = gallery::lay(page, "tools");
  const std::function<void()> leave = [] { gallery::open("tools"); };
  const auto on = [&](const char* name, std::function<void()> what) { gallery::onTap(*layout->seek(name), std::move(what)); };
  on("btn_lang", [=] { app.enterScene("LangScene", {leave}); });
  on("btn_require", [=] { app.enterScene("RequireScene", {leave}); });
  on("btn_grammar", [=] { app.enterScene("GrammarScene", {leave}); });
  on("btn_test", [=] {
    LogicMsg_pb::CriminalInfo arrested;
    arrested.set_id(10001);
    // The number is made an int64_t here, as a plain 2000 would go into the arguments as an int.
    app.enterScene("TestScene", {arrested, int64_t(2000), leave});
  });
  on("btn_loading", [] {
    CppLoading("create", "ReleaseLoading");
    // Four steps, from 25 percent after 0.8 seconds to 100 after 3.2.
    for (int part = 1; part <= 4; ++part) running()->after(0.8f * float(part), [part] { CppLoading("percent", part * 25); });
  });
});
