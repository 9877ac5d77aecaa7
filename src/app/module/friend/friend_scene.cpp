// The friends on a screen of their own: the list, who wants to be on it, whom one could meet, and a gift for everybody at once.
#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/component/tabs.h"
#include "app/config/lang.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/module/friend/player_row.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/unopened.h"
#include "app/system/game_scene.h"
#include "stage/edit.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::FriendApplyInfo, LogicMsg_pb::FriendInfo, LogicMsg_pb::FriendInfoList, LogicMsg_pb::PlayerSimpleInfo;

namespace {

// The values serve both as tab numbers for tabs_ and as indexes into is_get_list_; counting from 1
// leaves 0 free for "no tab asked for".
enum Tab { my_friend = 1, friend_apply, friend_recommend, friend_power };
constexpr int64_t all_friends = -1;

// Who is there comes first; then the greater ones.
bool before(const FriendInfo& a, const FriendInfo& b) {
  // Tuples compare from left to right: an online friend with vip 0 comes before an offline one
  // with vip 9. Power counts only when those two are equal, and level last.
  const auto rank = [](const FriendInfo& one) { return std::tuple(one.info().is_online() == 1, one.info().vip(), one.info().power(), one.info().level()); };
  return rank(a) > rank(b);
}

// Keeps the latest lists from the server and draws the one that belongs to the selected tab.
// Buttons only send requests for friends, gifts and applications; the listeners change the stored
// lists when the reply comes and then have show() draw them.
class FriendScene final : public GameScene {
 public:
  // A tab of 0 means no wish: the scene opens on my_friend and moves on to friend_recommend if the
  // first friend list turns out empty.
  FriendScene(int tab, std::function<void()> leave) : start_(tab), isGotoApply_(tab == 0) {
    main_node->child("btn_back")->onTouch(app.commClickHandler([leave = std::move(leave)] {  //
      leave ? leave() : app.enterScene("MainScene", {}, {"crossFade"});
    }));
    search_->child("btn_search")->onTouch(app.commClickHandler([this] { search(); }));
    search_->child("btn_add")->onTouch(app.commClickHandler([this] { applyToAll(); }));
    // The index is also the argument: 0 (btn_1) refuses all or gives to all, 1 (btn_2) approves
    // all or collects all, matching the captions set in show().
    for (const int button : {0, 1})
      top_->child("btn_" + std::to_string(button + 1))->onTouch(app.commClickHandler([this, button] {
        if (tabs_.selected() == friend_apply) answerAll(button);
        if (tabs_.selected() == friend_power) giftAll(button);
      }));
    hearFriends();
    hearOthers();
  }

 private:
  void askServer() override {
    app.net.send<FRIEND_RANDOM_REFRESH>();
    app.net.send<FRIEND_LIST>([](auto& wish) { wish.set_value(0); });
    app.net.send<FRIEND_APPLY_LIST>();
  }
  void onEnter() override { tabs_.select(start_ ? start_ : my_friend); }

  // ---- What the server says ----
  void hearFriends() {
    listen<FRIEND_LIST>([this](const FriendInfoList& list) {
      // The gift tab draws from the same friends_, so one reply settles both tabs.
      is_get_list_[my_friend] = is_get_list_[friend_power] = true;
      // This reply replaces the list, and merge() by itself removes nobody, so the old entries
      // have to go first.
      friends_.clear();
      max_ = list.friend_max();
      merge(list);
      // The exchange spends the wish on the first list whatever it holds, so a later one can't
      // pull the player off his tab.
      if (std::exchange(isGotoApply_, false) && friends_.empty() && tabs_.selected() == my_friend) tabs_.select(friend_recommend);
    });
    listen<FRIEND_LIST_CHANGE_NOTIFY>([this](const FriendInfoList& changed) { merge(changed); });
    listen<FRIEND_ENERGY_GIVE>([this](const FriendInfoList& changed) {
      helper::pop::message(LANG("FRIEND_TIPS_GIVE"));
      merge(changed);
    });
    listen<FRIEND_ENERGY_RECEIVE>([this](const FriendInfoList& changed) {
      helper::pop::message(LANG("FRIEND_TIPS_GET"));
      merge(changed);
    });
    listen<FRIEND_DELETE>([this](const auto& gone) {
      helper::pop::message(LANG("FRIEND_TIPS_DELETE"));
      std::erase_if(friends_, [&](const auto& one) { return one.target_id() == gone.id(); });
      show();
    });
  }
  // Overwrites a friend known by target_id or appends a new one, then sorts again, since a change
  // of online state or power can move a row. Entries of another type are skipped.
  void merge(const FriendInfoList& changed) {
    for (const auto& one : changed.list()) {
      if (one.type() != ConfigMsg_pb::FRIEND_TYPE_FRIEND) continue;
      const auto there = std::ranges::find(friends_, one.target_id(), &FriendInfo::target_id);
      (there == friends_.end() ? friends_.emplace_back() : *there) = one;
    }
    std::ranges::stable_sort(friends_, before);
    if (tabs_.selected() == my_friend || tabs_.selected() == friend_power) show();
  }
  void hearOthers() {
    listen<FRIEND_RANDOM_REFRESH>([this](const auto& list) {
      is_get_list_[friend_recommend] = true;
      faces_.assign(list.list().begin(), list.list().end());
      // The list is stored even while another tab is open; selecting this one later draws it.
      if (tabs_.selected() == friend_recommend) show();
    });
    listen<FRIEND_APPLY_LIST>([this](const auto& list) {
      is_get_list_[friend_apply] = true;
      applies_.assign(list.list().begin(), list.list().end());
      if (tabs_.selected() == friend_apply) show();
    });
    listen<FRIEND_APPLY_MULTI>([this](const auto&) {
      // The request named everybody in faces_, so the list goes as a whole, without comparing ids.
      faces_.clear();
      helper::pop::message(LANG("FRIEND_TIPS_APPLY"));
      show();
    });
    listen<FRIEND_APPLY>([this](const auto& asked) {
      helper::pop::message(LANG("FRIEND_TIPS_APPLY"));
      std::erase_if(faces_, [&](const auto& one) { return one.account_id() == asked.id(); });
      // A player found by name need not be among faces_, so he is dropped separately; otherwise
      // show() would go on showing him alone.
      if (found_ && found_->account_id() == asked.id()) found_.reset();
      show();
    });
    listen<GET_PLAYER_SIMPLE_INFO>([this](const PlayerSimpleInfo& found) {
      search_->child<Edit>("search")->setText("");
      // From here on he takes the place of the suggestions, until he is applied to or an empty
      // search clears him.
      found_ = found;
      show();
    });
    listen<FRIEND_APPLY_APPROVE>(
        [this](const auto& answered) {
          helper::pop::message(LANG(answered.value() ? "FRIEND_TIPS_APPROVE" : "FRIEND_TIPS_REFUSE"));
          std::erase_if(applies_, [&](const auto& one) { return one.from_id() == answered.id(); });
          show();
          // Goes on only after the answered entry is erased; before that, front() could be the
          // same applicant again.
          if (answers_all_) answerAll(*answers_all_);
        },
        [this] { answers_all_.reset(); });
  }

  // ---- For all at once ----
  void answerAll(int yes) {  // one after the other: only one such request may be under way
    // Cleared first, so that an empty list ends the round. With three applicants the first is
    // answered, its reply erases it and calls this again with two left, then one, then none. A
    // failed request clears it too, which stops the round.
    answers_all_.reset();
    if (applies_.empty()) return;
    answers_all_ = yes;
    answer(applies_.front().from_id(), yes);
  }
  static void answer(int64_t from, int yes) {
    app.net.send<FRIEND_APPLY_APPROVE>([=](auto& wish) {
      wish.set_id(from);
      wish.set_value(yes);
    });
  }
  void giftAll(int take) {
    // With take 1 a friend is due whose gift waits (gift_recv 1), with take 0 one who got nothing
    // yet (gift_send 0). If nobody is due, no request goes out.
    const auto due = [take](const FriendInfo& one) { return take ? one.gift_recv() == 1 : one.gift_send() == 0; };
    if (std::ranges::any_of(friends_, due)) gift(all_friends, take);
  }
  static void gift(int64_t id, bool take) {
    const auto fill = [id](auto& wish) { wish.set_id(id); };
    take ? app.net.send<FRIEND_ENERGY_RECEIVE>(fill) : app.net.send<FRIEND_ENERGY_GIVE>(fill);
  }
  void applyToAll() {
    if (faces_.empty()) return;
    app.net.send<FRIEND_APPLY_MULTI>([this](auto& wish) {
      for (const auto& face : faces_) {
        auto& one = *wish.add_list();
        one.set_type(1);
        one.set_name(face.name());
        one.set_id(face.account_id());
      }
    });
  }
  void search() {
    const std::string name = search_->child<Edit>("search")->text();
    // Without a name there is nobody to look up, so the button then leads back from the found
    // player to the suggestions.
    if (!name.empty())
      return void(app.net.send<GET_PLAYER_SIMPLE_INFO>([&](auto& wish) {
        wish.set_id(0);
        wish.set_type(1);
        wish.set_name(name);
      }));
    found_.reset();
    show();
  }

  // ---- The tab that is shown ----
  void show() {
    const int tab = tabs_.selected();
    const bool faces = tab == friend_recommend, buttons = tab == friend_apply || tab == friend_power;
    search_->setVisible(faces);
    top_->setVisible(!faces);
    for (const char* name : {"btn_1", "btn_2"}) top_->child(name)->setVisible(buttons);
    top_->child<Button>("btn_1")->setTitle(LANG(tab == friend_apply ? "FRIEND_ALL_REFUSE" : "FRIEND_ALL_GIVE"));
    top_->child<Button>("btn_2")->setTitle(LANG(tab == friend_apply ? "FRIEND_ALL_APPROVE" : "FRIEND_ALL_GET"));
    setRich(*top_->child<Label>("txt"), tab == friend_apply   ? LANG("FRIEND_APPLY_NUM", {{"num", applies_.size()}})
                                        : tab == friend_power ? LANG("FRIEND_NUM2", {{"num", friends_.size()}})
                                                              : LANG("FRIEND_NUM", {{"num1", friends_.size()}, {"num2", max_}}));
    // With 20 suggestions and a found player the count is 1, and fill() takes found_ instead of
    // faces_.at(0).
    const size_t count = faces ? (found_ ? 1 : faces_.size()) : tab == friend_apply ? applies_.size() : friends_.size();
    helper::component::fillInTurn(*list_, count, 0.15f, [this, tab](Node& row, size_t at) { fill(row, tab, at); });
    panel_->child("empty")->setVisible(count == 0 && is_get_list_[size_t(tab)]);
    panel_->child<Label>("empty")->setText(LANG(tab == friend_apply ? "FRIEND_NO_INFO" : faces ? "FRIEND_TUI_TXT2" : "FRIEND_NOT_HAVE"));
  }

  void fill(Node& row, int tab, size_t at) {
    if (tab == friend_recommend) {
      const auto& who = found_ ? *found_ : faces_.at(at);
      // The handler copies the id, because faces_ may be replaced before the button is pressed.
      showRow(row, who, "btn_friend_2", [id = who.account_id()] {
        app.net.send<FRIEND_APPLY>([=](auto& wish) {
          wish.set_type(1);
          wish.set_id(id);
        });
      });
      // Has to follow showRow(), which names the row after the account id by way of showPlayer().
      if (found_) row.setName("search_row");
    } else if (tab == friend_apply) {
      const auto& apply = applies_.at(at);
      showRow(
          row, apply.info(), "btn_friend_3", [id = apply.from_id()] { answer(id, 1); }, [id = apply.from_id()] { answer(id, 0); });
    } else if (tab == my_friend) {
      const auto& one = friends_.at(at);
      // Only the second button of the question deletes, and the row stays until the FRIEND_DELETE
      // reply erases the friend.
      const auto part = [id = one.target_id(), name = one.info().name()] {
        helper::pop::alert({.title = LANG("FRIEND_DELETE_TXT", {{"name", withoutTags(name)}}),
                            .first = {LANG("CANCEL")},
                            .second = {LANG("FRIEND_DELETE_SURE"), [id] { app.net.send<FRIEND_DELETE>([=](auto& wish) { wish.set_id(id); }); }}});
      };
      showRow(row, one.info(), "", {}, part);
    } else {
      const auto& one = friends_.at(at);
      // Collecting comes before giving: with gift_recv 1 and gift_send 0 a press collects, and the
      // button offers to give once a merged reply no longer has gift_recv at 1. With nothing
      // waiting and a gift already sent, a press does nothing.
      const bool waits = one.gift_recv() == 1, sent = one.gift_send() != 0;
      showRow(row, one.info(),
              waits  ? "liwu-lingqu"
              : sent ? "song_liwu03"
                     : "song_liwu",
              [id = one.target_id(), waits, sent] {
                if (waits || !sent) gift(id, waits);
              });
    }
  }
  // The delete button refuses an applicant or parts with a friend, depending on drop. It is set
  // after showPlayer(), which hides it.
  static void showRow(Node& row, const PlayerSimpleInfo& who, std::string_view act, std::function<void()> press, std::function<void()> drop = {}) {
    const auto button = showPlayer(row, who, act);
    if (press) button->onTouch(app.commClickHandler(std::move(press)));
    row.child("f_panel/delete")->setVisible(bool(drop));
    if (drop) row.child("f_panel/delete")->onTouch(app.commClickHandler(std::move(drop)));
  }

  // The order of declaration matters: this initializer loads the layout and sets main_node, which
  // the members below and the constructor body rely on.
  Ref<Node> panel_ = (main_node = app.loadJson(this, "friend/FriendScene"))->child("bg/panel"), top_ = panel_->child("FriendTop"),
            search_ = panel_->child("FriendSearch");
  Ref<List> list_ = panel_->child<List>("list");
  Tabs tabs_{*main_node->child("bg"), [this](int) {
               list_->removeItems();
               show();
             }};
  std::vector<FriendInfo> friends_;
  std::vector<FriendApplyInfo> applies_;
  std::vector<PlayerSimpleInfo> faces_;
  std::optional<PlayerSimpleInfo> found_;
  std::optional<int> answers_all_;
  std::array<bool, friend_power + 1> is_get_list_{};  // by tab: until then nobody can say that it is empty
  // max_ stays at 50 until a FRIEND_LIST brings friend_max.
  int start_, max_ = 50;
  // Despite its name it leads to friend_recommend, not to friend_apply.
  bool isGotoApply_;
};
SCENE("FriendScene", FriendScene, int, std::function<void()>);

}  // namespace
