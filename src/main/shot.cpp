// Draws without a display: a gallery page, a layout, a window or a scene, to a PNG.
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/system/popup_layer.h"
#include "gallery/gallery.h"
#include "main/options.h"
#include "server/log_in.h"
#include "stage/large.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

// Turns a command line into a picture, a film or a table of times, through a hidden window. wishOf
// reads all words into a Wish before anything is opened; main then sets up the client, logs a
// player in if one is named, and show brings up what was asked. shoot comes last: it taps, waits,
// and draws or measures. Time moves only by step, so what is seen depends on the seconds asked for
// and not on how fast the machine is.
constexpr const char* help = R"(build/shot [options] WHAT [ARGUMENTS] FILE.png
  WHAT              page:NAME, a gallery page; layout:NAME, a layout file; popup:PATH, a window by its module path;
                    scene:NAME; start, what one sees first; pages, all pages into the folder FILE
  ARGUMENTS         of the window or scene: whole numbers and texts
  --show NAME       first shows the node of this name; --hide NAME hides it
  --tall            standing, 640 x 960; else lying, 960 x 640
  --size W H        another window, in pixels
  --after S         after so many seconds (1)
  --tap NAME        taps the node of this name first; one --tap after another, half a second apart; --tap +2 waits two seconds, --tap 320,90 taps a place
  --as NAME         with this player in the game, on a server of its own; one named old... has a past
  --tell ORDER      what the console of that server understands: --tell "give 1 500"; before --as, it is told before he comes
  --film N S        N pictures, S seconds apart, from the last tap on: FILE_000.png and so on
  --log             all that the client logs, not only what is wrong
  --measure         draw calls, times and memory instead of a picture: at rest, and while a finger drags
)";

// A word becomes a number only if all of it is one: "12" and "-5" do, "12a" stays a text, and so
// does a number too large for 64 bits.
Args arguments(const std::vector<std::string>& words) {
  Args args;
  for (const auto& word : words) {
    int64_t number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error == std::errc{} && end == word.data() + word.size())
      args.emplace_back(number);
    else
      args.emplace_back(word);
  }
  return args;
}

// What the command line asks for.
struct Wish {
  std::string what, file;
  Args args;
  Size size{960, 640};
  std::string player;                               // "": nobody plays
  std::vector<std::string> first, orders, taps;     // to his server, before he comes and after; before the first picture
  std::vector<std::pair<std::string, bool>> shown;  // by name; false: hidden
  // Empty is not the same as 0: without --after, shoot chooses the time itself.
  std::optional<double> wait;
  int pictures = 1;
  double pace = 0;  // between two of a film; 0: a single one
  bool measures = false, logs = false;
};

// None: it asked for help, and has it.
std::optional<Wish> wishOf(int argc, char** argv) {
  Wish wish;
  std::vector<std::string> words;
  for (int i = 1; i < argc; ++i) {
    const std::string arg = argv[i];
    // Both words are checked for at once, so that the message names the option and says what it
    // needs, even if only the second is missing.
    const auto two = [&](const char* needed) {
      if (i + 2 >= argc) throw std::invalid_argument(arg + " needs " + needed);
    };
    if (arg == "-h" || arg == "--help") {
      std::printf("%s%s", help, common_options);
      return {};
    }
    if (arg == "--tall") {
      wish.size = {640, 960};
    } else if (arg == "--size") {
      two("a width and a height");
      // Each call moves i on by a word, so the width must be read before the height.
      wish.size.w = float(numberOf(argc, argv, i));
      wish.size.h = float(numberOf(argc, argv, i));
    } else if (arg == "--film") {
      two("a number of pictures and the seconds between them");
      wish.pictures = int(numberOf(argc, argv, i, 1000));
      wish.pace = numberOf(argc, argv, i);
    } else if (arg == "--show" || arg == "--hide") {
      // arg is a copy of the option, so it still tells show from hide when valueOf has moved on.
      wish.shown.emplace_back(valueOf(argc, argv, i), arg == "--show");
    } else if (arg == "--after") {
      wish.wait = numberOf(argc, argv, i);
    } else if (arg == "--as") {
      wish.player = valueOf(argc, argv, i);
    } else if (arg == "--tell") {
      (wish.player.empty() ? wish.first : wish.orders).push_back(valueOf(argc, argv, i));
    } else if (arg == "--tap") {
      wish.taps.push_back(valueOf(argc, argv, i));
    } else if (arg == "--log") {
      wish.logs = true;
    } else if (arg == "--measure") {
      wish.measures = true;
    } else if (!commonOption(argc, argv, i)) {
      // Only two dashes make an option. A word like "-5" goes on as an argument for the window or
      // scene.
      if (arg.starts_with("--")) unknownOption(arg);
      words.push_back(arg);
    }
  }
  // The empty word stands where the file would, or the last argument would be taken for it:
  // "--measure page:shop" becomes "page:shop" and "".
  if (wish.measures) words.emplace_back();  // there is no file
  if (words.size() < 2) throw std::invalid_argument("draw what, and where to? build/shot page:shop shop.png, or --help");
  wish.what = words.front();
  wish.file = words.back();
  // What lies between the first word and the last: "scene:NAME 3 hello out.png" gives the number 3
  // and the text "hello".
  wish.args = arguments({words.begin() + 1, words.end() - 1});
  return wish;
}

// The colour lies at order -1, behind whatever is added to the scene later.
Ref<Scene> ground(bool dim) {
  auto scene = make<Scene>();
  auto colour = make<Panel>(color(dim ? "#3a503e" : "#a5d38c"));
  colour->setSize(view().size);
  colour->setPosition(view().centre());
  scene->add(colour, -1);
  return scene;
}

// Pages, scenes and the start bring their own scene and return early. Layouts and windows need one
// to stand on, so ground is entered for them first. Without a colon, find gives npos, npos + 1 is
// 0, and name is the whole word, which the last message then offers behind each prefix.
void show(const std::string& what, const Args& args) {
  const std::string name = what.substr(what.find(':') + 1);
  if (what == "start") return app.run();
  if (what.starts_with("page:")) {
    needs(name, "page", gallery::pages());
    return gallery::open(name);
  }
  if (what.starts_with("scene:")) {
    needs(name, "scene", Registry<GameScene>::all());
    return app.enterScene(name, args);
  }
  const auto scene = ground(what.starts_with("layout:") && name.find('/') != name.npos);  // windows open over a mask
  enter(scene);
  // An entered scene takes over only with the next step, and a window needs it to be running.
  step(0);
  if (what.starts_with("popup:")) {
    needs(name, "window", Registry<PopupLayer>::all());
    openModule(name, args);
  } else if (what.starts_with("layout:")) {
    // Checked first, so that a mistyped name ends the program with a clear message.
    if (!findFile("layout/" + name + ".json")) throw std::invalid_argument("there is no res/layout/" + name + ".json");
    showSamples(true);
    app.loadJson(scene.get(), name)->setAnchor({0.5f, 0.5f});
  } else {
    throw std::invalid_argument("what is " + what + "? page:" + what + ", layout:" + what + ", popup:" + what + " or scene:" + what);
  }
}

// Of all that hears a tap.
void collectNames(const Node& node, std::set<std::string>& names) {
  // A hidden node hides its children too, so the whole branch is left out.
  if (!node.visible()) return;
  if (node.hasTouch() && !node.name().empty()) names.insert(node.name());
  for (const auto& child : node.children()) collectNames(*child, names);
}

// Never gives back nothing: a wrong name throws, and the message lists those that could be tapped,
// sorted and each once.
Ref<Node> named(const std::string& name) {
  if (const auto node = running()->seek(name)) return node;
  std::set<std::string> names;
  collectNames(*running(), names);
  throw std::invalid_argument(fmt::format("nothing is called {}; these hear taps: {}", name, fmt::join(names, " ")));
}

// What keeps it out of sight; nothing: it can be seen.
const Node* hides(const Node& node, Point at) {
  // It goes from the node up to the scene. A parent hides it by being invisible, or by clipping
  // when the point lies outside its own rectangle. What lies in front of it isn't looked at.
  for (const Node* up = &node; up; up = up->parent())
    if (!up->visible() || (up->clipping() && !Rect{0, 0, up->size().w, up->size().h}.holds(up->toLocal(at)))) return up;
  return nullptr;
}

void tap(const std::string& name) {
  Point at;
  // Two numbers with a comma make a place, as in "320,90". Anything else is a name, and at is then
  // set from the middle of that node.
  if (std::sscanf(name.c_str(), "%f,%f", &at.x, &at.y) != 2) {
    const auto node = named(name);
    at = node->worldCentre();
    if (const auto* what = hides(*node, at)) throw std::invalid_argument(fmt::format("{} can't be tapped: {} is closed, or hides it", name, what->name()));
  }
  // Both come without a step between them, so the finger is down for no time at all.
  touch(Touch::began, 0, at);
  touch(Touch::ended, 0, at);
}

// Says only what is wrong, unless all is wanted.
bool failed = false;
void listen(bool all) {
  // told takes the old handler before the new one replaces it, so lines still go out the old way.
  // After the first error every line passes, as the lines that follow may explain it.
  onLog = [all, told = onLog](std::string_view line) {
    if (all || failed || line.starts_with("missing ")) told(line);
  };
  onError = [told = onError](const char* where, const std::exception& error) {
    // This is never set back, and main reads it for the exit code.
    failed = true;
    told(where, error);
  };
}

// Runs three rounds of frames and prints a line for each, then the memory. The game's time holds
// the input, the step and the drawing commands up to the flush; the driver's holds showing the
// picture and waiting for it. The time is taken from a steady clock, but the game moves by a
// sixtieth of a second a frame, however long that frame took.
void measure(Window& window) {
  using Clock = std::chrono::steady_clock;
  const auto since = [](Clock::time_point begin) { return std::chrono::duration<double, std::milli>(Clock::now() - begin).count(); };
  const auto frames = [&](const char* what, int count, const std::function<void(int)>& before) {
    std::vector<double> game, driver, whole;
    for (int i = 0; i < count; ++i) {
      const auto begin = Clock::now();
      // Input goes in before the step and counts as part of the game's time.
      before(i);
      step(1 / 60.);
      window.frame();
      SDL_RenderFlush(renderer());
      game.push_back(since(begin));
      const auto handed_over = Clock::now();
      SDL_RenderPresent(renderer());
      uint32_t pixel;  // waits until all is drawn, or pictures pile up in the driver
      const SDL_Rect corner{0, 0, 1, 1};
      SDL_RenderReadPixels(renderer(), &corner, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
      driver.push_back(since(handed_over));
      whole.push_back(since(begin));
    }
    std::printf("%s: %d draw calls", what, window.canvas().calls());
    // The pairs hold references, so the lists are sorted in place and not copied. Nobody needs the
    // order of the frames after this.
    for (auto& [part, times] :
         std::initializer_list<std::pair<const char*, std::vector<double>&>>{{"the game", game}, {"the driver", driver}, {"together", whole}}) {
      std::ranges::sort(times);
      // The middle one and the one at 99 percent: of 300 sorted times these are numbers 150 and
      // 297. Of 30 it is number 29, the slowest.
      std::printf("; %s %.1f ms a frame, 99 of 100 under %.1f", part, times[times.size() / 2], times[times.size() * 99 / 100]);
    }
    std::printf("\n");
  };
  const Point middle = view().centre();
  // The first frames have a round of their own, so that what is done only once doesn't spoil the
  // figures at rest.
  frames("first", 30, [](int) {});
  frames("at rest", 300, [](int) {});
  // The finger comes down at every 60th frame and is lifted 40 frames later, ten times in all. It
  // swings up to 200 to each side and 120 up and down, at two different paces, so the path doesn't
  // simply repeat.
  frames("dragged", 600, [&](int i) {
    if (i % 60 == 0) touch(Touch::began, 0, middle);
    touch(Touch::moved, 0, middle + Point{200 * std::sin(float(i) / 9), 120 * std::cos(float(i) / 13)});
    if (i % 60 == 40) touch(Touch::ended, 0, middle);
  });
  long pages = 0;
  if (FILE* memory = std::fopen("/proc/self/statm", "r")) {
    // The first field is skipped; the second counts the pages in memory. With pages of 4096 bytes,
    // 25000 of them are 102 MB. If it can't be read, 0 is printed.
    if (std::fscanf(memory, "%*s %ld", &pages) != 1) pages = 0;
    std::fclose(memory);
  }
  std::printf("textures %.0f MB, the process %.0f MB\n", double(textureBytes()) / 1e6, double(pages) * double(sysconf(_SC_PAGESIZE)) / 1e6);
}

// What opens by itself over a scene, such as the notices, hides what is to be measured.
void uncover() {
  // This is a copy, as remove changes the scene's own list while the loop runs.
  const auto nodes = running()->children();
  for (const auto& node : nodes)
    if (dynamic_cast<PopupLayer*>(node.get())) node->remove();
}

// Goes in steps of a sixtieth, as a game on a screen would, so that timers and movements run as
// usual. 0 seconds make no step.
void play(double seconds) {
  for (double passed = 0; passed < seconds; passed += 1 / 60.) step(1 / 60.);
}

// Taps what is to be tapped, then draws what stands there to this file, or to as many as the film has pictures.
void shoot(Window& window, const Wish& wish, const std::string& file) {
  for (const auto& name : wish.taps) {
    // Each tap is preceded by half a second, the first one too, so that what the last one opened
    // has time to come. "+2" only waits; atof reads its plus sign as part of the number.
    play(name.starts_with('+') ? std::atof(name.c_str()) : 0.5);
    if (!name.starts_with('+')) tap(name);
  }
  // A film begins right at the last tap, to catch what it sets off; a single picture waits a
  // second for things to settle.
  play(wish.wait.value_or(wish.pace > 0 ? 0 : 1));
  // With taps given, a window may be just what they opened, so it stays.
  if (wish.measures && wish.what.starts_with("scene:") && wish.taps.empty()) uncover();
  if (wish.measures) return measure(window);
  const auto draw = [&](const std::string& to) {
    if (!window.picture(to, int(wish.size.w), int(wish.size.h))) throw std::runtime_error("can't write " + to);
  };
  window.frame();  // some things, such as ribbons, take their size while they are drawn
  if (wish.pace <= 0) return draw(file);
  // "out.png" becomes out_000.png, out_001.png and so on. A name without a dot is kept whole.
  const std::string name = file.substr(0, file.rfind('.'));
  for (int i = 0; i < wish.pictures; ++i) {
    // Drawn first and moved on after, so picture 0 shows the moment at which the film begins.
    draw(fmt::format("{}_{:03}.png", name, i));
    play(wish.pace);
  }
}

}  // namespace

// The graphics driver leaks; tests look after our own.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

// The order matters: the options write into the settings of the client, so prepare must have made
// it, and the language and the server are chosen by those options. The exit code tells scripts
// what happened: 0 for a good picture, 3 if it was drawn but something was missed or logged as an
// error, 1 if it could not be done.
int main(int argc, char** argv) try {
  // The last 0 keeps a driver that is already set in the environment; otherwise no sound device is
  // needed.
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  // This may start the program anew in place of itself, so nothing that matters should be done
  // before.
  prepare(argv);
  const auto wish = wishOf(argc, argv);
  if (!wish) return 0;
  // Set before the window and the resources, so that errors while they load count too.
  listen(wish->logs);
  Window window({.width = int(wish->size.w), .height = int(wish->size.h), .hidden = true});
  setFonts("font/latin.ttf", const_::FONT_NAME);
  lang::load(app.config.game.USE_LANG);
  app.loadCommonResources();
  std::optional<Server> server;
  if (!wish->player.empty()) server.emplace();
  // The answers go to the error stream. Without a player there is no server, and each order only
  // brings the reminder.
  const auto tell = [&](const std::string& order) { std::fprintf(stderr, "%s\n", server ? server->tell(order).c_str() : "--tell needs --as"); };
  std::ranges::for_each(wish->first, tell);
  // Orders in first have been told by now, those in orders follow once he is in. Which login is
  // used depends on whether a scene is to be shown.
  if (server) (wish->what.starts_with("scene:") ? logIn : logInToStay)(*server, wish->player);
  std::ranges::for_each(wish->orders, tell);
  if (wish->what == "pages") {
    for (const auto& [name, build] : gallery::pages()) {
      gallery::open(name);
      // Taps and waiting are done again for every page. A standing picture gets another name, so
      // both shapes fit into one folder.
      shoot(window, *wish, wish->file + "/" + name + (wish->size.h > wish->size.w ? "_tall.png" : ".png"));
    }
  } else {
    show(wish->what, wish->args);
    if (!running()) play(0.05);  // a scene comes with the next step
    // After the scene has come, as named looks only in the running one, and before the taps, which
    // need to see what is shown here.
    for (const auto& [name, on] : wish->shown) named(name)->setVisible(on);
    shoot(window, *wish, wish->file);
  }
  return missed().empty() && !failed ? 0 : 3;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
