// What staff can do: story, art, music, ideas, controls and tech, in this order.
//
//   abilities(info.attrs())[0]      his story writing
#pragma once

#include <array>
#include <cmath>

#include "proto/attributes.pb.h"

inline std::array<float, 6> abilities(const LogicMsg_pb::Attributes& attrs) {
  std::array all{attrs.attr1(), attrs.attr2(), attrs.attr3(), attrs.attr4(), attrs.attr5(), attrs.attr6()};
  for (float& one : all)
    if (!(std::abs(one) < 1e9f)) one = 0;  // not even a number
  return all;
}
