// The bag: all that the player has, and what can be done with it.
#include <algorithm>
#include <array>
#include <optional>

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/rows_window.h"
#include "app/component/spend.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/helper/rewards.h"
#include "app/module/staff/doors.h"
#include "app/module/store/doors.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/store.h"
#include "app/sdk/platform.h"
#include "app/system/node_ext.h"
#include "stage/bars.h"
#include "stage/fingers.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::ItemInfo, LogicMsg_pb::ItemInfoList;

namespace {

// These numbers are used three ways: as index of lists_, whose place 0 stays empty, in the
// buttons' names "tab_1" to "tab_3", and less 1 as index of the captions.
enum Tab { everything = 1, games = 2, things = 3 };
constexpr RedLook dot{.offset = {-15, -15}, .corner = 2};
constexpr float tip_wide = 271;

// Whom these pieces make, if he doesn't work here yet.
const csv::Employee* makes(const csv::Item& item) {
  // Null for anything but pieces, for pieces without an employee's row, and for somebody already
  // employed. The pointer goes on into the use button's handler, so it has to stay valid as long
  // as the tip is shown.
  if (item.item_type != item_type::piece) return nullptr;
  const auto staff = csv::employee(item.item_id);
  return staff && !global->employee.getEmployee(staff->employee_id) ? &*staff : nullptr;
}

std::string nameOf(const ItemInfo& info) {
  // A game carries its own name in the player's data; other items take theirs from the table.
  return std::string(csv::item(info.item_id())->item_type == item_type::game ? std::string_view(info.custom_name()) : csv::item(info.item_id())->name);
}

std::string about(const ItemInfo& info) {
  const auto row = csv::item(info.item_id());
  if (row->item_type != item_type::game) {
    const auto parts = csv::texts(row->des1);
    // Exactly two parts get a dividing tag between them. Any other number leaves the description
    // whole, as it stands in the table.
    return "<bb>" + (parts.size() == 2 ? std::string(parts[0]) + "<*99997>" + std::string(parts[1]) : std::string(row->des1));
  }
  auto name = csv::texts(row->name, ',');
  // A game's name column holds three values with commas between. Making it three keeps the
  // accesses below in range; a missing third one reads as 0.
  name.resize(3);
  return helper::mystring::format(LANG("STORE_GAME_TIPS"), helper::logic::getQualityRichTag(int(row->quality)),
                                  info.score() > 100 ? LANG("STORE_GAME_ACHIEVE") : "<og>" + std::to_string(info.score()) + "<bb>", name[0], name[1],
                                  LANG("SCOPE_NAME_", std::atoi(std::string(name[2]).c_str())), row->des1);
}

// Stands beside an icon, and goes at any touch beside it.
class Tip final : public Node {
 public:
  Tip() {
    watch(*this, touches, [this, opener = lastUp()](const Touch& touch) {
      // Touches inside the tip and those that opener.again() recognises leave it open. The removal
      // is put off, so the tip doesn't disappear in the middle of handling its own touch.
      if (touch.phase == Touch::began && !opener.again(touch.at) && !Rect{0, 0, size().w, size().h}.holds(toLocal(touch.at))) stage::after(0, closed);
    });
  }
  std::function<void()> closed;
};

// The server's list drives the window: askServer requests it, sort() deals it out to the tabs, and
// build() or refresh() fills the cells. A tap on a cell opens a tip, whose button leads to use().
// Using a pack or composing an employee keeps the bag open, and the answer requests the list
// again, so amounts come from the server and are not counted down here. At most one tip is
// tracked, in tip_.
class StoreLayout final : public PopupLayer {
 public:
  StoreLayout() : PopupLayer("store/StoreLayout", {.mask_closable = true, .pop_layer = 2}) {
    window_->child<Plaque>("ribbon")->setText(LANG("STORE_TITLE"));
    window_->child("btn_close")->onTouch(app.commClickHandler([this] { onPopClose(); }));
    constexpr std::array captions{"STORE_ALL", "STORE_GAME", "STORE_ITEM"};
    for (int tab : {everything, games, things}) {
      const auto button = this->tab(tab);
      button->setTitle(LANG(captions[size_t(tab) - 1]));
      button->setPressed(tab == selected_);
      button->onTouch(app.tintClickHandler([this, tab] { select(tab); }, ClientApp::each_tap));
    }
    helper::action::panelComeIn(*main_node);

    listen<ITEM_GET_LIST>([this](const ItemInfoList& held) { sort(held); });
    // The answer's body is read by hand here, and only one that can be read as rewards is passed
    // on.
    listenTo(ITEM_USE, [this](int, std::string_view body, int error) {
      if (ConfigMsg_pb::MissionRewardList rewards; readAnswer(rewards, body, error)) onRewards(rewards);
    });
    // The pieces are spent and the employee exists now, so the old tip no longer holds and the
    // list is fetched anew.
    listen<EMPLOYEE_COMBO>([this](auto&) {
      closeTip();
      app.net.send<ITEM_GET_LIST>();
    });
  }

 private:
  void askServer() override { app.net.send<ITEM_GET_LIST>(); }
  // The close button comes through here as well, so the tip goes with the window either way.
  void onPopClose() override {
    closeTip();
    removePopSelf();
  }

  void layoutRevise() override { fit(); }
  void fit() {
    closeTip();
    // Rows are counted from the tab with everything, which is at least as long as the others, so
    // the size doesn't depend on the tab chosen. Before the first list there is nothing to count.
    if (known_) fitRows(*main_node, *list_, rowsOf(lists_[everything].size()), room_for_nobody);
  }

  // ---- What there is ----
  void sort(const ItemInfoList& held) {
    // Each answer is the whole bag, so the lists start empty; otherwise items would pile up twice.
    for (auto& list : lists_) list.clear();
    for (const auto& info : held.list()) lists_[csv::item(info.item_id())->tab_type == 1 ? games : things].push_back(info);
    const auto rank = [](const ItemInfo& info) {
      const auto row = csv::item(info.item_id());
      // Compared in this order and from high to low: quality 4 comes before quality 3 whatever the
      // level, and the item's id settles what is still equal.
      return std::tuple(row->quality, row->use_level, row->item_id);
    };
    std::ranges::sort(lists_[things], std::greater(), rank);
    std::ranges::sort(lists_[games], std::greater(), &ItemInfo::score);
    lists_[everything] = lists_[things];
    lists_[everything].insert(lists_[everything].end(), lists_[games].begin(), lists_[games].end());
    // The first list is built after a short delay, and only if the first tab is still chosen:
    // select() works from now on and builds its own page. Later lists refresh the page in place,
    // except on the games tab, which keeps its cells until it is chosen again.
    if (!std::exchange(known_, true))
      after(0.3f, [this] {
        if (selected_ == everything) build();
      });
    else if (selected_ != games)
      refresh();
    global->red.checkRed(tab(things).get(), RedTypes::Store, {}, dot);
  }

  Ref<Button> tab(int number) { return window_->child<Button>("tab_" + std::to_string(number)); }
  void select(int chosen) {
    // Without a list there is nothing to show yet, so taps on the tabs are ignored until it has
    // come.
    if (chosen == selected_ || !known_) return;
    selected_ = chosen;
    for (int one : {everything, games, things}) tab(one)->setPressed(one == chosen);
    build();
  }

  // Gives back a reference into lists_, which the next sort() empties. Both callers therefore copy
  // the items into their cell functions, which may still be running by then.
  const std::vector<ItemInfo>& clearPage() {
    fit();
    const auto& shown = lists_[selected_];
    window_->child("img_nil")->setVisible(shown.empty());
    list_->removeItems();
    return shown;
  }
  void build() {
    const auto& shown = clearPage();
    list_->jumpTo(0);
    // Cells appear one after another, a tenth of a second apart.
    helper::component::fillInTurn(*list_, shown.size(), 0.1f, [this, shown](Node& cell, size_t i) { showCell(cell, shown[i]); });
  }
  // Something was used: the rest stays where it is.
  void refresh() {
    // Has to be read before clearPage() takes the cells away, and is set again only once the new
    // ones are in.
    const float place = list_->percent();
    const auto& shown = clearPage();
    helper::component::fillInTurn(*list_, 0, 0, {});  // ends one that still goes on
    list_->fill(shown.size(), [this, shown](Node& cell, size_t i) { showCell(cell, shown[i]); });
    list_->jumpTo(place);
  }

  void showCell(Node& cell, const ItemInfo& info) {
    cell.setName("item_" + std::to_string(info.item_id()));
    const bool is_game = csv::item(info.item_id())->item_type == item_type::game;
    const auto icon = cell.child<Sprite>("img_item");
    // A game gets no count on its icon; other items show how many there are.
    helper::component::showItem(*icon, info.item_id(), {.count = is_game ? std::nullopt : std::optional<int64_t>(info.item_num())});
    setEven(*cell.child<Label>("txt_name"), "<bb>" + nameOf(info));
    if (is_game && info.score() > 100) helper::component::addAnimation(*icon, "diantang", {}, {}, 8);
    // Single items are marked only on the things tab; the tab's own dot is set in sort().
    if (selected_ == things) global->red.checkRed(icon.get(), RedTypes::Store, {.id = info.item_id()}, dot);
    // The bare pointer to the icon is enough, as the handler belongs to the cell that holds it.
    cell.onTouch(app.tintClickHandler([this, info, icon = icon.get()] { onCell(info, *icon); }));
  }

  // ---- One of them ----
  void onCell(const ItemInfo& info, Node& icon) {
    closeTip();
    if (csv::item(info.item_id())->item_type != item_type::coin) return showTip(info, icon);
    // A coin has no tip but a window of its own. The bag closes first, and the coin's window leads
    // back to it.
    onPopClose();
    doors::luckyCoin(info.item_id());
  }

  void closeTip() {
    // The tip may have gone by itself at a touch beside it; then there is nothing to lock and
    // nothing happens.
    if (const auto tip = tip_.lock()) tip->remove();
  }

  void showTip(const ItemInfo& info, Node& icon) {
    const auto tip = make<Tip>();
    // The function is stored in the tip itself, so a strong reference would keep the tip alive for
    // good.
    tip->closed = [shown = Weak<Tip>(tip)] {
      if (const auto still = shown.lock()) still->remove();
    };
    tip->setName("tip");
    fillTip(*tip, info);
    // Needs the finished size, so the tip is filled before it is placed.
    placeTip(*tip, icon.worldCentre());
    helper::action::scalePop(*tip);
    tip_ = Weak<Node>(tip);
  }

  // What it is, what is still missing, and the button that uses it: one below the other.
  void fillTip(Tip& tip, const ItemInfo& info) {
    const auto row = csv::item(info.item_id());
    const auto* staff = makes(*row);
    // The button appears for pieces of somebody not yet employed, for food, for the horn and for
    // packs. use() has to know each of these kinds.
    const bool usable = staff || row->item_type == item_type::food || info.item_id() == ITEM_HORN || row->item_type == item_type::pack;
    const std::string id = helper::platform::name() == "windows" ? " <~-7>" + std::to_string(info.item_id()) : "";
    const auto title =
        make<RichText>(helper::logic::getQualityRichTag(int(row->quality), true) + nameOf(info) + id, RichLook{.font = 25, .color = COLOR_INK, .width = 240});
    const auto text = make<RichText>(about(info), RichLook{.font = 22, .color = COLOR_INK, .line = 25, .width = 240});
    // The fixed part makes room for the margins and for what follows the text: bar and button, the
    // button alone, or nothing. A title of 30 and a text of 50 make 226, 192 or 128. Anything
    // added below needs its height here too.
    tip.setSize({tip_wide, title->size().h + text->size().h + (staff ? 146.f : usable ? 112.f : 48.f)});

    const auto ground = make<Sprite>("#ui/bubble");
    ground->setSize(tip.size());
    ground->setPosition(tip.centre());
    tip.add(ground);
    float y = tip.size().h - 18;
    // y is the upper edge of the free room and moves down with each part. In a tip 128 high it
    // starts at 110; a title of 30 has its centre at 95, and with the gap of 4 the text begins at
    // 76.
    const auto put = [&](const Ref<Node>& node, float gap) {
      node->setPosition(tip_wide / 2, y - node->size().h / 2);
      tip.add(node);
      y -= node->size().h + gap;
    };
    put(title, 4);
    put(text, 12);
    if (staff) {
      const int64_t held = global->item.getItemNum(staff->piece_id);
      const auto bar = app.loadJson(nullptr, "store/StorePieces");
      // The bar stops at 100 percent while the text tells the true numbers: 30 of 40 fill it to
      // 75. At least 1 as divisor avoids a division by zero.
      bar->child<Bar>("bar")->setPercent(std::min(100.f, float(held) * 100 / float(std::max<int64_t>(1, staff->need_piece))));
      setRich(*bar->child<Label>("bar/txt_num"), LANG("STORE_PIECE_HEC", {{"num", held}, {"text", staff->need_piece}}));
      put(bar, 8);
    }
    if (usable) put(useButton(info, staff), 0);
  }

  // Beside its thing, towards the nearer edge if there is room, and always whole on the screen.
  void placeTip(Tip& tip, Point icon) {
    constexpr float away = 200, edge = 50;
    const bool right_half = icon.x >= view().centre().x;
    // In a view 1000 wide, an icon at 600 has its tip on the right, as 600 + 200 + 135.5 stays
    // within 950; at 700 it no longer does, and the tip goes left. On the left half an icon at 400
    // has it on the left, one at 300 on the right.
    const bool to_right = right_half ? icon.x + away + tip_wide / 2 <= view().size.w - edge : icon.x - away - tip_wide / 2 < edge;
    const Size half{tip.size().w / 2 + 8, tip.size().h / 2 + 8};
    // The inner max keeps the bounds in order when the tip is larger than the view; it then starts
    // at the lower edge of the range.
    const auto within = [](float wanted, float half, float room) { return std::clamp(wanted, half, std::max(half, room - half)); };
    // How far the tip is moved up or down to stay on the screen. For a tip 300 high and an icon at
    // 100, half is 158 and the lift 58.
    const float lift = within(icon.y, half.h, view().size.h) - icon.y;
    tip.setPosition(window_->toLocal(icon) + Point{within(icon.x + (to_right ? away : -away), half.w, view().size.w) - icon.x, lift});
    const auto tail = make<Sprite>("#ui/tail");
    tail->setRotation(to_right ? 90.f : -90.f);
    // Takes the lift back, so the tail still points at the icon: 150 - 58 = 92 in that example. It
    // stays 30 away from the corners.
    tail->setPosition(to_right ? -5 : tip_wide + 5, std::clamp(tip.size().h / 2 - lift, 30.f, tip.size().h - 30));
    tip.add(tail);
    window_->add(Ref<Node>(&tip), 10);
  }

  Ref<Node> useButton(const ItemInfo& info, const csv::Employee* staff) {
    const auto made = app.loadJson(nullptr, "store/StoreUse");
    const auto button = made->child<Button>("btn_use");
    button->onTouch(app.commClickHandler([this, info, staff] { use(info, staff); }));
    // Without an employee to make, a plain caption is enough, as there is no price and nothing to
    // collect.
    if (!staff) {
      button->setTitle(LANG("STORE_ITEM_CONSUME"));
      return made;
    }
    const bool enough = global->item.getItemNum(staff->piece_id) >= staff->need_piece;
    std::string caption = LANG("STORE_PIECE_BTN_NAME");
    // The price is left out when it costs no money, and its tag depends on whether there are
    // enough pieces.
    if (staff->need_money > 0) caption += "  <*" + std::string(enough ? "100000" : "100001") + ">" + helper::mystring::grouped(staff->need_money);
    setRich(button->label(), caption);
    gray(*button, !enough, enough);
    return made;
  }

  void use(const ItemInfo& info, const csv::Employee* staff) {
    closeTip();
    if (staff) return compose(*staff);
    if (csv::item(info.item_id())->item_type == item_type::pack) {
      // Sends the id of the held entry, not the item's id in the table. The bag stays open, and
      // the rewards come in through the ITEM_USE listener.
      hold_.send<ITEM_USE>([&](auto& request) {
        request.set_id(info.id());
        request.set_value(1);
      });
      return;
    }
    // Only the horn and food get this far. Each has a window of its own, so the bag closes before
    // that opens.
    onPopClose();
    if (info.item_id() == ITEM_HORN)
      doors::horn();
    else
      doors::snacks(info.item_id(), doors::bag.back());
  }

  void compose(const csv::Employee& staff) {
    // Copies the employee's number, so the request needs neither the tip nor the row when spend()
    // calls it.
    const auto send = [kind = int(staff.employee_id)] { app.net.send<EMPLOYEE_COMBO>([=](auto& request) { request.set_id(kind); }); };
    spend({{ITEM_MONEY, staff.need_money}}, send, {.lack = {.back = doors::bag.back()}});
  }

  void onRewards(const ConfigMsg_pb::MissionRewardList& rewards) {
    closeTip();
    // Requested at once, so the used item's new amount doesn't wait for the flying rewards.
    app.net.send<ITEM_GET_LIST>();
    helper::logic::flyRewards(rewards);
  }

  Ref<Node> window_ = main_node->child("window");
  Ref<List> list_ = window_->child<List>("list");
  std::array<std::vector<ItemInfo>, 4> lists_;  // by tab
  int selected_ = everything;
  // Turns true with the first list and stays so; fit(), select() and sort() all go by it.
  bool known_ = false;
  Weak<Node> tip_;
  Hold hold_{*this, {ITEM_USE}, {.level = true}};
};

}  // namespace

WINDOW(doors::bag, StoreLayout);
