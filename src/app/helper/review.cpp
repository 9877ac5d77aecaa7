#include "app/helper/review.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/system/profile.h"
#include "stage/loop.h"
#include "stage/one_of.h"

namespace helper::review {

namespace {
constexpr int all_types = 99, most_apart = 5;
constexpr size_t remembered = 80;  // lines that the player has read
constexpr int wordings = 5;        // of each cause; they are remembered as -1, -2...

// The longest unread first, as he knows them from all his games on this device. He now reads so many of them.
template <class Line>
void choose(std::vector<Line>& lines, size_t count, auto idOf) {
  auto& store = app.profile.store();
  auto read = csv::numbers(store.text("reviews-read"));
  const auto last = [&](const Line& line) { return std::ranges::find(read, csv::Number(idOf(line))) - read.begin(); };  // the newest are in front
  std::ranges::shuffle(lines, stage::chance());
  std::ranges::stable_sort(lines, std::greater(), last);
  lines.resize(std::min(lines.size(), count));
  for (const Line& line : lines) {
    std::erase(read, idOf(line));
    read.insert(read.begin(), idOf(line));
  }
  read.resize(std::min(read.size(), remembered));
  std::string list;
  for (const auto id : read) list += std::to_string(id) + ";";
  store.set("reviews-read", list);
}

size_t mostNeeded(int type) {
  const auto needs = csv::numbers(csv::game_type(type)->text_match);
  return size_t(std::ranges::max_element(needs) - needs.begin());
}

std::string why(const LogicMsg_pb::DevelopInfo& game) {
  const int stem = int(cause(game)) * 10;
  std::vector<int> all(wordings);
  std::iota(all.begin(), all.end(), stem + 1);
  choose(all, 1, [](int wording) { return -wording; });
  return LANG("REVIEW_WHY_", all[0],
              {{"subject", csv::game_subject(game.subject())->name},
               {"type", csv::game_type(game.type())->name},
               {"part", LANG("STUDIO_WORK_NAME_COLOR", int(mostNeeded(game.type())) + 1)}});
}

}  // namespace

Cause cause(const LogicMsg_pb::DevelopInfo& game) {
  constexpr int good = 60, great = 80, suits = 8, made_for_it = 9;  // score; of ten, how well subject and type go together
  const int pair = std::atoi(std::string(csv::texts(csv::game_subject(game.subject())->text_type_match).at(size_t(game.type()) - 1)).c_str());
  const auto parts = abilities(game.attrs());
  const bool strong = parts.at(mostNeeded(game.type())) * float(parts.size()) >= std::accumulate(parts.begin(), parts.end(), 0.f);
  if (game.score() < great) {
    if (pair < suits) return Cause::odd_pair;
    if (!strong) return Cause::part_missing;
    if (game.score() < good) return Cause::beginners;
  }
  return pair >= made_for_it ? Cause::good_pair : strong ? Cause::good_part : Cause::good_team;
}

std::array<Verdict, 4> verdicts(const LogicMsg_pb::DevelopInfo& game) {
  std::array<Verdict, 4> all;
  size_t critic = 1;
  for (const auto& [who, count] : {std::pair(kind, 1), std::pair(strict, 2)})
    for (const auto* line : lines(game.score(), game.type(), who, size_t(count))) all[critic++] = {std::string(line->icon), std::string(line->doc)};
  do all[0].icon = stage::oneOf(csv::game_full_score).icon;
  while (std::ranges::count(all, all[0].icon, &Verdict::icon) > 1);
  all[0].text = why(game);
  return all;
}

std::array<int, 4> scores(int score) {
  score = std::clamp(score, 0, 100);
  const bool poor = score < 50;
  std::array<int, 4> all{};
  int room = 3 * (poor ? score : 100 - score), drift = 0;  // what the others can still make up for
  for (int critic = 1; critic <= 3; ++critic) {
    const int low = -std::min(most_apart, poor ? score : room), high = std::min(most_apart, poor ? room : 100 - score);
    const int apart = stage::random(low, high);
    all[size_t(critic) - 1] = score + apart;
    drift += apart;
    room = poor ? score * (3 - critic) - drift : (100 - score) * (3 - critic) + drift;
  }
  all[3] = score - drift;
  return all;
}

std::vector<const csv::GameFullScore*> lines(int score, int type, Kind who, size_t count) {
  std::vector<const csv::GameFullScore*> fitting;
  for (const auto& row : csv::game_full_score) {
    const auto grade = csv::numbers(row.grade);
    const bool fits = grade.size() == 2 && grade[0] <= score && score <= grade[1];
    const int of = std::atoi(std::string(row.type).c_str());
    if (fits && (!type || of == type || of == all_types) && (!who || row.expert_type == who)) fitting.push_back(&row);
  }
  choose(fitting, count, [](const auto* line) { return line->id; });
  return fitting;
}

}  // namespace helper::review
