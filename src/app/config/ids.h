// Rows of the tables that code knows by number: the client's, and the test server's.
#pragma once

#include <array>

// Rows of "item". The first ones are counted, and lie in no bag.
inline constexpr int ITEM_MONEY = 1, ITEM_POINT = 2, ITEM_APTITUDE = 3, ITEM_EXPERIENCE = 6, ITEM_DATA_POINT = 7, ITEM_DEV_POINT = 8;
inline constexpr int ITEM_SCOPE_POINT_1 = 9, ITEM_SCOPE_POINT_2 = 10, ITEM_SCOPE_POINT_3 = 11;
inline constexpr int ITEM_RENAME_CARD = 1500, ITEM_GAME_COPY = 22202, ITEM_HORN = 22401;
inline constexpr std::array ITEM_SNACKS{22021, 22022, 22023};  // give energy

// What such a row says under item_type.
namespace item_type {
inline constexpr int pack = 3, staff_card = 11, game = 13, coin = 22, piece = 23;
}

// Rows of "system_unlock": from which level of the company on, and from which fame, something is open.
namespace feature {
inline constexpr int study = 1, training = 2, dismissals = 27;
inline constexpr int platforms = 15, consoles = 6, copies = 13, selling = 19;
inline constexpr int market = 20, ranking = 5, match = 4, investors = 17, contest = 10, leagues = 26;
inline constexpr int story = 18, world_missions = 12, arrests = 25;
inline constexpr int shops = 24, travel_club = 7, bar = 8, trading_house = 22, recycling = 23;
}  // namespace feature
