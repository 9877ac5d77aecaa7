// The way back from abilities(): setAbilities(*info.mutable_attrs(), std::array{30, 12, 5, 8, 21, 9})
#pragma once

#include <array>

#include "proto/attributes.pb.h"

// Writes the six values to attr1 to attr6, the order in which abilities() reads them. Each becomes
// a float before it is multiplied, so whole numbers keep their fractions: 5 with `times` 1.5 is
// stored as 7.5.
template <class Number>
void setAbilities(LogicMsg_pb::Attributes& attrs, const std::array<Number, 6>& values, float times = 1) {
  attrs.set_attr1(float(values[0]) * times);
  attrs.set_attr2(float(values[1]) * times);
  attrs.set_attr3(float(values[2]) * times);
  attrs.set_attr4(float(values[3]) * times);
  attrs.set_attr5(float(values[4]) * times);
  attrs.set_attr6(float(values[5]) * times);
}
