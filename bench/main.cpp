// How fast the scene layer is, measured against bounds of the same run: the same quads handed to SDL as one ready array, or the
// same scene elsewhere. `build/bench` prints the table; it fails if a figure is beyond its limit.
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <new>

#include "stage/files.h"
#include "stage/scene.h"

using namespace stage;

namespace {
size_t allocations = 0;
}
void* operator new(size_t size) {
  ++allocations;
  if (void* made = std::malloc(size)) return made;
  throw std::bad_alloc();
}
void operator delete(void* there) noexcept { std::free(there); }
void operator delete(void* there, size_t) noexcept { std::free(there); }

namespace {

bool good = true;

void row(const char* what, double value, double most, const char* unit) {
  std::printf("%-62s %8.2f %-6s %8.2f  %s\n", what, value, unit, most, value <= most ? "good" : "TOO MUCH");
  good &= value <= most;
}

// The median of many rounds, in microseconds.
template <class F>
double time(F&& work, int rounds = 120) {
  std::vector<double> taken;
  for (int i = 0; i < rounds + 10; ++i) {
    const auto begin = std::chrono::steady_clock::now();
    work();
    if (i >= 10) taken.push_back(std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin).count());
  }
  std::nth_element(taken.begin(), taken.begin() + rounds / 2, taken.end());
  return taken[size_t(rounds) / 2];
}

struct Measure {
  Window window{{.hidden = true}};
  SDL_Renderer* renderer = stage::renderer();
  // So small that filling pixels costs nothing.
  SDL_Texture* target = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, 16, 16);
  Ref<Scene> scene;

  Measure() {
    setFonts("font/latin.ttf", "font/han.ttf");
    SDL_SetRenderTarget(renderer, target);
  }
  void begin() {
    scene = make<Scene>();
    enter(scene);
    step(0);
  }
  void draw() {
    window.frame();
    SDL_RenderFlush(renderer);
  }
  // What a frame hands over, drawn again without any of our work. All of it shares one texture, so it is one array.
  double ready() {
    Canvas& canvas = window.canvas();
    const Texture& texture = *white().sheet;
    canvas.begin(view().size, view().scale);
    const SDL_Vertex* first = canvas.quads(texture, 0);
    drawStage(canvas);
    const std::vector<SDL_Vertex> all(first, static_cast<const SDL_Vertex*>(canvas.quads(texture, 0)));
    canvas.end();
    if (canvas.calls() != 1) std::printf("(%d calls instead of one)\n", canvas.calls());
    std::vector<int> corners;
    for (int i = 0; i < int(all.size()); i += 4) corners.insert(corners.end(), {i, i + 1, i + 2, i + 2, i + 3, i});
    return time([&] {
      SDL_RenderClear(renderer);
      SDL_RenderGeometry(renderer, texture.handle, all.data(), int(all.size()), corners.data(), int(corners.size()));
      SDL_RenderFlush(renderer);
    });
  }
};

void sprites(Node& parent, int count, Point corner, bool moving) {
  for (int i = 0; i < count; ++i) {
    auto sprite = make<Sprite>("#ui/star");
    sprite->setPosition(corner + Point{20 + float(i % 100) * 9.2f, 20 + float(i / 100 % 60) * 10});
    if (moving) {
      sprite->run(rotateBy(360, 2).forever());
      sprite->run(moveBy({10, 5}, 0.5f).then(moveBy({-10, -5}, 0.5f)).forever());
    }
    parent.add(sprite);
  }
}

}  // namespace

int main() {
  addPath("res");
  addPath("build/art");
  Measure measure;
  std::printf("%-62s %8s %-6s %8s\n", "", "is", "", "at most");

  measure.begin();
  sprites(*measure.scene, 3000, {}, true);
  std::vector<Ref<Label>> labels;
  for (int i = 0; i < 300; ++i) {
    labels.push_back(make<Label>("No. " + std::to_string(i), 16.f));
    labels.back()->setPosition(40 + float(i % 15) * 60, 20 + float(i / 15) * 30);
    measure.scene->add(labels.back());
  }
  int frame = 0;
  const auto busy = [&] {
    ++frame;
    for (size_t i = 0; i < 30; ++i) labels[i * 10]->setText("No. " + std::to_string((frame * 7 + int(i)) % 1000));
    step(1 / 60.);
    measure.draw();
  };
  const double inside = time(busy);
  row("3,000 moving sprites, 300 labels: against their ready array", inside / measure.ready(), 1.5, "times");
  for (const auto& label : labels) label->setVisible(false);
  const auto move = [&] {
    step(1 / 60.);
    measure.draw();
  };
  const double seen = time(move);
  measure.scene->setPosition(5000, 0);
  row("3,000 moving sprites outside the view: against inside", time(move) / seen, 0.4, "times");

  measure.begin();
  sprites(*measure.scene, 8000, {}, false);
  const double resting = time(move);
  row("8,000 resting sprites: against their ready array", resting / measure.ready(), 1.5, "times");
  sprites(*measure.scene, 2000, {}, false);
  const double more = time(move);
  const size_t before = allocations;
  for (int i = 0; i < 100; ++i) move();
  row("what a resting frame allocates", double(allocations - before) / 100, 0, "");
  for (const auto& child : measure.scene->children()) child->onTouch([](Node&, const Touch&) {});
  row("finding the one under a finger among 10,000", time([] {
        touch(Touch::began, 1, {900, 20});
        touch(Touch::ended, 1, {900, 20});
      }), 50, "us");
  measure.scene->setPosition(5000, 0);
  row("10,000 resting sprites outside the view: against inside", time(move) / more, 0.2, "times");
  measure.begin();
  return good ? 0 : 1;
}
