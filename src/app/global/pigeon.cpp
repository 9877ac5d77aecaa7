/*
 * Draws the pigeons' places once, in the constructor, and keeps only spot numbers;
 * getPigeonInfoByID() turns a number into a layer, a decoration and a point from a fixed table.
 */
#include "app/global/pigeon.h"

#include <algorithm>
#include <array>

#include "stage/loop.h"

namespace {

constexpr std::string_view above = "panel_decorate_up", below = "panel_decorate_buttom", tree = "decorate_tree2_7_Copy";
// Spot n is row n - 1, so the order counts: two roofs first, then the seven places on the ground.
constexpr std::array<PigeonManager::Spot, 9> spots = {{{above, "decorate_peng2_4", {2443, 2087}, true},
                                                       {above, "decorate_peng2_3", {3870, 1318}, true},
                                                       {below, tree, {4913, 280}, false},
                                                       {below, tree, {4995, 202}, false},
                                                       {below, tree, {4875, 134}, false},
                                                       {below, tree, {4707, 60}, false},
                                                       {below, tree, {4951, 43}, false},
                                                       {below, tree, {5124, 111}, false},
                                                       {below, tree, {5254, 40}, false}}};

}  // namespace

PigeonManager::PigeonManager() : single_(stage::random(1, 100) < 50 ? 1 : 2), ground_{3, 4, 5, 6, 7, 8, 9} {
  // Shuffling before cutting keeps the spots distinct: 7, 3, 9, 5 and so on, cut to three, leaves
  // 7, 3 and 9.
  std::ranges::shuffle(ground_, stage::chance());
  ground_.resize(size_t(stage::random(3, 5)));
}

// Spot 0 wraps round to a huge index, so at() throws for it just as for 10.
const PigeonManager::Spot& PigeonManager::getPigeonInfoByID(int spot) { return spots.at(size_t(spot) - 1); }
