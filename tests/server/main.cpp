// build/server: the test server as a program of its own. Its first line is the address of the web service.
#include <fmt/format.h>
#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>

#include "app/app.h"
#include "app/config/lang.h"
#include "main/options.h"
#include "server/server.h"
#include "stage/clock.h"
#include "stage/loop.h"

namespace {
// The signal handlers only set this, as little else is allowed in them; the main loop looks at it
// between two steps.
volatile std::sig_atomic_t ended = 0;

constexpr const char* help = R"(build/server [options]      the game server, its web service and its console, on the loopback address
  --folder FOLDER   where accounts are kept (default: .state, beside build)
  --speed N         divides the length of everything that players wait for
  --tutorial        leads every new company through the first games
  --web PORT        of the web service (default: 8600), the game's being the next one; any free ones if they are taken
  --lang en         the language of the names that it makes up
  --console PORT    of the console; standard input is one, too: help lists what it knows
)";
}  // namespace

int main(int argc, char** argv) try {
  Server::Options options{.folder = shipped() + "/.state", .web = 8600};
  std::string language;
  for (int i = 1; i < argc; ++i) {
    const std::string name = argv[i];
    if (name == "-h" || name == "--help") {
      std::fputs(help, stdout);
      return 0;
    }
    if (name == "--folder")
      options.folder = valueOf(argc, argv, i);
    else if (name == "--speed")
      options.speed = numberOf(argc, argv, i);
    else if (name == "--tutorial")
      options.tutorial = true;
    else if (name == "--web")
      options.web = int(numberOf(argc, argv, i, 65535));
    else if (name == "--lang")
      language = valueOf(argc, argv, i);
    else if (name == "--console")
      options.console = int(numberOf(argc, argv, i, 65535));
    else
      unknownOption(name);
  }
  // With 8600 for the web the game gets 8601. A web port of 0 leaves the game's at 0, too.
  options.game = options.web ? options.web + 1 : 0;  // the same after a restart: players who are in find it again
  if (options.speed == 0) throw std::invalid_argument("--speed must be above 0");
  std::signal(SIGINT, [](int) { ended = 1; });
  std::signal(SIGTERM, [](int) { ended = 1; });
  stage::addPath(shipped() + "/res");
  ClientApp::create();  // for the settings: both sides reckon prices alike
  lang::load(language);
  Server server(options);
  std::puts(server.url().c_str());
  // Output into a pipe is buffered, and whoever started the server may be waiting for this line.
  std::fflush(stdout);
  stage::log(fmt::format("game {}, console {}", server.port(), server.consolePort()));

  std::string typed;
  pollfd input{STDIN_FILENO, POLLIN, 0};
  auto before = std::chrono::steady_clock::now();
  while (!ended) {
    // Waits up to 5 milliseconds for input, which also keeps the loop from running at full load. A
    // signal ends the wait early.
    const bool ready = ::poll(&input, 1, 5) > 0;
    const auto now = std::chrono::steady_clock::now();
    // The loop gets the time that has really passed, so a slow round is made up for in the next.
    stage::step(std::chrono::duration<double>(now - before).count());
    before = now;
    stage::followClock();
    if (!ready) continue;
    char chunk[4096];
    const auto got = ::read(STDIN_FILENO, chunk, sizeof chunk);
    // At the end of the input or after an error. poll() passes over a negative descriptor; a
    // closed one would be reported as ready in every round.
    if (got <= 0)
      input.fd = -1;  // it goes on without one
    else
      typed.append(chunk, size_t(got));
    // One read may bring half a line or several. Complete lines are answered in order, and the
    // rest stays in typed until its end arrives.
    for (size_t end; (end = typed.find('\n')) != std::string::npos; typed.erase(0, end + 1)) std::printf("%s\n", server.tell(typed.substr(0, end)).c_str());
    std::fflush(stdout);
  }
} catch (const std::exception& error) {
  // Catches what the whole of main throws, wrong options included, and turns it into one line and
  // exit code 1.
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
