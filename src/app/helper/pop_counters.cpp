// A gain of fame or fans counts up in the middle of the screen.
#include <deque>

#include "app/app.h"
#include "app/helper/action.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "stage/scene.h"

using namespace stage;

namespace {

// Marks the timer on the overlay, so that a new gain can stop just that one.
constexpr int fame_tag = 99859;
// Gains add up here while the timer runs or an earlier counter is still on the screen.
int64_t fame = 0;  // pending

struct Fans {
  int64_t change1, change2;
};
// Unlike fame, gains of fans aren't summed: each entry gets a counter of its own, in order.
std::deque<Fans> fans;

// Opens, counts, stays a while, closes, and calls for the next one.
void show(const char* name, const char* layout, int64_t gain, int64_t more, std::function<void()> next) {
  const auto counter = app.loadJson(&overlay(), layout);
  counter->setName(name);
  const auto ground = counter->child("bg"), icon = ground->child("img");
  const auto num = ground->child<Label>("num"), extra = ground->find<Label>("add_num");
  // The final texts go in first, so that link() centres the row at its full width; only then do
  // the numbers go back to +0 to count up.
  num->setText("+" + helper::mystring::grouped(gain));
  if (extra) extra->setText(more > 0 ? "+" + helper::mystring::grouped(more) : "");
  std::vector<Node*> row{icon.get(), num.get()};
  if (extra && more > 0) row.push_back(extra.get());
  helper::layout::link(helper::layout::Link::center, row, 0, 6);
  num->setText("+0");
  if (extra && more > 0) extra->setText("+0");
  // Fame and fans may show together. The later one moves below the other, unless that one already
  // stands elsewhere.
  const auto other = overlay().find(std::string_view(name) == "_fame_add_" ? "_fans_add_" : "_fame_add_");
  if (other && other->position() == counter->position()) counter->setPosition(counter->position() - Point{0, ground->size().h + 10});
  counter->setScale(Point{0, 1});
  counter->run(scaleTo(1, 0.2f)
                   .then(call([=] {
                     helper::action::rollNum(*num, 0, gain, {.time = 1, .prefix = "+"});
                     if (extra && more > 0) helper::action::rollNum(*extra, 0, more, {.time = 1, .prefix = "+"});
                   }))
                   .then(wait(2.5f))
                   .then(scaleTo(Point{0, 1}, 0.2f))
                   .then(call([self = counter.get(), next = std::move(next)] {
                     // This counter is still on the overlay when next() runs. Under its old name,
                     // showFame() or showFans() would find it and show nothing.
                     self->setName("_un_use_");
                     next();
                   }))
                   .then(removeSelf()));
}

}  // namespace

namespace helper::pop {

// Each call starts the 1.5 seconds anew: gains of 5 and, a second later, 7 appear as one +12. A
// gain of 0 only restarts the timer, which is how a closing counter asks for what came in
// meanwhile.
void showFame(int64_t gain) {
  fame += std::max<int64_t>(0, gain);
  overlay().stop(fame_tag);
  overlay().run(wait(1.5f).then(call([] { showFame(); })).tagged(fame_tag));
}
void showFame() {
  // The sum is emptied as it is handed over, so later gains begin a new one.
  if (fame > 0 && !overlay().find("_fame_add_")) show("_fame_add_", "FameAdd", std::exchange(fame, 0), 0, [] { showFame(0); });
}

void showFans(int64_t change1, bool hold, int64_t change2) {
  fans.push_back({change1, change2});
  if (!hold) showFans();
}
void showFans() {
  // While a counter is up the queue just waits; that counter calls here again when it closes.
  if (fans.empty() || overlay().find("_fans_add_")) return;
  const Fans next = fans.front();
  fans.pop_front();
  show("_fans_add_", "FansAdd", next.change1, next.change2, [] { showFans(); });
}

}  // namespace helper::pop

AT_START(gains) {
  upward::showFame = [](int64_t gain) { helper::pop::showFame(gain); };
  // Held: the entry stays in the queue until something calls showFans() without holding.
  upward::queueFans = [](int gain, int extra) { helper::pop::showFans(gain, true, extra); };
}
