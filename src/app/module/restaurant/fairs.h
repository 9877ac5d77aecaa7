// What the four kinds of fairs ask for, and the way to pay it.
#pragma once

#include <string>

#include "app/component/spend.h"

namespace fairs {

constexpr int count = 4;
int vouchers(int kind);
Cost price(int kind);  // without the vouchers
bool forPoints(int kind);
std::string priceText(int kind);
std::string voucherText(int kind);  // red if there are too few; none: ""
bool open(int kind);                // false: another one is still on its way

}  // namespace fairs
