// What the native layer of a phone may call in the client, and what the client asks of it. The desktop has none, so
// tell() does nothing there; a played phone writes it down.
#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <string_view>

#include "app/system/args.h"
#include "stage/node.h"

namespace native {

void tell(std::string_view function, const nlohmann::json& args = nlohmann::json::array());

// By name, from the table of this file and nowhere else; an unknown name is logged and answered with null.
nlohmann::json call(std::string_view function, const nlohmann::json& args = nlohmann::json::array());

void reportLogin(std::string_view account_id);   // after each accepted login

}  // namespace native

// ---- A loading screen with a bar, for whoever unpacks, updates or restarts ----
class LoadingLayer : public stage::Node {
 public:
  std::string title, desc, info;
  virtual void setTipString(std::string_view tip) = 0;
  virtual void setPercent(double percent) = 0;   // it goes by itself when it is full
};
// LOADING("ReleaseLoading", ReleaseLoading): its constructor takes the first tip, "" for none
#define LOADING(name, Type) [[maybe_unused]] static const bool loading_##Type = Registry<LoadingLayer>::add<Type, std::string>(name)

// "create" with a name, or {"title": name, "tip_string": tip}; "tip" with a text; "percent" with a number; "remove".
void CppLoading(std::string_view operation, const nlohmann::json& value = {}, const std::string& title = "", const std::string& desc = "",
                const std::string& info = "");

// ---- Voice messages ----
class VoiceItem {                                // one that can be played
 public:
  virtual std::string url() const = 0;
  virtual void playVoice() = 0;
  virtual void stopPlayEffect() = 0;
 protected:
  ~VoiceItem() = default;
};
class VoiceScene {                               // where one is spoken
 public:
  virtual void removeTeXiao() = 0;               // the recording has ended
  virtual void sendVoice(double seconds, const std::string& url) = 0;
 protected:
  ~VoiceScene() = default;
};
void CppSetChatScene(VoiceScene* scene);         // null when it leaves
void CppSetChatNode(VoiceItem* item, bool clear = false);      // plays now; with `clear` it is forgotten wherever it is
void CppSetNextVoice(VoiceItem* item);
bool CppIsPlayingRecord();
