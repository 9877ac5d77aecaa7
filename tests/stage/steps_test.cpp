#include "stage/steps.h"

#include "on_stage.h"

using namespace stage;

// Whatever comes of a piece of work, the next one has its turn, and no frame passes without a step.
TEST_F(OnStage, SlowWorkIsDoneInItsOrderAStepOrMoreInAFrame) {
  std::string done;
  const auto slow = [&](char name, int steps) {
    bySteps([&done, name, steps]() mutable {
      done += name;
      SDL_Delay(5);  // more than there is time for
      if (name == 'x') throw std::runtime_error("broken");
      if (name == 'b')
        bySteps([&done] {
          done += 'd';
          return false;
        });
      return --steps > 0;
    });
  };
  slow('a', 2);
  slow('x', 3);
  slow('b', 1);
  slow('c', 1);
  EXPECT_EQ(done, "");
  for (const char* so_far : {"a", "aa", "aax", "aaxb", "aaxbc", "aaxbcd"}) {
    frames(1);
    EXPECT_EQ(done, so_far);
  }
}
