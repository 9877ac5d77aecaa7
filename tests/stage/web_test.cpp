#include "stage/web.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <filesystem>

#include "stage/files.h"
#include "stage/loop.h"

using namespace stage;

namespace {

// The other end: takes one caller at a time.
struct Peer {
  int port = 0, door = -1, caller = -1;
  Peer() { open(); }
  ~Peer() { shut(), drop(); }
  void open() {
    door = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
    const int yes = 1;
    setsockopt(door, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in at{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof at;
    ASSERT_EQ(bind(door, reinterpret_cast<sockaddr*>(&at), size), 0);
    listen(door, 8);
    getsockname(door, reinterpret_cast<sockaddr*>(&at), &size);
    port = ntohs(at.sin_port);
  }
  void shut() { ::close(std::exchange(door, -1)); }
  void drop() { ::close(std::exchange(caller, -1)); }
  bool take() { return (caller = accept(door, nullptr, nullptr)) >= 0; }
  std::string hear() {
    char bytes[4096];
    const auto got = recv(caller, bytes, sizeof bytes, MSG_DONTWAIT);
    return got > 0 ? std::string(bytes, size_t(got)) : "";
  }
  void say(std::string_view bytes) { ::send(caller, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
};

void settled() {
  do step(0);
  while (bytesUnderWay());
}

}  // namespace

TEST(Socket, ConnectsAgainAfterALossAndAFailureUntilItIsClosed) {
  Peer peer;
  Socket socket;
  std::string events, data;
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
  step(5);
  settled();
  EXPECT_EQ(events, "+-xf+-x");
}

TEST(Socket, MayEndInItsOwnCallback) {
  Peer peer;
  auto socket = std::make_unique<Socket>();
  int heard = 0;
  socket->onData = [&](std::string_view) { ++heard, socket.reset(); };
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
    WebAnswer answer{-1, "", ""};
    fetch({.url = "http://127.0.0.1:" + std::to_string(peer.port) + "/a?b=" + escaped("c&d=ü"), .form = {{"x", "1 2"}}, .file = into, .most = most},
          [&](const WebAnswer& got) { answer = got; });
    settled();
    ASSERT_TRUE(peer.take());
    settled();
    const auto asked = peer.hear();
    EXPECT_TRUE(asked.starts_with("POST /a?b=c%26d%3D%C3%BC HTTP/1.1\r\n")) << asked;
    EXPECT_TRUE(asked.ends_with("\r\n\r\nx=1%202")) << asked;
    if (says) peer.say(says);
    settled();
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

TEST(Fetch, AFileMayBeFetchedAgainFromItsOwnAnswer) {
  const auto file = (std::filesystem::temp_directory_path() / ("again" + std::to_string(getpid()))).string();
  Peer peer;
  std::vector<int> answers;
  const std::function<void()> begin = [&] {
    fetch({.url = "http://127.0.0.1:" + std::to_string(peer.port), .file = file}, [&](const WebAnswer& answer) {
      answers.push_back(answer.status);
      if (!answer.good() && answers.size() < 3) begin();
    });
  };
  begin();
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
