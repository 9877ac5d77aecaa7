/*
 * Works out whether a studio can make a game, what it takes, and what the staff bring to it. A
 * scope is either the number of one of the nine platforms or the id of a console the company has;
 * platformOf turns both into the platform number that tables and formulas use. quote checks and
 * prices a game, shareWork fills the six leading places, and led reads them, so a change of staff
 * calls for shareWork before led. remember writes the notes under "develop" that past and
 * timesMade read back.
 */
#include "server/games.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>

#include "app/comm/abilities.h"
#include "app/comm/can_work.h"
#include "app/comm/console_source.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/scope.h"
#include "app/csv/tables/studio.h"
#include "app/global/employee.h"
#include "proto/console.pb.h"
#include "proto/scope.pb.h"
#include "server/server.h"
#include "server/staff.h"

using namespace Base_pb;
using namespace LogicMsg_pb;

namespace {

constexpr int platforms = 9, of_a_kind = 3, remembered = 5, parts = 6;
constexpr int less_time = 7;  // what a step of research may bring; else more of an attribute

// Type first, then subject: type 3 and subject 12 give "3,12". The notes are kept under these
// keys, so another form would no longer find the old counts.
std::string pair(int type, int subject) { return std::to_string(type) + "," + std::to_string(subject); }

// What the steps researched for a platform do for its games.
struct Research {
  economy::Attributes more{};  // percent, for each attribute
  // A factor to which each step adds its value: one of -0.05 makes it 0.95, two make it 0.9.
  double time = 1;
};
Research research(Player& me, int platform) {
  Research found;
  const int nodes = me.see<ScopeInfoList>().list(platform - 1).nodes_flag();
  for (const auto& row : csv::scope) {
    // Node 1 is the lowest bit: a flag of 5, binary 101, means that nodes 1 and 3 are researched.
    if (row.scope_id != platform || !(nodes >> (row.node - 1) & 1)) continue;
    // Three lists side by side: entry i of each belongs to the same effect. A missing value makes
    // at() throw.
    const auto kinds = csv::numbers(row.add_type), attributes = csv::numbers(row.sub_type);
    const auto values = csv::texts(row.add_value);
    for (size_t i = 0; i < kinds.size(); ++i)
      if (kinds[i] == less_time)
        found.time += std::atof(std::string(values.at(i)).c_str());
      else
        found.more.at(size_t(attributes.at(i)) - 1) += std::atoi(std::string(values.at(i)).c_str());
  }
  return found;
}

// By the server's local time, from midnight until just before six.
bool isNight() {
  const time_t now = Server::one().now();
  return std::localtime(&now)->tm_hour < 6;
}

}  // namespace

int attribute(const EmployeeInfo& one, int part) { return int(abilities(skillsOf(one)).at(size_t(part))); }

// Each 25 points give the next box: 74 takes entry 2, 75 entry 3, and 100 or 101 entry 4, the last
// that is used. A row with fewer entries makes at() throw.
int gameItem(int type, int subject, int platform, int score) {
  for (const auto& row : csv::game)
    if (row.scope == platform && row.type == type && row.subject == subject) return int(csv::numbers(row.text_item_ids).at(size_t(std::min(score / 25, 4))));
  refuse("没有这种游戏");
}

// The pointer leads into the player's own list, so don't keep it while consoles are added or
// removed.
const ConsoleInfo* consoleOf(Player& me, int64_t scope) {
  const auto& rows = me.see<ConsoleInfoList>().list();
  const auto found = std::ranges::find(rows, scope, &ConsoleInfo::id);
  return found == rows.end() ? nullptr : &*found;
}

int platformOf(Player& me, int64_t scope) {
  if (scope >= 1 && scope <= platforms) return int(scope);
  const auto* own = consoleOf(me, scope);
  if (!own) refuse("没有这个平台");
  // A console of type 2 counts as platform 6.
  return own->type() * of_a_kind;
}

// The item is chosen again after the score, since a better score may mean another box. A game
// without a noted scope counts as made for platform 1.
void improve(Player& me, DevelopInfo& game, int points) {
  const auto scope = noted(me.notes("develop")["scope"], std::to_string(game.id()), int64_t(1));
  game.set_score(std::min(legend, game.score() + points));
  game.set_item_id(gameItem(game.type(), game.subject(), platformOf(me, scope), game.score()));
}

int energyOf(Player& me, int64_t scope) {
  const auto* own = consoleOf(me, scope);
  // A console without an energy cost of its own falls back on the formula for its platform.
  return own && own->energy_cost() > 0 ? own->energy_cost() : economy::energy({.platform = platformOf(me, scope)});
}

// In the order of the seats. The pointers lead into the player's list, so a change made through
// them changes the employee himself; seats whose id belongs to nobody drop out.
std::vector<EmployeeInfo*> freeStaff(Player& me, const CompanyInfo& studio) {
  std::vector<EmployeeInfo*> staff;
  for (const int64_t id : studio.id_employees().array())
    for (auto& one : *me.employees().mutable_list())
      if (one.id() == id && canWork(one)) staff.push_back(&one);
  return staff;
}

// All refusals come before the talents are counted, and nothing is taken or stored here: the
// caller gets only the figures.
Quote quote(Player& me, const CompanyInfo& studio, int type, int subject, int64_t scope) {
  const auto row = csv::studio(studio.decorate(), studio.lv());
  if (!row || studio.is_lv_up()) refuse("工作室正在施工");
  const auto types = csv::numbers(row->game_type);
  if (!std::ranges::count(types, type)) refuse("这间工作室还做不了这种游戏");
  // One person seated here who knows the subject is enough, even if he can't work just now.
  const bool known = std::ranges::any_of(studio.id_employees().array(), [&](int64_t id) {
    const auto& rows = me.see<EmployeeInfoList>().list();
    const auto one = std::ranges::find(rows, id, &EmployeeInfo::id);
    return one != rows.end() && std::ranges::count(csv::numbers(csv::employee(EmployeeManager::kindOf(one->employee_id()))->game_subject), subject);
  });
  if (!known) refuse("这里没有人懂这个题材");

  const int platform = platformOf(me, scope);
  economy::Project project{.subject = subject,
                           .type = type,
                           .platform = platform,
                           .company_level = me.info().level(),
                           .studio_style = studio.decorate(),
                           .studio_level = studio.lv()};
  Quote made{project, economy::seconds(project), energyOf(me, scope), economy::cost(project)};
  if (const auto* own = consoleOf(me, scope)) {
    // A console of the company's own making wears out by use, one from another source by time.
    const bool usable = own->source_type() == console_source::own ? own->use_times() > 0 : own->expire_time() > Server::one().now();
    if (!usable) refuse("这台主机不能再用了");
    if (me.info().level() < own->use_lv()) refuse("公司等级不够");
    // 600 seconds with a time_add_ex of 10 become 540. Without a dev_time the formula's time
    // stays.
    if (own->dev_time() > 0) made.seconds = std::max(1, own->dev_time() * (100 - own->time_add_ex()) / 100);
    made.cost = std::max<int64_t>(1, made.cost * (100 + own->dev_cost_add()) / 100);
  } else {
    if (me.of<ScopeInfoList>().list(platform - 1).expire_time()) refuse("这个平台还没有解锁");
    // Researched time counts only on the nine platforms; a console's time comes from its own row.
    // Never less than a second, so that a game always takes some time.
    made.seconds = std::max(1, int(made.seconds * research(me, platform).time));
  }
  const auto team = freeStaff(me, studio);
  // The percentages are added up before they are applied: -10 and, at night, another -5 turn 600
  // seconds into 510.
  const double hurry = talents(team, TALENT_TYPE_DEV_TIME_PER) + (isNight() ? talents(team, TALENT_TYPE_TIME_0_PER) : 0);
  made.seconds = std::max(1, int(made.seconds * (100 + hurry) / 100));
  made.cost = std::max<int64_t>(1, int64_t(double(made.cost) * (100 + talents(team, TALENT_TYPE_DEV_COST_PER)) / 100));
  return made;
}

// Research adds its percentage here for consoles too, by the platform they count as.
economy::Attributes led(Player& me, const CompanyInfo& studio, int platform) {
  const auto staff = freeStaff(me, studio);
  const auto more = research(me, platform).more;
  economy::Attributes all{};
  for (int part = 0; part < parts; ++part) {
    int best = 0, his = 0;
    for (const EmployeeInfo* one : staff) {
      best = std::max(best, attribute(*one, part));
      if (part < studio.id_in_charges().array_size() && one->id() == studio.id_in_charges().array(part)) his = attribute(*one, part);
    }
    // A leader who isn't free counts as none. If the best has 81 and nobody leads, 40 remain, and
    // 10 percent from research make 44; fractions are dropped at each step.
    all[size_t(part)] = (his ? his : best / 2) * (100 + more[size_t(part)]) / 100;  // what nobody leads gets half done
  }
  return all;
}

// Only true means that the places were changed.
bool shareWork(Player& me, CompanyInfo& studio) {
  const auto staff = freeStaff(me, studio);
  const auto leads = [&](int64_t id) { return std::ranges::count(studio.id_in_charges().array(), id); };
  // Shared means that all six places are set, everybody free leads something, and no leader is
  // missing.
  const bool shared = studio.id_in_charges().array_size() == parts && std::ranges::all_of(staff, [&](const EmployeeInfo* one) { return leads(one->id()); }) &&
                      std::ranges::all_of(studio.id_in_charges().array(), [&](int64_t id) { return std::ranges::count(staff, id, &EmployeeInfo::id); });
  if (shared || staff.empty()) return false;
  auto& ids = *studio.mutable_id_in_charges()->mutable_array();
  ids.Clear();
  ids.Resize(parts, 0);
  // Rounded up, so that the places always suffice: four people may take (6 + 3) / 4 = 2 each.
  const int most = (parts + int(staff.size()) - 1) / int(staff.size());
  for (int given = 0; given < parts; ++given) {  // the greatest talent first
    int64_t who = 0;
    // Starting at -1 lets even an attribute of 0 win a place.
    int where = 0, talent = -1;
    for (const EmployeeInfo* one : staff)
      for (int part = 0; part < parts && leads(one->id()) < most; ++part)
        if (!ids[part] && attribute(*one, part) > talent) {
          who = one->id();
          where = part;
          talent = attribute(*one, part);
        }
    // leads counts in this same array, so each place given at once counts towards its owner's
    // limit.
    ids[where] = who;
  }
  return true;
}

// alike runs from 0 to 5, as remember keeps no more than five games.
economy::Past past(Player& me, int type, int subject) {
  const auto& last = me.notes("develop")["last"];
  return {.games = me.flags().game_dev_index(), .alike = int(std::count(last.begin(), last.end(), pair(type, subject))), .fans = me.info().fans()};
}

int timesMade(Player& me, int type, int subject) { return noted(me.notes("develop")["made"], pair(type, subject), 0); }

void remember(Player& me, int type, int subject) {
  auto& notes = me.notes("develop");
  notes["made"][pair(type, subject)] = timesMade(me, type, subject) + 1;
  notes["last"].push_back(pair(type, subject));
  // New games go to the end, so the first entry is the oldest and the one to drop.
  if (notes["last"].size() > remembered) notes["last"].erase(0);
  me.flags().set_game_dev_index(me.flags().game_dev_index() + 1);
}
