// Prices and gains that no table holds alone. docs/economy.md tells what they are meant to feel like, and
// `./test csv --gtest_filter='Economy.*'` plays five companies by them: run it after a change here or in a table.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace economy {

// ---- The staff ----

using Attributes = std::array<int, 6>;  // story, art, music, creativity, interaction, technology

struct Person {
  int kind = 0, level = 1, star = 1;
  Attributes learnt{};  // by training and studies
};
Attributes attributes(const Person&);
constexpr int attribute_most = 200;
int64_t salary(const Person&);    // a day
int trainings(int level);         // how many somebody of that level can have had
constexpr int training_gain = 2;  // points for the attribute that is trained
constexpr int energy_hour = 20;   // what everybody gets back; a new company level gives back all

// ---- A game ----

struct Project {
  int subject = 0, type = 0, platform = 1;
  int company_level = 1, studio_style = 31, studio_level = 1;
  std::vector<Person> staff;
  std::optional<Attributes> led{};  // what those bring who lead the six parts of the work; else whoever is best leads each
};
int seconds(const Project&);  // to make it
int energy(const Project&);   // which the staff share
int64_t cost(const Project&);
int score(const Project&);  // 1 to 101

struct Past {                // of the company that makes it
  int games = 0, alike = 0;  // made before; of the last five, those of the same subject and type
  int64_t fans = 0;
};
struct Gains {
  int64_t money = 0;  // of the whole sale
  int exp = 0, data = 0, fame = 0, fans = 0;
  std::array<int, 3> talent{};  // points of the three grades, for research
};
Gains gains(const Project&, int score, const Past&);

int bugs(int technology);                                    // which keeps them away; the staff need time for them
constexpr double debugging(int bugs) { return bugs / 50.; }  // as many times as the work has taken
constexpr int bug_exp = 1;                                   // for each that the player pops, and coins by what the game has cost
constexpr int64_t bugMoney(int64_t cost) { return cost < 1000 ? 5 : cost / 200; }

double buyers(int64_t fans);  // as many times as without any

// Its sale: the money comes in week by week, and a week lasts 150 seconds. Good games catch on, bad ones are forgotten.
int weeks(int company_level);                                      // ten minutes at first, half an hour from level 13 on
std::vector<int64_t> weekly(int64_t money, int weeks, int score);  // adds up to the money
constexpr int boom = 3;                                            // times its cost; a deficit brings back no more than that

// ---- The contest tour: somebody who knows his trade wins a star at once, and trains for the third ----

int heat(const std::vector<Person>& team, int64_t profession, int company_level);  // of a road show, in a city that likes a profession best
constexpr int talents(int company_level) { return 1 + company_level / 5; }         // points that a game's team may set; the celebration names them
int rushed(int score, size_t people, int talent);                                  // of a game made in seven seconds, against what a studio would reach

// ---- Money from elsewhere ----

constexpr int64_t start_money = 50000, welcome_money = 1000;
int64_t cheapestGame(const std::vector<int>& kinds, const std::vector<int>& types);  // of these people and types: who has less needs help
constexpr int loan_games = 5;                                                        // one of the staff pays for so many, and nobody else before he has it back
constexpr int booth_money = 120, booth_seconds = 300;                                // what his booth earns, and how often
constexpr int booth_most = 24 * booth_money;                                         // it holds no more
int bowls(int offer, int company_level);                                             // how often a day diamonds turn into coins

// ---- Who comes by, and what one finds on the company's map ----

constexpr int errand_seconds = 240, errand_waits = 1800, errands_at_once = 3;  // somebody of the staff wants something; the others work on
constexpr int spy_seconds = 3600, spy_stays = 1800;
constexpr int protest_seconds = 5 * 3600;
constexpr int visitorSeconds(int company_level) { return company_level < 10 ? 300 : 600; }  // until the next one comes with an order
constexpr int visitors_at_once = 3;
constexpr int escape_coin = 10;        // what one is worth that lies on the way out of prison
constexpr int order_percent = 120;     // of what a game that he wants would bring elsewhere
constexpr int64_t pigeon_money = 100;  // each time, and so often a day
constexpr int pigeons_a_day = 10;

// ---- Boxes, journeys, the furnace ----

constexpr std::array<int, 5> box_seconds{0, 15 * 60, 3600, 4 * 3600, 8 * 3600};  // to unlock one of each kind, from 1
constexpr int find_seconds = 3600;                                               // a traveller finds something so often
constexpr std::array travel_luck{10, 20, 35};                                    // in a hundred, that it is something rare, for each way to travel
std::vector<double> left(int quality);                                           // of a game that goes into the furnace: the chance of each thing

// ---- Trade with other companies. They buy whatever a player offers, so nothing may be had for less than they pay ----

constexpr int shopper_seconds = 180, a_percent_dearer = 30;              // until somebody buys a third of what is on a shelf
constexpr int games_offered = 6, offer_seconds = 4 * 3600;               // that others have made; no more of them before the time is over
constexpr int resale_percent = 110;                                      // of its usual price, which such a game earns on a counter
constexpr std::array console_chances{0.5, 0.25, 0.125, 0.0625, 0.0625};  // of each quality, when one is built
constexpr int64_t consoleWorth(int type, int grade) { return int64_t(20'000) * type * (grade + 1); }
constexpr int licence_seconds = 600, licence_percent = 120;  // a licence is bought for so much of what the console is worth, and no more

// ---- Hackers. Kinds: coins, fans, the speed of sales ----
constexpr int64_t hackedMoney(int level, double abilities) { return 1200 + 50 * level + int64_t(4 * abilities); }
constexpr int64_t hackedFans(int level, double abilities) { return 2 + level / 2 + int64_t(abilities / 100); }
constexpr int slowed_percent = 20;

}  // namespace economy
