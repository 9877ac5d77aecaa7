// Which platform a game is made for: the company's own, its consoles, and those that research will open.
#pragma once

#include <functional>

#include "proto/console.pb.h"
#include "stage/list.h"

class PlatformPicker {
 public:
  using Console = LogicMsg_pb::ConsoleInfo;  // the nine platforms are told as consoles, too
  PlatformPicker(stage::Node& layout, std::function<void(const Console&)> pick);

  void setList(const LogicMsg_pb::ConsoleInfoList& list);  // sorts it, and leaves out what can't be used any more
  bool haveDiy() const;                                    // a console, of the company's own or licensed
  void open(stage::Node& button);
  void close();
  void fill();

 private:
  void show(stage::Node& row, const Console& console, bool striped);
  void toResearch(int platform);
  stage::Ref<stage::Node> layout_, panel_, item_, catcher_;
  stage::Ref<stage::List> list_;
  std::vector<Console> gine_list_;
  std::function<void(const Console&)> pick_;
};
