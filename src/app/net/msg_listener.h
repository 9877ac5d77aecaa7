// Who hears which command. A removal only marks; a timer sweeps, so a list never shrinks while it is walked.
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

using Heard = std::function<void(int cmd, std::string_view body, int error)>;

class MsgListener {
 public:
  MsgListener();
  ~MsgListener();
  MsgListener(const MsgListener&) = delete;

  void addListen(int cmd, const void* owner, Heard call, int key);
  void removeListen(int cmd, const void* owner, bool forget = false);
  void removeListenByObj(const void* owner);
  void setGlobalListen(Heard call) { global_listen_ = std::move(call); }
  void clearRemovedListens();
  void retire();  // a new registry has taken over: nobody here hears any more

  void trigger(int cmd, std::string_view body, int error);

 private:
  struct Listen {
    const void* owner;
    int key;
    std::shared_ptr<const Heard> call;
    bool removed = false;
  };
  std::unordered_map<int, std::vector<Listen>> cmd_map_;
  std::unordered_map<const void*, std::vector<int>> obj_map_;
  std::vector<int> remove_cmds_;
  Heard global_listen_;
  int walks_ = 0;  // dispatches under way
  int sweep_;
};
