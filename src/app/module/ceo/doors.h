// The founder: who he is, his talents and his skills. Nothing in the game leads here.
#pragma once

#include "app/system/popup_layer.h"
#include "proto/ceo.pb.h"

namespace doors {
inline constexpr Door<> founder{"app.module.ceo.CeoMain"};
inline constexpr Door<Back> founderTalents{"app.module.ceo.CeoAbility"};  // who opens again
inline constexpr Door<Back> founderSkills{"app.module.ceo.CeoSkill"};
}  // namespace doors
