// How fast the game is: `only=bench tools/build build`, and `build/bench` prints a table. It fails if a figure is beyond its limit.
// `build/bench screens` measures only what a player waits for, `tables`, `scenes` and `calls` the rest.
// Here is the scene layer, against bounds of the same run: the same quads handed to SDL as one ready array, or the same scene elsewhere.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <new>

#include "app/component/map_view.h"
#include "app/component/town.h"
#include "bench/bench.h"
#include "stage/files.h"
#include "stage/scene.h"

using namespace stage;

size_t allocations = 0;  // of everything in this program
// Counts a call before it asks malloc, so a failing one counts too. The default new[] comes
// through here as well; a library's direct malloc does not. Memory from here must go back through
// free, as in the two deletes below.
void* operator new(size_t size) {
  ++allocations;
  if (void* made = std::malloc(size)) return made;
  throw std::bad_alloc();
}
void operator delete(void* there) noexcept { std::free(there); }
void operator delete(void* there, size_t) noexcept { std::free(there); }

static bool good = true;

void row(const char* what, double value, double most, const char* unit) {
  std::printf("%-62s %8.2f %-6s %8.2f  %s\n", what, value, unit, most, value <= most ? "good" : "TOO MUCH");
  std::fflush(stdout);
  // One bad row is enough: good never turns true again, and main makes the exit code of it. A
  // value equal to its limit passes, which lets a limit of 0 work.
  good &= value <= most;
}

namespace {

double once(const std::function<void()>& work) {
  const auto begin = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin).count();
}
double median(std::vector<double>& taken) {
  // Puts the middle value in its place without a full sort, so the caller's vector is left
  // reordered. Of 200 values it is the one at index 100, the upper of the two in the middle. The
  // vector must not be empty.
  std::nth_element(taken.begin(), taken.begin() + ptrdiff_t(taken.size() / 2), taken.end());
  return taken[taken.size() / 2];
}

}  // namespace

double against(const std::function<void()>& work, const std::function<void()>& bound, int pairs) {
  double best = 1e9;
  // Each try runs pairs + 10 rounds and drops the first 10 as a warm-up: with 200 pairs, 210 runs
  // of both functions. Medians of 1.6, 1.4, 1.5, 1.7 and 1.5 give 1.4.
  for (int tries = 0; tries < 5; ++tries) {
    std::vector<double> times;
    for (int i = 0; i < pairs + 10; ++i) {
      const double a = once(work), b = once(bound);
      if (i >= 10) times.push_back(a / b);
    }
    best = std::min(best, median(times));
  }
  return best;
}

namespace {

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
    // SDL may gather draw commands; without the flush their cost could fall into a later
    // measurement.
    SDL_RenderFlush(renderer);
  }
  // What a frame hands over, drawn again without any of our work. All of it shares one texture, so it is one array.
  std::function<void()> ready() {
    Canvas canvas(renderer, 20000);
    const Texture& texture = *white().sheet;
    canvas.begin(view().size, view().scale);
    const SDL_Vertex* first = canvas.quads(texture, 0);
    drawStage(canvas);
    // Asking for 0 quads only tells where the next one would go, so the two pointers enclose what
    // drawStage wrote. That holds only while everything fits one draw call, hence the check after
    // end().
    const std::vector<SDL_Vertex> all(first, static_cast<const SDL_Vertex*>(canvas.quads(texture, 0)));
    canvas.end();
    if (canvas.calls() != 1) std::printf("(%d calls instead of one)\n", canvas.calls());
    std::vector<int> corners;
    // Four corners make two triangles: the second quad gives 4, 5, 6 and 6, 7, 4.
    for (int i = 0; i < int(all.size()); i += 4) corners.insert(corners.end(), {i, i + 1, i + 2, i + 2, i + 3, i});
    // The function owns copies of the arrays and holds the sheet, but it reaches the renderer
    // through this, so the Measure must outlive it.
    return [this, all, corners, sheet = white().sheet] {
      SDL_RenderClear(renderer);
      SDL_RenderGeometry(renderer, sheet->handle, all.data(), int(all.size()), corners.data(), int(corners.size()));
      SDL_RenderFlush(renderer);
    };
  }
};

void sprites(Node& parent, int count, Point corner, bool moving) {
  for (int i = 0; i < count; ++i) {
    auto sprite = make<Sprite>("#ui/star");
    // A grid of 100 columns and 60 rows: number 250 lands in column 50 of row 2, at 480, 40 from
    // the corner. From 6,000 on the places repeat, so 10,000 sprites partly lie on each other.
    sprite->setPosition(corner + Point{20 + float(i % 100) * 9.2f, 20 + float(i / 100 % 60) * 10});
    if (moving) {
      sprite->run(rotateBy(360, 2).forever());
      sprite->run(moveBy({10, 5}, 0.5f).then(moveBy({-10, -5}, 0.5f)).forever());
    }
    parent.add(sprite);
  }
}

void scenes() {
  Measure measure;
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
    // Every tenth label gets a new text in each frame, as its number grows by 7: in frame 1 label
    // 0 reads 7 and label 290 reads 36.
    for (size_t i = 0; i < 30; ++i) labels[i * 10]->setText("No. " + std::to_string((frame * 7 + int(i)) % 1000));
    step(1 / 60.);
    measure.draw();
  };
  busy();
  row("3,000 moving sprites, 300 labels: against their ready array", against(busy, measure.ready()), 1.5, "times");
  const auto at = [&](float x) {
    return [&measure, x] {
      measure.scene->setPosition(x, 0);
      step(1 / 60.);
      measure.draw();
    };
  };
  for (const auto& label : labels) label->setVisible(false);
  row("3,000 moving sprites outside the view: against inside", against(at(5000), at(0)), 0.4, "times");

  measure.begin();
  sprites(*measure.scene, 10000, {}, false);
  const auto rest = [&] {
    step(1 / 60.);
    measure.draw();
  };
  rest();
  row("10,000 resting sprites: against their ready array", against(rest, measure.ready()), 1.5, "times");
  const size_t before = allocations;
  // The limit below is 0, so even one allocation in these 100 frames, an average of 0.01, fails
  // the row.
  for (int i = 0; i < 100; ++i) rest();
  row("what a resting frame allocates", double(allocations - before) / 100, 0, "");
  double outside = 0, inside = 0;  // long at one place, as a resting scene is
  for (int i = 0; i < 10; ++i)
    for (const float x : {5000.f, 0.f}) {
      measure.scene->setPosition(x, 0);
      // The first frame after the move isn't counted. The 20 after it are, over 10 rounds, so both
      // sums hold 200 frames and can be divided as they are.
      rest();
      for (int n = 0; n < 20; ++n) (x > 0 ? outside : inside) += once(rest);
    }
  row("10,000 resting sprites outside the view: against inside", outside / inside, 0.2, "times");
  for (const auto& child : measure.scene->children()) child->onTouch([](Node&, const Touch&) {});
  std::vector<double> found;
  for (int i = 0; i < 200; ++i)
    found.push_back(once([i] {
      // Spreads the touches over the grid, with x from 30 to 929 and y from 30 to 589: number 10
      // falls on 400, 560.
      const Point place{float(i * 37 % 900 + 30), float(i * 53 % 560 + 30)};
      touch(Touch::began, 1, place);
      touch(Touch::ended, 1, place);
    }));
  row("finding the one under a finger among 10,000", median(found), 50, "us");

  // The company's grounds, with 91 people on them: as they are, without a limit of their own.
  measure.begin();
  auto town = make<Town>();
  auto map = make<MapView>(town, view().size);
  measure.scene->add(map);
  for (int i = 0; i < 15; ++i) rest();  // mipmaps, one texture a step
  for (const float zoom : {0.2f, 0.5f, 1.f, 2.f}) {
    map->setLimits({.least = 0, .most = 3});
    map->scaleByPoint({}, zoom);
    map->scrollToCenter({3300, 1900}, 0);
    std::vector<double> frames;
    for (int i = 0; i < 60; ++i) frames.push_back(once(rest));
    std::printf("the grounds at zoom %.1f: %d draw calls, %.2f ms\n", double(map->zoom()), measure.window.canvas().calls(), median(frames) / 1000);
  }
  town = {};
  map = {};
  measure.begin();
}

}  // namespace

int main(int argc, char** argv) {
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  addPath("res");
  addPath("build/art");
  // Takes the flags it knows out of argv, so that argv[1] below can be the name of a group.
  benchmark::Initialize(&argc, argv);
  std::printf("%-62s %8s %-6s %8s\n", "", "is", "", "at most");
  const std::pair<std::string_view, void (*)()> all[] = {
      {"screens", screens}, {"tables", tables}, {"scenes", scenes}, {"calls", [] { benchmark::RunSpecifiedBenchmarks(); }}};
  for (const auto& [name, measure] : all)
    if (argc < 2 || name == argv[1]) measure();
  return good ? 0 : 1;
}
