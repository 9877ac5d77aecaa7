// What the player of an old company waits for, in processor time of the main thread: whatever else the machine does counts little.
#include <malloc.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/helper/clouds.h"
#include "app/helper/links.h"
#include "app/system/popup_layer.h"
#include "bench/bench.h"
#include "road/window_arguments.h"
#include "server/log_in.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr const char* account = "oldann";
constexpr int tries = 3;  // the quietest counts

double milliseconds(const std::function<void()>& work) {
  const auto spent = [] {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
  };
  const double before = spent();
  work();
  return spent() - before;
}

// In a process of its own, where nothing has been opened yet.
double afresh(double (*measure)()) {
  auto* told = static_cast<double*>(mmap(nullptr, sizeof(double), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  std::fflush(stdout);
  *told = 1e9;  // in case it ends before its time
  if (const pid_t child = fork()) {
    waitpid(child, nullptr, 0);
    return *told;
  }
  *told = measure();
  std::fflush(stdout);
  _exit(0);
}
double quietest(double (*measure)()) {
  double best = 1e9;
  for (int i = 0; i < tries; ++i) best = std::min(best, afresh(measure));
  return best;
}

// He stands in his hub.
struct Player {
  Window window{{.hidden = true}};
  Server server;
  double arrival = 0;  // the frame in which the hub is made and the one that draws it, in milliseconds

  Player() {
    mallopt(M_MMAP_THRESHOLD, 1 << 20);  // as the game does
    onLog = [](std::string_view) {};
    ClientApp::create();
    setFonts("font/latin.ttf", const_::FONT_NAME);
    lang::load(app.config.game.USE_LANG);
    app.loadCommonResources();
    logIn(server, account);
    const auto hub = helper::logic::openAhead("MainScene");  // as the login does
    bool opened = false;
    helper::logic::whenOpened([&] { opened = true; });
    while (!opened) frame();
    arrival = milliseconds([this] {
      app.enterScene("MainScene");
      frame();
    });
    play(30);
  }
  void begin() {
    step(1 / 60.);
    window.frame();
    SDL_RenderFlush(renderer());
  }
  void frame() {
    begin();
    SDL_RenderPresent(renderer());
    uint32_t pixel;  // waits until all is drawn, or pictures pile up in the driver
    const SDL_Rect corner{0, 0, 1, 1};
    SDL_RenderReadPixels(renderer(), &corner, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
  }
  void play(int frames) {
    for (int i = 0; i < frames; ++i) frame();
  }
};

double hubMemory() {
  Player player;
  player.server.play(15);
  player.play(60);
  long pages = 0;
  if (FILE* memory = std::fopen("/proc/self/statm", "r")) {
    if (std::fscanf(memory, "%*s %ld", &pages) != 1) pages = 0;
    std::fclose(memory);
  }
  return double(pages) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

double arrival() { return Player().arrival; }

double slowestFrameOfTheWay() {
  Player player;
  double most = 0;
  for (const bool company : {false, true}) {
    helper::links::toLoading({.company = company});
    for (int i = 0; i < 250; ++i) most = std::max(most, milliseconds([&] { player.frame(); }));
  }
  return most;
}

// As if nothing but the hub had been seen before, and no letter at all.
double firstOpening(Player& player, const std::string& path, const std::vector<std::string>& of_hub) {
  enter(make<Scene>());
  for (int i = 0; i < 5; ++i) step(1 / 60.);
  dropSheets(now() + 1, [&](std::string_view sheet) { return std::ranges::find(of_hub, sheet) != of_hub.end(); });
  atlas().clear();
  setFonts("font/latin.ttf", const_::FONT_NAME);
  const auto told = windowArguments().find(path);
  const Args args = told == windowArguments().end() ? Args{} : told->second(player.server.player(account));
  player.server.play(0.1);
  double most = milliseconds([&] {
    openModule(path, args);
    player.begin();
  });
  for (int i = 0; i < 10; ++i) most = std::max(most, milliseconds([&] { player.frame(); }));  // many grow from nothing, and are drawn later
  return most;
}

double slowestWindow() {
  Player player;
  const auto of_hub = sheets();
  double most = 0;
  for (const auto& [path, maker] : Registry<PopupLayer>::all()) {
    double best = 1e9;
    for (int i = 0; i < tries && best > most; ++i) best = std::min(best, firstOpening(player, path, of_hub));
    if (best > most) std::printf("  %s: %.0f ms\n", path.c_str(), best);
    most = std::max(most, best);
  }
  return most;
}

}  // namespace

void screens() {
  row("the hub of an old company, the whole process", afresh(hubMemory), 450, "MB");
  row("the frame that brings the hub", quietest(arrival), 40, "ms");
  row("the slowest frame between company and district", quietest(slowestFrameOfTheWay), 40, "ms");
  row("the slowest first opening of a window", afresh(slowestWindow), 40, "ms");
}
