// A gain of fame or fans counts up in the middle of the screen.
#include <deque>

#include "app/app.h"
#include "app/helper/action.h"
#include "app/helper/keep_clear.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr int fame_tag = 99859, aside = 99860;
int64_t fame = 0;  // pending

struct Fans {
  int64_t change1, change2;
};
std::deque<Fans> fans;

constexpr float gap = 6;

// At the foot of the screen the other counter is beside this one, and the words that tell how to go on.
void squeeze(Node& ground, const std::vector<Node*>& row) {
  constexpr float room = 232, rim = 20, low = 56;
  float wide = rim + gap * float(row.size() - 1);
  for (const Node* part : row) wide += part->box().w;
  ground.setSize({std::max(room, wide), low});
  for (const auto& part : ground.children()) reviseLayout(*part);
  ground.setScale(room / ground.size().w);
}

// The other counter may be there, too: below this one, or beside it at the foot of the screen.
void place(Node& counter, float high, bool is_fame) {
  const auto other = overlay().find(is_fame ? "_fans_add_" : "_fame_add_");
  if (helper::pop::lowered > 0) {
    const Point between = counter.position() + Point{0, (other ? 45 + high : 35) - view().size.h / 2};
    counter.every(0.1f, [self = &counter, between] {  // the hub has buttons in both corners
      if (helper::pop::lowered <= 0 && !self->running(aside)) self->run(moveTo(between, 0.2f).then(wait(10)).tagged(aside));
    });
    const Point foot = view().lying() ? Point{is_fame ? -360.f : -110.f, 65} : Point{is_fame ? -204.f : 204.f, 27};
    counter.setPosition(counter.position() + foot - Point{0, view().size.h / 2});
  } else if (other)
    counter.setPosition(other->position() - Point{0, high + 10});
}

// Opens, counts, stays a while, closes, and calls for the next one.
void show(const char* name, const char* layout, int64_t gain, int64_t more, std::function<void()> next) {
  const auto counter = app.loadJson(&overlay(), layout);
  counter->setName(name);
  helper::pop::keepClear(*counter);
  const auto ground = counter->child("bg"), icon = ground->child("img");
  const auto num = ground->child<Label>("num"), extra = ground->find<Label>("add_num");
  num->setText("+" + helper::mystring::grouped(gain));
  if (extra) extra->setText(more > 0 ? "+" + helper::mystring::grouped(more) : "");
  std::vector<Node*> row{icon.get(), num.get()};
  if (extra && more > 0) row.push_back(extra.get());
  if (helper::pop::lowered > 0) squeeze(*ground, row);
  helper::layout::link(helper::layout::Link::center, row, 0, gap);
  num->setText("+0");
  if (extra && more > 0) extra->setText("+0");
  place(*counter, ground->size().h, std::string_view(name) == "_fame_add_");
  counter->setScale(Point{0, 1});
  counter->run(scaleTo(1, 0.2f)
                   .then(call([=] {
                     helper::action::rollNum(*num, 0, gain, {.time = 1, .prefix = "+"});
                     if (extra && more > 0) helper::action::rollNum(*extra, 0, more, {.time = 1, .prefix = "+"});
                   }))
                   .then(wait(2.5f))
                   .then(scaleTo(Point{0, 1}, 0.2f))
                   .then(call([self = counter.get(), next = std::move(next)] {
                     self->setName("_un_use_");
                     next();
                   }))
                   .then(removeSelf()));
}

}  // namespace

namespace helper::pop {

void showFame(int64_t gain) {
  fame += std::max<int64_t>(0, gain);
  overlay().stop(fame_tag);
  overlay().run(wait(1.5f).then(call([] { showFame(); })).tagged(fame_tag));
}
void showFame() {
  if (fame > 0 && !overlay().find("_fame_add_")) show("_fame_add_", "FameAdd", std::exchange(fame, 0), 0, [] { showFame(0); });
}

void showFans(int64_t change1, bool hold, int64_t change2) {
  fans.push_back({change1, change2});
  if (!hold) showFans();
}
void showFans() {
  if (fans.empty() || overlay().find("_fans_add_")) return;
  const Fans next = fans.front();
  fans.pop_front();
  show("_fans_add_", "FansAdd", next.change1, next.change2, [] { showFans(); });
}

}  // namespace helper::pop

AT_START(gains) {
  upward::showFame = [](int64_t gain) { helper::pop::showFame(gain); };
  upward::queueFans = [](int gain, int extra) { helper::pop::showFans(gain, true, extra); };
}
