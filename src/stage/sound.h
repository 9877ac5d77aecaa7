// One tune at a time, and any number of effects. Without a sound card everything works in silence.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace stage::sound {

void play(std::string_view tune, bool loop = true);  // the tune that plays already goes on
void stop();
void pause(bool on);
bool playing();
std::string_view tune();
void setTuneVolume(float volume);  // 0 to 1
void setEffectVolume(float volume);

int effect(std::string_view name, bool loop = false, float pitch = 1);  // a handle; 0 if there is none
void stopEffect(int handle);
void pauseEffect(int handle, bool on);
void stopEffects();
void pauseEffects(bool on);
void open();                                               // the sound card, as the first sound does
void load(std::string_view name);                          // before it is needed
bool learn(std::string_view name, std::string_view file);  // a sound that comes from elsewhere; false: it can't be read
void forget(std::string_view name);                        // frees what is loaded
bool has(std::string_view name);

// All that is heard at once, left and right in turn, becomes 8 dB louder, and is held down for a moment where it would clip: the answer
// is how far, for the next time.
float louder(std::span<int16_t> both, float held_down = 1);

}  // namespace stage::sound
