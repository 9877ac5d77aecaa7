/*
 * Turns the server's totals for one game into counts of ideas and moments for rushes. budget()
 * splits each total into a steady and a rush part, works out what has risen by a given time, and
 * thins everything but bugs if too many would rise per second. draw() takes single ideas out of
 * such counts, and shown() turns the risen ones back into points at full weight.
 */
#include "app/module/city/ideas.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "app/comm/abilities.h"
#include "stage/loop.h"

namespace ideas {

namespace {

constexpr double one_by_one = 0.8;    // of all; the others come in rushes
constexpr double most_a_second = 10;  // ideas
constexpr double shortest_pause = 4;  // seconds between two rushes
constexpr int most_rushes = 10'000;
constexpr double lead_share = 0.4 * 0.01;
constexpr double points = 10;  // that an idea is worth

Counts countsOf(const LogicMsg_pb::Attributes& attrs) {
  Counts all{};
  std::ranges::copy(abilities(attrs), all.begin());
  return all;
}

// Young companies get a few more to squash.
int moreBugs(int level) {
  if (level <= 8) return stage::random(10, 15);
  if (level <= 12) return stage::random(7, 10);
  return level <= 15 ? stage::random(3, 6) : 0;
}

}  // namespace

// With all at 300 and should at 600, each idea stands for two: 45 risen give 90, times 10 makes
// 900 points. For bugs should stays 0, so their ratio is 1.
double Budget::shown(size_t kind) const { return std::abs(std::ceil(now[kind] * (all[kind] > 0 && should[kind] > 0 ? should[kind] / all[kind] : 1))) * points; }

double Budget::left(const Counts& counts) const { return std::accumulate(counts.begin(), counts.end(), 0.); }

Budget budget(const LogicMsg_pb::DevelopInfo& game, const Circumstances& here) {
  Budget made;
  const double seconds = std::max(1., double(game.end_time()) - game.begin_time());
  const Counts attributes = countsOf(game.attrs()), leads = countsOf(game.in_charge_attrs());
  for (size_t i = 0; i < kinds; ++i) {
    made.all[i] = i == bug ? double(game.bug()) + (here.learning ? 0 : moreBugs(here.company_level)) : attributes[i] * 10;
    made.ordinary[i] = std::ceil(made.all[i] * one_by_one);
    made.rush[i] = made.all[i] - made.ordinary[i];
  }

  // At level 5 with creativity 1000 this is 55 - (250 - 70) / 8 = 32.5 seconds, so a game of 650
  // seconds gets 20 rushes.
  const double pause = std::max(shortest_pause, 55 - (here.creativity / 4 - 14. * here.company_level) / 8);
  const int rushes = std::clamp(int(seconds / pause), 1, most_rushes);
  for (int i = 0; i < rushes; ++i) made.rushes.push_back(stage::random(game.begin_time(), std::max(game.begin_time(), game.end_time())));

  // A time before the beginning, such as 0, gives 0, and one past the end gives 1.
  const double part = std::clamp((double(here.now) - game.begin_time()) / seconds, 0., 1.);
  const auto had = std::ranges::count_if(made.rushes, [&](int64_t at) { return at <= here.now; });
  for (size_t i = 0; i < kinds; ++i) {
    // With all at 100, half the time gone and 5 of 20 rushes over, 40 have risen steadily and 5 in
    // rushes.
    made.now[i] = std::ceil(made.all[i] * one_by_one * part);
    if (i != bug) made.now[i] += std::floor(made.rush[i] * double(had) / rushes);
  }
  for (size_t i = 0; i < bug; ++i)
    if (leads[i] != 0) made.now[i] += 10 * std::max(0.01, std::round(leads[i] * lead_share * 100) / 100);
  // A bug change takes precedence over an attribute change. Types count from 1, kinds from 0.
  if (game.cha_bug() > 0)
    made.now[bug] += game.cha_bug();
  else if (game.cha_attr_value() > 0 && game.cha_attr_type() >= 1 && game.cha_attr_type() <= bug)
    made.now[size_t(game.cha_attr_type()) - 1] += game.cha_attr_value();

  double sum = 0;
  for (size_t i = 0; i < bug; ++i) sum += made.should[i] = made.all[i];
  // A sum of 24000 over 600 seconds is 40 a second, four times the limit, so the counts shrink to
  // a quarter while should keeps the full ones.
  if (const double crowd = sum / seconds / most_a_second; crowd > 1)
    for (size_t i = 0; i < bug; ++i) {
      made.all[i] = std::ceil(made.should[i] / crowd);
      made.now[i] = std::ceil(made.now[i] / crowd);
      made.ordinary[i] /= crowd;
      made.rush[i] /= crowd;
    }
  return made;
}

// Each whole idea is a ticket. With 3 and 2 left, ticket 4 passes the first kind and falls to the
// second. A remainder below one holds no ticket, so it is never drawn.
int draw(Counts& counts) {
  int tickets = 0;
  for (const double count : counts) tickets += std::max(0, int(count));
  if (!tickets) return -1;
  int drawn = stage::random(1, tickets);
  for (size_t kind = 0; kind < kinds; ++kind)
    if ((drawn -= std::max(0, int(counts[kind]))) <= 0) {
      counts[kind] -= 1;
      return int(kind);
    }
  return -1;
}

}  // namespace ideas
