// Leagues of companies. The world keeps them, each under its id; the robots have one.
#include "server/commerce.h"

#include <algorithm>

#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/config/prices.h"
#include "app/helper/mystring.h"
#include "proto/logic.pb.h"
#include "server/others.h"
#include "server/serve.h"
#include "server/tables/league.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace leagues {

// For handlers that need a league: refuse doesn't return, so the callers needn't check the result.
LeagueInfo& ours(Player& me) {
  if (!me.info().league_id()) refuse("你还没有加入商会");
  return of<LeagueInfo>(me.info().league_id());
}

void log(int64_t league, const std::string& text) {
  constexpr int log_rows = 50;
  auto& list = *of<LeagueLogList>(league).mutable_list();
  auto& row = *list.Add();
  row.set_league_id(league);
  row.set_log_id(Server::one().newId());
  row.set_msg(text);
  row.set_log_time(int32_t(Server::one().now()));
  // The new row is at the end, so the oldest goes: the 51st entry pushes out the first.
  if (list.size() > log_rows) list.DeleteSubrange(0, 1);
}

// Looks a position up by its pos_id, which stays the same for as long as it exists. Its pos_index
// is the rank, which reorder may change; 1 is the highest.
LeaguePositionInfo& placeOf(const LeagueInfo& league, int pos) {
  auto& ladder = *of<LeaguePositionInfoList>(league.league_id()).mutable_list();
  const auto found = std::ranges::find(ladder, pos, &LeaguePositionInfo::pos_id);
  if (found == ladder.end()) refuse("没有这个职位");
  return *found;
}

// A position is written down twice, in the member's row and in the player's own info, and both
// have to agree. For the chairman the league's head fields follow too. The former chairman isn't
// moved: the caller has to see to him.
void seat(LeagueInfo& league, LeagueMemberInfo& member, int pos) {
  member.set_pos(pos);
  member.set_pos_index(placeOf(league, pos).pos_index());
  auto& player = *Server::one().playerById(member.account_id());
  player.info().set_league_pos(pos);
  if (pos != LEAGUE_POS_HZ) return;
  league.set_account_id(player.id());
  league.set_head_name(player.info().name());
  league.set_head_hero_id(player.info().hero_id());
}

// Points into the stored list, so it is good only until that member is removed; null if the
// account isn't among them.
LeagueMemberInfo* memberOf(int64_t league, int64_t account) {
  for (auto& member : *of<LeagueMemberList>(league).mutable_list())
    if (member.member().account_id() == account) return member.mutable_member();
  return nullptr;
}

// The player has to be a member of this league, because the row found is erased without asking.
// The count is taken from the list afterwards, so it can't drift away from it.
void leave(Player& who, LeagueInfo& league) {
  auto& members = *of<LeagueMemberList>(league.league_id()).mutable_list();
  members.erase(std::ranges::find(members, who.id(), [](const LeagueMember& member) { return member.member().account_id(); }));
  league.set_member_count(members.size());
  who.info().set_league_id(0);
  who.info().set_league_name("");
  who.info().set_league_pos(LEAGUE_POS_NULL);
  tellAll(league);
}

}  // namespace leagues

using namespace leagues;

namespace {

constexpr int apply_again = 600;

// A copy, so changes to it count only when they are written back to the world's notes. Before the
// first league is founded the note is null, which gives an empty list.
std::vector<int64_t> allLeagues() {
  const auto& ids = Server::one().world().notes("leagues");
  return ids.is_null() ? std::vector<int64_t>() : ids.get<std::vector<int64_t>>();
}

// Writes the membership to the member list, the player's info and the league's count. It checks
// neither room nor an earlier league; that is up to the callers. The position has to be on the
// ladder already, or placeOf refuses.
void join(Player& me, LeagueInfo& league, LeaguePosTypes pos) {
  auto& members = of<LeagueMemberList>(league.league_id());
  auto& member = *members.add_list()->mutable_member();
  member.set_account_id(me.id());
  member.set_league_id(league.league_id());
  member.set_pos(pos);
  member.set_pos_index(placeOf(league, pos).pos_index());
  member.set_join_time(int32_t(Server::one().now()));
  me.info().set_league_id(league.league_id());
  me.info().set_league_name(league.name());
  me.info().set_league_pos(pos);
  league.set_member_count(members.list_size());
  log(league.league_id(), LANG("SERVER_JOINED", {{"name", me.info().name()}}));
}

// Works on a copy, so the companies' present data goes into the answer without being stored in the
// league.
LeagueMemberList membersOf(int64_t league) {
  LeagueMemberList members = of<LeagueMemberList>(league);
  for (auto& member : *members.mutable_list())
    if (auto* player = Server::one().playerById(member.member().account_id())) *member.mutable_info() = seen(*player);
  return members;
}

// The player's league, if his position grants this.
LeagueInfo& allowed(Player& me, int32_t (LeaguePositionInfo::*right)() const) {
  auto& league = ours(me);
  // The right is handed over as a pointer to its getter, such as &LeaguePositionInfo::add_member,
  // and is read from the position that the player holds now.
  if (!(placeOf(league, me.info().league_pos()).*right)()) refuse("你的职位没有这个权限");
  return league;
}

// A member who stands below the player.
LeagueMemberInfo& above(Player& me, LeagueInfo& league, int64_t id) {
  for (auto& member : *of<LeagueMemberList>(league.league_id()).mutable_list())
    if (member.member().account_id() == id) {
      // A smaller index is a higher rank, and equals are refused as well: with rank 2 one can act
      // on a member of rank 3, but not on another of rank 2 or on oneself.
      if (placeOf(league, me.info().league_pos()).pos_index() >= member.member().pos_index()) refuse("你的职位没有这个权限");
      return *member.mutable_member();
    }
  refuse("没有这个成员");
}

// A position that stands below the player's own, in a league where he may manage them.
LeaguePositionInfo& managed(Player& me, int pos) {
  auto& league = allowed(me, &LeaguePositionInfo::manage_position);
  auto& position = placeOf(league, pos);
  // The same rule as for members: one's own position and those above it are out of reach.
  if (position.pos_index() <= placeOf(league, me.info().league_pos()).pos_index()) refuse("你的职位没有这个权限");
  return position;
}
// One that the league has added itself: the others stay where they are.
LeaguePositionInfo& added(Player& me, int pos) {
  // The positions up to this one are those that every league gets when it is founded;
  // LEAGUE_ADD_POS hands out higher ids.
  if (pos <= LEAGUE_POS_HY) refuse("这个职位不能动");
  return managed(me, pos);
}

// Numbers the ladder without gaps, lets the members stand where their positions do, and tells them.
const LeaguePositionInfoList& reorder(Player& me) {
  const auto& league = ours(me);
  auto& positions = of<LeaguePositionInfoList>(league.league_id());
  auto& ladder = *positions.mutable_list();
  std::sort(ladder.begin(), ladder.end(), [](const auto& one, const auto& other) { return one.pos_index() < other.pos_index(); });
  // After a deletion the indexes 1, 2, 4 become 1, 2, 3. This relies on the sorting just before.
  for (int i = 0; i < ladder.size(); ++i) ladder[i].set_pos_index(i + 1);
  // Members carry a copy of their position's rank, which is brought up to date here. Each position
  // that is held must still be on the ladder, or placeOf refuses.
  for (auto& member : *of<LeagueMemberList>(league.league_id()).mutable_list())
    member.mutable_member()->set_pos_index(placeOf(league, member.member().pos()).pos_index());
  tell<LEAGUE_POS_LIST_NOTIFY>(league.league_id(), positions, &me);
  return positions;
}

// Name, level, fans and fame are those at the time of applying; they don't follow the player
// later.
void write(LeagueApply& apply, Player& who, int64_t league) {
  apply.set_league_id(league);
  apply.set_account_id(who.id());
  apply.set_apply_time(int32_t(Server::one().now()));
  apply.set_name(who.info().name());
  apply.set_level(who.info().level());
  apply.set_fans(who.info().fans());
  apply.set_fame(who.info().fame());
}

// The robots' league takes everybody.
void knock(Player& me, int64_t id) {
  auto& league = of<LeagueInfo>(id);
  // A full league is passed over in silence, which suits LEAGUE_APPLY_MORE; LEAGUE_APPLY asks
  // beforehand, to be able to refuse.
  if (league.member_count() >= league.member_max()) return;
  auto* head = Server::one().playerById(league.account_id());
  // A robots' league is known by its chairman's account, so it depends on who leads it now.
  if (head && head->account.starts_with("robot")) {
    join(me, league, LEAGUE_POS_HY);
    tellAll(league);
  } else if (auto& applies = of<LeagueApplyList>(id); !std::ranges::count(applies.list(), me.id(), &LeagueApply::account_id)) {
    // Reached only if the player has no application there yet, so knocking twice leaves one row.
    write(*applies.add_list(), me, id);
  }
}

LeagueSimpleInfo inShort(const LeagueInfo& league) {
  LeagueSimpleInfo row;
  row.set_league_id(league.league_id());
  row.set_name(league.name());
  row.set_level(league.level());
  row.set_head_name(league.head_name());
  row.set_member_count(league.member_count());
  row.set_member_max(league.member_max());
  row.set_purpose(league.purpose());
  return row;
}

LeagueInfo& found(Player& me, const std::string& name, const std::string& purpose) {
  const auto id = Server::one().newId();
  auto& ids = Server::one().world().notes("leagues");
  // This makes the league known: lists, searches and the check for names go through these ids.
  ids.push_back(id);
  auto& league = of<LeagueInfo>(id);
  league.set_league_id(id);
  league.set_name(name);
  league.set_purpose(purpose);
  league.set_level(1);
  league.set_creater_id(me.id());
  league.set_create_time(int32_t(Server::one().now()));
  league.set_account_id(me.id());
  league.set_head_name(me.info().name());
  league.set_head_hero_id(me.info().hero_id());
  league.set_member_max(int32_t(csv::league[0].member_max));
  league.set_need_rate(60);
  for (int pos = LEAGUE_POS_HZ; pos <= LEAGUE_POS_HY; ++pos) {
    constexpr const char* names[] = {"会长", "副会长", "成员"};
    auto& position = *of<LeaguePositionInfoList>(id).add_list();
    position.set_league_id(id);
    position.set_pos_id(pos);
    // At the start rank and id are equal; they part once the ladder is changed.
    position.set_pos_index(pos);
    position.set_pos_name(wording(names[pos - 1]));
    // The first two positions get these rights, ordinary members don't. Managing positions is left
    // to the chairman alone.
    const int may = pos < LEAGUE_POS_HY;
    position.set_upgrade_league(may);
    position.set_impeach_chairman(1);
    position.set_modify_purpose(may);
    position.set_manage_position(pos == LEAGUE_POS_HZ);
    position.set_add_member(may);
    position.set_remove_member(may);
    position.set_promotion(may);
    position.set_demotion(may);
  }
  // Comes last, because join looks the chairman's position up on the ladder built above.
  join(me, league, LEAGUE_POS_HZ);
  return league;
}

}  // namespace

// Whoever is in no league gets empty answers.
SERVE(LEAGUE_GET_INFO) {
  if (me.info().league_id()) answer = ours(me);
}
SERVE(LEAGUE_GET_MEMBER_LIST) {
  if (!me.info().league_id()) return;
  answer = membersOf(me.info().league_id());
}
SERVE(LEAGUE_POS_LIST) { answer = of<LeaguePositionInfoList>(ours(me).league_id()); }
SERVE(LEAGUE_LOG_LIST) { answer = of<LeagueLogList>(ours(me).league_id()); }

SERVE(LEAGUE_GET_LIST) {
  const auto ids = allLeagues();
  answer.set_total_num(int32_t(ids.size()));
  // A negative start would turn into a huge number as size_t, hence the max. Starting at 20 with a
  // count of 10 gives leagues 20 to 29, or fewer at the end; total_num counts them all, whatever
  // the page.
  for (size_t i = size_t(std::max(0, request.begin())); i < ids.size() && answer.list_size() < request.count(); ++i) {
    *answer.add_list() = inShort(of<LeagueInfo>(ids[i]));
  }
}

SERVE(LEAGUE_CREATE) {
  if (me.info().league_id()) refuse("你已经有商会了");
  if (request.name().empty()) refuse("请给商会起个名字");
  // Looked up before the money is taken, so a name in use costs nothing.
  for (const auto id : allLeagues())
    if (of<LeagueInfo>(id).name() == request.name()) refuse("这个名字已经有了");
  me.take(MONEY, prices::found_league);
  answer = found(me, request.name(), request.purpose());
}

SERVE(LEAGUE_MODIFY_PURPOSE) {
  auto& league = allowed(me, &LeaguePositionInfo::modify_purpose);
  league.set_purpose(request.key());
  tellAll(league, &me);
  answer = league;
}

SERVE(LEAGUE_APPLY) {
  if (me.info().league_id()) refuse("你已经有商会了");
  if (!std::ranges::count(allLeagues(), request.id())) refuse("没有这个商会");
  if (of<LeagueInfo>(request.id()).member_count() >= of<LeagueInfo>(request.id()).member_max()) refuse("商会已经满员");
  knock(me, request.id());
  answer = request;
}

// A code dissolves the league, and only its chairman has one.
SERVE(LEAGUE_GET_CODE) {
  if (ours(me).account_id() != me.id()) refuse("你的职位没有这个权限");
  std::string code;
  // Put together as text, so zeros in front are kept.
  for (int i = 0; i < 4; ++i) code += char('0' + stage::random(0, 9));
  me.notes("league")["code"] = code;
  answer.set_key(code);
}
SERVE(LEAGUE_LEAVE) {
  auto& league = ours(me);
  // Two ways out: without a key a member leaves alone, with one the chairman dissolves the whole
  // league.
  if (!request.has_key()) {
    if (league.account_id() == me.id()) refuse("会长要先把位子交给别人");
    return leave(me, league);
  }
  if (league.account_id() != me.id()) refuse("你的职位没有这个权限");
  if (const auto& notes = me.notes("league"); !notes.contains("code") || notes["code"] != request.key()) refuse("验证码不对");
  // The code works once; another attempt needs a new one.
  me.notes("league").erase("code");
  // A copy, since leave erases from the stored list while this loop is running.
  const auto members = of<LeagueMemberList>(league.league_id());
  for (const auto& member : members.list()) {
    auto& player = *Server::one().playerById(member.member().account_id());
    leave(player, league);
    if (&player != &me) player.push<LEAGUE_DISSOLVE_NOTIFY>();
  }
  auto left = allLeagues();
  // This list is a copy, so it has to be written back for the league to disappear.
  std::erase(left, league.league_id());
  Server::one().world().notes("leagues") = left;
  of<LeagueApplyList>(league.league_id()).Clear();
}

// ---- Searching, and knocking at many doors ----

SERVE(LEAGUE_SEARCH) {
  for (const auto id : allLeagues()) {
    const auto& league = of<LeagueInfo>(id);
    // Part of the name is enough, but an id has to match in full. An empty key is part of every
    // name and so finds all leagues.
    if (league.name().find(request.key()) == std::string::npos && std::to_string(id) != request.key()) continue;
    *answer.add_list() = inShort(league);
  }
}
SERVE(LEAGUE_MY_APPLY) {
  for (const auto id : allLeagues())
    if (std::ranges::count(of<LeagueApplyList>(id).list(), me.id(), &LeagueApply::account_id)) answer.add_array(id);
}
SERVE(LEAGUE_APPLY_MORE) {
  if (me.flags().next_apply_league_time() > Server::one().now()) refuse("过一会儿再申请");
  me.flags().set_next_apply_league_time(int32_t(Server::one().now() + Server::one().lasting(apply_again)));
  // Asked anew for each league, because a robots' league takes the player in at once, and from
  // then on he mustn't knock at the others.
  for (const auto id : allLeagues())
    if (!me.info().league_id()) knock(me, id);
}

// ---- Who may what: the position says it ----

SERVE(LEAGUE_GET_APPLY_LIST) { answer = of<LeagueApplyList>(allowed(me, &LeaguePositionInfo::add_member).league_id()); }

SERVE(LEAGUE_APPROVE_APPLY) {
  auto& league = allowed(me, &LeaguePositionInfo::add_member);
  auto& applies = *of<LeagueApplyList>(league.league_id()).mutable_list();
  const bool all = request.value() == 1;
  // Erasing yields the next application, so the loop steps on by itself only for those it skips.
  for (auto apply = applies.begin(); apply != applies.end();) {
    if (!all && apply->account_id() != request.id()) {
      ++apply;
      continue;
    }
    // Checked before each one, as every join raises the count: with one place left, approving two
    // stops at the second.
    if (league.member_count() >= league.member_max()) refuse("商会已经满员");
    auto* player = Server::one().playerById(apply->account_id());
    if (player && player->info().league_id() && isRobot(player->id())) leave(*player, of<LeagueInfo>(player->info().league_id()));  // not before he is wanted
    // Somebody who has found a league in the meantime isn't taken in, but his application goes all
    // the same.
    if (player && !player->info().league_id()) join(*player, league, LEAGUE_POS_HY);
    apply = applies.erase(apply);
  }
  tellAll(league);
  answer = of<LeagueApplyList>(league.league_id());
}
SERVE(LEAGUE_REFUSE_APPLY) {
  const auto league = allowed(me, &LeaguePositionInfo::add_member).league_id();
  auto& applies = *of<LeagueApplyList>(league).mutable_list();
  applies.erase(std::remove_if(applies.begin(), applies.end(), [&](const auto& apply) { return apply.account_id() == request.id(); }), applies.end());
  answer = of<LeagueApplyList>(league);
}

SERVE(LEAGUE_KICK) {
  auto& league = allowed(me, &LeaguePositionInfo::remove_member);
  // Called for its refusals: it makes sure that the member exists, as leave requires, and stands
  // below the player.
  above(me, league, request.id());
  leave(*Server::one().playerById(request.id()), league);
  answer = request;
}

SERVE(LEAGUE_CHANGE_POS) {
  auto& league = ours(me);
  auto& member = above(me, league, request.id());
  const auto& to = placeOf(league, request.value());
  // The direction decides which right is needed. From rank 4 to 3 is a promotion; staying on the
  // same rank counts as a demotion.
  const bool up = to.pos_index() < member.pos_index();
  allowed(me, up ? &LeaguePositionInfo::promotion : &LeaguePositionInfo::demotion);
  // Nobody can raise a member to his own rank or above it.
  if (to.pos_index() <= placeOf(league, me.info().league_pos()).pos_index()) refuse("你不能给出这个职位");
  seat(league, member, to.pos_id());
  answer = membersOf(league.league_id());
}

// The chairman goes, and another one takes his place.
SERVE(LEAGUE_OUTGOING_AND_NEW) {
  auto& league = ours(me);
  if (league.account_id() != me.id()) refuse("你的职位没有这个权限");
  auto& heir = above(me, league, request.id());
  // A day has 86400 seconds, and exactly one day is still too short.
  if (Server::one().now() - heir.join_time() <= 86400) refuse("新会长得来满一天");
  // The heir is seated first, so the league has its new head before the old one is removed.
  seat(league, heir, LEAGUE_POS_HZ);
  leave(me, league);
}

// ---- Positions ----

SERVE(LEAGUE_ADD_POS) {
  const auto& league = allowed(me, &LeaguePositionInfo::manage_position);
  auto& ladder = *of<LeaguePositionInfoList>(league.league_id()).mutable_list();
  if (ladder.size() >= limits::titles) refuse("最多设十个职位");
  // One above the highest id in use. The id of a deleted position may come back, which is harmless
  // to its former holders, as LEAGUE_DELETE_POS has made them ordinary members.
  const int id = std::ranges::max(ladder, {}, &LeaguePositionInfo::pos_id).pos_id() + 1;
  // Still good after the Add below: a repeated message field may move its pointers, but not the
  // messages themselves.
  auto& last = placeOf(league, LEAGUE_POS_HY);
  auto& position = *ladder.Add();
  position.set_league_id(league.league_id());
  position.set_pos_id(id);
  position.set_pos_name(wording("新职位"));
  position.set_impeach_chairman(1);
  // The new position slips in just above the ordinary members: if they had rank 3, it gets 3 and
  // they move to 4.
  position.set_pos_index(last.pos_index());
  last.set_pos_index(last.pos_index() + 1);
  answer = reorder(me);
}

// Whoever held it is an ordinary member again.
SERVE(LEAGUE_DELETE_POS) {
  const int id = added(me, request.id()).pos_id();
  const auto league = me.info().league_id();
  for (auto& member : *of<LeagueMemberList>(league).mutable_list()) {
    if (member.member().pos() != id) continue;
    // Has to happen before the position is erased, since reorder looks up the position of every
    // member.
    member.mutable_member()->set_pos(LEAGUE_POS_HY);
    Server::one().playerById(member.member().account_id())->info().set_league_pos(LEAGUE_POS_HY);
  }
  auto& ladder = *of<LeaguePositionInfoList>(league).mutable_list();
  ladder.erase(std::ranges::find(ladder, id, &LeaguePositionInfo::pos_id));
  answer = reorder(me);
}

SERVE(LEAGUE_MODIFY_POS_INDEX) {
  auto &from = added(me, request.from_pos()), &to = added(me, request.to_pos());
  // The two change ranks, both having been checked by added; reorder then sorts the ladder
  // accordingly.
  const int place = from.pos_index();
  from.set_pos_index(to.pos_index());
  to.set_pos_index(place);
  answer = reorder(me);
}

// A new name, or new rights. Voting and upgrading aren't given by anybody, and ordinary members never manage.
SERVE(LEAGUE_MODIFY_POS) {
  const auto& league = allowed(me, &LeaguePositionInfo::manage_position);
  auto& position = placeOf(league, request.pos_id());
  if (request.has_pos_name()) {
    const auto& name = request.pos_name();
    if (name.empty() || helper::mystring::nameWidth(name) > limits::name || !decent(name)) refuse("换个名字吧");
    position.set_pos_name(name);
  } else {
    // Renaming needs just the right to manage, even for one's own position. Rights can be changed
    // only for positions below one's own.
    managed(me, request.pos_id());
    position.set_modify_purpose(request.modify_purpose() == 1);
    position.set_manage_position(request.manage_position() == 1 && position.pos_id() != LEAGUE_POS_HY);
    position.set_add_member(request.add_member() == 1);
    position.set_remove_member(request.remove_member() == 1);
    position.set_promotion(request.promotion() == 1);
    position.set_demotion(request.demotion() == 1);
  }
  tell<LEAGUE_POS_NOTIFY>(league.league_id(), position, &me);
  answer = position;
}

// New faces knock at a player's league now and then.
DAY(league) {
  if (!me.account.starts_with("robot") && !me.waits("somebody_knocks")) me.start("somebody_knocks", 900);
}
WHEN(somebody_knocks) {
  // Set again before anything else, so that the early returns below don't end the series.
  me.start("somebody_knocks", 900);
  if (!me.info().league_id() || ours(me).account_id() != me.id()) return;
  auto& applies = of<LeagueApplyList>(me.info().league_id());
  for (auto* robot : Server::one().robots())
    if (robot->info().league_id() != me.info().league_id() && !std::ranges::count(applies.list(), robot->id(), &LeagueApply::account_id)) {
      // A robot that leads a league doesn't apply elsewhere: on approval it would be taken out of
      // its own and leave that without a chairman.
      if (robot->info().league_id() && of<LeagueInfo>(robot->info().league_id()).account_id() == robot->id()) continue;
      // One application each time, from the first robot that fits.
      return write(*applies.add_list(), *robot, me.info().league_id());
    }
}

// The robots' own: half of them are in the first, and the best of each leads it.
OPEN(league) {
  if (!allLeagues().empty()) return;
  auto robots = Server::one().robots();
  // From the highest level down, so the first to reach a league founds it and is its best.
  std::ranges::sort(robots, std::greater(), [](Player* robot) { return robot->info().level(); });
  constexpr std::pair<const char*, const char*> names[] = {
      {"慢慢来联盟", "今天做不完的，明天也别急。"}, {"周五下午会", "周一的事，周五再说。"}, {"夜宵研究所", "灵感总在十二点以后。"}};
  for (size_t i = 0; i < robots.size(); ++i) {
    // Robots 0 to 7 go to leagues 0, 1, 0, 2, 0, 1, 0, 2. Each number turns up first in rising
    // order, so comparing it with the count of leagues tells whether it has to be founded.
    const size_t home = i % 2 ? 1 + i / 2 % 2 : 0;
    if (allLeagues().size() <= home)
      found(*robots[i], wording(names[home].first), wording(names[home].second));
    else
      join(*robots[i], of<LeagueInfo>(allLeagues()[home]), LEAGUE_POS_HY);
  }
}

LIVED(league) {
  if (me.info().league_id() || allLeagues().empty()) return;
  const auto league = allLeagues().front();
  join(me, of<LeagueInfo>(league), LEAGUE_POS_HY);
  // All members, the new one included, have been there for 30 days, so each is past the day that a
  // new chairman needs.
  for (auto& one : *of<LeagueMemberList>(league).mutable_list()) one.mutable_member()->set_join_time(int32_t(Server::one().now() - 30 * 86400));
}
