// Every game that is made or sold, as a round button for a hub: how far it is. A tap collects it, or asks what to do with it; a second one
// hurries it. Each tap is a "TAB_CHANGED".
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

 private:
  struct Task {
    int64_t id;
    int64_t begin, end;
    int studio, item;
    bool sale;
  };
  void attached() override { hear(); }
  void detached() override { hush(); }
  void onEnter() override { onReflash(); }
  void layOut();
  void watch(stage::Node& button, const Task& task);
  static void showState(stage::Node& button, const Task& task);
  void press(stage::Node& button, const Task& task);
  void choose(stage::Node& button, const Task& task);
  static void hurry(const Task& task);

  LogicMsg_pb::DevelopInfoList develop_list_;
  LogicMsg_pb::SaleInfoList sale_list_;
  stage::Ref<stage::Node> main_node_;
};
