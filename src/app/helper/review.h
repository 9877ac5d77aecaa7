// What the press makes of a game: four scores around its own, and what each critic writes. The first of them tells what made it so.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "app/csv/tables/game_full_score.h"
#include "proto/develop.pb.h"

namespace helper::review {

std::array<int, 4> scores(int score);  // each near the game's, and together four times as much

struct Verdict {
  std::string icon, text;
};
std::array<Verdict, 4> verdicts(const LogicMsg_pb::DevelopInfo& game);

// What has raised or lowered its score most, of what the player can do something about. Its lines have it in their column `cause`.
enum class Cause { none, odd_pair, part_missing, beginners, good_pair, good_part, good_team };
Cause cause(const LogicMsg_pb::DevelopInfo& game);

enum Kind { strict = 1, kind = 2, anybody = 0 };
// So many different lines that fit the score and the type of game, by chance among those that the player hasn't read lately; fewer if the table has no more.
// Type 0: any. No critic speaks twice, nor do those who have spoken already.
std::vector<const csv::GameFullScore*> lines(int score, int type, Kind who, size_t count, Cause about = Cause::none,
                                             std::vector<std::string_view>* critics = nullptr);

}  // namespace helper::review
