// Voices in the chat. A phone's own side records and sends them, or else the client does, which plays them all.
// app/sdk/voice.h tells how far they are.
#pragma once

#include <string>

namespace helper::voice {

void record();
void stopRecord();  // what was said goes to the web service, and its name there to the scene

void play(const std::string& name);  // ends with CppFinishPlayRecord
void stopPlay();
const std::string& playing();  // its name, or ""
void leave();                  // nobody speaks or listens any more

}  // namespace helper::voice
