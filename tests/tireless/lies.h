// Answers that no good server gives: a number, a text or a row in them is another one, they come twice, late, cut off or unasked.
#pragma once

#include <map>
#include <random>
#include <string>
#include <string_view>

class Liar {
 public:
  Liar(std::mt19937& chance, unsigned one_in) : chance_(chance), one_in_(one_in) {}

  std::string tell(int command, std::string_view body);  // the truth most of the time
  std::string tellWeb(std::string_view body);            // JSON
  struct Word {
    int command;
    std::string body;
  };
  Word unasked();

 private:
  bool lies(unsigned rarely = 1) { return chance_() % (one_in_ * rarely) == 0; }
  std::mt19937& chance_;
  unsigned one_in_;
  std::map<int, std::string> told_;  // the last truth of each command
};
