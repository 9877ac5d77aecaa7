// Pictures of all that the game's tables know: items, pieces, games and people. An unknown id gives a box with a question mark.
#pragma once

#include <string>

#include "stage/kinds.h"

namespace csv {
struct Game;
struct Item;
}  // namespace csv

namespace helper::logic {

std::string getItemPath(const csv::Item& item);  // "#items/chest"
std::string getItemPath(int64_t item);
std::string getStaffPath(std::string_view head);              // on a card; somebody without a face, if nobody knows him
std::string getStudioPath(int64_t style, int64_t level = 1);  // it has more to show from level 4, and from 7 on
std::string getCeoPath(int ceo);                              // a founder's head; 0: of a company that has none yet

// By what the item is: a game's box, a piece, an employee's card or a plain picture, 64 points high or a little more.
stage::Ref<stage::Node> getItemIcon(int64_t item);
stage::Ref<stage::Sprite> getStaffItemIcon(std::string_view head);  // an employee's head and shoulders
stage::Ref<stage::Node> getPieceIcon(const csv::Item& item);
stage::Ref<stage::Node> getGameIcon(const csv::Item& item);
// A game that is still to be made, in a frame. 0: not chosen yet; the score tells how good it must be.
stage::Ref<stage::Sprite> getGameIconUnknew(int score, int type, int subject, int platform);

const csv::Game* gameCsv(int64_t item);  // the row of the game that an item is; none: a toast says so

}  // namespace helper::logic
