/*
 * Drives voice messages through their C entry points, with a scene and two items that write down
 * what they are told, and a played phone that keeps the native calls. Recording goes from stop
 * through upload to send; playing hands over from one item to the next.
 */
#include "app/sdk/voice.h"

#include <gtest/gtest.h>

#include "app/sdk/bridge.h"

TEST(Voice, IsSentWhenItIsUploadedAndPlaysOneAfterTheOther) {
  struct Chat final : VoiceScene {
    void removeTeXiao() override { told += "recorded "; }
    void sendVoice(double seconds, const std::string& url) override { told += std::to_string(int(seconds)) + "s " + url + " "; }
    std::string told;
  } chat;
  struct Item final : VoiceItem {
    std::string url() const override { return "b"; }
    void playVoice() override { told += "plays "; }
    void stopPlayEffect() override { told += "ends "; }
    std::string told;
  } first, next;
  helper::platform::play("android");
  auto& phone = static_cast<PlayedPhone&>(*helper::platform::bridge());

  CppSetChatScene(&chat);
  CppStopRecord(3, "/voice.amr");
  CppFinishUploadRecord("http://a");
  CppSetChatScene(nullptr);
  // The scene has been taken back, so this late upload has nobody to tell.
  CppFinishUploadRecord("http://late");
  EXPECT_EQ(chat.told, "recorded 3s http://a ");
  EXPECT_EQ(phone.calls, std::vector<std::string>{R"(native.SDKNativeRegister_upLoadFile(["/voice.amr"]))"});

  CppSetChatNode(&first);
  EXPECT_TRUE(CppIsPlayingRecord());
  CppSetNextVoice(&next);
  CppFinishPlayRecord("a");
  EXPECT_FALSE(CppIsPlayingRecord());
  EXPECT_EQ(first.told + next.told, "ends plays ");
  CppSetNextVoice(&next);
  CppFinishPlayRecord("b");  // that was the next one already
  // An item isn't started again when its own voice ends; the phone is told to stop instead.
  EXPECT_EQ(next.told, "plays ");
  EXPECT_EQ(phone.calls.back(), "native.SDKNativeRegister_stopPlay([])");
  CppSetChatNode(&first, true);
  CppFinishPlayRecord("b");
  EXPECT_EQ(first.told, "ends ends ");
  // The platform holds for the whole program, so later tests would still find the phone.
  helper::platform::play("windows");
}
