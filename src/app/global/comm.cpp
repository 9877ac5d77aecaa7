#include "app/global/comm.h"

#include <utility>

#include "app/global/global.h"

void CommManager::updateServerTime(int64_t seconds, bool from_server) {
  server_time = seconds;
  if (!from_server) return;
  const auto before = std::exchange(last_heart_time, seconds);
  if (before && seconds - *before > 200) global->toggleAccount();
}
