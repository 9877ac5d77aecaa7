// What a game takes and what it brings, from the tables. docs/economy.md tells what the numbers are meant to feel like.
#pragma once

#include <cstdint>
#include <vector>

namespace economy {

struct Seat {
  int kind = 0, level = 1, star = 1;
};

struct Project {
  int subject = 0, type = 0, platform = 1;
  int company_level = 1, studio_style = 31, studio_level = 1;
  std::vector<Seat> staff;
};

constexpr int energy_hour = 20;                              // what each of the staff gets back

int seconds(const Project&);                                 // to make it
int64_t cost(const Project&);
int energy(const Project&);                                  // of each of the staff
int score(const Project&);                                   // 1 to 101
int64_t income(const Project&, int score);                   // of the whole sale
int exp(const Project&, int score);                          // for the company
int dataPoints(const Project&);
int fame(int score);
int64_t salary(const Seat&);                                 // a day

constexpr int64_t start_money = 50000, welcome_money = 1000;
int64_t cheapestGame(int company_level);                     // who has less can't make any
int64_t loan(int company_level);                             // what one of the staff lends the company then
constexpr int booth_money = 120, booth_seconds = 300;        // what a street booth earns, and how often

int opensAt(int platform);                                   // the company level at which a platform can be made for

}  // namespace economy
