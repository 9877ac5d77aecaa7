// One account: what it has, the few ways in which that changes, and what its client is told.
#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/config/ids.h"
#include "app/net/command.h"
#include "proto/player.pb.h"
#include "proto/staff.pb.h"
#include "proto/store.pb.h"
#include "proto/studio.pb.h"
#include "server/keep.h"

struct Caller;

// What give() and take() know besides the rows of the item table.
inline constexpr int MONEY = ITEM_MONEY, POINT = ITEM_POINT, APTITUDE = ITEM_APTITUDE, EXPERIENCE = ITEM_EXPERIENCE, DATA_POINT = ITEM_DATA_POINT;
inline constexpr int DEV_POINT = ITEM_DEV_POINT, SCOPE_POINT_1 = ITEM_SCOPE_POINT_1, SCOPE_POINT_2 = ITEM_SCOPE_POINT_2, SCOPE_POINT_3 = ITEM_SCOPE_POINT_3;

// Leaves everything as it was before the request, and tells the player why.
struct Refusal : std::runtime_error {
  Refusal(const std::string& why, int code) : std::runtime_error(why), code(code) {}
  int code;
};
[[noreturn]] void refuse(const std::string& why, int code = 1);
int32_t experienceFrom(int level);           // to the next one; 0: there is none
std::string wording(std::string_view text);  // as players read it: res/text/server.csv has the English
bool decent(std::string_view name);          // may others read it

class Player final : public Keep {
 public:
  Player(std::string account, int zone, std::string file);

  const std::string account;  // a robot's begins with "robot"
  const int zone;
  int64_t id() { return see<LogicMsg_pb::PlayerInfo>().account_id(); }

  // ---- What it has. More of it by kind: of<LogicMsg_pb::StallInfoList>() ----
  LogicMsg_pb::PlayerInfo& info() { return of<LogicMsg_pb::PlayerInfo>(); }
  LogicMsg_pb::PlayerFlag& flags() { return of<LogicMsg_pb::PlayerFlag>(); }
  LogicMsg_pb::ItemInfoList& items() { return of<LogicMsg_pb::ItemInfoList>(); }
  LogicMsg_pb::EmployeeInfoList& employees() { return of<LogicMsg_pb::EmployeeInfoList>(); }

  // A row of a list that it has, to change or to erase: me.row<StallInfoList>(&StallInfo::pos, 3, "这个摊位没有人"), or that refusal.
  template <class List, class Key>
  auto row(Key key, int64_t value, const char* refusal) {
    auto& rows = *of<List>().mutable_list();
    const auto found = std::ranges::find(rows, value, key);
    if (found == rows.end()) refuse(refusal);
    return found;
  }
  LogicMsg_pb::EmployeeInfo& employee(int64_t id) { return *row<LogicMsg_pb::EmployeeInfoList>(&LogicMsg_pb::EmployeeInfo::id, id, "没有这名员工"); }
  LogicMsg_pb::CompanyInfo& studio(int no) { return *row<LogicMsg_pb::CompanyInfoList>(&LogicMsg_pb::CompanyInfo::no, no, "没有这间工作室"); }

  // ---- Changes. Money, points, flags, the player's record and the bag reach the client by themselves ----
  int64_t has(int item);
  void give(int item, int64_t count = 1, int reason = 0);  // an item, or a resource by its item id; reason: a PointMoneyChangeTypes value
  int64_t cheapestGame();                                  // what its people can make for the least money
  void take(int item, int64_t count = 1) { take({{item, count}}); }
  void take(std::initializer_list<std::pair<int, int64_t>> costs);  // points pay for what is missing and has a price; else it refuses
  LogicMsg_pb::ItemInfo& add(LogicMsg_pb::ItemInfo item);           // a thing of its own, such as a finished game
  LogicMsg_pb::EmployeeInfo& hire(int kind);                        // tells the client, too
  void join(int kind, int64_t count);                               // staff cards: who works here already leaves his pieces

  // ---- Time ----
  int64_t start(const std::string& what, double seconds, int64_t id = 0);    // WHEN(what) runs then; gives the time for the record's field
  int64_t startUntil(const std::string& what, int64_t due, int64_t id = 0);  // when that second is settled already
  void stop(const std::string& what, int64_t id = 0);
  bool waits(const std::string& what, int64_t id = 0);
  void runTimers();

  // ---- Words to the client, in the order in which things happen; the answer follows them ----
  template <GameCmd C>
  void push(const typename Command<C>::Answer& message) {
    say(C, message.SerializeAsString());
  }
  template <GameCmd C>
  void push() {
    say(C, "");
  }
  template <GameCmd C>
  void pushAfter(const typename Command<C>::Answer& message) {
    after_.push_back({C, message.SerializeAsString()});
  }
  void say(int cmd, std::string body);

  // ---- For the server ----
  struct Word {
    int cmd;
    std::string body;
  };
  bool exists() { return see<LogicMsg_pb::PlayerInfo>().has_account_id(); }
  void create(int hero);
  bool hasPast() const;  // somebody who looks at a grown company
  static constexpr int lived = 100 * 86400;
  void live();                                                // a hundred days go by: LIVED of every domain
  void crown();                                               // it has got everywhere: CROWNED of every domain
  LogicMsg_pb::PlayerInfo enter(Caller& caller, bool again);  // logged in: the lists are asked for, nothing is pushed yet
  void ready();                                               // the client stands in the game and hears all that has waited
  bool greeted() { return std::exchange(greets_, false); }    // once after that
  void leave();
  void unsay(int cmd);  // what waits for the client of this kind: it reads the whole now
  Caller* caller() const { return caller_; }
  void tellChanges();
  void settle(const Word* answer);  // sends what has gathered, around the answer if there is one
  void forget();                    // unsays it

 private:
  void learn(int64_t experience);
  void tellItems();
  void dawn();  // DAY of every domain, once a day
  void forgetAllButNews();
  void pay(int item, int64_t count);
  Caller* caller_ = nullptr;
  bool ready_ = false;        // the client stands in the game
  bool greets_ = false;       // and has just come
  bool known_ = false;        // a client has what was told so far, and may come back for the rest
  std::deque<Word> waiting_;  // until it is ready
  std::vector<Word> words_, after_;
  LogicMsg_pb::PlayerInfo told_info_;
  LogicMsg_pb::PlayerFlag told_flags_;
  std::map<int64_t, int> told_items_;  // how many of each
  int reason_ = 0;
  bool recount_ = false;  // missions count the money and the fans
  int64_t next_timer_ = 0, next_day_ = 0;
};
