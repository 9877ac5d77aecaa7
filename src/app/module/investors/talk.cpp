/*
 * Chooses what two opponents say in one turn, and which skills each of them boasts of with it.
 * People with a row in arena_emptalk use their own words; the others draw from arena_talk by kind
 * of line and species. Nothing is remembered between calls: the caller brings the turn and the
 * skills still left, and these are only read. An exchange marked last ends the talk, which happens
 * on the third turn or, now and then, sooner.
 */
#include "app/module/investors/talk.h"

#include <algorithm>
#include <array>

#include "app/comm/abilities.h"
#include "app/csv/tables/arena_emptalk.h"
#include "app/csv/tables/arena_talk.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using LogicMsg_pb::ArenaEmployeeInfo;

namespace talk {

namespace {

constexpr int turns = 3, monk = 201;  // whose words have their order
// Kinds of lines. The first six boast of a skill; what answers any of them is a hundred higher.
enum Line { nobody_there = 0, last_word = 7, stronger = 8, answer = 100 };
// Swaps the last two and leaves 1 to 4 alone: 11 - 5 gives 6, and 11 - 6 gives 5.
constexpr int boastOf(int skill) { return skill < 5 ? skill : 11 - skill; }  // tech comes before the controls

int kindOf(const ArenaEmployeeInfo& who) { return EmployeeManager::kindOf(who.empl_id()); }
auto ownLines(const ArenaEmployeeInfo& who) { return csv::arena_emptalk(kindOf(who)); }

// What anybody may say, and what only his like does.
std::string anyLine(int type, const ArenaEmployeeInfo& who) {
  const auto like = csv::employee(kindOf(who))->species;
  std::vector<const csv::ArenaTalk*> lines;
  // With species 0 the second loop reads the common list itself, so this test keeps its lines from
  // going in twice.
  if (like)
    for (const auto* line : csv::arena_talk.list(type, 0)) lines.push_back(line);
  for (const auto* line : csv::arena_talk.list(type, like)) lines.push_back(line);
  return lines.empty() ? "" : std::string(stage::oneOf(lines)->talk);
}

// The list is taken by value, so the shuffle doesn't disturb the speaker's own. With one skill
// left and a count of 2 the result has one; without the minimum, resize would add a skill 0.
std::vector<int> some(std::vector<int> left, int count) {
  std::ranges::shuffle(left, stage::chance());
  left.resize(std::min(left.size(), size_t(count)));
  return left;
}

}  // namespace

std::string alone(const ArenaEmployeeInfo& who) {
  const auto own = ownLines(who);
  return own ? std::string(own->talk0) : anyLine(nobody_there, who);
}

Exchange between(const Speaker& first, const Speaker& second, int turn) {
  // The first speaker alone decides whether the order is kept, and it then holds for the second
  // one's own words too. The turn must be 1 to 3, as it picks talk1 to talk3.
  const bool in_order = kindOf(first.who) == monk, last = turn == turns;
  // Some have words of their own for everything.
  const auto own = [&](const Speaker& speaker) -> Words {
    const auto lines = ownLines(speaker.who);
    const std::array all{lines->talk1, lines->talk2, lines->talk3};
    // The last turn hands over all skills still left. Before that, ordered talk boasts of none,
    // and other talk of one or two.
    return {std::string(all[size_t(in_order ? turn : stage::random(1, 3)) - 1]), last ? speaker.left : some(speaker.left, in_order ? 0 : stage::random(1, 2))};
  };
  const bool first_own = bool(ownLines(first.who)), second_own = bool(ownLines(second.who));
  if (last)
    return {first_own ? own(first) : Words{anyLine(last_word, first.who), first.left},
            second_own ? own(second) : Words{anyLine(answer + last_word, second.who), second.left}, true};
  if (first_own) return {own(first), second_own ? own(second) : Words{anyLine(answer, second.who), some(second.left, 1)}, false};

  if (stage::random(1, 100) > 95) {  // now and then they don't bother with details
    // With equal power the first speaker counts as the weaker: he says kind 108 and the second
    // says 8.
    const bool ahead = first.who.power() > second.who.power();
    return {
        {anyLine(ahead ? stronger : answer + stronger, first.who), first.left}, {anyLine(ahead ? answer + stronger : stronger, second.who), second.left}, true};
  }
  // Both must still have a skill left here, since one is picked from each list.
  const size_t at = size_t(stage::random(0, int(first.left.size()) - 1));
  // The reply comes from the same position, or from the end of a shorter list: position 4 with
  // three skills left becomes position 2.
  const int skill = first.left[at], reply = second.left[std::min(at, second.left.size() - 1)];
  // Both are measured in the first speaker's skill, whatever the reply is about. If he leads in
  // skill 5 and the reply is 2, the kinds are 6 and 102; if not, they are 106 and 2.
  const bool ahead = abilities(first.who.attrs())[size_t(skill) - 1] > abilities(second.who.attrs())[size_t(skill) - 1];
  return {{anyLine(boastOf(skill) + (ahead ? 0 : answer), first.who), {skill}},
          second_own ? own(second) : Words{anyLine(boastOf(reply) + (ahead ? answer : 0), second.who), {reply}},
          false};
}

}  // namespace talk
