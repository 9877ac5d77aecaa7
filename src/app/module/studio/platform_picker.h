// Which platform a game is made for: the company's own, its consoles, and those that research will open.
#pragma once

#include <functional>

#include "app/system/popup_layer.h"
#include "proto/console.pb.h"
#include "proto/develop.pb.h"
#include "stage/list.h"

namespace platforms {
using Console = LogicMsg_pb::ConsoleInfo;
bool isPlatform(const Console& console);  // one of the nine; they are told as consoles, too
bool isOpen(const Console& console);
bool isOver(const Console& console);  // used up, or its licence has ended
void toResearch(int platform);        // the set-up waits out of sight
}  // namespace platforms

// What a game will cost on the platform that was chosen.
using Quoted = std::function<void(const LogicMsg_pb::DevelopCostResp& quote, const platforms::Console& platform)>;
namespace doors {
// Nothing in the game leads here:
// one platform at a time: for a studio, a subject and a type, beginning with this one.
inline constexpr Door<Quoted, int, int, int, int64_t> studioWorkGuiChose{"app.module.studio.StudioWorkGuiChose"};
}  // namespace doors

class PlatformPicker {
 public:
  using Console = platforms::Console;
  PlatformPicker(stage::Node& layout, std::function<void(const Console&)> pick);

  void setList(const LogicMsg_pb::ConsoleInfoList& list);  // sorts it, and leaves out what can't be used any more
  bool haveDiy() const;                                    // a console, of the company's own or licensed
  void open(stage::Node& button);
  void close();
  void fill();

 private:
  void show(stage::Node& row, const Console& console, bool striped);
  stage::Ref<stage::Node> layout_, panel_, item_, catcher_;
  stage::Ref<stage::List> list_;
  std::vector<Console> platforms_;
  std::function<void(const Console&)> pick_;
};
