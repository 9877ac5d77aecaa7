// What hits and throws cost: the link takes one request of a kind at a time, so they wait here for their turn, also when the game
// has closed by then.
#pragma once

#include <deque>

#include "app/net/listens.h"
#include "stage/node.h"

class FeedBills final : public stage::Node, private Listens {
 public:
  static stage::Ref<FeedBills> here();  // those of the scene that is on the screen
  FeedBills();
  void fed(int studio, int64_t employee);
  void thrown();

 private:
  void attached() override { hear(); }
  void detached() override { hush(); }
  void askServer() override;
  void tellFed();
  void tellThrown();
  struct Fed {
    int studio;
    int64_t employee;
  };
  std::deque<Fed> fed_;
  int thrown_ = 0;
  bool feeding_ = false, paying_ = false;  // a request is on its way
};
