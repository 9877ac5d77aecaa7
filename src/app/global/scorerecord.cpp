/*
 * Turns the stored best scores into grades, and takes in the list when it arrives.
 */
#include "app/global/scorerecord.h"

#include "app/global/hears.h"
#include "app/net/commands/develop.h"

// Each threshold passed adds one: 40 gives 1, 41 gives 2, 70 gives 3, 90 gives 4, 100 gives 5.
// Records above 100 are passed over.
int ScoreRecordManager::getScore(int subject, int type) const {
  for (const auto& record : score_list) {
    const int score = record->score();
    if (record->subject() == subject && record->type() == type && score <= 100) return 1 + (score > 40) + (score >= 70) + (score >= 90) + (score == 100);
  }
  return 0;
}

IN_GAME(SCORE_RECORD_LIST_GET) { global->scorerecord.setScoreList(answer); }
