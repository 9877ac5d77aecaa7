// The founder: who he is, his talents and his skills. Nothing in the game leads there yet; the gallery does.
#pragma once

#include <string>

#include "app/system/popup_layer.h"
#include "proto/ceo.pb.h"

namespace doors {
inline constexpr Door<> founder{"app.module.ceo.CeoMain"};
inline constexpr Door<std::string> founderTalents{"app.module.ceo.CeoAbility"};  // where a tap beside it leads back to
inline constexpr Door<std::string> founderSkills{"app.module.ceo.CeoSkill"};
}  // namespace doors
