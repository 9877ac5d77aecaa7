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

// While other cores read what a step has opened, the frames go on.
void workOn() {
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + share;
  while (!work.empty() && takePictures(end)) {
    auto step = std::move(work.front());  // which may ask for more
    work.pop_front();
    bool more = false;
    guarded("step", [&] { more = step(); });
    if (more) work.push_front(std::move(step));
    if (Clock::now() > end) break;
  }
  if (Clock::now() > end) settle();
}

}  // namespace

void bySteps(std::function<bool()> step) {
  [[maybe_unused]] static const int poller = poll(workOn);
  work.push_back(std::move(step));
}

}  // namespace stage
