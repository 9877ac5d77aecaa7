// The nine platforms on which games run: portable ones, consoles and computers, three of each.
#pragma once

#include "app/global/record.h"
#include "proto/scope.pb.h"

class ScopeManager {
 public:
  const Records<LogicMsg_pb::ScopeInfo>& getScopeList() const { return scope_map; }
  const Record<LogicMsg_pb::ScopeInfo>& getScope(int platform) const;
  bool getScopeIs_lock(int platform) const;        // true: it is open to the player
  bool getScopeTypeIsLock(int group) const;        // true: all three are
  int getScopeNode(int platform, int node) const;  // not 0: that node of its tree is active
  int getNowScope() const;                         // the first that isn't open yet; 9 if all are
  bool isCompleteModel() const;                    // can a console be designed

  void setScopeList(const LogicMsg_pb::ScopeInfoList& list) { scope_map = scope_list = recordsOf(list.list()); }
  void scopeChangeInfo(const LogicMsg_pb::ScopeInfoList& list);

 private:
  Records<LogicMsg_pb::ScopeInfo> scope_list, scope_map;  // the second by position: as of the last whole list
};
