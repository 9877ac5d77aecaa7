/*
 * Turns a table row into a sprite that already plays: frames, an optional rest, the repeats, then
 * the end action. An unknown name gives a plain coloured square instead.
 */
#include "app/helper/animation.h"

#include "app/csv/tables/animation.h"
#include "stage/figure.h"

using namespace stage;

namespace helper::animation {

namespace {
constexpr int playing = 1;

// The hidden form shows the sprite again after the wait, ready for the next round.
Action rest(float delay, bool show) { return show ? wait(delay) : hide().then(wait(delay)).then(stage::show()); }
}  // namespace

Ref<Sprite> createByName(std::string_view name, std::optional<Action> end, float delay, bool show) {
  const auto row = csv::animation(name);
  if (!row) {  // a bright spot; whoever waits for the end goes on
    missing("animation", name);
    auto lost = make<Sprite>(white());
    lost->setSize({48, 48});
    lost->setColor({255, 0, 200});
    // The end still runs, so a missing row can't hold up a sequence.
    if (end) lost->run(std::move(*end).tagged(playing));
    return lost;
  }
  const std::string prefix(row->path);
  auto sprite = make<Sprite>("#" + prefix + "_0");
  sprite->setScale(float(row->scale));
  sprite->setRotation(float(row->rotation));
  Action round = frames(prefix, int(row->frames), float(row->duration));
  // A row with repeat 0 plays once and gets no rest.
  if (delay > 0 && row->repeat != 0) round = std::move(round).then(rest(delay, show));
  if (end)  // without which some play for ever
    round = std::move(round).times(std::max(1, int(row->repeat))).then(std::move(*end));
  else if (row->repeat < 0)
    round = std::move(round).forever();
  else
    round = std::move(round).times(std::max(1, int(row->repeat)));
  sprite->run(std::move(round).tagged(playing));
  return sprite;
}

}  // namespace helper::animation
