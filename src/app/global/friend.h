// Friends, and those whose words are not shown.
#pragma once

#include "app/global/record.h"
#include "proto/config.pb.h"
#include "proto/friend.pb.h"

// One list holds friends and blacklisted players alike, told apart by the type of the row. Rows
// are found by target_id, the other player's account.
class FriendManager {
  using FriendInfo = LogicMsg_pb::FriendInfo;

 public:
  const Records<FriendInfo>& getFriendList() const { return friend_list; }
  const Record<FriendInfo>& getFriend(int64_t account) const { return rowOf(friend_list, &FriendInfo::target_id, account); }
  // A stranger has no row and so is not black.
  bool isBlack(int64_t account) const {
    const auto& row = getFriend(account);
    return row && row->type() == ConfigMsg_pb::FRIEND_TYPE_BLACKLIST;
  }

  void setData(const LogicMsg_pb::FriendInfoList& friends) { friend_list = recordsOf(friends.list()); }
  // Blacklisting somebody who isn't in the list yet adds a row for him.
  void change(const FriendInfo& changed) { changeOrAddRow(friend_list, &FriendInfo::target_id, changed); }
  void delete_(int64_t account) { removeRow(friend_list, &FriendInfo::target_id, account); }

 private:
  Records<FriendInfo> friend_list;
};
