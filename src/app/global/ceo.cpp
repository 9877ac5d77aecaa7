#include "app/global/ceo.h"

#include "app/app.h"
#include "app/global/comm.h"
#include "app/global/hears.h"
#include "app/net/commands/ceo.h"

ALWAYS(CEO_INFO) { global->ceo.setCeoInfor(answer); }

IN_GAME(CEO_CHANGE_NOTIFY) {
  global->ceo.ChangeCeoInfor(answer);
  const bool works = answer.is_skill_active() > 0 && global->comm.server_time >= answer.skill_active_begin();
  if (auto* scene = app.getCurScene(); scene && works) scene->startMoveCeo();
}
