/*
 * Looks up what is known about a subject and a type together, and takes in the server's list and
 * its single changes. A pair without a row reads as zeros.
 */
#include "app/global/dev_match.h"

#include "app/global/hears.h"
#include "app/net/commands/develop.h"

using LogicMsg_pb::DevelopMatchInfo;

namespace {

// The key of a row. Lookups must build their pair in the same order, subject first.
std::pair<int, int> both(const DevelopMatchInfo& match) { return {match.subject(), match.type()}; }

}  // namespace

int DevelopMatchManager::getMatch(int subject, int type) const {
  const auto& match = rowOf(match_list, both, std::pair(subject, type));
  return match ? match->subject_hint() : 0;
}

std::pair<int, int> DevelopMatchManager::getPieceNum(int subject, int type) const {
  const auto& match = rowOf(match_list, both, std::pair(subject, type));
  return match ? std::pair(match->last_piece(), match->piece()) : std::pair(0, 0);
}

void DevelopMatchManager::matchChangeInfo(const DevelopMatchInfo& info) { changeOrAddRow(match_list, both, info); }

ALWAYS(DEV_MATCH_INFO_LIST) { global->devMatch.setMatchList(answer); }
IN_GAME(DEV_MATCH_INFO_CHANGE_NOTIFY) { global->devMatch.matchChangeInfo(answer); }
