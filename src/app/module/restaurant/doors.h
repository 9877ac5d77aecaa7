// The ways to the district's buildings: putting them up, raising them; and through the talent market, with its fairs, the
// people who came, and the interview. A building is told by its number, its rows in "garden_building".
#pragma once

#include "app/system/popup_layer.h"
#include "proto/restaurant.pb.h"

using Guests = LogicMsg_pb::SalonItemInfoList;

namespace doors {
inline constexpr Door<int> buildRestaurant{"app.module.restaurant.BuildRestaurant"};      // not there yet, or in the making
inline constexpr Door<int> restaurantLevelUp{"app.module.restaurant.RestaurantLevelUp"};  // its next level
inline constexpr Door<> fairs{"app.module.restaurant.ShopBuyZone"};                       // the four kinds, and what they cost
inline constexpr Door<int, Guests> fair{"app.module.restaurant.Recruitment"};             // of that kind; without guests it asks who came
inline constexpr Door<Guests> interview{"app.module.restaurant.Interview"};               // their cards, to hire them
inline constexpr Door<Guests, int> fairEnd{"app.module.restaurant.RecruitmentEnd"};       // who is left, and the kind if the fair's screen asks
// Nothing in the game leads here:
inline constexpr Door<int> foodMakeLayer{"app.module.restaurant.FoodMakeLayer"};  // what it makes to order
}  // namespace doors

// What a tap on its building leads to, as its guests say: false if all of them have signed, and the building itself has more to tell.
bool enterTalentMarket(const Guests& guests);
