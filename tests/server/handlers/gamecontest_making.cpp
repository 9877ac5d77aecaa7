// The contest's game jams: what four people make of a theme in seven seconds.
#include <algorithm>
#include <cstdlib>

#include "app/csv/tables/pass_detail_4.h"
#include "app/helper/mystring.h"
#include "server/economy.h"
#include "server/gamecontest.h"
#include "server/games.h"
#include "server/server.h"

namespace {

constexpr size_t parts = 6;
constexpr int most_points = 10;

// Resizing pads a short list with zeros and cuts a long one, so the stage may index both lists up
// to parts whatever the request held.
std::vector<int64_t> numbers(const std::string& text) {
  std::vector<int64_t> all;
  for (const auto number : helper::mystring::split(text, ",")) all.push_back(std::atoll(std::string(number).c_str()));
  all.resize(parts);
  return all;
}

}  // namespace

STAGE(4) {
  const auto row = csv::pass_detail_4(stage.detail_id);
  const auto leads = numbers(request.str_employees()), points = numbers(request.str_dev_points());
  std::vector<int64_t> team;
  economy::Attributes led{};
  int talent = 0;
  for (size_t part = 0; part < parts; ++part) {
    if (points[part] < 0 || points[part] > most_points) refuse("天赋点不够");
    talent += int(points[part]);
    if (leads[part] == 0) continue;
    // Whoever leads several parts counts once towards the team's size.
    if (!std::ranges::count(team, leads[part])) team.push_back(leads[part]);
    led[part] = attribute(me.employee(leads[part]), int(part));
  }
  if (team.empty() || int64_t(team.size()) > row->pose_num) refuse("请选一到四位员工");
  if (talent > me.flags().dev_point()) refuse("天赋点不够");
  // The best value has to be found before the next loop overwrites led. A part that nobody leads
  // gets half of it: with a best of 81 and 3 talent points that is 40 + 3 * talent_gain, since the
  // halving drops the fraction.
  const int best = *std::ranges::max_element(led);
  for (size_t part = 0; part < parts; ++part) led[part] = (leads[part] ? led[part] : best / 2) + talent_gain * int(points[part]);
  const int in_studio = economy::score({.subject = int(row->game_subject), .type = int(row->game_type), .platform = int(row->scope), .led = led});
  const int score = economy::rushed(in_studio, team.size(), talent);
  play.set_score(score);
  play.set_item_id(gameItem(int(row->game_type), int(row->game_subject), int(row->scope), score));
  // Each threshold reached adds one, so the stage ends with nought to three stars.
  contest::end(me, (score >= row->star1) + (score >= row->star2) + (score >= row->star3));
}
