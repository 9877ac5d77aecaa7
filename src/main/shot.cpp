// Draws without a display: a gallery page, or a layout, to a PNG.
#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

#include "gallery/gallery.h"
#include "stage/files.h"
#include "stage/layout.h"
#include "stage/scene.h"

namespace {
constexpr const char* help = R"(shot [options] WHAT FILE.png
  WHAT            page:NAME, a gallery page; layout:NAME, a layout file; pages, all pages into the folder FILE
  --tall          standing, 640 x 960; else lying, 960 x 640
  --size W H      another window, in pixels
  --after S       after so many seconds (1)
)";
}

int main(int argc, char** argv) {
  using namespace stage;
  int w = 960, h = 640;
  double wait = 1;
  std::vector<std::string> rest;
  for (int i = 1; i < argc; ++i) {
    const std::string arg = argv[i];
    if (arg == "--tall") w = 640, h = 960;
    else if (arg == "--size" && i + 2 < argc) w = std::atoi(argv[i + 1]), h = std::atoi(argv[i + 2]), i += 2;
    else if (arg == "--after" && i + 1 < argc) wait = std::atof(argv[++i]);
    else rest.push_back(arg);
  }
  if (rest.size() != 2) {
    std::fputs(help, stderr);
    return 2;
  }
  addPath("res");
  addPath("build/art");
  Window window({.width = w, .height = h, .hidden = true});
  setFonts("font/latin.ttf", "font/han.ttf");
  loadSheet("ui");
  const auto shoot = [&](const std::string& file) {
    for (double passed = 0; passed < wait; passed += 1 / 60.) step(1 / 60.);
    if (!window.picture(file, w, h)) std::exit(1);
    std::printf("%s\n", file.c_str());
  };
  const std::string& what = rest[0];
  if (what == "pages") {
    for (const auto& [name, build] : gallery::pages()) {
      gallery::open(name);
      shoot(rest[1] + "/" + name + (h > w ? "_tall.png" : ".png"));
    }
  } else if (what.starts_with("page:")) {
    gallery::open(what.substr(5));
    shoot(rest[1]);
  } else if (what.starts_with("layout:")) {
    auto scene = make<Scene>();
    if (auto layout = loadLayout(what.substr(7))) {
      layout->setPosition(view().centre());
      scene->add(layout);
    }
    enter(scene);
    shoot(rest[1]);
  }
  return missed().empty() ? 0 : 3;
}
