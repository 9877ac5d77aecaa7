// What stands on the wire, against a decoder of its own and a peer that says whatever it is told.
#include "app/net/packet.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "app/net/msg_center.h"
#include "server/port.h"
#include "stage/loop.h"
#include "stage/web.h"

namespace {

// Runs a shell command and returns what it writes to standard output. The pipe is closed by the
// unique_ptr's deleter on every way out, and fread() returning 0 ends the loop. The exit status is
// not looked at, so a command that fails shows only by its output.
std::string run(const std::string& command) {
  std::string out;
  const auto close = [](FILE* pipe) { pclose(pipe); };
  const std::unique_ptr<FILE, decltype(close)> pipe(popen(command.c_str(), "r"), close);
  std::array<char, 4096> chunk;
  while (const auto got = std::fread(chunk.data(), 1, chunk.size(), pipe.get())) out.append(chunk.data(), got);
  return out;
}

// Builds an answer as the server sends it: command, length and error as 32-bit numbers, twelve
// bytes in all, and then the body. The length is a separate argument so that a test can state a
// wrong one; the overload below always states the true one.
std::string reply(int cmd, int length, int error, std::string_view body) {
  std::string bytes;
  for (const int number : {cmd, length, error}) packet::append(bytes, uint32_t(number));
  return bytes.append(body);
}
std::string reply(int cmd, std::string_view body, int error = 0) { return reply(cmd, int(body.size()), error, body); }

// A client whose link ends at a peer without any manners.
struct Talk : testing::Test {
  Talk() {
    stage::onLog = [](std::string_view) {};
    // What the client sends is thrown away; these tests only look at what it receives.
    peer.onData = [](Caller& caller) { caller.in.clear(); };
    // 10000 and 1000000 are the lowest and the highest command that a client accepts.
    for (const int cmd : {10000, 10001, 10230, 1000000})
      net.addListen(cmd, this, [this](int id, std::string_view body, int error) {
        // A body of more than nine bytes is noted by its size, which keeps a failure with the
        // longest packet readable.
        heard += fmt::format("{}:{}:{} ", id, body.size() > 9 ? std::to_string(body.size()) : std::string(body), error);
      });
    net.connect("127.0.0.1", peer.number());
    rest();
  }
  // The poller captures this, so it has to stop before the peer is destroyed.
  ~Talk() override { stage::cancel(poller); }
  void rest() {
    // Works through everything under way without letting time pass. It takes at least one step, so
    // that what was only just queued gets started.
    do stage::step(0);
    while (stage::bytesUnderWay() || peer.busy());
  }
  void say(std::string_view bytes) {
    if (!peer.callers.empty()) peer.callers.front().say(bytes);
    rest();
  }
  Port peer;
  // Lets the peer take its turn within the same loop as the client. It is declared after peer,
  // which must exist before it can be served.
  int poller = stage::poll([this] { peer.serve(); });
  MsgCenter net;
  std::string heard;
};

}  // namespace

TEST(Packet, AnIndependentDecoderReadsTheRequests) {
  // An empty body, a short one, one with a zero byte and high bytes, and one whose length doesn't
  // fit into 16 bits. The explicit 3 is needed because the string would otherwise end at the zero.
  const std::string bodies[] = {"", "a", std::string("\0\xff\x80", 3), std::string(70000, 'x')};
  const auto file = std::filesystem::temp_directory_path() / fmt::format("packets{}", getpid());
  std::ofstream out(file, std::ios::binary);
  std::string expected;
  int sequence = 0;
  for (const auto& body : bodies) {
    out << packet::request(10230, ++sequence, body);
    expected += fmt::format("10230 {} ", sequence);
    // unsigned, so that 0xff is printed as "ff" and not as a negative number. The third body
    // becomes "00ff80".
    for (const unsigned char c : body) expected += fmt::format("{:02x}", c);
    expected += "\n";
  }
  // Everything must be on disk before the other process opens the file.
  out.close();
  EXPECT_EQ(run(fmt::format("python3 tests/net/requests.py res/settings/keys.json {}", file.string())), expected);
  std::filesystem::remove(file);
}

// The three packets take 15, 12 and 17 bytes, 44 in all, so the cuts fall inside heads, inside
// bodies and between packets. All rounds use one link: a byte left over from one of them would
// spoil the next.
TEST_F(Talk, AStreamGivesTheSameCallsWhereverItIsCut) {
  const auto stream = reply(10230, "one") + reply(10001, "", 7) + reply(1000000, "three");
  const std::string expected = "10230:one:0 10001::7 1000000:three:0 ";
  for (size_t cut = 0; cut <= stream.size(); ++cut) {
    heard.clear();
    say(stream.substr(0, cut));
    say(stream.substr(cut));
    EXPECT_EQ(heard, expected) << "cut at " << cut;
  }
  heard.clear();
  for (const char byte : stream) say({&byte, 1});
  EXPECT_EQ(heard, expected);
}

// The length is judged from the head alone: 163481 ends the link before any byte of the body has
// come, while 163480 is still accepted. In the last case the packet ahead of the bad one is
// delivered and the one behind it is not.
TEST_F(Talk, ABadHeadEndsTheLink) {
  const std::string longest(163480, 'x');
  const struct {
    std::string bytes, heard;
    bool stays;
  } cases[] = {
      {reply(10000, "a"), "10000:a:0 ", true},
      {reply(1000000, "a"), "1000000:a:0 ", true},
      {reply(10000, longest), "10000:163480:0 ", true},
      {reply(10000, 163481, 0, ""), "", false},
      {reply(10000, -1, 0, ""), "", false},
      {reply(9999, 2, 0, "a"), "", true},  // the command is looked at when the body is there
      {reply(9999, "ab"), "", false},
      {reply(1000001, "ab"), "", false},
      {reply(10000, "a") + reply(9999, "") + reply(10000, "b"), "10000:a:0 ", false},
  };
  for (const auto& [bytes, expected, stays] : cases) {
    heard.clear();
    // A case may have ended the link, so each starts on a new one.
    net.connect("127.0.0.1", peer.number());
    rest();
    say(bytes);
    EXPECT_EQ(heard, expected) << bytes.substr(0, 40);
    EXPECT_EQ(net.isConnected(), stays);
    stage::step(5);
    rest();
    EXPECT_EQ(net.isConnected(), stays) << "nobody plays yet, so nobody calls again";
  }
}

// The first packet's listener throws away the registry, the link and itself, and registers a
// successor. The second packet came in the same piece and reaches only the successor, so "b"
// appears without the fixture's own format. Of the third, only the head and one byte arrive before
// the new link, and that remainder must not be put in front of "c".
TEST_F(Talk, AListenerMaySwitchTheAccount) {
  int other = 0;
  net.addListen(10230, &other, [&](int, std::string_view, int) {
    net.reset();  // ends the registry that calls us
    net.disconnect();
    net.addListen(10230, &other, [&](int, std::string_view body, int) { heard += "new:" + std::string(body); });
    net.connect("127.0.0.1", peer.number());
  });
  net.addListen(10230, this, [&](int, std::string_view, int) { heard += "never"; });
  say(reply(10230, "a") + reply(10230, "b") + reply(10230, "cut").substr(0, 13));
  EXPECT_EQ(heard, "10230:a:0 new:b");
  say(reply(10230, "c"));  // the old link's cut packet is not in its way
  EXPECT_EQ(heard, "10230:a:0 new:bnew:c");
}

TEST_F(Talk, ListenersAreKnownByCommandOwnerAndKey) {
  int first = 0, second = 0;
  // name is captured by value, because the parameter is gone when the listener is called.
  const auto hear = [&](const char* name) { return [&, name](int, std::string_view, int) { heard += name; }; };
  const auto talk = [&] {
    heard.clear();
    say(reply(10005, ""));
    return heard;
  };
  net.addListen(10005, &first, hear("a"), 1);
  net.addListen(10005, &second, hear("b"), 1);
  // The same command, owner and key as the first one, so "a" is still heard once. Another key, as
  // for "c", makes a listener of its own.
  net.addListen(10005, &first, hear("a"), 1);
  net.addListen(10005, &first, hear("c"), 2);
  EXPECT_EQ(talk(), "abc");
  net.removeListenByObj(&first);
  EXPECT_EQ(talk(), "b");
  net.addListen(10005, &first, hear("a"), 1);  // back in its old place
  EXPECT_EQ(talk(), "ab");
  net.removeListenByObj(&first);
  // Forgets the places of removed listeners, so "a" now comes in at the end, behind "b".
  net.clearRemovedListens();
  net.addListen(10005, &first, hear("a"), 1);
  EXPECT_EQ(talk(), "ba");

  // Changes the registry during a call and then throws. In the first call "d" is already removed
  // when its turn comes and "late" has to wait. In the second call "late" is heard although the
  // listener before it throws again.
  net.addListen(10005, this, [&](int, std::string_view, int) {
    net.removeListenByObj(&second);
    net.addListen(10005, &second, hear("late"), 9);
    throw std::runtime_error("a fault in one listener");
  });
  net.addListen(10005, &second, hear("d"), 3);
  EXPECT_EQ(talk(), "ba") << "d went with its owner, and who comes during a call hears the next one";
  EXPECT_EQ(talk(), "alate");
}
