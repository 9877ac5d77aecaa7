// A league votes on its chairman.
#include <algorithm>

#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/helper/mystring.h"
#include "proto/logic.pb.h"
#include "server/commerce.h"
#include "server/serve.h"

using namespace LogicMsg_pb;
using namespace leagues;

namespace {

// Both in plain units: day is in seconds and serves as the least membership and as the pause after
// a vote, fewest is a count of members.
constexpr int day = 86400, fewest = 8;
// One robot votes every 28800 / 40 = 720 seconds, so about forty get their turn in the eight
// hours. Those left over vote when the time is up.
constexpr double lasts = 8 * 3600, one_vote = lasts / 40;
// none has to stay 0, because a vote that isn't zero is read as "has voted".
enum Vote { none = 0, yes = 1, no = -1 };
enum Result { seen = 0, passed = 1, failed = 2 };

auto& members(const LeagueInfo& league) { return *of<LeagueMemberList>(league.league_id()).mutable_list(); }

void tellMember(const LeagueMemberInfo& member) {
  if (auto* player = Server::one().playerById(member.account_id())) player->push<LEAGUE_MEMBER_INFO_NOTIFY>(member);
}

// Counts the whole list anew instead of adding one, so the totals follow the list as it is when
// somebody votes.
void count(LeagueInfo& league) {
  const auto of = [&](Vote vote) { return std::ranges::count_if(members(league), [=](const auto& one) { return one.member().impeach_vote() == vote; }); };
  league.set_impeach_vote_yes(int32_t(of(yes)));
  league.set_impeach_vote_no(int32_t(of(no)));
}

// Who stands next to the chair, and the longest.
const LeagueMemberInfo& heir(const LeagueInfo& league) {
  // The smallest tuple wins. false sorts before true, which puts the chairman last; then the
  // lowest pos_index counts, then the earliest join_time. So (false, 2, 100) comes before (false,
  // 2, 300) and (false, 3, 50). The list must not be empty, as the result is dereferenced.
  const auto rank = [&](const LeagueMember& one) {
    return std::tuple(one.member().account_id() == league.account_id(), one.member().pos_index(), one.member().join_time());
  };
  return std::ranges::min_element(members(league), {}, rank)->member();
}

void vote(LeagueInfo& league, LeagueMemberInfo& member, Vote what) {
  member.set_impeach_vote(what);
  count(league);
  tellMember(member);
}

// The robots make up their minds one by one; a third of them likes the master. False: all have voted.
bool robotVotes(LeagueInfo& league) {
  for (auto& member : members(league)) {
    auto* player = Server::one().playerById(member.member().account_id());
    if (member.member().impeach_vote() || player->id() == league.account_id() || !player->account.starts_with("robot")) continue;
    // The choice depends on the id and the length of the reason in bytes, so it can be repeated.
    // Id 7 with 6 bytes gives 13 % 3 = 1, a yes; id 6 gives 12 % 3 = 0, a no.
    vote(league, *member.mutable_member(), (size_t(player->id()) + league.impeach_reason().size()) % 3 ? yes : no);
    return true;
  }
  return false;
}

}  // namespace

SERVE(LEAGUE_IMPEACH) {
  auto& league = ours(me);
  auto& mine = *memberOf(league.league_id(), me.id());
  const auto now = Server::one().now();
  if (league.account_id() == me.id()) refuse("会长不能弹劾自己");
  if (league.impeach_flag() == 1) refuse("已经有一场弹劾，去投票吧");
  if (now - mine.join_time() < day) refuse("入会满一天才能参加弹劾");
  // impeach_end holds the planned end of the last vote, so the day of rest is counted from there
  // and not from its start.
  if (now - league.impeach_end() < day) refuse("刚弹劾过一次，让大家歇一天");
  if (league.member_count() < fewest) refuse("商会至少要有八个人");
  if (request.key().empty() || helper::mystring::nameWidth(request.key()) > limits::reason) refuse("理由最多二十个字");
  league.set_impeach_flag(1);
  league.set_impeach_account(me.id());
  league.set_impeach_reason(request.key());
  // The heir is settled now. If ranks change during the vote, the one named here still takes over.
  league.set_will_account_id(heir(league).account_id());
  league.set_will_account_name(Server::one().playerById(league.will_account_id())->info().name());
  // Wipes the votes of the last time. It must come before the starter's own yes, which it would
  // wipe too.
  for (auto& member : members(league)) vote(league, *member.mutable_member(), none);
  vote(league, mine, yes);
  // The timer carries the league's id, which the handler gets back as id.
  league.set_impeach_end(int32_t(me.start("impeachment_ends", lasts, league.league_id())));
  me.start("somebody_votes", one_vote, league.league_id());
  log(league.league_id(), LANG("SERVER_IMPEACHED", {{"name", me.info().name()}}));
  tellAll(league, &me);
  answer = league;
}

SERVE(LEAGUE_IMPEACH_VOTE) {
  auto& league = ours(me);
  auto& mine = *memberOf(league.league_id(), me.id());
  if (league.impeach_flag() != 1) refuse("现在没有弹劾");
  if (league.account_id() == me.id()) refuse("会长不能投票");
  if (Server::one().now() - mine.join_time() < day) refuse("入会满一天才能参加弹劾");
  if (mine.impeach_vote()) refuse("你已经投过票了");
  // This also keeps out 0, which would leave the member free to vote again.
  if (request.id() != yes && request.id() != no) refuse("没有这个选项");
  vote(league, mine, Vote(request.id()));
  tellAll(league, &me);
}

WHEN(somebody_votes) {
  auto& league = of<LeagueInfo>(id);
  // The chain ends here: with no vote running or no robot left to ask, the timer isn't started
  // again.
  if (league.impeach_flag() != 1 || !robotVotes(league)) return;
  me.start("somebody_votes", one_vote, id);
  tellAll(league);
}

WHEN(impeachment_ends) {
  auto& league = of<LeagueInfo>(id);
  if (league.impeach_flag() != 1) return;  // the league is gone
  // All the work is in the condition: each call casts one vote, until no robot is left without
  // one.
  while (robotVotes(league)) {
  }
  // The chairman has no vote, hence the minus one; max keeps the division from meeting a zero.
  // With 8 members and 4 yes the rate is 400 / 7 = 57. Whoever didn't vote weighs like a no.
  const int voters = std::max(1, league.member_count() - 1);
  league.set_impeach_rate(league.impeach_vote_yes() * 100 / voters);
  league.set_pre_hz_account(league.account_id());
  // The heir may have left the league meanwhile. Then next is null and the vote fails, whatever
  // the rate.
  auto* next = memberOf(id, league.will_account_id());
  const bool goes = next && league.impeach_rate() >= league.need_rate();
  if (goes) {
    // league.account_id() must still name the old chairman when it is read here, so he moves
    // before the heir does.
    seat(league, *memberOf(id, league.account_id()), LEAGUE_POS_HY);
    seat(league, *next, LEAGUE_POS_HZ);
  } else {
    league.clear_will_account_name();
  }
  log(id, LANG(goes ? "SERVER_IMPEACHMENT_PASSED" : "SERVER_IMPEACHMENT_FAILED", {{"name", league.head_name()}}));
  league.set_impeach_flag(0);
  for (auto& member : members(league)) {
    // On a member this flag is the result still to be shown; on the league the flag of the same
    // name means that a vote is running.
    member.mutable_member()->set_impeach_flag(goes ? passed : failed);
    tellMember(member.member());
  }
  tellAll(league);
}

// It is shown once.
SERVE(LEAGUE_IMPEACH_RESULT) {
  auto& league = ours(me);
  auto& mine = *memberOf(league.league_id(), me.id());
  if (!mine.impeach_flag()) refuse("现在没有弹劾");
  auto* starter = Server::one().playerById(league.impeach_account());
  answer.set_rate(league.impeach_rate());
  answer.set_impeach_name(starter ? starter->info().name() : "");
  answer.set_will_name(league.will_account_name());
  answer.set_pre_hz_account(league.pre_hz_account());
  // Cleared once the answer is filled. As seen is 0, a second request is refused above.
  mine.set_impeach_flag(seen);
  me.pushAfter<LEAGUE_MEMBER_INFO_NOTIFY>(mine);
}

// Runs the timer's own handler, so the robots that haven't voted yet do so at once.
ORDER(votes, "the vote in the player's league ends now") { when_impeachment_ends(order.me(), order.me().info().league_id()); }
