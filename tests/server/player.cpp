/*
 * Changes what a player has and turns the changes into words for his client. Requests and timers
 * alter the record, flags, bag and staff, mostly through give and take. tellChanges then compares
 * them with the copies last told and queues the differences in words_. settle sends that queue,
 * the answer and after_ in this order, or keeps the queued words in waiting_ while the client
 * isn't ready. A login goes through enter, then ready, and the next settle delivers what has
 * waited.
 */
#include "server/player.h"

#include <algorithm>
#include <ctime>

#include "app/comm/staff_status.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/studio.h"
#include "app/global/employee.h"
#include "app/net/commands/calendar.h"
#include "app/net/commands/player.h"
#include "app/net/commands/rank.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/store.h"
#include "proto/logic.pb.h"
#include "server/economy.h"
#include "server/port.h"
#include "server/serve.h"
#include "server/staff.h"
#include "server/tasks.h"
#include "server/worst.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

std::string wording(std::string_view text) { return std::string(lang::translated(text)); }
// The words are found anywhere in the name, so "xdamnx" is refused. So is an empty name.
bool decent(std::string_view name) {
  for (const std::string_view word : {"笨蛋", "傻瓜", "stupid", "damn"})
    if (name.find(word) != name.npos) return false;
  return !name.empty();
}
void refuse(const std::string& why, int code) { throw Refusal(wording(why), code); }

Player::Player(std::string account, int zone, std::string file) : Keep(std::move(file)), account(std::move(account)), zone(zone) {}

// ---- What it has ----

namespace {

// A resource's place in the record or the flags. Paid money and points count as money and points.
struct Purse {
  google::protobuf::Message* where;
  const char* field;
};
// An item without a case gives a null `where`, which sends callers on to the rows of the bag. get
// and set need a purse that isn't null.
Purse purse(Player& player, int item) {
  switch (item) {
    case MONEY:
    case ITEM_PAID_MONEY: return {&player.info(), "money"};
    case POINT:
    case ITEM_PAID_POINT: return {&player.info(), "point"};
    case APTITUDE: return {&player.flags(), "aptitude"};
    case EXPERIENCE: return {&player.info(), "exp"};
    case DATA_POINT: return {&player.flags(), "data_point"};
    case DEV_POINT: return {&player.flags(), "dev_point"};
    case SCOPE_POINT_1: return {&player.flags(), "scope_point_1"};
    case SCOPE_POINT_2: return {&player.flags(), "scope_point_2"};
    case SCOPE_POINT_3: return {&player.flags(), "scope_point_3"};
    default: return {nullptr, nullptr};
  }
}

// Reflection insists on the getter of the field's exact type, so the width is looked up first.
int64_t get(const Purse& purse) {
  const auto* field = purse.where->GetDescriptor()->FindFieldByName(purse.field);
  const auto* at = purse.where->GetReflection();
  return field->cpp_type() == field->CPPTYPE_INT64 ? at->GetInt64(*purse.where, field) : at->GetInt32(*purse.where, field);
}
// A 32-bit field stops at INT32_MAX instead of wrapping round to a negative amount.
void set(const Purse& purse, int64_t value) {
  const auto* field = purse.where->GetDescriptor()->FindFieldByName(purse.field);
  const auto* at = purse.where->GetReflection();
  if (field->cpp_type() == field->CPPTYPE_INT64)
    at->SetInt64(purse.where, field, value);
  else
    at->SetInt32(purse.where, field, int32_t(std::min<int64_t>(value, INT32_MAX)));
}

// The fields of `now` that differ from `told`; one that is gone is there with its empty value.
template <class M>
M changes(const M& told, const M& now) {
  M changed;
  const auto* at = now.GetReflection();
  for (int i = 0; i < now.GetDescriptor()->field_count(); ++i) {
    const auto* field = now.GetDescriptor()->field(i);
    const auto take = [&](auto read, auto write) {
      // Getters give the default for an unset field, so unset and 0 count as equal. Writing the
      // value marks the field as present even if it is 0, so has_money() on the result means
      // "money has changed".
      if ((at->*read)(now, field) != (at->*read)(told, field)) (at->*write)(&changed, field, (at->*read)(now, field));
    };
    using google::protobuf::Reflection;
    using Field = google::protobuf::FieldDescriptor;
    switch (field->cpp_type()) {
      case Field::CPPTYPE_INT32: take(&Reflection::GetInt32, &Reflection::SetInt32); break;
      case Field::CPPTYPE_INT64: take(&Reflection::GetInt64, &Reflection::SetInt64); break;
      case Field::CPPTYPE_STRING: take(&Reflection::GetString, &Reflection::SetString); break;
      // This throws at the first comparison, whether or not the field is set: a new field of
      // another kind in the record or the flags needs a case here first.
      default: throw std::logic_error(field->full_name() + " is of a kind that changes don't follow");
    }
  }
  return changed;
}

}  // namespace

// ---- Changes ----

int64_t Player::has(int item) {
  if (const auto found = purse(*this, item); found.where) return get(found);
  // The same item can lie in several rows, since add() opens a new one each time.
  int64_t count = 0;
  for (const auto& row : see<ItemInfoList>().list())
    if (row.item_id() == item) count += row.item_num();
  return count;
}

void Player::give(int item, int64_t count, int reason) {
  if (count < 0) throw std::logic_error("a gift below zero");
  // The reason waits in reason_ until the next tellChanges. A later gift without a reason leaves
  // it in place.
  if (reason) reason_ = reason;
  if (item == EXPERIENCE) return learn(count);
  if (const auto found = purse(*this, item); found.where) return set(found, get(found) + count);
  const auto kind = csv::item(item);
  if (!kind) refuse(LANG("SERVER_NO_ITEM", {{"id", item}}));
  // Cards become a colleague or his pieces and don't enter the bag themselves.
  if (kind->item_type == item_type::staff_card && count > 0) return join(item, count);
  auto& rows = *items().mutable_list();
  const auto row = std::ranges::find_if(rows, [=](const ItemInfo& info) { return info.item_id() == item; });
  if (row != rows.end()) return row->set_item_num(int32_t(row->item_num() + count));
  ItemInfo added;
  added.set_item_id(item);
  added.set_item_num(int32_t(count));
  add(added);
}

// The last level has no row after it and gives 0, which ends the loop in learn.
int32_t experienceFrom(int level) { return csv::company_exp(level + 1) ? int32_t(csv::company_exp(level)->exp) : 0; }

// The new level is told before its money, which belongs to the celebration that opens then. Everybody is wide awake again.
void Player::learn(int64_t experience) {
  auto& record = info();
  int64_t exp = record.exp() + experience, money = 0, points = 0;
  // One gift can bring several levels. With 90 of 100 and a gift of 150, 240 leaves 140; if the
  // next level needs 120, that is passed too and 20 remain.
  while (record.next_exp() && exp >= record.next_exp()) {
    exp -= record.next_exp();
    record.set_level(record.level() + 1);
    const auto row = csv::company_exp(record.level());
    record.set_next_exp(experienceFrom(record.level()));
    money += row->money;
    points += row->point;
  }
  // At the last level next_exp is 0, so what is left over is dropped. Below it, exp is already
  // less than next_exp.
  record.set_exp(int32_t(std::min<int64_t>(exp, record.next_exp())));
  if (!money && !points) return;
  for (auto& employee : *employees().mutable_list()) {
    if (employee.energy() >= employee.energy_max()) continue;
    employee.set_energy(employee.energy_max());
    push<EMPLOYEE_CHANGE_NOTIFY>(employee);
  }
  // This also uses up a reason that was set before, so that earlier changes don't go out as part
  // of the level's reward.
  tellChanges();
  give(MONEY, money, PM_CHANGE_LV_UP);
  // Having no reason of their own, the points share the one that the money has just set.
  give(POINT, points);
  tellChanges();
}

// The first pass only checks and adds up what is missing, in points; the second takes what is
// there. If 100 coins are asked, 40 are there and fill_price is 0.05, the player pays the 40 coins
// and 60 * 0.05 = 3 points.
void Player::take(std::initializer_list<std::pair<int, int64_t>> costs) {
  double missing = 0;
  for (const auto& [item, count] : costs) {
    if (count < 0) throw std::logic_error("a price below zero");
    const auto less = count - has(item);
    if (less <= 0) continue;
    const auto row = csv::item(item);
    // Points can't stand in for points, nor for an item without a positive fill_price.
    if (item == POINT || row->fill_price <= 0) refuse(LANG("SERVER_NOT_ENOUGH", {{"name", row->name}}));
    missing += double(less) * row->fill_price;
  }
  for (const auto& [item, count] : costs) pay(item, std::min(count, has(item)));
  if (missing > 0) {
    // The small addition keeps a sum like 2.9999999 from becoming 2. Other fractions are cut off,
    // 3.7 to 3, but something missing costs at least one point.
    const auto points = std::max<int64_t>(1, int64_t(missing + 1e-6));
    // Points that were themselves among the costs are gone by now, so they can't be spent twice.
    // The record has already changed when this throws.
    if (has(POINT) < points) refuse(LANG("SERVER_NOT_ENOUGH", {{"name", csv::item(POINT)->name}}));
    pay(POINT, points);
  }
  // The check for a waiting timer keeps further purchases from starting a second one.
  if (has(MONEY) < cheapestGame() && !waits("broke")) start("broke", 20);
}

// Counts the staff who aren't in a stall and the game types of the studios. A studio whose
// decoration and level have no row adds no types.
int64_t Player::cheapestGame() {
  std::vector<int> kinds, types;
  for (const auto& employee : see<EmployeeInfoList>().list())
    if (!employee.is_in_stall()) kinds.push_back(EmployeeManager::kindOf(employee.employee_id()));
  for (const auto& studio : see<CompanyInfoList>().list())
    if (const auto row = csv::studio(studio.decorate(), studio.lv()))
      for (const auto type : csv::numbers(row->game_type)) types.push_back(int(type));
  return economy::cheapestGame(kinds, types);
}

// There is as much.
void Player::pay(int item, int64_t count) {
  if (const auto found = purse(*this, item); found.where) return set(found, get(found) - count);
  // Rows are emptied in their order: 4 taken from rows of 3 and 5 leaves 0 and 4. The empty ones
  // are erased after the loop, so that it doesn't change the list it walks.
  auto& rows = *items().mutable_list();
  for (auto& row : rows) {
    if (row.item_id() != item) continue;
    const auto taken = std::min<int64_t>(row.item_num(), count);
    row.set_item_num(int32_t(row.item_num() - taken));
    count -= taken;
  }
  rows.erase(std::remove_if(rows.begin(), rows.end(), [](const ItemInfo& row) { return row.item_num() <= 0; }), rows.end());
}

// Opens a row with a new id even if the bag has the item already. The type comes from the table
// and replaces the caller's, if the table knows the item.
ItemInfo& Player::add(ItemInfo item) {
  item.set_id(Server::one().newId());
  if (const auto row = csv::item(item.item_id())) item.set_item_type(int32_t(row->item_type));
  return *items().add_list() = item;
}

void Player::join(int kind, int64_t count) {
  const auto row = csv::employee(kind);
  const auto here = std::ranges::find(*employees().mutable_list(), kind, [](const auto& one) { return EmployeeManager::kindOf(one.employee_id()); });
  const bool works = here != employees().mutable_list()->end();
  EmployeeInfo& colleague = works ? *here : hire(kind);
  // A newcomer's first card is used up by hiring him. At 10 pieces a card, 3 cards give 20 pieces
  // to a newcomer and 30 to someone who works here. For a newcomer, hire has refused an unknown
  // kind before row is read.
  const int64_t pieces = (works ? count : count - 1) * row->piece_count;
  if (pieces <= 0 || row->piece_id <= 0) return;
  give(int(row->piece_id), pieces);
  // The pieces are in the bag by now; the colleague's own count has to follow it before he is told
  // to the client.
  colleague.set_piece(int32_t(colleague.piece() + pieces));
  push<EMPLOYEE_CHANGE_NOTIFY>(colleague);
}

EmployeeInfo& Player::hire(int kind) {
  const auto row = csv::employee(kind);
  if (!row) refuse(LANG("SERVER_NO_STAFF", {{"id", kind}}));
  auto& hired = *employees().add_list();
  hired.set_id(Server::one().newId());
  hired.set_account_id(id());
  hired.set_employee_id(kind);
  hired.set_level(1);
  hired.set_star(1);
  hired.set_quality(int32_t(row->quality));
  hired.set_status(staff_status::unseated);
  // Must come before the next line, which copies energy_max: nothing else here sets it for a new
  // row.
  refresh(hired);
  hired.set_energy(hired.energy_max());
  push<EMPLOYEE_CHANGE_NOTIFY>(hired);
  return hired;
}

// ---- Time ----

int64_t Player::start(const std::string& what, double seconds, int64_t id) {
  return startUntil(what, Server::one().now() + Server::one().lasting(seconds), id);
}

int64_t Player::startUntil(const std::string& what, int64_t due, int64_t id) {
  // An unknown name fails here, at the start, instead of when the timer is due.
  if (!serving::timers().contains(what)) throw std::logic_error("nothing happens when " + what);
  // The time stands first because runTimers finds the earliest timer by comparing these arrays.
  notes("timers").push_back({due, what, id});
  next_timer_ = std::min(next_timer_, due);
  return due;
}

// Removes every timer with this name and id. next_timer_ may then be too early, which costs
// runTimers one look at the list and no more.
void Player::stop(const std::string& what, int64_t id) {
  auto& timers = notes("timers");
  for (size_t i = 0; i < timers.size();)
    if (timers[i][1] == what && timers[i][2] == id)
      timers.erase(i);
    else
      ++i;
}

bool Player::waits(const std::string& what, int64_t id) {
  return std::ranges::any_of(notes("timers"), [&](const auto& timer) { return timer[1] == what && timer[2] == id; });
}

void Player::dawn() {
  const time_t time = Server::one().now();
  std::tm day = *std::localtime(&time);
  // A number for each local date: 31 December 2024 is 124365 and 1 January 2025 is 125000.
  const int today = day.tm_year * 1000 + day.tm_yday;
  day.tm_hour = day.tm_min = day.tm_sec = 0;
  ++day.tm_mday;
  // mktime turns a day past the month's end into the first of the next. This is set before the
  // return below, or runTimers would come back here on each call for the rest of the day.
  next_day_ = std::mktime(&day);
  if (notes("day") == today) return;
  notes("day") = today;
  for (const auto& begin : serving::days()) begin(*this);
}

void Player::runTimers() {
  const int64_t now = Server::one().now();
  if (now >= next_day_ && exists()) Server::one().act([this] { dawn(); });
  // next_timer_ is a lower bound. At 100 with timers for 90, 95 and 130, two rounds run a handler;
  // the third finds 130, moves the bound there and leaves `due` null, which ends the loop. Without
  // timers the bound is INT64_MAX.
  while (now >= next_timer_) {
    nlohmann::json due;
    Server::one().act([&] {
      auto& timers = notes("timers");
      const auto next = std::min_element(timers.begin(), timers.end());  // they begin with the time
      next_timer_ = next == timers.end() ? INT64_MAX : next->at(0).get<int64_t>();
      if (now < next_timer_) return;
      due = *next;
      timers.erase(next);
    });
    // The timer has left the list before its handler runs, in an act of its own, so the handler
    // can start the same timer again.
    if (!due.is_null()) stage::guarded("timer of the server", [&] { Server::one().act([&] { serving::timers().at(due[1])(*this, due[2]); }); });
  }
}

// ---- Words to the client ----

void Player::say(int cmd, std::string body) {
  touch();
  // What changed before this word is queued before it.
  tellChanges();
  words_.push_back({cmd, std::move(body)});
}

void Player::tellChanges() {
  // Goes straight to words_, as say() would call tellChanges again.
  const auto tell = [&]<class M>(int cmd, const M& message) { words_.push_back({cmd, message.SerializeAsString()}); };
  const int reason = std::exchange(reason_, 0);

  const auto& info = see<PlayerInfo>();
  auto record = changes(told_info_, info);
  // Stays set until settle, so several changes in one request lead to one recount.
  recount_ |= record.has_money() || record.has_fans();
  if (record.ByteSizeLong()) {
    if (record.has_money()) {
      MoneyChangeNotify money;
      money.set_money(info.money());
      money.set_type(reason);
      tell(MONEY_CHANGE_NOTIFY, money);
    }
    if (record.has_point()) {
      PointChangeNotify point;
      point.set_point(info.point());
      point.set_type(reason);
      tell(POINT_CHANGE_NOTIFY, point);
    }
    if (record.has_fans()) {
      FansChangeNotify fans;
      fans.set_fans(info.fans());
      // The difference from what was told last: 100 fans then and 130 now give 30. It has to be
      // read before told_info_ is replaced.
      fans.set_change1(info.fans() - told_info_.fans());
      tell(FANS_CHANGE_NOTIFY, fans);
    }
    // These three have had their own notifications; what remains goes out together.
    record.clear_money();
    record.clear_point();
    record.clear_fans();
    if (record.ByteSizeLong()) tell(PLAYER_INFO_CHANGE_NOTIFY, record);
    told_info_ = info;
  }

  const auto& flags = see<PlayerFlag>();
  const auto flag = changes(told_flags_, flags);
  if (flag.ByteSizeLong()) {
    tell(PLAYER_FLAG_CHANGE_NOTIFY, flag);
    // The body is empty because the flags just queued carry the new values.
    if (flag.has_data_point()) words_.push_back({DATA_POINT_CHANGE_NOTIFY, ""});
    if (flag.has_scope_point_1() || flag.has_scope_point_2() || flag.has_scope_point_3()) words_.push_back({SCOPE_POINT_CHANGE_NOTIFY, ""});
    told_flags_ = flags;
  }

  // The told copies are up to date by now. If one of these hooks pushes a word, tellChanges runs
  // again inside it and must not find the same level or fame as news.
  if (record.has_level() || record.has_fame())
    for (const auto& learn : serving::growths()) learn(*this);
  tellItems();
}

void Player::tellItems() {
  std::map<int64_t, int> items;
  ItemInfoList added;
  Base_pb::Int64IDValueArray removed;
  // Tells how many are left, not how many went: from 5 to 3 it sends 3, and 0 for a row that is
  // gone.
  const auto remain = [&](int64_t id, int count) {
    auto& row = *removed.add_array();
    row.set_id(id);
    row.set_value(count);
  };
  for (const auto& row : see<ItemInfoList>().list()) {
    const auto told = told_items_.find(row.id());
    const int before = told == told_items_.end() ? 0 : told->second;
    if (row.item_num() > before) *added.add_list() = row;
    if (row.item_num() < before) remain(row.id(), row.item_num());
    items.emplace(row.id(), row.item_num());
  }
  for (const auto& [id, count] : told_items_)
    if (!items.contains(id)) remain(id, 0);
  if (removed.array_size()) words_.push_back({ITEM_REMOVE_NOTIFY, removed.SerializeAsString()});
  if (added.list_size()) words_.push_back({ITEM_ADD_NOTIFY, added.SerializeAsString()});
  told_items_ = std::move(items);
}

void Player::settle(const Word* answer) {
  tellChanges();
  // Comes after tellChanges, which sets the flag, and before words_ is sent, so that words from
  // the recount go out in this round.
  if (std::exchange(recount_, false)) recountHoldings(*this);
  const auto out = [this](std::vector<Word>& words) {
    for (auto& word : std::exchange(words, {})) {
      // Without a ready client words wait if one is known, and are dropped otherwise. The answer
      // below needs just a caller, so a login can be answered before ready().
      if (caller_ && ready_)
        Server::one().send(*caller_, word.cmd, word.body);
      else if (known_)
        waiting_.push_back(std::move(word));
    }
  };
  out(words_);
  if (answer && caller_) Server::one().send(*caller_, answer->cmd, answer->body);
  out(after_);
  // A client that stays away too long loses the whole queue, and nothing more is gathered until
  // the next enter.
  if (waiting_.size() > 1000) {
    waiting_.clear();
    known_ = false;
  }
}

void Player::forget() {
  words_.clear();
  after_.clear();
  reason_ = 0;
  // Lies before any current time, so the next runTimers reads the list afresh instead of relying
  // on a bound from timers that may have been undone.
  next_timer_ = 0;
}

// ---- Coming and going ----

void Player::create(int hero) {
  auto& record = info();
  record.set_account_id(Server::one().newId());
  record.set_account(account);
  record.set_sid(zone);
  record.set_server_id(zone);
  record.set_partner_id(1);
  record.set_hero_id(hero);
  record.set_create_time(int32_t(Server::one().now()));
  for (const auto& born : serving::births()) born(*this);
  dawn();
  // A "top" account passes through both live and crown: its level, fame and fans are then
  // overwritten, while money and points are added to what live gave.
  if (hasPast()) live();
  if (account.starts_with("top")) crown();
  if (worst::is(this)) worst::fill(*this);
}

bool Player::hasPast() const { return account.starts_with("old") || account.starts_with("top") || worst::is(this); }

void Player::live() {
  auto& record = info();
  record.set_level(std::max(record.level(), 20));
  // next_exp belongs to the level and has to be set again whenever the level is set by hand.
  record.set_next_exp(experienceFrom(record.level()));
  record.set_create_time(record.create_time() - lived);
  record.set_fame(record.fame() + 1900);  // even the trading house knows its name
  record.set_fans(record.fans() + 2500);
  give(MONEY, 400'000);
  give(POINT, 600);
  for (const auto& lived : serving::lives()) lived(*this);
}

void Player::crown() {
  auto& record = info();
  record.set_level(int32_t(csv::company_exp.size()));
  // 0 marks the last level, so learn raises it no further.
  record.set_next_exp(0);
  record.set_fame(40'000);
  record.set_fans(60'000);
  give(MONEY, 50'000'000);
  give(POINT, 10'000);
  for (const auto& crowned : serving::crownings()) crowned(*this);
}

PlayerInfo Player::enter(Caller& caller, bool again) {
  // A new login takes the place of the old connection, which is detached from the player before it
  // hangs up.
  if (caller_) {
    caller_->player = nullptr;
    caller_->hangUp();
  }
  caller_ = &caller;
  caller.player = this;
  ready_ = greets_ = false;
  // With ready_ false, words still queued go to waiting_, not to the new caller. A fresh login
  // then clears that queue except for its news; a return keeps it.
  settle(nullptr);
  if (!again)
    forgetAllButNews();
  else if (!known_)
    told_flags_.Clear();  // nobody asks for the flags again, so they are told whole
  known_ = true;
  double power = 0;
  for (const auto& employee : see<EmployeeInfoList>().list()) {
    const auto& can = employee.final_attrs();
    power += can.attr1() + can.attr2() + can.attr3() + can.attr4() + can.attr5() + can.attr6();
  }
  info().set_power(int32_t(power));
  auto record = info();  // 0 as his last login shows the client a new role
  info().set_last_login(int32_t(Server::one().now()));
  // The client gets the record as the result of enter, so the new power and login time aren't told
  // again as changes.
  told_info_ = info();
  return record;
}

// The record and the lists hold all that has happened, but not that it did: who slept through a season's end hears of it in the morning.
// So does who finds fewer coins than he left, for all pay days at once.
void Player::forgetAllButNews() {
  std::deque<Word> news;
  SalaryPayNofity wages;
  for (auto& word : std::exchange(waiting_, {})) {
    // Each such word replaces the one before, so the latest remains.
    if (word.cmd == RANK_CHANGE_NOTIFY) news = {std::move(word)};
    if (SalaryPayNofity paid; word.cmd == SALARY_PAY_NOTIFY && paid.ParseFromString(word.body)) {
      // Pay of 300 for one day and 600 for two becomes one word: 900 for three days.
      wages.set_salary(wages.salary() + paid.salary());
      wages.set_days(wages.days() + paid.days());
    }
  }
  if (wages.salary()) news.push_back({SALARY_PAY_NOTIFY, wages.SerializeAsString()});
  waiting_ = std::move(news);
}

void Player::ready() {
  ready_ = greets_ = true;
  touch();
  // What waited is older than what this request has queued, so it goes in front. The next settle
  // sends it.
  words_.insert(words_.begin(), std::make_move_iterator(waiting_.begin()), std::make_move_iterator(waiting_.end()));
  waiting_.clear();
}

void Player::unsay(int cmd) {
  std::erase_if(waiting_, [=](const Word& word) { return word.cmd == cmd; });
}

// known_ and waiting_ are left as they are, so words go on gathering for a client that comes back.
void Player::leave() {
  caller_ = nullptr;
  ready_ = false;
}
