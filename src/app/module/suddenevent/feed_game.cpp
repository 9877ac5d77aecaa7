// Crayfish for colleagues who have sneaked out hungry: whoever has had enough goes back to work.
#include <algorithm>
#include <array>
#include <optional>
#include <set>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/employee.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/helper/time.h"
#include "app/module/suddenevent/doors.h"
#include "app/module/suddenevent/feed_bills.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/studio.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "stage/bars.h"

using namespace stage;
using LogicMsg_pb::CompanyInfo, LogicMsg_pb::EmployeeInfo, LogicMsg_pb::FeedInfo;

namespace {

// The field, in its own points: where feet may stand.
constexpr float left_end = 50, right_end = 660, low_end = 10, high_end = 200;
constexpr std::array seats{1.5f, 1.8f, 2.1f, 2.5f};  // how fast one walks from each, in turn by chance
constexpr float tall = 150, flight = 0.6f, bill_after = 0.7f;
constexpr int bite = 10, most_shown = 9999, walking = 1;

// A tap throws a crayfish, which lands 0.6 seconds later and may fill a walker, while a separate
// bill pays for it. Filled walkers leave the list, and an empty list ends the game as fed. News
// that the studio's people are no longer out ends it as back, and giving up passes through leaving
// to given_up. Feedings and payments go through FeedBills, which belongs to the scene and not to
// this window.
class FeedGame final : public PopupLayer {
 public:
  explicit FeedGame(int studio) : PopupLayer("suddenevent/FeedGame", {.mask_closable = true}), no_(studio) {
    begin_->child("btn_start")->onTouch(app.commClickHandler([this] { start(); }));
    helper::action::panelComeIn(*main_node);

    // The same answer serves twice: at first it brings the staff that start() needs, and after
    // giving up it brings the end time that gaveUp() shows.
    listen<COMPANY_FEED_INFO>([this](const FeedInfo& info) {
      info_ = info;
      if (at_ == At::leaving) gaveUp();
    });
    listen<COMPANY_FEED>([](const auto&) {});  // a refusal is read
    listen<COMPANY_FEED_COST>([this](const auto&) { showCount(); }, quietly);
    listen<COMPANY_FEED_ITEM_BUY>([this](const auto&) { showCount(); }, quietly);
    listen<EMPLOYEE_CHANGE_NOTIFY>([this](const EmployeeInfo& who) { greet(who); });
    // Either sign is enough: the flag is off or the end time is zero. It may run repeatedly, as
    // allBack() ignores a second call.
    const auto look = [this](const CompanyInfo& studio) {
      if (studio.no() == no_ && (!studio.is_employee_out() || !studio.employee_out_end())) allBack();
    };
    listen<COMPANY_CHANGE_NOTIFY>(look);
    // A change of the studio may have been missed while the link was down, so the stored company
    // is checked here as well.
    afterLostLink([this, look] {
      showCount();
      look(*global->company.getCompany(no_));
    });
  }

 private:
  // The order counts: end_ is shown from fed onwards, and allBack() does nothing from back
  // onwards. A new state has to be placed with both comparisons in mind.
  enum class At {
    begin,
    playing,
    leaving,  // one still plays until the server has said how long those who are out stay there
    fed,      // all of them; they are on their way back
    back,
    given_up
  };
  struct Walker {
    Ref<Node> hero;
    Ref<Bar> bar;
    int64_t id;
    float speed;
  };

  // here() searches the running scene and adds the queue to it if there is none, so it is called
  // on entering and not in the constructor.
  void onEnter() override { bills_ = FeedBills::here(); }
  void askServer() override {
    app.net.send<COMPANY_FEED_INFO>([this](auto& request) { request.set_id(no_); });
  }
  static int crayfish() { return std::max(0, global->player.flag_feed_item_num()); }

  // ---- Leaving, and giving up ----
  bool plays() const { return at_ == At::playing || at_ == At::leaving; }
  void onPopClose() override {
    plays() ? askToLeave([this] { removePopSelf(); }) : removePopSelf();
  }
  void askToLeave(std::function<void()> leave) {
    helper::pop::goldconfirm({.title = LANG("INTEREST_GAME_CRAYFISH_GIVEUP"),
                              .text = LANG("INTEREST_GAME_GIVEUP_EXIT"),
                              .sure = LANG("GOLD_CONFIRM_BTN2_NAME"),
                              .func =
                                  [window = Weak<FeedGame>(this), leave = std::move(leave)] {
                                    // The question may outlive this window, so the weak reference
                                    // is checked before leave(), which uses the window's own
                                    // pointer.
                                    if (window) leave();
                                  },
                              .hide = true});
  }

  // ---- The game ----
  void turnTo(At next) {
    at_ = next;
    begin_->setVisible(at_ == At::begin);
    play_->setVisible(plays());
    end_->setVisible(at_ >= At::fed);
  }
  // Does nothing until the staff list has come, and works just once, since turnTo() moves the
  // state on from begin.
  void start() {
    if (!info_ || at_ != At::begin) return;
    turnTo(At::playing);
    play_->child("btn_give_up")->onTouch(app.commClickHandler([this] {
      askToLeave([this] {
        // The game may have ended while the question was open. If not, it goes on in the leaving
        // state, throws included, until the answer calls gaveUp().
        if (!plays()) return;
        at_ = At::leaving;
        askServer();
      });
    }));
    // The click handler takes no position, so the field's touch handler stores it in aim_ first
    // and then passes the touch on. Swapping the two would throw at the previous spot.
    const auto aim = app.tintClickHandler([this] { throwAt(aim_); });
    field_->onTouch([this, aim](Node& field, const Touch& touch) {
      aim_ = field.toLocal(touch.at);
      aim(field, touch);
    });
    setRich(*play_->child<Label>("txt_price"), LANG("INTEREST_GAME_CRAYFISH_DY", {{"num1", prices::crayfish_throw}}));
    showCount();
    auto speeds = seats;
    // Shuffles from the back: slot 3 swaps with one of slots 0 to 3, then slot 2 with one of 0 to
    // 2, then slot 1 with 0 or 1. Each speed is thus used for one seat.
    for (size_t i = speeds.size(); i > 1; --i) std::swap(speeds[i - 1], speeds[size_t(random(0, int(i) - 1))]);
    const auto& staff = info_->employees().array();
    // A zero is an empty seat: with 12, 0, 15, 0 the count is 4 - 2 = 2. gaveUp() later subtracts
    // the remaining walkers from this.
    all_ = int(staff.size() - std::ranges::count(staff, 0));
    for (int seat = 0; seat < std::min(staff.size(), int(speeds.size())); ++seat)
      if (staff[seat]) sendOut(staff[seat], seat + 1, speeds[size_t(seat)]);
    lookAround();
    play_->every(0.1f, [this] { lookAround(); });
  }
  // The last throws may be paid for only after the end.
  void showCount() {
    setRich(*play_->child<Label>("txt_count"), LANG("INTEREST_GAME_CRAYFISH_KC") + " " + std::to_string(std::min(crayfish(), most_shown)));
    // Bills are still being answered after the end, so the stock shown on the end panel is written
    // again. In given_up the same label holds a countdown and is left alone.
    if (at_ == At::fed || at_ == At::back) setRich(*end_->child<Label>("txt_time"), left());
  }

  void sendOut(int64_t id, int seat, float speed) {
    const auto& who = global->employee.getEmployee(id);
    if (!who) return;
    const auto hero = make<Node>();
    hero->setName("Hero" + std::to_string(seat));
    // The speed goes to the figure as well as to go(), so that the steps keep pace with the ground
    // covered.
    const auto figure = helper::armature::createByName(csv::employee(EmployeeManager::kindOf(who->employee_id()))->action, {}, speed);
    figure->setName("figure");
    // Brings any figure to a height of 150 points; the lower limit of 1 prevents a division by
    // zero for one without a size.
    figure->setScale(tall / std::max(1.f, figure->size().h));
    figure->play("front_walk");
    hero->add(figure);
    const auto bar = copyOf<Bar>(*play_->child("laodBar_bg"));
    bar->setPercent(100);
    bar->setPosition(0, tall + 22);
    hero->add(bar);
    hero->setPosition(float(random(int(left_end), int(right_end))), float(random(int(low_end), int(high_end))));
    field_->add(hero);
    walkers_.push_back({hero, bar, id, speed});
    go(walkers_.back(), random(0, 1) ? left_end : right_end, hero->position().y);
  }

  // Walks to a point at 100 points a second times the walker's speed: 610 points at 1.5 take about
  // 4.1 seconds. The figure is mirrored for the way right; the bar hangs on the hero instead, so
  // it is not mirrored with it.
  static void go(const Walker& walker, float to, float height) {
    const Point from = walker.hero->position(), there{to, height};
    const auto figure = walker.hero->child("figure");
    const float size = std::abs(figure->scale().x);
    figure->setScale(Point{to < from.x ? size : -size, size});
    // Without this the earlier walk would go on pulling at the same hero.
    walker.hero->stop(walking);
    walker.hero->run(moveTo(there, distance(from, there) / 100 / walker.speed).tagged(walking));
  }

  // Whoever has come to an end of the street turns; whoever stands lower is nearer.
  void lookAround() {
    // Sorting by height serves two purposes: the lowest gets the highest z, so three walkers get
    // 3, 2 and 1, and land() finds the nearest one first where walkers overlap.
    std::ranges::stable_sort(walkers_, {}, [](const Walker& one) { return one.hero->position().y; });
    for (size_t i = 0; i < walkers_.size(); ++i) {
      const auto& walker = walkers_[i];
      const Point at = walker.hero->position();
      if (at.x <= left_end || at.x >= right_end) go(walker, at.x <= left_end ? right_end : left_end, nextHeight(at.y));
      walker.hero->setZ(int(walkers_.size() - i));
    }
    // show() sets the state to fed, so plays() is false at the next look and the ending is not
    // repeated.
    if (walkers_.empty() && plays()) show(At::fed, "", "", LANG("INTEREST_GAME_BUYCRAY_GETALL"), left(), 70);
  }
  // Moves 10 to 30 points up or down and stays within the field. With a step of 20, 190 becomes
  // 170 since 210 is too high, 25 becomes 45 since 5 is too low, and 100 becomes 80 or 120 by
  // chance.
  static float nextHeight(float y) {
    const auto step = float(random(10, 30));
    const float above = y + step, below = y - step;
    if (above >= high_end) return below > low_end ? below : y;
    if (below <= low_end) return above;
    return random(0, 1) ? above : below;
  }

  void throwAt(Point target) {
    if (!plays()) return;
    // With no crayfish in stock a throw is paid for with money; if that is short too, the shop
    // opens instead. Nothing is deducted here: the counts change with what the server sends.
    if (crayfish() < 1 && global->player.money() < prices::crayfish_throw) return void(doors::buyCary());
    const auto crayfish = make<Sprite>("#outing/crayfish");
    // Scales the picture to 80 points high; the turns below shrink it to 0.35 of that, 28 points,
    // as it flies away.
    const float size = 80 / crayfish->size().h, turn = std::array{-180.f, 90.f, 180.f}[size_t(random(0, 2))];
    crayfish->setScale(size);
    crayfish->setPosition(field_->size().w / 2, -50);
    crayfish->run(curveTo(target, target, target, flight));
    crayfish->run(
        rotateBy(turn, 0.2f).then(rotateBy(turn, 0.2f).with(scaleTo(size * 0.7f, 0.2f))).then(rotateBy(turn, 0.2f).with(scaleTo(size * 0.35f, 0.2f))));
    // The sprite holds this timer, so it is captured as a plain pointer; a Ref to itself would
    // keep it alive.
    crayfish->after(flight, [this, target, crayfish = crayfish.get()] {
      land(target);
      crayfish->remove();
    });
    field_->add(crayfish, 99);
    // The bill waits as a node under bills_, not under the field, so closing the window does not
    // cancel the payment. It falls due 0.1 seconds after landing, and allBack() can still remove
    // it before then.
    const auto bill = make<Node>();
    bill->after(bill_after, [bill = bill.get(), bills = bills_.get()] {
      bills->thrown();
      bill->remove();
    });
    bill->setName("bill");
    bills_->add(bill);
  }

  // The target area reaches 60 points to either side of the feet, 20 below and 200 above, edges
  // excluded. For feet at (300, 50) that is x from 240 to 360 and y from 30 to 250.
  void land(Point at) {
    const auto hit = std::ranges::find_if(walkers_, [at](const Walker& one) {
      const Point feet = one.hero->position();
      return std::abs(at.x - feet.x) < 60 && at.y > feet.y - 20 && at.y < feet.y + 200;
    });
    if (hit == walkers_.end()) return;
    const auto burst = helper::animation::createByName("daji", removeSelf());
    burst->setName("baozha");
    burst->setScale(4 / 3.f);
    burst->setPosition(at);
    field_->add(burst, 88);
    // The bar starts at 100 and a hit takes 10, so the tenth hit fills a walker.
    hit->bar->setPercent(hit->bar->percent() - bite);
    const bool full = hit->bar->percent() <= 0;
    helper::music::playSound(full ? "staff_eating" : "bug_squashed");
    if (!full) return;
    // The id is read before erase(), which invalidates hit.
    bills_->fed(no_, hit->id);
    hit->hero->remove();
    walkers_.erase(hit);
  }

  void greet(const EmployeeInfo& who) {
    // The insertion stands last on purpose: someone still out, or from another studio, must not be
    // marked as greeted. Its result lets a repeated notice pass without a second message.
    if (!info_ || who.is_out() || !std::ranges::count(info_->employees().array(), who.id()) || !greeted_.insert(who.id()).second) return;
    const auto kind = csv::employee(EmployeeManager::kindOf(who.employee_id()));
    helper::pop::message(LANG("INTEREST_GAME_EMPLOYEE_BACK", {{"num", helper::logic::getQualityRichTag(int(kind->quality))}, {"text", kind->name}}));
  }

  // ---- How it ended ----
  void show(At end, std::string_view first, std::string_view second, std::string_view third, std::string_view time, float height) {
    // The state changes first, which makes the end panel visible; empty lines are then hidden one
    // by one.
    turnTo(end);
    for (const auto& [name, text] : {std::pair{"txt_1", first}, {"txt_2", second}, {"txt_3", third}}) {
      end_->child(name)->setVisible(!text.empty());
      setRich(*end_->child<Label>(name), text);
    }
    setRich(*end_->child<Label>("txt_time"), time);
    end_->child("txt_time")->setPosition(end_->size().w / 2, height);
  }
  static std::string left() { return LANG("INTEREST_GAME_BUYCRAY_SY", {{"num", crayfish()}}); }

  // Ends the game from any state before back. Bills not yet due are removed, so those throws are
  // not charged, while throws already handed to FeedBills stay there.
  void allBack() {
    if (at_ >= At::back) return;
    while (const auto bill = bills_->find("bill")) bill->remove();
    // Has to be read before show() overwrites the state, as the wording differs for a game already
    // won.
    const bool fed = at_ == At::fed;
    // Only takes the panel off the window: the member still holds it, so showCount() can go on
    // writing to its label.
    play_->remove();
    show(At::back, fed ? "" : LANG("INTEREST_GAME_CRAYFISH_ALL"), "", fed ? LANG("INTEREST_GAME_BUYCRAY_GETALL") : "", left(), 80);
  }
  void gaveUp() {
    // Whoever is still in the list was not fed: of 4 who left with 1 still walking, 3 are reported
    // as fed.
    const int out = int(walkers_.size());
    play_->remove();
    show(At::given_up, LANG("INTEREST_GAME_CRAYFISH_GET", {{"num1", std::max(0, all_ - out)}}), LANG("INTEREST_GAME_CRAYFISH_NOGET", {{"num1", out}}), "",
         LANG("INTEREST_GAME_CRAYFISH_TIME") + "<*999991>" + helper::time::intToCountDown(std::max<int64_t>(0, info_->end_time() - global->comm.server_time)),
         80);
  }

  int no_, all_ = 0;  // the studio, and how many had left it
  // Each of these is looked up through an earlier one, so the order of declaration matters.
  Ref<Node> window_ = main_node->child("window"), begin_ = window_->child("begin"), play_ = window_->child("feed"), end_ = window_->child("feed_end"),
            field_ = play_->child("field");
  Ref<FeedBills> bills_;
  std::optional<FeedInfo> info_;
  std::vector<Walker> walkers_;  // who stands lowest comes first
  std::set<int64_t> greeted_;
  Point aim_;
  At at_ = At::begin;
};

}  // namespace

WINDOW(doors::feedGame, FeedGame);
