// Friends. Robots say yes at once.
#include "app/net/commands/friend.h"

#include <algorithm>

#include "app/config/prices.h"
#include "app/net/commands/unopened.h"
#include "proto/config.pb.h"
#include "proto/task.pb.h"
#include "server/others.h"
#include "server/rewards.h"
#include "server/serve.h"
#include "server/tasks.h"
#include "server/worst.h"
#include "stage/loop.h"
#include "stage/one_of.h"

using namespace LogicMsg_pb;

namespace {

constexpr int friend_max = 50, gifts_a_day = 5, gift = 22021, thinks_of_one = 3600;
constexpr int well_known = 6;  // robots whom every company with a past has as friends; the others are there to be met

Player& playerOf(int64_t id) {
  auto* player = Server::one().playerById(id);
  if (!player) refuse("没有这家公司");
  return *player;
}

// Gives the position of the row in the list of `me`, to write through or to erase, and refuses if
// there is none. Where a missing friend is no error, ask knows() first.
auto friendOf(Player& me, int64_t id) { return me.row<FriendInfoList>(&FriendInfo::target_id, id, "你们还不是好友"); }

// The info in a row is a copy of how the friend looked when it was last filled in, so it is
// renewed here before the list goes out.
const FriendInfoList& friendsOf(Player& me) {
  auto& list = me.of<FriendInfoList>();
  for (auto& row : *list.mutable_list()) *row.mutable_info() = seen(playerOf(row.target_id()));
  return list;
}

bool knows(Player& me, int64_t id) { return std::ranges::count(me.see<FriendInfoList>().list(), id, &FriendInfo::target_id) > 0; }

// Each side is checked by itself, so a friendship that only one of them has is completed without a
// second row on the other side. Only `me` has the tasks recounted.
void befriend(Player& me, Player& other) {
  for (auto [one, two] : {std::pair(&me, &other), std::pair(&other, &me)}) {
    if (one == two || knows(*one, two->id())) continue;
    auto& row = *one->of<FriendInfoList>().add_list();
    row.set_target_id(two->id());
    row.set_type(ConfigMsg_pb::FRIEND_TYPE_FRIEND);
    row.set_add_time(int32_t(Server::one().now()));
    one->push<FRIEND_LIST_CHANGE_NOTIFY>(friendsOf(*one));
  }
  recount(me);
}

// The application is kept with the one who is asked, not with the one who asks. Asking again while
// it still lies there does nothing and is no error.
void apply(Player& me, Player& other) {
  if (me.id() == other.id()) refuse("这是你自己的公司");
  if (knows(me, other.id())) refuse("你们已经是好友了");
  if (other.account.starts_with("robot")) return befriend(me, other);
  auto& applies = other.of<FriendApplyInfoList>();
  if (std::ranges::count(applies.list(), me.id(), &FriendApplyInfo::from_id)) return;
  auto& apply = *applies.add_list();
  apply.set_from_id(me.id());
  apply.set_apply_time(int32_t(Server::one().now()));
  *apply.mutable_info() = seen(me);
  other.flags().set_friend_red(1);
  other.push<FRIEND_APPLY_NOTIFY>(apply);
}

// A company of the neighbourhood would like to know this one, too.
void neighbourApplies(Player& me) {
  // Only an empty list of applications lets a robot ask, so they don't pile up. The robot is the
  // one who applies here, so this company has to approve it like any other.
  if (isRobot(me.id()) || !me.see<FriendApplyInfoList>().list().empty()) return;
  for (auto* robot : Server::one().robots())
    if (!knows(me, robot->id())) return apply(*robot, me);
}

}  // namespace

SERVE(FRIEND_LIST) { answer = friendsOf(me); }

SERVE(FRIEND_APPLY) {
  // An id goes before a name; the name is looked for only when the id is 0, and then the first
  // company that bears it is taken.
  Player* other = request.id() ? &playerOf(request.id()) : nullptr;
  for (auto* player : Server::one().players())
    if (!other && player->see<PlayerInfo>().name() == request.name()) other = player;
  if (!other) refuse("没有这家公司");
  apply(me, *other);
  answer = request;
}
SERVE_LIST(FRIEND_APPLY_LIST)
SERVE(FRIEND_APPLY_APPROVE) {
  auto& applies = *me.of<FriendApplyInfoList>().mutable_list();
  // The application goes whatever the reply is: 1 makes them friends, any other value just drops
  // it.
  applies.erase(me.row<FriendApplyInfoList>(&FriendApplyInfo::from_id, request.id(), "没有这个申请"));
  if (applies.empty()) me.flags().set_friend_red(0);
  if (request.value() == 1) befriend(me, playerOf(request.id()));
  answer = request;
}

SERVE(FRIEND_DELETE) {
  me.of<FriendInfoList>().mutable_list()->erase(friendOf(me, request.id()));
  auto& other = playerOf(request.id());
  // The other side may have no such row, and friendOf would then refuse.
  if (knows(other, me.id())) {
    other.of<FriendInfoList>().mutable_list()->erase(friendOf(other, me.id()));
    other.push<FRIEND_LIST_CHANGE_NOTIFY>(friendsOf(other));
  }
  answer = request;
}

SERVE(FRIEND_RANDOM_REFRESH) {
  me.flags().set_last_friend_refresh(int32_t(Server::one().now()));
  auto strangers = Server::one().players();
  std::erase_if(strangers, [&](Player* player) { return player == &me || knows(me, player->id()); });
  // Shuffled before the cut, so that the ten who stay are not just the first ten.
  std::ranges::shuffle(strangers, stage::chance());
  strangers.resize(std::min<size_t>(strangers.size(), 10));
  for (auto* player : strangers) *answer.add_list() = seen(*player);
}

SERVE(FRIEND_GARDEN_INFO) {
  auto& other = playerOf(request.id());
  *answer.mutable_simple_info() = seen(other);
  *answer.mutable_building_list() = other.see<BuildingInfoList>();
  *answer.mutable_make_list() = other.see<MakeInfoList>();
}

namespace {
// Both refusals come before anything is spent. The gift is marked twice: as sent in the row of
// `me`, as waiting in the friend's row for `me`. Nothing reaches the friend's store until he takes
// it.
const FriendInfo& sendGift(Player& me, int64_t id) {
  const auto row = friendOf(me, id);
  if (row->gift_send()) refuse("今天已经送过了");
  if (me.flags().friend_gift_left() < 1) refuse("今天的礼物送完了");
  me.flags().set_friend_gift_left(me.flags().friend_gift_left() - 1);
  row->set_gift_send(1);
  auto& other = playerOf(id);
  if (knows(other, me.id())) {
    friendOf(other, me.id())->set_gift_recv(1);
    other.flags().set_friend_gift_red(1);
    other.push<FRIEND_LIST_CHANGE_NOTIFY>(friendsOf(other));
  }
  // A robot makes no requests of its own, so a timer sends its gift back; the id tells gift_back
  // which friend it is from.
  if (isRobot(id)) me.start("gift_back", thinks_of_one, id);
  count(me, "gift_num");
  return *row;
}
ConfigMsg_pb::MissionRewardList takeGift(Player& me, int64_t id) {
  const auto row = friendOf(me, id);
  if (!row->gift_recv()) refuse("没有礼物");
  if (me.flags().friend_gift_recv() >= prices::gifts_taken) refuse("今天的礼物收够了");
  me.flags().set_friend_gift_recv(me.flags().friend_gift_recv() + 1);
  row->set_gift_recv(0);
  // The mark of this row has to be cleared first, or it would be counted here and the red dot
  // would never go out.
  if (!std::ranges::count(me.of<FriendInfoList>().list(), 1, &FriendInfo::gift_recv)) me.flags().set_friend_gift_red(0);
  return reward(me, {{gift, 1}});
}

// The friends for whom `due`: one, or with -1 all. Whoever has changed is told.
template <class F, class G>
FriendInfoList forAll(Player& me, int64_t id, F due, G give) {
  // The ids are gathered before the first gift, because giving changes the very marks that `due`
  // looks at. Friends on the blacklist are left out by their type.
  std::vector<int64_t> ids;
  for (const auto& row : me.see<FriendInfoList>().list())
    if ((id == -1 || row.target_id() == id) && row.type() == ConfigMsg_pb::FRIEND_TYPE_FRIEND && due(row)) ids.push_back(row.target_id());
  if (ids.empty()) refuse("没有礼物");
  for (const int64_t one : ids) give(one);
  FriendInfoList changed;
  // Read again after the gifts, so that the answer shows the new marks. A row is listed even if
  // the day's limit kept its gift from going through.
  for (const auto& row : friendsOf(me).list())
    if (std::ranges::count(ids, row.target_id())) *changed.add_list() = row;
  return changed;
}
}  // namespace

WHEN(gift_back) {
  // The friendship may have ended while the timer ran.
  if (!knows(me, id)) return;
  friendOf(me, id)->set_gift_recv(1);
  me.flags().set_friend_gift_red(1);
  me.push<FRIEND_LIST_CHANGE_NOTIFY>(friendsOf(me));
}

SERVE(FRIEND_GIFT_SEND) { answer = sendGift(me, request.id()); }
SERVE(FRIEND_GIFT_RECV) {
  answer = takeGift(me, request.id());
  me.push<FRIEND_LIST_CHANGE_NOTIFY>(friendsOf(me));
}
SERVE(FRIEND_ENERGY_GIVE) {
  answer = forAll(
      me, request.id(), [](const auto& row) { return row.gift_send() == 0; },
      [&](int64_t id) {
        // sendGift refuses when none are left, which would break off the whole request. With two
        // left and five friends the first two get one and the others are passed over.
        if (me.flags().friend_gift_left() > 0) sendGift(me, id);
      });
}
SERVE(FRIEND_ENERGY_RECEIVE) {
  answer = forAll(
      me, request.id(), [](const auto& row) { return row.gift_recv() == 1; },
      [&](int64_t id) {
        // As with sending: the limit is checked here so that takeGift does not refuse halfway
        // through the list.
        if (me.flags().friend_gift_recv() < prices::gifts_taken) takeGift(me, id);
      });
}

SERVE(FRIEND_APPLY_MULTI) {
  // Those whom apply would refuse are skipped, so that one of them does not stop the rest.
  for (const auto& one : request.list())
    if (one.id() != me.id() && !knows(me, one.id())) apply(me, playerOf(one.id()));
}
SERVE(GET_PLAYER_SIMPLE_INFO) {
  // The search does not stop at the first match; of several with one name, the last is answered.
  // An account id of 0 afterwards means that nobody was found.
  for (auto* player : Server::one().players())
    if (player->see<PlayerInfo>().name() == request.name()) answer = seen(*player);
  if (!answer.account_id()) refuse("没有这家公司");
}

BORN(friend) {
  me.of<FriendInfoList>().set_friend_max(friend_max);
  me.flags().set_friend_gift_left(gifts_a_day);
}

LIVED(friend) {
  const bool worst = worst::is(&me);
  const size_t known = worst ? 12 : well_known;
  auto robots = Server::one().robots();
  robots.resize(std::min(robots.size(), known));
  for (auto* robot : robots) befriend(me, *robot);
  auto& friends = *me.of<FriendInfoList>().mutable_list();
  if (friends.empty()) return;
  // A gift waits from the first friend, or in the worst case from all but the last: with 12
  // friends that is rows 0 to 10.
  for (int i = 0; i < (worst ? friends.size() - 1 : 1); ++i) friends[i].set_gift_recv(1);
  // The last one is put on the blacklist, where forAll passes him over.
  friends[friends.size() - 1].set_type(ConfigMsg_pb::FRIEND_TYPE_BLACKLIST);
  me.flags().set_friend_gift_red(1);
  neighbourApplies(me);
}

// ---- Help with a visitor's order ----

namespace {

constexpr int help_lasts = 4 * 3600, helps_a_day = 5;
constexpr int neighbours_from = 5;  // the company's level

// Requests lie with the world, not with a player. An expired one can stay in the list until
// robots_ask next clears it, so its time is checked here.
auto requestOf(int64_t id) {
  auto& list = *Server::one().world().of<FriendAssistInfoList>().mutable_list();
  const auto found = std::ranges::find(list, id, &FriendAssistInfo::id);
  if (found == list.end() || found->expire_time() <= Server::one().now()) refuse("这份请求已经过期");
  return found;
}

// Returns a copy. Help that comes later has to be written to the row in the world's list, as give
// does.
FriendAssistInfo askForHelp(Player& me, int mission, int item, int count) {
  auto& wish = *Server::one().world().of<FriendAssistInfoList>().add_list();
  wish.set_id(Server::one().newId());
  wish.set_from_id(me.id());
  wish.set_name(me.info().name());
  wish.set_lv(me.info().level());
  wish.set_ask_time(int32_t(Server::one().now()));
  wish.set_expire_time(int32_t(Server::one().now() + Server::one().lasting(help_lasts)));
  wish.set_item_id(item);
  wish.set_item_num(count);
  wish.set_cur_num(0);
  wish.set_mission_id(mission);
  return wish;
}

// Each friend is told whether he has helped already.
FriendAssistInfo seenBy(Player& helper, FriendAssistInfo wish) {
  // This depends on who is looking, so it is set on a copy and not kept in the world's list.
  wish.set_is_assisted(std::ranges::count(wish.givers().array(), helper.id()) > 0);
  return wish;
}

// Those of his friends who are there see it at once.
void tellFriends(const FriendAssistInfo& wish) {
  for (auto* player : Server::one().players()) {
    // It is the receiver's own list of friends that decides, not the asker's.
    if (!player->caller() || !knows(*player, wish.from_id())) continue;
    FriendAssistInfoList changed;
    *changed.add_list() = seenBy(*player, wish);
    player->push<FRIEND_ASSIST_CHANGE_NOTIFY>(changed);
  }
}

// Whoever wanted it has it now, and knows.
void give(FriendAssistInfo& wish, Player& giver) {
  // Checks nothing: the caller has to see to it that the request is still open and that this giver
  // has not helped before. Nor is anything taken from the giver here; a player pays before the
  // call, a robot not at all.
  wish.set_cur_num(wish.cur_num() + 1);
  wish.mutable_givers()->add_array(giver.id());
  auto& asker = playerOf(wish.from_id());
  asker.give(wish.item_id());
  tellFriends(wish);
}

}  // namespace

DAY(friend) {
  me.flags().set_friend_gift_left(gifts_a_day);
  me.flags().set_friend_gift_recv(0);
  me.flags().set_friend_assist_give_max(helps_a_day);
  me.flags().set_friend_assist_give_times(0);
  me.flags().set_friend_assist_ask_max(helps_a_day);
  me.flags().set_friend_assist_ask_times(0);
  // Only the sent marks are cleared. A gift that has not been taken yet still waits the next day.
  for (auto& row : *me.of<FriendInfoList>().mutable_list()) row.set_gift_send(0);
  if (me.of<FriendInfoList>().list_size()) me.push<FRIEND_LIST_CHANGE_NOTIFY>(friendsOf(me));
  if (me.info().level() >= neighbours_from) neighbourApplies(me);
}

SERVE(FRIEND_ASSIST_LIST) {
  for (const auto& wish : Server::one().world().see<FriendAssistInfoList>().list()) {
    if (wish.expire_time() <= Server::one().now() || wish.cur_num() >= wish.item_num() || !knows(me, wish.from_id())) continue;
    *answer.add_list() = seenBy(me, wish);
  }
}

// The visitor's order, what of it, and how many: each counts.
SERVE(FRIEND_ASSIST_ASK) {
  if (request.array_size() < 3 || request.array(2) < 1) refuse("没有这个任务");
  const auto order = me.row<MissionInfoList>(&MissionInfo::mission_id, request.array(0), "没有这个任务");
  if (!std::ranges::count(order->complete_list().list(), request.array(1), &ConfigMsg_pb::MissionCondition::type_id)) refuse("没有这个任务");
  auto& flags = me.flags();
  // Pieces are counted, not requests: after asking for 3 of the day's 5, another 2 are granted but
  // 3 are refused.
  if (flags.friend_assist_ask_times() + request.array(2) > flags.friend_assist_ask_max()) refuse("今天问得够多了");
  flags.set_friend_assist_ask_times(flags.friend_assist_ask_times() + request.array(2));
  answer = askForHelp(me, request.array(0), request.array(1), request.array(2));
  for (auto* player : Server::one().players())
    if (knows(*player, me.id()) && player->caller()) player->flags().set_friend_assist_red(1);
  tellFriends(answer);
  // The first robot may help after 60; robots_help then sets its own timer for the next one.
  me.start("robots_help", 60, answer.id());
}

// One of the robots gives one now and then.
WHEN(robots_help) {
  auto& list = *Server::one().world().of<FriendAssistInfoList>().mutable_list();
  const auto wish = std::ranges::find(list, id, &FriendAssistInfo::id);
  // Without a new timer the chain ends here. It also ends when no befriended robot is left who has
  // not given yet, since each gives only once to a request.
  if (wish == list.end() || wish->cur_num() >= wish->item_num() || wish->expire_time() <= Server::one().now()) return;
  for (auto* robot : Server::one().robots()) {
    if (!knows(me, robot->id()) || std::ranges::count(wish->givers().array(), robot->id())) continue;
    give(*wish, *robot);
    me.start("robots_help", 120, id);
    return;
  }
}

SERVE(FRIEND_ASSIST_GIVE) {
  if (request.array_size() < 2) refuse("这份请求已经过期");
  auto& flags = me.flags();
  if (flags.friend_assist_give_times() >= flags.friend_assist_give_max()) refuse("今天帮得够多了，好人");
  const auto wish = requestOf(request.array(0));
  if (std::ranges::count(wish->givers().array(), me.id())) refuse("你已经帮过了");
  if (wish->cur_num() >= wish->item_num()) refuse("这份请求已经过期");
  // Taken only after every check above, so that a refused helper keeps his item.
  me.take(wish->item_id());
  flags.set_friend_assist_give_times(flags.friend_assist_give_times() + 1);
  flags.set_friend_assist_red(0);
  give(*wish, me);
  *answer.mutable_rewards() = reward(me, {{22201, 1}});
}

// Robots need something, too.
WHEN(robots_ask) {
  const auto robots = Server::one().robots();
  auto& list = *Server::one().world().of<FriendAssistInfoList>().mutable_list();
  const auto over = [](const auto& wish) { return wish.expire_time() <= Server::one().now() || wish.cur_num() >= wish.item_num(); };
  // Clears away filled and expired requests, those of players included.
  list.erase(std::remove_if(list.begin(), list.end(), over), list.end());
  // Two new ones if the list is empty, otherwise one, and none from four on: with three open it
  // adds one and stops.
  for (int fresh = list.size() ? 1 : 2; fresh > 0 && list.size() < 4; --fresh) {
    // Drawn from the first robots, the same ones that LIVED makes friends with.
    auto& robot = *robots[size_t(stage::random(0, std::min(well_known, int(robots.size())) - 1))];
    tellFriends(askForHelp(robot, 0, stage::oneOf(ITEM_FRIENDLY), stage::random(2, 5)));
  }
  // It sets itself again on each run, so it needs to be started only once.
  me.start("robots_ask", 1800);
}
OPEN(friend) {
  const auto robots = Server::one().robots();
  // If the timer is already waiting, a second start would leave two chains running side by side.
  if (!robots.empty() && !robots[0]->waits("robots_ask")) when_robots_ask(*robots[0], 0);
}
