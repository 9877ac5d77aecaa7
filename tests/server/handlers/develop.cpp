// Games in the making: quote, staff, start, bugs, the finished game.
#include "app/net/commands/develop.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "app/comm/abilities.h"
#include "app/comm/console_source.h"
#include "app/comm/set_abilities.h"
#include "app/comm/staff_status.h"
#include "app/config/limits.h"
#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/dev_first.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/employee.h"
#include "app/helper/logic.h"
#include "app/helper/mystring.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "proto/console.pb.h"
#include "server/achieve.h"
#include "server/boxes.h"
#include "server/games.h"
#include "server/ranking.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tables/game_legend.h"
#include "server/tasks.h"
#include "server/tutorial.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace Base_pb;
using namespace LogicMsg_pb;

// Takes a game from its quote to the finished item in the bag. DEVELOP_START does nearly all the
// reckoning at once: score, bugs and times go into a DevelopInfo row, and later requests move its
// times, pay for squashed bugs or erase it. DEVELOP_FINISH turns the row into items, rewards and
// knowledge of the pair, then frees the studio. The "develop" notes carry what the row lacks: a
// boast goes from "dare" to "challenge" to "outcome", which the next start uses up, while "scope"
// and "squashed" are kept by game id.
SERVE_LIST(DEVELOP_LIST)
SERVE_LIST(DEV_MATCH_INFO_LIST)
SERVE_LIST(DEVELOP_TIPS_LIST)
SERVE_LIST(SCORE_RECORD_LIST_GET)

namespace {

// With six pieces a pair is fully known: hints() marks the last parts and learnPair() gives away
// the grade.
constexpr int parts = 6, most_pieces = 6;
constexpr int challenge_every = 5, challenge_level = 3;  // games, and the company level from which on somebody boasts
constexpr int extra_bugs = 15;                           // that the client may show beyond those of the game
using namespace staff_status;

// The row comes back as an iterator that callers also hand to erase(), so nothing may be read
// through it afterwards.
auto project(Player& me, int64_t id) { return me.row<DevelopInfoList>(&DevelopInfo::id, id, "没有这个项目"); }

// ---- What goes with what ----

DevelopMatchInfo& match(Player& me, int type, int subject) {
  // Finds the row of this pair or adds one with nothing known yet, so asking for a quote is enough
  // to create it. The caller gets the stored row itself, and changes to it stay.
  auto& rows = *me.of<DevelopMatchInfoList>().mutable_list();
  for (auto& row : rows)
    if (row.type() == type && row.subject() == subject) return row;
  auto& row = *rows.Add();
  row.set_type(type);
  row.set_subject(subject);
  row.set_last_piece(0);
  row.set_piece(0);
  row.set_subject_hint(0);
  return row;
}

// From 1, the best, to 5.
int grade(int type, int subject) {
  // Types count from 1, the list in the table from 0. at() throws for a type that has no entry
  // there.
  const double fit = std::atof(std::string(csv::texts(csv::game_subject(subject)->text_type_match).at(size_t(type) - 1)).c_str());
  // Each bound belongs to the better grade: 8 and 8.9 give 2, 6.5 gives 3, 4.9 gives 5.
  return fit >= 9 ? 1 : fit >= 8 ? 2 : fit >= 6.5 ? 3 : fit >= 5 ? 4 : 5;
}

// Where talent belongs is found out piece by piece: what counts most, then the next two, then what hardly counts.
Base_pb::Int32Array hints(int type, int pieces) {
  // The marks run from 1 to 4 in this order; a part that stays 0 has not been found out.
  enum { three_plus = 1, two_plus, one_plus, minus };
  auto needs = csv::numbers(csv::game_type(type)->text_match);
  Base_pb::Int32Array marks;
  for (int part = 0; part < parts; ++part) marks.add_array(0);
  // Marks the part and then levels its need to 5 in the local copy, so that the next search finds
  // another one. Needs of 9,3,7,5,8,1 with all six pieces give the marks 1,0,3,0,2,4.
  const auto mark = [&](auto found, int as) {
    marks.set_array(int(found - needs.begin()), as);
    *found = 5;  // neither much nor little
  };
  if (pieces >= 2) mark(std::ranges::max_element(needs), three_plus);
  if (pieces >= 4) mark(std::ranges::max_element(needs), two_plus);
  if (pieces >= most_pieces) {
    mark(std::ranges::max_element(needs), one_plus);
    mark(std::ranges::min_element(needs), minus);
  }
  return marks;
}

// ---- Staff ----

void employ(Player& me, EmployeeInfo& who, int status) {
  who.set_status(status);
  // Follows from the status, so the two can't disagree as long as staff are set to work and
  // released through here.
  who.set_is_in_work(status == busy);
  me.push<EMPLOYEE_CHANGE_NOTIFY>(who);
}

// Who is out just then has also finished.
void release(Player& me, CompanyInfo& studio) {
  studio.set_status(0);
  // A message of its own with just the number and the new status, not the whole studio.
  CompanyInfo status;
  status.set_no(studio.no());
  status.set_status(0);
  me.push<COMPANY_STATUS_NOTIFY>(status);
  for (auto& one : *me.employees().mutable_list())
    if (one.company_no() == studio.no()) employ(me, one, idle);
}

// Percent by which they do everything better. Some only warm up when all around them are animals.
int fervour(const std::vector<EmployeeInfo*>& staff) {
  constexpr int animal = 3;
  double all = talents(staff, TALENT_TYPE_FEVER);
  const auto isAnimal = [](const EmployeeInfo* one) { return csv::employee(EmployeeManager::kindOf(one->employee_id()))->species == animal; };
  // Looks at the others, not at the person himself: one human among animals gets his bonus, while
  // the animals beside him don't, since he is among their others. Somebody working alone gets
  // nothing from this talent.
  for (const EmployeeInfo* who : staff)
    if (staff.size() > 1 && std::ranges::all_of(staff, [&](const EmployeeInfo* one) { return one == who || isAnimal(one); }))
      all += talent(*who, TALENT_TYPE_ANIMAIL_FEVER);
  return int(all);
}

// A game is better when those make it who are good at its type and its subject.
int scoreOf(const economy::Project& project, const std::vector<EmployeeInfo*>& staff) {
  constexpr int perfect = 100;
  // The summed talent is a chance in percent, and a hit returns before the cap at legend below is
  // reached.
  if (stage::random(1, 100) <= talents(staff, TALENT_TYPE_GAME_SCORE100_RATE)) return perfect;
  const double more = talents(staff, TALENT_TYPE_GAME_SCORE) + talents(staff, TALENT_TYPE_GAME_TYPE_ADD_SCORE, project.type) +
                      talents(staff, TALENT_TYPE_GAME_SUBJECT_ADD_SCORE, project.subject);
  // Talents add whole points, fractions dropped, and can't lift the score above legend.
  return std::min(legend, economy::score(project) + int(more));
}

// How good it will be: what its people bring to it, what they are used to, and what somebody's boast has come to.
DevelopInfo work(Player& me, const CompanyInfo& studio, const DevelopStart& plan, economy::Project project, const std::vector<EmployeeInfo*>& staff) {
  DevelopInfo game;
  game.set_fever(fervour(staff));
  game.set_exposure(int(talents(staff, TALENT_TYPE_EXPOSURE)));
  game.set_expect(int(talents(staff, TALENT_TYPE_ADD_EXPECT)));
  auto attributes = led(me, studio, project.platform);
  // Whole numbers, rounded down: 23 with a fever of 10 becomes 25. The console's bonus comes
  // afterwards and isn't multiplied.
  for (int& attribute : attributes) attribute = attribute * (100 + game.fever()) / 100;
  if (const auto* console = consoleOf(me, plan.scope())) {
    const auto bonus = abilities(console->attrs());
    for (size_t part = 0; part < attributes.size(); ++part) attributes[part] += int(bonus[part]);
  }
  // Stored at this point so that it shows staff and console alone, without talent points or the
  // boast.
  setAbilities(*game.mutable_in_charge_attrs(), attributes, 1);
  // Relies on splitOf() having refused more than six entries, since each one indexes a part here.
  for (int part = 0; part < plan.dev_points().array_size(); ++part) attributes[size_t(part)] += talent_gain * plan.dev_points().array(part);

  // The very first game has no bugs of its own. After that the sixth part decides, with its talent
  // points but before any gain from a boast.
  const int bugs = me.flags().game_dev_index() ? economy::bugs(attributes[5]) : 0;
  game.set_bug(std::max(0, int(grown(bugs, talents(staff, TALENT_TYPE_BUG_PER)))));
  auto& notes = me.notes("develop");
  // A boast counts for the studio in which it was made. If another studio starts first, the
  // outcome is erased below without effect.
  if (const auto outcome = noted(notes, "outcome", nlohmann::json()); !outcome.is_null() && outcome["studio"] == studio.no()) {
    game.set_cha_attr_type(outcome["part"]);
    game.set_cha_attr_value(outcome["gain"]);
    game.set_cha_bug(outcome["bug"]);
    // The gain counts twice: a value of 3 adds 6 to the part. Parts are stored from 1, hence the
    // step back.
    attributes[size_t(game.cha_attr_type()) - 1] += 2 * game.cha_attr_value();
    game.set_bug(game.bug() + game.cha_bug());
  }
  if (notes.is_object()) notes.erase("outcome");  // nobody was ever asked

  // Set last, because the score is reckoned from the project and has to see all that was added
  // above.
  project.led = attributes;
  game.set_score(scoreOf(project, staff));
  setAbilities(*game.mutable_attrs(), attributes, 0.04f);  // 25 make 100%
  return game;
}

void payToFinish(Player& me, int64_t end) {
  // The price follows from the time that is left, so this has to run before the caller moves the
  // end. It costs nothing during the tutorial.
  if (!learning(me)) me.take(POINT, helper::logic::getPrice(end, Server::one().now()));
}

}  // namespace

// ---- Before the start ----

SERVE(DEVELOP_COST) {
  auto& studio = me.studio(request.company_no());
  const auto made = quote(me, studio, request.type(), request.subject(), request.scope());
  if (shareWork(me, studio)) me.push<COMPANY_CHANGE_NOTIFY>(studio);
  answer.set_temp_cost(int32_t(made.cost));
  answer.set_temp_second(int32_t(Server::one().lasting(made.seconds)));
  answer.set_energy_cost(made.energy);
  answer.set_record_num(timesMade(me, request.type(), request.subject()));
  auto& known = match(me, request.type(), request.subject());
  *answer.mutable_match() = known;
  *answer.mutable_match()->mutable_attr_hints() = hints(request.type(), known.piece());
  // The answer was copied before this line and still has the old last_piece. After a step from 2
  // to 4 pieces the client sees both numbers once; from the next quote on they are equal.
  known.set_last_piece(known.piece());  // a new piece is shown once
  me.pushAfter<DEV_MATCH_INFO_CHANGE_NOTIFY>(known);
  if (answer.record_num()) return;
  // Reached when the pair has not been made before; prizes() pays the same table row on the first
  // finish.
  if (const auto first = csv::dev_first(request.subject(), request.type()))
    *answer.mutable_first_rewards() = shown({{std::atoll(std::string(first->id).c_str()), std::atoll(std::string(first->count).c_str())}});
}

SERVE(DEVELOP_TIPS_SET) {
  // Type, subject and status, in this order.
  if (request.array_size() < 3) refuse("没有这个提示");
  auto& tip = *me.of<DevelopTipsInfoList>().add_list();
  tip.set_type(request.array(0));
  tip.set_subject(request.array(1));
  tip.set_status(request.array(2));
}

// The studio, then who leads each of the six parts.
SERVE(COMPANY_SET_IN_CHARGE) {
  if (request.array_size() != 1 + parts) refuse("每个岗位都要有安排");
  auto& studio = me.studio(int(request.array(0)));
  auto& leads = *studio.mutable_id_in_charges()->mutable_array();
  leads.Clear();
  for (int part = 1; part <= parts; ++part) {
    const int64_t id = request.array(part);
    // 0 leaves a part without a leader. The same person may lead several parts.
    if (id && !std::ranges::count(studio.id_employees().array(), id)) refuse("他不在这间工作室");
    leads.Add(id);
  }
  answer = studio;
}

// ---- Somebody boasts ----

SERVE(DEVELOP_CHALLENGE_CHECK) {
  const auto& studio = me.studio(request.id());
  auto& notes = me.notes("develop");
  const auto staff = freeStaff(me, studio);
  const int games = me.flags().game_dev_index();
  // Every fifth game: due when the index is 4, 9, 14 and so on.
  const bool due = games % challenge_every == challenge_every - 1 && me.info().level() >= challenge_level;
  // A dare stands in for the count and the level, but not for free staff, and it has no effect
  // during the tutorial.
  answer.set_flag(!staff.empty() && !learning(me) && (noted(notes, "dare", false) || due));
  notes.erase("dare");
  // What is left of an earlier boast must not slip into the game that is about to start.
  notes.erase("outcome");
  if (!answer.flag()) return;
  const EmployeeInfo& who = *stage::oneOf(staff);
  const int part = stage::random(1, parts);
  answer.set_id_employee(who.id());
  answer.set_type(part);
  // Studio and part are kept here, so that DEVELOP_CHALLENGE takes the part from the notes and not
  // from the request.
  notes["challenge"] = {{"studio", studio.no()}, {"part", part}};
}

SERVE(DEVELOP_CHALLENGE) {
  auto& notes = me.notes("develop");
  const auto challenge = noted(notes, "challenge", nlohmann::json());
  answer.set_type(0);
  if (notes.is_object()) notes.erase("challenge");  // nobody may have boasted
  // The challenge is already erased, so quitting uses up the boast and leaves no outcome behind.
  if (request.is_quit()) return;
  if (challenge.is_null() || challenge["studio"] != request.company_no()) refuse("没有人要挑战");
  const int stake = request.data_point();
  if (stake < prices::least_stake || stake > prices::most_stake) refuse("投入的数据点不对");
  me.take(DATA_POINT, stake);
  // The chance in percent is the stake less 10: 60 points win in 50 of 100 cases. The stake is
  // gone either way.
  const bool won = stage::random(1, 100) <= stake - 10;
  answer.set_is_success(won);
  answer.set_type(challenge["part"]);
  answer.set_value(won ? stage::random(2, 5) : 0);
  answer.set_bug(won ? 0 : stage::random(1, 3));
  // Waits for work(), which adds gain or bugs to the next game of this studio.
  notes["outcome"] = {{"studio", request.company_no()}, {"part", answer.type()}, {"gain", answer.value()}, {"bug", answer.bug()}};
}

// ---- The work ----

// Talent points for each part of it, as the studio remembers them.
static std::string splitOf(Player& me, const google::protobuf::RepeatedField<int32_t>& points) {
  // Fewer than six entries are fine: the parts that are left out get nothing.
  if (points.size() > parts) refuse("天赋点不够");
  int spent = 0;
  std::string split;
  for (const int one : points) {
    if (one < 0 || one > 10) refuse("天赋点不够");
    spent += one;
    split += (split.empty() ? "" : ",") + std::to_string(one);
  }
  // The sum is compared with what the player has, not taken from it: the points limit each game
  // anew.
  if (spent > me.flags().dev_point()) refuse("天赋点不够");
  return split;
}

SERVE(DEVELOP_START) {
  auto& studio = me.studio(request.company_no());
  // A request without a number of copies means one.
  const int type = request.type(), subject = request.subject(), copies = request.dev_num() ? request.dev_num() : 1;
  auto made = quote(me, studio, type, subject, request.scope());
  if (studio.status() > 0) refuse("这间工作室正忙着");
  if (copies < 1 || copies > limits::copies) refuse("一次做不了这么多");
  if (copies > 1 && me.info().level() < csv::system_unlock(feature::copies)->lv) refuse("公司等级不够");
  if (!decent(request.custom_name()) || helper::mystring::nameWidth(request.custom_name()) > limits::name) refuse("这个名字不能用");

  // Has to come before work(), which trusts the number of entries.
  const std::string split = splitOf(me, request.dev_points().array());
  const auto staff = freeStaff(me, studio);
  if (staff.empty()) refuse("这里没有人能开工");
  // The staff share the effort evenly: 30 energy for each of 2 copies among 4 people makes 15 for
  // each.
  const double need = double(made.energy) * copies / double(staff.size());
  if (std::ranges::any_of(staff, [&](const EmployeeInfo* one) { return one->energy() < need; })) refuse("员工太累了");
  // The money is paid once, whatever the number of copies; each copy after the first takes an
  // ITEM_GAME_COPY instead.
  me.take({{MONEY, made.cost}, {ITEM_GAME_COPY, copies - 1}});
  // The talent is a percentage for each further copy: with 10, three copies of a 600 second game
  // take 720 seconds. It stays at one second or more.
  made.seconds = std::max(1, int(made.seconds * (100 + talents(staff, TALENT_TYPE_DEV_COST_TIME_PER) * (copies - 1)) / 100));

  DevelopInfo game = work(me, studio, request, made.project, staff);
  const auto now = int32_t(Server::one().now());
  game.set_id(Server::one().newId());
  game.set_company_no(studio.no());
  game.set_type(type);
  game.set_subject(subject);
  game.set_custom_name(request.custom_name());
  // The item depends on the score, so work() has to come first.
  game.set_item_id(gameItem(type, subject, made.project.platform, game.score()));
  game.set_base_seconds(made.seconds);
  game.set_begin_time(now);
  game.set_end_time(now + int32_t(Server::one().lasting(made.seconds)));
  game.set_debug_begin_time(game.end_time());
  // Debugging follows straight on the work. Without bugs it ends as it begins, and the game can be
  // collected at once.
  game.set_debug_end_time(game.end_time() + (game.bug() ? int32_t(Server::one().lasting(made.seconds * economy::debugging(game.bug()))) : 0));
  game.set_dev_num(copies);
  game.set_dev_cost(int32_t(made.cost));
  game.set_energy(made.energy);
  game.set_need_status(0);
  *me.of<DevelopInfoList>().add_list() = game;
  // Kept under the game's id for DEVELOP_FINISH, which needs it for platform and console and then
  // erases it.
  me.notes("develop")["scope"][std::to_string(game.id())] = request.scope();
  // A console of one's own wears by one use for each start, not for each copy.
  for (auto& console : *me.of<ConsoleInfoList>().mutable_list())
    if (console.id() == request.scope() && console.source_type() == console_source::own) console.set_use_times(console.use_times() - 1);

  // Refuses further starts here until release() sets it back to 0.
  studio.set_status(1);
  studio.set_scope_set(request.scope());
  studio.set_dev_point_set(split);
  // The share is rounded up, then the talent takes off its part: 12.5 becomes 13, and 10 with a
  // talent of 3. The check above asked for the full share all the same.
  const int energy = std::max(0, int(std::ceil(need) - talents(staff, TALENT_TYPE_ALL_ADD_ENERGY)));
  for (EmployeeInfo* one : staff) {
    one->set_energy(std::max(0, one->energy() - energy));
    employ(me, *one, busy);
  }
  me.push<COMPANY_CHANGE_NOTIFY>(studio);
  answer = game;
}

// What somebody asks for before it can be finished.
SERVE(DEVELOP_GIVE_NEED) {
  const auto game = project(me, request.id());
  // Once the wish has been met, event 0 is looked up instead; the refusal below depends on the
  // table having no such row.
  const auto wish = csv::employee_random_event(game->need_status() ? 0 : game->need_id());
  if (!wish) refuse("这不是他们要的");
  me.take(int(wish->need_item), wish->item_count);
  game->set_need_status(1);
  answer.set_id(request.id());
}

SERVE(DEVELOP_CANCEL) {
  const auto game = project(me, request.id());
  // From the end of the work on, even while bugs are being fixed, the game can't be cancelled.
  if (game->end_time() <= Server::one().now()) refuse("已经做好了");
  // Frees studio and staff while the row can still be read. What the start has cost is not given
  // back.
  release(me, me.studio(game->company_no()));
  answer.set_id(request.id());
  me.of<DevelopInfoList>().mutable_list()->erase(game);
}

SERVE(DEVELOP_SPEED_UP) {
  const auto game = project(me, request.id());
  const auto now = int32_t(Server::one().now());
  if (game->end_time() <= now) refuse("已经做好了");
  payToFinish(me, game->end_time());
  // Debugging moves forward by the same time and keeps its length. At 100, a game ending at 400
  // with bugs until 460 now ends at 100 and is debugged until 160.
  const int32_t sooner = game->end_time() - now;
  game->set_end_time(now);
  game->set_debug_begin_time(game->debug_begin_time() - sooner);
  game->set_debug_end_time(game->debug_end_time() - sooner);
  answer.set_id(request.id());
}

SERVE(DEVELOP_DEBUG_SPEED_UP) {
  const auto game = project(me, request.id());
  const auto now = int32_t(Server::one().now());
  // Works from the end of the work to the end of debugging; before that, DEVELOP_SPEED_UP is the
  // one to use.
  if (game->end_time() > now || game->debug_end_time() <= now) refuse("现在没有Bug要修");
  payToFinish(me, game->debug_end_time());
  game->set_debug_end_time(now);
  game->set_debug_begin_time(std::min(game->debug_begin_time(), now));
  answer.set_id(request.id());
}

// A bug that the player has squashed himself. There are only so many.
SERVE(DEVELOP_BUBBLE_REWARD) {
  const auto game = project(me, request.id());
  auto& squashed = me.notes("develop")["squashed"];
  const auto key = std::to_string(game->id());
  const int before = noted(squashed, key, 0);
  // A game with 7 bugs pays for 22. Beyond that the answer stays empty instead of being a refusal.
  if (before >= game->bug() + extra_bugs) return;
  squashed[key] = before + 1;
  count(me, "bug_clear");
  answer = reward(me, {{MONEY, economy::bugMoney(game->dev_cost())}, {EXPERIENCE, economy::bug_exp}});
}

// ---- The game ----

void learnPair(Player& me, int type, int subject, int pieces) {
  auto& known = match(me, type, subject);
  // Keeps the old count, so that the next quote can show which pieces are new.
  known.set_last_piece(known.piece());
  known.set_piece(std::min(most_pieces, known.piece() + pieces));
  // The grade stays hidden as 0 until the last piece is there.
  known.set_subject_hint(known.piece() == most_pieces ? grade(type, subject) : 0);
  me.push<DEV_MATCH_INFO_CHANGE_NOTIFY>(known);
}

namespace {

// As it lies in the bag. `money`: what it brings there.
ItemInfo finished(const DevelopInfo& game, int64_t scope, double money) {
  ItemInfo made;
  made.set_item_id(game.item_id());
  made.set_item_num(1);
  made.set_custom_name(game.custom_name());
  made.set_score(game.score());
  made.set_quality(int32_t(csv::item(game.item_id())->quality));
  made.set_type(game.type());
  made.set_subject(game.subject());
  made.set_scope(scope);
  made.set_expect(int32_t(money));
  made.set_exposure(game.exposure());
  made.set_price(game.dev_cost());
  return made;
}

void keepBest(Player& me, const DevelopInfo& game) {
  auto& records = *me.of<ScoreRecordList>().mutable_list();
  auto best = std::ranges::find_if(records, [&](const ScoreRecord& one) { return one.type() == game.type() && one.subject() == game.subject(); });
  if (best == records.end()) {
    auto& added = *records.Add();
    added.set_id(Server::one().newId());
    added.set_type(game.type());
    added.set_subject(game.subject());
    // Adding may have moved the list's end, so the iterator is taken anew.
    best = records.end() - 1;
  }
  // A lower score leaves the record as it is; a new row starts from 0 and takes this one.
  best->set_score(std::max(best->score(), game.score()));
}

Rewards prizes(Player& me, const DevelopInfo& game, const economy::Gains& gains, const std::vector<EmployeeInfo*>& staff) {
  Rewards won;
  // DEVELOP_FINISH calls this before remember(), so that the first game of a pair still counts as
  // the first.
  if (!timesMade(me, game.type(), game.subject()))
    if (const auto first = csv::dev_first(game.subject(), game.type())) won = csv::pairs(std::string(first->id) + "," + std::string(first->count));
  won.emplace_back(EXPERIENCE, gains.exp);
  won.emplace_back(DATA_POINT, gains.data);
  // Relies on the three SCOPE_POINT kinds following one another. Kinds without a gain are left
  // out.
  for (int kind = 0; kind < 3; ++kind)
    if (gains.talent[size_t(kind)]) won.emplace_back(SCOPE_POINT_1 + kind, gains.talent[size_t(kind)]);
  if (gains.talent[0] && !staff.empty())  // the game has taught one of them something
    if (const auto piece = csv::employee(stage::oneOf(staff)->employee_id())->piece_id) won.emplace_back(piece, 1);
  return won;
}

}  // namespace

SERVE(DEVELOP_FINISH) {
  const auto row = project(me, request.id());
  if (row->debug_end_time() > Server::one().now() + 1) refuse("还没有做好");  // clocks differ a little
  // A copy, since the row is erased next and all that follows still needs the game.
  const DevelopInfo game = *row;
  me.of<DevelopInfoList>().mutable_list()->erase(row);
  auto& notes = me.notes("develop");
  const auto key = std::to_string(game.id());
  // A game without a note, such as one from the develop order, counts as made for scope 1.
  const int64_t scope = noted(notes["scope"], key, int64_t(1));
  for (const char* about : {"scope", "squashed"})
    if (notes[about].is_object()) notes[about].erase(key);

  const int platform = platformOf(me, scope);
  auto& studio = me.studio(game.company_no());
  const auto staff = freeStaff(me, studio);
  auto gains = economy::gains({.subject = game.subject(), .type = game.type(), .platform = platform, .company_level = me.info().level()}, game.score(),
                              past(me, game.type(), game.subject()));
  gains.exp = int(grown(gains.exp, talents(staff, TALENT_TYPE_COMPANY_EXP_PER)));
  gains.data = int(grown(gains.data, talents(staff, TALENT_TYPE_EMPL_EXP_PER) + talents(staff, TALENT_TYPE_COMPANY_EMPL_EXP_PER)));
  luckier(me, talents(staff, TALENT_TYPE_BOX_RATE));
  const auto* console = consoleOf(me, scope);
  // All of these are percentages and are added up before they are applied: 10, 5 and 5 turn 1000
  // into 1200.
  const double dearer = talents(staff, TALENT_TYPE_SALE_PER) + game.exposure() + game.expect() + (console ? console->sale_add() + console->sale_add_ex() : 0);
  const ItemInfo made = finished(game, scope, double(gains.money) * (100 + dearer) / 100);
  // At least one item, even if the row has no number of copies. The answer names the last one.
  for (int copy = 0; copy < std::max(1, game.dev_num()); ++copy) answer.set_id_item(me.add(made).id());
  // One piece for any game, two from a score of 60, three from 80.
  learnPair(me, game.type(), game.subject(), 1 + (game.score() >= 60) + (game.score() >= 80));
  keepBest(me, game);
  const Rewards won = prizes(me, game, gains, staff);
  remember(me, game.type(), game.subject());
  release(me, studio);
  me.info().set_fame(me.info().fame() + gains.fame);
  me.info().set_fans(me.info().fans() + gains.fans);
  *answer.mutable_rewards() = reward(me, won);
  count(me, "develop_num");
  if (learning(me)) visitorComes(me);
  count(me, "develop_match", 1, game.subject(), game.type());
  count(me, "dev_scope_score", 1, platform, game.score());
  ranking::made(me, platform, game.score());
  honour(me, game, platform);

  *answer.mutable_dev_info() = game;
  answer.set_exp(gains.exp);
  answer.set_data_point(gains.data);
  // The score alone is not enough: the pair must also have a row among the legends.
  answer.set_is_legend(game.score() >= legend && csv::game_legend(game.subject(), game.type()));
  answer.set_exposure(game.exposure());
}

// ---- For testers ----

ORDER(develop, "SUBJECT TYPE [SCORE]  a finished game waits in the first studio") {
  auto& me = order.me();
  auto& studio = me.studio(1);
  const int subject = int(order.number(1)), type = int(order.number(7)), score = int(order.number(75));
  const auto now = int32_t(Server::one().now());
  auto& game = *me.of<DevelopInfoList>().add_list();
  game.set_id(Server::one().newId());
  game.set_company_no(1);
  game.set_type(type);
  game.set_subject(subject);
  game.set_score(score);
  game.set_custom_name("Sample");
  game.set_item_id(gameItem(type, subject, 1, score));
  // All four times lie a second back, so DEVELOP_FINISH takes the game right away.
  for (auto set : {&DevelopInfo::set_begin_time, &DevelopInfo::set_end_time, &DevelopInfo::set_debug_begin_time, &DevelopInfo::set_debug_end_time})
    (game.*set)(now - 1);
  game.set_need_status(0);
  game.set_dev_num(1);
  setAbilities(*game.mutable_attrs(), std::array{20, 25, 30, 35, 28, 22}, 0.04f);
  // As after a real start; finishing the game sets the studio free again.
  studio.set_status(1);
  me.push<COMPANY_CHANGE_NOTIFY>(studio);
}
// DEVELOP_CHALLENGE_CHECK reads this at its next call and erases it, whether or not somebody
// boasts.
ORDER(dare, "before the next game one of the staff boasts") { order.me().notes("develop")["dare"] = true; }
