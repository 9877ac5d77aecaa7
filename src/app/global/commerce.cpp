#include "app/global/commerce.h"

#include <algorithm>

#include "app/app.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/net/commands/league.h"

using LogicMsg_pb::LeagueMember;

const Record<LeagueMember>& CommerceManager::memberOf(int64_t account) const {
  const auto found = std::ranges::find(member_list, account, [](const auto& member) { return member->info().account_id(); });
  return found == member_list.end() ? noRecord<LeagueMember>() : *found;
}

const Record<LeagueMember>& CommerceManager::getMyMemberInfo() const { return memberOf(global->player.account_id()); }

void CommerceManager::changeLeagueMembers(const LogicMsg_pb::LeagueMemberList& members) {
  for (const auto& changed : members.list()) {
    if (const auto& member = memberOf(changed.info().account_id())) member.change() = changed;
    else member_list.emplace_back(changed);
  }
}

namespace {
void changed(const LogicMsg_pb::LeagueInfo& league) {
  global->commerce.setLeagueInfo(league);
  app.net.send<LEAGUE_GET_MEMBER_LIST>();
}
}  // namespace

ALWAYS(LEAGUE_GET_INFO) { global->commerce.setLeagueInfo(answer); }
ALWAYS(LEAGUE_GET_MEMBER_LIST, aloud) { global->commerce.setLeagueMemberList(answer); }
IN_GAME(LEAGUE_INFO_NOTIFY) { changed(answer); }
IN_GAME(LEAGUE_CREATE) { changed(answer); }
IN_GAME(LEAGUE_MEMBER_LIST_NOTIFY, aloud) { global->commerce.changeLeagueMembers(answer); }
IN_GAME(LEAGUE_POS_LIST_NOTIFY) { global->commerce.setLeaguePositionList(answer); }
