// Plays companies from their first minute, by the rules of economy.h and with the tables as they are: one as it is meant, for half a year, and with
// other habits for a month. `./test csv --gtest_filter='Economy.*'` prints how they fare.
#include "server/economy.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <span>

#include "app/config/config.h"
#include "app/config/ids.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/dev_first.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_exp.h"
#include "app/csv/tables/employee_star.h"
#include "app/csv/tables/game_console_init.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/like_exp.h"
#include "app/csv/tables/mission.h"
#include "app/csv/tables/pass.h"
#include "app/csv/tables/pass_detail_2.h"
#include "app/csv/tables/pass_detail_4.h"
#include "app/csv/tables/sale_pos_unlock.h"
#include "app/csv/tables/scope.h"
#include "app/csv/tables/studio.h"
#include "app/csv/tables/studio_open.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/employee.h"
#include "csv/sidelines.h"
#include "server/tables/point_to_money.h"

namespace {

constexpr int day = 86400, energy_full = 200, seats = 4;
constexpr int by_hand = 30;  // seconds to choose a game, and to read what the critics say

enum Choice { best, any };  // of what to make
// saves keeps the cost of its next games back and buys nothing more once something was too dear;
// spends_all takes whatever its coins allow; buys_nothing refuses each price that pay() is asked
// for.
enum Purse { saves, spends_all, buys_nothing };
struct Habit {
  const char* name;
  int visits, minutes;  // a day, and each time; the first hour is played through, but for one visit a day
  Choice choice = best;
  Purse purse = saves;
  bool pops = true;  // bugs
};
constexpr Habit regular{"six visits", 6, 10};
constexpr Habit others[] = {{"lazy", 1, 5}, {"eager", 12, 20}, {"careless", 6, 10, any, spends_all, false}, {"hoarder", 6, 10, best, buys_nothing}};

struct Game {
  int subject = 0, type = 0, score = 0;
  int64_t profit = 0;  // without what the first of its subject and type brings
  // Score and profit are left out, so counting a Game in made finds those of the same subject and
  // type.
  bool operator==(const Game& other) const { return subject == other.subject && type == other.type; }
};
// think() works out the score once; the money is weighed anew by gain() at each choice, as it
// depends on what has been made lately.
struct Idea {
  economy::Project project;
  int score;
  bool first;  // of its subject and type
};
struct Studio {
  int level = 1;
  // ready is the moment from which it can begin something new. energy is what it had at energy_at;
  // make() adds what has come since.
  double ready = 0, energy = 0, energy_at = 0;
  std::vector<economy::Person> staff;
  // These three run parallel to staff, so seat() has to lengthen them together.
  std::vector<int> pieces, trained, liked;  // of each of them
  economy::Project last;                    // that it has made
  std::vector<Idea> ideas;                  // none after a change, until it has thought again
};

// One company and its clock. play() moves now in steps of 30 s through the visits; at each step
// the company spends, gets help if it is poor, starts games in the studios that are free, and
// rises. candidate() and choose() vary their picks by counting, not by chance. decisions and
// rewards note the moments for longestWait().
struct Company {
  Habit habit;
  double now = 0;
  int level = 1, platforms = 1, games_today = 0, games_yesterday = 0;
  int64_t money = economy::start_money + economy::welcome_money, exp = 0, data = 0, fame = 0, fans = 0, snacks = 0;
  std::array<int64_t, 3> talent{};
  std::vector<Studio> studios{1};
  size_t researched = 0;
  csv::Number sale_places = 5;
  std::set<int> buildings;
  std::set<csv::Number> missions;
  std::vector<Game> made;
  int64_t loan = 0;
  double lent = 0, broke = 0, longest_broke = 0;
  bool wants = false;                      // something that is too dear yet; a thrifty company saves for it
  std::vector<double> decisions, rewards;  // when

  // The list holds pairs of item and count: "10,3" adds 3 to talent[1]. Any item may add to
  // snacks, by the energy in its row, so each one needs a row in csv::item.
  void reward(csv::Text list) {
    for (const auto& [item, count] : csv::pairs(list)) {
      if (item == 1) money += count;
      if (item == 6) exp += count;
      if (item == 7) data += count;
      if (item >= 9 && item <= 11) talent[size_t(item - 9)] += count;
      snacks += csv::item(item)->energy * count;
    }
    rewards.push_back(now);
  }
  // Says whether the price was paid. The first thing too dear sets wants, and from then on a
  // thrifty company gets false for the rest of this spend(), so the order of the calls is the
  // order of importance.
  bool pay(int64_t price) {
    if (habit.purse == buys_nothing || (wants && habit.purse == saves)) return false;
    // Twice the cost of each studio's last game, or 5000 where there was none. If one studio's
    // last game cost 3000 and another has made none, 11000 stay untouched, and a price of 2000
    // needs 13000.
    int64_t keep = 0;  // for the next games
    if (habit.purse == saves)
      for (const Studio& studio : studios) keep += studio.last.type ? 2 * economy::cost(studio.last) : 5000;
    if (money < price + keep) {
      wants = true;
      return false;
    }
    money -= price;
    decisions.push_back(now);
    return true;
  }
  bool payTalent(const std::array<int64_t, 3>& points, int64_t price) {
    // pay() comes last in the condition: missing points must neither cost coins nor set wants, and
    // points go only when the coins are paid.
    if (!std::ranges::equal(talent, points, std::greater_equal()) || !pay(price)) return false;
    for (size_t i = 0; i < points.size(); ++i) talent[i] -= points[i];
    return true;
  }
  void seat(Studio& studio, int kind) {
    studio.staff.push_back({.kind = kind});
    studio.pieces.push_back(0);
    studio.trained.push_back(0);
    studio.liked.push_back(0);
    // A newcomer brings a full share of energy. The ideas go, since subjects and scores depend on
    // who sits there.
    studio.energy += energy_full;
    studio.ideas.clear();
    decisions.push_back(now);
  }

  // What the money goes into, the most important first.
  void spend() {
    wants = false;
    // No row means that there are no more plots. Level and fame are tested before pay(), so the
    // company doesn't save for a plot that it may not have yet. The first plot after zone 1 costs
    // second_zone on top.
    const auto next = csv::studio_open(int(studios.size()) + 1);
    if (next && csv::company_exp(level)->studio_count >= next->id && fame >= next->prestige &&
        pay(csv::studio(31, 1)->up_price + (next->zone > 1 && csv::studio_open(next->id - 1)->zone == 1 ? prices::second_zone : 0)))
      studios.emplace_back();
    for (Studio& studio : studios)
      if (studio.staff.size() < seats)
        if (const int kind = candidate(studio); pay(csv::employee(kind)->engage_count + GameConfig().TALENT_MARKET_PRICE[0].num)) seat(studio, kind);
    research();
    for (Studio& studio : studios) {
      for (size_t i = 0; i < studio.staff.size(); ++i) raise(studio.staff[i], studio.pieces[i]);
      const auto up = csv::studio(31, studio.level + 1);
      if (!up || up->need_lv > level) continue;
      // The items that the table asks for are paid in coins: two at 300 and one at 500 add 1100.
      int64_t price = up->up_price;
      const auto items = csv::numbers(up->up_item), counts = csv::numbers(up->up_item_count);
      for (size_t i = 0; i < items.size(); ++i) price += csv::item(items[i])->price * counts[i];
      if (pay(price)) {
        ++studio.level;
        // Building starts when the running game is done, or at once if the studio is idle.
        studio.ready = std::max(studio.ready, now) + double(up->up_seconds);
        studio.ideas.clear();
      }
    }
    const auto place = csv::sale_pos_unlock(sale_places + 1);
    if (place && place->type == 1 && place->lv <= level && pay(place->count)) ++sale_places;
    for (const int building : {4, 8})  // the others stand there from the start, and all of them grow with the company
      if (const auto row = csv::garden_building(building, 1); row->need_lv <= level && !buildings.contains(building) && pay(row->up_price))
        buildings.insert(building);
    if (level >= csv::system_unlock(feature::bar)->lv)
      for (Studio& studio : studios)
        for (size_t i = 0; i < studio.staff.size(); ++i) give(studio.staff[i], studio.liked[i]);
    // This return skips the rest of the method, so whatever shall happen at lower levels has to
    // stand above it.
    if (level < csv::system_unlock(feature::training)->lv) return;  // nobody is trained yet
    for (Studio& studio : studios)
      for (size_t i = 0; i < studio.staff.size(); ++i)
        if (int& times = studio.trained[i]; times < economy::trainings(studio.staff[i].level) && pay(EmployeeManager::trainingPrice(times)))
          studio.staff[i].learnt[size_t(times++) % 6] += economy::training_gain;
  }
  void give(economy::Person& person, int& liked) {  // as many sweets as the next level of friendship takes
    constexpr int sweets = 22301;
    const auto now = csv::like_exp(liked), next = csv::like_exp(liked + 1);
    const csv::Number needs[] = {now->exp, now->exp1, now->exp2, now->exp3, now->exp4};
    // liked is the row reached; its needs lead to the next row, whose absence means the top. The
    // price multiplies before it divides: a need of 100 with sweets at 50 coins for 10 points
    // costs 500.
    if (!next || !pay(needs[csv::employee(person.kind)->quality / 10] * csv::item(sweets)->price / csv::item(sweets)->like)) return;
    ++liked;
    // The table counts attributes from 1, learnt from 0.
    person.learnt[size_t(csv::numbers(next->type).at(0)) - 1] += int(csv::numbers(next->count).at(0));
  }
  int candidate(const Studio& studio) const {  // better ones come later; of those at a fair, whoever knows most that is new
    std::vector<int> kinds;
    for (const auto& kind : csv::employee)
      if (kind.quality == (level < 8 ? 10 : level < 20 ? 20 : 30)) kinds.push_back(int(kind.employee_id));
    std::set<csv::Number> known;
    for (const auto& person : studio.staff)
      for (const auto subject : csv::numbers(csv::employee(person.kind)->game_subject)) known.insert(subject);
    const auto fresh = [&](int kind) {
      return std::ranges::count_if(csv::numbers(csv::employee(kind)->game_subject), [&](auto subject) { return !known.contains(subject); });
    };
    constexpr size_t at_a_fair = 5;
    // The number of decisions so far chooses where the fair begins: with 12 kinds and 30 decisions
    // it shows the seventh to the eleventh. Among equals the first wins.
    std::rotate(kinds.begin(), kinds.begin() + std::ptrdiff_t(decisions.size() % kinds.size()), kinds.end());
    kinds.resize(std::min(kinds.size(), at_a_fair));
    return *std::ranges::max_element(kinds, {}, fresh);
  }
  void raise(economy::Person& person, int& pieces) {
    const auto quality = csv::employee(person.kind)->quality;
    const auto exp = csv::employee_exp(person.level);
    const int64_t need = quality == 10 ? exp->exp1 : quality == 20 ? exp->exp2 : exp->exp3;
    // Nobody passes the company's own level. This costs data and no coins, so pay() isn't asked; a
    // call gives at most one level and one star.
    if (person.level < level && data >= need) {
      data -= need;
      ++person.level;
      decisions.push_back(now);
    }
    const auto star = csv::employee_star(person.kind, person.star, quality);
    if (person.star < 5 && pieces >= star->piece_count && pay(star->money_count)) {
      pieces -= int(star->piece_count);
      ++person.star;
    }
  }
  void research() {  // the next platform, as soon as the newest is in use
    if (level < csv::system_unlock(feature::platforms)->lv || researched == csv::scope.size()) return;
    if (std::ranges::none_of(studios, [this](const Studio& studio) { return studio.last.platform == platforms; })) return;
    const auto& node = csv::scope[researched];
    if (!payTalent({node.expend1, node.expend2, node.expend3}, node.expend_count)) return;
    // A platform is there once the last row with its scope_id is paid: of three rows with 2
    // followed by one with 3, the third brings platform 2.
    if (++researched == csv::scope.size() || csv::scope[researched].scope_id != node.scope_id) platforms = int(node.scope_id);
  }

  economy::Past past(const economy::Project& project) const {
    const auto last = made.end() - std::min<ptrdiff_t>(5, std::ssize(made));
    return {.games = int(made.size()), .alike = int(std::count(last, made.end(), Game{project.subject, project.type})), .fans = fans};
  }
  int64_t gain(const Idea& idea) const {
    const auto& [project, score, first] = idea;
    // A first of its subject and type gets 1000 on top, as finish() rewards it apart from these
    // gains.
    return economy::gains(project, score, past(project)).money - economy::cost(project) + 1000 * first;
  }
  void think(Studio& studio) const {  // the best that it can make for the three newest platforms
    economy::Project project{.company_level = level, .studio_level = studio.level, .staff = studio.staff};
    std::set<csv::Number> subjects;
    for (const auto& person : studio.staff)
      for (const auto subject : csv::numbers(csv::employee(person.kind)->game_subject)) subjects.insert(subject);
    studio.ideas.clear();
    // With five platforms it tries 3, 4 and 5; with one or two, it starts from 1.
    for (project.platform = std::max(1, platforms - 2); project.platform <= platforms; ++project.platform)
      for (const auto subject : subjects)
        for (const auto type : csv::numbers(csv::studio(31, studio.level)->game_type)) {
          project.subject = int(subject);
          project.type = int(type);
          studio.ideas.push_back({project, economy::score(project), !std::ranges::count(made, Game{project.subject, project.type})});
          // The score is known by now, and make() puts the staff back into the project it gets, so
          // the list needn't carry it.
          studio.ideas.back().project.staff.clear();
        }
    if (habit.choice == any) return;
    std::ranges::sort(studio.ideas, std::greater(), [this](const Idea& idea) { return gain(idea); });
    studio.ideas.resize(std::min<size_t>(studio.ideas.size(), 20));
  }
  economy::Project choose(Studio& studio) const {
    if (made.empty()) return {.subject = 1, .type = 7, .company_level = level};  // the tutorial's
    // A game that is too dear comes last, so it is chosen if there is no other, and make() then
    // turns back for want of money. With any, what is affordable counts the same, and the first in
    // the turned list is taken.
    const auto pays = [this](const Idea& idea) { return economy::cost(idea.project) > money ? INT64_MIN : habit.choice == best ? gain(idea) : 0; };
    // After 3 games, a list of 100 ideas is turned by 23757 % 100, which is 57 places.
    if (habit.choice == any) std::rotate(studio.ideas.begin(), studio.ideas.begin() + std::ssize(made) * 7919 % std::ssize(studio.ideas), studio.ideas.end());
    const auto idea = std::ranges::max_element(studio.ideas, {}, pays);
    // The list lives on after this game, and the next of its kind won't be a first.
    idea->first = false;
    return idea->project;
  }
  void make(Studio& studio) {
    const auto heads = double(studio.staff.size());
    // Energy comes by the hour for each head and stops at 200 a head. This stands before the first
    // return, so that time spent on a game counts as well.
    studio.energy = std::min(energy_full * heads, studio.energy + (now - studio.energy_at) / 3600 * economy::energy_hour * heads);
    studio.energy_at = now;
    if (studio.ready > now || studio.staff.empty()) return;
    if (studio.ideas.empty() || studio.ideas[0].project.company_level != level) think(studio);
    auto project = choose(studio);
    project.staff = studio.staff;
    if (snacks >= energy_full && studio.energy < economy::energy(project)) {
      snacks -= energy_full;
      studio.energy += energy_full;
      decisions.push_back(now);
    }
    if (studio.energy < economy::energy(project) || money < economy::cost(project)) return;
    money -= economy::cost(project);
    studio.energy -= economy::energy(project);
    int technology = 0;
    for (const auto& person : studio.staff) technology = std::max(technology, economy::attributes(person)[5]);
    const int bugs = economy::bugs(technology);
    // A game of 600 s with 0.1 for debugging keeps the studio for 690 s: 660 and the 30 by hand.
    studio.ready = now + economy::seconds(project) * (1 + economy::debugging(bugs)) + by_hand;
    if (habit.pops) {
      exp += bugs * economy::bug_exp;
      money += bugs * economy::bugMoney(economy::cost(project));
    }
    decisions.push_back(now);
    // The gains come at once, though the game isn't ready yet; their reward is dated studio.ready,
    // so that has to be set before.
    finish(studio, project);
  }
  void finish(Studio& studio, const economy::Project& project) {
    const int score = economy::score(project);
    // past() and the count for dev_first have to look at made before this game is in it, or it
    // would count as its own forerunner.
    const auto gains = economy::gains(project, score, past(project));
    money += gains.money;
    exp += gains.exp;
    data += gains.data;
    fame += gains.fame;
    fans += gains.fans;
    for (size_t i = 0; i < talent.size(); ++i) talent[i] += gains.talent[i];
    rewards.push_back(studio.ready);
    studio.last = project;
    const Game game{project.subject, project.type, score, gains.money - economy::cost(project)};
    if (!std::ranges::count(made, game)) {
      const auto first = csv::dev_first(game.subject, game.type);
      reward(fmt::format("{},{}", first->id, first->count));
    }
    made.push_back(game);
    // Each third game brings a piece for the next person in turn: with four of them, games 3, 6, 9
    // and 12 go to 1, 2, 3 and 0.
    if (made.size() % 3 == 0) ++studio.pieces[made.size() / 3 % studio.pieces.size()];
    ++games_today;
    fulfil();
  }
  void fulfil() {  // a game or two does for each main mission; of the daily ones, those that ask for games
    // Missions of type 3 come in the table's order, at most one after each second game; one that
    // asks for a higher level holds up those behind it.
    if (const auto next = std::ranges::find_if(csv::mission, [&](const auto& row) { return row.mission_type == 3 && !missions.contains(row.mission_id); });
        made.size() % 2 == 0 && next != csv::mission.end() && next->accept_level <= level) {
      missions.insert(next->mission_id);
      reward(next->text_rewards);
    }
    // Equal, not at least: games_today rises by one between two calls, so a mission pays once a
    // day, at its exact number.
    for (const auto& row : csv::mission)
      if (row.mission_type == 2 && (row.co_type_1 == "develop_num" || row.co_type_1 == "sale_num") && row.co_num_1 == games_today &&
          row.accept_level <= level && level <= row.accept_level_max)
        reward(row.text_rewards);
  }

  void help() {
    // While there is a loan, the booth pays for whole spans of booth_seconds; what is left over is
    // dropped when lent moves to now. booth_most caps what gathers between visits.
    if (loan && now - lent >= economy::booth_seconds) {
      money += std::min<int64_t>(economy::booth_most, int64_t(now - lent) / economy::booth_seconds * economy::booth_money);
      lent = now;
      if (money > 4 * loan) money -= std::exchange(loan, 0);
    }
    std::vector<int> kinds, types;
    for (const auto& person : studios[0].staff) kinds.push_back(person.kind);
    if (loan && kinds.size() > 1) kinds.pop_back();  // he stands in the street
    for (const auto type : csv::numbers(csv::studio(31, studios[0].level)->game_type)) types.push_back(int(type));
    const auto least = economy::cheapestGame(kinds, types);
    if (money < least && !loan) {
      money += loan = economy::loan_games * least;
      lent = now;
    }
    // The clock for being broke starts over whenever there is enough, so now - broke is how long
    // the present want has lasted.
    if (money >= least) broke = now;
    longest_broke = std::max(longest_broke, now - broke);
  }

  void rise() {
    // The old level's exp goes first, the coins come from the new level's row, and what is left
    // over counts on, so one call can climb several levels.
    while (level < 50 && exp >= csv::company_exp(level)->exp) {
      exp -= csv::company_exp(level)->exp;
      money += csv::company_exp(++level)->money;
      for (Studio& studio : studios) studio.energy = energy_full * double(studio.staff.size());
      rewards.push_back(now);
    }
  }
  std::vector<sidelines::Sideline> besides() const {
    return sidelines::all({.level = level,
                           .visits = habit.visits,
                           .minutes = habit.minutes,
                           .games = double(std::max(games_today, games_yesterday)),
                           .score = made.empty() ? 0 : made.back().score,
                           .fans = fans});
  }
  void lookAround() {  // who comes by, what has become ready, who wants to trade
    double coins = 0;
    // A visit gets its share of the day's coins; if they come to less than nothing, it pays
    // nothing.
    for (const auto& [name, day] : besides()) coins += day.coins / habit.visits;
    money += int64_t(std::max(0., coins));
    rewards.push_back(now);
  }
  void endOfDay() {  // salaries; and, once the workshop is open, a console of one's own
    games_yesterday = std::exchange(games_today, 0);
    // What the coins don't cover is let off, so money stays at zero or more.
    for (const Studio& studio : studios)
      for (const auto& person : studio.staff) money = std::max<int64_t>(0, money - economy::salary(person));
    if (level < csv::system_unlock(feature::consoles)->lv) return;
    for (int type = 3; type >= 1; --type)
      if (const auto console = csv::game_console_init(type);
          console->lv <= level && payTalent({console->count2, console->count3, console->count4}, console->count1))
        return;
  }

  void play(int days, auto&& risen) {
    seat(studios[0], 111);
    for (int visit = 0; visit < days * habit.visits && level < 50; ++visit) {
      // The whole division gives the day, the remainder the visit in it; visits share out the
      // first 16 hours. With six a day, visit 8 starts at 86400 + 2 * 9600 = 105600 s.
      const double start = visit / habit.visits * double(day) + visit % habit.visits * 57600.0 / habit.visits;
      const double end = start + 60 * (visit || habit.visits == 1 ? habit.minutes : 60);
      if (visit && visit % habit.visits == 0) endOfDay();
      broke = now = start;
      if (visit) lookAround();
      for (now = start; now < end && level < 50; now += 30) {
        if (level > 1 && studios[0].staff.size() == 1) seat(studios[0], 161);
        // help() stands before make(), so a loan can pay for a game in the same step, and rise()
        // comes last, to count the exp that the games brought.
        spend();
        help();
        for (Studio& studio : studios) make(studio);
        const int before = level;
        rise();
        if (level > before) risen(before);
      }
    }
  }
};

// The two added moments count the wait before the first and after the last. Sorting is needed
// since finish() dates rewards ahead. Times of 100 and 700 until 600 give waits of 100 and 500.
double longestWait(std::vector<double> times, double until) {
  times.push_back(0);
  times.push_back(until);
  std::ranges::sort(times);
  double longest = 0;
  for (size_t i = 1; i < times.size() && times[i] <= until; ++i) longest = std::max(longest, times[i] - times[i - 1]);
  return longest;
}

// What diamonds can be turned into, a day.
double bowls(int level) {
  double coins = 0;
  for (int offer : {1, 2})
    for (int times = 1; times <= economy::bowls(offer, level); ++times) {
      const auto row = csv::point_to_money(offer, times);
      const auto rates = csv::numbers(row->criti_rates);  // percent, for once to five times the money
      // The mean over the rates: 100 coins with 50 percent for once and 50 for twice make 150.
      for (size_t i = 0; i < rates.size(); ++i) coins += double(row->money * rates[i] * csv::Number(i + 1)) / 100;
    }
  return coins;
}

// The stars that the company's best people win in each road show and game jam that opens at its level.
std::vector<int> starsOnTour(const Company& company) {
  std::vector<economy::Person> staff;
  for (const Studio& studio : company.studios) staff.insert(staff.end(), studio.staff.begin(), studio.staff.end());
  std::ranges::sort(staff, std::greater{}, [](const economy::Person& one) { return economy::heat({one}, 0, 0); });
  const auto best = [&](size_t most) { return std::vector(staff.begin(), staff.begin() + std::ptrdiff_t(std::min(most, staff.size()))); };
  std::vector<int> stars;
  for (const auto& stage : csv::pass) {
    // A group opens with its first stage: id 7 as number 3 of its group looks at row 5. None opens
    // before the contest itself does.
    const auto opens = std::max(csv::system_unlock(feature::contest)->lv, csv::pass(stage.id - stage.pass_group + 1)->player_lv);
    if (opens != company.level) continue;
    if (const auto row = csv::pass_detail_2(stage.detail_id)) {
      const int heat = economy::heat(best(3), row->pro, company.level);
      stars.push_back((heat >= row->heat1) + (heat >= row->heat2) + (heat >= row->heat3));
    }
    if (const auto row = csv::pass_detail_4(stage.detail_id)) {
      const economy::Project game{
          .subject = int(row->game_subject), .type = int(row->game_type), .platform = int(row->scope), .company_level = company.level, .staff = best(4)};
      const int score = economy::rushed(economy::score(game), 4, 0);
      stars.push_back((score >= row->star1) + (score >= row->star2) + (score >= row->star3));
    }
  }
  return stars;
}

}  // namespace

TEST(Economy, LeadsFromLevelOneToFifty) {
  Company company{.habit = regular};
  double since = 0;
  size_t games = 0;
  std::vector<int> stars;
  std::string besides = "level  a day from          coins diamonds\n";
  fmt::print("level   day  hours here  games  score  platform  studios    fans       money  earned here\n");
  // The callback gets the level that was left, while company already has the new one; the gates
  // below are those of the new level, the income that of the old.
  company.play(200, [&](int level) {
    const double hours = (company.now - since) / 3600;
    const std::span here(company.made.begin() + std::ptrdiff_t(games), company.made.end());
    int64_t scores = 0, earned = 0;
    for (const Game& game : here) {
      scores += game.score;
      earned += game.profit;
    }
    if (level <= 10 || level % 5 == 0)
      fmt::print("{:5} {:5.1f} {:11.1f} {:6} {:6} {:9} {:8} {:7} {:11} {:12}\n", level, company.now / day, hours, here.size(),
                 scores / std::max<int64_t>(1, std::ssize(here)), company.platforms, company.studios.size(), company.fans, company.money, earned);
    std::ranges::copy(starsOnTour(company), std::back_inserter(stars));
    EXPECT_LT(hours, 12 * 24) << level;
    for (const auto& gate : csv::system_unlock)
      if (gate.lv == company.level) EXPECT_GE(company.fame, gate.prestige) << gate.name << " opens at level " << gate.lv;
    for (const auto& stage : csv::pass)
      if (stage.player_lv == company.level) EXPECT_GE(company.fame, stage.prestige) << stage.name << " invites at level " << stage.player_lv;
    const auto plot = csv::studio_open(csv::company_exp(company.level)->studio_count);
    EXPECT_GE(company.fame, plot->prestige) << plot->name << " may be built at level " << company.level;
    if (level > 4 && level < 45) EXPECT_TRUE(company.wants) << "nothing left to buy at level " << level;
    const double elsewhere = bowls(level) + regular.visits * economy::booth_most;
    const double games_pay = double(earned) / hours * 24;
    // A level that took no more than 8 hours is too short for a daily rate to mean much.
    if (hours > 8) EXPECT_GT(games_pay, elsewhere) << "something pays better than games at level " << level;
    sidelines::Income all;
    for (const auto& [name, day] : company.besides()) {
      all = all + day;
      if (hours > 8 && name != "boxes") EXPECT_GT(games_pay, 2 * day.coins) << name << " pay too much at level " << level;  // boxes come with good games
      if (level >= 10 && level % 10 == 0) besides += fmt::format("{:5}  {:16} {:9.0f} {:8.0f}\n", level, name, day.coins, day.diamonds);
    }
    if (level >= 10 && level % 10 == 0)
      besides += fmt::format("{:5}  {:16} {:9.0f} {:8.0f}\n", level, "all of it", all.coins, all.diamonds) +
                 fmt::format("{:5}  {:16} {:9.0f}\n", level, "games", games_pay);
    // The first sideline is left out by its place, so this relies on the order in which
    // sidelines::all gives them.
    if (hours > 8) EXPECT_GT(1.2 * games_pay, all.coins - company.besides()[0].day.coins) << "level " << level;
    for (const auto& mission : csv::mission)
      if (mission.co_type_1 == "fans_num" && mission.accept_level + 3 == level) EXPECT_GE(company.fans, mission.co_num_1) << level;
    since = company.now;
    games = company.made.size();
  });
  fmt::print("level 50 after {:.0f} days; the first games scored", company.now / day);
  for (size_t i = 0; i < 5; ++i) {
    fmt::print(" {}", company.made[i].score);
    EXPECT_GT(company.made[i].profit, 0) << i;
  }
  fmt::print("\n");
  fmt::print("{}", besides);
  fmt::print("stars on tour: {} x 1, {} x 2, {} x 3\n", std::ranges::count(stars, 1), std::ranges::count(stars, 2), std::ranges::count(stars, 3));
  EXPECT_EQ(std::ranges::count(stars, 0), 0);
  EXPECT_LT(std::ranges::count(stars, 3), std::ssize(stars) / 2) << "nobody has to be trained for the tour";
  EXPECT_GT(company.made[1].score, company.made[0].score);
  EXPECT_GT(company.now / day, 120);
  EXPECT_LT(company.now / day, 180);
  // In the first hour, a player waits at most 150 s for something to decide and 120 s for
  // something to get.
  EXPECT_LE(longestWait(company.decisions, 3600), 150);
  EXPECT_LE(longestWait(company.rewards, 3600), 120);
  int again = 0;
  for (size_t i = 1; i < 50; ++i) again += company.made[i] == company.made[i - 1];
  EXPECT_LE(again, 8) << "always the same game";
}

TEST(Economy, TakesEverybodySomewhere) {
  int lowest = 50, highest = 1;
  const auto month = [&](const Habit& habit) {
    Company company{.habit = habit};
    company.play(30, [](int) {});
    fmt::print("{:10} level {:2} after a month; {:4} games, {:7} coins, without money for at most {:2.0f} minutes\n", habit.name, company.level,
               company.made.size(), company.money, company.longest_broke / 60);
    lowest = std::min(lowest, company.level);
    highest = std::max(highest, company.level);
    EXPECT_LE(company.longest_broke, 2400) << habit.name;
  };
  month(regular);
  for (const Habit& habit : others) month(habit);
  EXPECT_LE(highest, 3 * lowest);
}
