#include <cstdio>
#include <cstring>

#include "gallery/gallery.h"
#include "stage/files.h"
#include "stage/scene.h"

int main(int argc, char** argv) {
  using namespace stage;
  addPath("res");
  addPath("build/art");
  try {
    Window window({.title = "Studio"});
    setFonts("font/latin.ttf", "font/han.ttf");
    loadSheet("ui");
    gallery::open(argc > 2 && !std::strcmp(argv[1], "--gallery") ? argv[2] : "");
    window.loop();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\nbuild/shot draws without a display.\n", error.what());
    return 1;
  }
}
