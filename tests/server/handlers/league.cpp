// Leagues of companies. The world keeps them, each under its id; the robots have one.
#include "app/net/commands/league.h"

#include <algorithm>

#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "proto/logic.pb.h"
#include "server/others.h"
#include "server/serve.h"
#include "server_tables.h"

using namespace LogicMsg_pb;

namespace {

// Founding costs price in MONEY; log_rows is how many rows a league's log keeps.
constexpr int price = 50000, log_rows = 50;

// The world holds one record of each message type under the id written as text, so the info,
// members, positions and log of league 7 are separate records that share the key "7".
template <class M>
M& of(int64_t league) {
  return Server::one().world().of<M>(std::to_string(league));
}

// A league_id of 0 means no league. The lines after a call count on refuse not coming back, so
// they may use the reference at once.
LeagueInfo& leagueOf(Player& me) {
  if (!me.info().league_id()) refuse("你还没有加入商会");
  return of<LeagueInfo>(me.info().league_id());
}

// The note is null until the first league is founded, which reads as an empty list. Callers get a
// copy, so adding a league has to go through the note itself, as found does.
std::vector<int64_t> leagues() {
  const auto& ids = Server::one().world().notes("leagues");
  return ids.is_null() ? std::vector<int64_t>() : ids.get<std::vector<int64_t>>();
}

void log(int64_t league, const std::string& text) {
  auto& list = *of<LeagueLogList>(league).mutable_list();
  auto& row = *list.Add();
  row.set_league_id(league);
  row.set_log_id(Server::one().newId());
  row.set_msg(text);
  row.set_log_time(int32_t(Server::one().now()));
  // Rows come one at a time, so dropping one is enough: the 51st pushes out the oldest.
  if (list.size() > log_rows) list.DeleteSubrange(0, 1);
}

// But is for the player who gets the league as his answer anyway and needs no notice besides.
// Members whom playerById does not find are passed over.
void tellAll(const LeagueInfo& league, Player* but = nullptr) {
  for (const auto& member : of<LeagueMemberList>(league.league_id()).list())
    if (auto* player = Server::one().playerById(member.member().account_id()); player && player != but) player->push<LEAGUE_INFO_NOTIFY>(league);
}

// Membership is written twice, as a row in the league's list and as three fields in the player's
// own info, and the two must agree: leagueOf goes by the info, tellAll and leaving by the list.
// Neither an earlier league nor member_max is tested in here.
void join(Player& me, LeagueInfo& league, LeaguePosTypes pos) {
  auto& members = of<LeagueMemberList>(league.league_id());
  auto& member = *members.add_list()->mutable_member();
  member.set_account_id(me.id());
  member.set_league_id(league.league_id());
  member.set_pos(pos);
  member.set_pos_index(pos);
  member.set_join_time(int32_t(Server::one().now()));
  me.info().set_league_id(league.league_id());
  me.info().set_league_name(league.name());
  me.info().set_league_pos(pos);
  // Taken from the list instead of counted up, so that the number cannot drift from the rows.
  league.set_member_count(members.list_size());
  log(league.league_id(), LANG("SERVER_JOINED", {{"name", me.info().name()}}));
}

// The id goes into the world's list first, then the record and its positions are filled in.
// Joining comes last, because join copies the id and name out of the league and sets its member
// count.
LeagueInfo& found(Player& me, const std::string& name, const std::string& purpose) {
  const auto id = Server::one().newId();
  auto& ids = Server::one().world().notes("leagues");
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
  // The lookup names[pos - 1] takes the positions to run from 1 to 3, in the order of the three
  // names. Another position needs a name here as well.
  for (int pos = LEAGUE_POS_HZ; pos <= LEAGUE_POS_HY; ++pos) {
    constexpr const char* names[] = {"会长", "副会长", "成员"};
    auto& position = *of<LeaguePositionInfoList>(id).add_list();
    position.set_league_id(id);
    position.set_pos_id(pos);
    position.set_pos_index(pos);
    position.set_pos_name(wording(names[pos - 1]));
    // True for all but the last position. Managing positions is for the first alone, and
    // impeaching is open to all three.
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
  join(me, league, LEAGUE_POS_HZ);
  return league;
}

}  // namespace

// Whoever is in no league gets empty answers.
SERVE(LEAGUE_GET_INFO) {
  if (me.info().league_id()) answer = leagueOf(me);
}
SERVE(LEAGUE_GET_MEMBER_LIST) {
  if (!me.info().league_id()) return;
  // Each member's info is filled into the answer, not into the stored list, so it shows the player
  // as he is now and the stored rows stay small.
  answer = of<LeagueMemberList>(me.info().league_id());
  for (auto& member : *answer.mutable_list())
    if (auto* player = Server::one().playerById(member.member().account_id())) *member.mutable_info() = seen(*player);
}
SERVE(LEAGUE_POS_LIST) { answer = of<LeaguePositionInfoList>(leagueOf(me).league_id()); }
SERVE(LEAGUE_LOG_LIST) { answer = of<LeagueLogList>(leagueOf(me).league_id()); }

SERVE(LEAGUE_GET_LIST) {
  const auto ids = leagues();
  answer.set_total_num(int32_t(ids.size()));
  // A page of the list, while total_num counts every league. With 25 leagues, begin 20 and count
  // 10 give the five from 20 to 24; a negative begin starts at 0, and one past the end gives no
  // rows.
  for (size_t i = size_t(std::max(0, request.begin())); i < ids.size() && answer.list_size() < request.count(); ++i) {
    const auto& league = of<LeagueInfo>(ids[i]);
    auto& row = *answer.add_list();
    row.set_league_id(league.league_id());
    row.set_name(league.name());
    row.set_level(league.level());
    row.set_head_name(league.head_name());
    row.set_member_count(league.member_count());
    row.set_member_max(league.member_max());
    row.set_purpose(league.purpose());
  }
}

SERVE(LEAGUE_CREATE) {
  if (me.info().league_id()) refuse("你已经有商会了");
  if (request.name().empty()) refuse("请给商会起个名字");
  for (const auto id : leagues())
    if (of<LeagueInfo>(id).name() == request.name()) refuse("这个名字已经有了");
  // Paid only after all the checks, so a refused name costs nothing.
  me.take(MONEY, price);
  answer = found(me, request.name(), request.purpose());
}

SERVE(LEAGUE_MODIFY_PURPOSE) {
  auto& league = leagueOf(me);
  league.set_purpose(request.key());
  tellAll(league, &me);
  answer = league;
}

// The robots' league takes everybody.
SERVE(LEAGUE_APPLY) {
  if (me.info().league_id()) refuse("你已经有商会了");
  if (!std::ranges::count(leagues(), request.id())) refuse("没有这个商会");
  auto& league = of<LeagueInfo>(request.id());
  if (league.member_count() >= league.member_max()) refuse("商会已经满员");
  // A head who is a robot lets the player in at once. With any other head, or one who is not
  // found, only an application is filed and the player's own info stays as it was. The answer is
  // the request in both cases.
  auto* head = Server::one().playerById(league.account_id());
  if (head && head->account.starts_with("robot")) {
    join(me, league, LEAGUE_POS_HY);
    tellAll(league);
  } else {
    auto& apply = *of<LeagueApplyList>(request.id()).add_list();
    apply.set_league_id(request.id());
    apply.set_account_id(me.id());
    apply.set_apply_time(int32_t(Server::one().now()));
    apply.set_name(me.info().name());
    apply.set_level(me.info().level());
  }
  answer = request;
}

SERVE(LEAGUE_LEAVE) {
  auto& league = leagueOf(me);
  // The league's account_id names its head, and it would point at somebody outside the list if he
  // could just go.
  if (league.account_id() == me.id()) refuse("会长要先把位子交给别人");
  auto& members = *of<LeagueMemberList>(league.league_id()).mutable_list();
  // The result of find is used without a test: whoever has a league_id in his info also has a row
  // here, because join writes both.
  members.erase(std::ranges::find(members, me.id(), [](const LeagueMember& member) { return member.member().account_id(); }));
  league.set_member_count(members.size());
  me.info().set_league_id(0);
  me.info().set_league_name("");
  me.info().set_league_pos(LEAGUE_POS_NULL);
  // Told after the row is gone, so the one who left is not among those who hear of it.
  tellAll(league);
}

// Runs only while the world has no league, so a world that already has one gets no second. The
// last robot founds it and is its head, the others join as plain members.
OPEN(league) {
  if (!leagues().empty()) return;
  const auto robots = Server::one().robots();
  if (robots.empty()) return;
  auto& league = found(*robots.back(), wording("慢慢来联盟"), wording("今天做不完的，明天也别急。"));
  for (auto* robot : robots)
    if (robot != robots.back()) join(*robot, league, LEAGUE_POS_HY);
}

// The first league in the list takes him in; without any league he simply stays outside.
LIVED(league) {
  if (!me.info().league_id() && !leagues().empty()) join(me, of<LeagueInfo>(leagues().front()), LEAGUE_POS_HY);
}
