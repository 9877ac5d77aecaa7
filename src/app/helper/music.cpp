/*
 * Puts the player's two switches in front of the sound engine. Whatever starts or resumes asks its
 * switch first; stopping and pausing don't, so they still work after a switch was turned off.
 * Speech and the fixed effects all go through playSound(), and so obey the same switch.
 */
#include "app/helper/music.h"

#include <algorithm>

#include "app/app.h"
#include "app/csv/csv.h"
#include "app/csv/tables/dialog.h"
#include "app/system/profile.h"
#include "stage/loop.h"
#include "stage/sound.h"

namespace sound = stage::sound;

namespace helper::music {

namespace {
bool musicOn() { return app.profile.getMusicOn(); }
bool soundOn() { return app.profile.getSoundOn(); }
constexpr int guide_voices = 42;
}  // namespace

void playMusic(std::string_view name, bool loop) {
  if (musicOn() && !name.empty()) sound::play(name, loop);
}
void stopMusic() { sound::stop(); }
void pauseMusic() { sound::pause(true); }
void resumeMusic() {
  if (musicOn()) sound::pause(false);
}
bool isPlayingMusic() { return sound::playing(); }

int playSound(std::string_view name, bool loop) { return soundOn() && !name.empty() ? sound::effect(name, loop) : 0; }
// The empty name is caught before the folder is put in front, as playSound() would no longer see
// it as empty.
int playSpeech(std::string_view name, bool loop) { return name.empty() ? 0 : playSound("speech/" + std::string(name), loop); }
void stopSound(int id) { sound::stopEffect(id); }
void pauseSound(int id) { sound::pauseEffect(id, true); }
void resumeSound(int id) {
  if (soundOn()) sound::pauseEffect(id, false);
}
void stopAllSounds() { sound::stopEffects(); }
void pauseAllSounds() { sound::pauseEffects(true); }
void resumeAllSounds() {
  if (soundOn()) sound::pauseEffects(false);
}

void playClickSound() { playSound("button_click"); }
void playViewOpenSound() { playSound("panel_open"); }
void playViewCloseSound() { playSound("panel_close"); }
void loadGuideMusic(int first) {
  constexpr int at_once = 10, pause = 5;
  if (!soundOn()) return;
  first = std::max(1, first);
  // The integer division puts ten numbers in each batch: from 1 on, voices 1 to 10 have delay 0,
  // 11 to 20 delay 5, and 41 and 42 delay 20. Numbers without a dialog are skipped but keep their
  // place in the batch.
  for (int voice = first; voice <= guide_voices; ++voice)
    if (csv::dialog(voice)) stage::after((voice - first) / at_once * pause, [voice] { sound::load(std::to_string(voice)); });
}
void clearGuideMusic() {
  for (int voice = 1; voice <= guide_voices; ++voice) sound::forget(std::to_string(voice));
}

}  // namespace helper::music
