/*
 * Lets a figure speak: say() fills its bubble and pops it open, starts the talking movement and
 * puts the figure back to standing after 1.5 seconds.
 */
#include "app/component/speaker.h"

#include "app/component/even_lines.h"
#include "stage/figure.h"

using namespace stage;

namespace {

constexpr int opening = 1;

// Nothing plays without a figure or for a movement it doesn't have, and one that is already
// running isn't started over.
void move(Node& speaker, std::string_view movement) {
  const auto figure = speaker.find<Figure>("figure");
  const auto known = figure ? figure->movements() : std::vector<std::string>();
  if (std::ranges::find(known, movement) != known.end() && figure->movement() != movement) figure->play(movement);
}

}  // namespace

void say(Node& speaker, std::string_view line) {
  const auto bubble = speaker.child("bubble");
  bubble->stop(opening);
  bubble->setVisible(!line.empty());
  if (line.empty()) return move(speaker, "front_stand");
  setEven(*bubble->child<Label>("txt"), line);
  bubble->setScale(0.6f);
  bubble->run(scaleTo(1, 0.2f).ease(backOut).tagged(opening));
  move(speaker, "front_talk");
  // An earlier line's timer would otherwise cut this one's talking short.
  speaker.stop(opening);
  speaker.run(wait(1.5f).then(call([&speaker] { move(speaker, "front_stand"); })).tagged(opening));
}
