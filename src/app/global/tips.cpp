/*
 * Remembers which tips were seen, as pairs of type and subject, and tells the server of new ones.
 */
#include "app/global/tips.h"

#include "app/app.h"
#include "app/global/hears.h"
#include "app/net/commands/develop.h"

// Noted here before the request goes out, so haveTips is true at once, without waiting for an
// answer.
void DevelopTipsManager::tipsEnd(int type, int subject) {
  tips_list.emplace(type, subject);
  app.net.send<DEVELOP_TIPS_SET>([&](auto& request) {
    for (const int value : {type, subject, 1}) request.add_array(value);
  });
}

void DevelopTipsManager::setTipsDate(const LogicMsg_pb::DevelopTipsInfoList& list) {
  tips_list.clear();
  for (const auto& tip : list.list()) tips_list.emplace(tip.type(), tip.subject());
}

ALWAYS(DEVELOP_TIPS_LIST) { global->tips.setTipsDate(answer); }
