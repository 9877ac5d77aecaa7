/*
 * Records speech from the default microphone, or takes a stretch of a stored sound when there is
 * none, and puts a WAVE head before the samples. headOf() serves both to write that head and to
 * check it, so lengthOf() accepts only the form that recorded() makes. record() comes before
 * recorded(): it opens the device and notes the time.
 */
#include "stage/speech.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "stage/files.h"
#include "stage/loop.h"
#include "stage/sound.h"

namespace stage::speech {

namespace {

constexpr int rate = 8000;
constexpr size_t head_size = 44, sample = 2;

SDL_AudioDeviceID microphone = 0;
double since = 0;

std::string headOf(size_t bytes) {
  std::string head;
  const auto number = [&head](size_t value, int size) {
    // Lowest byte first, whatever the machine: 8000 becomes 40 1f 00 00.
    for (int i = 0; i < size; ++i) head += char(value >> (8 * i) & 0xff);
  };
  head += "RIFF";
  number(head_size - 8 + bytes, 4);
  head += "WAVEfmt ";
  number(16, 4);
  number(1, 2);  // plain samples
  number(1, 2);  // channel
  number(rate, 4);
  number(rate * sample, 4);
  number(sample, 2);
  number(sample * 8, 2);
  head += "data";
  number(bytes, 4);
  return head;
}

// So many seconds of a sound, from its beginning again when it ends.
std::string partOf(std::string_view sound, double seconds) {
  const auto path = findFile("sound/" + std::string(sound) + ".ogg");
  const std::unique_ptr<Mix_Chunk, decltype(&Mix_FreeChunk)> whole(path ? Mix_LoadWAV(path->c_str()) : nullptr, Mix_FreeChunk);
  int speed = 0, channels = 0;
  Mix_QuerySpec(&speed, nullptr, &channels);
  if (!whole || speed < rate || !channels) return {};
  const auto* in = reinterpret_cast<const int16_t*>(whole->abuf);
  const size_t count = whole->alen / sample / size_t(channels), step = size_t(speed / rate);
  std::string bytes;
  for (size_t i = 0; count > step && i < size_t(seconds * rate); ++i) {
    // At 44100, each new sample is the average of 5 old ones, and sample 2 starts at 11. The
    // remainder begins the sound anew and keeps `at + k` below `count`.
    const size_t at = i * size_t(speed) / rate % (count - step);
    int sum = 0;
    for (size_t k = 0; k < step; ++k) sum += in[(at + k) * size_t(channels)];
    const int level = sum / int(step);
    bytes += char(level & 0xff);
    bytes += char(level >> 8 & 0xff);
  }
  return bytes;
}

}  // namespace

void record() {
  since = now();
  sound::open();  // so that there is a driver to ask for
  if (microphone) SDL_CloseAudioDevice(std::exchange(microphone, 0));
  if (const char* driver = SDL_GetCurrentAudioDriver(); !driver || std::string_view(driver) == "dummy") return;
  SDL_AudioSpec wanted{};
  wanted.freq = rate;
  wanted.format = AUDIO_S16LSB;
  wanted.channels = 1;
  wanted.samples = 1024;
  // Without a callback, SDL queues what it hears until recorded() fetches it; with no changes
  // allowed, it converts to the wanted form.
  microphone = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
  if (microphone) SDL_PauseAudioDevice(microphone, 0);
}

std::string recorded(std::string_view instead) {
  std::string bytes;
  if (microphone) {
    bytes.resize(SDL_GetQueuedAudioSize(microphone));
    bytes.resize(SDL_DequeueAudio(microphone, bytes.data(), Uint32(bytes.size())));
    SDL_CloseAudioDevice(std::exchange(microphone, 0));
  } else {
    bytes = partOf(instead, std::min(now() - since, longest));
  }
  // Cuts off half a sample and all beyond 480000 bytes, or 30 seconds, as lengthOf() demands.
  bytes.resize(std::min(bytes.size() / sample * sample, largest - head_size));
  return headOf(bytes.size()) + bytes;
}

double lengthOf(std::string_view wave) {
  // Anything shorter than a head gives 0 bytes here and then fails the comparison with it.
  const size_t bytes = wave.size() - std::min(head_size, wave.size());
  return wave.size() <= largest && bytes % sample == 0 && wave.starts_with(headOf(bytes)) ? double(bytes) / (rate * sample) : 0;
}

int play(std::string_view wave) {
  constexpr std::string_view name = "speech";
  // This also ends the message before, since freeing a chunk halts the channels that play it, even
  // if the new one is then refused.
  sound::forget(name);
  return lengthOf(wave) > 0 && sound::learn(name, wave) ? sound::effect(name) : 0;
}

}  // namespace stage::speech
