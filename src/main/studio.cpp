// The game, in a window.
#include <unistd.h>

#include <cstdio>
#include <optional>
#include <string>

#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/net/options.h"
#include "app/sdk/turn.h"
#include "gallery/gallery.h"
#include "main/options.h"
#include "stage/scene.h"

namespace {
constexpr const char* help =
    "build/studio [options]  starts the game\n"
    "  --gallery [PAGE]  the gallery of widgets instead\n"
    "  --scene NAME      a developers' scene instead: LangScene, RequireScene, GrammarScene\n";
}

int main(int argc, char** argv) try {
  using namespace stage;
  prepare(argv);
  std::optional<std::string> page;  // of the gallery, "" being its first
  std::string scene;
  for (int i = 1; i < argc; ++i) {
    const std::string option = argv[i];
    if (option == "--gallery") {
      // An argument that begins with a dash isn't taken as the page: in `--gallery --scene X` the
      // page stays "" and the next round of the loop reads `--scene`.
      page = i + 1 < argc && argv[i + 1][0] != '-' ? argv[++i] : "";
      if (!page->empty()) needs(*page, "page", gallery::pages());
    } else if (option == "--scene") {
      needs(scene = valueOf(argc, argv, i), "scene", Registry<GameScene>::all());
    } else if (option == "-h" || option == "--help") {
      std::printf("%s%s%s", help, common_options, link_options);
      return 0;
    } else if (!commonOption(argc, argv, i) && !linkOption(argc, argv, i)) {
      unknownOption(option);
    }
  }

  Window window({.title = "Studio", .frame = 1. / app.config.game.ZHEN_TIME});
  app.setFrame = [&](int width, int height) { window.resize(width, height); };
  setFonts("font/latin.ttf", const_::FONT_NAME);
  keys.add([&](int key) {
    if (key == SDLK_F2 && !turnPhone()) window.turn();
  });
  // What counts is whether page is set, not whether it has text, so a bare `--gallery` opens the
  // gallery too. With both options given the gallery wins and the scene is ignored.
  if (page || !scene.empty()) {
    lang::load(app.config.game.USE_LANG);
    app.loadCommonResources();
    page ? gallery::open(*page) : app.enterScene(scene);
  } else {
    app.run();
  }
  window.loop();
  // If execv succeeds it doesn't return, and no destructor runs, the window's included; the new
  // run gets the same argv. If it fails, main runs off its end and returns 0.
  if (app.restarts) execv("/proc/self/exe", argv);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
