// A player in the game without its screens: the real link, the test server and the model, on one clock.
#pragma once

#include <gtest/gtest.h>

#include "app/app.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/net/commands/login.h"
#include "app/system/upward.h"
#include "server/server.h"

// Runs the client against a test server on one clock and takes a test from the connect to a filled
// model. login() connects, sends the login, creates a player where the answer's result is 1, and
// then lets initRequest() fetch the first lists; entered or failed counts how that ended. leave()
// drops the link and renews the model, and the destructor calls it before it puts the registry and
// the hooks back. Log lines and toasts gather in strings that a test can compare.
struct InGame : testing::Test {
  InGame() {
    // The swap parks the game's own maker in login_scene, so the same swap in the destructor puts
    // it back.
    std::swap(Registry<GameScene>::all()["LoginScene"], login_scene);
    stage::onLog = [this](std::string_view line) { log += std::string(line) + "\n"; };
    upward::toast = [this](std::string_view text) { toasts += std::string(text) + "\n"; };
    upward::linkStatus = [this](std::string_view state) {
      if (state == "login") app.net.login(account, 1, true);
    };
  }
  ~InGame() override {
    leave();
    std::swap(Registry<GameScene>::all()["LoginScene"], login_scene);
    stage::onLog = [](std::string_view) {};
    upward::toast = upward::linkStatus = [](std::string_view) {};
  }

  // As the login scene does it. `answered`: the first lists have come.
  void login(std::string who = "ann") {
    account = std::move(who);
    app.net.addListen(LOGIN_RESP, this, [this](int, std::string_view body, int error) {
      LogicMsg_pb::LoginResp answer;
      if (!readAnswer(answer, body, error)) return;
      if (answer.result() == 1)
        app.net.send<CREATE_PLAYER>([this](auto& role) {
          role.set_account(account);
          role.set_hero_id(2);
        });
      if (answer.result() != 0) return;
      // Taken off before the lists are asked for, so a later LOGIN_RESP doesn't run this handler
      // again and count a second entry.
      app.net.removeListenByObj(this);
      global.renew();
      global->player.setPlayerInfo(answer.player());
      global->initRequest(
          [this] {
            global->comm.logined = app.net.is_running = true;
            app.net.send<CLIENT_LOGIN_OK>();
            ++entered;
          },
          [this] { ++failed; });
    });
    app.net.addListen(CREATE_PLAYER_RESP, this, [this](int, std::string_view, int) { app.net.login(account, 1, false); });
    app.net.connect("127.0.0.1", server.port(), [this] { app.net.login(account, 1, false); });
    server.play(0.3);
  }
  void leave() {
    app.net.is_running = false;
    app.net.disconnect();
    app.net.reset();
    global.renew();
  }
  int asked(int cmd) const { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }

  Server server;
  std::string account, log, toasts;
  int entered = 0, failed = 0;
  Registry<GameScene>::Make login_scene = [](const Args&) { return stage::make<GameScene>(); };  // an account switch leads to a bare one
};
