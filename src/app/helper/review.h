// What the press makes of a game: four scores around its own, and what each critic writes.
#pragma once

#include <array>
#include <vector>

#include "app/csv/tables/game_full_score.h"

namespace helper::review {

std::array<int, 4> scores(int score);  // each near the game's, and together four times as much

enum Critic { anybody, general, expert };  // who knows that type of game
// So many different lines that fit the score and the type of game, by chance; fewer if the table has no more. Type 0: any.
std::vector<const csv::GameFullScore*> lines(int score, int type, Critic who, size_t count);

}  // namespace helper::review
