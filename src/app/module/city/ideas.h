// The ideas and bugs that rise from people's heads while they make a game: how many of each kind, and when all at once. The server
// tells what comes out in the end; this spreads it over the time that it takes.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "proto/develop.pb.h"

namespace ideas {

constexpr int kinds = 7, bug = 6;  // story, art, music, creativity, interaction, technology, and bugs
using Counts = std::array<double, kinds>;

struct Budget {
  Counts now{};                               // that have risen so far
  Counts ordinary{}, rush{};                  // still to come, one by one and in a rush
  Counts all{}, should{};                     // of a short game fewer rise, and each stands for more
  std::vector<int64_t> rushes;                // seconds of the server at which somebody has one
  int64_t seen = 0;                           // the second up to which they have risen
  double shown(int kind, double done) const;  // points of a game that is done so far, in tens; 1 at its end: then the result
  double left(const Counts& counts) const;
  void catchUp(int64_t now, int64_t end);  // with what would have risen while nobody looked
};

struct Circumstances {
  int company_level = 1;
  bool learning = false;  // the tutorial promises that there are no bugs
  double creativity = 0;  // of all who work on it
};
Budget budget(const LogicMsg_pb::DevelopInfo& game, const Circumstances& here);

int draw(Counts& counts);  // one of those that are left, by chance; -1: none is

}  // namespace ideas
