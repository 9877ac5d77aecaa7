// What a hub can have at its edges: games on their way, and a bar of tabs.
#include "app/component/bottom_tabs.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/module/studio/work_progress.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

LogicMsg_pb::DevelopInfoList games() {
  LogicMsg_pb::DevelopInfoList games;
  for (const auto& [item, left] : {std::pair{1001, 20}, {1012, 45}, {3168, 0}, {6014, 90}, {12225, 150}}) {
    auto& game = *games.add_list();
    game.set_id(item);
    game.set_item_id(item);
    game.set_begin_time(int32_t(global->comm.server_time) - 60);
    game.set_end_time(int32_t(global->comm.server_time) + left);
  }
  return games;
}

}  // namespace

PAGE("busy", [](Node& page) {
  global.renew();
  const auto layout = gallery::lay(page, "busy");
  const auto work = make<WorkProgress>();
  layout->child("work")->add(work);
  work->show(games());

  const std::vector<BottomTabs::Tab> all{{"#ui/tasks", "MAIN_IMG_MISSION"},
                                         {"#ui/bag", "MAIN_IMG_STORE"},
                                         {"#ui/box", "MAIN_IMG_BOX"},
                                         {"#ui/medal", "MAIN_IMG_ACHIEVE"},
                                         {"#ui/mail", "MAIN_IMG_MAIL"}};
  const auto tabs = make<BottomTabs>(all);
  const auto chosen = layout->child<Label>("chosen");
  tabs->on<TabChange>("TAB_CHANGED", [=](const TabChange& to) { chosen->setText(LANG(all[size_t(to.index) - 1].caption)); });
  tabs->setPosition(layout->child("tabs")->centre());
  layout->child("tabs")->add(tabs);
});
