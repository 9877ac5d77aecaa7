/*
 * Tells a given heat as a chain of chance happenings. roadShow climbs in fifths of the heat, draw
 * decides each move and lineOf finds words for it.
 */
#include "app/module/gamecontest/road_show.h"

#include <algorithm>

#include "app/csv/tables/pass_dialog.h"
#include "proto/config.pb.h"
#include "stage/loop.h"
#include "stage/one_of.h"

namespace {

std::string_view lineOf(Happening::Effect effect) {
  std::vector<std::string_view> lines;
  for (const auto& row : csv::pass_dialog)
    if (row.type == ConfigMsg_pb::PASS_TYPE_EMPL_PROMO && row.dev_type == effect) lines.push_back(row.doc);
  return lines.empty() ? "" : stage::oneOf(lines);
}

Happening::Effect draw(bool cold) {
  // Eight draws in ten warm, one cools and one does nothing. When cold, the cooling draw warms
  // too, so the height never falls below 0.
  const int luck = stage::random(1, 10);
  if (luck == 10) return Happening::nothing;
  return luck == 9 && !cold ? Happening::cools : Happening::warms;
}

}  // namespace

std::vector<Happening> roadShow(int heat, int full) {
  constexpr int steps = 5;
  const int step = std::max(0, heat) / steps;
  std::vector<Happening> all;
  int height = 0, now = 0;  // in steps; the last one up also takes what the division has left over
  do {
    const auto effect = draw(height == 0);
    if (effect == Happening::warms) ++height;
    if (effect == Happening::cools) --height;
    // A heat of 53 makes steps of 10: the heights 1 to 4 give 10 to 40, and the fifth gives 53 and
    // not 50. A heat below 5 has a step of 0, and the loop then runs once.
    const bool there = height == steps || (step == 0 && height > 0);
    const int next = there ? heat : height * step;
    all.push_back({effect, lineOf(effect), next - now, next});
    now = next;
  } while (step > 0 && height < steps && now < full);
  return all;
}
