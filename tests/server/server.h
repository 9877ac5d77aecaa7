// The test server: the login's web service, the game server and a console, on free ports of the loopback address.
// Polled by the frame loop, so that a test runs it on its own thread and its own clock.
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "server/player.h"
#include "server/port.h"

class Server {
 public:
  struct Options {
    std::string folder = "";             // where the accounts are kept; none: in memory alone
    double speed = 1;                    // divides every length of time that players wait for
    bool tutorial = false;               // all new companies are led by it, not only those whose name begins with "new"
    int web = 0, game = 0, console = 0;  // ports; 0 or taken: any free one
  };
  Server() : Server(Options{}) {}
  explicit Server(Options options);
  ~Server();
  Server(const Server&) = delete;
  static Server& one();

  std::string url() const;  // of the web service
  int port() const { return game_.number(); }
  int consolePort() const { return console_.number(); }

  // ---- For tests ----
  std::string tell(std::string_view order);           // as at the console: "give 1 500"; the reply
  void play(double seconds, double frame = 1 / 60.);  // steps the one clock, and never while bytes are under way or pictures are read
  struct Request {
    int cmd, sequence;
    std::string body;
  };
  std::deque<Request> heard;  // the last 1,000 requests that were served

  // ---- For handlers ----
  int64_t now() const;                    // seconds since 1970
  int64_t openTime();                     // when the first player could come
  int64_t lasting(double seconds) const;  // a length of time as players wait for it, at least 1
  bool teaches() const { return options_.tutorial; }
  int64_t newId();                   // for accounts and whatever players make
  Keep& world() { return *world_; }  // what all players share
  Player& player(std::string_view account, int zone = 1);
  Player* playerById(int64_t id);
  std::vector<Player*> players();  // robots too
  std::vector<Player*> robots();

  // All that `what` changes holds, or, after a refusal, none of it.
  template <class F>
  void act(F&& what) {
    try {
      what();
    } catch (...) {
      undo();
      throw;
    }
    hold();
  }

  // ---- Troubles and wishes, from the console ----
  struct Refused {
    std::string why;
    int code;
  };
  std::map<int, Refused> refuse_next;                                     // by command
  std::set<int> lose_next;                                                // commands whose next request gets no answer
  int queue = 0;                                                          // the place that the next login gets
  int result = 0;                                                         // what the next login comes to; 0: as it should
  int64_t jumped = 0;                                                     // seconds that the clock is ahead
  Player* chosen = nullptr;                                               // whom the console means
  nlohmann::json web_answers;                                             // a path's next answers, instead of its own
  std::function<std::string(int cmd, std::string_view body)> twist = {};  // what goes out instead of an answer
  std::function<std::string(std::string_view body)> twist_web = {};       // and instead of a page
  Port& line() { return game_; }
  void touched(Keep& keep) { touched_.push_back(&keep); }
  void send(Caller& caller, int cmd, std::string_view body, int error = 0);

 private:
  void serve();
  void onRequest(Caller& caller);
  void onWeb(Caller& caller);
  void onConsole(Caller& caller);
  bool greet(Caller& caller, int cmd, std::string_view body);
  void welcome(unsigned ticket, bool again, int place);
  void peopled();  // the robots are there
  void answer(Caller& caller, int cmd, std::string_view body);
  void hold(Player* asking = nullptr, const Player::Word* answer = nullptr);
  void undo();

  Options options_;
  Port web_, game_, console_;
  std::unique_ptr<Keep> world_;
  std::map<std::string, std::unique_ptr<Player>, std::less<>> players_;
  std::vector<Keep*> touched_;
  std::map<int, bool> unserved_;
  int poller_;
};
