// Rows of the tables that code knows by number: the client's, and the test server's.
#pragma once

#include <array>
#include <cstdint>

// Rows of "item". The first ones are counted, and lie in no bag.
inline constexpr int ITEM_MONEY = 1, ITEM_POINT = 2, ITEM_APTITUDE = 3;
inline constexpr int ITEM_PAID_MONEY = 4, ITEM_PAID_POINT = 5;  // counted with the others
inline constexpr int ITEM_EXPERIENCE = 6, ITEM_DATA_POINT = 7, ITEM_DEV_POINT = 8;
inline constexpr int ITEM_SCOPE_POINT_1 = 9, ITEM_SCOPE_POINT_2 = 10, ITEM_SCOPE_POINT_3 = 11;
inline constexpr int ITEM_RENAME_CARD = 1500, ITEM_GAME_COPY = 22202, ITEM_HORN = 22401;
inline constexpr int ITEM_SHOP_TICKET = 22006, ITEM_REGRET = 22007;  // brings new goods; gives talents back
inline constexpr int ITEM_FAIR_VOUCHER = 22024;
inline constexpr std::array ITEM_FRIENDLY{22016, 22017, 22018};  // friends give them to each other
inline constexpr std::array ITEM_SNACKS{22021, 22022, 22023};    // give energy

// What such a row says under item_type.
namespace item_type {
inline constexpr int pack = 3, staff_card = 11, game = 13, food = 16, coin = 22, piece = 23;
}

// What a row of "shop" says under shop_type. The first three share a window.
namespace shop_type {
inline constexpr int goods = 1, coins = 2, points = 3, bar = 10, world = 11, investors = 12;
}

// Platforms, as the rows of "scope" number them. Higher ids are consoles that companies have made.
namespace platform_id {
inline constexpr int last = 9;
constexpr bool is(int64_t id) { return id >= 1 && id <= last; }
}  // namespace platform_id

// Rows of "studio": the style that every studio begins with.
namespace studio_style {
inline constexpr int white_walls = 31;
}

// Rows of "employee": the first colleague.
namespace person {
inline constexpr int first = 111;
}

// Rows of "garden_building": the houses of the district.
namespace house {
inline constexpr int travel_club = 4, talent_market = 6, trading_house = 8, company = 9, police = 10, bar = 11, altar = 12;
inline constexpr int recycling = 13, contest = 14, league = 15;
}  // namespace house

// Rows of "system_unlock": from which level of the company on, and from which fame, something is open.
namespace feature {
inline constexpr int study = 1, training = 2, dismissals = 27;
inline constexpr int platforms = 15, consoles = 6, copies = 13, selling = 19;
inline constexpr int market = 20, ranking = 5, match = 4, investors = 17, contest = 10, leagues = 26;
inline constexpr int story = 18, world_missions = 12, arrests = 25;
inline constexpr int shops = 24, travel_club = 7, bar = 8, trading_house = 22, recycling = 23;
}  // namespace feature

// What a price is paid with, as tables name it: whatever isn't coins is diamonds.
template <class Number>
constexpr int currency(Number type) {
  return type == ITEM_MONEY ? ITEM_MONEY : ITEM_POINT;
}
