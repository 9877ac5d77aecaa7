/*
 * Passes on what the phone reports about voice messages to the chat that is open. The callbacks
 * share one record of plain pointers which they don't own, so scenes and items have to be taken
 * out of it before they are destroyed. Stopping a recording keeps its length and asks for the
 * upload; when that is done, length and address go to the scene together.
 */
#include "app/sdk/voice.h"

#include <utility>

#include "app/app.h"
#include "app/sdk/native.h"
#include "app/system/log.h"
#include "app/system/profile.h"
#include "stage/sound.h"

namespace {

struct {
  VoiceScene* scene = nullptr;
  VoiceItem *now = nullptr, *next = nullptr;
  bool playing = false;
  double seconds = 0;  // of the last recording
} voice;

}  // namespace

void CppStopRecord(double seconds, const std::string& path) {
  voice.seconds = seconds;
  printft("stop record: {} {}", seconds, path);
  native::tell("SDKNativeRegister_upLoadFile", {path});
  if (voice.scene) voice.scene->removeTeXiao();
}

void CppFinishUploadRecord(const std::string& url) {
  printft("upload record: {}", url);
  if (voice.scene) voice.scene->sendVoice(voice.seconds, url);
}

void CppFinishPlayRecord(const std::string& url) {
  printft("finish player record: {}", url);
  voice.playing = false;
  if (voice.now) voice.now->stopPlayEffect();
  // The queue is emptied before playVoice() runs, so an item queued from there isn't lost.
  VoiceItem* next = std::exchange(voice.next, nullptr);
  if (!next) {
    if (app.profile.getMusicOn()) stage::sound::pause(false);
  } else if (next->url() == url) {
    native::tell("SDKNativeRegister_stopPlay");
  } else {
    next->playVoice();
  }
}

void CppSetChatScene(VoiceScene* scene) { voice.scene = scene; }
void CppSetChatNode(VoiceItem* item, bool clear) {
  if (!clear) {
    voice.now = item;
    voice.playing = true;
    return;
  }
  if (voice.now == item) voice.now = nullptr;
  if (voice.next == item) voice.next = nullptr;
}
void CppSetNextVoice(VoiceItem* item) { voice.next = item; }
bool CppIsPlayingRecord() { return voice.playing; }
