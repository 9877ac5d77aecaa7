// Who belongs to the house: the founder, who makes his rounds now and then, his story's hero, and the receptionist.
#pragma once

#include "app/module/city/walker.h"

class Founder final : public Walker {
 public:
  Founder(Town& town, std::string_view armature);
  void goRound();  // through the lobbies and home again; a second word meanwhile changes nothing

 private:
  void sitDown();
};

stage::Ref<Walker> seatReceptionist(Town& town);
stage::Ref<Walker> placePapa(Town& town);
