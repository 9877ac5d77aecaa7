// build/server: the test server as a program of its own. Its first line is the address of the web service.
#include <fmt/format.h>
#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "app/config/lang.h"
#include "server/server.h"
#include "stage/files.h"
#include "stage/loop.h"

namespace {
volatile std::sig_atomic_t ended = 0;

constexpr const char* help = R"(build/server [options]      the game server, its web service and its console, on the loopback address
  --folder FOLDER   where accounts are kept (default: .state)
  --speed N         divides the length of everything that players wait for
  --web PORT        of the web service; any free one if it is taken (default: 8600)
  --lang en         the language of the names that it makes up
  --console PORT    of the console; standard input is one, too: help lists what it knows
)";
}  // namespace

int main(int argc, char** argv) {
  Server::Options options{.folder = ".state", .web = 8600};
  std::string_view language;
  for (int i = 1; i < argc; i += 2) {
    const std::string_view name = argv[i];
    const char* value = i + 1 < argc ? argv[i + 1] : nullptr;
    if (name == "--folder" && value) options.folder = value;
    else if (name == "--speed" && value && std::atof(value) > 0) options.speed = std::atof(value);
    else if (name == "--web" && value) options.web = std::atoi(value);
    else if (name == "--lang" && value) language = value;
    else if (name == "--console" && value) options.console = std::atoi(value);
    else return std::fputs(help, name == "--help" ? stdout : stderr), name == "--help" ? 0 : 2;
  }
  std::signal(SIGINT, [](int) { ended = 1; });
  std::signal(SIGTERM, [](int) { ended = 1; });
  stage::addPath("res");
  lang::load(language);
  try {
    Server server(options);
    std::puts(server.url().c_str());
    std::fflush(stdout);
    stage::log(fmt::format("game {}, console {}", server.port(), server.consolePort()));

    std::string typed;
    pollfd input{STDIN_FILENO, POLLIN, 0};
    auto before = std::chrono::steady_clock::now();
    while (!ended) {
      const bool ready = ::poll(&input, 1, 5) > 0;
      const auto now = std::chrono::steady_clock::now();
      stage::step(std::chrono::duration<double>(now - before).count());
      before = now;
      if (!ready) continue;
      char chunk[4096];
      const auto got = ::read(STDIN_FILENO, chunk, sizeof chunk);
      if (got <= 0) input.fd = -1;               // it goes on without one
      else typed.append(chunk, size_t(got));
      for (size_t end; (end = typed.find('\n')) != std::string::npos; typed.erase(0, end + 1)) std::printf("%s\n", server.tell(typed.substr(0, end)).c_str());
      std::fflush(stdout);
    }
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
