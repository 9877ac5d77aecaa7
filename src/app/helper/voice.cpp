/*
 * Records voices for the chat, uploads them, and plays those that it fetches by name. The native
 * side records if it accepts the call, otherwise the client does, and recorder remembers which of
 * them has to be stopped. Playing is tracked by a name, a sound and a timer; a new recording or
 * another voice first ends what plays. A fetched voice arrives later, so it is checked against
 * that state before it is heard.
 */
#include "app/helper/voice.h"

#include <cstdint>
#include <nlohmann/json.hpp>
#include <utility>

#include "app/config/lang.h"
#include "app/helper/http.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/sdk/native.h"
#include "app/sdk/voice.h"
#include "stage/loop.h"
#include "stage/sound.h"
#include "stage/speech.h"

namespace speech = stage::speech;

namespace helper::voice {

namespace {

std::string now;  // the one that plays
// The running effect and the timer that ends it; 0 means none.
int sound = 0, end = 0;
enum : uint8_t { nobody, phone, client } recorder = nobody;

// The timer, a stop and a failed fetch all end here. Each value is cleared before it is used, so
// that a second call, even one from within CppFinishPlayRecord, finds nothing left and the scene
// isn't told twice.
void finish() {
  stage::sound::stopEffect(std::exchange(sound, 0));
  if (end) stage::cancel(std::exchange(end, 0));
  if (const std::string name = std::exchange(now, ""); !name.empty()) CppFinishPlayRecord(name);
}

}  // namespace

void record() {
  stopPlay();
  music::pauseMusic();
  recorder = native::tell("SDKNativeRegister_startRecord") ? phone : client;
  if (recorder == client) speech::record();
}

void stopRecord() {
  const auto who = std::exchange(recorder, nobody);
  if (who == phone) native::tell("SDKNativeRegister_stopRecord");
  if (who != client) return;
  const std::string wave = speech::recorded("14");
  const double milliseconds = speech::lengthOf(wave) * 1000;
  CppStopRecord(milliseconds, "");
  // Below one second the scene still learns the length, but nothing is uploaded.
  if (milliseconds < 1000) return;
  auto form = http::signedForm();
  form.emplace_back("voice", wave);
  http::getURL(
      "voice/add",
      [](const http::Body& body) {
        // Parses without exceptions: a missing or broken answer is no object and is dropped
        // silently. An answer without a code counts as 1, a failure.
        const auto answer = nlohmann::json::parse(body.value_or(""), nullptr, false);
        if (answer.is_object() && answer.value("code", 1) == 0) CppFinishUploadRecord(answer.value("name", ""));
      },
      form);
}

// The name comes from another player: it is looked up at the web service, and leads nowhere else.
void play(const std::string& name) {
  stopPlay();
  music::pauseMusic();
  now = name;
  auto form = http::signedForm();
  form.emplace_back("name", name);
  http::getURL(
      "voice/get",
      [name](const http::Body& wave) {
        // Meanwhile another voice may have been chosen or this one stopped; asked for twice, it
        // may already be playing.
        if (name != now || sound) return;
        sound = wave ? speech::play(*wave) : 0;
        if (sound) return void(end = stage::after(speech::lengthOf(*wave), finish));
        if (wave) pop::message(LANG("CHAT_VOICE_GONE"));
        finish();
      },
      form);
}

void stopPlay() {
  native::tell("SDKNativeRegister_stopPlay");
  finish();
}
const std::string& playing() { return now; }

void leave() {
  stopPlay();
  // The wave is thrown away here, not uploaded. This test has to come before the exchange below,
  // which clears recorder.
  if (recorder == client) speech::recorded("");
  if (std::exchange(recorder, nobody) == phone) native::tell("SDKNativeRegister_stopRecord");
  music::resumeMusic();
}

}  // namespace helper::voice
