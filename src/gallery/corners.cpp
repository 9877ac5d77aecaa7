// Finished rooms that nothing in the game leads to yet.
#include <functional>

#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/system/popup_layer.h"
#include "gallery/gallery.h"

using namespace stage;

PAGE("corners", [](Node& page) {
  global.renew();
  auto& flag = global->player.getPlayerFlag();
  flag.set_point_to_money_times_2_max(12);
  flag.set_point_to_money_fee_2(5);
  flag.set_sys_mission_time(global->comm.server_time + 600);
  const auto layout = gallery::lay(page, "corners");
  gallery::onTap(*layout->child("btn_coins"), [] { openModule("app.module.main.AddCoin", {std::function<void()>()}); });
  gallery::onTap(*layout->child("btn_visitor"), [] { openModule("app.module.npc.NPCRefresh"); });
  gallery::onTap(*layout->child("btn_banner"), [] { openModule("app.module.npc.NPCTaskShow"); });
});
