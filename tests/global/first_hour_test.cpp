// The first hour behind the tutorial, played on the real server in the time that fingers take: no level may drag.
// It prints how long each lasts, and what has brought the experience.
#include <fmt/format.h>

#include <map>
#include <set>

#include "app/config/ids.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/mission.h"
#include "app/csv/tables/studio.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/employee.h"
#include "app/global/mission.h"
#include "app/net/commands/box.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/event.h"
#include "app/net/commands/restaurant.h"
#include "app/net/commands/sale.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "app/net/commands/task.h"
#include "global/in_game.h"

using namespace LogicMsg_pb;

namespace {

// Plays by looking at the server's own state through me, not at the client's model. Each attempt
// below looks for something to do, sends the command, lets the time pass that a person would need,
// and returns false if there was nothing to do or the server refused.
struct FirstHour : InGame {
  // Seconds that he needs, from the first look to the last tap.
  static constexpr double celebration = 30, set_up = 30, review = 12, small_thing = 8, choice = 15, fair = 40, bug = 1;
  static constexpr double popped_bugs = 0.4;  // of those that rise, and of those that the client adds for young companies

  void begin() {
    login("ann");
    me = &server.player("ann");
    began = server.now();
  }
  double minutes() const { return double(server.now() - began) / 60; }
  int level() const { return me->info().level(); }
  // The player's exp starts anew with each level, so the rows of the levels below are added: at
  // level 3 with 20 points it is row 1 plus row 2 plus 20. Differences thus stay right across a
  // level-up.
  int64_t experience() const {
    int64_t all = me->info().exp();
    for (int below = 1; below < level(); ++below) all += csv::company_exp(below)->exp;
    return all;
  }
  bool opened(int feature) const { return level() >= csv::system_unlock(feature)->lv; }

  // False: the server has refused it.
  template <GameCmd C, class F = int>
  bool act(const char* what, double seconds, F fill = {}) {
    const int64_t before = experience();
    bool refused = false;
    // The listener writes to a local variable, so it must be removed before this call returns.
    app.net.addListen(C, this, [&](int, std::string_view, int error) { refused = error != 0; });
    if constexpr (Command<C>::bare)
      app.net.send<C>();
    else
      app.net.send<C>(fill);
    // The answer has 0.3 seconds to arrive. Experience that comes within them is credited to this
    // deed, and no answer counts as consent.
    server.play(0.3, 0.1);
    app.net.removeListenByObj(this);
    gained[what] += experience() - before;
    // The rest of his time, so that the whole deed lasts the given seconds; these must be at least
    // 0.3.
    server.play(seconds - 0.3, 0.1);
    return !refused;
  }
  template <GameCmd C>
  bool actOn(const char* what, double seconds, int64_t id) {
    // The id has another integer type in some requests, so it is cast to whatever this request
    // declares.
    return act<C>(what, seconds, [id](auto& request) { request.set_id(static_cast<decltype(request.id())>(id)); });
  }

  // ---- What there is to do ----
  const CompanyInfo& studio() { return me->see<CompanyInfoList>().list(0); }
  const auto& staff() { return me->see<EmployeeInfoList>().list(); }
  const auto& missions() { return me->see<MissionInfoList>().list(); }

  bool collectGame() {
    for (const auto& game : me->see<DevelopInfoList>().list())
      if (game.debug_end_time() <= server.now()) return actOn<DEVELOP_FINISH>("games", review, game.id());
    return false;
  }
  // Orders of visitors are left out, because they are paid with a game in handIn.
  bool claim() {
    for (const auto& mission : missions())
      if (mission.mission_type() != MissionManager::order && mission.status() == MissionManager::claimable)
        return actOn<MISSION_COMPLETE>(mission.mission_type() == MissionManager::daily ? "missions of the day" : "the story", small_thing,
                                       mission.mission_id());
    return false;
  }
  bool wake() {
    // The insertion stands last in the condition, so an errand is noted only once it is due. Being
    // noted, it isn't tried again, even if the server refuses it.
    for (const auto& one : staff())
      if (one.event_id() > 0 && one.event_time() <= server.now() && asked.insert(one.event_time()).second)
        return actOn<EMPLOYEE_EVENT_FINISH>("errands", small_thing, one.id());
    return false;
  }
  // Seats one person per call, in studio 1; a company number of 0 means that he has no seat yet.
  bool seat() {
    for (const auto& one : staff())
      if (!one.company_no())
        return act<COMPANY_SET_POS_MULTI>("seats", choice, [id = one.id()](auto& request) {
          request.set_company_no(1);
          request.set_is_on(true);
          request.add_ids(id);
        });
    return false;
  }
  // What the story asks for now.
  std::vector<const csv::Mission*> wanted(std::string_view what) {
    // Only missions under way whose row in the table names this kind of task; a mission without a
    // row is skipped.
    std::vector<const csv::Mission*> rows;
    for (const auto& mission : missions())
      if (const auto row = csv::mission(mission.mission_id()); row && row->co_type_1 == what && mission.status() == MissionManager::under_way)
        rows.push_back(&*row);
    return rows;
  }
  bool raiseStaff() {
    for (const auto* row : wanted("employee_lv"))
      for (const auto& one : staff())
        if (one.employee_id() == row->co_type_id_1 && me->has(DATA_POINT) >= one.next_exp())
          return actOn<EMPLOYEE_LV_UP>("raising staff", small_thing, one.id());
    return false;
  }
  bool raiseStudio() {
    const auto next = csv::studio(studio().decorate(), studio().lv() + 1);
    // Nothing is sent while the studio is being raised or is busy, or while level or money fall
    // short; the loop below asks the same of each needed item.
    if (studio().is_lv_up() || studio().status() || level() < next->need_lv || me->has(MONEY) < next->up_price) return false;
    for (const auto& [item, count] : csv::pairs(next->up_item, next->up_item_count))
      if (me->has(int(item)) < count) return false;
    return actOn<COMPANY_LV_UP>("raising the studio", choice, 1);
  }
  bool openBox() {
    for (const auto& box : me->see<TimeBoxInfoList>().list()) {
      // A box without a begin time is started first. One that is still running is passed over, so
      // that a later box gets its turn.
      if (!box.begin_time()) return actOn<TIME_BOX_START>("boxes", small_thing, box.type());
      if (box.end_time() <= server.now()) return actOn<TIME_BOX_FINISH>("boxes", small_thing, box.type());
    }
    return false;
  }
  bool train() {
    // Counts attempts, not successes, and only once the feature is open: after three it gives up
    // for good.
    return opened(feature::training) && trained++ < 3 && act<EMPLOYEE_TRAIN>("training", choice, [this](auto& request) {
             request.set_id(staff()[0].id());
             request.set_value(4);
           });
  }

  // ---- Games ----
  static const csv::Game* kindOf(int item) {
    // Returns the address of the table's own row, so two items are of the same kind if their
    // pointers are equal. Null means that no game lists the item.
    for (const auto& row : csv::game)
      if (std::ranges::count(csv::numbers(row.text_item_ids), item)) return &row;
    return nullptr;
  }
  bool knows(int64_t subject) {
    // Only people with a seat count, since others can't work on a game.
    return std::ranges::any_of(staff(), [=](const auto& one) {
      return one.company_no() && std::ranges::count(csv::numbers(csv::employee(EmployeeManager::kindOf(one.employee_id()))->game_subject), subject);
    });
  }
  // Somebody for the game that the story asks for.
  bool hire() {
    // Each mission gets one visit to the fair, and none with four people on the staff. The hiring
    // is sent only if the opening went through, and its list of candidates is read after that.
    for (const auto* row : wanted("develop_match"))
      if (!knows(row->co_type_id_1) && staff().size() < 4 && asked.insert(row->mission_id).second)
        return actOn<SALON_OPEN>("the job fair", fair / 2, 1) && actOn<SALON_HIRE>("the job fair", fair / 2, me->see<SalonItemInfoList>().list(0).id());
    return false;
  }
  // What the story asks for, else a visitor, else something new.
  bool makeGame() {
    if (studio().status() || studio().is_lv_up()) return false;
    // In order of preference, since the first idea that can be made is taken.
    std::vector<std::pair<int64_t, int64_t>> ideas;  // subject and type
    for (const auto* row : wanted("develop_match")) ideas.emplace_back(row->co_type_id_1, row->co_type_id_2);
    for (const auto& order : missions())
      if (const auto* kind = order.mission_type() == MissionManager::order ? kindOf(order.complete_list().list(0).type_id()) : nullptr)
        ideas.emplace_back(kind->subject, kind->type);
    // The first pass adds pairs not made yet, the second all 225, so a game is repeated only when
    // nothing new can be made.
    for (const bool again : {false, true})
      for (int subject = 1; subject <= 15; ++subject)
        for (int type = 1; type <= 15; ++type)
          if (again || !made.contains({subject, type})) ideas.emplace_back(subject, type);
    const auto types = csv::numbers(csv::studio(studio().decorate(), studio().lv())->game_type);
    // Somebody seated must know the subject, and the studio at its present level must allow the
    // type.
    const auto idea = std::ranges::find_if(ideas, [&](const auto& one) { return knows(one.first) && std::ranges::count(types, one.second); });
    made.insert(*idea);
    // The count belongs to one game, so it starts again with each.
    popped = 0;
    return act<DEVELOP_START>("setting up games", set_up, [&](auto& request) {
      request.set_company_no(1);
      request.set_custom_name("Sample");
      request.set_subject(int(idea->first));
      request.set_type(int(idea->second));
      request.set_scope(1);
    });
  }
  bool popBug() {
    constexpr int added = 12;
    for (const auto& game : me->see<DevelopInfoList>().list()) {
      // Runs from 0 to 1 over the making of the game; the max keeps the divisor from being 0.
      const double part = std::min(1., double(server.now() - game.begin_time()) / std::max(1, game.end_time() - game.begin_time()));
      // With 8 bugs and 12 added, halfway through, 0.4 * 0.5 * 20 allows 4 pops so far, and 8 at
      // the end. The count goes up before sending, so a refused pop counts too.
      if (popped < int(popped_bugs * part * (game.bug() + added))) return ++popped && actOn<DEVELOP_BUBBLE_REWARD>("bugs", bug, game.id());
    }
    return false;
  }
  bool handIn() {
    for (const auto& order : missions()) {
      if (order.mission_type() != MissionManager::order) continue;
      const int asks = order.complete_list().list(0).type_id();
      // Any game of the ordered kind will do if its quality is at least that of the item asked
      // for.
      for (const auto& game : me->items().list())
        if (game.score() && kindOf(game.item_id()) == kindOf(asks) && csv::item(game.item_id())->quality >= csv::item(asks)->quality)
          return act<MISSION_NPC_COMPLETE>("visitors", choice, [ids = std::array{int64_t(order.mission_id()), int64_t(0), int64_t(game.id())}](auto& request) {
            for (const auto id : ids) request.add_array(id);
          });
    }
    return false;
  }
  bool sell() {
    if (!opened(feature::selling)) return false;
    const auto& sales = me->see<SaleInfoList>().list();
    // Collecting comes before the count of places below, as a sale holds its place until it is
    // collected.
    if (std::ranges::any_of(sales, [this](const auto& sale) { return !sale.is_collected() && sale.end_time() <= server.now(); }))
      return act<SALE_COLLECT_ALL>("selling", small_thing);
    if (std::ranges::count(sales, 0, &SaleInfo::is_collected) >= me->flags().sale_pos_num()) return false;
    for (const auto& game : me->items().list())
      if (game.score()) return act<SALE_START>("selling", choice, [id = game.id()](auto& request) { request.add_array(id); });
    return false;
  }

  // The first success ends the chain, so the order is his preference: finished games and rewards
  // first, bugs when nothing else is left. seat stands before makeGame, which reckons only with
  // seated people.
  bool anything() {
    return collectGame() || claim() || wake() || seat() || raiseStudio() || hire() || makeGame() || handIn() || raiseStaff() || openBox() || sell() ||
           train() || popBug();
  }

  // Set by begin, which must run before anything else here.
  Player* me = nullptr;
  int64_t began = 0;
  int popped = 0, trained = 0;
  std::set<std::pair<int64_t, int64_t>> made;
  std::set<int64_t> asked;                // errands and missions that he has tried to help with
  std::map<std::string, int64_t> gained;  // experience
};

}  // namespace

TEST_F(FirstHour, NoLevelDrags) {
  begin();
  // Level and the most minutes it may last; levels without an entry are only printed.
  const std::map<int, double> most{{3, 5}, {4, 7}, {5, 7}, {6, 12}};
  double since = 0;
  for (int at = level(); at <= 6 && minutes() < 60;) {
    if (!anything()) server.play(1, 0.1);
    if (level() == at) continue;
    fmt::print("level {} took {:4.1f} minutes:", at, minutes() - since);
    // The exchange empties the tally, so each level prints only what was gained during it.
    for (const auto& [what, exp] : std::exchange(gained, {}))
      if (exp) fmt::print(" {} {}", what, exp);
    fmt::print("\n");
    if (const auto row = most.find(at); row != most.end()) EXPECT_LE(minutes() - since, row->second) << "level " << at;
    // at is the level just left: by the end of level 5 the studio must have been raised to 2.
    if (at == 5) EXPECT_EQ(studio().lv(), 2) << "nothing to raise it with";
    at = level();
    // Taken before the celebration, whose 30 seconds thus count towards the next level.
    since = minutes();
    server.play(celebration, 0.1);
  }
  // Fails if the hour ran out before level 6 was over.
  EXPECT_GE(level(), 7);
}
