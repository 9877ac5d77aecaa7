// The link against a real server on loopback, on one clock.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <random>

#include "app/config/keys.h"
#include "app/net/commands/guide.h"
#include "app/net/commands/item.h"
#include "app/net/commands/login.h"
#include "app/net/commands/player.h"
#include "app/net/msg.h"
#include "app/net/msg_center.h"
#include "app/net/packet.h"
#include "app/system/upward.h"
#include "server/server.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

struct Link : testing::Test {
  Link() {
    stage::onLog = [this](std::string_view line) { log += std::string(line) + "\n"; };
    upward::logined = [this] { return logined; };
    upward::loggingIn = [this] { logined = false; };
    upward::waiting = [this](std::string_view owner, bool on) { on ? void(spinners.insert(std::string(owner))) : void(spinners.erase(std::string(owner))); };
    upward::toast = [this](std::string_view text) { toasts += text; };
    upward::linkStatus = [this](std::string_view state) {
      states += std::string(state) + " ";
      if (state == "login") net.login("ann", 1, true);
    };
    net.addListen(LOGIN_RESP, this, [this](int, std::string_view body, int error) {
      LoginResp answer;
      if (!readAnswer(answer, body, error)) return;
      result = answer.result();
      if (result == 1) net.send<CREATE_PLAYER>([](auto& role) { role.set_account("ann"), role.set_hero_id(2); });
      if (result != 0) return;
      player = answer.player();
      logined = net.is_running = true;
      net.heartBeat(true);
      net.send<CLIENT_LOGIN_OK>();
    });
    net.addListen(CREATE_PLAYER_RESP, this, [this](int, std::string_view, int) { net.login("ann", 1, false); });
  }
  ~Link() override {
    stage::onLog = [](std::string_view) {};
    upward::toast = upward::linkStatus = [](std::string_view) {};
    upward::waiting = [](std::string_view, bool) {};
    upward::logined = [] { return false; };
    upward::loggingIn = [] {};
  }
  void enter() {
    net.connect("127.0.0.1", server.port(), [this] { net.login("ann", 1, false); });
    server.play(0.1);
    ASSERT_TRUE(logined) << log;
    server.heard.clear();
  }
  int count(int cmd) const { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }

  std::string log, states, toasts;
  std::set<std::string> spinners;
  bool logined = false;
  int result = -1;
  PlayerInfo player;
  Server server;
  MsgCenter net;
};

}  // namespace

TEST_F(Link, ANewAccountMakesItsRoleAndIsLetIn) {
  enter();
  EXPECT_EQ(player.account(), "ann");
  EXPECT_EQ(player.hero_id(), 2);
  EXPECT_EQ(player.last_login(), 0);
  EXPECT_EQ(states, "");
}
