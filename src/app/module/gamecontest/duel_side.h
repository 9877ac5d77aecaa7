// One of the two teams of a duel, as one sees it: its badge with what happens there, what it says, its health and its moves.
#pragma once

#include <string>
#include <vector>

#include "proto/logic.pb.h"
#include "stage/kinds.h"

struct Move {        // by its value in the protocol; PASS_ACTION_NULL has none
  int slot;          // of its button, from 1
  const char* pose;  // animations
  stage::Point offset;
  std::vector<const char*> faces;
  const char* effect;  // on whom it meets; none: it only guards
};
const Move& moveOf(int action);
int actionOf(int slot);

class DuelSide {
 public:
  static constexpr int slots = 4;
  // `who`: "my" or "enemy"; `bar`: the node of its health.
  DuelSide(stage::Node& window, const std::string& who, const char* bar, int health);

  void join(std::string_view tag);  // a team of this name fights here
  static std::string badge(std::string_view tag);
  const std::string& name() const { return name_; }
  stage::Ref<stage::Button> button(int slot) { return window_.child<stage::Button>(who_ + "_skill_" + std::to_string(slot)); }

  void act(int action);                                              // the pose, a face, and a word
  void cheer();                                                      // it feels better
  void meet(int action);                                             // what hits or heals it is seen
  void suffer();                                                     // and it cries out
  void change(int health);                                           // of the number that it shows
  void settle(int health, int most);                                 // as the server counts it
  void rest(const google::protobuf::RepeatedField<int32_t>& turns);  // moves that can't be done so soon again
  void free(bool on);                                                // may it choose a move?

 private:
  enum Mood : uint8_t { calm = 1, loud };
  void face(const std::vector<const char*>& some);
  void say(int about, Mood mood);
  void play(const char* slot, const char* animation, stage::Point offset, int z, bool stays);
  void showHealth(int most);

  stage::Node& window_;
  const std::string who_;
  const stage::Ref<stage::Node> head_, health_;
  const stage::Ref<stage::Sprite> talk_;
  const int most_;
  int hp_;
  std::string name_;
};
