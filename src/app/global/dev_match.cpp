#include "app/global/dev_match.h"

#include "app/global/hears.h"
#include "app/net/commands/develop.h"

using LogicMsg_pb::DevelopMatchInfo;

const DevelopMatchInfo* DevelopMatchManager::find(int subject, int type) const {
  for (const auto& match : match_list.list())
    if (match.subject() == subject && match.type() == type) return &match;
  return nullptr;
}

int DevelopMatchManager::getMatch(int subject, int type) const {
  const auto* match = find(subject, type);
  return match ? match->subject_hint() : 0;
}

std::pair<int, int> DevelopMatchManager::getPieceNum(int subject, int type) const {
  const auto* match = find(subject, type);
  return match ? std::pair(match->last_piece(), match->piece()) : std::pair(0, 0);
}

void DevelopMatchManager::matchChangeInfo(const DevelopMatchInfo& info) {
  const auto* kept = find(info.subject(), info.type());
  (kept ? *const_cast<DevelopMatchInfo*>(kept) : *match_list.add_list()) = info;
}

AT_LOGIN(DEV_MATCH_INFO_LIST) { global->devMatch.setMatchList(answer); }
IN_GAME(DEV_MATCH_INFO_CHANGE_NOTIFY) { global->devMatch.matchChangeInfo(answer); }
