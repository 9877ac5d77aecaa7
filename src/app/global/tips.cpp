#include "app/global/tips.h"

#include <algorithm>

#include "app/app.h"
#include "app/global/hears.h"
#include "app/net/commands/develop.h"

bool DevelopTipsManager::haveTips(int type, int subject) const {
  return std::ranges::any_of(tips_list.list(), [=](const auto& tip) { return tip.type() == type && tip.subject() == subject; });
}

void DevelopTipsManager::tipsEnd(int type, int subject) {
  auto& tip = *tips_list.add_list();
  tip.set_type(type);
  tip.set_subject(subject);
  tip.set_status(1);
  app.net.send<DEVELOP_TIPS_SET>([&](auto& request) {
    for (const int value : {type, subject, 1}) request.add_array(value);
  });
}

AT_LOGIN(DEVELOP_TIPS_LIST) { global->tips.setTipsDate(answer); }
