// The animals of the company: a cat that moves from the chief's room to the lobby, a dog outside, and pigeons.
#pragma once

#include <functional>

#include "app/module/city/walker.h"

class Cat final : public Walker {
 public:
  explicit Cat(Town& town);

 private:
  void settle(int spot);
  void choose();
  void stroll();
  void idle();
  void pose(const char* movement);
  int spot_ = 1, last_ = 1, choosing_ = 0, idling_ = 0;
};

class Dog final : public Walker {
 public:
  explicit Dog(Town& town);

 private:
  void step();
  int area_, corner_;
};

class Pigeon final : public Walker {
 public:
  Pigeon(Town& town, int spot);          // of the model's: 1 and 2 are high up
  std::function<void(Pigeon&)> onCatch;  // tapped while it flies

 private:
  void live();
  void peck();
  void hopAside();
  void flyAway();
  void turn(int tag);
  void move(std::string_view movement);
  int num_, action_tag_ = 1;
  stage::Point home_;
  bool fly_ = false;
};
