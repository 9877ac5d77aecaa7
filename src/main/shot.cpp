// Draws without a display: a gallery page, a layout, a window or a scene, to a PNG.
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/system/popup_layer.h"
#include "gallery/gallery.h"
#include "main/options.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr const char* help = R"(shot [options] WHAT [ARGUMENTS] FILE.png
  WHAT              page:NAME, a gallery page; layout:NAME, a layout file; popup:PATH, a window by its module path;
                    scene:NAME; start, what one sees first; pages, all pages into the folder FILE
  ARGUMENTS         of the window or scene: whole numbers and texts
  --tall            standing, 640 x 960; else lying, 960 x 640
  --size W H        another window, in pixels
  --after S         after so many seconds (1)
)";

Args arguments(const std::vector<std::string>& words) {
  Args args;
  for (const auto& word : words) {
    int64_t number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error == std::errc{} && end == word.data() + word.size()) args.emplace_back(number);
    else args.emplace_back(word);
  }
  return args;
}

Ref<Scene> ground() {
  auto scene = make<Scene>();
  auto colour = make<Panel>(color("#a5d38c"));
  colour->setSize(view().size);
  colour->setPosition(view().centre());
  scene->add(colour, -1);
  return scene;
}

void show(const std::string& what, const Args& args) {
  const std::string name = what.substr(what.find(':') + 1);
  if (what == "start") return app.run();
  if (what.starts_with("page:")) return gallery::open(name);
  if (what.starts_with("scene:")) return app.enterScene(name, args);
  const auto scene = ground();
  enter(scene);
  step(0);
  if (what.starts_with("popup:")) {
    if (!openModule(name, args)) throw std::invalid_argument("there is no window " + name);
  } else if (what.starts_with("layout:")) {
    if (const auto layout = app.loadJson(scene.get(), name)) layout->setAnchor({0.5f, 0.5f});
  } else {
    throw std::invalid_argument("what is " + what + "?");
  }
}

}  // namespace

int main(int argc, char** argv) try {
  int w = 960, h = 640;
  double wait = 1;
  std::vector<std::string> words;
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  prepare();
  for (int i = 1; i < argc; ++i) {
    const std::string arg = argv[i];
    if (arg == "--tall") w = 640, h = 960;
    else if (arg == "--size" && i + 2 < argc) w = std::atoi(argv[i + 1]), h = std::atoi(argv[i + 2]), i += 2;
    else if (arg == "--after" && i + 1 < argc) wait = std::atof(argv[++i]);
    else if (!commonOption(argc, argv, i)) words.push_back(arg);
  }
  if (words.size() < 2) {
    std::fprintf(stderr, "%s%s", help, common_options);
    return 2;
  }
  const std::string what = words.front(), file = words.back();
  Window window({.width = w, .height = h, .hidden = true});
  setFonts("font/latin.ttf", const_::FONT_NAME);
  lang::load(app.config.game.USE_LANG);
  app.loadCommonResources();
  const auto shoot = [&](const std::string& to) {
    for (double passed = 0; passed < wait; passed += 1 / 60.) step(1 / 60.);
    if (!window.picture(to, w, h)) throw std::runtime_error("can't write " + to);
    std::printf("%s\n", to.c_str());
  };
  if (what == "pages") {
    for (const auto& [name, build] : gallery::pages()) {
      gallery::open(name);
      shoot(file + "/" + name + (h > w ? "_tall.png" : ".png"));
    }
  } else {
    show(what, arguments({words.begin() + 1, words.end() - 1}));
    shoot(file);
  }
  return missed().empty() ? 0 : 3;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
