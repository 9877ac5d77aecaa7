#include "app/helper/review.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/config/fill.h"
#include "app/csv/csv.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/system/profile.h"
#include "stage/loop.h"

namespace helper::review {

namespace {

constexpr int all_types = 99, most_apart = 5;
constexpr size_t remembered = 80;  // lines that the player has read, in all his games on this device

// By chance; of what he has read lately, the oldest first; each from a critic of his own, as long as there are any. He now reads so many of them.
void choose(std::vector<const csv::GameFullScore*>& lines, size_t count, std::vector<std::string_view>& critics) {
  auto& store = app.profile.store();
  auto read = csv::numbers(store.text("reviews-read"));
  const auto last = [&](const auto* line) { return std::ranges::find(read, line->id) - read.begin(); };  // the newest are in front
  std::ranges::shuffle(lines, stage::chance());
  std::ranges::stable_sort(lines, std::greater(), last);
  count = std::min(lines.size(), count);
  for (auto next = lines.begin(); next != lines.begin() + long(count); ++next) {
    const auto other = std::ranges::find_if(next, lines.end(), [&](const auto* line) { return std::ranges::find(critics, line->icon) == critics.end(); });
    if (other != lines.end()) std::rotate(next, other, other + 1);
    critics.push_back((*next)->icon);
  }
  lines.resize(count);
  for (const auto* line : lines) {
    std::erase(read, line->id);
    read.insert(read.begin(), line->id);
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

}  // namespace

Cause cause(const LogicMsg_pb::DevelopInfo& game) {
  constexpr int good = 60, great = 80, suits = 8, made_for_it = 9;  // score; of ten, how well subject and type go together
  const auto pairs = csv::texts(csv::game_subject(game.subject())->text_type_match);
  const size_t type = size_t(game.type()) - 1;
  const int pair = type < pairs.size() ? std::atoi(std::string(pairs[type]).c_str()) : suits;  // the server may know more types than the client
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
  const int score = game.score(), type = game.type();
  const std::string subject(csv::game_subject(game.subject())->name), name(csv::game_type(type)->name);
  const std::string part = LANG("STUDIO_WORK_NAME_COLOR", int(mostNeeded(type)) + 1);
  std::array<Verdict, 4> all;
  size_t critic = 0;
  std::vector<std::string_view> critics;
  for (const auto& said :
       {lines(score, type, kind, 1, cause(game), &critics), lines(score, type, kind, 1, {}, &critics), lines(score, type, strict, 2, {}, &critics)})
    for (const auto* line : said) all.at(critic++) = {std::string(line->icon), lang::fill(line->doc, {{"subject", subject}, {"type", name}, {"part", part}})};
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

std::vector<const csv::GameFullScore*> lines(int score, int type, Kind who, size_t count, Cause about, std::vector<std::string_view>* critics) {
  std::vector<const csv::GameFullScore*> fitting;
  for (const auto& row : csv::game_full_score) {
    const auto grade = csv::numbers(row.grade);
    const bool fits = grade.size() == 2 && grade[0] <= score && score <= grade[1];
    const int of = std::atoi(std::string(row.type).c_str());
    if (fits && (!type || of == type || of == all_types) && (!who || row.expert_type == who) && row.cause == int(about)) fitting.push_back(&row);
  }
  std::vector<std::string_view> only_these;
  choose(fitting, count, critics ? *critics : only_these);
  return fitting;
}

}  // namespace helper::review
