// Something to put into a chat line, or somebody to talk to: one of a few pictures.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/system/popup_layer.h"

class ChatPick final : public PopupLayer {
 public:
  struct Choice {
    stage::Ref<stage::Node> face;
    std::function<void()> chosen;
  };
  ChatPick(const std::string& title, std::vector<Choice> choices);
};

void pickFace(std::function<void(int face)> chosen);
void pickItem(std::function<void(int64_t id, int item)> chosen);                       // of the bag
void pickPlayer(bool blacklist, std::function<void(const std::string& name)> chosen);  // of the friends, or of those who aren't heard
std::string withFaces(std::string text);                                               // "/03" is a picture

// While somebody types, each picture is one letter.
std::string faceLetter(int face);
stage::Frame faceOf(char32_t letter);          // none: it is another letter
std::string withCodes(std::string_view text);  // as it is sent
