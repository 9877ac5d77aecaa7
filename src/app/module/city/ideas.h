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
  Counts now{};                     // that have risen so far
  Counts ordinary{}, rush{};        // still to come, one by one and in a rush
  Counts all{}, should{};           // of a short game fewer rise, and each stands for more
  std::vector<int64_t> rushes;      // seconds of the server at which somebody has one
  double shown(size_t kind) const;  // points of the game so far
  double left(const Counts& counts) const;
};

struct Circumstances {
  int company_level = 1;
  bool learning = false;  // the tutorial promises that there are no bugs
  double creativity = 0;  // of all who work on it
  int64_t now = 0;        // what would have risen by then has; 0: the game begins
};
Budget budget(const LogicMsg_pb::DevelopInfo& game, const Circumstances& here);

int draw(Counts& counts);  // one of those that are left, by chance; -1: none is

}  // namespace ideas
