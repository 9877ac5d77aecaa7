// What the server says to the player, and the windows that its events open.
#include "app/app.h"
#include "app/comm/markup.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/interest_event.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/guide.h"
#include "app/global/hears.h"
#include "app/net/commands/announcement.h"
#include "app/net/commands/calendar.h"
#include "app/net/commands/chat.h"
#include "app/net/commands/event.h"
#include "app/net/commands/rank.h"
#include "app/system/upward.h"
#include "stage/scene.h"

IN_GAME(SYSTEM_NOTIFY) { upward::toast(answer.msg()); }
IN_GAME(SYSTEM_ROLL_MSG) {
  if (global->comm.logined) upward::rollcommmsg(answer.msg());
}
IN_GAME(SYSTEM_TOP_MSG) {
  if (global->comm.logined) upward::rollmsg(answer.msg());
}
IN_GAME(BROADCAST_NOTIFY, aloud) { upward::broadcast(LANG("CHAT_BROADCAST", {{"name", withoutTags(answer.name())}, {"text", withoutTags(answer.msg())}})); }

// The notices of the login are kept; later ones are shown, unless the list that has asked for them does it itself.
IN_GAME(NOTICE_INFO_LIST, aloud) {
  const bool listed = stage::running() && stage::running()->find("NoticeLayer");
  if (answer.list_size() && global->guide.isForceOver() && !listed) doors::notices(answer);
}
IN_GAME(SALARY_PAY_NOTIFY, aloud) { doors::salary(answer); }
IN_GAME(RANK_ZONE_NOTIFY) { doors::leagueZone(answer); }

IN_GAME(INTEREST_EVENT_NOTIFY, anyway) {
  constexpr int gives_rewards = 11;
  auto* scene = app.getCurScene();
  if (scene && csv::interest_event(answer.id())->result_type1_1 == gives_rewards) {
    int slot = 1;
    for (int i = 0; i < answer.items().array_size(); ++i) {
      const auto& reward = answer.items().array(i);
      scene->after(float(2 + i), [=] { upward::flyReward(int(reward.id()), reward.value(), i == 0, slot); });
      if (reward.id() != ITEM_EXPERIENCE) ++slot;
    }
  }
  doors::event(answer);
}
