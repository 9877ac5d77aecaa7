// The nine platforms on which games run: portable ones, consoles and computers, three of each.
#pragma once

#include <map>

#include "app/global/record.h"
#include "proto/scope.pb.h"

class ScopeManager {
 public:
  const std::map<int, Record<LogicMsg_pb::ScopeInfo>>& getScopeList() const { return scope_map; }  // 1 to 9
  const Record<LogicMsg_pb::ScopeInfo>& getScope(int platform) const;
  bool getScopeIs_lock(int platform) const;        // true: it is open to the player
  bool getScopeTypeIsLock(int group) const;        // true: all three are
  int getScopeNode(int platform, int node) const;  // not 0: that node of its tree is active
  int getNowScope() const;                         // the first that isn't open yet; 9 if all are
  bool isCompleteModel() const;                    // can a console be designed

  void setScopeList(const LogicMsg_pb::ScopeInfoList& list);
  void scopeChangeInfo(const LogicMsg_pb::ScopeInfoList& list);

 private:
  Records<LogicMsg_pb::ScopeInfo> scope_list;
  std::map<int, Record<LogicMsg_pb::ScopeInfo>> scope_map;  // by position in the last whole list
};
