// Missions, visitors' orders and the chairman's story.
#include "app/net/commands/task.h"

#include <algorithm>

#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/mission.h"
#include "app/csv/tables/npc_mission_dialog.h"
#include "app/csv/tables/papa_mission_detail.h"
#include "app/csv/tables/studio.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/employee.h"
#include "app/global/mission.h"
#include "app/helper/logic.h"
#include "app/helper/reward_pairs.h"
#include "app/net/commands/unopened.h"
#include "proto/scope.pb.h"
#include "server/economy.h"
#include "server/games.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tables/npc_mission.h"
#include "server/tables/npc_mission_start.h"
#include "server/tables/papa_mission.h"
#include "server/tasks.h"
#include "server/tutorial.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

namespace {

using enum MissionManager::Status;
// DAY(mission) writes this fee into the player's flags, and MISSION_COMPLETE charges it once the
// free refusals of the day are used up.
constexpr int refusal = 5;     // in diamonds
constexpr int goods_from = 8;  // the company's level

// Takes the mission off his list.
MissionInfo finish(Player& me, int id) {
  const auto found = me.row<MissionInfoList>(&MissionInfo::mission_id, id, "没有这个任务");
  // Copied before the erase, because the iterator and the entry behind it are no longer valid
  // afterwards. Callers read conditions and rewards from this copy.
  const MissionInfo mission = *found;
  me.of<MissionInfoList>().mutable_list()->erase(found);
  return mission;
}

// Adds one condition: the item's id goes in as its type, the wanted number as num, and nothing
// counted yet. MISSION_COMPLETE later takes exactly these pairs from the player, and
// MISSION_NPC_COMPLETE checks handed-in games against them.
void want(MissionInfo& mission, int64_t item, int64_t count) {
  auto& condition = *mission.mutable_complete_list()->add_list();
  condition.set_type_id(int32_t(item));
  condition.set_num(int32_t(count));
  condition.set_current(0);
}

// Something that the company could make today. He pays more than it would bring on a counter.
void wantGame(Player& me, MissionInfo& mission) {
  // He asks for a game of 60 but pays by what one of 75 would earn, scaled by order_percent.
  constexpr int good = 60, very_good = 75;
  std::vector<int> platforms;
  // Scopes with an expiry time are passed over, since the order itself is given no expiry.
  for (const auto& one : me.see<ScopeInfoList>().list())
    if (!one.expire_time()) platforms.push_back(one.scope_id());
  // Both lists must have entries here and in the next line; visitor checks that before it calls
  // this.
  const auto& studio = stage::oneOf(me.see<CompanyInfoList>().list());
  const auto& who = stage::oneOf(me.see<EmployeeInfoList>().list());
  // The subject comes from what one employee's kind can do, the type from what one studio offers
  // at its decoration and level. A studio of level 0 is looked up as level 1. The company's own
  // level goes into the estimate of earnings.
  const economy::Project game{.subject = int(stage::oneOf(csv::numbers(csv::employee(EmployeeManager::kindOf(who.employee_id()))->game_subject))),
                              .type = int(stage::oneOf(csv::numbers(csv::studio(studio.decorate(), std::max(1, studio.lv()))->game_type))),
                              .platform = stage::oneOf(platforms),
                              .company_level = me.info().level()};
  want(mission, gameItem(game.type, game.subject, game.platform, good), 1);
  *mission.mutable_reward_list() = shown({{MONEY, economy::gains(game, very_good, {}).money * economy::order_percent / 100}});
}

// What friends may help with. Once it can be sold elsewhere, he pays no less.
void wantGoods(Player& me, MissionInfo& mission) {
  // The table is asked for levels 1 to 50 only, so a company of level 63 gets the orders of level
  // 50.
  const int level = std::clamp(me.info().level(), 1, 50);
  const auto row = csv::npc_mission(level);
  // Only the first entry of each of the row's three number lists is used.
  const int64_t item = csv::numbers(row->str_items1).at(0), count = csv::numbers(row->items_count1).at(0), pays = csv::numbers(row->rewards_count1).at(0);
  // From the level that unlocks the trading house, the pay is the larger of the table's sum and
  // the list price. With 3 pieces at 100 and 250 in the table he pays 300, below that level 250.
  want(mission, item, count);
  *mission.mutable_reward_list() =
      shown({{MONEY, level < csv::system_unlock(feature::trading_house)->lv ? pays : std::max(pays, count * csv::item(item)->price)}});
}

// Somebody whose words fit what he wants.
int speaker(int visit, bool of_games) {
  // Dialogues of sub_type 1 are for games, all others for goods.
  std::vector<int> all;
  for (const auto& row : csv::npc_mission_dialog)
    if ((row.sub_type == 1) == of_games) all.push_back(int(row.id));
  return all[size_t(visit) % all.size()];
}

// By turns he wants a game and goods, which friends and travellers bring. The first ones know exactly which game.
MissionInfo visitor(Player& me) {
  // The counter lives in the player's notes. It is null before the first visitor, who therefore
  // has number 0; the stored value is always the number of the next one.
  auto& visits = me.notes("missions")["visits"];
  const int visit = visits.is_null() ? 0 : visits.get<int>();
  visits = visit + 1;
  const size_t scripted = csv::npc_mission_start.size();
  // The remainder keeps the index valid for later visits too, though from then on only the
  // dialogue is read from this row, and both other branches replace it.
  const auto& wish = csv::npc_mission_start[size_t(visit) % scripted];
  MissionInfo mission;
  mission.set_mission_id(int32_t(1'000'000 + Server::one().newId()));
  mission.set_mission_type(MissionManager::order);
  mission.set_status(under_way);
  mission.set_dialog_id(int32_t(wish.dialog));
  mission.set_expire_time(-1);
  // Without a studio or an employee wantGame would have nothing to choose from, so such a company
  // is asked for goods at any level.
  const bool makes_games = !me.see<CompanyInfoList>().list().empty() && !me.see<EmployeeInfoList>().list().empty();
  // Suppose 6 scripted rows and a company that makes games. At level 8, visit 3 wants goods, visit
  // 4 follows row 4 and visit 8 goes to wantGame. Odd visits use up their number without showing
  // their row. Below level 8 every visit is about a game.
  if (!makes_games || (visit % 2 && me.info().level() >= goods_from)) {
    mission.set_dialog_id(speaker(visit, false));
    wantGoods(me, mission);
  } else if (size_t(visit) >= scripted) {
    mission.set_dialog_id(speaker(visit, true));
    wantGame(me, mission);
  } else {
    want(mission, csv::numbers(wish.need_id).at(0), csv::numbers(wish.need_count).at(0));
    *mission.mutable_reward_list() = shown({{csv::numbers(wish.rewards_id).at(0), csv::numbers(wish.rewards_count).at(0)}});
  }
  // Done after the branches, so that the talent raises the money of all three sorts of order.
  // Rewards other than money stay as they are.
  for (auto& pay : *mission.mutable_reward_list()->mutable_list())
    if (pay.type_id() == MONEY) pay.set_num(int32_t(grown(pay.num(), talents(me, Base_pb::TALENT_TYPE_NPC_MONEY_PER))));
  return mission;
}

// Any game of that kind, if it is at least as good as the one he names.
bool pleases(const ItemInfo& game, int wanted) {
  // A row lists several item ids for one kind of game, so two different items can be the same
  // kind. Comparing the found rows is what makes them equal.
  const auto kindOf = [](int item) {
    return std::ranges::find_if(csv::game, [=](const auto& row) { return std::ranges::count(csv::numbers(row.text_item_ids), item) > 0; });
  };
  const auto kind = kindOf(wanted);
  // The test against end comes first: two items that no row knows would otherwise both give end
  // and count as the same kind.
  return kind != csv::game.end() && kind == kindOf(game.item_id()) && game.quality() >= csv::item(wanted)->quality;
}

// The running timer is stopped before a new one starts, so a visitor called early doesn't leave a
// second one ticking. The time that start returns goes into the flags, where CLEAN_SYS_MISSION_CD
// reads it to price the rest of the wait.
void nextVisitor(Player& me) {
  me.stop("visit");
  me.flags().set_sys_mission_time(int32_t(me.start("visit", economy::visitorSeconds(me.info().level()))));
}

// Appends a step with all its parts under way and their counters at 0. The handlers look at entry
// 0 only, so the list has to be empty before the call. Each caller runs recount afterwards, to
// bring the counters in line with what the company already has.
void begin(Player& me, const csv::PapaMission& row) {
  auto& step = *me.of<PapaMissionInfoList>().add_list();
  step.set_id(int32_t(row.id));
  step.set_status(under_way);
  // Stays 1 until PAPA_MISSION_TALKED clears it.
  step.set_show_talk(1);
  *step.mutable_reward_list() = shown(csv::pairs(row.str_rewards));
  // Each part gets exactly one condition, read from its own detail row.
  for (const auto id : csv::numbers(row.str_subid)) {
    const auto detail = csv::papa_mission_detail(id);
    auto& sub = *step.add_subs();
    sub.set_id(int32_t(id));
    sub.set_status(under_way);
    *sub.mutable_reward_list() = shown(csv::pairs(detail->str_rewards));
    auto& condition = *sub.mutable_complete_list()->add_list();
    condition.set_type_id(int32_t(detail->co_type_id_1));
    condition.set_num(int32_t(detail->co_num));
    condition.set_current(0);
  }
}

// Counts the orders in the mission list; other missions there take no visitor's place.
int64_t waiting(Player& me) { return std::ranges::count(me.see<MissionInfoList>().list(), MissionManager::order, &MissionInfo::mission_type); }

// What comes after this mission is a deal.
bool leadsToVisitors(int mission) {
  return std::ranges::any_of(csv::mission, [=](const auto& next) { return next.pre_mission == mission && next.co_type_1 == "trade_num"; });
}

}  // namespace

SERVE_LIST(MISSION_GET_LIST)

// Of a visitor: 0 hands him what he wants, 1 sends him away.
SERVE(MISSION_COMPLETE) {
  answer = finish(me, request.id());
  if (answer.mission_type() == MissionManager::order) {
    if (request.value() == 1) {
      // The count is compared before it grows: with 3 free refusals, the fourth of the day is the
      // first that costs something.
      if (me.flags().npc_mission_refuse_times() >= prices::free_refusals) me.take(POINT, me.flags().npc_mission_refuse_fee());
      me.flags().set_npc_mission_refuse_times(me.flags().npc_mission_refuse_times() + 1);
      // The answer is the mission itself, so its reward must be emptied or it would show a gain
      // that was not paid.
      answer.clear_reward_list();
      return;
    }
    for (const auto& wanted : answer.complete_list().list()) me.take(wanted.type_id(), wanted.num());
    count(me, "trade_num");
  } else {
    if (answer.status() != claimable) refuse("任务还没有完成");
    // LIVED and CROWNED write into the same list for missions that a company is to have behind it.
    me.notes("missions")["done"].push_back(answer.mission_id());
  }
  // The reward is paid before recount, so that what it brings is already included when the
  // missions are counted again.
  reward(me, pairsOf(answer.reward_list()));
  recount(me);
  if (!waiting(me) && leadsToVisitors(answer.mission_id())) visitorComes(me);  // or the sofa that it speaks of is empty
}

// The order, 0, and the games that are handed in.
SERVE(MISSION_NPC_COMPLETE) {
  // Place 0 holds the order and the games begin at place 2, so fewer than 3 entries means no game
  // was chosen.
  if (request.array_size() < 3) refuse("请选择游戏");
  answer = finish(me, int(request.array(0)));
  auto& bag = *me.items().mutable_list();
  // Runs on across all conditions. For an order of two games, the entries at places 2 and 3 are
  // taken, one for each.
  int place = 2;
  for (const auto& wanted : answer.complete_list().list())
    for (int i = 0; i < wanted.num(); ++i, ++place) {
      // A place beyond the end of the request becomes end and is refused like an unknown game. As
      // each accepted game leaves the bag at once, the same id given twice isn't found the second
      // time.
      const auto game = place < request.array_size() ? std::ranges::find(bag, request.array(place), &ItemInfo::id) : bag.end();
      if (game == bag.end() || !pleases(*game, wanted.type_id())) refuse("这不是客人要的游戏");
      bag.erase(game);
    }
  reward(me, pairsOf(answer.reward_list()));
  count(me, "trade_num");
  recount(me);
}

static bool crowded(Player& me) { return waiting(me) >= economy::visitors_at_once; }

// The second colleague gets his chair first.
static bool settling(Player& me) {
  // The delay holds only while there are exactly two employees and one of them still has
  // company_no 0.
  const auto& staff = me.see<EmployeeInfoList>().list();
  return staff.size() == 2 && std::ranges::any_of(staff, [](const auto& one) { return one.company_no() == 0; });
}

void visitorComes(Player& me) {
  // The timer is renewed before the checks, so visits go on even when this one is dropped because
  // the sofa is full.
  nextVisitor(me);
  if (crowded(me) || settling(me)) return;
  MissionInfoList come;
  *come.add_list() = visitor(me);
  // The newcomer is built in a list of his own: it is appended to the stored missions, and the
  // same list is pushed, so the client gets only what is new.
  me.of<MissionInfoList>().MergeFrom(come);
  me.push<MISSION_LIST_CHANGE_NOTIFY>(come);
}

// However slowly somebody learns, nobody but the traveller who buys the first game sits there.
WHEN(visit) { learning(me) ? nextVisitor(me) : visitorComes(me); }

SERVE(CLEAN_SYS_MISSION_CD) {
  // Checked before the payment, because visitorComes would drop the visitor without a word when
  // the place is full.
  if (crowded(me)) refuse("代理商已经够多了");
  me.take(POINT, helper::logic::getPrice(me.flags().sys_mission_time(), Server::one().now()));
  visitorComes(me);
}

SERVE_LIST(PAPA_MISSION_LIST)

SERVE(PAPA_MISSION_TALKED) {
  auto& story = me.of<PapaMissionInfoList>();
  if (!story.list_size()) return;
  story.mutable_list(0)->set_show_talk(0);
  me.push<PAPA_MISSION_CHANGE_NOTIFY>(story);
}

// The id of a part, or 0 for the whole, which brings the next step.
SERVE(PAPA_MISSION_COMPLETE) {
  auto& story = me.of<PapaMissionInfoList>();
  if (!story.list_size() || story.list(0).id() != request.id()) refuse("没有这个任务");
  auto& step = *story.mutable_list(0);
  // The whole can be claimed only after its parts: the last part claimed below is what makes the
  // step claimable.
  if (request.value() == 0) {
    if (step.status() != claimable) refuse("任务还没有完成");
    answer = reward(me, csv::pairs(csv::papa_mission(request.id())->str_rewards));
    Base_pb::Int32ID over;
    over.set_id(request.id());
    // Emptied here so that begin finds no old step when next_letter runs. It also ends the use of
    // step, which refers into this list.
    story.clear_list();
    me.push<PAPA_MISSION_REMOVE_NOTIFY>(over);
    // The last argument reaches next_letter as id, so the steps follow one another by consecutive
    // ids.
    me.start("next_letter", 3, request.id() + 1);  // once the player has seen what this one brought
  } else {
    const auto part = std::ranges::find(*step.mutable_subs(), request.value(), &PapaMissionSubInfo::id);
    if (part == step.subs().end() || part->status() != claimable) refuse("任务还没有完成");
    // Marked as claimed before the rewards are given, and a claimed part no longer passes the test
    // above.
    part->set_status(claimed);
    answer = reward(me, csv::pairs(csv::papa_mission_detail(request.value())->str_rewards));
    if (std::ranges::all_of(step.subs(), [](const auto& sub) { return sub.status() == claimed; })) step.set_status(claimable);
  }
  recount(me);
  // After the whole was claimed the list is empty and nothing is sent here; the removal has been
  // announced already and next_letter sends what follows.
  if (story.list_size()) me.push<PAPA_MISSION_CHANGE_NOTIFY>(story);
}

WHEN(next_letter) {
  // No row for this id means that the story is over, and the list simply stays empty.
  if (const auto next = csv::papa_mission(id)) begin(me, *next);
  recount(me);
  me.push<PAPA_MISSION_CHANGE_NOTIFY>(me.of<PapaMissionInfoList>());  // an empty one: the story has been told
}

BORN(mission) {
  begin(me, csv::papa_mission[0]);
  recount(me);
  // Robots get no visit timer, and as visits are renewed only from within a visit, none starts by
  // itself later.
  if (!me.account.starts_with("robot")) nextVisitor(me);
}

// Each game brings fame, and with it what the missions count.
GROWN(mission) { recount(me); }

// The first day began with the company.
DAY(mission) {
  me.flags().set_npc_mission_refuse_times(0);
  me.flags().set_npc_mission_refuse_fee(refusal);
  // The first run finds 0, stores 1 and leaves newDay out; the second finds 1 and calls it.
  const int days = noted(me.notes("missions"), "days", 0);
  me.notes("missions")["days"] = days + 1;
  if (days) newDay(me);
}

LIVED(mission) {
  constexpr int thousand_fans = 16;  // a level: so far the story is told
  // Main-line missions below that level are noted as done, as if the player had claimed each of
  // them.
  for (const auto& row : csv::mission)
    if (row.mission_type == MissionManager::main_line && row.accept_level < thousand_fans) me.notes("missions")["done"].push_back(row.mission_id);
  // Both lists are emptied before begin, since the new step has to be the story's first entry.
  me.of<MissionInfoList>().clear_list();
  me.of<PapaMissionInfoList>().clear_list();
  begin(me, csv::papa_mission[2]);
  recount(me);
  // Counted after begin, so the step is already there when these numbers come in.
  count(me, "develop_num", 180);
  count(me, "trade_num", 20);
  count(me, "sale_num", 5);
  newDay(me);
  // Fills every place directly, without visitorComes: nothing is pushed, the timer is left alone
  // and the checks for room are not needed.
  for (int i = 0; i < economy::visitors_at_once; ++i) *me.of<MissionInfoList>().add_list() = visitor(me);
}

// The whole story is told.
CROWNED(mission) {
  for (const auto& row : csv::mission)
    if (row.mission_type == MissionManager::main_line) me.notes("missions")["done"].push_back(row.mission_id);
  auto& missions = *me.of<MissionInfoList>().mutable_list();
  // Only the main line goes. Visitors' orders and other missions stay in the list.
  missions.erase(std::remove_if(missions.begin(), missions.end(), [](const auto& mission) { return mission.mission_type() == MissionManager::main_line; }),
                 missions.end());
  me.of<PapaMissionInfoList>().clear_list();
}

ORDER(count, "WHAT [TIMES] [ID] [ID]  the missions count it: count sale_num 3") {
  const auto what = order.word();
  // Each call takes the next word, and C++ doesn't fix the order in which arguments are evaluated.
  // Reading times and id into variables first keeps the words in their order, with one read left
  // for the call.
  const int times = int(order.number(1));
  const auto id = order.number();
  count(order.me(), what, times, id, order.number());
}
ORDER(visitor, "somebody walks in with an order") { visitorComes(order.me()); }
