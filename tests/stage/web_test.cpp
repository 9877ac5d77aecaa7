/*
 * Runs sockets and fetches against a small server on this machine. A test starts a connection,
 * lets settled() carry the bytes, has the Peer take the caller, and then speaks for the server by
 * hand, so it decides when an answer comes, stops or never starts. Waiting times pass by step()
 * and not by sleeping, except where curl's own clock matters. A name with two addresses is made by
 * standing in for getaddrinfo.
 */
#include "stage/web.h"

#include <arpa/inet.h>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>
#include <zlib.h>

#include <chrono>
#include <filesystem>

#include "stage/files.h"
#include "stage/loop.h"
#include "stage/socket.h"

using namespace stage;

namespace {

// The other end: takes one caller at a time.
struct Peer {
  // With port 0 the system chooses a free one, which open() then keeps, so that a peer opened
  // again after shut() is found at the same port.
  int port = 0, door = -1, caller = -1;
  Peer() { open(); }
  ~Peer() {
    shut();
    drop();
  }
  void open() {
    door = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    const int yes = 1;
    // Without this the port might be refused for a while after shut(), because of connections that
    // have only just ended.
    setsockopt(door, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in at{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof at;
    ASSERT_EQ(bind(door, reinterpret_cast<sockaddr*>(&at), size), 0);
    listen(door, 8);
    getsockname(door, reinterpret_cast<sockaddr*>(&at), &size);
    port = ntohs(at.sin_port);
  }
  // Leaves -1 behind, so a second call, such as the one from the destructor, can't close a number
  // that by then belongs to something else.
  void shut() { ::close(std::exchange(door, -1)); }
  void drop() { ::close(std::exchange(caller, -1)); }
  bool take() { return (caller = accept(door, nullptr, nullptr)) >= 0; }
  // Doesn't wait: it gives what has arrived, up to 4096 bytes, or nothing, which also stands for a
  // caller who has gone.
  std::string hear() {
    char bytes[4096];
    const auto got = recv(caller, bytes, sizeof bytes, MSG_DONTWAIT);
    return got > 0 ? std::string(bytes, size_t(got)) : "";
  }
  // Without this flag, writing to a caller who has gone would end the whole test program by a
  // signal.
  void say(std::string_view bytes) { ::send(caller, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
};

// "two.addresses" is somebody who never answers, and then somebody who does. It stands before the system's own, for curl, too.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* wanted, addrinfo** found) {
  // RTLD_NEXT finds the function that comes after this one, the system's own; a plain call by name
  // would come back here.
  static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  if (!name || std::string_view(name) != "two.addresses") return real(name, service, wanted, found);
  real("127.0.0.2", service, wanted, found);
  // Hangs the second result behind the first, so the caller gets one list with the silent address
  // in front.
  return real("127.0.0.1", service, wanted, &(*found)->ai_next);
}

// At the other address and the same port. Its queue is full, so whoever calls waits.
struct Silence {
  std::vector<int> open;
  explicit Silence(int port) {
    const sockaddr_in at{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK + 1)}};
    const auto* address = reinterpret_cast<const sockaddr*>(&at);
    for (int i = 0; i < 4; ++i) open.push_back(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0));
    EXPECT_EQ(bind(open[0], address, sizeof at), 0);
    listen(open[0], 0);
    // These three calls are never accepted and fill the queue, which listen() was asked to keep at
    // its shortest. They don't block, so the constructor returns at once.
    for (int i = 1; i < 4; ++i) connect(open[size_t(i)], address, sizeof at);
  }
  ~Silence() {
    for (const int one : open) ::close(one);
  }
};

std::string packed(const std::string& bytes) {
  // Leaves room for the worst case and for a gzip header, which is longer than zlib's, so one call
  // of deflate() can finish the whole.
  std::string out(compressBound(bytes.size()) + 64, 0);
  z_stream with{};
  // Adding 16 to the window bits of 15 makes zlib write gzip, as the Content-Encoding of the
  // answer says.
  deflateInit2(&with, 9, Z_DEFLATED, 15 + 16, 9, Z_DEFAULT_STRATEGY);
  with.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  with.avail_in = uInt(bytes.size());
  with.next_out = reinterpret_cast<Bytef*>(out.data());
  with.avail_out = uInt(out.size());
  deflate(&with, Z_FINISH);
  out.resize(with.total_out);
  deflateEnd(&with);
  return out;
}

// Takes at least one step, and further ones while bytes are under way, without letting any stage
// time pass. Waiting times therefore run out only where a test asks for it.
void settled() {
  do step(0);
  while (bytesUnderWay());
}

}  // namespace

TEST(Socket, ConnectsAgainAfterALossAndAFailureUntilItIsClosed) {
  Peer peer;
  Socket socket;
  std::string events, data;
  // Writes each event as one sign: + for a link, -x for its end, f for an attempt that failed.
  socket.onEvent = [&](Socket::Event e) { events += "+-xf"[e]; };
  socket.onData = [&](std::string_view bytes) { data += bytes; };
  socket.connect("127.0.0.1", peer.port);
  settled();
  ASSERT_TRUE(peer.take());
  socket.send("ping");
  EXPECT_EQ(peer.hear(), "ping");
  peer.say("pong");
  peer.drop();
  peer.shut();
  settled();
  EXPECT_EQ(data, "pong");
  EXPECT_EQ(events, "+-x");
  // The second lets the socket try again. The peer's door is shut, so this attempt fails, and the
  // one after open() succeeds.
  step(1);
  settled();
  EXPECT_EQ(events, "+-xf");
  peer.open();
  step(1);
  settled();
  EXPECT_EQ(events, "+-xf+");
  EXPECT_TRUE(socket.isConnected());
  socket.close();
  EXPECT_EQ(events, "+-xf+-x");
  // Far longer than the wait between attempts, so a socket that still tried after close() would
  // show here.
  step(5);
  settled();
  EXPECT_EQ(events, "+-xf+-x");
}

// A peer that hasn't read yet stands for a line that carries nothing: the system holds the bytes back, and goes on sending them
// after an ordinary end.
TEST(Socket, WhatADroppedLinkHoldsNeverArrives) {
  const auto arrived = [](void (Socket::*end)()) {
    Peer peer;
    Socket socket;
    socket.connect("127.0.0.1", peer.port);
    settled();
    EXPECT_TRUE(peer.take());
    // A megabyte, so that a good part still waits in the system's buffers when the socket ends.
    socket.send(std::string(1 << 20, 0));
    (socket.*end)();
    size_t bytes = 0;
    char some[4096];
    // Reads until the link ends. This call may wait, as an accepted socket doesn't take over the
    // door's non-blocking mode.
    for (ssize_t got; (got = recv(peer.caller, some, sizeof some, 0)) > 0;) bytes += size_t(got);
    return bytes;
  };
  EXPECT_LT(arrived(&Socket::drop), arrived(&Socket::close));
}

TEST(Socket, MayEndInItsOwnCallback) {
  Peer peer;
  auto socket = std::make_unique<Socket>();
  int heard = 0;
  socket->onData = [&](std::string_view) {
    // Counted first, because reset() destroys the Socket that owns this very callback.
    ++heard;
    socket.reset();
  };
  socket->connect("127.0.0.1", peer.port);
  settled();
  ASSERT_TRUE(peer.take());
  peer.say("end");
  settled();
  EXPECT_EQ(heard, 1);
  EXPECT_FALSE(socket);
}

TEST(Fetch, AnswersFailuresAndFiles) {
  const auto file = (std::filesystem::temp_directory_path() / ("fetched" + std::to_string(getpid()))).string();
  struct Case {
    const char* says;  // nothing: the peer stays silent
    size_t most;
    std::string into;
    int status;
    std::string body, error;
  };
  // The limit is inclusive: four bytes pass with a limit of 4 and fail with 3. An answer that goes
  // to a file has no body, and one that promises 9 bytes but brings 4 ends by running out of time.
  const Case cases[] = {
      {"HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\ngood", 4, "", 200, "good", ""},
      {"HTTP/1.1 404 No\r\nContent-Length: 4\r\n\r\ngone", 9, "", 404, "gone", ""},
      {"HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\ngood", 3, "", 0, "", "the answer is too long"},
      {"HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\ngood", 4, file, 200, "", ""},
      {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\ngood", 9, "", 0, "", "no answer in time"},
      {nullptr, 9, "", 0, "", "no answer in time"},
  };
  for (const auto& [says, most, into, status, body, error] : cases) {
    Peer peer;
    // Starts with -1, which no case expects, so a callback that never came can't pass for a
    // failure with status 0.
    WebAnswer answer{-1, "", ""};
    fetch({.url = "http://127.0.0.1:" + std::to_string(peer.port) + "/a?b=" + escaped("c&d=ü"), .form = {{"x", "1 2"}}, .file = into, .most = most},
          [&](const WebAnswer& got) { answer = got; });
    settled();
    ASSERT_TRUE(peer.take());
    settled();
    const auto asked = peer.hear();
    // The two bytes of ü are escaped one by one, and the form's space becomes %20, not a plus.
    // Having a form makes the request a POST.
    EXPECT_TRUE(asked.starts_with("POST /a?b=c%26d%3D%C3%BC HTTP/1.1\r\n")) << asked;
    EXPECT_TRUE(asked.ends_with("\r\n\r\nx=1%202")) << asked;
    if (says) peer.say(says);
    settled();
    // Goes past the time limit for the cases that are still waiting; those already answered are
    // not changed by it.
    step(10.5);
    settled();
    EXPECT_EQ(answer.status, status);
    EXPECT_EQ(answer.error, error);
    EXPECT_EQ(answer.body, body);
    EXPECT_EQ(fetching(), 0u);
  }
  EXPECT_EQ(std::filesystem::file_size(file), 4u);
  EXPECT_FALSE(std::filesystem::exists(file + ".part"));
  std::filesystem::remove(file);
}

// An answer in memory has a megabyte, however small it comes, and twelve seconds, however busy it is. A file mustn't trickle.
TEST(Fetch, NobodyFillsTheMemoryOrHoldsTheLine) {
  // Two megabytes of zeros pack into a few thousand bytes, so the answer is too long only once it
  // is unpacked.
  const std::string body = packed(std::string(2 << 20, 0));
  const std::string file = std::filesystem::temp_directory_path() / ("trickle" + std::to_string(getpid()));
  for (const auto& [slow, into] : {std::pair<bool, std::string>{false, ""}, {true, ""}, {true, file}}) {
    Peer peer;
    WebAnswer answer;
    fetch({.url = "http://127.0.0.1:" + std::to_string(peer.port), .file = into}, [&](const WebAnswer& got) { answer = got; });
    settled();
    ASSERT_TRUE(peer.take());
    settled();
    peer.say("HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n");
    if (!slow) peer.say(body);
    int seconds = 0;
    // Feeds one byte a second, so the line is never quiet for long and only a limit on the whole
    // or on the speed can end it. The count to 60 keeps the test from hanging if nothing does.
    for (settled(); slow && fetching() && seconds < 60; ++seconds, settled()) {
      peer.say(body.substr(size_t(seconds), 1));
      step(1);
    }
    EXPECT_EQ(answer.error, slow ? "no answer in time" : "the answer is too long");
    EXPECT_LE(seconds, 14);
    EXPECT_EQ(fetching(), 0u);
  }
  std::filesystem::remove(file + ".part");
}

TEST(Fetch, ANamesSecondAddressIsTriedWhenTheFirstIsSilent) {
  Peer peer;
  const Silence silence(peer.port);
  fetch({.url = "http://two.addresses:" + std::to_string(peer.port), .seconds = 0.4f}, [](const WebAnswer&) {});
  Socket socket;
  // The socket has to find its way past the silent address on its own, just like the fetch.
  socket.connect("two.addresses", peer.port);
  using std::chrono::steady_clock;
  const auto end = steady_clock::now() + std::chrono::seconds(3);  // curl's clock is the real one
  bool asked = false;
  while (!(asked && socket.isConnected()) && steady_clock::now() < end) {
    settled();
    // Fetch and socket come to the same door in either order, so each caller is asked whether it
    // brings a GET.
    if (peer.take()) {
      settled();
      asked |= peer.hear().starts_with("GET ");
    }
    // A whole second would use up the 0.4 the fetch is given, so time only moves on once the
    // request has arrived.
    if (asked) step(1);
  }
  EXPECT_TRUE(asked);
  EXPECT_TRUE(socket.isConnected());
}

TEST(Fetch, AFileMayBeFetchedAgainFromItsOwnAnswer) {
  const auto file = (std::filesystem::temp_directory_path() / ("again" + std::to_string(getpid()))).string();
  Peer peer;
  std::vector<int> answers;
  const std::function<void()> begin = [&] {
    fetch({.url = "http://127.0.0.1:" + std::to_string(peer.port), .file = file}, [&](const WebAnswer& answer) {
      answers.push_back(answer.status);
      // Starts the same fetch from within its own answer, so the first one must already have let
      // go of the file. The count stops a third failure from beginning yet another round.
      if (!answer.good() && answers.size() < 3) begin();
    });
  };
  begin();
  // The first answer closes its connection, so the second request comes as a new caller for
  // take().
  for (const char* says : {"HTTP/1.1 503 Busy\r\nConnection: close\r\nContent-Length: 4\r\n\r\nwait", "HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\ngood"}) {
    settled();
    ASSERT_TRUE(peer.take());
    settled();
    peer.say(says);
    settled();
  }
  EXPECT_EQ(answers, (std::vector{503, 200}));
  EXPECT_TRUE(std::filesystem::exists(file));
  std::filesystem::remove(file);
}
