// The one thread: its clock, its timers, and the guard around every callback.
#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <random>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace stage {

using Callback = std::function<void()>;

// ---- What went wrong ----
// Every callback passes guarded(): an exception goes to onError, and the next event is served.
extern std::function<void(const char* where, const std::exception&)> onError;
extern std::function<void(std::string_view line)> onLog;
void log(std::string_view line);

template <class F, class... A>
void guarded(const char* where, F&& call, A&&... args) {
  try {
    std::forward<F>(call)(std::forward<A>(args)...);
  } catch (const std::exception& error) {
    onError(where, error);
  }
}

// Something that is to be shown isn't there. Logged once for each name; a test run in which it happened unannounced fails.
void missing(std::string_view kind, std::string_view name);
const std::vector<std::string>& missed();
void expectMissing(std::string_view kind, std::string_view name);  // the next missing() of that name is no fault

// ---- Time ----
double now();                         // seconds; never set back
int64_t deviceTime();                 // seconds since 1970, by the device's clock; goes on with now()
void step(double seconds);            // pollers, timers, actions; draws nothing
void settle();                        // after slow work such as loading: the next step moves no action by more than a frame
int after(double seconds, Callback);  // bound to no node; the answer is for cancel()
int every(double seconds, Callback);  // fires several times in one step when due
void cancel(int timer);               // of a timer or a poller
int poll(Callback);                   // called at the start of each step

std::mt19937_64& chance();  // all chance comes from here; seed it for a repeatable run
double random(double low, double high);
int random(int low, int high);  // both ends included

// ---- Events ----
// A slot may add, remove or destroy anything while the signal walks, itself included. Slots added meanwhile wait for the next call.
template <class... A>
class Signal {
 public:
  int add(std::function<void(A...)> slot) {
    slots_.push_back(std::make_shared<Slot>(Slot{++last_, std::move(slot)}));
    return last_;
  }
  void remove(int id) {
    for (auto& slot : slots_)
      if (slot->id == id) {
        const auto gone = slot;  // what it holds may add or remove others as it goes
        gone->id = 0;
        slots_.erase(slots_.begin() + (&slot - slots_.data()));
        return;
      }
  }
  void operator()(A... args) const {
    const auto walk = slots_;
    for (const auto& slot : walk)
      if (slot->id) guarded("signal", slot->call, args...);
  }

 private:
  struct Slot {
    int id;
    std::function<void(A...)> call;
  };
  std::vector<std::shared_ptr<Slot>> slots_;
  int last_ = 0;
};

}  // namespace stage
