/*
 * Starts each job on a thread of its own and brings its end back to a poller, which the first
 * aside() sets up and which calls `done` once the work is over.
 */
#include "stage/aside.h"

#include <chrono>
#include <future>
#include <list>

#include "stage/loop.h"

namespace stage {

namespace {

struct Job {
  std::future<void> work;
  std::function<void()> done;
  bool ready(std::chrono::milliseconds wait = {}) const { return work.wait_for(wait) == std::future_status::ready; }
};
std::list<Job> jobs;

void serveJobs() {
  for (auto job = jobs.begin(); job != jobs.end();) {
    if (!job->ready()) {
      ++job;
      continue;
    }
    // Taken off the list before `done` runs, so a working() called from there no longer counts
    // this job.
    Job ended = std::move(*job);
    job = jobs.erase(job);
    guarded("work", [&] {
      ended.work.get();  // throws what the work has thrown
      ended.done();
    });
  }
}

}  // namespace

void aside(std::function<void()> work, std::function<void()> done) {
  [[maybe_unused]] static const int poller = poll(serveJobs);
  jobs.push_back({std::async(std::launch::async, std::move(work)), std::move(done)});
}

bool working() {
  if (!jobs.empty()) jobs.front().ready(std::chrono::milliseconds(1));
  return !jobs.empty();
}

}  // namespace stage
