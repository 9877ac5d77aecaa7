// The ways to what befalls the company, and to its plots. Nothing in the game leads here.
#pragma once

#include "app/system/popup_layer.h"

namespace doors {
inline constexpr Door<> companyEvent{"app.module.company.CompanyEvent"};
inline constexpr Door<> companyNews{"app.module.company.CompanyNews"};
inline constexpr Door<> plots{"app.module.company.CompanyLogicOne"};
}  // namespace doors
