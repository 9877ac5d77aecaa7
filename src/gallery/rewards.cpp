// What was gained flies to where it is counted. The page stands in for the hub.
#include "app/helper/action.h"
#include "app/helper/lights.h"
#include "gallery/gallery.h"

using namespace stage;
using namespace helper::action;

namespace {

// What a counter has been promised, kept in its own data and starting from 0. The label may lag
// behind it.
struct Count {
  int64_t number = 0;
};

// The counter follows when the flight has arrived.
void gain(Node& layout, int64_t item, int64_t amount, const Flight& how = {}) {
  playRewardAnimNew(view().centre(), item, amount, how);
  // Item 1 goes to the coins and 2 to the diamonds; whatever else comes, such as 7, is counted as
  // scope points.
  const auto counter = layout.seek(item == 1 ? "img_coin_unlock" : item == 2 ? "img_diamond_unlock" : "img_scope_point");
  // The sum grows at once and only the label waits for the flight. So a second gain during the
  // first starts from the right number: two taps of 12 roll 0 to 12, then 12 to 24.
  const int64_t before = counter->data<Count>().number;
  counter->data<Count>().number += amount;
  counter->after(2.25f, [counter = counter.get(), before, amount] { rollNum(*counter->child("num"), before, before + amount, {.time = 0.6f}); });
}

}  // namespace

PAGE("rewards", [](Node& page) {
  const auto layout = gallery::lay(page, "rewards");
  // The hub outlives this page, so it gets weak references: they do not keep the layout alive, and
  // once it is gone the first answers with nothing and the second does nothing.
  hub.part = [where = Weak<Node>(layout)](std::string_view path) { return where ? where.lock()->find(path) : Ref<Node>(); };
  hub.pulse = [where = Weak<Node>(layout)](std::string_view) {
    if (where) where.lock()->child("img_more")->run(scaleTo(1.2f, 0.05f).then(scaleTo(1, 0.1f)));
  };
  Node* all = layout.get();
  helper::logic::addCoinLight(*layout->child("img_diamond_unlock/icon"));
  helper::logic::addLevelLight(*layout->child("img_level/badge"));
  const auto tap = [&](const char* name, auto what) { gallery::onTap(*layout->child(name), what); };
  tap("btn_money", [all] { gain(*all, 1, 100'000, {.flash = true}); });
  tap("btn_gems", [all] { gain(*all, 2, 12, {.flash = true}); });
  // Three gains, one for each counter, and two flights that are only shown: 6 and 22006 do not
  // pass through gain, so no counter changes for them.
  tap("btn_many", [all] {
    gain(*all, 1, 500, {.flash = true, .variant = 1});
    gain(*all, 7, 8, {.variant = 2});
    gain(*all, 2, 3, {.variant = 3});
    playRewardAnimNew(view().centre(), 6, 40, {.left = true});
    playRewardAnimNew(view().centre(), 22006, 2, {.variant = 4});
  });
  tap("btn_box", [] { playBoxAnim(view().centre(), 1, "img_more"); });
  tap("btn_coins", [] { playRewardAnim(view().centre(), 1, 250); });
});
