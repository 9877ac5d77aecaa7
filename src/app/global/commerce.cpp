/*
 * Brings the server's messages about the league into global->commerce. A league that is created or
 * changed also makes the client ask for the members, whose answer then replaces the list.
 */
#include "app/global/commerce.h"

#include "app/app.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/net/commands/commerce.h"
#include "app/net/message.h"

using LogicMsg_pb::LeagueMember;

namespace {

int64_t account(const LeagueMember& member) { return member.info().account_id(); }

}  // namespace

// Members are matched by the account id inside their info, through account().
const Record<LeagueMember>& CommerceManager::getMyMemberInfo() const { return rowOf(member_list, account, global->player.account_id()); }

// Members that the message doesn't name stay as they are.
void CommerceManager::changeLeagueMembers(const LogicMsg_pb::LeagueMemberList& members) {
  for (const auto& changed : members.list()) changeOrAddRow(member_list, account, changed);
}

void CommerceManager::changeMyMember(const LogicMsg_pb::LeagueMemberInfo& changed) {
  // Without a row of his own there is nothing to merge into, and the message is dropped.
  if (const auto& mine = getMyMemberInfo()) message::merge(*mine.change().mutable_member(), changed);
}

namespace {
// For notices and a new league only; a plain LEAGUE_GET_INFO doesn't ask for members.
void changed(const LogicMsg_pb::LeagueInfo& league) {
  global->commerce.setLeagueInfo(league);
  app.net.send<LEAGUE_GET_MEMBER_LIST>();
}
}  // namespace

AT_LOGIN(LEAGUE_GET_INFO, aloud) { global->commerce.setLeagueInfo(answer); }
IN_GAME(LEAGUE_GET_INFO) { global->commerce.setLeagueInfo(answer); }
ALWAYS(LEAGUE_GET_MEMBER_LIST, aloud) { global->commerce.setLeagueMemberList(answer); }
IN_GAME(LEAGUE_INFO_NOTIFY) { changed(answer); }
IN_GAME(LEAGUE_CREATE) { changed(answer); }
IN_GAME(LEAGUE_MEMBER_LIST_NOTIFY, aloud) { global->commerce.changeLeagueMembers(answer); }
IN_GAME(LEAGUE_MEMBER_INFO_NOTIFY) { global->commerce.changeMyMember(answer); }
IN_GAME(LEAGUE_POS_LIST_NOTIFY) { global->commerce.setLeaguePositionList(answer); }
