// Every game that is made or sold, as a round button for a hub: how far it is. The first tap collects it, or asks what to do with it; the
// next one hurries it. Each tap is a "TAB_CHANGED". Nothing in the game leads here.
#pragma once

#include "app/net/listens.h"
#include "proto/develop.pb.h"
#include "proto/sale.pb.h"
#include "stage/bars.h"

class WorkProgress final : public stage::Node, protected Listens {
 public:
  WorkProgress();
  void onReflash();  // asks the server again
  void show(const LogicMsg_pb::DevelopInfoList& games);
  void show(const LogicMsg_pb::SaleInfoList& sales);

  // ---- For whoever shows it ----
  void hide_light();          // nothing is chosen any more
  void stop_pao(int64_t id);  // its button stands still
  void stop_kai(int64_t id);  // it wobbles, and is gone

 private:
  struct Task {
    int64_t id;
    int64_t begin, end;
    int studio, item;
    bool sale;
    LogicMsg_pb::DevelopInfo game = {};
  };
  template <GameCmd... changes>
  void follow();
  void attached() override { hear(); }
  void detached() override { hush(); }
  void onEnter() override { onReflash(); }
  void layOut();
  void watch(stage::Node& button, const Task& task);
  void comeStars(stage::Node& button);  // for what has just begun
  stage::Ref<stage::Node> buttonOf(int64_t id) const;
  void press(stage::Node& button, const Task& task);
  void choose(stage::Node& button, const Task& task);

  LogicMsg_pb::DevelopInfoList develop_list_;
  LogicMsg_pb::SaleInfoList sale_list_;
  stage::Ref<stage::Node> main_node_;
  std::vector<stage::Ref<stage::Node>> buttons_;
};
