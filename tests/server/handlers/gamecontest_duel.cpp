// The contest's duels: both teams choose a move, and this is what comes of it.
#include <algorithm>
#include <array>

#include "app/csv/tables/pass.h"
#include "app/csv/tables/pass_detail_3.h"
#include "app/net/commands/gamecontest.h"
#include "proto/logic.pb.h"
#include "server/gamecontest.h"
#include "server/serve.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

namespace {

constexpr int health = 10;
struct Move {
  int strength, rest;  // turns until it can be done again
};
// The action is the index: nothing, attack, guard, special, heal. For the guard the strength is
// what it holds off, for the heal what it gives back.
constexpr std::array<Move, PassAciton_ARRAYSIZE> moves{{{0, 0}, {2, 0}, {4, 1}, {3, 2}, {2, 2}}};

bool strikes(int action) { return action == PASS_ACTION_ATK || action == PASS_ACTION_SKILL; }

void tire(Base_pb::Int32Array& rests, int action) {
  // Counting down first keeps the new rest whole: a special sets 2 and is closed for the next two
  // turns. The other way round it would be closed for one.
  for (auto& rest : *rests.mutable_array()) rest = std::max(0, rest - 1);
  rests.set_array(action, moves.at(size_t(action)).rest);
}

// Any move that it can make; nobody heals a team without a scratch.
int rivalMove(const PassDetailInfo& play) {
  // An attack needs no rest, so there is at least one move to choose from.
  std::vector<int> open;
  for (int action = PASS_ACTION_ATK; action < PassAciton_ARRAYSIZE; ++action)
    if (play.cds1().array(action) == 0 && (action != PASS_ACTION_HEAL || play.hp1() < play.hp1_max())) open.push_back(action);
  return stage::oneOf(open);
}

// What an action adds to the health of the side that it is meant for.
int resultOf(int action, int other) {
  const int strength = moves.at(size_t(action)).strength;
  if (action == PASS_ACTION_HEAL) return strength;
  // A guard of 4 holds off an attack of 2 and a special of 3 entirely; the difference stops at 0,
  // so a blow never heals.
  return strikes(action) ? -std::max(0, strength - (other == PASS_ACTION_DEF ? moves[PASS_ACTION_DEF].strength : 0)) : 0;
}

}  // namespace

STAGE(3) {
  const auto row = csv::pass_detail_3(stage.detail_id);
  play.set_hp1(int(row->enemy_hp));
  play.set_hp1_max(int(row->enemy_hp));
  play.set_hp2(health);
  play.set_hp2_max(health);
  // One place for each action, all ready; the later reads and writes by action rely on this size.
  for (auto* rests : {play.mutable_cds1(), play.mutable_cds2()}) rests->mutable_array()->Resize(int(moves.size()), 0);
}

SERVE(PASS_DO) {
  auto& play = contest::play(me);
  if (play.type() != ConfigMsg_pb::PASS_TYPE_BATTLE) refuse("比赛已经结束了");
  const int mine = request.value();
  if (mine < 0 || mine >= int(moves.size()) || play.cds2().array(mine) > 0) refuse("这一招还没恢复");
  // A number in this note fixes the rival's move for each turn; otherwise it is drawn.
  auto& told = me.notes("duel")["rival"];
  const int his = told.is_number() ? told.get<int>() : rivalMove(play);

  play.set_act1(his);
  play.set_act2(mine);
  play.set_act1_res(resultOf(his, mine));
  play.set_act2_res(resultOf(mine, his));
  // The heal is capped before the blow is taken off: 9 of 10 healed by 2 is 10, and an attack of 2
  // leaves 8, not 9.
  const auto heal = [](int hp, int most, int action, int result) { return action == PASS_ACTION_HEAL ? std::min(most, hp + result) : hp; };
  play.set_hp1(std::max(0, heal(play.hp1(), play.hp1_max(), his, play.act1_res()) + (strikes(mine) ? play.act2_res() : 0)));
  play.set_hp2(std::max(0, heal(play.hp2(), play.hp2_max(), mine, play.act2_res()) + (strikes(his) ? play.act1_res() : 0)));
  tire(*play.mutable_cds1(), his);
  tire(*play.mutable_cds2(), mine);
  // Copied before contest::end, so the answer shows the last turn.
  answer = play;
  if (play.hp1() > 0 && play.hp2() > 0) return;

  const auto row = csv::pass_detail_3(csv::pass(play.pass_id())->detail_id);
  // The rival has to be down for anything to count. If both fall in one turn, 0 is left.
  const int left = play.hp1() > 0 ? 0 : play.hp2();
  // Each mark reached is one star: with marks at 1, 5 and 8, a health of 6 gives two.
  contest::end(me, (left >= row->star1_hp) + (left >= row->star2_hp) + (left >= row->star3_hp));
}

ORDER(rival, "ACTION  what the other team does in each turn of a duel: 1 attack, 2 guard, 3 special, 4 heal, 0 nothing") {
  order.me().notes("duel")["rival"] = order.number();
}
