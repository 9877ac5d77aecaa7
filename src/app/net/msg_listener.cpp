/*
 * Keeps the listeners of each command in order of registration and calls them when a packet comes.
 * cmd_map_ leads from command to listeners, and obj_map_ from owner to commands, so that an owner
 * can be removed as a whole. Removal marks an entry, and the sweep every two seconds erases it
 * when no dispatch is under way.
 */
#include "app/net/msg_listener.h"

#include <algorithm>
#include <stdexcept>

#include "app/net/msg.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "stage/loop.h"

MsgListener::MsgListener() : sweep_(stage::every(2, [this] { clearRemovedListens(); })) {}
MsgListener::~MsgListener() { stage::cancel(sweep_); }

void MsgListener::addListen(int cmd, const void* owner, Heard call, int key) {
  if (!owner) throw std::logic_error("listen object must exists!");
  if (!call) throw std::logic_error("listen callback function must exists!");
  auto& cmds = obj_map_[owner];
  if (std::ranges::find(cmds, cmd) == cmds.end()) cmds.push_back(cmd);
  auto& listens = cmd_map_[cmd];
  // Shared, because a listener may register itself again while it runs; the dispatch still holds
  // the old function.
  auto shared = std::make_shared<const Heard>(std::move(call));
  const auto old = std::ranges::find_if(listens, [=](const Listen& l) { return l.owner == owner && l.key == key; });
  if (old == listens.end()) {
    listens.push_back({owner, key, std::move(shared)});
  } else {
    old->call = std::move(shared);
    // The command may still stand in remove_cmds_, but the sweep erases only entries that are
    // marked at that moment.
    old->removed = false;
  }
}

void MsgListener::removeListen(int cmd, const void* owner, bool forget) {
  const auto found = cmd_map_.find(cmd);
  if (found == cmd_map_.end()) return;
  remove_cmds_.push_back(cmd);
  for (auto& listen : found->second)
    if (listen.owner == owner) listen.removed = true;
  const auto cmds = obj_map_.find(owner);
  if (!forget || cmds == obj_map_.end()) return;
  std::erase(cmds->second, cmd);
  if (cmds->second.empty()) obj_map_.erase(cmds);
}

void MsgListener::removeListenByObj(const void* owner) {
  // Taken out of the map first, so that the loop walks a list nothing else can change.
  // removeListen() then needn't forget anything.
  const auto cmds = obj_map_.extract(owner);
  if (cmds.empty()) return;
  for (const int cmd : cmds.mapped()) removeListen(cmd, owner);
}

void MsgListener::clearRemovedListens() {
  // Erasing during a dispatch would shift entries under its index and could destroy the list it
  // refers to.
  if (walks_ || remove_cmds_.empty()) return;  // the timer comes again
  printft("--- do clear removed listeners ...");
  for (const int cmd : std::exchange(remove_cmds_, {})) {
    const auto found = cmd_map_.find(cmd);
    if (found == cmd_map_.end()) continue;
    std::erase_if(found->second, [](const Listen& listen) { return listen.removed; });
    if (found->second.empty()) cmd_map_.erase(found);
  }
}

void MsgListener::retire() {
  for (auto& [cmd, listens] : cmd_map_)
    for (auto& listen : listens) listen.removed = true;
  global_listen_ = nullptr;
}

void MsgListener::trigger(int cmd, std::string_view body, int error) {
  // Called through a copy, since it may replace or clear the global listener while it runs.
  if (global_listen_) stage::guarded("global listener", Heard(global_listen_), cmd, body, error);
  const auto found = cmd_map_.find(cmd);
  if (found == cmd_map_.end() || std::ranges::all_of(found->second, &Listen::removed)) {  // the window that asked has closed since
    if (upward::logined()) helper::msg::errorCheck(body, error);
    return;
  }
  auto& listens = found->second;
  ++walks_;
  // Goes by index because a listener may add others and so move the vector. The count is fixed
  // beforehand, so those added now first hear the next packet.
  for (size_t i = 0, n = listens.size(); i < n; ++i) {
    if (listens[i].removed) continue;
    const auto call = listens[i].call;  // what it does may move the list
    stage::guarded("listener", *call, cmd, body, error);
  }
  --walks_;
}
