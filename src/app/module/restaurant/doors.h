// The ways through the talent market: fairs, the people who came, and the interview.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/salon.pb.h"

using Guests = LogicMsg_pb::SalonItemInfoList;

namespace doors {
inline constexpr Door<> fairs{"app.module.restaurant.ShopBuyZone"};                  // the four kinds, and what they cost
inline constexpr Door<int, Guests> fair{"app.module.restaurant.Recruitment"};        // of that kind; without guests it asks who came
inline constexpr Door<Guests> interview{"app.module.restaurant.Interview"};          // their cards, to hire them
inline constexpr Door<Guests, int> fairEnd{"app.module.restaurant.RecruitmentEnd"};  // who is left, and the kind if the fair's screen asks
}  // namespace doors

// What a tap on its building leads to, as its guests say: false if all of them have signed, and the building itself has more to tell.
bool enterTalentMarket(const Guests& guests);
void visitTalentMarket();  // asks who is there, and enters
