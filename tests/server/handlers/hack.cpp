// Hacking other companies.
#include "app/net/commands/hack.h"
#include "server/serve.h"

SERVE(HACK_INFO_LIST) {
  auto* target = Server::one().playerById(request.id());
  if (!target) refuse("没有这家公司");
  answer = target->see<LogicMsg_pb::HackInfoList>();
}

BORN(hack) {
  for (int type = 1; type <= 3; ++type) {
    auto& hack = *me.of<LogicMsg_pb::HackInfoList>().add_list();
    hack.set_account_id(me.id());
    hack.set_type(type);
  }
}
