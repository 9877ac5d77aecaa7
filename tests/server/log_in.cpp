/*
 * Logs an account in through the client's own network code, while the server plays on in the same
 * loop. Result 1 asks for a new role and then logs in again; result 0 fills the global state and
 * requests the first lists, after which the player counts as entered.
 */
#include "server/log_in.h"

#include <stdexcept>

#include "app/app.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/net/commands/login.h"

void logIn(Server& server, const std::string& account) {
  static int owner;
  bool entered = false;
  app.net.addListen(LOGIN_RESP, &owner, [&](int, std::string_view body, int error) {
    LogicMsg_pb::LoginResp answer;
    if (!readAnswer(answer, body, error)) return;
    if (answer.result() == 1)
      app.net.send<CREATE_PLAYER>([&](auto& role) {
        role.set_account(account);
        role.set_hero_id(2);
      });
    if (answer.result() != 0) return;
    global.renew();
    global->player.setPlayerInfo(answer.player());
    global->initRequest([&] { entered = global->comm.logined = app.net.is_running = true; });
  });
  app.net.addListen(CREATE_PLAYER_RESP, &owner, [&](int, std::string_view, int) { app.net.login(account, 1, false); });
  app.net.connect("127.0.0.1", server.port(), [&] { app.net.login(account, 1, false); });
  // At most 100 steps of 0.05, 5 seconds of play.
  for (int i = 0; i < 100 && !entered; ++i) server.play(0.05);
  // The listeners refer to local variables, so they must go before the function ends.
  app.net.removeListenByObj(&owner);
  if (!entered) throw std::runtime_error(account + " can't log in");
}

void logInToStay(Server& server, const std::string& account) {
  logIn(server, account);
  app.net.send<CLIENT_LOGIN_OK>();
  server.play(0.2);
}
