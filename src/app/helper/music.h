// Music and effects, as far as the player wants to hear any: app.profile keeps his switches.
//
//   tunes      login, company, district, guide
//   effects    button_click, coins_added ...; the gallery's page "sounds" plays them all
#pragma once

#include <string_view>

namespace helper::music {

void playMusic(std::string_view name, bool loop = false);  // the tune that plays already goes on
void stopMusic();
void pauseMusic();
void resumeMusic();
bool isPlayingMusic();

int playSound(std::string_view name, bool loop = false);  // the answer is for stopSound(); 0: silence
int playSpeech(std::string_view name, bool loop = false);
void stopSound(int id);
void pauseSound(int id);
void resumeSound(int id);
void stopAllSounds();
void pauseAllSounds();
void resumeAllSounds();

void playClickSound();
void playViewOpenSound();
void playViewCloseSound();
void loadGuideMusic(int first);  // what the tutorial will say from there on, ten lines at a time
void clearGuideMusic();          // the tutorial has said all it had to say

}  // namespace helper::music
