#include "stage/steps.h"

#include <chrono>
#include <deque>
#include <utility>

#include "stage/large.h"
#include "stage/loop.h"

namespace stage {

namespace {

constexpr std::chrono::milliseconds share{4};  // of a frame

std::deque<std::function<bool()>> work;

void workOn() {
  if (work.empty()) return;
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + share;
  do {
    auto step = std::move(work.front());  // which may ask for more
    work.pop_front();
    bool more = false;
    guarded("step", [&] {
      more = step();
      finishPictures();  // or all that the steps of a frame have opened would hold up its end
    });
    if (more) work.push_front(std::move(step));
  } while (!work.empty() && Clock::now() < end);
  if (Clock::now() > end) settle();
}

}  // namespace

void bySteps(std::function<bool()> step) {
  [[maybe_unused]] static const int poller = poll(workOn);
  work.push_back(std::move(step));
}

}  // namespace stage
