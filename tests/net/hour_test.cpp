// An hour of play while the line and the server do all they can to end it.
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "app/net/commands/guide.h"
#include "app/net/commands/login.h"
#include "app/net/commands/store.h"
#include "app/net/msg_center.h"
#include "app/system/upward.h"
#include "server/server.h"
#include "stage/loop.h"

TEST(Hour, EveryAnsweredRequestHasReachedTheServerOnceAndInOrder) {
  stage::onLog = [](std::string_view) {};
  // Declared before the client, so it is destroyed after it and the client never outlives its
  // server.
  Server server;
  MsgCenter net;
  const auto login = [&](bool again) { net.login("ann", 1, again); };
  // Shared by the hooks and the handlers below: an accepted login sets it, and a new attempt to
  // log in clears it.
  bool in_game = false;
  upward::logined = [&] { return in_game; };
  upward::loggingIn = [&] { in_game = false; };
  // The client only reports that the line is ready for a login; sending it is left to this hook,
  // as a repeated one.
  upward::linkStatus = [&](std::string_view state) {
    if (state == "login") login(true);
  };
  net.addListen(LOGIN_RESP, &net, [&](int, std::string_view body, int error) {
    LogicMsg_pb::LoginResp answer;
    if (error || !answer.ParseFromArray(body.data(), int(body.size()))) return login(true);
    // Result 1 leads to a detour: create the player, then log in again from the handler of
    // CREATE_PLAYER_RESP. Only result 0 lets the game begin.
    if (answer.result() == 1) return void(net.send<CREATE_PLAYER>([](auto& role) { role.set_account("ann"); }));
    ASSERT_EQ(answer.result(), 0);
    in_game = net.is_running = true;
    net.heartBeat(true);
    net.send<CLIENT_LOGIN_OK>();
  });
  net.addListen(CREATE_PLAYER_RESP, &net, [&](int, std::string_view, int) { login(false); });

  // Each request carries a number, and the answer gives it back.
  std::vector<int> answered, reached;
  int lists = 0, refused = 0;
  // An error counts as refused and is not put among the answers. An id of 0 is skipped, since the
  // numbers sent below start at 1.
  net.addListen(GET_SERVER_TIME, &net, [&](int, std::string_view body, int error) {
    net.heartBeat(true);
    Base_pb::Int32IDValue answer;
    if (error)
      ++refused;
    else if (answer.ParseFromArray(body.data(), int(body.size())) && answer.id())
      answered.push_back(answer.id());
  });
  net.addListen(ITEM_GET_LIST, &net, [&](int, std::string_view, int) { ++lists; });
  net.connect("127.0.0.1", server.port(), [&] { login(false); });
  server.play(1, 0.1);
  // Without a first login the hour would prove nothing, so the test stops here.
  ASSERT_TRUE(in_game);

  const char* faults[] = {"delay 3000",
                          "delay 0",
                          "split 1",
                          "split 0",
                          "cut",
                          "cut 7",
                          "silence 4",
                          "silence 40",
                          "close 3",
                          "jump 90",
                          "garbage 9999 0",
                          "garbage 10230 -1",
                          "queue 4",
                          "refuse GET_SERVER_TIME 3",
                          "refuse LOGIN 2",
                          "garbage 10230 400"};
  // A fixed seed gives the same faults in each run, so a failure can be repeated.
  std::mt19937 chance(7);
  int number = 0, back = 0;
  for (int second = 0; second < 3600; ++second) {
    // A new fault every 18 seconds makes 200 in the hour. The first 16 go through the list in
    // order, so each happens at least once; the others are drawn by chance.
    if (second % 18 == 0) {
      const size_t fault = size_t(second) / 18;
      server.tell(faults[fault < std::size(faults) ? fault : chance() % std::size(faults)]);
    }
    if (second % 6 == 0) net.heartBeat();
    // Three a second, 10'800 in all, numbered without a gap across reconnects, so a request that
    // is lost, doubled or late can be told by its number.
    for (int i = 0; i < 3; ++i) net.send<GET_SERVER_TIME>([&](auto& request) { request.set_id(++number); });
    net.send(ITEM_GET_LIST);
    server.play(1, 0.1);
    // Takes the list and leaves an empty one, so no request is counted again in the next second.
    for (const auto& request : std::exchange(server.heard, {})) {
      Base_pb::Int32ID id;
      if (request.cmd == GET_SERVER_TIME && id.ParseFromString(request.body) && id.id()) reached.push_back(id.id());
    }
    back += in_game;
  }
  // With less_equal, is_sorted fails on equal neighbours too: 4, 5, 5 is refused, so this proves
  // both the order and that nothing comes twice.
  EXPECT_TRUE(std::ranges::is_sorted(answered, std::less_equal<>())) << "answers come once, in order";
  EXPECT_TRUE(std::ranges::is_sorted(reached, std::less_equal<>()));
  // Needs both lists sorted, which the two checks above establish. The server may have heard more
  // than was answered, but never the other way round.
  EXPECT_TRUE(std::ranges::includes(reached, answered));
  std::printf("%zu answered of %d sent, %d seconds of 3600 in the game, %d lists, %d refused\n", answered.size(), number, back, lists, refused);
  // The limits are far below the full hour, because the faults cost time and answers. They make
  // sure that enough play took place for the checks above to mean something.
  EXPECT_GT(back, 2000);
  EXPECT_GT(answered.size(), 5000u);
  EXPECT_GT(refused, 3);
  // The hooks refer to local variables of this test, so they are replaced before those are gone.
  upward::logined = [] { return false; };
  upward::loggingIn = [] {};
  upward::linkStatus = [](std::string_view) {};
}
