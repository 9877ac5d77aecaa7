// What a company starts with, and what it has after a hundred days: staff, studios, games in the making and on sale, a full bag.
#include <algorithm>

#include "app/comm/random_name.h"
#include "app/comm/set_abilities.h"
#include "app/comm/staff_status.h"
#include "app/config/limits.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_culture.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/scope.h"
#include "app/csv/tables/studio.h"
#include "app/csv/tables/studio_open.h"
#include "proto/develop.pb.h"
#include "proto/logic.pb.h"
#include "proto/sale.pb.h"
#include "proto/scope.pb.h"
#include "server/economy.h"
#include "server/games.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tutorial.h"

using namespace LogicMsg_pb;

namespace {

using studio_style::white_walls;
using namespace staff_status;
// Every studio is built with this many places, and seat() must not be asked for more, because it
// reads them by index.
constexpr int seats = 4;

// A moment relative to now: negative seconds lie in the past.
int32_t at(double seconds) { return int32_t(Server::one().now() + int64_t(seconds)); }

// Level, star and friendship are set before refresh, and energy_max is read after it, so the
// newcomer starts with full energy for these values.
EmployeeInfo& hire(Player& me, int kind, int level, int star, int friendship = 0) {
  auto& employee = me.hire(kind);
  employee.set_level(level);
  employee.set_star(star);
  employee.set_like_lv(friendship);
  refresh(employee);
  employee.set_energy(employee.energy_max());
  return employee;
}

// Doesn't look whether the number is taken; callers see to that. The reference stays good when
// more studios are added, since protobuf keeps its messages in place.
CompanyInfo& build(Player& me, int no, int style, int level) {
  auto& studio = *me.of<CompanyInfoList>().add_list();
  studio.set_no(no);
  studio.set_lv(level);
  studio.set_decorate(style);
  // One bit for each style, counted from 1: style 3 gives 1 << 2 = 4, and the white walls are
  // owned besides. A style below 1 would be a negative shift.
  studio.set_decorate_buy(1 << (style - 1) | 1 << (white_walls - 1));
  // 0 means a free seat. The places have to exist beforehand, because seat() overwrites them and
  // doesn't append.
  for (int seat = 0; seat < seats; ++seat) studio.mutable_id_employees()->add_array(0);
  return studio;
}

// The next of those who have no seat yet.
void seat(Player& me, CompanyInfo& studio, int count, int status) {
  auto& staff = *me.employees().mutable_list();
  for (int seat = 0; seat < count; ++seat) {
    const auto next = std::ranges::find(staff, unseated, &EmployeeInfo::status);
    // A taken seat is passed over and the person found stays free for the next one. When nobody is
    // left, the remaining seats stay empty.
    if (next == staff.end() || studio.id_employees().array(seat)) continue;
    // The new status is also what takes this person out of the next search.
    next->set_status(status);
    next->set_company_no(studio.no());
    next->set_is_in_work(status == busy);
    studio.mutable_id_employees()->set_array(seat, next->id());
  }
}

// What the bag calls a game of this type and subject, by its quality.
int gameItem(int type, int subject, int tier) {
  // The row keeps its item ids as a list, one for each tier from 0 up. A tier beyond the list
  // throws, just like a pair that isn't in the table.
  for (const auto& row : csv::game)
    if (row.scope == 1 && row.type == type && row.subject == subject) return int(csv::numbers(row.text_item_ids).at(tier));
  throw std::logic_error("no such game");
}

// A template, since a game in the making and one in the bag are different messages with the same
// setters.
template <class Game>
void describe(Game& game, int type, int subject, int tier, int score) {
  game.set_item_id(gameItem(type, subject, tier));
  game.set_type(type);
  game.set_subject(subject);
  game.set_score(score);
  game.set_custom_name(RandGameName_Client(subject, type));
}

// Begun since seconds ago, done in left seconds. With 1200 and 2400 it began twenty minutes ago,
// ends in forty, and base_seconds is 3600.
void develop(Player& me, CompanyInfo& studio, int type, int subject, double since, double left) {
  auto& game = *me.of<DevelopInfoList>().add_list();
  describe(game, type, subject, 1, 68);
  game.set_id(Server::one().newId());
  game.set_company_no(studio.no());
  game.set_begin_time(at(-since));
  game.set_end_time(at(left));
  // Debugging follows on from development: it begins at the end time and takes 600 seconds.
  game.set_debug_begin_time(game.end_time());
  game.set_debug_end_time(game.end_time() + 600);
  game.set_base_seconds(int32_t(since + left));
  game.set_dev_num(1);
  game.set_dev_cost(3000);
  game.set_bug(12);
  game.set_need_status(0);
  setAbilities(*game.mutable_attrs(), std::array{1.8, 1.4, 1.2, 2.1, 1.6, 1.3});
  studio.set_status(1);
}

// As it lies in the bag.
ItemInfo game(int type, int subject, int score) {
  ItemInfo finished;
  // The score picks the tier by whole division: 24 gives 0, 68 gives 2, 97 gives 3, and only from
  // 100 on is it 4.
  describe(finished, type, subject, score / 25, score);
  finished.set_item_num(1);
  // Looked up by the item id that describe has just set, so it can't come earlier.
  finished.set_quality(int32_t(csv::item(finished.item_id())->quality));
  finished.set_scope(1);
  return finished;
}

// What the tutorial gives step by step, as far as it hasn't yet. The first has his chair; a mission finds one for the second.
void settleIn(Player& me) {
  // Each step looks first at what is there, so it can run for a newborn company and again for an
  // old one without doubling anything.
  if (me.info().name().empty()) me.info().set_name(RandomName_Client());
  for (const int kind : {person::first, 161})
    if (std::ranges::none_of(me.employees().list(), [=](const auto& one) { return one.employee_id() == kind; })) hire(me, kind, 1, 1);
  // Only a company without a studio gets one, with a single seat filled: the first in the list who
  // has none.
  if (me.see<CompanyInfoList>().list().empty()) seat(me, build(me, 1, white_walls, 1), 1, idle);
}

}  // namespace

BORN(company) {
  // A player in the tutorial gets money and staff from there, so nothing is given here.
  if (learning(me)) return;
  me.give(MONEY, economy::start_money);
  settleIn(me);
}

// Those that are always there have the studios that their level allows, and three people for each.
OPEN(company) {
  for (auto* robot : Server::one().robots()) {
    // More than one studio counts as furnished, so a restart doesn't build them again.
    if (robot->see<CompanyInfoList>().list_size() > 1) continue;
    const int level = robot->see<PlayerInfo>().level(), studios = int(csv::company_exp(level)->studio_count);
    // Goes through the table in its own order and skips those already hired. People the robot has
    // count towards the total, and if the table runs out, it makes do with fewer.
    auto kind = csv::employee.begin();
    while (robot->see<EmployeeInfoList>().list_size() < 3 * studios && kind != csv::employee.end()) {
      if (std::ranges::none_of(robot->see<EmployeeInfoList>().list(), [&](const auto& one) { return one.employee_id() == kind->employee_id; }))
        hire(*robot, int(kind->employee_id), level, 1 + level / 15);
      ++kind;
    }
    // Starts at 2 because the first studio is expected to be there already; it is only looked up
    // below. At level 30 these studios are level 1 + 30 / 5 = 7, and newly hired staff have 1 + 30
    // / 15 = 3 stars.
    for (int no = 2; no <= studios; ++no) build(*robot, no, white_walls, 1 + level / 5);
    for (int no = 1; no <= studios; ++no) seat(*robot, robot->studio(no), 3, idle);
  }
}

LIVED(company) {
  settleIn(me);
  int number = 0;
  for (const int kind : {131, 351, 191, 211, 241, 251, 271, 301, 331, 361, 381, 461, 411, 171, 341, 141}) {
    ++number;
    // The remainders spread the values: levels 4 to 17, stars 1 to 4, friendship 0 to 4. The first
    // is level 5 with 2 stars, the fourteenth level 4 with 3.
    hire(me, kind, 4 + number % 14, 1 + number % 4, number % 5);
  }
  // The order of these calls decides who sits where, since each takes the next unseated people in
  // the list. The first studio comes last and only has its free seats filled.
  seat(me, build(me, 2, 1, 3), 4, busy);
  seat(me, build(me, 3, 2, 2), 4, idle);
  seat(me, me.studio(1), 4, idle);
  auto& upgraded = build(me, 4, 3, 4);
  upgraded.set_is_lv_up(1);
  upgraded.set_lv_up_start(at(-600));
  // The timer bears the studio's number, and its end is what the studio shows as its finish.
  upgraded.set_lv_up_finish(int32_t(me.start("studio_done", 1800, upgraded.no())));

  // Goes into studio 2, whose people were seated as busy above.
  develop(me, me.studio(2), 1, 1, 1200, 2400);

  for (int number = 0; number < 9; ++number) {
    // Types run 1, 4, 7, 10, 13 and then from 1 again, subjects 2 to 10, scores from 97 down to
    // 41. No subject comes twice, so each game is a pair of its own and gets one record.
    const ItemInfo finished = game(1 + number * 3 % 15, 2 + number, 97 - number * 7);
    me.add(finished);
    remember(me, finished.type(), finished.subject());
    learnPair(me, finished.type(), finished.subject(), 1 + number % 6);
    auto& best = *me.of<ScoreRecordList>().add_list();
    best.set_id(Server::one().newId());
    best.set_type(finished.type());
    best.set_subject(finished.subject());
    best.set_score(finished.score());
  }

  int row = 0;  // something of everything that has a place in the bag
  // row goes up only for items that pass the first two tests, so it is every seventh of those: the
  // 1st, 8th, 15th. Their amounts are 2 + row % 23, that is 3, 10, 17.
  for (const auto& item : csv::item)
    if (item.tab_type > 1 && item.item_type != item_type::game && ++row % 7 == 1) me.give(int(item.item_id), 2 + row % 23);
  me.give(DATA_POINT, 5000);
  for (auto& scope : *me.of<ScopeInfoList>().mutable_list())
    if (scope.scope_id() <= 4) {
      scope.set_expire_time(0);
      // Sets one bit for each node the table has for this scope: five nodes give (1 << 5) - 1 =
      // 31.
      scope.set_nodes_flag((1 << std::ranges::count(csv::scope, scope.scope_id(), &csv::Scope::scope_id)) - 1);
    }
}

// Everybody works here and knows all there is to know, every platform is open, and on each plot stands a studio that can't be raised.
CROWNED(company) {
  for (const auto& person : csv::employee)
    if (!std::ranges::count(me.employees().list(), person.employee_id, &EmployeeInfo::employee_id)) me.hire(int(person.employee_id));
  for (auto& employee : *me.employees().mutable_list()) {
    employee.set_level(me.info().level());
    employee.set_star(limits::star);
    employee.set_quality(limits::quality);
    employee.set_like_lv(50);
    employee.set_like_exp(0);
    employee.set_cul_times(int32_t(csv::employee_culture.size()));
    // Refreshed once all the values are in, and before the two maxima are read from it.
    refresh(employee);
    employee.set_train_times(employee.train_times_max());
    employee.set_energy(employee.energy_max());
  }
  for (auto& scope : *me.of<ScopeInfoList>().mutable_list()) {
    scope.set_expire_time(0);
    scope.set_nodes_flag((1 << std::ranges::count(csv::scope, scope.scope_id(), &csv::Scope::scope_id)) - 1);
  }
  me.flags().set_company_zone_open(2);
  // The ids of all open styles. The list must not be empty, because its size is a divisor below.
  std::vector<int> styles;
  for (const auto& row : csv::studio)
    if (row.open && row.lv == 1) styles.push_back(int(row.id));
  for (const auto& plot : csv::studio_open) {
    const int no = int(plot.id);
    // Takes it that plots are numbered from 1 without gaps: a list shorter than no lacks this
    // studio. The styles take turns; with four of them, plot 1 gets the second and plot 4 the
    // first.
    auto& studio = me.see<CompanyInfoList>().list_size() < no ? build(me, no, styles.at(size_t(no) % styles.size()), 1) : me.studio(no);
    // An upgrade may still be running. Its timer is stopped, or it would go off later for a studio
    // that is already at the top.
    me.stop("studio_done", no);
    studio.set_is_lv_up(0);
    studio.set_lv(10);
    // Adds to the styles already bought and takes none away.
    for (const int style : styles) studio.set_decorate_buy(studio.decorate_buy() | 1 << (style - 1));
    seat(me, studio, seats, idle);
  }
}

ORDER(game, "[SCORE] [COUNT]  finished games, ready to be sold") {
  const int score = int(order.number(70)), count = int(std::clamp<int64_t>(order.number(1), 1, 50));
  // Types and subjects come round again after fifteen games; the ninth is type 9, subject 2. The
  // limit of 101 keeps the tier at 4 or below.
  for (int i = 0; i < count; ++i) order.me().add(game(1 + i % 15, 1 + i * 2 % 15, std::clamp(score, 1, 101)));
}
