/*
 * Plays one tune as the mixer's music, and effects on its channels. What makes a sound goes
 * through ready(), which opens the audio device on first use and again after the window has closed
 * it. play() notes the wanted tune, and begin() loads and starts it, at once or when the old one
 * has faded. Effects are decoded once for each name and pitch and then kept; a handle stands for
 * one start of an effect.
 */
#include "stage/sound.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <string>

#include "stage/files.h"
#include "stage/loop.h"

namespace stage::sound {

namespace {

constexpr int channels = 32, fade = 400;  // milliseconds
constexpr int rate = 44100;

// A null is kept for a sound that couldn't be loaded, so its file isn't looked for again until
// forget() or learn().
std::map<std::pair<std::string, int>, Mix_Chunk*> effects;  // by name and pitch in hundredths
std::array<int, channels> handles;
int last = 0;
std::string now_tune;
Mix_Music* music = nullptr;
int waiting = 0;  // the timer of a tune that starts when the old one has faded
bool looping = false, held = false;
float tune_volume = 1, effect_volume = 1;

int loud(float volume) { return int(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME)); }

// Without a card the same is played into nothing, so all that can be asked still has its answer.
bool ready() {
  static bool open = false;
  if (open && SDL_WasInit(SDL_INIT_AUDIO)) return true;
  if (open) Mix_CloseAudio();  // the window took it along when it closed
  const auto start = [] { return Mix_OpenAudio(rate, AUDIO_S16SYS, 2, 1024) == 0; };
  open = start();
  if (!open) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);  // else it keeps the driver that has no card
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    open = start();
  }
  if (!open) return false;
  const auto master = [](void*, Uint8* heard, int bytes) {
    static float held_down = 1;
    held_down = louder({reinterpret_cast<int16_t*>(heard), size_t(bytes) / 2}, held_down);
  };
  Mix_SetPostMix(master, nullptr);
  Mix_AllocateChannels(channels);
  // A newly opened mixer knows nothing of volumes set before. -1 reaches only the channels that
  // exist, so this follows the allocation.
  Mix_Volume(-1, loud(effect_volume));
  Mix_VolumeMusic(loud(tune_volume));
  return true;
}

std::string fileOf(std::string_view name) { return "sound/" + std::string(name) + ".ogg"; }

// The same sound, higher and shorter, or lower and longer.
Mix_Chunk* pitched(Mix_Chunk* from, float pitch) {
  const auto* in = reinterpret_cast<const int16_t*>(from->abuf);
  const size_t count = from->alen / 4, wanted = size_t(float(count) / pitch);
  if (count < 2 || wanted < 2) return nullptr;
  auto* out = static_cast<int16_t*>(SDL_malloc(wanted * 4));
  for (size_t i = 0; i < wanted; ++i) {
    // Blends the two old pairs around the new one's place: at pitch 1.5, pair 3 lies at 4.5,
    // halfway between 4 and 5. The limit of count - 2 keeps the right neighbour, k + 1, inside the
    // sound.
    const float at = std::min(float(i) * pitch, float(count - 2));
    const size_t k = size_t(at);
    for (size_t voice = 0; voice < 2; ++voice)
      out[i * 2 + voice] = int16_t(float(in[k * 2 + voice]) + (float(in[k * 2 + 2 + voice]) - float(in[k * 2 + voice])) * (at - float(k)));
  }
  Mix_Chunk* made = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(out), Uint32(wanted * 4));
  made->allocated = 1;  // freed with the chunk
  return made;
}

Mix_Chunk* chunk(std::string_view name, float pitch) {
  // Pitches are told apart in hundredths: 1.004 becomes 100 and shares the unchanged sound. Any
  // other is made from that one, which is loaded first if need be.
  const std::pair key{std::string(name), int(std::lround(pitch * 100))};
  if (const auto found = effects.find(key); found != effects.end()) return found->second;
  Mix_Chunk* made = nullptr;
  if (key.second != 100) {
    if (Mix_Chunk* whole = chunk(name, 1)) made = pitched(whole, float(key.second) / 100);
  } else if (const auto path = findFile(fileOf(name))) {
    made = Mix_LoadWAV(path->c_str());
    if (!made) log("can't read the sound " + *path + ": " + Mix_GetError());
  } else {
    missing("sound", name);
  }
  return effects[key] = made;
}

void drop() {
  if (waiting) cancel(std::exchange(waiting, 0));
  if (!music) return;
  Mix_HaltMusic();
  Mix_FreeMusic(std::exchange(music, nullptr));
}

void begin() {
  drop();
  // `now_tune`, `looping` and `held` are read only now, so a play() or pause() during the fade
  // takes effect here.
  const auto path = findFile(fileOf(now_tune));
  if (!path) return missing("sound", now_tune);
  music = Mix_LoadMUS(path->c_str());
  if (!music) return log("can't read the tune " + *path + ": " + Mix_GetError());
  Mix_FadeInMusic(music, looping ? -1 : 0, fade);
  if (held) Mix_PauseMusic();
}

// Gives -1 for 0 and for a handle whose channel another effect has taken since. Until then, a
// handle is found even if its sound has ended.
int channelOf(int handle) {
  const auto found = std::find(handles.begin(), handles.end(), handle);
  return handle && found != handles.end() ? int(found - handles.begin()) : -1;
}

}  // namespace

void play(std::string_view tune, bool loop) {
  if (tune == now_tune && playing()) return;
  now_tune = tune;
  looping = loop;
  held = false;
  if (!ready()) return;
  if (waiting) return;  // the old one is fading already
  if (!music || !Mix_PlayingMusic()) return begin();
  // A paused tune wouldn't get on with its fade.
  Mix_ResumeMusic();
  Mix_FadeOutMusic(fade);
  waiting = after(fade / 1000., [] {
    // Cleared first, for begin() calls drop(), which would otherwise cancel a timer that has
    // already run.
    waiting = 0;
    begin();
  });
}

void stop() {
  now_tune.clear();
  if (waiting) cancel(std::exchange(waiting, 0));
  if (music) Mix_FadeOutMusic(fade);
}

void pause(bool on) {
  held = on;
  if (!music) return;
  if (on)
    Mix_PauseMusic();
  else
    Mix_ResumeMusic();
}

bool playing() { return !now_tune.empty() && !held && (waiting || (music && Mix_PlayingMusic())); }
std::string_view tune() { return now_tune; }

void setTuneVolume(float volume) {
  tune_volume = volume;
  if (ready()) Mix_VolumeMusic(loud(volume));
}
void setEffectVolume(float volume) {
  effect_volume = volume;
  if (ready()) Mix_Volume(-1, loud(volume));
}

int effect(std::string_view name, bool loop, float pitch) {
  if (!ready()) return 0;
  Mix_Chunk* sound = chunk(name, std::clamp(pitch, 0.25f, 4.f));
  constexpr double at_once = 0.04;  // six of the same would only be louder
  static std::map<const Mix_Chunk*, std::pair<double, int>> begun;
  auto& [when, handle] = begun[sound];
  // Asked for at 0 and at 30 ms, a sound starts once and both callers get the same handle; at 50
  // ms it starts again. Loops are never merged.
  if (!loop && channelOf(handle) >= 0 && now() - when < at_once) return handle;
  // -1 asks for a free channel. With all 32 in use there is none, and the caller gets 0.
  const int channel = sound ? Mix_PlayChannel(-1, sound, loop ? -1 : 0) : -1;
  if (channel < 0) return 0;
  when = now();
  return handle = handles[size_t(channel)] = ++last;
}
void stopEffect(int handle) {
  if (const int channel = channelOf(handle); channel >= 0) Mix_HaltChannel(channel);
}
void pauseEffect(int handle, bool on) {
  if (const int channel = channelOf(handle); channel >= 0) on ? Mix_Pause(channel) : Mix_Resume(channel);
}
void stopEffects() {
  // `last` is 0 until an effect has begun, and before that the mixer may not be open.
  if (last) Mix_HaltChannel(-1);
}
void pauseEffects(bool on) {
  if (last) on ? Mix_Pause(-1) : Mix_Resume(-1);
}
void open() { ready(); }
void load(std::string_view name) {
  if (ready()) chunk(name, 1);
}

bool learn(std::string_view name, std::string_view file) {
  Mix_Chunk* made = ready() ? Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1) : nullptr;
  if (!made) return false;
  // Only now that the new one has been read, so a file that can't be read leaves the old sound in
  // place.
  forget(name);
  effects[{std::string(name), 100}] = made;
  return true;
}

void forget(std::string_view name) {
  std::erase_if(effects, [=](const auto& item) {
    if (item.first.first != name) return false;
    if (item.second) Mix_FreeChunk(item.second);
    return true;
  });
}
bool has(std::string_view name) { return bool(findFile(fileOf(name))); }

float louder(std::span<int16_t> both, float held_down) {
  constexpr float boost = 2.5f, ceiling = 30000, back = 1.f / (0.2f * rate);  // it comes up again within a fifth of a second
  for (size_t i = 0; i + 1 < both.size(); i += 2) {
    const float peak = boost * float(std::max(std::abs(int(both[i])), std::abs(int(both[i + 1]))));
    // Falls at once, and comes back by 1/8820 of the gap with each pair. A peak of 20000 becomes
    // 50000 and is held down to 0.6, which gives 30000; one of 4000 passes as 10000 once nothing
    // holds it down.
    held_down = std::min(held_down + (1 - held_down) * back, peak > ceiling ? ceiling / peak : 1.f);
    for (const size_t side : {i, i + 1}) both[side] = int16_t(float(both[side]) * boost * held_down);
  }
  return held_down;
}

}  // namespace stage::sound
