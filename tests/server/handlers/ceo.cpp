// The CEO.
#include "app/net/commands/ceo.h"
#include "server/serve.h"

SERVE_LIST(CEO_INFO)

BORN(ceo) { me.of<LogicMsg_pb::CeoInfo>().set_ceo_id(me.info().hero_id()); }
