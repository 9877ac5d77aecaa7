// Packets of the link as text, and back.
#include <cstdio>
#include <exception>
#include <fstream>
#include <iostream>
#include <iterator>
#include <string_view>

#include "app/net/packet_text.h"
#include "main/options.h"

// Reads a whole file, or what is piped in, and prints packets as text or makes packets from text.
// The first argument chooses the direction, and whatever goes wrong ends with its message and code
// 1.
int main(int argc, char** argv) try {
  std::string_view wish = argc > 1 ? argv[1] : "";
  if (wish == "-h" || wish == "--help") {
    std::puts(
        "build/packet [FILE]          prints the packets of the game server\n"
        "build/packet --sent [FILE]   prints those of the client\n"
        "build/packet --make [FILE]   makes packets from such a text\n"
        "Without a file it reads what is piped to it. src/app/net/packet_text.h shows the text.");
    return 0;
  }
  const bool sent = wish == "--sent", make = wish == "--make";
  // A file is there only if a word follows the option: "--sent" alone has argc 2, which is not
  // above 2, so the pipe is read.
  const char* path = argc > 1 + (sent || make) ? argv[argc - 1] : "/dev/stdin";
  // A mistyped option ends up here as the path, and its dash gives it away.
  if (path[0] == '-') unknownOption(path);
  stage::addPath(shipped() + "/res");
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error(std::string("can't read ") + path);
  // The text may be packets, so it is read as bytes, zeros and line ends included.
  const std::string held(std::istreambuf_iterator<char>(file), {});
  std::cout << (make ? packet::make(held) : packet::print(held, sent));
} catch (const std::exception& error) {
  std::cerr << error.what() << "\n";
  return 1;
}
