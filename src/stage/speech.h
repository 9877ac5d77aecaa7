// Spoken messages: a WAVE file with one channel of 8,000 samples a second, each of 16 bits, and nothing else in it. Whatever
// another player sends and is something else isn't played.
#pragma once

#include <string>
#include <string_view>

namespace stage::speech {

constexpr double longest = 30;  // seconds
constexpr size_t largest = 44 + size_t(longest) * 16'000;

// Listens until recorded() tells what was heard. Without a microphone it is the sound of the name `instead`, for as long as it lasted.
void record();
std::string recorded(std::string_view instead);

double lengthOf(std::string_view wave);  // seconds; 0: it can't be played
int play(std::string_view wave);         // a handle for sound::stopEffect; ends the one before. 0: can't be played

}  // namespace stage::speech
