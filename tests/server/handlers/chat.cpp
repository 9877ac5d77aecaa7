// The megaphone.
#include "app/net/commands/chat.h"

#include "app/helper/mystring.h"
#include "server/serve.h"

SERVE(BROADCAST_SEND) {
  constexpr int horn = 22401, breath = 10, longest = 40;
  const int64_t now = Server::one().now();
  if (request.str().empty() || helper::mystring::nameWidth(request.str()) > longest) refuse("太长啦，删掉几个字吧");
  if (now - me.flags().last_broadcast_time() <= breath) refuse("喘口气再喊");
  if (me.has(horn) < 1) refuse("大喇叭用完了");
  me.take(horn);
  me.flags().set_last_broadcast_time(int32_t(now));
  Command<BROADCAST_NOTIFY>::Answer line;
  line.set_name(me.info().name());
  line.set_msg(request.str());
  for (auto* player : Server::one().players())
    if (player != &me && player->caller()) player->push<BROADCAST_NOTIFY>(line);
  me.pushAfter<BROADCAST_NOTIFY>(line);
}
