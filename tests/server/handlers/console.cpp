// Consoles: the nine platforms, those that companies design for themselves, and the market where they sell each other licences.
#include "app/net/commands/console.h"

#include <algorithm>
#include <array>

#include "app/comm/console_source.h"
#include "app/config/limits.h"
#include "app/csv/tables/game_console_init.h"
#include "app/csv/tables/game_console_option.h"
#include "app/helper/console_design.h"
#include "app/helper/mystring.h"
#include "proto/scope.pb.h"
#include "server/games.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;
using helper::console::Design;

namespace {

using namespace console_source;
constexpr int own_ids = 1000;  // the first ones are the platforms'
// A day in seconds, and how many offers the robots keep on the market together.
constexpr int on_sale = 86'400, offers_of_robots = 6;

// One counter for designs, consoles and offers alike, so no two of them share an id. It is kept in
// the world's notes; where there is none yet, the first id given out is 1001.
int64_t nextId() {
  auto& last = Server::one().world().notes("console")["last"];
  last = (last.is_number() ? last.get<int64_t>() : own_ids) + 1;
  return last.get<int64_t>();
}

// ---- Design ----

bool complete(Player& me, int type) {
  // Each type rests on three platforms: type 1 on 1 to 3, type 2 on 4 to 6, type 3 on 7 to 9. The
  // list is read by position, so it has to be in the order of the ids. An expire time other than 0
  // means not open yet.
  for (int id = type * 3 - 2; id <= type * 3; ++id)
    if (me.of<ScopeInfoList>().list(id - 1).expire_time()) return false;
  return true;
}

Design designOf(const ConsoleDevStartReq& wish) {
  const auto percent = [](int value) {
    // Negative percentages pass as well: in C++ the remainder of an exact multiple is 0 whatever
    // its sign.
    return value >= helper::console::least_percent && value <= helper::console::most_percent && value % helper::console::percent_step == 0;
  };
  // Here dev_time and energy_cost are numbers of options, counted from 1, and not yet seconds or
  // energy. The table turns them into values when the design is begun.
  if (wish.dev_time() < 1 || wish.dev_time() > helper::console::mostTime() || wish.energy_cost() < 1 || wish.energy_cost() > helper::console::mostEnergy() ||
      !percent(wish.dev_cost_add()) || !percent(wish.sale_add()))
    refuse("这样的主机造不出来");
  return {.type = wish.type(), .time = wish.dev_time(), .energy = wish.energy_cost(), .cost = wish.dev_cost_add(), .sale = wish.sale_add()};
}

int drawQuality() {
  int quality = 0;
  // Takes one chance after the other from the draw until nothing is left. If the first two were
  // 0.5 and 0.3, a draw of 0.7 would leave 0.2, then less than 0, and stop at quality 10. The test
  // for 40 comes first and keeps the index at 3 or below.
  for (double drawn = stage::random(0., 1.); quality < 40 && (drawn -= economy::console_chances[size_t(quality) / 10]) > 0;) quality += 10;
  return quality;
}

ConsoleInfo build(const ConsoleDevInfo& design, int quality) {
  const auto row = csv::game_console_init(design.type());
  // Quality comes in tens, so 0 to 40 gives grades 0 to 4. A higher one would throw at the table
  // of hours below.
  const int grade = quality / 10;
  ConsoleInfo made;
  made.set_id(nextId());
  made.set_name(design.name());
  made.set_type(design.type());
  made.set_quality(quality);
  made.set_source_type(own);
  made.set_dev_time(design.dev_time());
  // The finished console holds four times the design's energy: 15 becomes 60.
  made.set_energy_cost(design.energy_cost() * 4);
  made.set_dev_cost_add(design.dev_cost_add());
  made.set_sale_add(design.sale_add());
  made.set_use_lv(stage::random(int(row->use_lv_min), int(row->use_lv_max)));
  made.set_use_times(int32_t(row->use_times));
  made.set_use_times_max(made.use_times());
  made.set_auth_times(int32_t(row->auth_times));
  made.set_auth_times_max(made.auth_times());
  made.set_auth_hour(std::array{6, 12, 24, 48, 72}.at(size_t(grade)));
  made.set_cost(int32_t(economy::consoleWorth(design.type(), grade)));
  made.set_sale_add_ex(grade * 2);
  made.set_get_time(int32_t(Server::one().now()));
  auto& bonus = *made.mutable_attrs();
  // The setters stand in an array so that an attribute can be picked by its number.
  const std::array set{&Attributes::set_attr1, &Attributes::set_attr2, &Attributes::set_attr3,
                       &Attributes::set_attr4, &Attributes::set_attr5, &Attributes::set_attr6};
  const int first = stage::random(0, 5);
  // As many attributes as the grade, side by side from a random start and round the end: grade 3
  // from index 4 sets attr5, attr6 and attr1. The grade is below six, so none is set twice, and
  // grade 0 sets none.
  for (int i = 0; i < grade; ++i) (bonus.*set.at(size_t(first + i) % set.size()))(float(stage::random(1, 3) + 2 * grade));
  return made;
}

// ---- Licences ----

ConsoleInfoList& market() { return Server::one().world().of<ConsoleInfoList>(); }

void tell(Player& who) { who.push<CONSOLE_CHANGE_NOTIFY>(); }

// Copies the whole console and then gives the copy an id of its own. id_src remembers the
// original, which is how unsold licences find their way back. The caller has to take the licences
// off the original first.
void offer(Player& seller, const ConsoleInfo& console, int price, int times) {
  auto& row = *market().add_list();
  row = console;
  row.set_id(nextId());
  row.set_id_src(console.id());
  row.set_account_id(seller.id());
  row.set_seller_name(seller.info().name());
  row.set_auth_price(price);
  row.set_left_times(times);
  row.set_up_time(int32_t(Server::one().now()));
  row.set_down_time(int32_t(Server::one().now() + Server::one().lasting(on_sale)));
}

// What nobody wanted goes back to who made it.
void clearMarket() {
  auto& offers = *market().mutable_list();
  for (auto row = offers.begin(); row != offers.end();) {
    // An offer stays only while it has licences left and time to run.
    if (row->left_times() > 0 && row->down_time() > Server::one().now()) {
      ++row;
      continue;
    }
    // If the seller or the original console is gone, the licences are lost. A sold out offer gives
    // back 0, which changes nothing.
    if (auto* seller = Server::one().playerById(row->account_id()))
      for (auto& console : *seller->of<ConsoleInfoList>().mutable_list())
        if (console.id() == row->id_src()) console.set_auth_times(console.auth_times() + row->left_times());
    // erase returns the row that follows, so the loop must not step on by itself here.
    row = offers.erase(row);
  }
}

void robotsOffer() {
  constexpr std::array names{"口袋烤箱", "方糖", "月饼盒子", "胖企鹅", "小闪电", "书桌一号"};
  const auto robots = Server::one().robots();
  if (robots.empty()) return;
  // Only what is missing is made up. Offers that have run out still count here, so the market
  // should be cleared first.
  const auto theirs = std::ranges::count_if(market().list(), isRobot, &ConsoleInfo::account_id);
  // i picks the name, the type and the robot. With four offers standing it runs over 4 and 5: the
  // last two names, types 2 and 3.
  for (auto i = size_t(theirs); i < offers_of_robots; ++i) {
    ConsoleDevInfo design;
    design.set_type(int(i % 3) + 1);
    design.set_name(wording(names.at(i)));
    // A single draw serves for both time and energy, so the two come from the same row of the
    // table.
    const int option = stage::random(1, helper::console::mostTime());
    design.set_dev_time(int32_t(csv::game_console_option(option)->time));
    design.set_energy_cost(int32_t(csv::game_console_option(option)->energy));
    design.set_dev_cost_add(stage::random(-3, 3) * 10);
    design.set_sale_add(stage::random(-2, 5) * 10);
    const auto console = build(design, drawQuality());
    // The console itself isn't kept among the robot's own, so unsold licences of it return to
    // nobody.
    offer(*robots.at(i % robots.size()), console, console.cost() * stage::random(2, 4), stage::random(1, 5));
  }
}

// The caller makes sure that count licences are left. An empty offer stays in the list until the
// market is next cleared, so callers can go on using the row.
void sell(ConsoleInfo& row, int count) {
  row.set_left_times(row.left_times() - count);
  auto* seller = Server::one().playerById(row.account_id());
  if (!seller) return;
  // Multiplied in 64 bits, as price times count may not fit into an int.
  seller->give(MONEY, int64_t(row.auth_price()) * count);
  callOut(*seller, "主机市场", "有人买了你的授权，钱在这里");
  tell(*seller);
}

}  // namespace

SERVE(CONSOLE_LIST) {
  for (const auto& scope : me.of<ScopeInfoList>().list()) {
    // The platforms aren't stored as consoles: their rows are worked out at each request from the
    // company's level.
    const economy::Project game{.platform = scope.scope_id(), .company_level = me.info().level()};
    auto& row = *answer.add_list();
    row.set_id(scope.scope_id());
    row.set_scope_id(scope.scope_id());
    row.set_source_type(platform);
    row.set_dev_time(int32_t(Server::one().lasting(economy::seconds(game))));
    row.set_energy_cost(economy::energy(game));
  }
  // Merging appends to a repeated field, so the company's own consoles follow the platforms.
  answer.MergeFrom(me.of<ConsoleInfoList>());
}

SERVE_LIST(CONSOLE_DEV_LIST)

SERVE(CONSOLE_DEV_START) {
  auto& designs = me.of<ConsoleDevInfoList>();
  const auto row = csv::game_console_init(request.type());
  if (!row) refuse("没有这个模板");
  if (designs.list_size()) refuse("工坊里还有一台没造完");
  if (me.info().level() < row->lv || !complete(me, request.type())) refuse("这个模板还没有解锁");
  if (request.name().empty() || helper::mystring::nameWidth(request.name()) > limits::name || !decent(request.name())) refuse("换个名字吧");
  const Design design = designOf(request);
  // The price is taken after all the checks above, so a refused design costs nothing.
  for (const auto& [item, count] : helper::console::price(design)) me.take(item, count);
  auto& begun = *designs.add_list();
  begun.set_id(nextId());
  begun.set_type(request.type());
  begun.set_name(request.name());
  // From here on the row holds the table's values and no longer the option's number.
  begun.set_dev_time(int32_t(csv::game_console_option(design.time)->time));
  begun.set_energy_cost(int32_t(csv::game_console_option(design.energy)->energy));
  begun.set_dev_cost_add(design.cost);
  begun.set_sale_add(design.sale);
  begun.set_rate(helper::console::rate(design));
  begun.set_begin_time(int32_t(Server::one().now()));
  begun.set_end_time(int32_t(Server::one().now() + Server::one().lasting(double(helper::console::seconds(design)))));
  answer = begun;
}

SERVE(CONSOLE_DEV_FINISH) {
  // design points into the list of designs. It is used until the end, which is why the row is
  // erased last.
  const auto design = me.row<ConsoleDevInfoList>(&ConsoleDevInfo::id, request.id(), "没有这台主机");
  if (design->end_time() > Server::one().now()) refuse("还没有造完");
  // The draw runs from 1 to 100: a rate of 100 always succeeds and a rate of 0 never does.
  answer.set_success(stage::random(1, 100) <= design->rate());
  if (answer.success()) {
    const auto made = build(*design, drawQuality());
    *me.of<ConsoleInfoList>().add_list() = made;
    *answer.mutable_info() = made;
    answer.mutable_info()->set_energy_cost(design->energy_cost());  // here, as in the design, a quarter of it
    tell(me);
    count(me, "platform", 1, design->type());
  } else {
    // A failure returns a quarter of three materials, rounded down: of 10 pieces 2 come back.
    const auto row = csv::game_console_init(design->type());
    *answer.mutable_items() = reward(me, {{row->id2, row->count2 / 4}, {row->id3, row->count3 / 4}, {row->id4, row->count4 / 4}});
  }
  me.of<ConsoleDevInfoList>().mutable_list()->erase(design);
}

SERVE(CONSOLE_MARKET_LIST) {
  // Cleared first, so that the robots replace the offers that have just run out.
  clearMarket();
  robotsOffer();
  answer = market();
}

SERVE(CONSOLE_MARKET_SALE) {
  const auto console = me.row<ConsoleInfoList>(&ConsoleInfo::id, request.id(), "没有这台主机");
  // Only consoles of one's own design can be offered; a licence that was bought can't be sold on.
  if (console->source_type() != own || request.times() < 1 || request.times() > console->auth_times()) refuse("没有这么多授权");
  if (request.price() < console->cost() || request.price() > limits::licence_price) refuse("这个价格不合适");
  // The licences leave the console as soon as they are offered, so they can't be offered twice.
  // Clearing the market brings back the unsold ones.
  console->set_auth_times(console->auth_times() - request.times());
  offer(me, *console, request.price(), request.times());
  // One timer serves all the seller's offers, so a second sale doesn't start another.
  if (!me.waits("licence_buyer")) me.start("licence_buyer", economy::licence_seconds);
  tell(me);
  say(me, wording("授权上架了，有人买就会送钱来"));
  answer = *console;
}

// Other companies look in, and buy what isn't too dear.
WHEN(licence_buyer) {
  clearMarket();
  bool more = false;
  for (auto& row : *market().mutable_list()) {
    // With a licence_percent of 150, a console worth 1000 would sell at up to 1500. Dearer offers
    // are skipped before they count as more, so they don't keep the timer going.
    if (row.account_id() != me.id() || row.auth_price() > int64_t(row.cost()) * economy::licence_percent / 100) continue;
    // One licence of each offer at every visit.
    if (row.left_times() > 0) sell(row, 1);
    more |= row.left_times() > 0;
  }
  if (more) me.start("licence_buyer", economy::licence_seconds);
}

// An offer, and how many licences of it: they last one after the other.
SERVE(CONSOLE_MARKET_BUY) {
  if (request.array_size() != 2) refuse("没有这么多授权");
  // Before the search, because erasing rows would spoil the iterator, and an offer that has run
  // out mustn't be found.
  clearMarket();
  auto& offers = *market().mutable_list();
  const auto row = std::ranges::find(offers, request.array(0), &ConsoleInfo::id);
  // 64 bits wide, so the price below is multiplied in 64 bits too.
  const int64_t count = request.array(1);
  // The test for the end stands first: the row may only be read after it.
  if (row == offers.end() || count < 1 || count > row->left_times()) refuse("没有这么多授权");
  if (row->account_id() == me.id()) refuse("这是你自己的主机");
  me.take(MONEY, row->auth_price() * count);
  auto& bought = *me.of<ConsoleInfoList>().add_list();
  // The whole offer is copied, then the id, the source and the times are made the buyer's own.
  bought = *row;
  bought.set_id(nextId());
  bought.set_source_type(licence);
  bought.set_get_time(int32_t(Server::one().now()));
  // Several licences make one console with a longer life: 3 of 12 hours each last 36 hours, before
  // lasting is applied.
  bought.set_expire_time(int32_t(Server::one().now() + Server::one().lasting(3600.0 * row->auth_hour() * double(count))));
  answer = bought;
  sell(*row, int(count));
  tell(me);
}

ORDER(workshop, "[works|fails]  what is built there is ready, and its fate is sure") {
  // Any word but "fails" means success, and so does none at all.
  const bool works = order.word() != "fails";
  for (auto& design : *order.me().of<ConsoleDevInfoList>().mutable_list()) {
    // These two rates leave nothing to the draw when the console is collected, and with the end
    // set to now it can be collected at once.
    design.set_rate(works ? 100 : 0);
    design.set_end_time(int32_t(Server::one().now()));
  }
}

ORDER(console, "[TYPE] [QUALITY]  a console of one's own, quality 0 to 40") {
  // This design never enters the workshop; it only feeds build, which makes 60 of the energy of
  // 15. The quality is rounded down to tens, so 27 becomes 20.
  ConsoleDevInfo design;
  design.set_type(int32_t(std::clamp<int64_t>(order.number(1), 1, 3)));
  design.set_name(wording("口袋小猫"));
  design.set_dev_time(300);
  design.set_energy_cost(15);
  *order.me().of<ConsoleInfoList>().add_list() = build(design, int(std::clamp<int64_t>(order.number(20), 0, 40)) / 10 * 10);
  tell(order.me());
}
