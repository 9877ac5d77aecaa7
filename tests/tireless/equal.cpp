/*
 * Compares, message by message, what the client has in global with what the server answers for the
 * same player. views() maps a command to a function that packs the client's state into that
 * command's answer type; heldBy() gets the server's answer to the same command, and difference()
 * sets the two side by side. compareWithServer() walks the commands of hears::atLogin() and
 * gathers counts and reports. Both sides are read at the moment of the call, so a change that the
 * client has not heard of yet counts as a difference.
 */
#include "tireless/equal.h"

#include <google/protobuf/util/message_differencer.h>

#include <functional>
#include <map>
#include <memory>

#include "app/csv/tables/guide.h"
#include "app/csv/tables/map.h"
#include "app/global/achieve.h"
#include "app/global/ceo.h"
#include "app/global/commerce.h"
#include "app/global/company.h"
#include "app/global/dev_match.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/friend.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/hack.h"
#include "app/global/hears.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/papa.h"
#include "app/global/pass.h"
#include "app/global/player.h"
#include "app/global/record.h"
#include "app/global/sale.h"
#include "app/global/scope.h"
#include "app/global/stall.h"
#include "app/global/tips.h"
#include "app/global/zonebuild.h"
#include "app/net/command_table.h"
#include "app/net/commands/achieve.h"
#include "app/net/commands/announcement.h"
#include "app/net/commands/booth.h"
#include "app/net/commands/ceo.h"
#include "app/net/commands/commerce.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/gamecontest.h"
#include "app/net/commands/guide.h"
#include "app/net/commands/hack.h"
#include "app/net/commands/player.h"
#include "app/net/commands/sale.h"
#include "app/net/commands/scope.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/store.h"
#include "app/net/commands/studio.h"
#include "app/net/commands/task.h"
#include "app/net/commands/zone.h"
#include "server/serve.h"
#include "server/worst.h"

using google::protobuf::Message, google::protobuf::util::MessageDifferencer;

namespace {

// ---- What the client shows, as the server would say it ----

using Shown = std::function<std::unique_ptr<Message>()>;

template <GameCmd C, class Get>
std::pair<const int, Shown> whole(Get get) {
  // The getter is copied into the lambda, as the map of views outlives this call. It runs only
  // when a comparison asks, so the state is read fresh each time.
  return {C, [=] { return std::make_unique<typename Command<C>::Answer>(get()); }};
}

template <class Row>
const Row& rowIn(const Record<Row>& record) {
  return *record;
}
// For lists that the client keeps filed under a key: the key is dropped, and the row alone goes
// into the answer.
template <class Key, class Row>
const Row& rowIn(const std::pair<Key, Record<Row>>& filed) {
  return *filed.second;
}
template <GameCmd C, class Get>
std::pair<const int, Shown> rows(Get get) {
  // Works for answers whose rows are in a repeated field called list, which add_list() extends by
  // one.
  return whole<C>([=] {
    typename Command<C>::Answer answer;
    for (const auto& row : get()) *answer.add_list() = rowIn(row);
    return answer;
  });
}

LogicMsg_pb::GuideStatusList lessons() {
  LogicMsg_pb::GuideStatusList all;
  for (const auto& row : csv::guide)
    if (const auto* guide = global->guide.getGuideInfoById(int(row.id))) *all.add_list() = *guide;
  return all;
}

Records<LogicMsg_pb::MakeInfo> makes() {
  Records<LogicMsg_pb::MakeInfo> all;
  // The client gives makes by building, while the answer has them all in one list, so the
  // buildings are joined.
  for (const auto& building : global->zonebuild.getZoneList())
    for (const auto& make : global->zonebuild.getMakeList(building->build_id())) all.push_back(make);
  return all;
}

Records<LogicMsg_pb::PassMapInfo> countries() {
  Records<LogicMsg_pb::PassMapInfo> all;
  for (const auto& row : csv::map)
    if (const auto& country = global->pass.getPassMapInfoById(int(row.map_id))) all.push_back(country);
  return all;
}

Records<LogicMsg_pb::PapaMissionInfo> story() {
  const auto& now = global->papa.getPapaMission();
  // There is one mission at most, so the list has one row or none.
  return now ? Records<LogicMsg_pb::PapaMissionInfo>{now} : Records<LogicMsg_pb::PapaMissionInfo>();
}

const std::map<int, Shown>& views() {
  // An entry with an empty function is known but not compared; a command without an entry is
  // reported by compareWithServer().
  static const std::map<int, Shown> all = {
      rows<ITEM_GET_LIST>([] { return global->item.list(); }),
      whole<PLAYER_FLAG_GET>([] { return global->player.getPlayerFlag(); }),
      rows<EMPLOYEE_LIST>([] { return global->employee.getEmployeeList(); }),
      rows<DEVELOP_LIST>([] { return global->develop.getDevelopList(); }),
      rows<SALE_LIST>([] { return global->sale.getSaleList(); }),
      rows<COMPANY_LIST>([] { return global->company.getCompanyList(); }),
      rows<MISSION_GET_LIST>([] { return global->mission.list(); }),
      whole<GUIDE_LIST>(lessons),
      whole<CEO_INFO>([] { return global->ceo.getCeoInfor(); }),
      rows<BUILDING_LIST>([] { return global->zonebuild.getZoneList(); }),
      rows<MAKE_LIST>(makes),
      rows<ACHIEVEMENT_LIST>([] { return global->achieve.list(); }),
      rows<SCOPE_INFO_LIST>([] { return global->scope.getScopeList(); }),
      rows<STALL_LIST>([] { return global->stall.getStallList(); }),
      rows<PASS_MAP_INFO_LIST>(countries),
      rows<DEV_MATCH_INFO_LIST>([] { return global->devMatch.getMatchList(); }),
      rows<FRIEND_LIST>([] { return global->friend_.getFriendList(); }),
      rows<HACK_INFO_LIST>([] { return global->hack.getHackList(); }),
      rows<PAPA_MISSION_LIST>(story),
      whole<LEAGUE_GET_INFO>([] { return global->commerce.getLeagueInfo(); }),
      rows<LEAGUE_GET_MEMBER_LIST>([] { return global->commerce.getLeagueMemberList(); }),
      {NOTICE_INFO_LIST, {}},   // news, each told once
      {DEVELOP_TIPS_LIST, {}},  // the client alone knows which he has just seen
  };
  return all;
}

// ---- What the server holds ----

std::string answerTo(Player& me, int command) {
  // The player's record is taken straight from his state, not from a handler.
  if (command == PLAYER_INFO_CHANGE_NOTIFY) return me.see<LogicMsg_pb::PlayerInfo>().SerializeAsString();
  // Of the commands asked here, only HACK_INFO_LIST gets a request with the player's id; the
  // others get an empty body.
  Command<HACK_INFO_LIST>::Request mine;
  mine.set_id(me.id());
  return serving::handlers().at(command)(me, command == HACK_INFO_LIST ? mine.SerializeAsString() : "");
}

std::unique_ptr<Message> heldBy(Player& me, const CommandRow& command) {
  auto body = answerTo(me, command.command);
  // For a player that worst::is() picks, the client is measured against what worst::said() makes
  // of the body, not against the handler's own answer.
  if (worst::is(&me)) body = worst::said(me, command.command, body);
  // The type is known only at run time, by its descriptor. New() hands over a message that the
  // unique_ptr then owns.
  std::unique_ptr<Message> held(google::protobuf::MessageFactory::generated_factory()->GetPrototype(command.answer)->New());
  held->ParseFromString(body);
  return held;
}

std::string difference(const Message& held, const Message& shown) {
  // The client keeps the login before, and of the friends only the rows; others' companies grow without a word.
  static const auto untold = {LogicMsg_pb::PlayerInfo::descriptor()->FindFieldByName("last_login"),
                              LogicMsg_pb::FriendInfoList::descriptor()->FindFieldByName("friend_max"),
                              LogicMsg_pb::FriendInfo::descriptor()->FindFieldByName("info"), LogicMsg_pb::LeagueMember::descriptor()->FindFieldByName("info")};
  MessageDifferencer differencer;
  for (const auto* field : untold) differencer.IgnoreField(field);
  // Otherwise the ignored fields would fill the report without being differences.
  differencer.set_report_ignores(false);
  differencer.set_message_field_comparison(MessageDifferencer::EQUIVALENT);  // a 0 may be left out
  // Order does not count, and rows are paired by likeness, so a changed row is reported by its
  // field and not as one lost and one new.
  differencer.set_repeated_field_comparison(MessageDifferencer::AS_SMART_SET);
  std::string report;
  // Must come before Compare(), which writes the report as it goes.
  differencer.ReportDifferencesToString(&report);
  return differencer.Compare(held, shown) ? "" : report;
}

int rowsOf(const Message& message) {
  // An answer without a repeated list counts as one row.
  const auto* list = message.GetDescriptor()->FindFieldByName("list");
  return list && list->is_repeated() ? message.GetReflection()->FieldSize(message, list) : 1;
}

}  // namespace

Comparison compareWithServer(Player& me) {
  Comparison all;
  const auto compare = [&](const CommandRow& command, const Message& shown) {
    const auto held = heldBy(me, command);
    ++all.lists;
    all.rows += rowsOf(*held);
    if (const auto report = difference(*held, shown); !report.empty())
      all.differences.push_back("the client shows otherwise than the server holds: " + std::string(command.name) + "\n" + report);
  };
  compare(*commandRow(PLAYER_INFO_CHANGE_NOTIFY), global->player.getPlayerInfo());
  for (const auto& [command, heard] : hears::atLogin()) {
    const auto& row = *commandRow(command);
    // What the server has no handler for cannot be asked; it is skipped before the lookup in
    // answerTo() would throw.
    if (!serving::handlers().contains(command)) continue;
    const auto view = views().find(command);
    if (view == views().end())
      all.differences.push_back("nobody compares " + std::string(row.name) + ": tests/tireless/equal.cpp says how the client shows each list");
    else if (view->second)
      compare(row, *view->second());
  }
  return all;
}
