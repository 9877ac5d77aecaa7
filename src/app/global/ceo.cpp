#include "app/global/ceo.h"

#include "app/global/hears.h"
#include "app/net/commands/ceo.h"

AT_LOGIN(CEO_INFO) {}
