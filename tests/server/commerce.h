// What the files that serve leagues share. The world keeps each league under its id.
#pragma once

#include "app/net/commands/commerce.h"
#include "server/player.h"
#include "server/server.h"

namespace leagues {

template <class M>
M& of(int64_t league) {
  return Server::one().world().of<M>(std::to_string(league));
}
LogicMsg_pb::LeagueInfo& ours(Player& me);                                                 // or a refusal
LogicMsg_pb::LeaguePositionInfo& placeOf(const LogicMsg_pb::LeagueInfo& league, int pos);  // or a refusal
LogicMsg_pb::LeagueMemberInfo* memberOf(int64_t league, int64_t account);
void seat(LogicMsg_pb::LeagueInfo& league, LogicMsg_pb::LeagueMemberInfo& member, int pos);  // gives him that position
void leave(Player& who, LogicMsg_pb::LeagueInfo& league);
void log(int64_t league, const std::string& text);

template <GameCmd C, class M>
void tell(int64_t league, const M& news, const Player* but = nullptr) {
  for (const auto& member : of<LogicMsg_pb::LeagueMemberList>(league).list())
    if (auto* player = Server::one().playerById(member.member().account_id()); player && player != but) player->push<C>(news);
}
inline void tellAll(const LogicMsg_pb::LeagueInfo& league, const Player* but = nullptr) { tell<LEAGUE_INFO_NOTIFY>(league.league_id(), league, but); }

}  // namespace leagues
