/*
 * Queues feedings and throws separately and sends one request of each kind at a time; an answer
 * clears that kind's flag and sends the next. A feeding stays in the queue until it is answered,
 * while a throw is taken off the count as soon as its request is sent. askServer clears both flags
 * and starts both queues again, so an unanswered feeding is repeated and a throw is not.
 */
#include "app/module/suddenevent/feed_bills.h"

#include <utility>

#include "app/app.h"
#include "app/net/commands/studio.h"

using namespace stage;

FeedBills::FeedBills() {
  setName("feed_bills");
  listenTo(COMPANY_FEED, [this](int, std::string_view, int) {
    if (std::exchange(feeding_, false)) fed_.pop_front();  // not before: a lost link may have lost it
    tellFed();
  });
  listenTo(COMPANY_FEED_COST, [this](int, std::string_view, int) {
    paying_ = false;
    tellThrown();
  });
}

void FeedBills::askServer() {
  feeding_ = paying_ = false;
  tellFed();
  tellThrown();
}

Ref<FeedBills> FeedBills::here() {
  if (auto there = stage::running()->find<FeedBills>("feed_bills")) return there;
  auto made = make<FeedBills>();
  stage::running()->add(made);
  return made;
}

void FeedBills::fed(int studio, int64_t employee) {
  fed_.push_back({studio, employee});
  tellFed();
}
void FeedBills::tellFed() {
  if (feeding_ || fed_.empty()) return;
  const Fed one = fed_.front();
  feeding_ = app.net.send<COMPANY_FEED>([&](auto& request) {
    for (const int64_t part : {int64_t(one.studio), one.employee, int64_t(1)}) request.add_array(part);
  });
}

void FeedBills::thrown() {
  ++thrown_;
  tellThrown();
}
void FeedBills::tellThrown() {
  if (paying_ || !thrown_) return;
  paying_ = app.net.send<COMPANY_FEED_COST>();
  if (paying_) --thrown_;
}
