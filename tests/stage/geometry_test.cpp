/*
 * Compares direction(), which takes degrees, with cosine and sine to within 2e-6, and wants
 * quarter turns exact: 630 is 270 and a full turn, so its sine is -1.
 */
#include "stage/geometry.h"

#include <gtest/gtest.h>

using namespace stage;

TEST(Geometry, DirectionsAgreeWithTheLibraryAndAreExactAtQuarterTurns) {
  for (float degrees = -1000; degrees < 1000; degrees += 0.37f) {
    const Pair way = direction(degrees);
    const double angle = double(degrees) * 3.14159265358979 / 180;
    ASSERT_NEAR(way[0], std::cos(angle), 2e-6) << degrees;
    ASSERT_NEAR(way[1], std::sin(angle), 2e-6) << degrees;
  }
  EXPECT_EQ(direction(90)[0], 0);
  EXPECT_EQ(direction(-180)[0], -1);
  EXPECT_EQ(direction(630)[1], -1);
}
