// Somebody who never tires: plays the client at random, biased to what can be pressed, while the link fails him in every way.
//
//   build/tireless --as oldann --seed 7 --hours 2
//
// The same account, seed and length play the same again. Every few minutes the link is left in peace. Then all windows must close,
// nothing may wait, and the client must show what the server holds.
#pragma once

#include <ctime>
#include <deque>
#include <functional>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "server/server.h"
#include "stage/node.h"
#include "tireless/equal.h"
#include "tireless/lies.h"

class TirelessPlayer {
 public:
  struct Options {
    std::string account = "oldann";
    unsigned seed = 1;
    double seconds = 3600;
    bool faults = true;               // of the link and the server
    bool lies = false;                // the server talks nonsense: he only looks whether he gets out of everything
    bool tells = false;               // each step, as it is made
    std::function<void()> draw = {};  // a frame, now and then
  };
  // The login scene is there. Whatever the client logs from here on is read along.
  TirelessPlayer(Server& server, Options options);
  ~TirelessPlayer();

  void play();
  const std::vector<std::string>& wrong() const { return wrong_; }  // each fault once, with the steps before it
  struct Rest {                                                     // at the login, with nobody in the game
    double hour, bytes;
    size_t nodes, actions;
  };
  const std::vector<Rest>& rests() const { return rests_; }
  std::vector<std::string> mute() const;  // what he has pressed again and again, and nothing came of it: it may have its reasons
  const std::map<std::string, int>& reached() const { return reached_; }  // the windows that he was in, and what he asked the server for
  int steps() const { return steps_; }
  int equal() const { return equal_; }                      // how often the client showed all that the server held
  const Comparison& compared() const { return compared_; }  // the last time

 private:
  using Nodes = std::vector<stage::Ref<stage::Node>>;
  struct Habit {
    int weight;
    void (TirelessPlayer::*follow)();
  };
  void did(const std::string& what);
  void fault(const std::string& what);
  void readLog(std::string_view line);
  int upTo(int most) { return int(chance_() % unsigned(most + 1)); }
  template <class T>
  const T& oneOf(const std::vector<T>& all) {
    return all[chance_() % all.size()];
  }
  void pass(double seconds);

  void lookForDeaf(const stage::Node& node);

  // ---- What he does ----
  void press();
  void tapAnywhere();
  void drag();
  void hold();
  void pinch();
  void turnWheel();
  void type();
  void goBack();
  void turnPhone();
  void leaveForAWhile();
  void waitLong();
  void tap(stage::Node& node);
  void tapAt(stage::Point at, double seconds = 0.05);
  stage::Point somewhere();
  Nodes pressable() const;

  // ---- What happens to him ----
  void setPhonesClock();
  void trouble();
  void believe(bool lies);
  void lieUnasked();
  void surprise();
  void logIn();
  void speak(const std::string& language);

  // ---- When all is quiet ----
  void calm();
  bool linkIsBack() const;
  void closeWindows();
  void compare();
  void comeBack();
  void rest();

  Server& server_;
  Options options_;
  std::mt19937 chance_;
  Liar liar_;
  std::map<std::string, int> pressed_;  // how often, by name and place
  struct Answer {
    int heard = 0, mute = 0;
  };
  std::map<std::string, Answer> answers_;
  size_t requests_ = 0;
  std::map<std::string, int> reached_;
  std::deque<std::string> last_steps_, log_;
  std::set<std::string> told_;
  std::vector<std::string> wrong_;
  std::vector<Rest> rests_;
  std::function<void(std::string_view)> log_before_;
  double begun_;
  std::clock_t worked_ = std::clock();  // the machine, until the last step began
  Comparison compared_;
  int steps_ = 0, passes_ = 0, equal_ = 0;
};
