// A door on the loopback address, served by the frame loop, with every trouble that a line can have.
#pragma once

#include <deque>
#include <functional>
#include <list>
#include <string>
#include <string_view>

class Player;

struct Caller {
  int fd = -1;
  std::string in;       // heard and not yet used
  int sequence = 0;     // of the last request; 0: there was none
  std::string account;  // whose signature was right
  int zone = 0;
  unsigned ticket = 0;       // of his last login
  Player* player = nullptr;  // once he is let in

  void say(std::string_view bytes);
  void hangUp() { leaving = true; }  // when all is said

  struct Held {
    double due;
    std::string bytes;
  };
  std::deque<Held> held;
  std::string out;
  class Port* port = nullptr;
  double free_at = 0;  // when a slow line has carried what went out
  bool leaving = false;
};

class Port {
 public:
  explicit Port(int wanted = 0);  // 0 or taken: any free one
  ~Port();
  Port(const Port&) = delete;

  int number() const { return number_; }
  bool busy() const;  // bytes are under way that nobody holds back
  void serve();       // accepts, hears, says
  void drop();        // hangs up on everybody, whatever is unsaid

  std::function<void(Caller&)> onData, onGone;
  std::list<Caller> callers;

  // ---- Troubles ----
  double delay = 0;         // seconds that every word takes; what is said meanwhile arrives in one piece
  size_t piece = 0;         // bytes that go out at once; 0: all
  double rate = 0;          // bytes a second; 0: as many as there are
  long cut_after = -1;      // bytes until the line breaks, be it inside a packet
  double silent_until = 0;  // nobody is heard or answered; then the line breaks
  double closed_until = 0;  // nobody can call

 private:
  void open();
  void shut();
  void accept();
  void hear(Caller& caller);
  void flush(Caller& caller);
  int number_ = 0, door_ = -1;
};
