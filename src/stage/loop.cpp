#include "stage/loop.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <set>

#include "stage/action.h"
#include "stage/clock.h"

namespace stage {

std::function<void(const char*, const std::exception&)> onError = [](const char* where, const std::exception& error) {
  log(std::string("error in ") + where + ": " + error.what());
};
std::function<void(std::string_view)> onLog = [](std::string_view line) { std::fprintf(stderr, "%.*s\n", int(line.size()), line.data()); };
void log(std::string_view line) { onLog(line); }

namespace {

std::set<std::string, std::less<>> told, expected;
std::vector<std::string> unexpected;

struct Timer {
  int id;
  double due, period;  // a period below 0: once
  std::shared_ptr<Callback> call;
};
std::vector<Timer> timers;
struct Poller {
  int id;
  std::shared_ptr<Callback> call;  // null: cancelled, and swept at the end of the step
};
std::vector<Poller> pollers;
double clock_ = 0;
int last = 0;
bool settling = false;

// A callback may set and cancel timers, so the next one due is looked for anew each time. They are few.
// Those that it sets wait for the next step: one that sets itself again at once would never end.
void fireTimers() {
  const int newest = last;
  while (true) {
    auto next = timers.end();
    for (auto timer = timers.begin(); timer != timers.end(); ++timer)
      if (timer->id <= newest && timer->due <= clock_ && (next == timers.end() || timer->due < next->due)) next = timer;
    if (next == timers.end()) return;
    const auto call = next->call;
    if (next->period < 0)
      timers.erase(next);
    else
      next->due += next->period;
    guarded("timer", *call);
  }
}

}  // namespace

void missing(std::string_view kind, std::string_view name) {
  const std::string what = std::string(kind) + " " + std::string(name);
  if (!told.insert(what).second) return;
  if (expected.contains(what)) return;
  unexpected.push_back(what);
  log("missing " + what);
}
const std::vector<std::string>& missed() { return unexpected; }
void expectMissing(std::string_view kind, std::string_view name) { expected.insert(std::string(kind) + " " + std::string(name)); }

double now() { return clock_; }

static double& begun() {
  static double since_1970 = double(std::time(nullptr)) - clock_;
  return since_1970;
}
int64_t deviceTime() { return int64_t(begun() + clock_); }
void followClock() {
  const double real = double(std::time(nullptr)), known = begun() + clock_;
  if (std::abs(real - known) >= 2) begun() = real - clock_;
}

void setClock(int64_t since_1970) { begun() = double(since_1970) - clock_; }

void settle() { settling = true; }

void step(double seconds) {
  const bool settled = std::exchange(settling, false);  // what is slow in this step is felt in the next one
  clock_ += seconds;
  for (size_t i = 0; i < pollers.size(); ++i)
    if (const auto call = pollers[i].call) guarded("poller", *call);
  std::erase_if(pollers, [](const Poller& poller) { return !poller.call; });
  fireTimers();
  stepActions(float(settled ? std::min(seconds, 1 / 60.) : seconds));
}

int after(double seconds, Callback call) {
  timers.push_back({++last, clock_ + std::max(0., seconds), -1, std::make_shared<Callback>(std::move(call))});
  return last;
}
int every(double seconds, Callback call) {
  const double period = std::max(seconds, 0.001);
  timers.push_back({++last, clock_ + period, period, std::make_shared<Callback>(std::move(call))});
  return last;
}
int poll(Callback call) {
  pollers.push_back({++last, std::make_shared<Callback>(std::move(call))});
  return last;
}
void cancel(int id) {
  std::shared_ptr<Callback> gone;  // what it holds may end others as it goes
  if (const auto timer = std::ranges::find(timers, id, &Timer::id); timer != timers.end()) {
    gone = std::move(timer->call);
    timers.erase(timer);
  }
  if (const auto poller = std::ranges::find(pollers, id, &Poller::id); poller != pollers.end()) gone = std::move(poller->call);
}

std::mt19937_64& chance() {
  static std::mt19937_64 source{20180401};
  return source;
}
double random(double low, double high) { return std::uniform_real_distribution<double>(low, std::max(low, high))(chance()); }
int random(int low, int high) { return std::uniform_int_distribution<int>(low, std::max(low, high))(chance()); }

}  // namespace stage
