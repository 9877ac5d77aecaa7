// Voice messages. The phone records, uploads and plays them, and tells how far it is.
#pragma once

#include <string>

class VoiceItem {  // one that can be played
 public:
  virtual std::string url() const = 0;
  virtual void playVoice() = 0;
  virtual void stopPlayEffect() = 0;

 protected:
  ~VoiceItem() = default;
};
class VoiceScene {  // where one is spoken
 public:
  virtual void removeTeXiao() = 0;  // the recording has ended
  virtual void sendVoice(double seconds, const std::string& url) = 0;

 protected:
  ~VoiceScene() = default;
};
void CppSetChatScene(VoiceScene* scene);                   // null when it leaves
void CppSetChatNode(VoiceItem* item, bool clear = false);  // plays now; with `clear` it is forgotten wherever it is
void CppSetNextVoice(VoiceItem* item);
bool CppIsPlayingRecord();

void CppStopRecord(double seconds, const std::string& path);
void CppFinishUploadRecord(const std::string& url);
void CppFinishPlayRecord(const std::string& url);
