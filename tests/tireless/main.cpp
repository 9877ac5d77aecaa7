/*
 * Turns the command line into the player's options, gives the run a silent sound driver and a home
 * of its own, and opens a hidden window or none. The clock, the fonts and the address of the test
 * server are set before the player is made, since its play uses them all. play() then runs to the
 * end in one call, and what follows only prints what the player gathered. The exit code is 0
 * without faults, 3 with some and 1 when an exception ends the run.
 */
#include <cstdio>
#include <cstdlib>

#include "app/config/const.h"
#include "main/options.h"
#include "stage/clock.h"
#include "stage/scene.h"
#include "tireless/player.h"

namespace {
constexpr const char* help = R"(build/tireless [options]  plays the game at random, and tells what went wrong
  --as NAME     new... begins with the tutorial, old... has a past (oldann)
  --seed N      another evening (1)
  --hours H     of the game's time (1)
  --in-peace    the link holds, and the server refuses nothing
  --lies        the server talks nonsense
  --blind       draws nothing: many times as quick, and all memory is the game's own
  --steps       tells each step, and at the end which windows he was in and what he asked the server for
)";
}

// The graphics driver leaks; tests look after our own.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

int main(int argc, char** argv) try {
  // The 0 keeps a driver that the environment already names; the home below is overwritten in any
  // case.
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  // It has to be a writable array: mkdtemp puts the real name in place of the X's, and remove_all
  // needs that name at the end.
  char home[] = "/tmp/tireless_XXXXXX";  // what he sets and keeps is his own
  setenv("STUDIO_HOME", mkdtemp(home), 1);
  prepare(argv);
  TirelessPlayer::Options options;
  bool blind = false;
  for (int i = 1; i < argc; ++i) {
    const std::string option = argv[i];
    if (option == "-h" || option == "--help") {
      std::printf("%s%s", help, common_options);
      return 0;
    }
    if (option == "--as")
      options.account = valueOf(argc, argv, i);
    else if (option == "--seed")
      options.seed = unsigned(numberOf(argc, argv, i));
    else if (option == "--hours")
      options.seconds = numberOf(argc, argv, i) * 3600;
    else if (option == "--in-peace")
      options.faults = false;
    else if (option == "--lies")
      options.lies = true;
    else if (option == "--blind")
      blind = true;
    else if (option == "--steps")
      options.tells = true;
    else if (!commonOption(argc, argv, i))
      unknownOption(option);
  }
  // Each run begins at the same moment, or the same seed would meet other times of day.
  stage::setClock(1'700'000'000);
  const auto window = blind ? nullptr : std::make_unique<stage::Window>(stage::Window::Options{.hidden = true});
  stage::setFonts("font/latin.ttf", const_::FONT_NAME);
  // It holds the window by reference, so the window must outlive the player; declared earlier, it
  // does.
  options.draw = [&] {
    if (!window) return;
    window->frame();
    SDL_RenderPresent(stage::renderer());  // or the driver gathers every picture
  };
  Server server;
  helper::http::setAddresses({server.url()});
  TirelessPlayer player(server, options);
  player.play();
  for (const auto& rest : player.rests())
    std::printf("after %.1f hours: %.1f MB in use, %zu nodes, %zu actions\n", rest.hour, rest.bytes / 1e6, rest.nodes, rest.actions);
  if (options.tells)
    for (const auto& [what, times] : player.reached()) std::printf("%s, %d times\n", what.c_str(), times);
  for (const auto& place : player.mute()) std::printf("nothing came of %s\n", place.c_str());
  for (const auto& wrong : player.wrong()) std::printf("\n---- %s\n", wrong.c_str());
  const auto& last = player.compared();
  std::printf("client and server equal %d times, at the end %s in %d lists of %d rows\n", player.equal(), last.differences.empty() ? "too," : "not,",
              last.lists, last.rows);
  std::printf("%s, seed %u: %d steps, %zu faults\n", options.account.c_str(), options.seed, player.steps(), player.wrong().size());
  std::filesystem::remove_all(home);
  return player.wrong().empty() ? 0 : 3;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
