// Is the client's model still what the server has, after all that may happen?
#include <fmt/format.h>

#include "app/component/net_status.h"
#include "app/csv/tables/item.h"
#include "app/global/achieve.h"
#include "app/global/ceo.h"
#include "app/global/commerce.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/friend.h"
#include "app/global/hack.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/papa.h"
#include "app/global/pass.h"
#include "app/global/sale.h"
#include "app/global/scope.h"
#include "app/global/stall.h"
#include "app/global/zonebuild.h"
#include "app/net/commands/achieve.h"
#include "app/net/commands/booth.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/gamecontest.h"
#include "app/net/commands/sale.h"
#include "app/net/commands/scope.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "app/net/commands/task.h"
#include "app/net/commands/zone.h"
#include "app/net/message.h"
#include "bytes_in_use.h"
#include "global/in_game.h"

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// An unset field reads as 0, so both are the same to a screen.
void dropEmpty(Message& message) {
  const auto* at = message.GetReflection();
  std::vector<const FieldDescriptor*> fields;
  // ListFields gives only the fields that are set. They are copied into a list first, so clearing
  // a field in the loop doesn't disturb the walk.
  at->ListFields(message, &fields);
  for (const auto* field : fields) {
    // Rows of a repeated field are cleaned inside but stay, even when nothing is left in them,
    // because their number and place carry meaning.
    if (field->is_repeated()) {
      if (field->message_type())
        for (int i = 0; i < at->FieldSize(message, field); ++i) dropEmpty(*at->MutableRepeatedMessage(&message, field, i));
    } else if (field->message_type()) {
      dropEmpty(*at->MutableMessage(&message, field));
      // The inner message is cleaned first: one that held only a 0 has size 0 by now and goes too,
      // so it equals one that was never set.
      if (at->GetMessage(message, field).ByteSizeLong() == 0) at->ClearField(&message, field);
    } else {
      const auto value = message::read(message, field->name());
      if (value == message::Value(int64_t(0)) || value == message::Value(0.0) || value == message::Value("")) at->ClearField(&message, field);
    }
  }
}
std::string text(const Message& message) {
  // The work is done on a copy, since the message given is the model's own record and must keep
  // its fields.
  const std::unique_ptr<Message> copy(message.New());
  copy->CopyFrom(message);
  dropEmpty(*copy);
  // The type's name in front keeps equal fields of different types apart once all rows are sorted
  // into one list.
  return message.GetDescriptor()->name() + " " + copy->ShortDebugString() + "\n";
}
template <class T>
void see(std::vector<std::string>& seen, const Records<T>& rows) {
  for (const auto& row : rows) seen.push_back(text(*row));
}

// All rows that screens read.
std::vector<std::string> model() {
  std::vector<std::string> seen;
  // A copy, so that clearing last_login, which is left out of the comparison, doesn't touch the
  // model.
  auto info = global->player.getPlayerInfo();
  info.clear_last_login();
  seen.push_back(text(info));
  seen.push_back(text(global->player.getPlayerFlag()));
  seen.push_back(text(global->ceo.getCeoInfor()));
  seen.push_back(text(global->commerce.getLeagueInfo()));
  seen.push_back(std::to_string(global->achieve.hasAchieveComplete()));
  for (const auto& row : global->commerce.getLeagueMemberList()) seen.push_back(text(row->member()));
  see(seen, global->employee.getEmployeeList());
  see(seen, global->friend_.getFriendList());
  see(seen, global->hack.getHackList());
  see(seen, global->mission.list());
  see(seen, global->sale.getSaleList());
  see(seen, global->develop.getDevelopList());
  for (const auto& [no, platform] : global->scope.getScopeList()) seen.push_back(text(*platform));
  for (const auto& [no, studio] : global->company.getCompanyList()) seen.push_back(text(*studio));
  see(seen, global->stall.getStallList());
  see(seen, global->zonebuild.getZoneList());
  for (int i = 1; i <= 15; ++i) see(seen, global->zonebuild.getMakeList(i));
  for (int i = 1; i <= 11; ++i) seen.push_back(text(*global->pass.getPassMapInfoById(i)));
  if (const auto& story = global->papa.getPapaMission()) seen.push_back(text(*story));
  // Counts per item are compared instead of bag rows, and an item with count 0 is left out, so it
  // reads like one that isn't in the bag.
  for (const auto& row : csv::item)
    if (const auto count = global->item.getItemNum(row.item_id)) seen.push_back(std::to_string(row.item_id) + ": " + std::to_string(count) + "\n");
  // set_difference needs sorted ranges. It also means that a different order of the same rows
  // isn't a difference.
  std::ranges::sort(seen);
  return seen;
}

template <class Rows>
auto any(const Rows& rows) {
  // For an empty list this gives a default value, a null record, which callers test before use.
  // The upper bound is size - 1 because stage::random can return both its ends.
  return rows.empty() ? typename Rows::value_type() : rows[size_t(stage::random(0, int(rows.size()) - 1))];
}

template <class List>
auto& one(List& list) {
  // The list must have a row: with none, the range would be 0 to -1. The reference leads into the
  // list itself, so a change made through it stays there.
  return *list.mutable_list(stage::random(0, list.list_size() - 1));
}

// What happens to the company, each told in the way that belongs to it.
void happen(Player& me) {
  using namespace LogicMsg_pb;
  const int item = std::array{22201, 22202, 21011, 22019}[stage::random(0, 3)];
  switch (stage::random(0, 11)) {
    case 0: return me.give(MONEY, stage::random(0, 5000));
    // Capped at what he has: with 300 in hand and a draw of 4000, 300 are taken.
    case 1: return me.take(MONEY, std::min<int64_t>(me.has(MONEY), stage::random(0, 5000)));
    case 2: return me.give(item, stage::random(1, 5));
    case 3: return me.take(item, std::min<int64_t>(me.has(item), stage::random(0, 8)));
    case 4: return me.flags().set_energy(stage::random(0, 100));
    // Gives 0 or 3, so the event is cleared about as often as it is set.
    case 5: return me.flags().set_event_id(stage::random(0, 1) * 3);
    case 6: return me.give(EXPERIENCE, stage::random(0, 9));
    case 7: {
      auto& employee = one(me.employees());
      // The server's own record is changed first and then pushed, so both sides should end with
      // the same row.
      employee.set_level(stage::random(1, 30));
      employee.set_piece(stage::random(0, 1) * 5);
      return me.push<EMPLOYEE_CHANGE_NOTIFY>(employee);
    }
    case 8: {
      auto& employee = one(me.employees());
      employee.set_status(stage::random(0, 2));
      EmployeeStatusList list;
      auto& status = *list.add_list();
      status.set_id(employee.id());
      status.set_status(employee.status());
      status.set_company_no(stage::random(0, 4));
      // The notice carries id, status and company_no only. The server's record must take over the
      // same studio number, or the next login would bring another one than the push told.
      employee.set_company_no(status.company_no());
      return me.push<EMPLOYEE_STATUS_NOTIFY>(list);
    }
    case 9: {
      auto& studio = one(me.of<CompanyInfoList>());
      studio.set_lv(stage::random(1, 5));
      return me.push<COMPANY_CHANGE_NOTIFY>(studio);
    }
    case 10: {
      auto& sale = one(me.of<SaleInfoList>());
      sale.set_is_collected(stage::random(0, 1));
      return me.push<SALE_CHANGE_NOTIFY>(sale);
    }
    case 11: {
      ScopeInfoList list;
      auto& scope = one(me.of<ScopeInfoList>());
      scope.set_nodes_flag(stage::random(0, 255));
      *list.add_list() = scope;
      return me.push<SCOPE_INFO_CHANGE_NOTIFY>(list);
    }
  }
}

// What a player does, and what comes from others.
void act(Server& server) {
  constexpr int items[] = {1, 2, 6, 7, 9, 22016, 22021, 22101, 22301};
  // Cases 0 to 7 are orders to the test server; 8 to 15 are requests that the client sends over
  // the link, and their answers change the model later.
  switch (stage::random(0, 15)) {
    case 0: server.tell(fmt::format("give {} {}", items[stage::random(0, 8)], stage::random(1, 5000))); break;
    case 1: server.tell(fmt::format("take {} {}", items[stage::random(0, 8)], stage::random(1, 300))); break;
    case 2: server.tell("visitor"); break;
    case 3: server.tell(fmt::format("achieve {}", stage::random(1, 40))); break;
    case 4: server.tell(fmt::format("hack {}", stage::random(1, 3))); break;
    case 5: server.tell("stall"); break;
    case 6: server.tell(fmt::format("win {} {} {}", stage::random(1, 11), stage::random(1, 4), stage::random(1, 3))); break;
    case 7:
      server.tell(fmt::format("count {} {}", std::array{"sale_num", "trade_num", "develop_num", "box_open"}[size_t(stage::random(0, 3))], stage::random(1, 9)));
      break;
    case 8:
      // The mission comes from the client's model, so with an empty list nothing is sent.
      if (const auto mission = any(global->mission.list()))
        app.net.send<MISSION_COMPLETE>([&](auto& request) {
          request.set_id(mission->mission_id());
          request.set_value(stage::random(0, 1));
        });
      break;
    case 9:
      // Two steps can end without a request: no building in the district, or a building that makes
      // nothing.
      if (const auto building = any(global->zonebuild.getZoneList()))
        if (const auto make = any(global->zonebuild.getMakeList(building->build_id())))
          app.net.send<MAKE_FINISH>([&](auto& request) { request.set_id(make->id()); });
      break;
    // The id is drawn from 1 to 15 without a look at the model, so it may name a building the
    // player doesn't have.
    case 10: app.net.send<BUILDING_LV_UP>([](auto& request) { request.set_id(stage::random(1, 15)); }); break;
    case 11: app.net.send<BUILDING_SPEED_UP>([](auto& request) { request.set_id(stage::random(1, 15)); }); break;
    case 12:
      if (const auto stall = any(global->stall.getStallList())) app.net.send<STALL_FINISH>([&](auto& request) { request.set_id(stall->pos()); });
      break;
    case 13:
      if (const auto one = any(global->friend_.getFriendList())) app.net.send<FRIEND_DELETE>([&](auto& request) { request.set_id(one->target_id()); });
      break;
    case 14:
      app.net.send<PASS_REWARD_GET>([](auto& request) {
        request.set_id(stage::random(1, 11));
        request.set_value(stage::random(1, 3));
      });
      break;
    case 15: app.net.send<ACHIEVEMENT_REWARD_GET>([](auto& request) { request.set_id(stage::random(1, 40)); }); break;
  }
}

// All that screens read is what a new login brings.
void expectTheServersModel(InGame& game) {
  // Read before leave(), which renews the model: this is what pushes and answers have built up.
  // login() then fills an empty model from the server's lists.
  const auto before = model();
  game.leave();
  game.login("old");
  std::vector<std::string> gone, come;
  const auto after = model();
  std::ranges::set_difference(before, after, std::back_inserter(gone));
  std::ranges::set_difference(after, before, std::back_inserter(come));
  // One list holds rows only the client had, the other rows only the server has. They can't share
  // a row, so they are equal only when both are empty. A row seen twice before and once after
  // shows up in the first.
  EXPECT_EQ(gone, come) << "the client knew something else than the server";
}

}  // namespace

TEST_F(InGame, AfterTenThousandChangesTheModelIsWhatTheServerHas) {
  login("old");
  auto& me = server.player("old");
  for (int i = 0; i < 10000; ++i) {
    // Changes alternate: an even step changes the company on the server, an odd one sends an order
    // or a request.
    if (i % 2)
      act(server);
    else
      server.act([&] { happen(me); });
    // One frame after each 25 steps makes 400 frames in all, so many changes travel together and
    // requests are drawn from a model that lags behind.
    if (i % 25 == 24) server.play(1 / 60.);
  }
  server.play(0.1);
  // Staff can be reached by the list and by kind; after all the moves both ways must lead to the
  // same record.
  for (const auto& employee : global->employee.getEmployeeList()) EXPECT_EQ(global->employee.getEmployee(employee->employee_id()), employee);
  expectTheServersModel(*this);
}

TEST_F(InGame, AnHourWithTwoHundredCutsCostsNothing) {
  app.enterScene("LoginScene");  // a bare one; the window that logs in again needs a scene
  server.play(0.1);
  // Replaces the fixture's hook, which logs in by itself, with the game's own window. The
  // fixture's destructor clears the hook again.
  upward::linkStatus = NetStatus::show;
  login("old");
  for (int cuts = 0; cuts < 200; ++cuts) {
    for (int i = 0; i < 5; ++i) act(server);
    if (cuts % 2) server.play(1 / 60.);  // some answers are under way as it happens, some have come
    server.tell("cut");
    // These changes fall between the cut and the next play, so the new login has to make up for
    // them.
    for (int i = 0; i < 5; ++i) server.act([&] { happen(server.player("old")); });
    // 200 rounds of 18 seconds are 3600, the hour in the test's name.
    server.play(18);
    ASSERT_TRUE(global->comm.logined) << "after " << cuts + 1;
  }
  expectTheServersModel(*this);
}

TEST_F(InGame, AThousandAccountsLeaveNothingBehind) {
  size_t before = 0;
  for (int i = 0; i < 1000; ++i) {
    // Measured after 100 logins, so that what is allocated once and kept isn't taken for a leak.
    // The 900 logins that follow may add less than 100,000 bytes, about 111 each.
    if (i == 100) before = bytesInUse();
    login(i % 2 ? "ann" : "old");
    // entered isn't set back between the rounds, so it must equal the number of logins so far.
    ASSERT_EQ(entered, i + 1);
    global->toggleAccount();
    // The log would grow with the rounds, and its own bytes would count as left behind.
    log = {};
  }
  EXPECT_LT(bytesInUse(), before + 100'000);
}
