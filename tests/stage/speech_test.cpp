/*
 * Records for a moment, then checks that the recording plays and that damaged or foreign bytes are
 * refused. Every bad case is made from the good recording by cutting, adding or changing one byte,
 * and must give a length of 0 and no handle.
 */
#include "stage/speech.h"

#include <gtest/gtest.h>

#include "stage/loop.h"

using namespace stage;

TEST(Speech, OnlyWhatWasRecordedSoIsPlayed) {
  speech::record();
  step(1.5f);
  const std::string wave = speech::recorded("14");
  EXPECT_NEAR(speech::lengthOf(wave), 1.5, 0.05);
  EXPECT_NE(speech::play(wave), 0);
  // Changes one byte of the header of 44 bytes: 20 is the format, 24 the sample rate, and 43 the
  // highest byte of the data's length, where 127 claims some two gigabytes.
  const auto with = [&](size_t at, char byte) {
    std::string other = wave;
    other[at] = byte;
    return other;
  };
  for (const auto& [what, bytes] : std::initializer_list<std::pair<const char*, std::string>>{{"nothing", ""},
                                                                                              {"no samples", wave.substr(0, 44)},
                                                                                              {"torn", wave.substr(0, 2000)},
                                                                                              {"one sample a second", with(24, 1)},
                                                                                              {"packed", with(20, 17)},
                                                                                              {"longer than it is", with(43, 127)},
                                                                                              {"half an hour", wave + std::string(speech::largest, 0)},
                                                                                              {"another kind", "OggS" + wave}}) {
    EXPECT_EQ(speech::lengthOf(bytes), 0) << what;
    EXPECT_EQ(speech::play(bytes), 0) << what;
  }
}
