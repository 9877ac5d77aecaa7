/*
 * Shows how one wanted thing can be had, and leads there. show() keeps the wanted condition and
 * picks one of three views: friends' aid and game cards share pop_bg with a list of staff, while
 * any other item uses pop_bg1 with the building that makes it. list() turns kinds of employee into
 * sorted rows, and a touched row goes to choose(), which either refuses with a message or closes
 * the window through close_ and goes on to the studio or the talent market. ask() and choose()
 * read the condition that show() stored, so show() must come first.
 */
#include "app/module/npc/ways.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "app/app.h"
#include "app/comm/staff_status.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/studio.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/global/scope.h"
#include "app/helper/icons.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/helper/time.h"
#include "app/module/npc/doors.h"
#include "app/module/npc/order.h"
#include "app/module/studio/making.h"
#include "app/system/node_ext.h"
#include "stage/layout.h"
#include "stage/list.h"

using namespace stage;

namespace {

// The order matters twice: list() sorts rows by this number, and number minus one picks the
// state's text. Counting starts at 1 so that stateOf() can return 0 for a person who gets no row.
enum State { idle = 1, at_work, no_desk, not_hired };
// Indexed by building id minus one, so the order must follow the ids in the garden table.
constexpr const char* houses[] = {"panel_restaurant", "panel_library", "panel_hospital", "panel_travel", "panel_laboratory"};

struct Source {
  int building = 0;
  std::string_view name;
  int64_t seconds = 0;
};
// Looks through the five products of every building that has a panel in houses. The search doesn't
// stop at a match, so the last one found wins, and building stays 0 when nothing makes the item.
Source sourceOf(int64_t item) {
  Source found;
  for (const auto& row : csv::garden_building) {
    const std::pair<csv::Number, csv::Number> products[] = {
        {row.produce1, row.time1}, {row.produce2, row.time2}, {row.produce3, row.time3}, {row.produce4, row.time4}, {row.produce5, row.time5}};
    for (const auto& [product, seconds] : products)
      if (row.id <= int64_t(std::size(houses)) && product == item) found = {int(row.id), row.name, seconds};
  }
  return found;
}

// Any status other than the three named gives 0, and list() then leaves that person out.
int stateOf(int kind) {
  const auto& employee = global->employee.getEmployee(kind);
  if (!employee) return not_hired;
  switch (employee->status()) {
    case staff_status::idle: return idle;
    case staff_status::unseated: return no_desk;
    case staff_status::busy: return at_work;
    default: return 0;
  }
}

}  // namespace

// The order is kept by reference, not copied, so it has to outlive this object. The touch on
// friend_btn is tied once here and reads wanted_ only when it happens, so a later show() needs no
// new handler.
Ways::Ways(Node& window, const LogicMsg_pb::MissionInfo& order, std::function<void()> close)
    : window_(&window), pop_bg_(window.child("pop_bg")), pop_bg1_(window.child("pop_bg1")), order_(order), close_(std::move(close)) {
  pop_bg_->child("friend_btn")->onTouch(app.commClickHandler([this] { ask(); }));
}

void Ways::show(const ConfigMsg_pb::MissionCondition& wanted) {
  wanted_ = wanted;
  const int64_t item = wanted.type_id();
  const bool friends = MissionManager::isFriendAid(item), game = isGameCard(item);
  pop_bg_->setVisible(friends || game);
  pop_bg1_->setVisible(!friends && !game);
  for (const char* only : {"friend_btn", "percent"}) pop_bg_->child(only)->setVisible(friends);
  pop_bg_->child("level")->setVisible(game);
  // Set before fitList(), which reads it. Only the game view lets the list reach down, since the
  // friends' view needs that room for its button.
  to_the_foot_ = game;
  fitList();
  if (friends) return showFriends(item);
  game ? showGame(item) : showProduct(item);
}

// Lying, it reaches down to where friends are asked.
void Ways::fitList() {
  constexpr float foot = 112;
  const auto list = pop_bg_->child<List>("list");
  // The layout is revised first, so that the extra height is added to a freshly laid out list.
  // fitList() runs on each show(), and the 112 must not pile up.
  reviseLayout(*list);
  if (!to_the_foot_ || !view().lying()) return;
  list->setSize({list->size().w, list->size().h + foot});
  // Moving by half of the added height, 56 of 112, makes the list grow at one end instead of both.
  list->setPosition(list->position() - Point{0, foot / 2});
}

void Ways::showGame(int64_t item) {
  const auto* game = helper::logic::gameCsv(item);
  if (!game) return;
  const auto row = csv::item(item);
  auto parts = csv::texts(row->name, ',');
  // Missing parts become empty texts, so parts[0] and parts[1] can be read even when the name
  // holds no comma.
  parts.resize(3);
  const std::string tag = helper::logic::getQualityRichTag(int(row->quality)), platform = LANG("SCOPE_NAME_", int(game->scope));
  const auto say = [&](const char* node, const char* key, std::string_view name) {
    setRich(*pop_bg_->child<Label>(node), LANG(key, {{"tag", tag}, {"name", name}}));
  };
  say("them", "NPC_GAME1", parts[0]);
  say("type", "NPC_GAME2", parts[1]);
  say("level", "NPC_GAME3", platform);
  std::vector<int> kinds;
  // Whoever has the game's subject among his own subjects is a candidate, hired or not.
  for (const auto& one : csv::employee)
    if (std::ranges::count(csv::numbers(one.game_subject), game->subject)) kinds.push_back(int(one.employee_id));
  list(kinds);
}

void Ways::showFriends(int64_t item) {
  const auto row = csv::item(item);
  const auto about = csv::texts(row->des1);  // what it is for; behind it somebody's remark
  setRich(*pop_bg_->child<Label>("them"), row->name);
  setRich(*pop_bg_->child<Label>("type"), about.empty() ? "" : about[0]);
  showRequests();
  std::vector<int> kinds;
  for (const auto& one : csv::employee) kinds.push_back(int(one.employee_id));
  list(kinds);
}

void Ways::showRequests() {
  // With 5 allowed and 2 used, 3 are left. The button only changes its tone at none left and can
  // still be touched, which is why ask() counts again.
  const int64_t most = global->player.flag_friend_assist_ask_max(), left = most - global->player.flag_friend_assist_ask_times();
  setRich(*pop_bg_->child<Label>("percent"), LANG("NPC_FRIEND_AID", {{"num1", left}, {"num2", most}}));
  setTone(*pop_bg_->child<Button>("friend_btn"), left > 0 ? "go" : "off");
}

void Ways::showProduct(int64_t item) {
  const auto row = csv::item(item);
  const Source source = sourceOf(item);
  setRich(*pop_bg1_->child<Label>("name"), helper::logic::getQualityRichTag(int(row->quality), true) + std::string(row->name));
  setRich(*pop_bg1_->child<Label>("from"), source.building ? LANG("NPC_ITEM_GET", {{"name", source.name}}) : "");
  setRich(*pop_bg1_->child<Label>("time"), source.building ? "<*99999>" + helper::time::intToCountDown(source.seconds) : "");
  const auto go = pop_bg1_->child<Button>("btn");
  // Hidden when no building was found, which also keeps the handler from reading houses at -1.
  // Building 1 leads to houses[0], the restaurant.
  go->setVisible(source.building > 0);
  go->onTouch(
      app.commClickHandler([house = source.building] { helper::links::toLoading({.company = false, .parent = "panel_studio", .child = houses[house - 1]}); }));
}

// One row for each person, whatever his stars; who can begin at once stands first.
void Ways::list(const std::vector<int>& kinds) {
  std::map<std::string_view, int> people;
  for (const int kind : kinds) {
    const auto face = csv::employee(kind)->head;
    // Kinds with the same face count as one person. The first kind stands until a hired one turns
    // up: of 11 and 12 with one face, 12 is kept if only 12 is hired.
    if (!people.contains(face) || global->employee.getEmployee(kind)) people[face] = kind;
  }
  std::vector<Person> rows;
  for (const auto& [face, kind] : people)
    if (const int state = stateOf(kind)) rows.push_back({kind, state});
  // Sorts by state, then by studio level, then by kind so that equal rows keep a fixed order. The
  // ~ turns the level round: ~5 is less than ~3, so the higher studio comes first.
  const auto place = [](const Person& one) {
    const auto& employee = global->employee.getEmployee(one.kind);
    const auto& studio = global->company.getCompany(employee ? employee->company_no() : 0);
    return std::tuple(one.state, studio ? ~studio->lv() : 0, one.kind);
  };
  std::ranges::sort(rows, {}, place);
  const auto list = pop_bg_->child<List>("list");
  list->removeItems();
  for (const Person& person : rows) {
    const auto row = copyOf(*window_->child("panel"));
    if (!list->items().size()) row->setName("NPCTaskRow1");
    const auto& employee = global->employee.getEmployee(person.kind);
    // An arrested person keeps the place that his state gives him and only reads differently. The
    // employee may be read here because the states up to at_work exist only for somebody hired.
    const int shown = person.state <= at_work && employee->is_arrested() ? staff_status::arrested : person.state - 1;
    const auto who = csv::employee(person.kind);
    row->child<Sprite>("icon")->setPicture(helper::logic::getStaffPath(who->head));
    setRich(*row->child<Label>("name"), LANG("NPC_EMPL_STATE", shown, {{"name", who->name}}));
    // The person is copied into the handler, as rows ends with this method while the touch comes
    // later.
    row->onTouch(app.commClickHandler([this, person] { choose(person); }));
    list->append(row);
  }
  list->jumpTo(0);
}

// The state dates from when the row was made, but the employee is looked up afresh, so an arrest
// since then is still noticed. The refusals come before close_(), which leaves the window open for
// another choice.
void Ways::choose(const Person& person) {
  const auto& employee = global->employee.getEmployee(person.kind);
  const auto refuse = [](const char* why) { helper::pop::message(LANG(why)); };
  if (employee && employee->is_arrested()) return refuse("NPC_STAFF_ASSERT");
  if (person.state == no_desk) return refuse("NPC_EMPL_SET");
  if (person.state == not_hired) {
    close_();
    return helper::links::toTalentMarket();
  }
  if (!employee || app.getCurSceneName() != "MainScene") return;
  const auto& studio = global->company.getCompany(employee->company_no());
  if (!studio || studio->status() > 0 || studio->is_lv_up()) return refuse("NPC_STAFF_BUSY");
  if (employee->is_in_stall()) return refuse("NPC_STAFF_BOOTH");
  if (employee->is_out() || employee->is_in_travel()) return refuse("HACK_CAN_NOT_CHOUSE");
  if (MissionManager::isFriendAid(wanted_.type_id())) {
    // The number is read before close_(), and nothing after that call reads a member of this
    // object. Keep it so, since the window belongs to whoever gave close_.
    const int no = employee->company_no();
    close_();
    toStudio(no);
    return void(doors::studioWork(no));
  }
  const auto* game = helper::logic::gameCsv(wanted_.type_id());
  // A true getScopeIs_lock() is what lets the choice go on; false refuses.
  if (!game || !global->scope.getScopeIs_lock(int(game->scope))) return refuse("NPC_NOT_GET_SCOPE");
  const int no = studio->no(), style = studio->decorate(), now = studio->lv();
  // Tells whether a studio of this style makes the game's type at the given level. It reads the
  // table row unchecked, so the level must have one.
  const auto makes = [&](int level) { return std::ranges::count(csv::numbers(csv::studio(style, level)->game_type), game->type) > 0; };
  close_();
  if (makes(now)) {
    toStudio(no);
    return void(doors::studioType(no, {}, int(game->subject), int(game->type), game->scope));
  }
  // The studio is still too low, so the lowest level that makes this type is named: if levels 1 to
  // 3 lack it and 4 has it, the message says 4. The first level without a row ends the search, and
  // then no message appears.
  for (int level = 1; csv::studio(style, level); ++level)
    if (makes(level)) return helper::pop::message(LANG("NPC_STAFF_LEVEL", {{"num", level}}));
}

void Ways::toStudio(int no) { helper::links::toLoading({.parent = "panel_studio", .child = "studio_" + std::to_string(no)}); }

void Ways::ask() {
  if (global->player.flag_friend_assist_ask_times() >= global->player.flag_friend_assist_ask_max())
    return helper::pop::message(LANG("NPC_FRIEND_AID_NO_TIMES"));
  doors::askFriends(order_.mission_id(), wanted_.type_id(), wanted_.num(), order_.expire_time());
}
